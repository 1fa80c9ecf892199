#pragma once
// Pictures as PNG files. Throws std::runtime_error with the file's name when it can't be done.
#include <string>

#include "engine/screen/sprites.h"

void writePng(const std::string& file, const Pixels& pixels);
