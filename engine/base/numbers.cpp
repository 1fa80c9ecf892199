/*
 * Turns numbers into decimal text and text back into numbers. On the way out a floating-point
 * number is first broken into significant decimal digits and an exponent, then rounded or cut on
 * those digits, and only then laid out as text. On the way in one template reads the whole trimmed
 * text or gives nothing, and the parse functions put an exception in the place of that empty
 * result. Rounding a float goes both ways, out to text and in again.
 */
#include "engine/base/numbers.h"

#include <algorithm>
#include <charconv>
#include <climits>
#include <cmath>
#include <stdexcept>
#include <utility>

namespace {
// A number as its significant digits, d.ddd times ten to the exponent.
struct Digits {
    bool minus;
    std::string digits;
    int exponent;

    // The library rounds to `count` significant digits: 0.12345f with 7 prints as "1.234500e-01",
    // which gives the digits "1234500" and the exponent -1. Place 1 holds the decimal sign and is
    // skipped. The number must be finite; both callers check that first.
    Digits(double number, int count) : minus(std::signbit(number)) {
        char text[64];
        int length = std::snprintf(text, sizeof text, "%.*e", count - 1, std::fabs(number));
        std::string_view all(text, length);
        size_t e = all.find('e');
        digits = std::string(1, all[0]) + std::string(all.substr(2, e - 2));
        exponent = std::atoi(text + e + 1);
    }

    // For zero nothing is found, npos + 1 is 0, and the digits end up empty. plain() then fills in
    // the zeros.
    void cutZeros() { digits.resize(digits.find_last_not_of('0') + 1); }

    // Keeps the digits before place `count`, rounding halves away from zero.
    void round(int count) {
        if (count >= int(digits.size())) return;
        // With count 0 the first digit itself decides: 0.06 with one decimal has the exponent -2,
        // so count is 0, and the 6 rounds up to 0.1. Below 0 the number is too small to round up.
        bool up = count >= 0 && digits[count] >= '5';
        digits.resize(std::max(count, 0));
        if (!up) return;
        int at = count - 1;
        while (at >= 0 && digits[at] == '9') digits[at--] = '0';
        if (at >= 0) {
            digits[at]++;
        } else {
            // The kept digits were all nines, or none was kept. 9.996 with two decimals keeps
            // "999", which turns to "000" and then "1000" with the exponent 1: 10.00.
            digits.insert(0, "1");
            exponent++;
        }
    }

    // Place 0 is the first digit and place `exponent` the units. A negative exponent starts
    // further left, which writes the leading zeros: -2 gives "0.0" before the first digit.
    std::string plain(int decimals) const {
        auto digit = [&](int place) { return place >= 0 && place < int(digits.size()) ? digits[place] : '0'; };
        std::string text;
        for (int place = std::min(exponent, 0); place <= exponent + decimals; place++) {
            if (place == exponent + 1) text += '.';
            text += digit(place);
        }
        // A number rounded away to nothing loses its minus: -0.04 with one decimal is "0.0".
        bool isZero = text.find_first_not_of("0.") == text.npos;
        return minus && !isZero ? "-" + text : text;
    }
};

std::string general(double number, int count) {
    if (!std::isfinite(number)) return std::isnan(number) ? "NaN" : number > 0 ? "Infinity" : "-Infinity";
    Digits digits(number, count);
    digits.cutZeros();
    // 0.75 has the digits "75" and the exponent -1, so it needs 2 - 1 + 1 = 2 decimals. Outside
    // these bounds the exponent is set to 0 for the layout and written behind: 1.5e20 becomes
    // "1.5E+20".
    if (digits.exponent >= -7 && digits.exponent < 16)
        return digits.plain(std::max(0, int(digits.digits.size()) - 1 - digits.exponent));
    int exponent = std::exchange(digits.exponent, 0);
    return digits.plain(int(digits.digits.size()) - 1) + "E" + (exponent < 0 ? "" : "+") + std::to_string(exponent);
}

// Converting a double beyond the int range is undefined, so the clamp comes first. It can't help
// with NaN, which is handled before it.
int saturated(double whole) { return std::isnan(whole) ? 0 : int(std::clamp<double>(whole, INT_MIN, INT_MAX)); }

std::string_view inner(std::string_view text) {
    size_t first = text.find_first_not_of(" \t\r\n");
    if (first == text.npos) return {};
    text = text.substr(first, text.find_last_not_of(" \t\r\n") + 1 - first);
    // from_chars takes no leading plus, so it is dropped here. "+-5" keeps its plus and therefore
    // fails to read.
    return text.size() > 1 && text[0] == '+' && text[1] != '-' ? text.substr(1) : text;
}

template <class N>
std::optional<N> readNumber(std::string_view text) {
    text = inner(text);
    N number;
    auto end = std::from_chars(text.data(), text.data() + text.size(), number);
    // Leftover text makes the whole fail, so "12px" isn't 12. A number too large for the type
    // fails as well.
    if (end.ec != std::errc() || end.ptr != text.data() + text.size()) return {};
    // from_chars reads "inf" and "nan" as floating-point numbers; here they count as nothing.
    if constexpr (std::floating_point<N>)
        if (!std::isfinite(number)) return {};
    return number;
}

bool isWord(std::string_view text, std::string_view word) {
    // Setting bit 32 makes a small letter of an ASCII capital, so `word` must be given in small
    // letters.
    return std::equal(text.begin(), text.end(), word.begin(), word.end(), [](char a, char b) { return (a | 32) == b; });
}

template <class T>
T demand(std::optional<T> read, std::string_view text, const char* kind) {
    if (!read) throw std::invalid_argument("'" + std::string(text) + "' is no " + kind);
    return *read;
}
}

std::string textOf(float number) { return general(number, 7); }
std::string textOf(double number) { return general(number, 15); }
std::string fixedText(float number, int decimals) {
    if (!std::isfinite(number)) return textOf(number);
    Digits digits(number, 7);
    digits.round(digits.exponent + 1 + decimals);
    return digits.plain(decimals);
}
// The fallback serves NaN and the infinities, whose texts readFloat refuses.
float roundTo(float number, int decimals) { return readFloat(fixedText(number, decimals), number); }
std::string padded(int64_t number, int digits) {
    char text[64];
    // The minus counts towards the width: padded(-5, 3) is "-05".
    return {text, size_t(std::snprintf(text, sizeof text, "%0*lld", std::min(digits, 40), (long long)number))};
}

int cut(double number) { return saturated(std::trunc(number)); }
// nearbyint follows the current rounding mode, by default to even: 2.5 gives 2 and 3.5 gives 4.
int roundToEven(double number) { return saturated(std::nearbyint(number)); }

std::optional<int> readInt(std::string_view text) { return readNumber<int>(text); }
std::optional<int64_t> readInt64(std::string_view text) { return readNumber<int64_t>(text); }
std::optional<float> readFloat(std::string_view text) { return readNumber<float>(text); }
std::optional<double> readDouble(std::string_view text) { return readNumber<double>(text); }
std::optional<bool> readBool(std::string_view text) {
    if (auto number = readInt(text)) return *number > 0;
    if (isWord(inner(text), "true")) return true;
    if (isWord(inner(text), "false")) return false;
    return {};
}

int parseInt(std::string_view text) { return demand(readInt(text), text, "whole number"); }
int64_t parseInt64(std::string_view text) { return demand(readInt64(text), text, "whole number"); }
float parseFloat(std::string_view text) { return demand(readFloat(text), text, "number"); }
bool parseBool(std::string_view text) { return demand(readBool(text), text, "truth value"); }
