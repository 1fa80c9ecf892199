/*
 * Connects the device with the service for fights against other players' teams. Questions go to
 * QKalvora with the caller's callback, and readRival turns the data of a reply into heroes that
 * can fight. Counters and the open fight lie in MPlayerPrefs, so they outlast a session. A result
 * needs a fixed order: SaveNotUpload when the fight begins, SaveWon after a victory, then
 * AddPvpScore or AddMultiPvpScore, whose wrapped callback clears the stored text once the reply
 * shows that the fight was counted.
 */
#include "game/pvp/pvp_data_manager.h"

#include "engine/base/device.h"
#include "engine/base/lists.h"
#include "engine/base/log.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/single_mono_once.h"
#include "game/flow/play.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/line_up.h"
#include "game/heroes/role_data_manager.h"
#include "game/pvp/arena_week.h"
#include "game/pvp/leaderboards.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/server_save_manager.h"
#include "game/ui/tips_window.h"

Global<int> PVPDataManager::rankgrade;
template class SingleMono<PVPDataManager>;
DESCRIBE_TYPE(PVPDataManager)

static constexpr const char *kFightsLeft = "pvpcn", *kPrice = "pvpg", *kOffered = "euid", *kOpenFight = "phnu",
                            *kOpenHonourFight = "mpnu";
static const AtReset newArenaDay("PVPReadyFightManager::ClearTodayPVPTimes", PVPDataManager::ClearData);

// ---- Questions ----------------------------------------------------------------------------------------------------

void PVPDataManager::GetPvpUserList(Answer callback) {
    MDebug::Log("GetPvpUserList");
    QKalvora::getPvpUserList(callback);
}
void PVPDataManager::GetPvpUserData(const std::string& fuid, Answer callback) {
    MDebug::Log("GetPvpUserData");
    QKalvora::getPvpUserData(fuid, callback);
}
void PVPDataManager::GetMultiPvpUserData(int, Answer callback) { QKalvora::get3V3RandomByRange(callback); }
void PVPDataManager::getPvpRank(int limit, Answer callback) { QKalvora::getPvpRank(limit, callback); }

// On working days count has no effect, since get3V3Top10 takes none.
void PVPDataManager::getMultiPvpRank(int count, Answer callback) {
    if (ArenaWeek::isWeekend()) QKalvora::get3V3Rank(count, callback);
    else QKalvora::get3V3Top10(callback);
}

std::string PVPDataManager::failure(int code) {
    return "获取对战数据失败，\n请检查网络连接或稍后重试！\n[错误码:" + textOf(code) + "]";
}
// Statuses other than the blacklist are left to IsSpecialMessage. For the blacklist both buttons
// carry the same exit action, so neither leads back into the game.
bool PVPDataManager::isShutOut(int status) {
    if (status != ServerSaveManager::kBlacklisted) return ServerSaveManager::IsSpecialMessage(status);
    Action<> leave(&Device::exit);
    TipsWindow::Instance()->CreatPopWindow(failure(status), "确定", "取消", leave, leave);
    return true;
}

// The change is 22 plus a fourteenth of the lead that the result went against: the enemy's after a
// victory, the own one after a defeat. With 1000 against 1140 a victory gives 140 / 14 + 22 = 32,
// a defeat -140 / 14 + 22 = 12, returned as -12. The limits are 5 to 46 for a victory and 5 to 26
// for a defeat, so even a clear favourite gains something.
int PVPDataManager::CalculatePVPScore(bool isWin, int MyScore, int EnemyScore) {
    constexpr int kLeast = 5, kMostWon = 46, kMostLost = 26;
    float ahead = float(isWin ? EnemyScore - MyScore : MyScore - EnemyScore);
    int change = std::clamp(int(ahead / 14 + 22), kLeast, isWin ? kMostWon : kMostLost);
    return isWin ? change : -change;
}

// ---- The own line-up ----------------------------------------------------------------------------------------------

static Json snapshot(SAVE_KEY_ENUM slot) {
    Json team = Json::object();
    addLineUp(team, slot);
    team[PlayerDataManager::SAVE_PLAYER_DATA] = PlayerDataManager::Instance()->Player.ToString();
    return team;
}
Json PVPDataManager::SetPlayerData() { return snapshot(SAVE_KEY_ENUM::pvp1); }
Json PVPDataManager::SetMultiPvpData() { return snapshot(SAVE_KEY_ENUM::pvp3); }

static std::string snapshotText(SAVE_KEY_ENUM type) {
    // A type other than pvp1 yields the pvp3 snapshot.
    std::string text =
        (type == SAVE_KEY_ENUM::pvp1 ? PVPDataManager::SetPlayerData() : PVPDataManager::SetMultiPvpData()).write();
    // SendVirtulPlayerData drops the returned text and relies on this log entry.
    logDebug(text);
    return text;
}
void PVPDataManager::SendPlayerData(SAVE_KEY_ENUM type, Action<bool, std::string> callback) {
    QKalvora::GameArchive(snapshotText(type), callback);
}
// The power is sent from the upload's callback, so a failed upload leaves it unsent.
void PVPDataManager::HandInTeam(SAVE_KEY_ENUM type) {
    SendPlayerData(type, Action<bool, std::string>([](bool ok, const std::string&) {
                       if (ok)
                           SendRankInfo::SendRankData(RANK_TYPE::fighting_power,
                                                      FightTeam::Instance()->GetTotalPower());
                   }));
}
void PVPDataManager::SendVirtulPlayerData(SAVE_KEY_ENUM type) { snapshotText(type); }

int PVPDataManager::GetTotalPower(const Rows<HeroData>& team) {
    int power = 0;
    // An empty place may be null or carry a RoleID below 1; both add nothing.
    for (auto& hero : team)
        if (hero && hero->RoleID >= 1) power += hero->CurrentPower();
    return power;
}

// ---- Opponents ----------------------------------------------------------------------------------------------------

// Who has never owned the hero of an empty place, uploads him without a text.
static Shared<HeroData> heroOf(const PvpData& team, const Json& texts, size_t place) {
    auto heroes = RoleDataManager::Instance();
    std::string text = texts[textOf(team.baseIds[place])].text();
    Shared<HeroData> hero = text.empty() ? nullptr : heroes->CreatRoleFromRoleSave(text);
    // Without a hero from the saved text, the first id that yields one wins: the place's role id,
    // its base id, then the base id that a default PvpData has there. Star and level stay those of
    // the uploaded place.
    for (int id : {team.roleIds[place], team.baseIds[place], PvpData().baseIds[place]})
        if (!hero) hero = heroes->CreateRole(id, team.roleStars[place], team.roleLvs[place]);
    return hero;
}

std::optional<PVPDataManager::Rival> PVPDataManager::readRival(const Json& data, SAVE_KEY_ENUM slot) {
    PvpData team;
    try {
        // An exception from an unreadable line-up ends here as an empty result, so callers test
        // the optional and need no handler for it.
        team = PvpData::Parse(data[SaveKey::GetEnumIntValue(slot)]);
    } catch (const std::exception& e) {
        MDebug::LogError(std::string("no opponent: ") + e.what());
        return {};
    }
    Rival rival;
    Rows<HeroData> heroes;
    for (size_t i = 0; i < rival.size(); i++) {
        rival[i].roleData = heroOf(team, data["role_data"], i);
        // One place without a hero rejects the whole opponent; a returned Rival therefore has
        // roleData in each place.
        if (!rival[i].roleData) return {};
        heroes.push_back(rival[i].roleData);
    }
    // This needs a second pass because getRivalAttribute takes the complete team beside the single
    // hero. In the loop above, the later places would still be absent.
    for (auto& enemy : rival) {
        enemy.fightAttribute = DataManager::getRivalAttribute(*enemy.roleData, heroes);
        enemy.cardSkill = CardDataManager::GetEnemySkillData(team.skillId);
        std::erase(enemy.cardSkill, nullptr);
    }
    return rival;
}

int PVPDataManager::GetPVPEnemyID(int roleID) {
    auto& team = Play::now->opponent->team;
    // The first match counts. Without one the error is logged and 0 returned, which is also the
    // index of the first place.
    for (size_t i = 0; i < team.size(); i++)
        if (auto& hero = team[i].roleData; hero && hero->RoleID == roleID) return int(i);
    MDebug::LogError("PVPEnemyData中没有此ID" + textOf(roleID));
    return 0;
}

// ---- What is counted here -----------------------------------------------------------------------------------------

void PVPDataManager::SaveChallengeNum(int left) { MPlayerPrefs::SetInt(kFightsLeft, left); }
int PVPDataManager::ReadChallengeNum() {
    // A missing key reads as a full day's 10 fights. The upper limit is 20: with 15 left,
    // AddChallenges stores 25, which reads back as 20.
    return std::clamp(MPlayerPrefs::GetInt(kFightsLeft, kFightsADay), 0, kFightsADay + kFightsBought);
}
void PVPDataManager::SaveGold(int price) { MPlayerPrefs::SetInt(kPrice, price); }
int PVPDataManager::ReadGold() { return std::max(0, MPlayerPrefs::GetInt(kPrice)); }
void PVPDataManager::SaveEnemyUID(const std::string& uid) { MPlayerPrefs::SetString(kOffered, uid); }
std::string PVPDataManager::ReadEnemyUID() { return MPlayerPrefs::GetString(kOffered, "0"); }
// Deleting the key restores the day's 10 fights through the default in ReadChallengeNum. The
// price, the offered opponent and open fights stay.
void PVPDataManager::ClearData() { MPlayerPrefs::DeleteKey(kFightsLeft); }

// ---- Fights whose result isn't known to be told -------------------------------------------------------------------

static const char* openFight(SAVE_KEY_ENUM type) { return type == SAVE_KEY_ENUM::pvp1 ? kOpenFight : kOpenHonourFight; }

void PVPDataManager::SaveNotUpload(const std::string& scores, SAVE_KEY_ENUM type) {
    MPlayerPrefs::SetString(openFight(type), scores);
}
std::string PVPDataManager::GetNotUpload(SAVE_KEY_ENUM type) { return MPlayerPrefs::GetString(openFight(type)); }
// "1200_1150" becomes "1200_1150_1". The scores must have been stored before, as this appends to
// them.
void PVPDataManager::SaveWon(SAVE_KEY_ENUM type) { SaveNotUpload(GetNotUpload(type) + "_1", type); }

// A late answer may come when the next fight has begun: that one stays open.
static void closeFight(SAVE_KEY_ENUM type, const std::string& fight) {
    if (PVPDataManager::GetNotUpload(type) == fight) PVPDataManager::SaveNotUpload("", type);
}

// The service counts a fight by its first result, however often it hears of it. Asked again, any word of it will do,
// unless it is busy.
void PVPDataManager::CheckNotUpload(SAVE_KEY_ENUM type) {
    constexpr int kAnyCount = 100;
    const std::string open = GetNotUpload(type);
    if (open.empty()) return;
    auto fight = splitNonEmpty(open, "_");
    // Pads the missing third piece with an empty text: "1200_1150" counts as lost, "1200_1150_1"
    // as won. It also keeps the indices below valid for a shorter text.
    fight.resize(3);
    const bool isWon = fight[2] == "1";
    Answer hear([=](const std::string& reply) {
        const Json answer = Json::parse(reply);
        const bool isBusy = answer["busy"].truth() || ServerSaveManager::IsAboutPlayer(answer["status"].integer());
        // Looser than the test in closing, which also wants the counted score. If closing has
        // already cleared the text, the comparison in closeFight makes this second call do
        // nothing.
        if (answer["status"].exists() && !isBusy) closeFight(type, open);
    });
    if (type == SAVE_KEY_ENUM::pvp3) return AddMultiPvpScore(isWon, hear);
    AddPvpScore(isWon, readInt(fight[0], 0), kAnyCount, readInt(fight[1], 0), hear);
}

// Wraps the callback and notes the open fight at the time of sending. SaveWon must therefore run
// before the result is sent: a "_1" added later makes the texts differ, and the fight would stay
// open.
static PVPDataManager::Answer closing(SAVE_KEY_ENUM type, const PVPDataManager::Answer& callback) {
    return PVPDataManager::Answer([=, fight = PVPDataManager::GetNotUpload(type)](const std::string& reply) {
        const Json answer = Json::parse(reply),
                   &counted = answer["data"][type == SAVE_KEY_ENUM::pvp1 ? "add_score" : "total"];
        // A reply without the counted field leaves the fight stored, so that CheckNotUpload can
        // tell it again. The caller hears the reply in both cases.
        if (answer["status"].integer() == 1 && counted.exists()) closeFight(type, fight);
        callback(reply);
    });
}

void PVPDataManager::AddPvpScore(bool isWin, int enemyScore, int maxCount, int myScore, Answer callback) {
    QKalvora::addPvpScore(isWin, enemyScore, maxCount, myScore, closing(SAVE_KEY_ENUM::pvp1, callback));
}
void PVPDataManager::AddMultiPvpScore(bool isWin, Answer callback) {
    constexpr int kLevel = 40, kOnWorkingDays = 10;  // fights that the service counts
    // On weekends the limit grows with the heroes of level 40 or more. The multiplication comes
    // first and the division drops the rest: 7 such heroes give 35 / 3 = 11, plus 3 makes 14.
    int grown = int(
        std::ranges::count_if(RoleDataManager::Instance()->RoleList, [](auto& hero) { return hero->Level >= kLevel; }));
    QKalvora::save3V3Score(isWin, ArenaWeek::isWeekend() ? grown * 5 / 3 + 3 : kOnWorkingDays,
                           closing(SAVE_KEY_ENUM::pvp3, callback));
}
