#include "game/pvp/virtual_players.h"

#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/developer_page.h"
#include "game/core/mdebug.h"
#include "game/core/single_mono_once.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/role_save_data.h"
#include "game/pvp/leaderboards.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/pvp/virtual_player_data.h"
#include "game/sdk/web_api.h"

template class SingleMono<PVPVirtualDataSend>;
DESCRIBE_TYPE(PVPVirtualDataSend, calls(SendPlayerData, SendHightRoleNPC))

PVPVirtualDataSend::PVPVirtualDataSend() {
    constexpr int kFirst = 20001, kAccounts = 28;
    for (int i = 0; i < kAccounts; i++) testuids.push_back(textOf(kFirst + i));
    testuids.push_back(testuids.front());  // he has two chances
}

Json PVPVirtualDataSend::SetPlayerData(int row, const std::string& slot) {
    const PlayerDataXml& player = *DataManager::playerDataXml.get()->at(size_t(row));
    const auto levels = split(player.roleLv, ","), stars = split(player.roleStar, ",");
    Json lineUp, snapshot;
    for (const std::string& worn : split(player.roleId, ",")) {
        const int id = RoleDataManager::FindRoleNotClone(parseInt(worn))->heroID();
        lineUp["ids"].add(id);
        lineUp["tids"].add(parseInt(worn));
        snapshot[textOf(id)] =
            RoleSaveData{.ID = id, .useSkinId = parseInt(worn), .Level = 50, .Quality = 5}.ToString();
    }
    for (const std::string& level : levels) lineUp["lvs"].add(parseInt(level));
    for (const std::string& count : stars) lineUp["sts"].add(parseInt(count));
    lineUp["p"] = player.power;
    lineUp["gV"] = 1;
    lineUp["skl"] = "";
    snapshot[slot] = lineUp;
    return snapshot;
}

// The weakest ones stay out of it.
Routine PVPVirtualDataSend::sendAll() {
    constexpr int kFirstRow = 10, kEnd = 60;
    logError("开始");
    for (int row = kFirstRow; row < kEnd && size_t(row) < DataManager::playerDataXml.get()->size(); row++) {
        const std::string snapshot = SetPlayerData(row, "2").write();
        WebCall call =
            WebApi::post("vtxandroid/setArchive", "100" + textOf(row), {{"data", snapshot}, {"archive_type", "1"}});
        co_await call;
        logError(call.answer().text);
    }
    logError("结束");
}

void PVPVirtualDataSend::SendHightRoleNPC() {
    for (const std::string& uid : testuids) {
        const int power = Random::until(10000, 800000), id = Random::until(5001, 5040);
        auto hero = RoleDataManager::Instance()->CreateRole(id, Random::until(2, 6), Random::until(30, 60));
        SendRankInfo::SendRankData(RANK_TYPE::role_highest_fighting_power, power, hero, uid);
    }
}
void PVPVirtualDataSend::SendPlayerDataBack(bool, std::string reply) { MDebug::Log("上传玩家列数据:" + reply); }

void VritualRankInfo::SendVritualData() {
    PVPDataManager::SendVirtulPlayerData(SAVE_KEY_ENUM::pvp3);
    PVPVirtualDataSend::Instance()->SendPlayerData();
}
void VritualRankInfo::GetVritualData() {
    SendRankInfo::GetRankData(RANK_TYPE::pvp_1v1, Action<std::string>(&VritualRankInfo::DebugString));
}
void VritualRankInfo::DebugString(const std::string& text) { logError(text); }

static const DeveloperPage virtualPlayers(
    "Virtual players", [](const std::string&) { return "Players for a fresh server. What it says goes into the log."; },
    {{"Send line-ups", [](const std::string&) { VritualRankInfo::SendVritualData(); }},
     {"Send heroes", [](const std::string&) { PVPVirtualDataSend::Instance()->SendHightRoleNPC(); }},
     {"Arena board", [](const std::string&) { VritualRankInfo::GetVritualData(); }}});
