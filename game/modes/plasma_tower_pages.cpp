/*
 * Shows the eight towers as cards that turn, and then the page on which a team is chosen for one
 * of them. A tap goes through Press, which turns a card or, once it is turned, stores the tower in
 * CurrentTower and opens the team page. That page reads CurrentTower, changes RoleChosen in
 * PSTDataManager and hands the team to Levels. Both pages remember the day they were drawn for and
 * draw themselves again when it changes.
 */
#include "game/modes/plasma_tower_pages.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "engine/core/tween.h"
#include "game/ads_mail/krnsdk.h"
#include "game/core/page_jumps.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/time_data_manager.h"
#include "game/flow/goods_givers.h"
#include "game/flow/levels.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/modes/plasma_tower.h"
#include "game/pvp/multi_hero_cell.h"
#include "game/shop_events/shop_hub.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/shop_events/vip_windows.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/team_slots.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/tasks/daily_modes.h"
#include "game/ui/button_effects.h"
#include "game/ui/screens.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(TowerCard, fields(MoveSpeed, FrontdPic, Tower, Boss, LockPic, HavePass, Model, MoneyCount, Honour,
                                BossName, BossLevel, Tries))
DESCRIBE_TYPE(WPlasmaTowerManager, fields(CustomsPanel, ResetTime), calls(Press))
DESCRIBE_TYPE(WChangeManger,
              fields(Model, bossNature, TowerName, bossName, bossLevel, Info, btnText, ShowCutDownTime, Awards,
                     SpecialAward, HeroParents, ShowChosen, Start),
              calls(StartGame, GoToGloryMall))

static const DailyMode towersToday(
    PanelName::WPlasmaTowerPanel,
    [] {
        // With 3 towers open, 2 fights a day for each and one win so far, this is 5 left of 6.
        return DailyMode::Tries{WPlasmaTowerManager::GetUnPassedLevel(),
                                PSTDataManager::triesADay() * WPlasmaTowerManager::GetOpenLevel()};
    },
    WPlasmaTowerManager::CanShowRedpoint);

// The lock of the page is asked first, then one open tower with a fight left is enough.
static bool canEnterAny() {
    if (!isUnlocked(PanelName::WPlasmaTowerPanel)) return false;
    auto towers = PSTDataManager::Today();
    for (int tower = 0; tower < towers->GetMaxScene(); tower++)
        if (towers->canEnter(tower)) return true;
    return false;
}
static const GoodsGiver honourOfTowers(GiverTurn::OwnPages, {.page = {PanelName::WPlasmaTowerPanel},
                                                             .gives = only({AllItems::荣誉币}, canEnterAny)});

static std::string untilReset() { return "重置时间:" + TimeDataManager::CountDownOfDay(); }

// ---- A card -------------------------------------------------------------------------------------------------------

void TowerCard::show(const PSTData& tower, int triesLeft, bool isDone) {
    // Kept for turn, which puts the boss on his stage later; show must therefore run before the
    // card is first turned.
    boss = tower.Boss;
    MoneyCount->text = Honour->text = textOf(tower.AwardHonorCoin);
    BossName->text = tower.Boss->RoleName;
    BossLevel->text = "等级:" + textOf(tower.Boss->Level);
    // More wins than fights allowed would give a negative number, which is shown as 0.
    Tries->text = fillIn("今日 {0} 次", std::max(0, triesLeft));
    LockPic->setActive(!tower.isOpen);
    HavePass->setActive(isDone);
}

// Turns in two halves: edge-on at 90 degrees the sides are swapped, then the card goes on from -90
// to 0, so the new side is not mirrored. At .16 seconds for each half this takes .32, as long as
// the scaling. If the card already shows the wanted side, done runs at once.
void TowerCard::turn(bool toFront, Action<> done) {
    // The turned card grows a little, and the higher order keeps it above its neighbours.
    object()->get<Canvas>()->order = toFront ? 20 : 10;
    scaleTo(FrontdPic, toFront ? Vec3{1.04f, 1.04f, 1} : Vec3{1, 1, 1}, 2 * MoveSpeed).ease(Ease::OutBack);
    if (std::exchange(isFront, toFront) == toFront) return done();
    turnTo(FrontdPic, {0, 90, 0}, MoveSpeed).ease(Ease::In).onDone(Action<>(this, [=, this] {
        // Reads isFront when the half turn ends, not the side asked for when it began, so a card
        // sent back in between shows the side wanted last.
        Tower->setActive(!isFront);
        Boss->setActive(isFront);
        if (isFront) HeroStage::stand(Model, *boss);
        FrontdPic->setAngles({0, -90, 0});
        turnTo(FrontdPic, {0, 0, 0}, MoveSpeed).onDone(done);
    }));
}

// ---- The towers ---------------------------------------------------------------------------------------------------

int WPlasmaTowerManager::GetOpenLevel() {
    auto& towers = PSTDataManager::Today()->TowerList;
    // Counts up to the first closed tower, which is the number of open ones as long as they open
    // in order.
    return int(std::ranges::find(towers, false, &PSTData::isOpen) - towers.begin());
}
int WPlasmaTowerManager::GetUnPassedLevel() {
    int left = 0;
    // With 2 fights a day and wins of 1, 0 and 0 in three open towers, this adds 1 + 2 + 2 = 5.
    for (int i = 0; i < GetOpenLevel(); i++)
        left += PSTDataManager::triesADay() - PSTDataManager::Instance()->TowerList[size_t(i)].EnterTimes;
    return std::max(0, left);
}
bool WPlasmaTowerManager::CanShowRedpoint() {
    // The time is asked first, because without it the counts may still be those of an earlier day.
    // Scene 15 is the first that shows the point.
    return TimeDataManager::isServerTime && PlayerDataManager::Instance()->Player.Scene > 14 && GetUnPassedLevel() > 0;
}

int WPlasmaTowerManager::GetMaxCheckpoint() {
    auto& towers = PSTDataManager::Instance()->TowerList;
    const int open = GetOpenLevel();
    // While a tower is still closed, the newest open one is meant: 3 open gives place 2. Once all
    // are open, the search goes down from the top for a tower won exactly once today.
    if (open < PSTDataManager::kTowers) return open - 1;
    for (int i = open - 1; i > 0; i--)
        if (towers[size_t(i)].EnterTimes == 1) return i;
    return -1;
}

void WPlasmaTowerManager::_OnPanelShown() {
    // A higher VIP level can bring more fights, so the numbers on the cards have to be drawn
    // again.
    listen(VipTowerSys::OnVipUpgradeEvent, &WPlasmaTowerManager::showTowers);
    // Must come before OnPointDown, since a turning card needs the boss that show gives it.
    showTowers();
    if (int newest = GetMaxCheckpoint(); newest >= 0) OnPointDown(newest);
    Popups::IsOpenActivityWindow(4);
    KRNSDK::ShowAdAndVideo(12);
}

void WPlasmaTowerManager::showTowers() {
    constexpr int kMostFights = 5;  // above this VIP level there will be no more of them
    auto towers = PSTDataManager::Today();
    shownDay = TimeDataManager::NowTime();
    for (int i = 0; i < PSTDataManager::kTowers; i++) {
        auto& tower = towers->TowerList[size_t(i)];
        // The mark appears only from VIP level 6. Below that a higher level could still bring
        // another fight, so a tower without fights left is not marked as finished.
        bool isDone = tower.isOpen && !towers->canEnter(i) && VipTowerSys::VipLevel() > kMostFights;
        CustomsPanel.at(size_t(i))->show(tower, PSTDataManager::triesADay() - tower.EnterTimes, isDone);
    }
}

void WPlasmaTowerManager::OpenAllTower() {
    auto towers = PSTDataManager::Today();
    for (PSTData& tower : towers->TowerList) {
        tower.isOpen = true;
        tower.isPassed = false;
        tower.EnterTimes = 1;
    }
    // This also saves, so the changes to the towers above must come before it.
    towers->ReSetHero();
    // There may be no page at the moment; the data is changed all the same.
    if (auto page = Instance()) page->showTowers();
}

void WPlasmaTowerManager::onFrame() {
    ResetTime->text = untilReset();
    // showTowers sets shownDay anew, so the cards are drawn once for the new day and not in each
    // frame.
    if (!TimeDataManager::IsSameDay(shownDay)) showTowers();
}

void WPlasmaTowerManager::OnPointDown(int value) {
    if (!PSTDataManager::Instance()->TowerList.at(size_t(value)).isOpen) return sayTip("当前关卡未打开!");
    // A second tap on the same card counts as turned at once, even if the movement is still going
    // on.
    if (CurIndex == value) {
        IsFlip = true;
        return;
    }
    if (CurIndex >= 0) CustomsPanel[size_t(CurIndex)]->turn(false);
    CurIndex = value;
    IsFlip = false;
    // A card that was left before its turn ended must not unlock the one chosen after it, hence
    // the comparison. The |= keeps a true that a second tap has already set.
    CustomsPanel[size_t(value)]->turn(true, Action<>(this, [=, this] { IsFlip |= CurIndex == value; }));
}

void WPlasmaTowerManager::ChooseTower(int value) {
    const bool isOpen = PSTDataManager::Instance()->TowerList.at(size_t(value)).isOpen;
    // IsFlip is used up here, so another tap has to set it again. During the tutorial one tap is
    // enough, but a closed tower stays shut even then.
    if (!isOpen || !(std::exchange(IsFlip, false) || TutorialStepAnaly::TutorialPlaying)) return;
    PSTDataManager::CurrentTower = value;
    ShowPanel(PanelName::WChangePanel);
}

void WPlasmaTowerManager::Press(int value) {
    // The order makes two taps of it: the first starts the turn and leaves IsFlip false, so
    // ChooseTower returns; the second sets it and ChooseTower goes in.
    OnPointDown(value);
    ChooseTower(value);
}

// ---- The team -----------------------------------------------------------------------------------------------------

void WChangeManger::_OnPanelCreated() {
    ShowChosen->pressed.add(this, &WChangeManger::CancleChooseRole);
    ShowChosen->moved.add(this, [this](int from, int to) {
        auto& team = PSTDataManager::Instance()->RoleChosen;
        // Works with an empty place too; the hero then simply moves there.
        std::swap(team.at(size_t(from)), team.at(size_t(to)));
        RefreshInterface();
    });
}

void WChangeManger::_OnPanelShown() {
    auto towers = PSTDataManager::Instance();
    // Has to run before the list is shown, because cells and taps refer to places in the list that
    // it builds. The team chosen earlier is not cleared here.
    towers->getRoleCanBeUsed();
    shownDay = TimeDataManager::NowTime();
    Info->text = fillIn("可用 {0} / {1}", towers->RoleCanBeChosen.size(), RoleDataManager::Instance()->RoleList.size());
    HeroParents->show(towers->RoleCanBeChosen, [this](int i, MultiHeroCell& cell) { drawHero(i, cell); },
                      {this, &WChangeManger::ChooseRole});
    showAward();
    RefreshInterface();
}

void WChangeManger::onFrame() {
    ShowCutDownTime->text = untilReset();
    btnText->text = UpdateBtnText();
    // Builds the whole page again after midnight, since heroes who rested may go once more.
    // _OnPanelShown renews shownDay, which ends the repetition.
    if (!TimeDataManager::IsSameDay(shownDay)) _OnPanelShown();
}

void WChangeManger::showAward() {
    const PSTData& tower = PSTDataManager::Instance()->current();
    // Tower 3 takes its name from map 203.
    TowerName->text = MapDataManager::getMapData(PSTDataManager::kFirstMap + PSTDataManager::CurrentTower)->MapName;
    bossName->text = tower.Boss->RoleName;
    bossLevel->text = "等级:" + textOf(tower.Boss->Level);
    bossNature->sprite = Lookups::Instance()->Tags.at(size_t(tower.Boss->AttackType));
    HeroStage::stand(Model, *tower.Boss);
    Tile::showRow(Awards, {{int(AllItems::金币), tower.AwardGold, 1},
                           {tower.AwardBox, 1, 1},
                           {int(AllItems::荣誉币), tower.AwardHonorCoin, 1}});
}

void WChangeManger::drawHero(int index, MultiHeroCell& cell) {
    auto towers = PSTDataManager::Instance();
    auto& hero = *towers->RoleCanBeChosen.at(size_t(index));
    cell.SetHero(hero, false);
    cell.SetSelect(towers->isChosen(index));
    // The leader's mark is used here for heroes whom the tower names.
    cell.SetLeader(towers->isInSpecialList(hero, PSTDataManager::CurrentTower));
}

void WChangeManger::ChooseRole(int index) {
    auto towers = PSTDataManager::Instance();
    // Asked before the check for a full team, so that a chosen hero can still be taken out when
    // all three places are filled.
    if (towers->isChosen(index)) towers->CancelChooseRole(index);
    else if (towers->isChosenFinish()) return sayTip("上阵英雄已达最大数量无法再选取");
    else towers->ChooseRole(index);
    RefreshInterface();
}
void WChangeManger::CancleChooseRole(int id) {
    // The number is a place in the team here, not one in the list of heroes as in ChooseRole.
    PSTDataManager::Instance()->RoleChosen.at(size_t(id)) = nullptr;
    RefreshInterface();
}

void WChangeManger::RefreshInterface() {
    auto towers = PSTDataManager::Instance();
    auto& special = towers->current().SpecialRoles;
    HeroParents->refresh();
    ShowChosen->show(towers->RoleChosen);
    showReady(Start, !UIGameManager::IsListEmpty(towers->RoleChosen));
    // Tiles beyond the number of named heroes are hidden; with two names, the third tile gets no
    // hero.
    for (size_t i = 0; i < SpecialAward.size(); i++) {
        auto hero = i < special.size() ? RoleDataManager::Instance()->FindRoleInRolelistForTies(special[i])
                                       : Shared<HeroData>();
        SpecialAward[i]->object()->setActive(bool(hero));
        if (!hero) continue;  // a damaged save can name one whom nobody knows
        SpecialAward[i]->showHero(*hero);
        SpecialAward[i]->lock(!contains(towers->RoleCanBeChosen, hero));  // not his, or at rest today
        SpecialAward[i]->choose(contains(towers->RoleChosen, hero));
    }
}

// ---- Into the fight -----------------------------------------------------------------------------------------------

constexpr int kSecondFight = 3, kThirdFight = 6;  // VIP levels
// The next level that brings another fight: VIP 1 is pointed to 3, VIP 4 to 6.
static int levelForMore() { return VipTowerSys::VipLevel() < kSecondFight ? kSecondFight : kThirdFight; }

std::string WChangeManger::UpdateBtnText() const {
    // From level 6 there is no higher level to point to, so the button keeps its usual text even
    // without fights left, and StartGame explains with a tip.
    if (PSTDataManager::Instance()->canEnter(PSTDataManager::CurrentTower) || VipTowerSys::VipLevel() >= kThirdFight)
        return "挑战";
    return fillIn("至尊{0}可挑战", levelForMore());
}

void WChangeManger::StartGame() {
    if (!TimeDataManager::requireTime()) return;
    // Goes through Today so that wins of the day before do not block the fight.
    auto towers = PSTDataManager::Today();
    const int map = PSTDataManager::kFirstMap + PSTDataManager::CurrentTower;
    // Nothing is counted here; the number of fights changes only when CompleteLevel takes in a
    // win.
    if (!towers->canEnter(PSTDataManager::CurrentTower)) {
        if (VipTowerSys::VipLevel() >= kThirdFight) return sayTip("当天挑战次数达到上限!");
        return ShowPanel<VipPrivilegeShow>(levelForMore());
    }
    if (UIGameManager::IsListEmpty(towers->RoleChosen)) return sayTip("请选择出战英雄");
    SendPageJumpManager::Instance()->SendPageJump(std::string("能量塔挑战场景"));
    // The stage number leads back to the tower after the fight, and this team, empty places
    // included, is what the reward and the rest are worked out from.
    Levels::Instance()->enter({.kind = FROMTYPE::能量塔, .stage = map, .team = towers->RoleChosen});
}

void WChangeManger::GoToGloryMall() { ShowPanel<WShopManager>(WShopManager::GloryMall); }
