// The developers' page that lays over the fighters what decides whether a blow counts: a foe is hit when the light core
// in his body's ring touches the field of the blow, a hero when his middle lies in it.
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/widget.h"
#include "engine/world/camera.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/joystick.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy_states.h"
#include "game/battle/enemies/level_manger.h"
#include "game/core/developer_page.h"
#include "game/flow/game_manager.h"
#include "game/flow/levels.h"
#include "game/stages/run_mode.h"

namespace {
constexpr Colour kBody{1, 1, 1, .7f}, kCore{1, 1, .5f, 1}, kHerosBlow{.2f, 1, .9f, 1}, kFoesBlow{1, .25f, .2f, 1};
// Core is what a radius has beyond this: 1.8 leaves .8, while 1 or less leaves 0, drawn as a dot
// in the middle.
constexpr float kLargest = 1;  // bodies up to this size are struck in their middle

// Holds nothing between draws: team, level and states are read anew each time, so the marks follow
// when the scene changes under them.
class FightMarks : public Widget {
public:
    void draw(Paint& paint, Box2 box, const Look&) override {
        Paint::Scope scope(paint);
        paint.transform(Affine::place(box.low));
        auto team = *PlayerManager::Instance;
        auto level = LevelManger::Instance();
        // dot and mark use the camera without asking for it again, so this guard has to stand
        // before them. With no team or level there is nobody to mark.
        if (!team || !level || !Camera::main()) return;
        for (auto& hero : team->present()) {
            bool strikes = hero->stateType == PlayerStateType::Attack || hero->stateType == PlayerStateType::Skill;
            bool isSkill = hero->stateType == PlayerStateType::Skill;
            std::string state = enumName(hero->stateType);
            if (hero->Target) state += "\n" + far(hero->GetTargetDistance(hero->Target), hero->attackRadius);
            mark(paint, *hero, state, 0);
            // A hero's blow is drawn without a core, while a foe's is lengthened by his own: reach
            // 3 at radius 1.8 goes 3.8 from his middle.
            if (strikes) blow(paint, *hero, isSkill, hero->Target, 0, kHerosBlow);
        }
        for (auto& foe : level->LevelEnemys) {
            if (!foe || !foe->object()->active()) continue;
            bool isSkill = foe->state == EnemyStateType::Skill;
            float core = std::max(0.f, foe->roleInfo->radius() - kLargest);
            std::string state = enumName(foe->state);
            if (foe->Target) state += "\n" + far(foe->targetDistance(), foe->attackRadius);
            mark(paint, *foe, state, core);
            if (isSkill || foe->state == EnemyStateType::NormalAttack)
                blow(paint, *foe, isSkill, foe->Target, core, kFoesBlow);
        }
    }
    DESCRIBE(FightMarks)

private:
    static std::string far(float distance, float reach) {
        char text[40];
        // 3.24 and 5 become "3.2 of 5.0"; snprintf cuts off what would overrun the buffer.
        std::snprintf(text, sizeof text, "%.1f of %.1f", distance, reach);
        return text;
    }
    static void dot(Paint& paint, Vec3 place, Colour colour) {
        Vec3 at = Camera::main()->toScreen(place);
        // A place whose z is 0 or less isn't in front of the camera and is left out.
        if (at.z > 0) paint.box({{at.x - 2, at.y - 2}, {at.x + 2, at.y + 2}}, BoxStyle(colour, 2));
    }
    static void arc(Paint& paint, Vec3 middle, float radius, float from, float to, Colour colour) {
        // Steps follow the length of the arc and lie about .26 apart: a full circle of radius 1
        // has 24 of them. There is at least one, since the loop divides by dots.
        int dots = std::max(1, int(radius * (to - from) / 15));
        for (int i = 0; i <= dots; i++)
            dot(paint,
                middle + Quat::about(Vec3::up(), from + (to - from) * float(i) / float(dots)) * Vec3{0, 0, radius},
                colour);
    }
    static void mark(Paint& paint, const RoleBase& who, const std::string& state, float core) {
        arc(paint, who.place(), who.roleInfo->radius(), 0, 360, kBody);
        arc(paint, who.place(), core, 0, 360, kCore);
        std::string text = state;
        // Not being struck outranks not being stopped, so one of the two notes appears at most.
        if (who.nochangeState || who.invincible > 0) text += "\ncan't be struck";
        else if (who.damagNohurt) text += "\ncan't be stopped";
        TextStyle style{.size = 16, .colour = {1, 1, 1, 1}, .markup = false};
        Vec3 at = Camera::main()->toScreen(who.place());
        TextEffect effect;
        effect.outline = 2;
        if (at.z > 0) paint.text(layoutText(text, style, {200, 60}), {at.x + 12, at.y - 64}, effect);
    }
    // As far and as wide as it strikes; some strike around their target.
    static void blow(Paint& paint, const RoleBase& who, bool isSkill, Ref<RoleBase> target, float core, Colour colour) {
        const RoleInfo& r = *who.roleInfo;
        // As size_t a negative index becomes huge, so one comparison turns away both ends. It can
        // be negative: useBossSkill stores the typed number less one.
        if (size_t(isSkill ? who.CurSkill : who.CurAttack) >= (isSkill ? r.skills.size() : r.attacks.size())) return;
        float reach = isSkill ? r.skills[size_t(who.CurSkill)].damageR : r.attacks[size_t(who.CurAttack)].damageR;
        float angle =
            isSkill ? r.skills[size_t(who.CurSkill)].damageAngle : r.attacks[size_t(who.CurAttack)].damageAngle;
        // A blow locked to its target is a full circle around that target, without the core added.
        if (!who.damagePoints.empty() && who.damagePoints.front().isLockTarget && target)
            return arc(paint, target->place(), reach, 0, 360, colour);
        // The angle counts to either side, so 180 is already the full circle.
        angle = std::min(180.f, angle);
        Vec3 ahead = who.object()->forward().flat();
        // arc measures from +z, hence atan2(x, z): facing +x gives 90, and an angle of 60 then
        // runs from 30 to 150.
        float turn = std::atan2(ahead.x, ahead.z) / kDegrees;
        arc(paint, who.place(), reach + core, turn - angle, turn + angle, colour);
        // Dots every .25 along both edges of the field; a full circle has no edges to draw.
        for (float side : {turn - angle, turn + angle})
            for (float f = 0; f < reach + core && angle < 180; f += .25f)
                dot(paint, who.place() + Quat::about(Vec3::up(), side) * Vec3{0, 0, f}, colour);
    }
};

void switchMarks(const std::string&) {
    Object::find("Developer")->hide();
    // The widget is found by its name, so a second press removes what the first one made.
    if (auto marks = Object::find("FightMarks")) marks->destroy();
    else makeFrom("FightMarks")->surviveScenes();
}
void switchBackdrop(const std::string& name) {
    auto rig = findFirst<CameraManager>();
    Object::find("Developer")->hide();
    if (!rig) return;
    // Comes before the name is looked at, so a press with nothing typed just closes the open
    // backdrop.
    rig->closeScenes();
    if (!name.empty()) rig->SceneEffect(true, true, "Scene" + name);
}

Ref<Enemy> boss() {
    // Done first, so that the page goes away even when no boss is found.
    Object::find("Developer")->hide();
    auto level = LevelManger::Instance();
    if (level)
        for (auto& foe : level->LevelEnemys)
            if (foe && foe->isBoss()) return foe;
    return {};
}
void setBossLife(const std::string& percent) {
    // 25 typed at HP 8000 leaves 2000. Just the number changes here: no blow is dealt and no state
    // entered.
    if (auto he = boss()) he->roleInfo->CurHp = he->roleInfo->HP * float(readInt(percent, 100)) / 100;
}
void useBossSkill(const std::string& place) {
    auto he = boss();
    if (!he || !he->Target) return;
    // Typed places count from 1 and skills from 0: 3 is CurSkill 2. It is set before the state is
    // entered, so that the state begins with it.
    he->CurSkill = readInt(place, 1) - 1;
    he->enter(EnemySkill::Instance());
}
// The fight that runs ends at once.
Ref<LevelManger> runningFight() {
    Object::find("Developer")->hide();
    // Outside GameRun, and in a skill show, the Ref is empty, and Won and Lost then do nothing.
    const bool isOpen = GameManager::Instance()->gamestate == GameState::GameRun && !Play::now->isSkillShow();
    return isOpen ? LevelManger::Instance() : Ref<LevelManger>();
}
void TestSucc(const std::string&) {
    if (auto level = runningFight()) level->GameWin();
}
void TestFail(const std::string&) {
    if (!runningFight() || Play::now->isTutorial()) return;
    // Leaving GameRun makes runningFight come back empty, so a second press opens no second panel.
    GameManager::Instance()->gamestate = GameState::Fail;
    Levels::Instance()->OpenFailPanel();
}
void TestSuccRun(const std::string&) {
    Object::find("Developer")->hide();
    auto runner = findFirst<RunModelPlayer>();
    // A run that is already won or lost keeps its result.
    if (!runner || runner->isSuccess || runner->curStateType == RunModelPlayerStateType::Dead) return;
    runner->setSuccess();
    Levels::Instance()->OpenSuccessPanel(GameType::RunMode);
}
void switchFoes(const std::string&) {
    if (auto buttons = *MyJoystickManager::Instance; buttons && LevelManger::Instance()) buttons->ControEnemyAct();
}
void switchSounds(const std::string&) {
    auto game = GameManager::Instance();
    game->isTest = !game->isTest;
}
std::string onOff(bool on) { return on ? "开启" : "关闭"; }

const DeveloperPage page(
    "Fights",
    [](const std::string&) {
        // Worked out when the page asks for its text. With no level foes count as acting.
        auto level = LevelManger::Instance();
        return "Foes act: " + onOff(!level || level->EnemyAct) +
               "\nHeroes are heard while sound is off: " + onOff(GameManager::Instance()->isTest) +
               "\n\n"
               "Marks (on and off) show each fighter's state, how far his target is and from where he strikes,\n"
               "his body, and the field of his blow\n\n"
               "Backdrop opens the one whose name is typed, until the hero moves: Fire, Water, Night, Storm, Leaves,\n"
               "Ice, Gold, Machine, Rays\n\n"
               "Boss's life sets the typed percent of it, and a blow then begins his next phase; Boss's skill lets\n"
               "him use the one of the typed place, 1 to 5\n\n"
               "Won, Lost and Run won end the fight or the run that is on\n";
    },
    {{"Marks", switchMarks},
     {"Backdrop", switchBackdrop},
     {"Boss's life", setBossLife},
     {"Boss's skill", useBossSkill},
     {"Won", TestSucc},
     {"Lost", TestFail},
     {"Run won", TestSuccRun},
     {"Foes act", switchFoes},
     {"Sounds", switchSounds}});
}
