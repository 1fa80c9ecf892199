#pragma once
// What other players' games say is made fit to be shown: forbidden words are masked, markup shows as it was typed, and
// no text is endless. Only pictures may stand in a line: <t=1,12>.
#include <string>

constexpr size_t LONGEST_LINE = 200, LONGEST_NAME = 24;  // in characters; a picture is one

std::string heardLine(const std::string& text);
std::string heardName(const std::string& text);  // of a player, a guild, a town
std::string heardIcon(const std::string& icon);  // a head that this game has
