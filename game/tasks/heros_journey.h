#pragma once
// The hero journey: the player chooses one of three heroes, who joins him at once, and then grows with him from mission
// to mission. AchievementDataManager knows how far they have come.
#include <array>

#include "engine/screen/widget.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

struct Achievement;
struct HeroData;
class HeroStage;
class Tile;

// Whom to go with
class HerosJourneyManager : public BasePanel<HerosJourneyManager> {
public:
    static constexpr std::array ChoiceHeroID{5004, 5005, 5007};

    Rows<HeroData> RoleDatalist;
    int CurRolePos = 0;  // whom it shows
    Shared<HeroData> RoleInRoleList;

    void ShowChoicedHero(int heroIndex);
    void BthChoiceHero();
    void PointDownShowSkillInfo(int skill);
    void PointUpCloseSkillInfo();
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;

    std::vector<Ref<Tile>> HerosJourneyHeroUIList;
    std::vector<Ref<Image>> heroSkillIcon;
    Ref<Label> heroName, heroLevel, fightType, getDiffect, maxFightAble, heroBg, SkillInfo;
    Ref<Image> attackType;
    Ref<HeroStage> Stage;
    ObjectRef heroStars, SkillDesPatent;
};

// What to do next, and what it brings
class HerosJourneyWindowManger : public BasePanel<HerosJourneyWindowManger> {
public:
    static Global<Shared<HeroData>> SelecteRole;  // the hero of the journey
    Shared<Achievement> MissionData;

    void UpdateMissionUI();
    void StartMission();
    void Jump();
    void CompleteMission();
    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void ShowAward(const Achievement& mission);
    void ShowProgress(const Achievement& mission);
    void IsMissionCanStart();

    Ref<Label> MissionName, MissionDes, MissionAwardName, MissionProgressText, HeroName;
    Ref<Tile> MissionAward;
    Ref<Box> MissionProgressSlider;
    ObjectRef Progress, BtnStart, CompleteHint, Model;
};
