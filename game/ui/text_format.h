#pragma once
// Texts put together from numbers, as screens show them.
#include <string>
#include <vector>

#include "engine/base/math.h"
#include "engine/base/text.h"

std::string withCommas(int64_t number);                // 20,000: how amounts and prices are shown
std::string minutesText(int seconds);                  // 04:05
std::string hexText(Colour c);                         // #E2413E
std::string neededText(int64_t needed, int64_t held);  // what is needed, red if there is too little

struct TextFormatUtil {
    std::string preText, endText;
    explicit TextFormatUtil(std::string preText = "", std::string endText = "")
        : preText(std::move(preText)), endText(std::move(endText)) {}
    std::string TextSalshFormat(const auto& txt) const { return preText + "/" + textOf(txt) + endText; }
    std::string TextColonFormat(const auto& txt) const { return preText + ":" + textOf(txt) + endText; }

    static std::string SetTextWithColor(const std::string& txt, Colour c);
    static std::string SetTextsWithColor(std::vector<std::string> txts, Colour c, int place);  // colours that one
    static std::string SetTexts(const std::vector<std::string>& txts) { return join(txts, ""); }
    static std::string SetTimeText(int seconds);                     // 1:02:05
    static std::string SetLikeGoldText(int haveGold, int needGold);  // 5/10, with a red 5
    static std::string SetPercentText(float num);                    // .25 is 25%
};

struct StringUtil {
    static bool IsNullOrEmpty(const std::string& text) { return text.empty(); }
    // The pattern (pattern.h) is found.
    static bool QuickValidate(const std::string& _express, const std::string& _value);
    static bool IsNumberId(const std::string& text);
    static int StrLength(const std::string& text);  // Chinese characters are twice as wide as Latin ones
    static std::string DelLastChar(const std::string& str, const std::string& s);  // of the second one
};

// Makes a number unreadable at a glance. Each undoes the other.
struct StringEncryption {
    static constexpr unsigned char intKey = 0x5A;
    static int EncryptInit(int number) { return number ^ intKey; }
    static int DecryptInit(int number) { return number ^ intKey; }
};
