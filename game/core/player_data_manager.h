#pragma once
// Keeps the player's record and his stars. Every change is saved at once; operations with a `send` argument, or with
// InCache in their names, can also do so after a cloud archive was restored.
#include "engine/base/ordered_map.h"
#include "game/core/player_data.h"
#include "game/core/save_keys.h"
#include "game/core/single_mono.h"

class PlayerDataManager : public SingleMono<PlayerDataManager> {
public:
    PlayerData Player;
    OrderedMap<std::string, int> LevelStars, EliteLevelStars;  // by stage id; 0 for those not won yet
    std::string vipLevel = "vip_0", totalPay = "pay_0";        // until the server has told

    void SavePlayerData();
    void SavePlayerDataInCache();
    void SavePlayerName(const std::string& newName);
    void SaveHeadImage(const std::string& head);

    // ---- Levels
    void AddExp(int exp, bool send);
    static void AddExp(PlayerData& player, int exp) { player.Exp += exp; }
    int getLevelUpExp() const { return GetLevelUpExp(Player); }
    static int GetLevelUpExp(const PlayerData& player);  // 0 at the highest level
    bool IsExpEnough() const { return Player.Exp > getLevelUpExp(); }
    bool CanLevelIncreased() const { return Player.Level < PlayerData::MaxLevel; }
    void LevelUp(bool send);
    static void LevelUp(PlayerData& player);

    // ---- Stages. Progress and stars only rise.
    void setCurrentMaxLevel(int value);  // in the mode that is being played
    void setCurrentMaxLevel(int value, TOLLGATE_MODE mode);
    void setCurrentMaxLevelInCache(int value);
    void setCurrentMaxLevelInCache(int value, TOLLGATE_MODE mode);
    void setLevelStar(const std::string& id, int num, TOLLGATE_MODE mode);
    void SaveLevelStars(TOLLGATE_MODE mode);

    // ---- VIP
    void SaveTotalPay(const std::string& total, bool send);  // as the server tells it
    int GetVip() const;
    int GetTotal() const;

    void ReadData();  // again, after a login or a download

    static constexpr auto SAVE_PLAYER_DATA = SaveKey::SAVE_PLAYER_DATA, SAVE_LEVELSTAR = SaveKey::SAVE_LEVELSTAR,
                          SAVE_ELITE_LEVEL_STAR = SaveKey::SAVE_ELITE_LEVEL_STAR;

    void onCreated() override { ReadData(); }
    DESCRIBED

private:
    void save(bool send);
    bool raise(int value, TOLLGATE_MODE mode);
    void readPlayer();
    void readStars(TOLLGATE_MODE mode);
    Routine addStages();
    OrderedMap<std::string, int>& starsOf(TOLLGATE_MODE mode);
};
