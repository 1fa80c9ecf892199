#pragma once
// Slot texts that are lists of entries. An entry that can't be read costs nothing but itself: its text is kept, and is
// written back unchanged with the others.
//     readEntries(SaveKey::RuneSaving, text, "?", [&](const std::string& entry) { runes.push_back(runeOf(entry)); });
//     SaveDataManager::SaveData(SaveKey::RuneSaving, writeEntries(SaveKey::RuneSaving, texts, "?"));
// `slot` only tells whose entries they are; a text of somebody else, like an opponent's, has none: "".
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/dates.h"

// `take` throws if it can't read an entry, before it has changed anything. Empty entries are skipped.
void readEntries(const std::string& slot, std::string_view text, std::string_view separator,
                 const std::function<void(const std::string& entry)>& take);
std::string writeEntries(const std::string& slot, std::vector<std::string> entries, std::string_view separator);

// The same for lists in which each entry has its place, like what a hero wears. The kept text stands in its place while
// that is `empty`, or `givesWay`; when something else comes there, the text goes to `keepDamaged`.
void readPlaces(const std::string& slot, std::string_view text, std::string_view separator,
                const std::function<void(size_t place, const std::string& entry)>& take);
std::string writePlaces(const std::string& slot, std::vector<std::string> entries, std::string_view separator,
                        const std::string& empty, bool (*givesWay)(const std::string& entry) = nullptr);
// For an entry that could be read, but isn't known to this game: it stays like one that can't be read.
void keepEntry(const std::string& slot, size_t place, const std::string& entry, const std::string& why);

// The values of a text that has a place for each, like "2024-03-07 12:00:00,0_1,5". What is empty or missing has its
// usual value. So has what can't be read, and then the whole text goes to `keepDamaged`.
class SavedValues {
public:
    SavedValues(const std::string& slot, const std::string& text, std::string_view separator, size_t count);
    const std::string& entry(size_t place) const { return values.at(place); }
    DateTime date(size_t place);  // usually the beginning of all time
    int number(size_t place, int usual = 0);
    // Each usually 0; without a count, as many as there are
    std::vector<int> numbers(size_t place, std::string_view separator, size_t count = 0);
    void keepIfDamaged() const;

private:
    int read(const std::string& value, int usual);
    const std::string slot, text;
    std::vector<std::string> values;
    bool isDamaged;
};

// Puts a text that the game is about to overwrite into the settings store, as "damaged/SLOT/1" and on.
void keepDamaged(const std::string& slot, const std::string& text);
