#pragma once
// What the publisher tells every game: switches, event times and the like, by key.
#include <string>

std::string parameter(const std::string& key);  // "" if there is none
