// The four legends in one go: how their heroes come, how far each of them can get, and that it is all still there
// later.
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/heroes/fight_team.h"
#include "game/legends/capsule_form.h"
#include "game/legends/epic_mission_manager.h"
#include "game/legends/jihan_legend_data_manager.h"
#include "game/legends/legend_data.h"
#include "game/legends/zhenglu_forms.h"
#include "game/shop_events/vip_windows.h"
#include "tests/game/daily_fights.h"

namespace {
// All four legends are played in one run, because they share the heroes, the items and the save.
// state() puts what has been reached into one line, which is compared before and after a restart.
struct Legends : DailyFights {
    The<RoleDataManager> heroes;

    Shared<HeroData> hero(int id) { return heroes->FindRoleInRolelist(id); }
    // Tries the close buttons of three windows in turn. Which of them are open differs from call
    // to call, so a tap that finds nothing is no failure.
    void closeRewards() {
        for (const char* button : {"ReceiveReward_Window/Close", "GetHero/Exit", "VipPrivilegeShow_Window/Close"}) {
            game.wait(1.5f);
            tap(button);
            game.frames(2);
        }
    }
    void win(const std::string& way) {
        open(PanelName::JihanLegendFightPanel);
        game.play(way);
        settle(true);
        goHome("SuccessPanel");
    }
    // Takes a chain mission by mission until it is finished. Those whose first map is 1311 are won
    // in a fight, the others are simply declared met. The check before claim() also ends the loop
    // if a mission can't be met, which would otherwise come up again and again.
    void finish(const MissionChain& chain) {
        while (chain.progress().state != EpicMissionSaveData::Finished) {
            const auto mission = chain.current();
            if (mission->MapID[0] == 1311) win("tap Morning; until Fight; wait .5; tap Fight");
            else chain.meet();
            ASSERT_EQ(chain.progress().state, EpicMissionSaveData::Met) << mission->Name;
            chain.claim();
        }
    }
    // First the quality of the four heroes, 0 for one who isn't owned, then a plus or minus for
    // each skin of 5025, then both chains and the boss fights left. A difference in any of them
    // shows in the same message.
    std::string state() {
        std::string text;
        for (int id : {5025, 5036, 5040, 5050}) text += textOf(hero(id)->isOwn ? hero(id)->Quality : 0) + " ";
        for (int skin : hero(5025)->skins) text += heroes->FindSkin(skin)->isOwn ? "+" : "-";
        for (auto chain : {&EpicMissionManager::chain, &JihanEpicMissionDataManager::chain})
            text += chain->progress().state == EpicMissionSaveData::Finished ? " finished" : " on the way";
        return text + " " + textOf(JihanLegendDataManager::GetBossRemianTime());
    }
};
}

TEST_F(Legends, CanBePlayedToTheirEnd) {
    PlayerDataManager::Instance()->SaveTotalPay("6", true);
    VipPrivilegeShow::OnShow(1);
    open(PanelName::VipPrivilegeShow_Window);
    game.play("tap GetFree; wait 2");
    for (const char* legend : {"Legend1", "Legend3"}) {
        // Windows left from the gift before are closed first, so that they don't take the taps
        // meant for the legend.
        closeRewards();
        open(PanelName::LegendMissionSelect);
        game.play(std::string("tap ") + legend + "; wait .5; tap unlockButton; until Take; wait 1.5; tap Take; wait 1");
    }
    for (int id : {5025, 5036, 5050}) EXPECT_TRUE(hero(id)->isOwn) << id;
    FightTeam::Instance()->ChangeToPlayList(0, hero(5025), false);

    // Each form is paid for just before it is fused: every fragment in the number needed, and the
    // material on top.
    for (int form = 0; form < 5; form++) {
        auto& needs = ZhengluForms::compound(form);
        for (int fragment : needs.debrisId) items->AddItems(fragment, needs.needDebrisNum);
        items->AddItems(AllItems::等离子, needs.consumeMaterialNum);
        EXPECT_TRUE(ZhengluForms::fuse(form));
    }
    const CapsuleForm yingche(5040);
    // The first star makes the hero, each further one raises him. The price is asked again in
    // every round, since it may differ from star to star.
    for (int stars = 1; stars <= HeroData::kTopQuality; stars++) {
        for (auto [capsule, count] : yingche.price()) items->AddItems(capsule, count);
        EXPECT_TRUE(stars == 1 ? yingche.Fuse() : yingche.Raise());
    }
    finish(EpicMissionManager::chain);
    finish(JihanEpicMissionDataManager::chain);
    // The boss comes after the chains, because his place opens only late in them. This one win
    // leaves 4 of his 5 fights.
    win("tap Himself; until StartFight; wait .5; tap StartFight");

    for (bool isLater : {false, true}) {
        if (isLater) restart();
        EXPECT_EQ(state(), "6 6 6 6 ++++++ finished finished 4");
    }
    EXPECT_EQ(game.errors, std::vector<std::string>());
}
