#pragma once
// Numbers as text and back, and roundings. All that is saved or shown goes through here.
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Plain decimals without trailing zeros: 0.75, 120.5, -3. A float shows at most 7 significant digits, a double 15.
std::string textOf(float number);
std::string textOf(double number);
inline std::string textOf(std::same_as<bool> auto truth) { return truth ? "True" : "False"; }
template <std::integral N>
requires(!std::same_as<N, bool>) std::string textOf(N number) { return std::to_string(number); }

std::string fixedText(float number, int decimals);   // 0.1235 with 3 decimals is "0.124": halves go away from zero
float roundTo(float number, int decimals);           // the number that fixedText shows
std::string padded(int64_t number, int digits = 2);  // with leading zeros

// Both stop at the ends of the int range; what is no number gives 0.
int cut(double number);          // towards zero
int roundToEven(double number);  // to the nearest, halves to the even neighbour

// Read a whole text, white space around it aside. Nothing if it says something else, or the fallback.
// A bool is a word in any letter case, or a whole number that is above 0 for true.
std::optional<int> readInt(std::string_view text);
std::optional<int64_t> readInt64(std::string_view text);
std::optional<float> readFloat(std::string_view text);
std::optional<double> readDouble(std::string_view text);
std::optional<bool> readBool(std::string_view text);
inline int readInt(std::string_view text, int fallback) { return readInt(text).value_or(fallback); }
inline int64_t readInt64(std::string_view text, int64_t fallback) { return readInt64(text).value_or(fallback); }
inline float readFloat(std::string_view text, float fallback) { return readFloat(text).value_or(fallback); }
inline double readDouble(std::string_view text, double fallback) { return readDouble(text).value_or(fallback); }
inline bool readBool(std::string_view text, bool fallback) { return readBool(text).value_or(fallback); }

// The same for texts that must be right: these throw std::invalid_argument, which quotes the text.
int parseInt(std::string_view text);
int64_t parseInt64(std::string_view text);
float parseFloat(std::string_view text);
bool parseBool(std::string_view text);
