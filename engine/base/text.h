#pragma once
// UTF-8 texts. Lengths that rules speak of count characters, never bytes; broken bytes read as U+FFFD.
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/numbers.h"

std::u32string toCharacters(std::string_view text);
std::string toUtf8(std::u32string_view characters);
size_t characterCount(std::string_view text);

std::u16string toUtf16(std::string_view text);
std::string toUtf8(std::u16string_view units);
std::string toUtf16Bytes(std::string_view text);  // little-endian
std::string fromUtf16Bytes(std::string_view bytes);

std::vector<std::string> split(std::string_view text, std::string_view separator);  // "" gives one empty piece
std::vector<std::string> splitNonEmpty(std::string_view text, std::string_view separator);
std::string trim(std::string_view text, std::string_view characters = " \t\r\n");
std::string trimEnd(std::string_view text, std::string_view characters = " \t\r\n");
std::string replace(std::string_view text, std::string_view from, std::string_view to);
std::string lowerCase(std::string_view text);                    // of ASCII letters only
bool equalIgnoringCase(std::string_view a, std::string_view b);  // likewise

std::string escapeUrl(std::string_view text);  // all but letters, digits and "-._~"
std::string unescapeUrl(std::string_view text);
std::string escapeXml(std::string_view text);  // for element texts and attributes

// What textOf knows can be joined and filled in: texts, numbers, bools, and types that bring a textOf of their own.
inline std::string textOf(std::string text) { return text; }
inline std::string textOf(std::string_view text) { return std::string(text); }
inline std::string textOf(const char* text) { return text; }

std::string join(const auto& values, std::string_view separator) {
    std::string text;
    bool isFirst = true;
    for (const auto& value : values) {
        if (!isFirst) text += separator;
        text += textOf(value);
        isFirst = false;
    }
    return text;
}

// fillIn("{0}级 {1}", 12, name)
std::string fillInTexts(std::string_view pattern, std::initializer_list<std::string> values);
std::string fillIn(std::string_view pattern, const auto&... values) {
    return fillInTexts(pattern, {textOf(values)...});
}
