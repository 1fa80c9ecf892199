// The developers' page on the trial tower: climbs without fighting, and begins the week anew.
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/developer_page.h"
#include "game/heroes/fight_team.h"
#include "game/modes/trial_tower.h"
#include "game/modes/trial_tower_pages.h"

static std::string describeClimb(const std::string&) {
    if (!DataManager::LoadOver) return "";
    auto tower = SparkDataManager::Instance();
    return fillIn("Layer {0}, place {1}, level {2}. Maps that have given their first gift: {3}\n",
                  tower->CurrentLayer(), tower->CurrentLevelPoint(), tower->CurrentLevelId(),
                  SparkDataManager::FirstGiftMapList().size());
}

static void climb(const std::string&) { SparkLevelPanel::BtnOfTestAutoPass(); }

static const DeveloperPage climbPage("Trial tower", describeClimb,
                                     {{"Win with the team",
                                       [](const std::string&) {
                                           auto tower = SparkDataManager::Instance();
                                           tower->UpToUseList(FightTeam::Instance()->ToPlayRole);
                                           tower->SetPassLevel(tower->CurrentLevelId());
                                       }},
                                      {"Win without heroes", climb},
                                      {"New week",
                                       [](const std::string&) { SparkDataManager::Instance()->ClearData(); }}});
