// Lets players of about the same strength meet in the arena, from the weakest to the strongest of those who are always
// there, and tells how it went: whether fights take a sensible time, and both sides use what they can.
#include <algorithm>
#include <cstdio>
#include <map>

#include "engine/base/lists.h"
#include "engine/base/options.h"
#include "engine/base/text.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/flow/game_manager.h"
#include "game/flow/levels.h"
#include "game/heroes/role_data_manager.h"
#include "game/pvp/multi_pvp_manager.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/pvp/pvp_manager.h"
#include "publisher/rivals.h"
#include "tests/players/play.h"

// Takes a number or the word all; without a readable number ten pairs meet.
static const Option duels(
    "duels", "N",
    "let so many pairs of players of the same strength meet in the arena; all: every hero, in mixed teams");
// One place if nothing is given. A negative number makes the opponent weaker.
static const Option handicap("stronger", "PLACES", "the opponent is so many places better");
static const Option honour("honour", "", "with all three at once, as in the honour battle");

namespace {
constexpr float kFrame = 1 / 30.f;

using Team = PVPDataManager::Rival;
// Puts a stored player into the form that readRival() takes, so the team is built by the game's
// own reader.
Team teamOf(const Rival& player) {
    Json data;
    data["2"] = player.lineUp;
    data["role_data"] = player.heroes;
    return *PVPDataManager::readRival(data, SAVE_KEY_ENUM::pvp1);
}

std::vector<std::pair<Team, Team>> pairs(int count) {
    std::vector<std::pair<Team, Team>> all;
    const int players = int(rivals().size()), ahead = handicap.integer(1);
    for (int i = 0; i < count; i++) {
        // Spreads the pairs evenly and keeps both places within the list, as long as the distance
        // is smaller than the number of players. With 100 players, ten pairs and one place ahead,
        // own places are 0, 9, 19 and so on to 89. At five places behind they begin at 5, so that
        // the opponent begins at 0.
        const int place = std::max(-ahead, 0) + i * (players - std::abs(ahead)) / count;
        all.emplace_back(teamOf(rivals()[size_t(place)]), teamOf(rivals()[size_t(place + ahead)]));
    }
    return all;
}

// Each three against the next ones
std::vector<std::pair<Team, Team>> everybody() {
    constexpr int kLevel = 50, kStars = 5;
    auto heroes = RoleDataManager::Instance();
    std::vector<Team> teams;
    Rows<HeroData> mixed = heroes->RoleList, next;
    std::ranges::shuffle(mixed, dice);
    for (auto& hero : mixed) {
        // All get the same level and stars, so that only the heroes and their mixture differ.
        next.push_back(heroes->CreateRole(hero->RoleID, kStars, kLevel));
        // Attributes are worked out with the whole three at hand, so the team waits until it is
        // full. One or two heroes left over at the end don't fight.
        if (next.size() < 3) continue;
        Team& team = teams.emplace_back();
        for (size_t i = 0; i < 3; i++) team[i] = {next[i], DataManager::getRivalAttribute(*next[i], next), {}};
        next.clear();
    }
    std::vector<std::pair<Team, Team>> all;
    // The teams form a ring, the last meeting the first. Thus each one fights twice, once on
    // either side: 30 heroes make ten teams and ten duels.
    for (size_t i = 0; i < teams.size(); i++) all.emplace_back(teams[i], teams[(i + 1) % teams.size()]);
    return all;
}

// The times count only frames in which the battle was running; loading and pauses are left out.
struct Duel {
    bool isWon = false;
    float seconds = 0, own = 0, his = 0, longestRest = 0, farthest = 0;  // own and his: life left, of three
    std::map<EnemyStateType, float> spent;                               // by the opponent
    int casts = 0, flights = 0;
};

// Adds up the shares of life, the dead counting as zero: one unhurt, one at half and one dead give
// 1.5.
template <class Fighters>
float lifeOf(const Fighters& fighters) {
    float sum = 0;
    for (auto& one : fighters) sum += one->isDead ? 0 : std::clamp(one->roleInfo->CurHp / one->roleInfo->HP, 0.f, 1.f);
    return sum;
}

Duel fight(PlayedGame& play, const Team& own, const Team& other) {
    MultiPVPManager::MutliPvPHp->clear();  // nobody is hurt yet
    Levels::Instance()->enter({.kind = honour ? FROMTYPE::竞技场3v3 : FROMTYPE::竞技场1v1,
                               .team = {own[0].roleData, own[1].roleData, own[2].roleData},
                               .opponent = Shared(Opponent{other})},
                              honour ? "MultiPVP" : "PVP");
    Duel duel;
    float rest = 0;
    EnemyStateType before{};
    bool fled = false;
    // Gives up after 400 seconds of play, waiting included. Such a duel keeps isWon false and is
    // printed as lost.
    for (int frame = 0; frame < 12000; frame++) {
        play.frames(1, kFrame);
        const GameState state = GameManager::Instance()->gamestate;
        // The end is looked for before the fighters are touched, and frames in which either side
        // isn't there yet are passed over.
        duel.isWon = state == GameState::Win;
        if (duel.isWon || state == GameState::Fail) break;
        auto fighters = *PlayerManager::Instance;
        auto rival = *PvPManager::PvpRole;
        if (!fighters || !rival || state != GameState::GameRun) continue;
        if (!PlayerManager::isAutomod) fighters->ChangeAutoMod(true);
        duel.seconds += kFrame;
        duel.spent[rival->state] += kFrame;
        // Counts the step into the state, not the frames spent in it, so a cast lasting twenty
        // frames is one cast.
        duel.casts += rival->state == EnemyStateType::Skill && before != EnemyStateType::Skill;
        duel.flights += rival->escaptime > 0 && !fled;
        // Must come after the count above, which needs the value of the frame before to see where
        // a flight begins.
        fled = rival->escaptime > 0;
        before = rival->state;
        rest = rival->state == EnemyStateType::Idle ? rest + kFrame : 0;
        duel.longestRest = std::max(duel.longestRest, rest);
        duel.farthest = std::max(duel.farthest, rival->place().flat().length());
        // Taken in each running frame, so what remains at the end is the life just before the
        // decision.
        duel.own = lifeOf(fighters->roleList);
        duel.his = lifeOf(PvPManager::Instance->roleList);
    }
    Levels::Instance()->ExitLevel(true);
    // Waits until he is back in town, for a minute of play at most, so that the next duel starts
    // from there.
    for (int i = 0; i < 60 && !PlayedGame::isInHub(); i++) play.frames(10, .1f);
    return duel;
}
}

int playDuels() {
    using enum EnemyStateType;
    PlayedGame play;
    if (!play.beginInTown()) return 1;
    std::puts(
        "level       s  own  his   casts flights | his %  idle  run walk strike cast hurt bound | longest rest, "
        "farthest out");
    // At least one pair, since pairs() divides by the count.
    for (auto& [own, other] : duels.text() == "all" ? everybody() : pairs(std::max(1, duels.integer(10)))) {
        const Duel duel = fight(play, own, other);
        auto share = [&](std::initializer_list<EnemyStateType> states) {
            float sum = 0;
            for (auto& [state, seconds] : duel.spent)
                if (std::ranges::count(states, state)) sum += seconds;
            // Percent of the running time: 6 idle seconds of 60 give 10. The lower bound of one
            // second avoids dividing by zero if the battle never ran.
            return sum / std::max(duel.seconds, 1.f) * 100;
        };
        std::printf(
            "%5d  %s %3.0f %4.1f %4.1f  %5d %6d |       %5.0f %4.0f %4.0f %6.0f %4.0f %4.0f %5.0f | %4.1f %5.1f  ",
            other[0].roleData->Level, duel.isWon ? "won " : "lost", duel.seconds, duel.own, duel.his, duel.casts,
            duel.flights, share({Idle}), share({Run}), share({Walk}), share({NormalAttack}), share({Skill}),
            share({Hurt}), share({Dizzy, Frozen}), duel.longestRest, duel.farthest);
        for (auto& hero : own) std::printf("%s ", hero.roleData->RoleName.c_str());
        std::printf("-");
        for (auto& hero : other) std::printf(" %s", hero.roleData->RoleName.c_str());
        std::puts("");
    }
    return 0;
}
