#include "game/gear/fight_attribute.h"

#include "engine/base/text.h"

std::string AttributeSaveData::ToString() const { return textOf(ID) + "_" + textOf(Value); }

AttributeSaveData AttributeSaveData::Parse(const std::string& text) {
    if (text.empty()) return {};
    auto parts = split(text, "_");
    if (parts.size() != 2) throw std::invalid_argument("no attribute: " + text);
    return {parseInt(parts[0]), parseFloat(parts[1])};
}

DESCRIBE_TYPE(AttributeSaveData, fields(ID, Value))
