#pragma once
// What stands in content/keys.xml.
#include "engine/base/xml.h"

XmlNode keys();
std::string keyNamed(const std::string& name);  // an unknown one throws
