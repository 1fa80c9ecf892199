// Lets every hero fight alone in a stage, each with the level, the stars and the gear that players have by then, and
// tells who is weak and who is strong: tools/campaign tunes the foes, this the heroes.
#include <algorithm>
#include <cstdio>

#include "engine/base/log.h"
#include "engine/base/options.h"
#include "engine/base/text.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/flow/game_manager.h"
#include "game/flow/levels.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/stages/dialogue_system.h"
#include "game/stages/map_data.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/ui_manager.h"
#include "tests/players/play.h"

static const Option contest("contest", "STAGE", "let every hero fight there alone");

namespace {
struct Result {
    std::string name;
    bool isWon = false;
    float seconds = 0, health = 0;
};

void dress(Player& hero, int level) {
    RoleInfo& r = *hero.roleInfo;
    const float gear = 1 + float(level - 1) / 59;
    r.HP *= gear, r.CurHp = r.HP, r.attckNum *= gear;
    r.invalidPhysics = int(float(r.invalidPhysics) * gear), r.invalidMagic = int(float(r.invalidMagic) * gear);
    hero.setDamages();
}

Result fightAlone(Play& play, const HeroData& hero, int stage, int level, int stars) {
    auto heroes = RoleDataManager::Instance();
    Levels::Instance()->EnterChallengeTowerLevel(stage, {heroes->CreateRole(hero.RoleID, stars, level)},
                                                 GameType::Normal);
    Result result{hero.RoleName};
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
        Player& fighter = *fighters->roleList[0];
        if (!std::exchange(isDressed, true)) dress(fighter, level);
        if (!PlayerManager::isAutomod) fighters->ChangeAutoMod(true);
        result.seconds += 1 / 30.f;
        result.health = std::max(0.f, fighter.roleInfo->CurHp / fighter.roleInfo->HP);
    }
    Levels::Instance()->ExitLevel(true);
    for (int i = 0; i < 60 && !Play::isInHub(); i++) play.frames(10, .1f);
    return result;
}
}

int playContest() {
    Play play;
    TutorialStepAnaly::noTutorial = true;
    play.begin();
    if (!play.getReady()) return std::puts("nobody came to the hub"), 1;
    const int stage = contest.integer(20);
    auto map = MapDataManager::getMapData(stage);
    const int level = readInt(map->MapLevel, 1), stars = std::clamp(1 + level / 12, 1, HeroData::kTopQuality);
    std::vector<Result> results;
    for (auto& hero : Rows<HeroData>(RoleDataManager::Instance()->RoleList))
        results.push_back(fightAlone(play, *hero, stage, level, stars));
    std::ranges::stable_sort(results, {}, [](auto& r) { return std::pair(-r.isWon, r.seconds - 60 * r.health); });
    for (auto& r : results)
        std::printf("%s %4.0f s  health %3.0f%%  %s\n", r.isWon ? "won " : "lost", r.seconds, r.health * 100,
                    r.name.c_str());
    return 0;
}
