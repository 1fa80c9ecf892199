#pragma once
// Records as one text: their values with a sign between them. What players write may hold that sign, too; it is then
// written full-width, so that no value slips into its neighbour's place.
#include "engine/base/text.h"

std::string withoutSign(std::string text, char sign);

std::string joinValues(char sign, const auto&... values) {
    std::string text = (... + (withoutSign(textOf(values), sign) + sign));
    text.pop_back();
    return text;
}

// False if the text says something else.
bool readPart(int& value, const std::string& text);
bool readPart(uint64_t& value, const std::string& text);
