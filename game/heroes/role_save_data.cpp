/*
 * Turns a hero into the text of the save archive and back, and applies what was read to a live
 * hero. Saving goes from `of`, which takes a snapshot of a HeroData, through ToString; loading
 * goes through Parse and then giveTo. Both ways build their section names from the same slot, so
 * an entry kept aside while loading belongs to the section that is written later. With an empty
 * slot the text is split right here, and an entry that can't be parsed makes the whole Parse
 * throw.
 */
#include "game/heroes/role_save_data.h"

#include "engine/base/text.h"
#include "game/battle/skills/skill_data.h"
#include "game/cards_skins/card_data.h"
#include "game/core/save_datas.h"
#include "game/core/save_entries.h"
#include "game/core/save_keys.h"
#include "game/gear/equipment_data.h"
#include "game/gear/kyvex_data.h"
#include "game/gear/rune_data.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/skill_data_manager.h"

namespace {
constexpr auto kSection = SeparatorString::roleSaveData[0], kEntry = SeparatorString::roleSaveData[1];

// Each section has its own unread entries.
std::string sectionOf(const std::string& slot, const char* name) { return slot.empty() ? "" : slot + "/" + name; }

// Calls `take` once for each entry with its place, counted from 0. Without a section name,
// whatever `take` throws goes straight to the caller.
void readSection(const std::string& section, const std::string& text, const char* separator,
                 const std::function<void(size_t, const std::string&)>& take) {
    if (!section.empty()) return readPlaces(section, text, separator, take);
    size_t place = 0;
    // An empty section has no entries, so the entry parsers are not called with its empty text.
    if (!text.empty())
        for (auto& entry : split(text, separator)) take(place++, entry);
}
// The list is as long as the last place read: if only places 0 and 2 come, it has three entries
// and the middle one is a default Entry. Places must come in rising order, since resize would
// otherwise cut off later ones.
template <class Entry>
std::vector<Entry> entriesOf(const std::string& section, const std::string& text) {
    std::vector<Entry> entries;
    readSection(section, text, kEntry, [&](size_t place, const std::string& entry) {
        entries.resize(place + 1);
        entries[place] = Entry::Parse(entry);
    });
    return entries;
}

// The text of a default Entry goes along with the real ones, so changing the defaults of an entry
// type also changes what is passed here.
template <class Entry>
std::string textOfEntries(const std::string& section, const std::vector<Entry>& entries,
                          bool (*givesWay)(const std::string&) = nullptr) {
    auto texts = mapped(entries, [](auto& entry) { return entry.ToString(); });
    return writePlaces(section, texts, kEntry, Entry().ToString(), givesWay);
}
// A hero has his skills at level 1 anyway.
bool isNewSkill(const std::string& entry) { return entry.ends_with("_1"); }

// Each entry has its own try, so one that fails doesn't stop those after it. A rune at a place the
// hero doesn't have, for example, throws from at(), is handed to keepEntry with its text and the
// reason, and the next rune is still given.
void give(const std::string& section, const auto& entries, auto take) {
    for (size_t place = 0; place < entries.size(); place++) try {
            take(place, entries[place]);
        } catch (const std::exception& e) { keepEntry(section, place, entries[place].ToString(), e.what()); }
}

}

std::string SocketSaveData::ToString() const {
    return join(std::array{textOf(skin), textOf(socket), gem.ToString()}, "@");
}

// Exactly three parts are accepted, so the text of a gem must not contain "@" itself.
SocketSaveData SocketSaveData::Parse(const std::string& text) {
    auto parts = split(text, "@");
    if (parts.size() != 3) throw std::invalid_argument("no gem in a skin: " + text);
    return {parseInt(parts[0]), parseInt(parts[1]), SkinPowerGemData::Parse(parts[2])};
}

RoleSaveData RoleSaveData::of(const HeroData& hero) {
    RoleSaveData saved;
    saved.ID = hero.heroID();
    // A curSkin of 0 means that he wears none. His RoleID is stored instead, because
    // CreatRoleFromRoleSave makes the hero from useSkinId and needs an id there.
    saved.useSkinId = hero.curSkin ? hero.curSkin : hero.RoleID;
    saved.Level = hero.Level;
    saved.Quality = hero.Quality;
    saved.Exp = hero.RoleExp;
    saved.breakExp = hero.breakExp;
    saved.isOwn = hero.isOwn;
    saved.isNew = hero.IsNewRole;
    auto entry = [](auto& goods) { return SaveDatas::entryOf(goods); };
    saved.Equipments = mapped(hero.Equipments, entry);
    saved.Runes = mapped(hero.Rune, entry);
    saved.Kyvex = SaveDatas::entryOf(hero.Kyvex);
    // Empty cards are dropped, so cards don't keep their places as gear and runes do; giveTo
    // simply appends them.
    saved.Cards = mapped(filtered(hero.Cards, [](auto& card) { return bool(card); }), entry);
    // An empty skill slot still gets an entry, or the skills after it would move to other slots.
    saved.Skills = mapped(hero.OwnSkills, [](auto& skill) {
        return skill ? AttributeSaveData{skill->ID, float(skill->Level)} : AttributeSaveData();
    });
    saved.tiesLevel.assign(hero.tiesLevel.begin(), hero.tiesLevel.end());
    // The nested map becomes one flat record for each gem: skin 1 with gems in sockets 0 and 3
    // gives two records. Every pointer in the map must be set, as it is dereferenced here.
    for (auto& [skin, sockets] : hero.SkinEquipmentDic)
        for (auto& [socket, gem] : sockets) saved.Gems.push_back({skin, socket, *gem});
    return saved;
}

std::string RoleSaveData::ToString(const std::string& slot) const {
    auto ties = mapped(tiesLevel, [](int level) { return textOf(level); });
    // Parse finds the sections by their position: 0 the numbers, 1 gear, 2 runes, 3 device, 4
    // skills, 5 ties, 6 cards, 7 gems. Changing the order would make existing saves unreadable.
    std::vector<std::string> sections{
        join(std::array{ID, Level, Quality, Exp, breakExp, int(isOwn), int(isNew), useSkinId, SkinLevel}, "_"),
        textOfEntries(sectionOf(slot, "gear"), Equipments),
        textOfEntries(sectionOf(slot, "runes"), Runes),
        textOfEntries(sectionOf(slot, "device"), std::vector{Kyvex}),
        textOfEntries(sectionOf(slot, "skills"), Skills, isNewSkill),
        writePlaces(sectionOf(slot, "ties"), ties, "_", "0"),
        textOfEntries("", Cards)};
    std::vector<std::string> gems;
    // Records without a gem ID are left out, and the section is added only if there is text for
    // it. That works only because gems come last: no other section shifts when they are missing.
    for (auto& gem : Gems)
        if (gem.gem.ID) gems.push_back(gem.ToString());
    if (std::string text = writeEntries(sectionOf(slot, "gems"), gems, kEntry); !text.empty()) sections.push_back(text);
    return join(sections, kSection) + kSection;
}

RoleSaveData RoleSaveData::Parse(const std::string& text, const std::string& slot) {
    auto sections = split(text, kSection);
    auto numbers = split(sections[0], "_");
    // Eight numbers are required. The ninth, SkinLevel, may be missing and then counts as 1.
    if (numbers.size() < 8) throw std::invalid_argument("no hero: " + text);
    // Sections that are missing become empty ones, so the indexes up to 7 below are valid even for
    // a text without gems. The max keeps a longer list from being cut.
    sections.resize(std::max<size_t>(sections.size(), 8));
    RoleSaveData saved;
    saved.ID = parseInt(numbers[0]);
    saved.Level = parseInt(numbers[1]);
    saved.Quality = parseInt(numbers[2]);
    saved.Exp = parseInt(numbers[3]);
    saved.breakExp = parseInt(numbers[4]);
    saved.isOwn = parseBool(numbers[5]);
    saved.isNew = parseBool(numbers[6]);
    saved.useSkinId = parseInt(numbers[7]);
    saved.SkinLevel = numbers.size() > 8 ? parseInt(numbers[8]) : 1;
    saved.Equipments = entriesOf<GoodsSaveData>(sectionOf(slot, "gear"), sections[1]);
    saved.Runes = entriesOf<GoodsSaveData>(sectionOf(slot, "runes"), sections[2]);
    // There is one device at most: with several entries the last wins, with none Kyvex keeps its
    // default.
    for (auto& device : entriesOf<GoodsSaveData>(sectionOf(slot, "device"), sections[3])) saved.Kyvex = device;
    saved.Skills = entriesOf<AttributeSaveData>(sectionOf(slot, "skills"), sections[4]);
    // The list starts as three zeros and grows only when needed, so for an empty slot "5_2" gives
    // 5, 2, 0.
    readSection(sectionOf(slot, "ties"), sections[5], "_", [&](size_t place, const std::string& level) {
        if (place >= saved.tiesLevel.size()) saved.tiesLevel.resize(place + 1);
        saved.tiesLevel[place] = parseInt(level);
    });
    saved.Gems = entriesOf<SocketSaveData>(sectionOf(slot, "gems"), sections[7]);
    if (slot.empty()) saved.Cards = entriesOf<GoodsSaveData>("", sections[6]);  // his own heroes have the account's
    return saved;
}

// Level and SkinLevel are not set here; whoever makes the hero has to do that first.
void RoleSaveData::giveTo(HeroData& hero, const std::string& slot) const {
    hero.isOwn = isOwn;
    hero.IsNewRole = isNew;
    hero.Quality = std::clamp(Quality, 1, HeroData::kTopQuality);
    hero.RoleExp = Exp;
    hero.breakExp = breakExp;
    // Only as many ties as both sides have are copied; further ones of the hero keep their values.
    std::copy_n(tiesLevel.begin(), std::min(tiesLevel.size(), hero.tiesLevel.size()), hero.tiesLevel.begin());
    give(sectionOf(slot, "skills"), Skills, [&](size_t place, const AttributeSaveData& saved) {
        Shared<SkillData>& skill = hero.OwnSkills.at(place);
        // An empty entry clears the slot for a hero read without a save slot, but leaves one of
        // the player's own heroes the skill he was made with.
        if (saved.ID == -1) {
            if (slot.empty()) skill = nullptr;
            return;
        }
        auto learnt = SkillDataManager::CreateSkill(saved.ID);
        if (!learnt) throw std::invalid_argument("there is no such skill");
        // A saved level of 9 becomes 6, and 0 becomes 1. The hero's slot is changed only after the
        // skill was found, so an unknown id leaves what was there.
        learnt->Level = std::clamp(cut(saved.Value), 1, 6);
        skill = learnt;
    });
    give(sectionOf(slot, "gear"), Equipments, [&](size_t place, const GoodsSaveData& saved) {
        auto& piece = hero.Equipments.at(place) = SaveDatas::ReadEquipment(saved);
        if (piece) piece->belongTo = hero.heroID();
    });
    give(sectionOf(slot, "runes"), Runes,
         [&](size_t place, const GoodsSaveData& saved) { hero.Rune.at(place) = SaveDatas::ReadRune(saved); });
    give(sectionOf(slot, "device"), std::vector{Kyvex},
         [&](size_t, const GoodsSaveData& saved) { hero.Kyvex = SaveDatas::ReadKyvex(saved); });
    give(sectionOf(slot, "gems"), Gems, [&](size_t, const SocketSaveData& saved) {
        // The ID is checked first because the [] would otherwise create an empty socket in the
        // map.
        if (saved.gem.ID) hero.SkinEquipmentDic[saved.skin][saved.socket] = SaveDatas::ReadGem(saved.gem);
    });
    give("", Cards, [&](size_t place, const GoodsSaveData& saved) {
        // Places count from 0, so the sixth card, at place 5, is the first to be refused.
        if (place >= 5) throw std::invalid_argument("there are no more than five cards");
        hero.Cards.push_back(SaveDatas::ReadCard(saved));
    });
}

DESCRIBE_TYPE(RoleSaveData, fields(ID, useSkinId, Level, Quality, Exp, breakExp, isOwn, isNew, SkinLevel, Equipments,
                                   Runes, Kyvex, Cards, Skills, tiesLevel, curSkineleve))
