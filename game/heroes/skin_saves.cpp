// What the player has done with the looks of heroes: the owned ones "5101_5103", the level of each "5101_3;5102_0", and
// how far the forms of heroes have grown "5040_12_0_350_2;5136_1_0_0_1".
#include "engine/base/text.h"
#include "game/core/mdebug.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_datas.h"
#include "game/core/save_entries.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"

static const std::string kOwned = SaveKey::SkinSaving, kLevels = SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::皮肤等级),
                         kForms = SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::SkinRoleSaving);

static Rows<HeroData> allLooks() {
    Rows<HeroData> looks;
    for (int id = HeroId::kFirst; id <= HeroId::kLastSkin; id++)
        if (auto look = RoleDataManager::Instance()->CreateRole(id)) looks.push_back(look);
    return looks;
}
static HeroData& lookOf(const Rows<HeroData>& looks, const std::string& id) {
    auto look = rowOf(looks, parseInt(id), &HeroData::RoleID);
    return look ? *look : throw std::invalid_argument("there is no such skin");
}

static void write(const std::string& slot, const char* separator, const Rows<HeroData>& list, auto textOfOne) {
    std::vector<std::string> entries;
    for (auto& look : list)
        if (std::string text = textOfOne(*look); !text.empty()) entries.push_back(text);
    SaveDataManager::SaveData(slot, writeEntries(slot, entries, separator));
}

// Older games kept maps by id. Of the owned ones only the ids count.
template <class Value>
static void adopt(const std::string& slot, const std::vector<std::string>& keys, const char* separator,
                  auto textOfOne) {
    SaveDataManager::AdoptOldKeys(slot, keys, [&](const std::string& key) {
        std::vector<std::string> entries;
        for (auto& [id, value] : SaveDataManager::ReadData<OrderedMap<std::string, Value>>(key))
            entries.push_back(textOfOne(id, value));
        return join(entries, separator);
    });
}

// ---- Which are owned

void SaveDatas::SaveSkinList(const Rows<HeroData>& list) {
    write(kOwned, "_", list.empty() ? RoleDataManager::Instance()->SkinList : list,
          [](const HeroData& look) { return look.isOwn ? textOf(look.RoleID) : ""; });
}

Rows<HeroData> SaveDatas::ReadSkinList() {
    adopt<bool>(kOwned, {"46f52a1h21k2s", "SkinSaving"}, "_", [](auto& id, bool) { return id; });
    Rows<HeroData> looks = allLooks();
    for (auto& look : looks) look->isOwn = !HeroId::isSkin(look->RoleID);  // each hero has his own
    readEntries(kOwned, SaveDataManager::GetGameArchiveDic(kOwned), "_",
                [&](const std::string& id) { lookOf(looks, id).isOwn = true; });
    return looks;
}

// ---- Their levels

void SaveDatas::SaveSkinLeveList(const Rows<HeroData>& list) {
    write(kLevels, ";", list.empty() ? RoleDataManager::Instance()->SkinLevelList : list,
          [](const HeroData& look) { return fillIn("{0}_{1}", look.RoleID, look.SkinLevel); });
}

Rows<HeroData> SaveDatas::ReadSkinLevelList() {
    adopt<int>(kLevels, {"b2g4r8j9dfwe4"}, ";", [](auto& id, int level) { return id + "_" + textOf(level); });
    Rows<HeroData> looks = allLooks();
    std::string text = SaveDataManager::GetGameArchiveDic(kLevels);
    std::vector<const HeroData*> known;  // the first entry of a skin counts
    readEntries(kLevels, text, ";", [&](const std::string& entry) {
        auto parts = split(entry, "_");
        if (parts.size() != 2) throw std::invalid_argument("it isn't a skin with its level");
        HeroData& look = lookOf(looks, parts[0]);
        int level = parseInt(parts[1]);
        if (contains(known, &look)) return;
        look.SkinLevel = level;
        known.push_back(&look);
    });
    if (text.empty()) SaveSkinLeveList(looks);
    return looks;
}

// ---- Forms

void SaveDatas::SaveSkinInfo(const Rows<HeroData>& list) {
    write(kForms, ";", list.empty() ? RoleDataManager::Instance()->SkinInfoLsit : list, [](const HeroData& form) {
        return join(std::array{form.RoleID, form.Level, form.breakExp, form.RoleExp, form.Quality}, "_");
    });
}

Rows<HeroData> SaveDatas::ReadSkinInfoList() {
    Rows<HeroData> forms;
    auto add = [&](int id) -> HeroData& {
        forms.push_back(Shared{HeroData()});
        forms.back()->RoleID = id;
        return *forms.back();
    };
    std::string text = SaveDataManager::GetGameArchiveDic(kForms);
    MDebug::Log(text);
    readEntries(kForms, text, ";", [&](const std::string& entry) {
        auto numbers = mapped(split(entry, "_"), parseInt);
        if (numbers.size() != 5) throw std::invalid_argument("it isn't a form with its progress");
        HeroData& form = add(numbers[0]);
        form.Level = numbers[1];
        form.breakExp = numbers[2];
        form.RoleExp = numbers[3];
        form.Quality = numbers[4];
    });
    for (int id : skineInfoIds) {
        if (rowOf(forms, id, &HeroData::RoleID)) continue;
        HeroData& form = add(id);
        auto hero = id == HeroId::瑛澈 && text.empty() ? RoleDataManager::Instance()->FindRoleInRolelist(id) : nullptr;
        if (hero) {
            form.Level = hero->Level;
            form.RoleExp = hero->RoleExp;
            form.Quality = hero->Quality;
        }
    }
    if (text.empty()) SaveSkinInfo(forms);
    return forms;
}
