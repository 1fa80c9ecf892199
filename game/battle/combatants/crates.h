#pragma once
// What breaks in a fight, and what falls out of it.
#include "game/battle/combatants/role_base.h"

class Player;

// Summoned by a boss: flies to his side and strengthens it, unless the heroes break it first.
class Nonliving : public RoleBase {
public:
    Ref<class WorldLine> Trail;
    int BuffID = 0, BuffTarget = 0;  // what it brings, and its strength
    float Bufflife = 0, damage = 0;
    void ReceiveAttack(float damage);
    void takeBlow(const AttackParam& hit, Ref<RoleBase>, const std::string&,
                  const std::optional<ConditionData>&) override {
        ReceiveAttack(hit.damage);
    }

    void onEnabled() override;
    void onFrame() override;
    void onDisabled() override;
    DESCRIBED

protected:
    void die() override;
};

// Stands about in the scenes. The table SceneBox says what is in it.
class Crate : public RoleBase {
public:
    int cout = 2;   // hits that it still takes
    int boxId = 0;  // its number in the scene; 0: coins
    int dropId = 0, radio = 0;
    ObjectRef gloweffect;
    std::string deadEffect = "Yan";
    void ReceiveAttack(float damage);
    void takeBlow(const AttackParam&, Ref<RoleBase>, const std::string&, const std::optional<ConditionData>&) override {
        ReceiveAttack(1);
    }

    void onStarted() override;
    DESCRIBED

protected:
    void die() override;
};

ENUM(DropItemType, Adhp, Coin, Box)

// Jumps out, comes to rest, and flies to the hero who comes near.
class Item : public Component {
public:
    DropItemType type = DropItemType::Coin;
    int dropid = 0;
    float Gravity = 250, dumpY = .5f, dumZ = 12, absorbRadius = 14, speed = 34;
    bool falldown = true, abSorb = false;
    float curSpeedY = 0, curSpeedZ = 0;

    void come();  // from wherever it lies. It is the player's at once

    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    void fall();
    void take(Player& hero);
    bool isTaken = false;
};

void dropCoins(Vec3 at, int count);
void dropBox(Vec3 at, int goods);
// A hero's blow at whatever breaks around him. Summoned things can feel another one than crates.
void strikeThings(Player& hero, float damage, float reach, float angle);
void strikeThings(Player& hero, float damage, float reach, float angle, float damageOfThings, float reachOfThings,
                  float angleOfThings);
