#pragma once
// The screen of the achievements, in four tabs, and what tells the player that he has reached one.
#include "engine/base/dates.h"
#include "engine/screen/scroll.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class GoalRow;
struct Achievement;

class AchievementManager : public BasePanel<AchievementManager> {
public:
    static void CheckAchievement();                    // tells the player of what he has reached since the last time
    static bool CheckAch(bool IsAll, int MissionTag);  // whether an award waits, of that tag or of any but the journey

    static Global<bool> IsFromAchievent;  // the way here was the notice of a reached one,
    static Global<int> ButtonID;          // which stands on this tab
    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void ChangedAchevement(bool isOn, int achType);
    void refresh();
    void fill(int index, ObjectRef row);
    void BtnComplete(const Shared<Achievement>& ach);
    void showAward(const Achievement& ach);
    void SureToGetAward();

    std::vector<Ref<Toggle>> Tabs;
    Ref<RecyclingList> List;
    ObjectRef PopLayer;  // tells what was taken
    Ref<Image> ShowNormalAwardIcon, ShowPlayerAwardIcon;
    Ref<Label> ShowNormalAwardName, ShowPlayerAwardName;
    Rows<Achievement> shownRows;
    DateTime shownDay;
};
