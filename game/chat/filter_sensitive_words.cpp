#include "game/chat/filter_sensitive_words.h"

#include "engine/base/files.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"

Global<std::map<char32_t, std::vector<std::u32string>>> FilterSensitiveWords::keyDict;
DESCRIBE_TYPE(FilterSensitiveWords)

void FilterSensitiveWords::Initialize() { Initialize(readFile(contentPath("texts/disallow.txt"))); }

void FilterSensitiveWords::Initialize(const std::string& words) {
    if (words.empty()) return;
    keyDict->clear();
    for (const std::string& line : splitNonEmpty(words, "\n"))
        if (std::u32string word = toCharacters(trim(line, "\r")); !word.empty()) keyDict[word[0]].push_back(word);
}

// The first one in the order of the list, not the longest.
const std::u32string* FilterSensitiveWords::wordAt(const std::u32string& text, size_t at) {
    auto words = keyDict->find(text[at]);
    if (words != keyDict->end())
        for (const std::u32string& word : words->second)
            if (text.compare(at, word.size(), word) == 0) return &word;
    return nullptr;
}

bool FilterSensitiveWords::isSensitiveWords(const std::string& text) {
    std::u32string characters = toCharacters(text);
    for (size_t at = 0; at < characters.size(); at++)
        if (wordAt(characters, at)) return true;
    return false;
}

std::string FilterSensitiveWords::CheckSensitiveWords(const std::string& text) {
    std::u32string characters = toCharacters(text);
    bool isMasked = false;
    for (size_t at = 0; at < characters.size(); at++)
        if (const std::u32string* word = wordAt(characters, at)) {
            characters.replace(at, word->size(), word->size(), ReplaceValue);
            at += word->size() - 1;
            isMasked = true;
        }
    return isMasked ? toUtf8(characters) : text;
}
