#pragma once
// Writes all templates of fights and models into a folder of bundles, with their list. The tables must have been read.
#include <string>

void packBundles(const std::string& folder);
