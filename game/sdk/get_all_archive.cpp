#include "game/sdk/get_all_archive.h"

#include "engine/base/json.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/mdebug.h"
#include "game/core/save_data_manager.h"
#include "game/flow/player_load.h"
#include "game/heroes/hero_ids.h"
#include "game/sdk/qkalvora.h"

Global<Action<>> GetAllArchive::downAct;
Global<Action<>> GetAllArchive::failAct;
Global<std::vector<std::string>> GetAllArchive::Damaged;
Global<bool> GetAllArchive::IsFromDevice;

void GetAllArchive::DownLoadArchive(const std::string& key, Action<std::string> onLoad) {
    QKalvora::getGameArchive(key, onLoad);
}

// Each hero has a slot of his own, whether or not this version of the game knows him. The line-ups for other players
// only ever go up.
static std::vector<std::string> allSlots() {
    std::vector<std::string> keys;
    for (SAVE_KEY_ENUM key : enumValues<SAVE_KEY_ENUM>())
        if (key != SAVE_KEY_ENUM::pvp1 && key != SAVE_KEY_ENUM::pvp3 && int(key) < HeroId::kFirst)
            keys.push_back(SaveKey::GetEnumIntValue(key));
    for (int id = HeroId::kFirst; id <= HeroId::kLast; id++) keys.push_back(textOf(id));
    keys.push_back(SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::基础));
    return keys;
}

void GetAllArchive::DownLoadArchive(Action<> act, Action<> fail) {
    downAct = act;
    failAct = fail;
    DownLoadArchive(join(allSlots(), "|"), Action<std::string>(&GetAllArchive::DealArchive));
}

void GetAllArchive::DealArchive(const std::string& archive) {
    MDebug::LogError("获取的存档" + archive);
    const Json reply = Json::parse(archive);
    // The answer to an earlier question for the marker alone, which had been given up, is no save.
    const bool isMarker = reply["data"].size() == 1 && reply["damaged"].size() == 0 &&
                          reply["data"][SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::基础)].exists();
    if (reply["status"].integer(1) != 1 || !reply["data"].is(Json::Object) || isMarker) return failAct.get()();
    SaveDataManager::gameArchiveDic->clear();  // what was written before the login is nobody's
    for (auto [key, value] : reply["data"].members())
        if (std::string text = value.text(); !text.empty()) SaveDataManager::SetGameArchiveDic(key, text);
    IsFromDevice = false;
    Damaged->clear();
    for (const Json& slot : reply["damaged"].items()) Damaged->push_back(slot.text());
    downAct.get()();
}

void GetAllArchive::TakeFromDevice() {
    IsFromDevice = true;
    for (const std::string& slot : allSlots())
        if (settings().has(slot)) SaveDataManager::SaveData(slot, settings().text(slot));
}

void GetAllArchive::KeepOnDevice() {
    if (!PlayerLoad::isUserLoad) return;  // a guest's save is nowhere else
    SettingsStore::Group together(settings());
    for (const std::string& slot : SavedSlots()) {
        const std::string text = SaveDataManager::GetGameArchiveDic(slot);
        if (!text.empty() || settings().has(slot)) settings().set(slot, text);
    }
}

// The other two belong to the server's copy: that there is one, and who wrote it last.
std::vector<std::string> GetAllArchive::SavedSlots() {
    std::vector<std::string> slots = allSlots();
    for (SAVE_KEY_ENUM other : {SAVE_KEY_ENUM::基础, SAVE_KEY_ENUM::备用15})
        std::erase(slots, SaveKey::GetEnumIntValue(other));
    return slots;
}
