/*
 * Converts text between UTF-8, UTF-16 and single characters, and splits, trims, escapes and fills
 * in strings. The conversions share two `next` functions, which take one character off the front,
 * and `add`, which appends one as UTF-8. What isn't valid becomes U+FFFD and reading goes on after
 * it. Case and escapes work byte by byte, so only ASCII letters change case.
 */
#include "engine/base/text.h"

#include <algorithm>
#include <charconv>

namespace {
constexpr char32_t kBroken = 0xFFFD;

bool isSurrogate(char32_t c) { return c >= 0xD800 && c < 0xE000; }

// Both take the first character off the text.
char32_t next(std::string_view& rest) {
    unsigned char lead = rest[0];
    // How many bytes follow; -1 if no character can begin so. C0 and C1 could only start a
    // needlessly long form, and F5 and above would go beyond U+10FFFF.
    int more = lead < 0x80                   ? 0
               : lead >= 0xC2 && lead < 0xE0 ? 1
               : lead >= 0xE0 && lead < 0xF0 ? 2
               : lead >= 0xF0 && lead < 0xF5 ? 3
                                             : -1;
    rest.remove_prefix(1);
    if (more <= 0) return more ? kBroken : lead;
    // Cuts the length marks off the lead: E2 82 AC gives 2, then 0x82, then 0x20AC, the euro sign.
    char32_t character = lead & (0x3F >> more);
    for (int i = 0; i < more; i++) {
        // The wrong byte stays in the text, since it may begin the next character: E2 41 gives
        // U+FFFD and then "A".
        if (rest.empty() || (rest[0] & 0xC0) != 0x80) return kBroken;
        character = character << 6 | (rest[0] & 0x3F);
        rest.remove_prefix(1);
    }
    // The least value that needs so many bytes. E0 80 80 comes to 0, which is below 0x800, and is
    // refused.
    static const char32_t kLeast[] = {0, 0x80, 0x800, 0x10000};
    return character < kLeast[more] || character > 0x10FFFF || isSurrogate(character) ? kBroken : character;
}
char32_t next(std::u16string_view& rest) {
    char32_t unit = rest[0], low = rest.size() > 1 ? rest[1] : 0;
    bool isPair = unit >= 0xD800 && unit < 0xDC00 && low >= 0xDC00 && low < 0xE000;
    rest.remove_prefix(isPair ? 2 : 1);
    // D83D DE00 gives 0x10000 + 0xF400 + 0x200 = U+1F600; a half without its partner is broken.
    return isPair ? 0x10000 + ((unit - 0xD800) << 10) + (low - 0xDC00) : isSurrogate(unit) ? kBroken : unit;
}

void add(std::string& text, char32_t character) {
    if (isSurrogate(character) || character > 0x10FFFF) character = kBroken;
    if (character < 0x80) {
        text += char(character);
        return;
    }
    int more = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    // The shifted mask sets one bit more than bytes follow: with two to follow it is E0, and
    // U+20AC begins with E0 | 2 = E2.
    text += char((0xFF00 >> (more + 1) & 0xFF) | character >> (6 * more));
    while (more--) text += char(0x80 | (character >> (6 * more) & 0x3F));
}

bool isPlain(char c) {  // stands for itself in an address
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
           std::string_view("-._~").find(c) != std::string_view::npos;
}
char lower(char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; }
}

std::u32string toCharacters(std::string_view text) {
    std::u32string characters;
    while (!text.empty()) characters += next(text);
    return characters;
}
std::string toUtf8(std::u32string_view characters) {
    std::string text;
    for (char32_t character : characters) add(text, character);
    return text;
}
size_t characterCount(std::string_view text) {
    size_t count = 0;
    for (; !text.empty(); count++) next(text);
    return count;
}

std::u16string toUtf16(std::string_view text) {
    std::u16string units;
    while (!text.empty()) {
        char32_t character = next(text);
        if (character >= 0x10000) {
            units += char16_t(0xD800 + ((character - 0x10000) >> 10));
            // The low ten bits of 0x10000 are zero, so it needn't be taken off here: U+1F600 gives
            // 0x200 and so DE00.
            character = 0xDC00 + (character & 0x3FF);
        }
        units += char16_t(character);
    }
    return units;
}
std::string toUtf8(std::u16string_view units) {
    std::string text;
    text.reserve(units.size());  // whole tables come this way
    while (!units.empty()) add(text, next(units));
    return text;
}
std::string toUtf16Bytes(std::string_view text) {
    std::string bytes;
    for (char16_t unit : toUtf16(text)) {
        bytes += char(unit & 0xFF);
        bytes += char(unit >> 8);
    }
    return bytes;
}
std::string fromUtf16Bytes(std::string_view bytes) {
    std::u16string units;
    units.reserve(bytes.size() / 2 + 1);
    for (size_t i = 0; i + 1 < bytes.size(); i += 2)
        units += char16_t(static_cast<unsigned char>(bytes[i]) | static_cast<unsigned char>(bytes[i + 1]) << 8);
    if (bytes.size() % 2) units += char16_t(kBroken);
    return toUtf8(units);
}

std::vector<std::string> split(std::string_view text, std::string_view separator) {
    std::vector<std::string> pieces;
    size_t end;
    // An empty separator would be found at 0 forever, so it leaves the text in one piece. Else
    // there is one piece more than separators: "a,,b" split at "," gives "a", "" and "b", and an
    // empty text gives one empty piece.
    while ((end = separator.empty() ? text.npos : text.find(separator)) != text.npos) {
        pieces.emplace_back(text.substr(0, end));
        text.remove_prefix(end + separator.size());
    }
    pieces.emplace_back(text);
    return pieces;
}
std::vector<std::string> splitNonEmpty(std::string_view text, std::string_view separator) {
    auto pieces = split(text, separator);
    std::erase(pieces, "");
    return pieces;
}
std::string trim(std::string_view text, std::string_view characters) {
    // If the text has no other characters, npos is cut down to the size, as `substr` throws beyond
    // it.
    return trimEnd(text.substr(std::min(text.find_first_not_of(characters), text.size())), characters);
}
std::string trimEnd(std::string_view text, std::string_view characters) {
    // npos + 1 wraps to 0, so a text of these characters alone becomes empty.
    return std::string(text.substr(0, text.find_last_not_of(characters) + 1));
}
std::string replace(std::string_view text, std::string_view from, std::string_view to) {
    return join(split(text, from), to);
}
std::string lowerCase(std::string_view text) {
    std::string lowered(text);
    std::transform(lowered.begin(), lowered.end(), lowered.begin(), lower);
    return lowered;
}
bool equalIgnoringCase(std::string_view a, std::string_view b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return lower(x) == lower(y); });
}

std::string escapeUrl(std::string_view text) {
    std::string escaped;
    for (unsigned char c : text) {
        if (isPlain(char(c))) escaped += char(c);
        else escaped += {'%', "0123456789ABCDEF"[c >> 4], "0123456789ABCDEF"[c & 15]};
    }
    return escaped;
}
std::string unescapeUrl(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); i++) {
        unsigned char byte = 0;
        const char* code = text.data() + i + 1;
        // Both digits must be there and be hexadecimal: "%41" becomes "A", while "%4G" and a lone
        // "%" stay as they are.
        if (text[i] == '%' && i + 2 < text.size() && std::from_chars(code, code + 2, byte, 16).ptr == code + 2) {
            plain += char(byte);
            i += 2;
        } else {
            plain += text[i];
        }
    }
    return plain;
}
std::string escapeXml(std::string_view text) {
    std::string escaped;
    for (char c : text) {
        // The apostrophe stays, so attributes must stand in double quotes.
        switch (c) {
            case '&': escaped += "&amp;"; break;
            case '<': escaped += "&lt;"; break;
            case '>': escaped += "&gt;"; break;
            case '"': escaped += "&quot;"; break;
            case '\t':
            case '\r':
            case '\n': escaped += "&#" + std::to_string(c) + ";"; break;  // attributes would turn them into blanks
            default: escaped += c;
        }
    }
    return escaped;
}

std::string fillInTexts(std::string_view pattern, std::initializer_list<std::string> values) {
    std::string text;
    for (size_t i = 0; i < pattern.size(); i++) {
        size_t place = 0;
        const char *first = pattern.data() + i + 1, *last = pattern.data() + pattern.size();
        const char* end = pattern[i] == '{' ? std::from_chars(first, last, place).ptr : first;
        // A number in braces picks a value, counted from 0: "{1} of {0}" with "9" and "3" gives "3
        // of 9", while "{}" and "{2}" stay as they are. Values put in aren't searched for braces.
        if (end != first && end != last && *end == '}' && place < values.size()) {
            text += values.begin()[place];
            i = end - pattern.data();
        } else {
            text += pattern[i];
        }
    }
    return text;
}
