#pragma once
// The keys of content/keys.xml, by name. An unknown one throws.
#include <string>

std::string keyNamed(const std::string& name);
