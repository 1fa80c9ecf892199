/*
 * Turns a gem into one line of save text and back, and describes the fields of the two table
 * types.
 */
#include "game/gear/power_gem_data.h"

#include "engine/base/text.h"
#include "game/core/save_keys.h"

std::string SkinPowerGemData::ToString() const {
    return join(std::array{ID, Level, type, Rarity}, "_") + SeparatorString::goodSaveData[0] + textOf(Attribute);
}
SkinPowerGemData SkinPowerGemData::Parse(const std::string& text) {
    if (text.empty()) return {};
    auto parts = split(text, SeparatorString::goodSaveData[0]);
    auto numbers = split(parts[0], "_");
    // The attribute part may be missing and is then read as empty text. A third part, or other
    // than four numbers, throws, so "15012_3_1" is refused.
    if (parts.size() > 2 || numbers.size() != 4) throw std::invalid_argument("no power gem: " + text);
    return {parseInt(numbers[0]), parseInt(numbers[1]), parseInt(numbers[2]), parseInt(numbers[3]),
            parseAttributes(parts.size() > 1 ? parts[1] : "")};
}

DESCRIBE_TYPE(PowerGemData, fields(ID, Level, Name, NameIcon, Type, Rarity, Attribute, AttributeProb, ComposeTarget,
                                   ComposeProb, AddId, Price))
DESCRIBE_TYPE(PowerGemAttributeXML, fields(ID, Attribute, ValueMin, ValueMax))
