#include "game/core/save_entries.h"

#include <map>

#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/core/global.h"

static Global<std::map<std::string, std::map<size_t, std::string>>> unread;  // slot, place

void keepEntry(const std::string& slot, size_t place, const std::string& entry, const std::string& why) {
    if (slot.empty()) return logError("somebody's \"" + entry + "\" can't be read and is left out: " + why);
    logError("slot " + slot + ": \"" + entry + "\" can't be read and stays as it is: " + why);
    unread.get()[slot][place] = entry;
}

void readPlaces(const std::string& slot, std::string_view text, std::string_view separator,
                const std::function<void(size_t, const std::string&)>& take) {
    unread->erase(slot);
    if (text.empty()) return;
    size_t place = 0;
    for (const std::string& entry : split(text, separator)) {
        try {
            take(place, entry);
        } catch (const std::exception& e) { keepEntry(slot, place, entry, e.what()); }
        place++;
    }
}

std::string writePlaces(const std::string& slot, std::vector<std::string> entries, std::string_view separator,
                        const std::string& empty, bool (*givesWay)(const std::string&)) {
    auto found = unread->find(slot);
    if (found == unread->end()) return join(entries, separator);
    std::erase_if(found->second, [&](auto& kept) {
        auto& [place, text] = kept;
        if (place >= entries.size()) entries.resize(place + 1, empty);
        bool isTaken = entries[place] != empty && !(givesWay && givesWay(entries[place]));
        if (isTaken) keepDamaged(slot, text);
        else entries[place] = text;
        return isTaken;
    });
    return join(entries, separator);
}

void readEntries(const std::string& slot, std::string_view text, std::string_view separator,
                 const std::function<void(const std::string&)>& take) {
    readPlaces(slot, text, separator, [&](size_t, const std::string& entry) {
        if (!entry.empty()) take(entry);
    });
}

std::string writeEntries(const std::string& slot, std::vector<std::string> entries, std::string_view separator) {
    if (auto found = unread->find(slot); found != unread->end())
        for (auto& [place, text] : found->second) entries.push_back(text);
    return join(entries, separator);
}

void keepDamaged(const std::string& slot, const std::string& text) {
    for (int number = 1;; number++) {
        std::string key = "damaged/" + slot + "/" + std::to_string(number);
        if (settings().text(key) == text) return;
        if (settings().has(key)) continue;
        logError("slot " + slot + " was damaged; its text is kept as " + key);
        return settings().set(key, text);
    }
}

// ---- A place for each value ----------------------------------------------------------------------------------------

SavedValues::SavedValues(const std::string& slot, const std::string& text, std::string_view separator, size_t count)
    : slot(slot), text(text), values(split(text, separator)), isDamaged(!text.empty() && values.size() != count) {
    values.resize(count);
}

DateTime SavedValues::date(size_t place) {
    const std::string& value = values.at(place);
    auto date = DateTime::parse(value);
    isDamaged |= !date && !value.empty();
    return date.value_or(DateTime());
}

int SavedValues::read(const std::string& value, int usual) {
    auto number = readInt(value);
    isDamaged |= !number && !value.empty();
    return number.value_or(usual);
}
int SavedValues::number(size_t place, int usual) { return read(values.at(place), usual); }
std::vector<int> SavedValues::numbers(size_t place, std::string_view separator, size_t count) {
    std::vector<int> all;
    for (auto& value : splitNonEmpty(values.at(place), separator)) all.push_back(read(value, 0));
    if (count) all.resize(count);
    return all;
}

void SavedValues::keepIfDamaged() const {
    if (isDamaged) keepDamaged(slot, text);
}
