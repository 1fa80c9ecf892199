// Each hero that the player has ever owned has a slot of his own. A flag lists them.
#include <set>

#include "engine/base/settings_store.h"
#include "game/core/mdebug.h"
#include "game/core/player_prefs.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_datas.h"
#include "game/core/save_entries.h"
#include "game/flow/play.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/role_save_data.h"
#include "game/heroes/skin_data_manager.h"

static constexpr const char *kOwn = "own", *kOldList = "RoleSaving", *kOldestList = "f2d1h45f2d";
static Global<std::vector<int>> ownRoleIdList;
static Global<std::set<std::string>> unreadSlots;  // whose texts can't be read at all

static void saveList() {
    std::string list = writeEntries(kOwn, mapped(*ownRoleIdList, [](int id) { return textOf(id); }), "_");
    MDebug::Log("resetRoleList:" + list);
    // Writes only when the list differs from the stored one.
    if (list != MPlayerPrefs::GetString(kOwn)) MPlayerPrefs::SetString(kOwn, list);
}

// ---- Writing

static void write(const HeroData& hero, bool send) {
    // A new hero changes both his slot and the list, so one group spans the two.
    SettingsStore::Group together(settings());
    RoleSaveData saved = RoleSaveData::of(hero);
    std::string slot = textOf(saved.ID);
    // Skin level goes along only when the save is sent; a save to the cache leaves out the cards
    // instead.
    if (send) saved.SkinLevel = SkinDataManager::getSkinLevel(hero.RoleID);
    else saved.Cards.clear();
    // The slot held a text that couldn't be read. It is put aside before it is overwritten, and
    // only once, because `erase` finds the slot only the first time.
    if (unreadSlots->erase(slot)) keepDamaged(slot, SaveDataManager::GetGameArchiveDic(slot));
    if (send) SaveDataManager::SaveData(slot, saved.ToString(slot));
    else SaveDataManager::SaveDataInCache(slot, saved.ToString(slot));
    // A hero who is listed already needs only his slot written.
    if (contains(*ownRoleIdList, saved.ID)) return;
    ownRoleIdList->push_back(saved.ID);
    saveList();
}

// Opponents, helpers and previews are heroes too, but only those of the roster belong to the player.
static void save(HeroData& hero, bool setPower, bool send) {
    // Compares the objects, not the ids: a copy of a hero the player owns isn't the one in the
    // roster and mustn't overwrite his slot.
    const bool isHis = RoleDataManager::Instance()->FindRoleInRolelist(hero).get() == &hero;
    if (!isHis && Play::now->isOnLoan) return;  // he is on trial
    if (isHis) write(hero, send);
    else logError("hero " + textOf(hero.RoleID) + " isn't the player's own and can't be saved");
    // Is reached even when nothing was written, except by a hero on loan.
    if (setPower) hero.SetLastPower();
}

void SaveDatas::SaveRole(HeroData& hero, bool setPower, bool) { save(hero, setPower, true); }
void SaveDatas::SaveRoleInCache(HeroData& hero, bool setPower) { save(hero, setPower, false); }
void SaveDatas::SaveRole(int id, bool) {
    if (auto hero = RoleDataManager::Instance()->FindRoleInRolelist(id)) save(*hero, true, true);
}

// ---- Reading

static Shared<HeroData> make(const RoleSaveData& saved, const std::string& slot) {
    auto heroes = RoleDataManager::Instance();
    auto worn = RoleDataManager::FindRoleNotClone(saved.useSkinId);
    // The skin counts only if this game knows it and it belongs to this hero. Otherwise he is made
    // by his plain id.
    bool isKnown = worn && worn->heroID() == saved.ID;
    // Keeps what was saved within bounds: quality 9 becomes 6, and level 0 becomes 1.
    int id = isKnown ? saved.useSkinId : saved.ID, quality = std::min(saved.Quality, 6);
    Shared<HeroData> hero = heroes->CreateRole(id, quality, std::max(saved.Level, 1));
    if (!hero) return hero;
    if (!isKnown) hero->curSkin = saved.useSkinId;  // of a later game: he wears it again there
    // The saved values have to be in place before the attributes are refreshed from them.
    saved.giveTo(*hero, slot);
    hero->isOwn = true;
    heroes->refreshAttributes(*hero);
    return hero;
}

// Older games kept the heroes as records: the last one all in one list, those before it each on its own.
static Rows<HeroData> readOld() try {
    std::vector<RoleSaveData> old;
    // The key itself holds the number of records, and each record has a key with its index in the
    // middle. The oldest form is tried first, and the later list only if there is none.
    if (SaveDataManager::HasKey(kOldestList)) {
        for (int i = 0, count = SaveDataManager::ReadData<int>(kOldestList); i < count; i++) {
            old.push_back(SaveDataManager::ReadData<RoleSaveData>(kOldestList + textOf(i) + "fg56d"));
            // Makes him come in his own look, as these records are read without a skin.
            old.back().useSkinId = old.back().ID;
        }
    } else if (SaveDataManager::HasKey(kOldList)) old = SaveDataManager::ReadData<std::vector<RoleSaveData>>(kOldList);
    Rows<HeroData> heroes;
    for (auto& saved : old)
        if (auto hero = make(saved, textOf(saved.ID))) heroes.push_back(hero);
    // Comes after all records are read: if one of them throws, the handler takes over before
    // anything is deleted.
    for (const char* key : {kOldestList, kOldList}) SaveDataManager::DeleteKey(key);
    return heroes;
} catch (const std::exception& e) {
    logError(std::string("the heroes of an older game can't be read and stay as they are: ") + e.what());
    return {};
}

static Rows<HeroData> readSlots() {
    Rows<HeroData> heroes;
    // Only a text that says the hero isn't owned takes his id off the list. Empty, unknown and
    // unreadable ones keep theirs, so they are tried again at the next reading.
    std::erase_if(ownRoleIdList.get(), [&](int id) {
        std::string slot = textOf(id), text = SaveDataManager::GetGameArchiveDic(slot);
        if (text.empty()) {
            MDebug::Log("saveDataString is null");
            return false;
        }
        try {
            RoleSaveData saved = RoleSaveData::Parse(text, slot);
            // A text in the wrong slot is treated like one that can't be read.
            if (saved.ID != id) throw std::invalid_argument("it is hero " + textOf(saved.ID));
            if (!saved.isOwn) {
                auto devices = KyvexDataManager::Instance();
                devices->Init();  // it may still hold another save's bag, or none
                // The hero goes, but the devices he carried return to the bag.
                devices->Add(SaveDatas::ReadKyvex(saved.Kyvex));
                return true;
            }
            if (auto hero = make(saved, slot)) heroes.push_back(hero);
            else logError("hero " + slot + " isn't known to this game; his text stays as it is");
        } catch (const std::exception& e) {
            logError("hero " + slot + " can't be read and stays as he is: " + e.what());
            // Remembered for `write`, which keeps the damaged text before it puts a new one there.
            unreadSlots->insert(slot);
        }
        return false;
    });
    return heroes;
}

// A damaged list doesn't cost the heroes whom it no longer names: their texts say whose they are.
static void listMissing() {
    // Looks through the ids 5001 to 5099, one slot each; skins have no slots of their own here.
    for (int id = HeroId::kFirst; id <= HeroId::kLast; id++) {
        const std::string slot = textOf(id), text = SaveDataManager::GetGameArchiveDic(slot);
        if (text.empty() || contains(*ownRoleIdList, id)) continue;
        try {
            // A slot that isn't owned is left alone, and one that can't be parsed doesn't stop the
            // search.
            if (RoleSaveData::Parse(text, slot).isOwn) ownRoleIdList->push_back(id);
        } catch (const std::exception&) {}  // nobody knows what it was
    }
}

Rows<HeroData> SaveDatas::ReadRoleList() {
    SettingsStore::Group together(settings());
    std::string own = MPlayerPrefs::GetString(kOwn);
    MDebug::Log("readrolelist:" + own);
    // Both are static and would still hold what an earlier reading found.
    ownRoleIdList->clear();
    unreadSlots->clear();
    readEntries(kOwn, own, "_", [](const std::string& entry) {
        int id = parseInt(entry);
        // An id that is listed twice would bring the hero into the roster twice.
        if (!contains(*ownRoleIdList, id)) ownRoleIdList->push_back(id);
    });
    listMissing();
    // Asked after `listMissing`, so that an empty list with owned heroes in the slots isn't taken
    // for an older game.
    const bool isOld = own.empty() && ownRoleIdList->empty();
    Rows<HeroData> roster = isOld ? readOld() : readSlots();
    // Fills the roster up with the heroes whom no save brought; ids without a hero in the table
    // are passed over.
    for (int id = HeroId::kFirst; id <= HeroId::kLast; id++) {
        bool isThere = std::ranges::any_of(roster, [&](auto& hero) { return hero->heroID() == id; });
        auto hero = isThere ? nullptr : RoleDataManager::FindRole(id);
        if (!hero) continue;
        hero->IsNewRole = false;  // to this player nobody is new before he comes
        roster.push_back(hero);
    }
    // Read once and given to each hero, owned or not.
    auto cards = ReadEquipCardList();
    for (auto& hero : roster) hero->Cards = cards;
    // Stores the ids that were found or dropped on the way. After an older game each owned hero is
    // written instead, which gives him a slot and puts him on the list.
    if (!isOld) saveList();
    else
        for (auto& hero : roster)
            if (hero->isOwn) write(*hero, true);
    return roster;
}
