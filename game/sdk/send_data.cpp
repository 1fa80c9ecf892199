#include "game/sdk/send_data.h"

#include "engine/base/device.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "game/core/mdebug.h"
#include "game/core/time_data_manager.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/sdk/qkalvora.h"
#include "game/ui/tips_window.h"

Global<bool> SendData::isGetBack = true;
Global<DateTime> SendData::uploadTime;
Global<int> SendData::randomNum;

namespace {
constexpr double kPatience = 180;
constexpr int kMostAttempts = 3;

// Each attempt sends the same text, so that a late answer fits, too.
Global<std::string> sentReport;
Global<int> reportAttempts;

constexpr std::pair<const char*, float FightAttribute::*> kReportedStats[]{
    {"HP", &FightAttribute::HP},
    {"Attack", &FightAttribute::Attack},
    {"PhysicsDefense", &FightAttribute::PhysicsDefense},
    {"MagicDefense", &FightAttribute::MagicDefense},
    {"Dodge", &FightAttribute::Dodge},
    {"IgnoreDefense", &FightAttribute::IgnoreDefense},
    {"CritChance", &FightAttribute::CritChance},
    {"CritDamage", &FightAttribute::CritDamage},
    {"ColdDown", &FightAttribute::ColdDown},
    {"AntiPd", &FightAttribute::AntiPd},
    {"AntiMd", &FightAttribute::AntiMd},
    {"AntiIgoD", &FightAttribute::AntiIgoD},
    {"AntiCriDmg", &FightAttribute::AntiCriDmg},
    {"AntiCri", &FightAttribute::AntiCri},
    {"HitRate", &FightAttribute::HitRate},
};

Json strength(const Shared<HeroData>& hero) {
    Json stats;
    if (!hero) {
        stats["Level"] = 0;
        for (auto& [name, stat] : kReportedStats) stats[name] = 0;
        return stats;
    }
    FightAttribute values = DataManager::getFightAttribute(*hero, false, true);
    stats["Level"] = textOf(hero->Level);
    for (auto& [name, stat] : kReportedStats) stats[name] = textOf(values.*stat);
    return stats;
}

Json totals() {
    auto items = ItemsManager::Instances();
    auto ever = [&](AllItems item, int held) { return ItemsManager::GetConsumeData(item) + held; };
    auto legend = RoleDataManager::Instance()->FindRoleInRolelist(HeroId::峥麓);
    Json data;
    data["uid"] = QKalvora::UID();
    data["coin"] = ever(AllItems::金币, items->GetItems(AllItems::金币));
    data["diamond"] = ever(AllItems::钻石, items->GetItems(AllItems::钻石));
    data["debris"] = SendData::GetTotalDebris();
    data["plasma"] = ever(AllItems::等离子, ItemDataManager::Instance()->getItemAmount(AllItems::等离子));
    data["zLuQuality"] = textOf(legend ? legend->Quality : 0);
    data["honorCurrency"] = ever(AllItems::荣誉币, items->GetItems(AllItems::荣誉币));
    return data;
}
}

int SendData::GetRandom() {
    randomNum = Random::until(1, 10000);
    return randomNum;
}

int SendData::GetDebris(int heroId) {
    auto hero = RoleDataManager::Instance()->FindRoleInRolelist(heroId);
    if (!hero) return 0;
    return (hero->isOwn ? (10 << hero->Quality) - 10 : 0) + ItemDataManager::Instance()->getItemAmount(hero->DebrisID);
}
int SendData::GetTotalDebris() {
    int total = 0;
    for (int hero : {5018, 5014, 5006, 5026}) total += GetDebris(hero);
    return total;
}

std::string SendData::GetJsonString() {
    Json report;
    report["data"] = totals();
    auto team = FightTeam::Instance()->ToPlayRole;
    team.resize(3);
    for (auto& hero : team) report["attribute"].add(strength(hero));
    report["random"] = textOf(GetRandom());
    return report.write();
}

void SendData::SendDatas(int prob) {
    if (prob < 0 || !DataManager::LoadOver) return;
    if (!isGetBack) {
        if ((TimeDataManager::NowTime() - uploadTime).totalSeconds() <= kPatience) return;
        Action<> leave(&Device::exit);
        if (reportAttempts >= kMostAttempts)
            return TipsWindow::Instance()->CreatPopWindow("网络连接失败！请退出游戏重新登录", "确定", "取消", leave,
                                                          leave);
    }
    try {
        if (isGetBack) {
            sentReport = GetJsonString();
            reportAttempts = 0;
        }
        isGetBack = false;
        ++*reportAttempts;
        uploadTime = TimeDataManager::NowTime();
        QKalvora::GetGameParam(sentReport, Action<std::string>(&SendData::GetGameParamBack));
    } catch (const std::exception& e) {
        logError(std::string("no report to the server: ") + e.what());
        isGetBack = true;
    }
}

void SendData::GetGameParamBack(const std::string& back) {
    logDebug("GetGameParamBack:" + back);
    const Json reply = Json::parse(back);
    if (back.empty()) return MDebug::LogError("backStr没有数据！");
    if (!reply.is(Json::Object) || !reply.size()) return MDebug::LogError("可能不是json或者没有内容，解析不成功");
    if (reply["status"].is(Json::Absent)) return MDebug::LogError("没有status参数");
    std::string echo = reply["data"]["random"].text(), sent = textOf(*randomNum);
    if (echo.empty()) return MDebug::LogError("没有random参数", reply["msg"].text("没有msg参数"));
    if (echo != sent) {
        MDebug::LogError("随机数不一致：" + echo + ":" + sent);
        QKalvora::Instance()->logSender.SendPageLog(
            false, "", "", "随机数不一致！服务器下发：" + echo + ",本地值为：" + sent + ",UID:" + QKalvora::UID());
    }
    isGetBack = true;
}
