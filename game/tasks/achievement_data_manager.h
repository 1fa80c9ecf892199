#pragma once
// What the player has achieved. Whoever lets him achieve something reports it when it is done:
//     AchievementDataManager::Instance()->CountStoryMode();
// That only counts. Which achievements it reaches is decided when somebody wants to know: CheckMissionAchievement. The
// rows of the table carry how far the player is with each (achievement_data.h).
#include "game/core/data_manager.h"
#include "game/core/save_keys.h"
#include "game/tasks/achievement_counters.h"
#include "game/tasks/achievement_data.h"

struct CardData;
struct EquipmentData;
struct KyvexsData;
struct RunesData;

enum class AchievementType { equipment = 1, role, rune, card, player, level, daily };

class AchievementDataManager : public SavedManager<AchievementDataManager>, public AchievementCounters {
public:
    static constexpr auto SAVE_ACHIEVEMENT_DATA = SaveKey::SAVE_ACHIEVEMENT_DATA;

    // ---- Counting. Without `send` it is also saved after a cloud archive was restored.
    void CountStoryMode();  // a stage of the story was won or swept
    void CountEnterPVPTimes();
    void CountWinPVPTimes();
    void CountFinishPrisionTimes();
    void CountFinishPSTowerTimes();
    void CountEquipmentLevelUpTimes(int levels);
    void CountEquipmentNumber(bool send);
    void CountEquipmentQualityNumber(const EquipmentData& piece, bool send);
    void CountRuneNumber();
    void CountRuneQualityNumber(const RunesData& rune);
    void CountKyvexNumber();
    void CountKyvexQualityNumber(const KyvexsData& device);
    void CountCardNumber();
    void CountCardQualityNumber(const CardData& card);

    // Tells the publisher's own tasks how far the player is.
    static void UpLoadGameData(const std::string& key, const std::string& value);

    // ---- Achievements: those to take first, then those to reach, last those whose award was taken
    static Rows<Achievement>& getAchievementList();  // the table's own list
    void CheckMissionAchievement();                  // marks all that are reached
    void CheckMissionAchievement(AchievementType type);
    static Rows<Achievement> ScreenMissionList(int type);  // the lasting ones that are still to reach
    static int getRoleNumberOfLevel(int level);            // heroes who have come so far
    static int getRoleNumberOfQuality(int quality);
    struct Progress {
        int done = 0, target = 0;
    };
    Progress progressOf(const Achievement& ach) const;
    void setAwardGot(Achievement& ach);  // it gives nothing: see AddAchievementAward
    static void AddAchievementAward(const Achievement& ach);
    static void setShowComplete();  // the player has been told of all that are reached
    static void sortAchievementList();
    void ClearData();  // a day begins

    // ---- The journey of a hero, step by step (journey_steps.cpp). Only the current step counts anything.
    static Rows<Achievement> getHeroJourneyList();       // the steps to come
    static Shared<Achievement> getCurrentHeroJourney();  // the first of them
    void CheckHeroJourney();                             // whether the current one is reached
    void FinishLevel(int Type, int mapID);               // 1 story, 2 tower, 3 prison, 4 arena, 6 guard; 0 but for 1
    void FinishIntensify(int type);                      // 1 equipment, 3 runes, 4 cards
    void FinishTeach(int TeachID);
    void SaveSelectHeroId(int skinsid);
    int GetSelectHeroId() const { return selectRoleId; }
    Shared<HeroData> journeyHero() const;  // none before the choice
    void SaveEndJoureny();
    bool IsEndJoureny() const { return endJoureny; }

    // ---- Saving
    void SaveAchievementData(bool send);
    void ReadAchievementData();
    void Init() override;
    DESCRIBED

private:
    void InitOld();
    void countQuality(ByQuality& numbers, int quality, bool send = true);
    void check(AchievementType type);
    bool isReached(const Achievement& ach) const;
};
