#include "game/core/keys.h"

#include "engine/base/paths.h"

XmlNode keys() {
    static const XmlDocument file = XmlDocument::load(contentPath("keys.xml"));
    return file.root();
}
std::string keyNamed(const std::string& name) {
    if (auto key = keys().find(name.c_str())) return *key;
    keys().fail("there is no key '" + name + "'");
}
