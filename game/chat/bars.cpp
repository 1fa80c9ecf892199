#include "game/chat/bars.h"

#include <charconv>

std::string withoutSign(std::string text, char sign) {
    constexpr char32_t kWide = 0xFF00 - ' ';
    return replace(text, std::string(1, sign), toUtf8(std::u32string(1, kWide + char32_t(sign))));
}

template <class N>
static bool readWhole(N& value, const std::string& text) {
    N number;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return false;
    value = number;
    return true;
}
bool readPart(int& value, const std::string& text) { return readWhole(value, text); }
bool readPart(uint64_t& value, const std::string& text) { return readWhole(value, text); }
