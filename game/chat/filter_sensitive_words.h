#pragma once
// Keeps forbidden words (content/texts/disallow.txt, one a line) out of names and messages.
#include "engine/core/component.h"

class FilterSensitiveWords : public Component {
public:
    static constexpr char32_t ReplaceValue = '*';
    static void Initialize();  // reads the list
    static void Initialize(const std::string& words);
    static bool isSensitiveWords(const std::string& text);            // it holds a forbidden word
    static std::string CheckSensitiveWords(const std::string& text);  // with all forbidden words masked

    void onStarted() override { Initialize(); }
    DESCRIBED

private:
    static Global<std::map<char32_t, std::vector<std::u32string>>> keyDict;  // words by their first character
    static const std::u32string* wordAt(const std::u32string& text, size_t at);
};
