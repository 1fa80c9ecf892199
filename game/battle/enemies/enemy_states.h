#pragma once
// What a foe can be doing. Blows and skills have sources of their own, in ../skills.
#include "game/battle/enemies/enemy.h"

#define ENEMY_STATE(Name, ...)                     \
    class Name : public SharedState<Name, Enemy> { \
    public:                                        \
        void Enter(Enemy& enemy) override;         \
        void Execute(Enemy& enemy) override;       \
        __VA_ARGS__                                \
    };

ENEMY_STATE(EnemyIdleState)  // here he decides
ENEMY_STATE(EnemyRunState)
ENEMY_STATE(EnemyWalkState)
ENEMY_STATE(EnemyPatrol, void StateExitSth(Enemy& enemy) override;)
ENEMY_STATE(EnemyShow)
ENEMY_STATE(EnemyDizzy)
ENEMY_STATE(EnemyFrozen)
ENEMY_STATE(EnemyHurt)
ENEMY_STATE(EnemyDead)
ENEMY_STATE(TreeSleep)
ENEMY_STATE(EnemyNormalAttck, void Exit(Enemy& enemy) override;)
ENEMY_STATE(EnemySkill)
ENEMY_STATE(BossStandSkillState, std::vector<ObjectRef> effects; void Exit(Enemy& enemy) override;
            void StateExitSth(Enemy& enemy) override;)

// Stands where it grows, sleeps until a hero comes near, and strikes whoever is in reach.
class TreeMonster : public Enemy {
public:
    void onStarted() override;
    void onFrame() override;
    DESCRIBED
};
