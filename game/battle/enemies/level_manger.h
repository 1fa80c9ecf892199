#pragma once
// Leads through the fight of a scene: knows who is left, opens one area after the other, and says when it is won.
#include "engine/core/component.h"
#include "game/battle/enemies/boss_ai.h"

class Animator;
class AreaManager;
class Crate;
class Enemy;
class Nonliving;
class RoleBase;

// What wins in a scene. Who fights there, and for what, tells the fight (game/flow/play.h).
ENUM(LevelType, KillAllEnemy,
     KillBoss,     // the last boss's fall is enough
     JumpToScene,  // another scene follows
     TestMod, PVP, Guide, LimitTime, MultiPvP)

struct BossDrop {
    int id = 0, weight = 0;
    DESCRIBED
};

class LevelManger : public Component {
public:
    static Ref<LevelManger> Instance();
    LevelType levelType = LevelType::KillAllEnemy;
    static float force();  // the part of all wounds and remedies that counts against other players
    float limitTime = 0, templimit = 0;

    // ---- The way through the scene
    std::vector<Ref<AreaManager>> areas;
    int curAreaIndex = 0;
    Ref<AreaManager> curArea;
    bool CtEnd = false;     // the last one is cleared
    std::string jumpScene;  // the stage's next one, or ""
    void NextArea();

    // ---- Who is there. Dead ones aren't.
    std::vector<Ref<Enemy>> LevelEnemys;
    std::vector<Ref<Nonliving>> Nonlivings;
    std::vector<Ref<Crate>> boxs;
    bool EnemyAct = true;  // else they only stand there
    void AddEnemyInList(Ref<Enemy> enemy);
    void RemoveEnemy(Ref<Enemy> enemy);

    // ---- Bosses
    int bossCout = 0;  // still to be beaten
    Ref<Enemy> curboss;
    ObjectRef bossCamera;
    std::vector<BossDrop> bossDrops;
    int getLevelDrop() const;
    bool filmsBosses() const;
    bool isFilming() const { return bossCamera && bossCamera->active(); }
    void showBoss(ObjectRef boss, int id);
    bool isSpeciaBoss = false;  // the boss of this scene follows a script
    LevelBossAI BossAI;
    bool hasScript(const RoleBase& role) const;
    void filmChange(const Enemy& boss);

    // ---- The end
    bool isOpen = false, showCamera = false;  // the result is on the screen; the slow motion is over
    void GameWin();                           // the last blow: what it brings is the player's
    ObjectRef winCamera, SceneCenter, RoleFront, RoleLeft, RoleRight, OverHeads;
    Ref<Animator> cameraAnima;

    void onCreated() override;
    void onFrame() override;
    DESCRIBED

private:
    float endtime = 0, gathering = 0;
    void findNextScene();
    void watchTheEnd();
    void findScript();
    void endBossShow();
    bool countDown();
    bool gather();
    Routine winTimeScle();
};
