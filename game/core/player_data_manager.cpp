#include "game/core/player_data_manager.h"

#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/core/const_data.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/core/single_mono_once.h"
#include "game/flow/current_play.h"
#include "game/flow/server_parameters.h"
#include "game/shop_events/top_ups.h"
#include "game/shop_events/vip_data.h"

template class SingleMono<PlayerDataManager>;

DESCRIBE_TYPE(PlayerDataManager)

namespace {
constexpr const char* kOldStars[]{"LevelStar", "2641s2f12ds1a3fd12sa3f45af"};
constexpr const char* kStarSlots[]{SaveKey::SAVE_LEVELSTAR, SaveKey::SAVE_ELITE_LEVEL_STAR};

std::string guestName() { return textOf(Random::until(8000000, 8999999)); }

int numberIn(const std::string& text) { return readInt(text.substr(text.find('_') + 1), 0); }
}

static const AtReset replacedPlayer("PlayerDataManager::ReadData", [] {
    if (PlayerDataManager::Exists()) PlayerDataManager::Instance()->ReadData();
});

// ---- The record ---------------------------------------------------------------------------------------------------

void PlayerDataManager::SavePlayerData() { save(true); }
void PlayerDataManager::SavePlayerDataInCache() { save(false); }

void PlayerDataManager::save(bool send) {
    (send ? SaveDataManager::SaveData : SaveDataManager::SaveDataInCache)(SAVE_PLAYER_DATA, Player.ToString());
}

void PlayerDataManager::SavePlayerName(const std::string& newName) {
    if (!MPlayerPrefs::GetInt("changNameNum")) MPlayerPrefs::SetInt("changNameNum", 1);
    Player.PlayerName = newName;
    save(true);
}

void PlayerDataManager::SaveHeadImage(const std::string& head) {
    Player.icon = head;
    save(true);
}

void PlayerDataManager::ReadData() {
    readPlayer();
    LevelStars.clear();
    EliteLevelStars.clear();
    start(addStages());
    readStars(TOLLGATE_MODE::普通);
    readStars(TOLLGATE_MODE::精英);
}

void PlayerDataManager::readPlayer() {
    SettingsStore& old = settings();
    std::string text = SaveDataManager::GetGameArchiveDic(SAVE_PLAYER_DATA);
    Player = {};
    if (old.has("PlayerName")) {
        Player.Scene = old.integer(BasicData::CurrentScene, 1);
        Player.EliteScene = old.integer(BasicData::ELITE_SCENE, 1);
        Player.Level = old.integer(BasicData::PlayerLevle, 1);
        Player.Exp = old.integer(BasicData::PlayerExp);
        Player.icon = old.text("PlayerHeadPic", Player.icon);
        Player.PlayerName = old.text("PlayerName", textOf(Random::until(800000, 899999)));
        if (Player.PlayerName.empty()) Player.PlayerName = guestName();
        SettingsStore::Group together(old);
        old.remove("PlayerName");
        save(true);
    } else if (text.empty()) {
        Player.PlayerName = guestName();
        save(true);
    } else {
        try {
            Player = PlayerData::Parse(text);
        } catch (const std::invalid_argument&) {
            keepDamaged(SAVE_PLAYER_DATA, text);
            Player = PlayerData::ParseDamaged(text);
        }
    }
    Player.Level = std::max(Player.Level, 1);  // there is no way up from a lower one
    for (int* reached : {&Player.Scene, &Player.EliteScene}) *reached = std::clamp(*reached, 1, PlayerData::MaxScene);
}

// ---- Levels ---------------------------------------------------------------------------------------------------------

void PlayerDataManager::AddExp(int exp, bool send) {
    AddExp(Player, exp);
    save(send);
}

int PlayerDataManager::GetLevelUpExp(const PlayerData& player) {
    if (player.Level >= PlayerData::MaxLevel) return 0;
    auto& needs = DataManager::Instance()->PlayerLevelUpExp;
    auto need = needs.find(player.Level);
    if (need == needs.end()) throw std::out_of_range("no experience leaves player level " + textOf(player.Level));
    return need->second;
}

void PlayerDataManager::LevelUp(bool send) {
    LevelUp(Player);
    save(send);
}
void PlayerDataManager::LevelUp(PlayerData& player) {
    player.Exp -= GetLevelUpExp(player);
    player.Level++;
}

// ---- Stages ---------------------------------------------------------------------------------------------------------

bool PlayerDataManager::raise(int value, TOLLGATE_MODE mode) {
    int& reached = mode == TOLLGATE_MODE::精英 ? Player.EliteScene : Player.Scene;
    value = std::min(value, PlayerData::MaxScene);
    if (reached >= value) return false;
    reached = value;
    return true;
}

void PlayerDataManager::setCurrentMaxLevel(int value) { setCurrentMaxLevel(value, CurrentPlay::tollgateMode); }
void PlayerDataManager::setCurrentMaxLevel(int value, TOLLGATE_MODE mode) {
    if (raise(value, mode)) save(true);
}
void PlayerDataManager::setCurrentMaxLevelInCache(int value) {
    setCurrentMaxLevelInCache(value, CurrentPlay::tollgateMode);
}
void PlayerDataManager::setCurrentMaxLevelInCache(int value, TOLLGATE_MODE mode) {
    if (raise(value, mode)) save(false);
}

OrderedMap<std::string, int>& PlayerDataManager::starsOf(TOLLGATE_MODE mode) {
    return mode == TOLLGATE_MODE::精英 ? EliteLevelStars : LevelStars;
}

void PlayerDataManager::setLevelStar(const std::string& id, int num, TOLLGATE_MODE mode) {
    auto known = starsOf(mode).find(id);
    if (known == starsOf(mode).end()) return;
    known->second = std::max(known->second, num);
    SaveLevelStars(mode);
}

void PlayerDataManager::SaveLevelStars(TOLLGATE_MODE mode) {
    std::vector<std::string> entries;
    for (auto& [id, stars] : starsOf(mode))
        if (stars) entries.push_back(id + "_" + textOf(stars));
    const char* slot = kStarSlots[int(mode)];
    SaveDataManager::SaveDataInCache(slot, writeEntries(slot, std::move(entries), ","));
}

void PlayerDataManager::readStars(TOLLGATE_MODE mode) {
    auto& all = starsOf(mode);
    const char *old = kOldStars[int(mode)], *slot = kStarSlots[int(mode)];
    readEntries(slot, SaveDataManager::GetGameArchiveDic(slot), ",", [&](const std::string& entry) {
        auto parts = split(entry, "_");
        if (parts.size() < 2) throw std::invalid_argument("it has no stars");
        int stars = parseInt(parts[1]);
        if (stars < 0) throw std::invalid_argument("nobody has fewer than none");
        all[parts[0]] = stars;
    });
    if (SaveDataManager::HasKey(old)) {
        try {
            for (auto& [id, stars] : SaveDataManager::ReadData<OrderedMap<std::string, int>>(old))
                all[id] = std::max(all[id], stars);
            SaveLevelStars(mode);
            SaveDataManager::DeleteKey(old);
        } catch (const std::exception& e) {  // it stays, and so do the stars won since
            logError(fillIn("the old stars \"{0}\" can't be read: {1}", old, e.what()));
        }
    }
    MDebug::Log(all.size());
}

// The stages of the story have the lowest ids. Their table can still be on its way.
Routine PlayerDataManager::addStages() {
    while (!DataManager::LoadOver) co_await nextFrame();
    auto& stages = DataManager::Instance()->MapDatas;
    for (int id = 0; id < int(stages.size()); id++)
        if (stages.contains(id)) {
            LevelStars[textOf(id)];
            EliteLevelStars[textOf(id)];
        }
}

// ---- VIP ------------------------------------------------------------------------------------------------------------

// A total that has fallen, as when the server lost something, and comes back is no top-up.
static void countPaid(int before) {
    constexpr const char* kHighest = "highestPay";
    const int now = PlayerDataManager::Instance()->Player.totalPay;
    const int highest = std::max(before, MPlayerPrefs::GetInt(kHighest));
    MPlayerPrefs::SetInt(kHighest, std::max(now, highest));
    if (now > highest) countTopUp(now - highest);
}

void PlayerDataManager::SaveTotalPay(const std::string& total, bool send) {
    auto paid = readDouble(total);
    if (!paid) return logError("the server's total of payments can't be read: " + total);
    SettingsStore::Group together(settings());
    vipLevel = "vip_0";
    const int before = std::exchange(Player.totalPay, cut(*paid));
    totalPay = "pay_" + textOf(Player.totalPay);
    int level = 0;
    for (auto& row : DataManager::Instance()->vipXmlInfo) {
        level++;
        if (Player.totalPay < row->totalMoney) continue;
        vipLevel = "vip_" + textOf(level);
        Player.vipLevel = level;
    }
    runResets(Reset::VipKnown);
    if (Player.totalPay != before) countPaid(before);
    save(send);
    ServerParameters::Instance()->getVip = true;
}

int PlayerDataManager::GetVip() const { return numberIn(vipLevel); }
int PlayerDataManager::GetTotal() const { return numberIn(totalPay); }
