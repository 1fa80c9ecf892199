#include "game/ui/text_format.h"

#include <algorithm>

#include "engine/base/pattern.h"

std::string withCommas(int64_t number) {
    std::string text = textOf(number);
    const int first = number < 0;
    for (int at = int(text.size()) - 3; at > first; at -= 3) text.insert(size_t(at), 1, ',');
    return text;
}

std::string neededText(int64_t needed, int64_t held) {
    const std::string amount = withCommas(needed);
    return held >= needed ? amount : "<color=#E2413E>" + amount + "</color>";
}

std::string hexText(Colour c) {
    auto part = [](float value) { return int(clamp01(value) * 255 + .5f); };
    char text[16];
    std::snprintf(text, sizeof text, "#%02X%02X%02X", part(c.r), part(c.g), part(c.b));
    return text;
}
std::string TextFormatUtil::SetTextWithColor(const std::string& txt, Colour c) {
    return fillIn("<color={0}>{1}</color>", hexText(c), txt);
}

std::string TextFormatUtil::SetTextsWithColor(std::vector<std::string> txts, Colour c, int place) {
    if (place >= 0 && place < int(txts.size())) txts[place] = SetTextWithColor(txts[place], c);
    return join(txts, "");
}

std::string minutesText(int seconds) { return padded(seconds / 60) + ":" + padded(seconds % 60); }
std::string TextFormatUtil::SetTimeText(int seconds) {
    return fillIn("{0}:{1}:{2}", seconds / 3600, padded(seconds / 60 % 60), padded(seconds % 60));
}

std::string TextFormatUtil::SetLikeGoldText(int haveGold, int needGold) {
    std::string have = std::to_string(haveGold);
    return (haveGold < needGold ? SetTextWithColor(have, {1, 0, 0, 1}) : have) + "/" + std::to_string(needGold);
}

std::string TextFormatUtil::SetPercentText(float num) {
    return withCommas(readInt64(fixedText(num * 100, 0), 0)) + "%";
}

bool StringUtil::QuickValidate(const std::string& _express, const std::string& _value) {
    return !_value.empty() && firstMatch(_value, _express).has_value();
}
bool StringUtil::IsNumberId(const std::string& text) { return QuickValidate("^[1-9]*[0-9]*$", text); }

int StringUtil::StrLength(const std::string& text) {
    int width = 0;
    for (char32_t c : toCharacters(text)) width += c < 128 && c != '?' ? 1 : 2;
    return width;
}

std::string StringUtil::DelLastChar(const std::string&, const std::string& s) {
    std::u32string characters = toCharacters(s);
    if (!characters.empty()) characters.pop_back();
    return toUtf8(characters);
}
