// Traps, what a great skill shows around the fighters, and what it leaves behind.
#include "engine/core/template.h"
#include "engine/world/camera.h"
#include "engine/world/figure.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/player_states.h"
#include "game/battle/effects/ground_marks.h"
#include "game/battle/effects/screen_blur.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/hazards/traps.h"
#include "tests/game/fight_fixture.h"

// Puts a strong team into a stage with the enemies held still, so that whatever happens to the
// hero comes from the trap or skill under test. trap() builds a thing from its text beside him,
// and blows() notes when it hurts him.
struct SceneryTest : FightTest {
    static Player& hero() { return **PlayerManager::curPlayer; }
    static CameraManager& rig() { return *CameraManager::getInstance(); }
    void enter(int stage) {
        begin(stage, {5001, 5012}, 140);
        // Enemies that act would take life too, and blows() couldn't tell their hits from the
        // trap's.
        LevelManger::Instance()->EnemyAct = false;
    }
    // When he loses life in the next seconds
    std::vector<float> blows(float seconds) {
        // Life is compared frame by frame with the frame before, so healing in between does no
        // harm, but two hits in one frame count as one.
        std::vector<float> times;
        float life = hero().roleInfo->CurHp;
        double begin = Clock::now();
        while (Clock::now() - begin < seconds) {
            game.frames();
            if (hero().roleInfo->CurHp < life) times.push_back(float(Clock::now() - begin));
            life = hero().roleInfo->CurHp;
        }
        return times;
    }
    static ObjectRef trap(const std::string& text, Vec3 beside = {}) {
        // The trap is made hidden, moved and only then shown, so that it begins its work at its
        // place and not where it was made.
        ObjectRef made = makeFromText(text, {.hidden = true});
        made->setWorldPosition(hero().place() + beside);
        made->show();
        return made;
    }
};

TEST_F(SceneryTest, TrapsStrikeWhenTheirTimeHasCome) {
    enter(1);
    struct Case {
        std::string text;
        Vec3 beside;
        std::vector<float> times;  // of the blows, in seconds
    };
    std::string field = "<FieldTrap warningtime='.5' startShoot='1' endShoot='2.1' shootTime='.5' force='0' ";
    std::string turret = "<TurretTrap attackCd='.5' showTime='.5' shootTime='.4'/>";
    // The field strikes from second 1 every half second until 2.1, then begins its round again,
    // which gives the blow at 3.15. With from='.5' all comes half a second sooner, so a fifth blow
    // fits into the 3.4 seconds. The cases farther away show how far each trap reaches.
    for (auto& c : std::vector<Case>{{field + "/>", {}, {1.03f, 1.55f, 2.07f, 3.15f}},
                                     {field + "from='.5'/>", {}, {.53f, 1.05f, 1.57f, 2.65f, 3.17f}},
                                     {field + "/>", {7, 0, 0}, {}},
                                     {turret, {}, {1.5f, 1.92f, 2.33f, 2.75f}},
                                     {turret, {8, 0, 0}, {}},
                                     {"<LauncherTrap delay='4.4'/>", {0, 0, -9}, {1.32f}},
                                     {"<LauncherTrap delay='4.4'/>", {3, 0, -9}, {}},
                                     {"<TreeTrap/>", {4, 0, 0}, {2.32f}},
                                     {"<TreeTrap/>", {14, 0, 0}, {}}}) {
        SCOPED_TRACE(c.text + " beside " + std::to_string(c.beside.length()));
        // Set anew for each case, so that neither protection left from the last blow nor a lucky
        // miss swallows a hit that the times count on.
        hero().invincible = 0;
        hero().damagNohurt = true;
        hero().roleInfo->MissRadio = -100;
        ObjectRef made = trap(c.text, c.beside);
        auto times = blows(3.4f);
        // The old trap has to go before the next one is made, or their blows would mix.
        made->destroyNow();
        EXPECT_EQ(times.size(), c.times.size()) << testing::PrintToString(times);
        // Runs over the shorter list, so that a missing blow is reported by the count above and
        // nothing is read past the end.
        for (size_t i = 0; i < std::min(times.size(), c.times.size()); i++) EXPECT_NEAR(times[i], c.times[i], .05f);
        game.wait(.2f);
    }
}

TEST_F(SceneryTest, TrapsGrowWithTheStage) {
    float last = 0;
    for (int stage : {1, 19, 46}) {
        enter(stage);
        float life = hero().roleInfo->CurHp;
        trap("<Object is='Gear, Collider' size='3 3 3' trigger='true'/>");
        game.wait(.2f);
        float loss = life - hero().roleInfo->CurHp;
        // The first loss only has to be above zero. After that each must be more than one and a
        // half times the one before.
        EXPECT_GT(loss, last * 1.5f);
        last = loss;
        Levels::Instance()->ExitLevel(true);
        game.play("until MainPanel; gone LoadingPanel");
    }
}

TEST_F(SceneryTest, TeamsThatFightByThemselvesGetThroughAllTraps) {
    // Each pair is a stage and the heroes' level for it. If traps or enemies are made harder, this
    // shows whether a team without a player's help still gets through.
    for (auto [stage, level] : std::map<int, int>{
             {10, 24}, {19, 33}, {28, 46}, {37, 64}, {46, 80}, {203, 40}, {716, 40}, {803, 42}, {905, 34}}) {
        SCOPED_TRACE(stage);
        begin(stage, {5001, 5012, 5003}, level);
        PlayerManager::Instance->ChangeAutoMod(true);
        // Waits for either end, so that a defeat shows at once and not after the full 250 seconds.
        waitFor([] { return state() == GameState::Win || state() == GameState::Fail; }, 250);
        EXPECT_EQ(state(), GameState::Win);
        Levels::Instance()->ExitLevel(true);
        game.play("until MainPanel; gone LoadingPanel");
    }
}

TEST_F(SceneryTest, ABackdropEndsWithItsSkillHoweverThatEnds) {
    enter(1);
    // A skill can be closed in order or broken off by another state. Each of these ways has to
    // clear the backdrop, or the floor and the enemies would stay unseen.
    const std::vector<std::pair<std::string, std::function<void()>>> kEnds{
        {"close", [] { rig().SceneEffectClose(); }},
        {"hurt", [] { hero().enter(PlayerHurt::Instance()); }},
        {"stunned", [] { hero().enter(PlayerDizzy::Instance()); }},
        {"the next blow", [] { hero().enter(PlayerNormalAttack::Instance()); }},
        {"dead", [] { hero().enter(PlayerDead::Instance()); }}};
    for (auto& [how, end] : kEnds) {
        SCOPED_TRACE(how);
        // The skill state must come first, since it is the leaving of it that cleans up in all
        // cases but "close".
        hero().enter(PlayerSkill::Instance());
        rig().SceneEffect(true, false, "SceneFire");
        rig().ShowBiaoyangUIbackgroun();
        auto& camera = *rig().MainCamera;
        EXPECT_FALSE(camera.sees(kFloorLayer) || camera.sees(kEnemyLayer));
        EXPECT_TRUE(camera.sees(kPlayerLayer) && camera.sees(kGlowLayer));
        EXPECT_EQ(rig().child("SceneCameraEffect/Anchor")->childCount(), 2);
        end();
        // Gives the things that were removed time to go before they are counted.
        game.wait(.1f);
        EXPECT_EQ(camera.backdrop, Backdrop::Sky);
        EXPECT_TRUE(camera.enabled() && camera.sees(0) && camera.sees(kFloorLayer) && camera.sees(kEnemyLayer));
        EXPECT_FALSE(rig().child("SceneCameraEffect")->active());
        EXPECT_EQ(rig().child("SceneCameraEffect/Anchor")->childCount(), 0);
    }
}

TEST_F(SceneryTest, DarknessLeavesAGroundThatGoesWithIt) {
    enter(1);
    // The second case lays another backdrop over the darkness and closes that one. The dark ground
    // must not outlive the change.
    const std::vector<std::pair<std::string, std::function<void()>>> kEnds{
        {"close", [] { rig().CloseBlacksceen(); }},
        {"another world", [] { rig().SceneEffect(true, true, "SceneFire"), rig().SceneEffectClose(); }},
        {"the next blow", [] { hero().enter(PlayerNormalAttack::Instance()); }}};
    for (auto& [how, end] : kEnds) {
        SCOPED_TRACE(how);
        hero().enter(PlayerSkill::Instance());
        rig().Blankscreen();
        // The reference doesn't keep the ground alive: once the object is destroyed it turns
        // false, which is what the check after the end relies on.
        const ObjectRef ground = Object::find("SceneDark");
        ASSERT_TRUE(ground);
        EXPECT_TRUE(rig().MainCamera->sees(ground->layer) && !rig().MainCamera->sees(kFloorLayer));
        end();
        game.wait(.1f);
        EXPECT_FALSE(ground);
        EXPECT_TRUE(rig().MainCamera->sees(kFloorLayer));
        EXPECT_EQ(rig().MainCamera->backdrop, Backdrop::Sky);
    }
}

TEST_F(GameTest, BlurFadesAndThenCostsNothing) {
    ObjectRef eye = makeFromText("<Camera><Object is='GaosiCamera' BlurSize='.5' clearsIn='1'/></Camera>");
    // Fetches the lens anew at each call, since a copy would keep the blur of an earlier moment.
    auto lens = [&] { return eye->get<Camera>()->view().lens; };
    game.wait(.5f);
    // A blur of .5 that clears within 1 second is down to half, .25, after half a second. At 1.1
    // seconds nothing may be left of it.
    EXPECT_NEAR(lens().blur, .25f, .03f);
    game.wait(.6f);
    EXPECT_TRUE(lens().clear());

    ObjectRef first = makeFromText("<Object is='RadialBlurEffects' Intensity='.1'/>", {.parent = eye});
    makeFromText("<Object is='RadialBlurEffects' Intensity='.3'/>", {.parent = eye});
    game.wait(.1f);
    // Two blurs on one camera don't add up to .4; the first takes over the .3 of the later one.
    EXPECT_FLOAT_EQ(first->get<RadialBlurEffects>()->Intensity, .3f);
    for (auto& blur : eye->allBelow<RadialBlurEffects>()) blur->object()->hide();
    EXPECT_TRUE(lens().clear());
}

TEST_F(GameTest, AfterimagesFadeAndGoWithTheirOwner) {
    makeFromText("<Camera/>");
    ObjectRef runner = makeFromText("<Figure/>");
    // Counts what would be drawn, the figure itself included: 2 means that one afterimage is left.
    auto seen = [] {
        Picture picture;
        showWorld(picture);
        return picture.items.size();
    };
    auto figure = runner->get<Figure>();
    figure->leaveImage(.2f, {});
    game.wait(.1f);
    EXPECT_EQ(seen(), 2u);
    game.wait(.15f);
    EXPECT_EQ(seen(), 1u);
    figure->leaveImage(.2f, {});
    // Hiding the owner takes the image away at once. It must not come back with him, although its
    // .2 seconds aren't over yet.
    runner->hide();
    EXPECT_EQ(seen(), 0u);
    runner->show();
    EXPECT_EQ(seen(), 1u);
}

TEST_F(GameTest, OldSootGivesWayAndNoneHangsInTheAir) {
    // The ground is 1 high and centred at -.5, so its top lies at height 0, where the soot is
    // expected below.
    makeFromText("<Collider layer='12' size='20 1 20' position='0 -.5 0'/>");
    ObjectRef made = makeFromText(
        "<Object is='DecalPainter' PaintDecalPrefabs='Soot' DecalsParent='Decals' PoolSize='3'><Object name='Decals'/>"
        "</Object>");
    auto painter = made->get<DecalPainter>();
    // At height 9 there is no ground near enough, so nothing is painted. The next call leaves 2
    // marks, and the last would make more than the pool of 3 allows, so an old one is given up.
    for (auto [place, count] : std::vector<std::pair<Vec3, int>>{{{0, 9, 0}, 0}, {{0, .2f, 0}, 2}, {{3, .2f, 0}, 3}}) {
        painter->Paint(place, {}, 2, 1);
        game.frames();
        EXPECT_EQ(made->child("Decals")->childCount(), count);
    }
    // The marks must lie on the ground at 0, not at the .2 where they were asked for.
    for (auto& decal : made->child("Decals")->children()) EXPECT_NEAR(decal->worldPosition().y, 0, .01f);
}
