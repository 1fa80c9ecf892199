#include "game/pvp/ready_fight.h"

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/screen/controls.h"
#include "game/core/mdebug.h"
#include "game/core/page_jumps.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/flow/levels.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/pvp/arena_week.h"
#include "game/pvp/buy_challenges.h"
#include "game/pvp/leaderboards.h"
#include "game/sdk/qkalvora.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/ui/event_center.h"
#include "game/ui/player_face.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<Rows<HeroData>> PVPReadyFightManager::PVPFightList;

DESCRIBE_TYPE(PVPFightPlayerClass, fields(Tag, RoleName, Level, HeroStars, ModelParent, Plate))
DESCRIBE_TYPE(PVPReadyFightClass, fields(Name, Score, userLevel, Face, FightPlayer))
DESCRIBE_TYPE(PVPReadyFightManager,
              fields(MyInfo, EnemyInfo, WinScore, FailScore, GoldValue, RemainningChallengeNum, buyChallengeWindow),
              calls(BtnOfFindEnemy, BtnOfFight))

using enum PanelName;

// ---- Cards --------------------------------------------------------------------------------------------------------

void PVPFightPlayerClass::show(const Shared<HeroData>& hero) {
    Plate->setActive(bool(hero));
    for (auto& old : ModelParent->children()) old->destroyNow();
    if (!hero) return;
    HeroStage::stand(ModelParent, *hero);
    Tag->sprite = Lookups::Instance()->Tags.at(size_t(hero->AttackType));
    RoleName->text = hero->RoleName;
    Level->text = "等级: " + textOf(hero->Level);
    AnyPanel::SetShowStar(HeroStars, hero->Quality);
}

void PVPReadyFightClass::show(const std::string& name, int score, const PlayerData& player, int vip,
                              const Rows<HeroData>& team) {
    Name->text = name;
    Score->text = "积分 " + textOf(score + kFirstScore);
    userLevel->text = "等级：" + textOf(player.Level);
    Face->show(player.icon, vip);
    for (size_t i = 0; i < FightPlayer.size(); i++)
        FightPlayer[i]->show(i < team.size() ? team[i] : Shared<HeroData>());
}

void PVPReadyFightManager::InitMyInfo() {
    auto& player = PlayerDataManager::Instance()->Player;
    MyInfo->show(player.PlayerName.empty() ? QKalvora::UID() : player.PlayerName, myRankInfo.score, player,
                 VipTowerSys::VipLevel(), PVPFightList);
}

void PVPReadyFightManager::SetEnemyInfo(const UserData& enemy) {
    const PvpData& team = enemy.pvpData;
    Rows<HeroData> heroes;
    for (size_t i = 0; i < team.roleIds.size(); i++)
        heroes.push_back(RoleDataManager::Instance()->CreateRole(team.roleIds[i], team.roleStars[i], team.roleLvs[i]));
    EnemyInfo->show(enemy.name().empty() ? enemy.uid : enemy.name(), enemy.score, enemy.baseData,
                    enemy.baseData.vipLevel, heroes);
}

void PVPReadyFightManager::CalculateScore(int myScore, int enemyScore) {
    WinScore->text = "+" + textOf(PVPDataManager::CalculatePVPScore(true, myScore, enemyScore));
    FailScore->text = textOf(PVPDataManager::CalculatePVPScore(false, myScore, enemyScore));
}

// ---- Opponents ----------------------------------------------------------------------------------------------------

void PVPReadyFightManager::_OnPanelShown() {
    showCounters();
    RequestSeverUserList();
}
void PVPReadyFightManager::_OnPanelHidden() { yetClick = false; }
void PVPReadyFightManager::onFrame() { showCounters(); }
void PVPReadyFightManager::showCounters() {
    RemainningChallengeNum->text = textOf(PVPDataManager::ReadChallengeNum());
    GoldValue->text = textOf(NeedGold);
}

void PVPReadyFightManager::RequestSeverUserList() {
    EnemyUID = PVPDataManager::ReadEnemyUID();
    ShowPanel(Waitting_Window);
    PVPDataManager::GetPvpUserList(Action<std::string>(this, &PVPReadyFightManager::DealServerUserList));
}

void PVPReadyFightManager::DealServerUserList(const std::string& reply) {
    logDebug("下载玩家数据" + reply);
    if (!active()) return;
    HidePanel(Waitting_Window);
    auto answer = ServerJsonArray::Parse(reply);
    if (answer && PVPDataManager::isShutOut(answer->status)) return;
    if (answer && answer->myInfo) myRankInfo = *answer->myInfo;
    InitMyInfo();
    if (!answer || !answer->myInfo) return giveUp();
    userDataList = std::move(answer->list);
    std::erase_if(userDataList, [](auto& user) { return user.uid == QKalvora::UID(); });
    auto kept = std::ranges::find(userDataList, EnemyUID, &UserData::uid);
    if (kept != userDataList.end()) return InitFindEnemy(*kept);
    NeedGold = 0;
    if (userDataList.empty()) return giveUp();
    BtnOfFindEnemy();
}

// There is nobody to fight against.
void PVPReadyFightManager::giveUp() {
    constexpr int kNoOpponents = 10005;
    Action<> back(this, [this] { leaveFor(PVPMainPanel); });
    TipsWindow::Instance()->CreatPopWindow(PVPDataManager::failure(kNoOpponents), "确认", "取消", back, back);
}

void PVPReadyFightManager::InitFindEnemy(const UserData& enemy) {
    NeedGold = PVPDataManager::ReadGold();
    SetEnemyInfo(enemy);
    CalculateScore(myRankInfo.score, enemy.score);
}

// Any but the one who is shown, if there is another.
int PVPReadyFightManager::draw() const {
    const int drawn = Random::index(userDataList.size());
    if (drawn != CurrentEnemyId) return drawn;
    return drawn >= 1 ? drawn - 1 : userDataList.size() > 1 ? 1 : 0;
}

void PVPReadyFightManager::BtnOfFindEnemy() {
    constexpr int kAnotherOpponent = 100001;
    if (userDataList.empty() || yetClick) return;
    ItemsManager::Instances()->UseItem(AllItems::金币, NeedGold, Action<>(this, [this] { offer(draw()); }), {},
                                       QPayReason::购买物品, kAnotherOpponent, 1);
}

void PVPReadyFightManager::offer(int i) {
    constexpr int kPriceStep = 500;
    CurrentEnemyId = i;
    const UserData& enemy = userDataList.at(size_t(i));
    SetEnemyInfo(enemy);
    NeedGold += kPriceStep;
    PVPDataManager::SaveGold(NeedGold);
    CalculateScore(myRankInfo.score, enemy.score);
    EnemyUID = enemy.uid;
    PVPDataManager::SaveEnemyUID(EnemyUID);
}

// ---- The fight ----------------------------------------------------------------------------------------------------

void PVPReadyFightManager::BtnOfFight() {
    if (yetClick || userDataList.empty() || !canBegin()) return;
    yetClick = true;
    ShowPanel(Waitting_Window);
    PVPDataManager::HandInTeam(SAVE_KEY_ENUM::pvp1);
    auto& team = FightTeam::Instance()->ToPlayRole;
    auto strongest = *std::ranges::max_element(team, {}, [](auto& hero) { return hero->CurrentPower(); });
    SendRankInfo::SendRankData(RANK_TYPE::role_highest_fighting_power, strongest->CurrentPower(), strongest);
    MDebug::Log("EnemyUID", EnemyUID);
    PVPDataManager::GetPvpUserData(EnemyUID, Action<std::string>(this, &PVPReadyFightManager::DealServerUserData));
}

bool PVPReadyFightManager::canBegin() {
    if (!QKalvora::IsHaveInternet() || QKalvora::UID().empty()) {
        sayTip("您的网络连接不佳，可能无法上传分数,\n连接网络状态下重启游戏即可");
        return false;
    }
    if (ArenaWeek::isSettling()) return false;
    if (!PVPDataManager::GetNotUpload().empty()) {  // there is room for one
        PVPDataManager::CheckNotUpload();
        sayTip("上一场的结果还在路上，请稍后再试");
        return false;
    }
    if (std::ranges::count(FightTeam::Instance()->ToPlayRole, nullptr)) {
        TipsWindow::Instance()->CreatPopWindow("少于三个角色不能进入战斗", {}, {});
        return false;
    }
    if (PVPDataManager::ReadChallengeNum() < 1) {
        buyChallengeWindow->OnShow(Action<>(&PVPDataManager::AddChallenges));
        return false;
    }
    return true;
}

void PVPReadyFightManager::DealServerUserData(const std::string& reply) {
    logDebug("下载玩家战斗数据" + reply);
    if (!yetClick) return;  // he has left the page since
    HidePanel(Waitting_Window);
    const Json answer = Json::parse(reply), &data = answer["data"];
    auto rival = PVPDataManager::readRival(data, SAVE_KEY_ENUM::pvp1);
    if (!rival) {
        yetClick = false;
        if (!PVPDataManager::isShutOut(answer["status"].integer())) giveUp();
        return;
    }
    begin(Shared(Opponent{.team = std::move(*rival), .score = data["score"].integer(), .ownScore = myRankInfo.score}));
}

void PVPReadyFightManager::begin(const Shared<Opponent>& rival) {
    constexpr int kHonour = 20;
    {
        SettingsStore::Group together(settings());
        PVPDataManager::SaveGold(0);
        PVPDataManager::SaveEnemyUID("-1");
        PVPDataManager::SaveChallengeNum(PVPDataManager::ReadChallengeNum() - 1);
        ItemsManager::Instances()->AddItems(AllItems::荣誉币, kHonour, OUTPUTTYPE::PVP);
        PVPDataManager::SaveNotUpload(textOf(rival->score) + "_" + textOf(rival->ownScore));
        EventCenter::Broadcast("Fight_1V1");
        SevenDayDataManager::CompleteTask(MapTypeEnum::竞技场1v1, 0, 1);
    }
    SendPageJumpManager::Instance()->SendPageJump(std::string("PVP战斗场景"));
    Action<> returnTry([] {
        PVPDataManager::SaveNotUpload("");
        PVPDataManager::SaveChallengeNum(PVPDataManager::ReadChallengeNum() + 1);
        ItemsManager::Instances()->GiveBack(AllItems::荣誉币, -kHonour);
    });
    Levels::Instance()->enter({.kind = FROMTYPE::竞技场1v1,
                               .team = FightTeam::Instance()->ToPlayRole,
                               .opponent = rival,
                               .returnTry = returnTry},
                              "PVP");
}
