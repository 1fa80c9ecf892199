#pragma once
// The rules of ties: what their steps cost, and what a hero gains. The parts open one after the other; `part` counts
// from 0 here, and from 1 in the tables.
//     int next = TiesDataManager::opened(hero);  // the part that can be opened now
#include <array>

#include "engine/core/shared.h"
#include "game/core/fight_attribute.h"
#include "game/heroes/ties_data.h"

struct HeroData;

class TiesDataManager {
public:
    static constexpr int kLastLevel = 10;

    // None where the tables have nothing.
    static Shared<TiesInfo> GetTiesInfo(int roleId);                                     // the hero's own id
    static std::array<Shared<TiesCondition>, 3> GetTiesCondition(const HeroData& hero);  // of the next steps
    static Shared<TiesCondition> GetTiesConditionByLevel(int part, int level);
    static std::array<Shared<TiesPlues>, 3> GetTiesPlues(const HeroData& hero);
    static Shared<TiesPlues> GetTiesPluesByLevel(int part, int level);

    static int opened(const HeroData& hero);                    // how many parts
    static bool isFriendReady(const HeroData& hero, int part);  // he has the stars that the part's next step asks for
    static std::string conditionOf(const HeroData& hero, int part);  // "拥有3星青禾"
    // Whoever calls has been paid.
    static void OpenHeroTies(HeroData& hero, int part);
    static void UpgradeHeroTies(HeroData& hero, int part);

    static FightAttribute GetFightAttribute(const HeroData& hero);  // what the player's own hero inherits
    // What a hero inherits of those whom he has ties with; `strengthOf` knows them by their own ids, if they are there.
    static FightAttribute inherited(const HeroData& hero,
                                    const std::function<std::optional<FightAttribute>(int hero)>& strengthOf);
};
