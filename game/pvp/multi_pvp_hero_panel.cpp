/*
 * Lets the player put three heroes together and starts the fight with them. When the page is
 * shown, the offer is built first, then the stored team is checked against it, then both are
 * drawn; the order matters because find looks only into myRoles. Choosing and removing both end in
 * save, which stores the team and draws again. Starting a fight books its cost and an open result
 * before the level is entered, and the level gets an action that takes both back.
 */
#include "game/pvp/multi_pvp_hero_panel.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/flow/game_manager.h"
#include "game/flow/levels.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/pvp/arena_week.h"
#include "game/pvp/multi_pvp_manager.h"
#include "game/pvp/multi_pvp_panel.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/stages/team_hall.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/ui/button_effects.h"
#include "game/ui/event_center.h"
#include "game/ui/tips_window.h"

Global<std::vector<int>> MultiPvpHeroPanel::idList;
DESCRIBE_TYPE(MultiPvpHeroPanel,
              fields(Hall, Heroes, allNum, winNum, fallNum, winRate, Lives, NobodyFits, LifeLasts, Start),
              calls(RemoveRole, BtnOfFight))
Global<std::vector<int>> MultiPVPReadyPanel::HeroTeamIDs;
DESCRIBE_TYPE(MultiPVPReadyPanel)

constexpr int kNobody = -1;

void MultiPvpHeroPanel::_OnPanelShown() {
    listen(TimeDataManager::ClearData, &MultiPvpHeroPanel::leave);
    showTotals();
    LifeLasts->below<Label>()->text = ArenaWeek::isWeekend() ? "剩下的生命，周末两天共用" : "剩下的生命，明天全部恢复";
    offerHeroes();
    restoreTeam();
    Hall->open();
    draw();
}
void MultiPvpHeroPanel::leave() {
    sayTip("新的一天开始了，对手也换了！");
    leaveFor(PanelName::MultiPvp);
}

void MultiPvpHeroPanel::showTotals() {
    // As long as the ranking hasn't answered, an empty MyInfo is shown in its place.
    const MyInfo mine = MultiPvpPanel::MyRankData.get().value_or(MyInfo());
    allNum->text = textOf(mine.total);
    winNum->text = textOf(mine.wins);
    fallNum->text = textOf(mine.defeats());
    // Without a fight there would be a division by zero. Three wins of four give 75%.
    winRate->text = mine.total < 1 ? "0%" : fixedText(float(mine.wins) * 100 / float(mine.total), 2) + "%";
}

// Heroes who have grown since don't jump about: each keeps his place, and new ones come last.
void MultiPvpHeroPanel::offerHeroes() {
    // All owned heroes get a place here, even those whose level is too low for now. So each hero
    // of the offer is found in idList when it serves as the sorting key below.
    for (auto& hero : RoleDataManager::Instance()->RoleList)
        if (hero->isOwn && !contains(*idList, hero->heroID())) idList->push_back(hero->heroID());
    auto heroes = MultiPVPManager::CheckCanUseHeros();
    std::ranges::sort(heroes, {}, [](auto& hero) { return indexOf(*idList, hero->heroID()); });
    // This reads the stored tables again, so it has to come before lifeLeft, which looks into
    // them. The states come in the order of the heroes, and so one index fits both.
    const auto states = MultiPVPManager::GetMultiHeros(heroes);
    myRoles.clear();
    for (size_t i = 0; i < heroes.size(); i++)
        myRoles.push_back({heroes[i], states[i], MultiPVPManager::lifeLeft(*heroes[i])});
}

const MultiPvpHeroPanel::Offer* MultiPvpHeroPanel::find(int hero) const {
    // The pointer leads into myRoles and holds only until offerHeroes fills it anew.
    auto offer = std::ranges::find_if(myRoles, [&](auto& one) { return one.state.ID == hero; });
    return offer == myRoles.end() || offer->state.isSpent() ? nullptr : &*offer;
}

std::vector<int> MultiPvpHeroPanel::savedTeam() const { return MultiPVPManager::GetPlayRoleList(); }
void MultiPvpHeroPanel::saveTeam(const std::vector<int>& heroes) { MultiPVPManager::SavePlayRoleList(heroes); }

void MultiPvpHeroPanel::restoreTeam() {
    const auto saved = savedTeam();
    // Places are kept, not closed up: if 5003, 5017 and 5020 were stored and 5017 is spent, the
    // team is 5003, -1, 5020. An id that is stored twice is taken once. Nothing is written back
    // until the player changes the team.
    saveIds.fill(kNobody);
    for (size_t i = 0; i < saveIds.size() && i < saved.size(); i++)
        if (find(saved[i]) && !contains(saveIds, saved[i])) saveIds[i] = saved[i];
}

void MultiPvpHeroPanel::save() {
    saveTeam({saveIds.begin(), saveIds.end()});
    draw();
}

void MultiPvpHeroPanel::draw() {
    NobodyFits->setActive(myRoles.empty());
    showReady(Start, !contains(saveIds, kNobody));
    // Cell i stands for myRoles[i], here and in ChooseRole, so the list must be shown again
    // whenever the offer changes.
    Heroes->show(mapped(myRoles, [](auto& offer) { return offer.hero; }),
                 [this](int i, MultiHeroCell& cell) {
                     const Offer& offer = myRoles.at(size_t(i));
                     cell.SetData(*offer.hero, offer.state, MultiHeroData::kFightsADay);
                     cell.SetLife(offer.life);
                     cell.SetSelect(contains(saveIds, offer.state.ID));
                 },
                 {this, &MultiPvpHeroPanel::ChooseRole});
    // An empty place finds no offer and hands a null hero to the hall.
    Hall->show(mapped(saveIds, [this](int id) { return find(id) ? find(id)->hero : nullptr; }));
    for (size_t i = 0; i < Lives.size(); i++)
        if (auto offer = find(saveIds.at(i))) Lives[i]->amount = offer->life;
}

void MultiPvpHeroPanel::ChooseRole(int i) {
    const MultiHeroData& state = myRoles.at(size_t(i)).state;
    // This comes before the checks below, so a press on a chosen hero takes him out whatever his
    // state is.
    if (int place = indexOf(saveIds, state.ID); place >= 0) return RemoveRole(place);
    // Asked before isSpent, which is also true for a hero without life and would give him the
    // words for a tired one.
    if (state.HP < 1)
        return sayTip(ArenaWeek::isWeekend() ? "这位英雄倒下了，周一再来！" : "这位英雄倒下了，明天再来！");
    if (state.isSpent()) return sayTip("这位英雄累坏了，让人家歇歇吧！");
    // The first gap is filled, so a new hero takes the place of the one who was removed, and the
    // others stay where they are.
    const int free = indexOf(saveIds, kNobody);
    if (free < 0) return sayTip("上阵人数已满!");
    saveIds.at(size_t(free)) = state.ID;
    save();
}
void MultiPvpHeroPanel::RemoveRole(int place) {
    saveIds.at(size_t(place)) = kNobody;
    save();
}

void MultiPvpHeroPanel::BtnOfFight() {
    if (contains(saveIds, kNobody)) return TipsWindow::Instance()->CreatPopWindow("少于三个角色不能进入战斗", {}, {});
    if (!MultiPvpPanel::hasFightsLeft()) return sayTip("今天挑战次数已用尽！");
    if (!GameManager::Instance()->isLoading) OpenTeamHead();  // a second tap begins no second fight
}

// The fight counts from here on, however it ends.
void MultiPvpHeroPanel::OpenTeamHead() {
    // Each place must hold a hero whom find returns, since the result is used without a check.
    // BtnOfFight has refused gaps, and only heroes who can go are let into the team.
    const Rows<HeroData> team = mapped(saveIds, [this](int id) { return find(id)->hero; });
    {
        SettingsStore::Group together(settings());
        MultiPVPManager::spendFight(team);
        // There is a value here because hasFightsLeft is false without one.
        const MyInfo& today = *MultiPvpPanel::MyRankData.get();
        // These are the numbers from before this fight, such as "4_6" for four wins in six.
        // BtnReady of the honour page starts no new fight while this record isn't empty.
        PVPDataManager::SaveNotUpload(textOf(today.wins) + "_" + textOf(today.total), SAVE_KEY_ENUM::pvp3);
        EventCenter::Broadcast("Fight_3V3");
        SevenDayDataManager::CompleteTask(MapTypeEnum::竞技场3v3, 0, 1);
    }
    PVPDataManager::HandInTeam(SAVE_KEY_ENUM::pvp3);
    Levels::Instance()->enter({.kind = FROMTYPE::竞技场3v3,
                               .team = team,
                               .opponent = MultiPVPManager::Instance()->opponent,
                               .returnTry = Action<>([team] {
                                   // Takes the booking back: the record is emptied, and minus one
                                   // fight spent gives each hero his turn again, so 4 become 5.
                                   // The team is captured by value, so the action doesn't depend
                                   // on this page.
                                   PVPDataManager::SaveNotUpload("", SAVE_KEY_ENUM::pvp3);
                                   MultiPVPManager::spendFight(team, -1);
                               }),
                               .home = PanelName::MultiPvp},
                              "MultiPVP");
}
