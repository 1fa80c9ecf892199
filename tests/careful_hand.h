#pragma once
// A player who fights by hand: he strikes, casts what is ready, and steps out of what he has seen for a quarter of a
// second, be it a sign on the ground or a shot that flies at him.
#include <map>

#include "engine/core/component.h"
#include "engine/world/collider.h"
#include "engine/world/strokes.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/skills/archer_bullet.h"

class CarefulHand {
public:
    bool strikes = true;
    // In each frame of a running fight. What follows him he doesn't run away from.
    void play() {
        Player& hero = *PlayerManager::curPlayer.get();
        if (PlayerManager::isAutomod) PlayerManager::Instance->ChangeAutoMod(false);
        look();
        if (const Vec3 way = wayOut(hero); way != Vec3{}) {
            hero.SetMove({way.x, way.z});
            steers = true;
            return;
        }
        if (std::exchange(steers, false)) hero.endSteering();
        constexpr double kAgain = .2;
        if (!strikes || Clock::now() - struck < kAgain) return;
        struck = Clock::now();
        if (hero.hasTarget() && hero.stateType != PlayerStateType::Skill)
            for (int id : std::vector(hero.curSkills))
                if (int slot = hero.findSkill(id); slot >= 0 && hero.roleInfo->skills[size_t(slot)].isReady()) {
                    hero.SetSkill(id, false);
                    break;
                }
        hero.SetAttack();
    }

private:
    void look() {
        constexpr double kReacts = .25;
        std::map<const Component*, double> now;
        dangers.clear();
        auto see = [&](const Component& what, std::function<float(Vec3)> depth) {
            const auto known = since.find(&what);
            const double first = known == since.end() ? Clock::now() : known->second;
            now[&what] = first;
            if (Clock::now() - first >= kReacts) dangers.push_back(std::move(depth));
        };
        forEach<Warning>([&](Warning& sign) {
            if (sign.object()->active() && !sign.follows) see(sign, [&sign](Vec3 at) { return sign.depth(at); });
        });
        forEach<ArcherBullet>([&](ArcherBullet& shot) {
            if (!shot.object()->active() || shot.bulletType != BulletType::EnemyBullet || shot.speed <= 0) return;
            see(shot, [&shot](Vec3 at) {
                constexpr float kWide = 1.4f, kSeconds = .7f;
                const Vec3 out = (at - shot.object()->worldPosition()).flat(), way = shot.object()->forward().flat();
                const float along = dot(out, way);
                return std::min({along, shot.speed * kSeconds - along, kWide - (out - way * along).length()});
            });
        });
        since = std::move(now);
    }
    bool isHurt(Vec3 at, float margin) const {
        return std::any_of(dangers.begin(), dangers.end(), [&](auto& depth) { return depth(at) > -margin; });
    }
    // The shortest way on which neither a wall nor a foe stands. Zero: he is safe, or there is none.
    Vec3 wayOut(const Player& hero) const {
        constexpr float kNear = .5f, kSafe = .7f, kFarthest = 20;
        constexpr int kWays = 16;
        if (!isHurt(hero.place(), kNear)) return {};
        float least = kFarthest;
        Vec3 best;
        for (int i = 0; i < kWays; i++) {
            const Vec3 way = Quat::about(Vec3::up(), float(i) * 360 / kWays) * Vec3::forward();
            float far = 1;
            while (far < least && isHurt(hero.place() + way * far, kSafe)) far++;
            const auto blocks = onLayer(kWallLayer) | onLayer(kEnemyLayer);
            if (far >= least || physics().ray(hero.place() + Vec3::up(), way, far + 1, blocks)) continue;
            least = far;
            best = way;
        }
        return best;
    }
    std::vector<std::function<float(Vec3)>> dangers;  // how deep inside each a place is
    std::map<const Component*, double> since;         // when he saw it first
    bool steers = false;
    double struck = 0;
};
