#pragma once
// Commands for those who look after the game, typed in place of a gift code. content/keys.xml lists their words and who
// may use them.
#include <string>

bool isDeveloperCommand(const std::string& code);   // and this player may use it
void runDeveloperCommand(const std::string& code);  // tells the player when it makes no sense
