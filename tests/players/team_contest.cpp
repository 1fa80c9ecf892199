// Lets all heroes fight in a stage, three at a time, and tells how many teams have won: for who sets the level of a
// boss that whole teams meet.
#include <algorithm>
#include <cstdio>

#include "engine/base/lists.h"
#include "engine/base/log.h"
#include "engine/base/options.h"
#include "engine/base/text.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/flow/game_manager.h"
#include "game/flow/levels.h"
#include "game/heroes/role_data_manager.h"
#include "game/stages/dialogue_system.h"
#include "game/stages/map_data.h"
#include "game/stages/map_data_manager.h"
#include "tests/players/play.h"
#include "tests/usual_gear.h"

static const Option contest("team-contest", "STAGE", "let all heroes fight there, three at a time");

namespace {
struct Result {
    std::string name;
    bool isWon = false;
    float seconds = 0, health = 0;
};

// Enters the stage and runs it frame by frame until the game says won or lost. 9000 frames of 1/30
// s are 300 seconds of game time; a team that is still fighting then keeps isWon false and so
// counts as lost.
Result fight(PlayedGame& play, const Rows<HeroData>& team, int stage) {
    Levels::Instance()->EnterChallengeTowerLevel(stage, team, GameType::Normal);
    Result result{join(mapped(team, [](auto& hero) { return hero->RoleName; }), " ")};
    bool isDressed = false;
    for (int frame = 0; frame < 9000; frame++) {
        play.frames(1, 1 / 30.f);
        if (DialogueSystem::isPlayingDialogue) DialogueSystem::Instance->BtnOfNextDialoge();
        const GameState state = GameManager::Instance()->gamestate;
        auto fighters = PlayerManager::Instance.get();
        if (state == GameState::Win || state == GameState::Fail) {
            result.isWon = state == GameState::Win;
            break;
        }
        if (!fighters || state != GameState::GameRun || fighters->roleList.empty()) continue;
        // Nobody can be dressed before the stage runs with fighters in it. exchange gives the old
        // value, so this happens in the first such frame and not again.
        if (!std::exchange(isDressed, true))
            for (auto& fighter : fighters->roleList) dress(*fighter, team[0]->Level);
        if (!PlayerManager::isAutomod) fighters->ChangeAutoMod(true);
        result.seconds += 1 / 30.f;
        // Worked out anew in each running frame, so the last one is what stays. Dividing by the
        // team's size, not by that of roleList, lets a hero who has left the list count as zero:
        // two of three at half health give 33%.
        result.health = 0;
        for (auto& fighter : fighters->roleList)
            result.health += std::max(0.f, fighter->roleInfo->CurHp / fighter->roleInfo->HP) / float(team.size());
    }
    Levels::Instance()->ExitLevel(true);
    for (int i = 0; i < 60 && !PlayedGame::isInHub(); i++) play.frames(10, .1f);
    return result;
}
}

int playTeamContest() {
    PlayedGame play;
    if (!play.beginInTown()) return 1;
    const int stage = contest.integer(1201);
    auto map = MapDataManager::getMapData(stage);
    // Stars follow from the map's level: 30 gives 1 + 30 / 12 = 3.
    const int level = readInt(map->MapLevel, 1), stars = std::clamp(1 + level / 12, 1, HeroData::kTopQuality);
    std::vector<Result> results;
    Rows<HeroData> team;
    for (auto& hero : Rows<HeroData>(RoleDataManager::Instance()->RoleList)) {
        team.push_back(RoleDataManager::Instance()->CreateRole(hero->RoleID, stars, level));
        if (int(team.size()) < 3) continue;
        results.push_back(fight(play, std::exchange(team, {}), stage));
    }
    // Winners come first, as -true is -1. After that full health is worth 60 seconds: 90 s unhurt
    // count as 30 and beat 40 s with a tenth left, which count as 34.
    std::ranges::stable_sort(results, {}, [](auto& r) { return std::pair(-r.isWon, r.seconds - 60 * r.health); });
    for (auto& r : results)
        std::printf("%s %4.0f s  health %3.0f%%  %s\n", r.isWon ? "won " : "lost", r.seconds, r.health * 100,
                    r.name.c_str());
    return 0;
}
