// The steps of the hero journey. They count on their own: what was done before a step was current doesn't help it.
#include "game/core/save_datas.h"
#include "game/heroes/role_data_manager.h"
#include "game/tasks/achievement_data_manager.h"

// Steps whose reward was taken drop out, so taking a reward is what moves the journey on. The
// order is that of the achievement list.
Rows<Achievement> AchievementDataManager::getHeroJourneyList() {
    return filtered(getAchievementList(),
                    [](auto& ach) { return ach->MissionTag == Achievement::kJourney && !ach->isAwardGet; });
}
// Null when no step is left; callers must check.
Shared<Achievement> AchievementDataManager::getCurrentHeroJourney() {
    auto steps = getHeroJourneyList();
    return steps.empty() ? nullptr : steps.front();
}

// A selectRoleId of 0 means that nobody was chosen yet, and gives null.
Shared<HeroData> AchievementDataManager::journeyHero() const {
    return selectRoleId ? RoleDataManager::Instance()->FindRoleInRolelistForTies(selectRoleId) : nullptr;
}

// Marks the current step as reached, but doesn't save.
void AchievementDataManager::CheckHeroJourney() {
    auto step = getCurrentHeroJourney();
    if (!step) return;
    auto isDone = [&] {
        auto hero = journeyHero();
        switch (step->MissionType) {
            // Cases 1, 3 and 4 share one counter in the step's own row. With a RuneAmount of 5,
            // the fifth FinishIntensify(3) lets the next check succeed. Case 2 looks at the hero's
            // present quality and level instead, however he came by them.
            case 1: return step->intensifyTimes >= step->EquipmentLevelUpTimes;
            case 2:
                return step->RoleID == -1 && hero && hero->Quality >= step->RoleQuality &&
                       hero->Level >= step->RoleLevel;
            case 3: return step->RuneQuality == -1 && step->intensifyTimes >= step->RuneAmount;
            case 4: return step->CardQuality == -1 && step->intensifyTimes >= step->CardAmount;
            case 6: return step->passedTimes >= step->LevelPassedTimes;
            case 8: return step->Teach != 0 && step->isTeachFinish;
            default: return false;
        }
    };
    // Only ever set here, so a step once reached stays reached.
    if (isDone()) step->isReached = true;
}

// Both the type and the id of the level must fit, and nothing counts after the journey's end.
void AchievementDataManager::FinishLevel(int Type, int mapID) {
    auto step = endJoureny ? nullptr : getCurrentHeroJourney();
    if (!step || step->LevelType != Type || step->LevelID != mapID) return;
    step->passedTimes++;
    SaveDatas::SaveAchievementList(false);
}
void AchievementDataManager::FinishIntensify(int type) {
    auto step = getCurrentHeroJourney();
    // Growth of another kind than the step asks for is ignored, so the shared counter never mixes
    // kinds.
    if (!step || step->MissionType != type) return;
    step->intensifyTimes++;
    SaveDatas::SaveAchievementList(true);
}
void AchievementDataManager::FinishTeach(int TeachID) {
    auto step = getCurrentHeroJourney();
    if (!step || step->Teach != TeachID) return;
    step->isTeachFinish = true;
    SaveDatas::SaveAchievementList(true);
}

void AchievementDataManager::SaveSelectHeroId(int skinsid) {
    // This is the id that journeyHero() looks up.
    selectRoleId = skinsid;
    SaveAchievementData(true);
}
void AchievementDataManager::SaveEndJoureny() {
    endJoureny = true;
    SaveAchievementData(true);
}
