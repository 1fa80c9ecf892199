// The developers' page on the trial tower: climbs without fighting, and begins the week anew. It also opens the plasma
// towers, and hangs other posters on the prison's wall.
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/developer_page.h"
#include "game/heroes/fight_team.h"
#include "game/modes/plasma_tower_pages.h"
#include "game/modes/trial_tower.h"
#include "game/modes/trial_tower_pages.h"
#include "game/modes/universe_prison.h"

// Asking for the place may need the first row of the tables, hence the empty text until they are
// loaded. At the top it reads layer 8, place 6, level 0.
static std::string describeClimb(const std::string&) {
    if (!DataManager::LoadOver) return "";
    auto tower = SparkDataManager::Instance();
    return fillIn("Layer {0}, place {1}, level {2}. Maps that have given their first gift: {3}\n",
                  tower->CurrentLayer(), tower->CurrentLevelPoint(), tower->CurrentLevelId(),
                  SparkDataManager::FirstGiftMapList().size());
}

// Goes through the panel's own function, so that an open level page is drawn again. No hero loses
// a fight.
static void climb(const std::string&) { SparkLevelPanel::BtnOfTestAutoPass(); }
static void openTowers(const std::string&) { WPlasmaTowerManager::OpenAllTower(); }
// Draws and saves new posters even when the prison's wall isn't on the screen.
static void changePosters(const std::string&) { WPrisonManager::ChangeMission(); }

static const DeveloperPage climbPage("Trial tower", describeClimb,
                                     {{"Win with the team",
                                       [](const std::string&) {
                                           // Takes the same two steps as a real victory, but gives
                                           // no goods and notes no first gift. The level passed on
                                           // is the player's own, so isNext needn't be asked.
                                           auto tower = SparkDataManager::Instance();
                                           tower->UpToUseList(FightTeam::Instance()->ToPlayRole);
                                           tower->SetPassLevel(tower->CurrentLevelId());
                                       }},
                                      {"Win without heroes", climb},
                                      {"All plasma towers", openTowers},
                                      {"Other posters", changePosters},
                                      {"New week",
                                       [](const std::string&) { SparkDataManager::Instance()->ClearData(); }}});
