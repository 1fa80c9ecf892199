#pragma once
// Guard mode: a patrol against the clock. Each weekday admits the heroes of one kind, on Sunday everybody may come. A
// fight counts when its result is shown, however it went.
#include "engine/screen/controls.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class CaptainSkill;
class HeroChoice;
class MultiHeroCell;
class TeamSlots;
enum class AttributeEnum;
struct HeroData;

// Who may come today, and what there is to find.
class WPoliceManager : public BasePanel<WPoliceManager> {
public:
    static Global<AttributeEnum> attribute;  // of a hero,
    static Global<int> attributeId;          // and what it has to be; 0: everybody is admitted
    static void chooseRule(int day);         // 0: Sunday
    static void showRule(Ref<Label> text, Ref<Image> icon);
    static int today();

    void ShowDayMission(int missionIndex);
    void ClickStartMission();
    void BtnOfToWorldBoss();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void begin();
    Ref<Label> missionRequest, missionLimitTime;
    Ref<Image> missionRequestIcon;
    ObjectRef Days;
};

// Up to three of them are chosen.
class WSetTeamManager : public BasePanel<WSetTeamManager> {
public:
    static constexpr const char* SAVE_POLICE_DATA = "police";
    static Global<int> remainTimes;  // fights counted today; 1 until they have been read
    static Global<int> todayPolice;  // 1: there was one today
    static Global<Rows<HeroData>> policeHeroDataList;

    static void ReadData();
    static void SaveData();
    static void ClearData();  // a day begins
    static int GetRemainTimes();
    static int GetTodayPoliceData();
    static int allowance();     // fights a day
    static int fightsLeft();    // of them
    static void ReduceTimes();  // a fight has ended
    static bool CanShowRedpoint();

    void OnValueChanged(int policeHeroIndex);  // a press on a hero
    void ClickStars();
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void begin();
    void showTeam();
    void SetLimitShow();
    void UpdateFightText();

    Rows<HeroData> CanCholicedHeroList;
    Ref<HeroChoice> Heroes;
    Ref<TeamSlots> Team;
    Ref<CaptainSkill> Captain;
    Ref<Label> missionRequest, missionLimitTime, btnFightText;
    Ref<Image> missionRequestIcon;
    ObjectRef NoHeroMask, Fight;
};
