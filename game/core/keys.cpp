#include "game/core/keys.h"

#include "engine/base/paths.h"
#include "engine/base/xml.h"

std::string keyNamed(const std::string& name) {
    XmlDocument keys = XmlDocument::load(contentPath("keys.xml"));
    if (auto key = keys.root().find(name.c_str())) return *key;
    keys.root().fail("there is no key '" + name + "'");
}
