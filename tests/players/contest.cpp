// Lets every hero fight alone in some stages, each time with the level, the stars and the gear that players have by
// then, and tells who is weak and who is strong, and why: tools/campaign tunes the foes, this the heroes.
#include <algorithm>
#include <cstdio>
#include <map>

#include "engine/base/log.h"
#include "engine/base/options.h"
#include "engine/base/text.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/flow/game_manager.h"
#include "game/flow/levels.h"
#include "game/heroes/role_data_manager.h"
#include "game/stages/dialogue_system.h"
#include "game/stages/map_data.h"
#include "game/stages/map_data_manager.h"
#include "tests/players/play.h"
#include "tests/usual_gear.h"

static const Option contest("contest", "STAGES", "let every hero fight alone in each of them, like 10,20,30");

namespace {
// A fight whose seconds stay 0 never got under way, and playContest takes that as the sign to try
// again. Life lost and left are shares of his full life, so 1 is all of it, and lost can pass 1
// when he heals in between.
struct Fight {
    bool isWon = false;
    float dealt = 0, lost = 0;  // the foes' life, and how many of his own
    float seconds = 0, left = 0;
    // The floor of .1 keeps an untouched hero from a division by zero: 500 dealt with nothing lost
    // counts as 5000, the same as with a tenth of his life lost.
    float worth() const { return dealt / std::max(lost, .1f); }
};

struct Fighter {
    std::string name;
    std::vector<Fight> fights;
    std::map<PlayerStateType, float> spent;  // seconds
    float worth = 0, hard = 0, soft = 0;     // in percent of what heroes do and suffer on the average
    int won = 0;

    // States that are not asked for still count in the whole: with 30 seconds of Idle and 10 of
    // Attack, Attack alone gives 25.
    float share(std::initializer_list<PlayerStateType> states) const {
        float sum = 0, all = 0;
        for (auto [state, seconds] : spent) {
            all += seconds;
            if (std::ranges::count(states, state)) sum += seconds;
        }
        return sum / all * 100;
    }
};

// Remembers the life each foe had when last seen and adds up only the drops. A foe going from 100
// to 70, healed to 90 and beaten down to 60 brings 30, 0 and 30.
class Toll {
public:
    float take() {  // what the foes have lost since the last time
        float sum = 0;
        // A foe that died or vanished between two looks still owes the life he had at the last
        // one.
        for (auto& [foe, life] : left)
            if (!foe || foe->isDead || !foe->object()->active()) sum += std::exchange(life, 0.f);
        for (auto& foe : LevelManger::Instance()->LevelEnemys) {
            const float now = std::max(0.f, foe->roleInfo->CurHp);
            auto known = std::ranges::find(left, foe, &std::pair<Ref<Enemy>, float>::first);
            // A foe seen for the first time adds nothing; his life now is what later drops are
            // measured from.
            if (known == left.end()) left.emplace_back(foe, now);
            else sum += std::max(0.f, std::exchange(known->second, now) - now);
        }
        return sum;
    }

private:
    std::vector<std::pair<Ref<Enemy>, float>> left;
};

Fight fightAlone(PlayedGame& play, const HeroData& hero, int stage, std::map<PlayerStateType, float>& spent) {
    const int level = readInt(MapDataManager::getMapData(stage)->MapLevel, 1);
    // One more star for every twelve levels: level 30 gives 1 + 2 = 3, and the clamp holds it at
    // the top quality.
    const int stars = std::clamp(1 + level / 12, 1, HeroData::kTopQuality);
    Levels::Instance()->EnterChallengeTowerLevel(
        stage, {RoleDataManager::Instance()->CreateRole(hero.RoleID, stars, level)}, GameType::Normal);
    Fight fight;
    bool isDressed = false;
    Toll toll;
    // 9000 frames of 1/30 second are five minutes, loading and dialogues included. A fight still
    // open by then counts as not won.
    for (int frame = 0; frame < 9000; frame++) {
        play.frames(1, 1 / 30.f);
        if (DialogueSystem::isPlayingDialogue) DialogueSystem::Instance->BtnOfNextDialoge();
        const GameState state = GameManager::Instance()->gamestate;
        auto fighters = PlayerManager::Instance.get();
        if (!fighters || fighters->roleList.empty()) continue;
        Player& fighter = *fighters->roleList[0];
        // Measured before the state is looked at, so that the blow that ends the fight still
        // counts. Nothing is measured until he wears his gear.
        if (isDressed) {
            const float left = std::max(0.f, fighter.roleInfo->CurHp / fighter.roleInfo->HP);
            fight.dealt += toll.take();
            // Falling from .8 to .6 adds .2. Healing adds nothing, but the next loss is taken from
            // the higher share.
            fight.lost += std::max(0.f, std::exchange(fight.left, left) - left);
        }
        fight.isWon = state == GameState::Win;
        if (fight.isWon || state == GameState::Fail) break;
        if (state != GameState::GameRun) continue;
        if (!std::exchange(isDressed, true)) {
            dress(fighter, level);
            fight.left = 1;
        }
        if (!PlayerManager::isAutomod) fighters->ChangeAutoMod(true);
        // Runs only in GameRun, so waiting and dialogue outside it don't water down the figures
        // per second.
        fight.seconds += 1 / 30.f;
        spent[fighter.stateType] += 1 / 30.f;
    }
    Levels::Instance()->ExitLevel(true);
    for (int i = 0; i < 60 && !PlayedGame::isInHub(); i++) play.frames(10, .1f);
    return fight;
}

// 100 is the average of all heroes, in each fight and over all.
void compare(std::vector<Fighter>& all) {
    // Divides each hero's value by the sum of all and spreads 100 over the fights. With two
    // heroes, two stages and values of 300 and 100, the first gets 300 / 400 * 2 / 2 * 100 = 75
    // from this stage, the other 25.
    auto add = [&](size_t fight, float Fighter::*sum, auto value) {
        float whole = 0;
        for (auto& one : all) whole += value(one.fights[fight]);
        for (auto& one : all)
            one.*sum += value(one.fights[fight]) / whole * float(all.size()) / float(one.fights.size()) * 100;
    };
    // Needs every hero to have fought the same stages in the same order. playContest sees to it by
    // giving up as soon as one of them can't begin.
    for (size_t fight = 0; fight < all[0].fights.size(); fight++) {
        add(fight, &Fighter::worth, [](auto& f) { return f.worth(); });
        add(fight, &Fighter::hard, [](auto& f) { return f.dealt / f.seconds; });
        add(fight, &Fighter::soft, [](auto& f) { return f.lost / f.seconds; });
    }
}
}

int playContest() {
    using enum PlayerStateType;
    PlayedGame play;
    if (!play.beginInTown()) return 1;
    std::vector<Fighter> all;
    for (auto& hero : Rows<HeroData>(RoleDataManager::Instance()->RoleList)) {
        Fighter& one = all.emplace_back();
        one.name = hero->RoleName;
        for (auto& stage : split(contest.text(), ",")) {
            constexpr int kTries = 3;  // a contest beside this one may have logged in as him
            Fight fight;
            for (int tries = 0; fight.seconds == 0; tries++) {
                // The first try goes straight in, each later one only after getReady succeeds.
                // After three without a second of fighting the whole contest ends with 1.
                if (tries == kTries || (tries && !play.getReady()))
                    return std::printf("%s can't begin to fight in stage %s\n", one.name.c_str(), stage.c_str()), 1;
                fight = fightAlone(play, *hero, readInt(stage, 20), one.spent);
            }
            one.fights.push_back(fight);
            one.won += fight.isWon;
        }
    }
    compare(all);
    std::ranges::stable_sort(all, std::greater(), &Fighter::worth);
    std::puts("worth  strikes suffers  % running striking casting bound  won, with % of life left");
    for (auto& one : all) {
        std::printf("%5.0f  %7.0f %7.0f  %9.0f %8.0f %7.0f %5.0f %4d ", one.worth, one.hard, one.soft,
                    one.share({Idle, Run}), one.share({Attack}), one.share({Skill}), one.share({Hurt, Dizzy, Frozen}),
                    one.won);
        // A won fight shows the life left, such as 45 for .45, a fight not won only a dash.
        for (auto& fight : one.fights) std::printf("%5s", fight.isWon ? textOf(int(fight.left * 100)).c_str() : "-");
        std::printf("  %s\n", one.name.c_str());
    }
    return 0;
}
