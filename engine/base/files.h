#pragma once
// Whole files in one go. Both throw a std::system_error that names the file.
#include <string>
#include <string_view>

std::string readFile(const std::string& path);

// The file holds the old bytes or the new ones at any moment, also after a power cut. Only the player can read it.
void replaceFile(const std::string& path, std::string_view bytes);
