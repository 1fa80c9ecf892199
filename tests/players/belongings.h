#pragma once
// All that a player has or has used up, as a line of names and numbers: for who compares it before and after.
#include <string>

std::string belongings();
