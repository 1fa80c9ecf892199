#pragma once
// Pictures as PNG files. Both throw std::runtime_error with the file's name when it can't be done.
#include <string>

#include "engine/screen/sprites.h"

void writePng(const std::string& file, const Pixels& pixels);
Pixels readPng(const std::string& file);
