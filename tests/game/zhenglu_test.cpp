// The legend of the mountain knight: his dreams and their days, the forms that are made, and how he changes them in a
// fight.
#include "engine/base/files.h"
#include "engine/screen/widget.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/combatants/player_states.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/skills/skill_data.h"
#include "game/battle/skills/skill_scripts.h"
#include "game/core/panel_name.h"
#include "game/flow/screen_parts.h"
#include "game/heroes/hero_ids.h"
#include "game/legends/zhenglu_forms.h"
#include "game/legends/zhenglu_levels.h"
#include "tests/game/daily_fights.h"

namespace {
struct Zhenglu : DailyFights {
    static void own(int forms) { RoleDataManager::Instance()->RoleActivation(HeroId::峥麓, 60, forms); }
    static std::vector<int> triesLeft() { return ZhengLuLevelSelectManager::remainNums(); }

    // ---- In the fight
    Ref<Player> knight() { return *PlayerManager::curPlayer; }
    int form() { return knight()->roleInfo->curModel; }
    void change() {
        Ref<ZluModelSwitch> part = knight()->object()->below<ZluModelSwitch>(Hidden::With);
        part->object()->show();
        EXPECT_FALSE(part->object()->shown());
    }
};
}

TEST_F(Zhenglu, ADreamIsWonThreeTimesADayAndByNobodyTwice) {
    own(2);
    for (int hero : {5001, 5002}) RoleDataManager::Instance()->RoleActivation(hero, 60, 6);
    items->AddItems(AllItems::体力, 200);
    EXPECT_EQ(ZhengLuLevelSelectManager::GetAllRemainTimes(), 6);
    open(PanelName::ZhengLuLevelSelect);
    game.play("tap Dream2; wait .3; tap Dream2; wait .3; tap Dream1; wait .5");
    EXPECT_TRUE(findShown("ZhengLuLevelSelect")) << "the first tap chooses, and the third dream is closed";
    const int energy = held(AllItems::体力), plasma = held(AllItems::等离子);
    for (bool isWon : {false, true}) {
        if (isWon) open(PanelName::ZhengLuEnterLevelPanel);
        else game.play("tap Dream1; until ZhengLuEnterLevelPanel; wait .5");
        game.play(
            "tap ZhengLuEnterLevelPanel/Start; wait .3; tap Heroes/Face; wait .3; tap ZhengLuEnterLevelPanel/Start");
        fight(isWon);
        EXPECT_EQ(triesLeft(), (std::vector{3, isWon ? 2 : 3, 3, 3, 3}));
    }
    EXPECT_EQ(held(AllItems::体力), energy - 40);
    EXPECT_EQ(held(AllItems::等离子), plasma + 100);
    restart();
    EXPECT_EQ(triesLeft(), (std::vector{3, 2, 3, 3, 3}));
    EXPECT_EQ(ZhengLuEnterLevelPanel::usedRoleId(1).size(), 1u);
    EXPECT_EQ(ZhengLuEnterLevelPanel::usedRoleId(0).size(), 0u);
    goTo({2025, 3, 7, 12});  // the same day of another year
    EXPECT_EQ(triesLeft(), std::vector(5, 3));
    EXPECT_EQ(ZhengLuEnterLevelPanel::usedRoleId(1).size(), 0u);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

// Whatever of the save has reached the disk when the game ends: he has paid and has the form, or neither.
TEST_F(Zhenglu, AFormIsPaidAndGivenTogetherWhenItsShowIsOver) {
    own(1);
    for (auto [goods, count] : {std::pair{2004, 60}, {200, 50}, {2032, 100}}) items->AddItems(goods, count);
    auto state = [&] {
        auto knight = ZhengluForms::hero();
        return std::tuple(knight->Quality, RoleDataManager::Instance()->FindSkin(knight->skins[1])->isOwn, held(2004),
                          held(200), held(2032));
    };
    const auto before = std::tuple(1, false, 60, 50, 100), after = std::tuple(2, true, 10, 0, 0);
    auto begin = [&] {
        open(PanelName::ZhengLuMainPanel);
        game.play(
            "tap Form1/Fuse; until ZhengLuCompoundPanel; wait .5; tap ZhengLuCompoundPanel/Merge; wait 2; key escape; "
            "wait .5");
        EXPECT_TRUE(findShown("LeftFriend"));
        EXPECT_EQ(state(), before);
    };
    begin();
    restart();
    EXPECT_TRUE(ScreenParts::Instance()->isCanReturn);
    EXPECT_EQ(state(), before);

    begin();
    std::set<std::string> saves;
    const std::string file = userPath("guest.xml");
    auto look = [&] {
        settings().flush();
        saves.insert(readFile(file));
    };
    ItemsManager::onAddItems->add(look);  // between one payment and the next, too
    for (int i = 0; i < 400; i++) {
        game.frames();
        look();
    }
    EXPECT_TRUE(findShown("GetHero"));
    EXPECT_TRUE(ScreenParts::Instance()->isCanReturn);
    EXPECT_EQ(state(), after);
    EXPECT_FALSE(ZhengluForms::fuse(0)) << "twice";
    EXPECT_GT(saves.size(), 1u);
    for (auto& save : saves) {
        restartWorld();
        replaceFile(file, save);
        restart();
        EXPECT_TRUE(state() == before || state() == after);
    }
}

TEST_F(Zhenglu, FiveFusionsMakeSixFormsWhoeverTapsThemAway) {
    own(1);
    for (int id = 0; id < 5; id++) {
        auto& needs = ZhengluForms::compound(id);
        for (int goods : needs.debrisId) items->AddItems(goods, needs.needDebrisNum);
        items->AddItems(AllItems::等离子, needs.consumeMaterialNum);
        open(PanelName::ZhengLuMainPanel);
        game.play("tap Form" + std::to_string(id + 1) +
                  "/Fuse; until ZhengLuCompoundPanel; wait .5; tap ZhengLuCompoundPanel/Merge; until LeftFriend; "
                  "wait .3; tap LeftFriend; until GetHero/Exit; wait 1; tap GetHero/Exit; until ZhengLuMainPanel");
        EXPECT_EQ(held(AllItems::等离子), 0);
    }
    restart();
    auto knight = ZhengluForms::hero();
    EXPECT_EQ(ZhengluForms::count(), 6);
    for (size_t form = 1; form < 6; form++)
        EXPECT_TRUE(RoleDataManager::Instance()->FindSkin(knight->skins[form])->isOwn);
    EXPECT_EQ(ZhengLuLevelSelectManager::GetAllRemainTimes(), 15);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(Zhenglu, HeChangesAtAnyMomentAndKeepsHisLife) {
    begin(1, {HeroId::峥麓}, 40);
    RoleStateBase<Player>* states[]{PlayerIdle::Instance(),  PlayerRun::Instance(),  PlayerNormalAttack::Instance(),
                                    PlayerSkill::Instance(), PlayerHurt::Instance(), PlayerDizzy::Instance()};
    std::set<int> forms, skills;
    auto keepFoes = [] {
        for (auto& foe : LevelManger::Instance()->LevelEnemys) foe->roleInfo->HP = foe->roleInfo->CurHp = 1e9;
    };
    for (size_t i = 0; i < std::size(states); i++)
        for (int moment : {0, 4, 9, 15}) {
            SCOPED_TRACE(testing::Message() << "state " << i << " after " << moment << " frames");
            keepFoes();
            auto hero = knight();
            RoleInfo& r = *hero->roleInfo;
            r.CurHp = r.HP * .9f;
            hero->CurSkill = int(1 + i % 4);
            hero->enter(states[i]);
            game.frames(moment);
            const float life = r.CurHp;
            const int was = form();
            change();
            EXPECT_NE(form(), was);
            EXPECT_EQ(r.CurHp, life);
            EXPECT_GT(r.skills[0].curCDtime, 0) << "he can't change again at once";
            for (size_t skill = 1; skill < r.skills.size(); skill++) EXPECT_TRUE(r.skills[skill].isReady());
            forms.insert(form());
            for (auto& skill : r.skills) skills.insert(skill.skillId);
            hero->automatic = true;
            waitFor([&] { return hero->stateType == PlayerStateType::Skill; }, 8);  // he isn't stuck
            hero->automatic = false;
        }
    EXPECT_EQ(forms.size(), 6u);
    EXPECT_EQ(skills.size(), 30u) << "each form has its own";
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

// Fighting by himself he cast all five, for nothing.
TEST_F(Zhenglu, AnotherFormHasLearntNoMore) {
    stars = 1;
    begin(1, {HeroId::峥麓}, 20);
    EXPECT_EQ(knight()->curSkills.size(), 2u);
    change();
    EXPECT_EQ(knight()->curSkills.size(), 2u);
}

TEST_F(Zhenglu, HisPictureShowsTheFormHeIsIn) {
    begin(1, {HeroId::峥麓, 5001}, 40);
    auto picture = [](const char* box) { return Object::find(box)->below("Head")->get<Image>()->sprite.name(); };
    const std::string first = picture("Hero0");
    change();
    const std::string now = picture("Hero0");
    EXPECT_NE(now, first);
    PlayerManager::Instance->choseRole(1, false);
    EXPECT_EQ(picture("Hero1"), now);
    PlayerManager::Instance->choseRole(0, false);
    EXPECT_EQ(picture("Hero0"), now);
}

TEST_F(Zhenglu, HeHasTheFormsOfHisStarsAndBeginsWithTheOneHeWears) {
    stars = 3;
    begin(1, {5128}, 40);
    EXPECT_EQ(form(), 2);
    std::set<int> forms;
    for (int i = 0; i < 30; i++) {
        change();
        forms.insert(form());
    }
    EXPECT_EQ(forms, (std::set{0, 1, 2}));
}
