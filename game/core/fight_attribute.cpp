#include "game/core/fight_attribute.h"

#include <charconv>

#include "engine/base/text.h"
#include "game/core/save_keys.h"

FightAttribute FightAttribute::after(int steps,
                                     std::initializer_list<std::pair<float FightAttribute::*, float>> increases) const {
    FightAttribute values = *this;
    for (auto [value, increase] : increases) values.*value += increase * float(steps);
    return values;
}

// Seven digits as ever, and nine for the few numbers that these don't tell apart.
static std::string exactText(float number) {
    char text[32];
    auto write = [&](int digits) {
        auto end = std::to_chars(text, std::end(text), number, std::chars_format::general, digits).ptr;
        std::replace(text, end, 'e', 'E');
        return std::string(text, end);
    };
    std::string brief = write(7);
    return readFloat(brief) == number ? brief : write(9);
}

std::string AttributeSaveData::ToString() const { return textOf(ID) + "_" + exactText(Value); }

AttributeSaveData AttributeSaveData::Parse(const std::string& text) {
    if (text.empty()) return {};
    auto parts = split(text, "_");
    if (parts.size() < 2) throw std::invalid_argument("no attribute: " + text);
    return {parseInt(parts[0]), parseFloat(parts[1])};
}

std::string textOf(const std::vector<AttributeSaveData>& attributes) {
    std::vector<std::string> texts;
    for (auto& attribute : attributes) texts.push_back(attribute.ToString());
    return join(texts, SeparatorString::goodSaveData[1]);
}
std::vector<AttributeSaveData> parseAttributes(const std::string& text) {
    std::vector<AttributeSaveData> attributes;
    if (!text.empty())
        for (auto& attribute : split(text, SeparatorString::goodSaveData[1]))
            attributes.push_back(AttributeSaveData::Parse(attribute));
    return attributes;
}

DESCRIBE_TYPE(AttributeSaveData, fields(ID, Value))
