#pragma once
// Finds what fits a pattern. Patterns are those of POSIX, extended: "([0-9]+-)+[0-9]+".
#include <optional>
#include <string>

std::optional<std::string> firstMatch(const std::string& text, const std::string& pattern);  // throws if it is wrong
