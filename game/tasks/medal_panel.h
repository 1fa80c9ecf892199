#pragma once
// The season pass on its page: the level, what each level gives on both tracks, and the next great reward.
#include "engine/screen/controls.h"
#include "engine/screen/scroll.h"

enum class PanelName : int;
class Tile;
struct MedalReward;

class MedalPanel : public Component {
public:
    void UpdateInfos();
    void ReceiveAllReword();
    void OpenWindow(PanelName window);
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    void fill(int index, ObjectRef cell);
    void showMilestone();
    Ref<Label> medalLevelText, medalExpText, activityDurText, bonusShowLevel;
    Ref<Box> medalExpSlider;
    Ref<Image> activityPic;
    Ref<RecyclingList> medalScroll;
    Ref<Button> receiveAllBtn;
    ObjectRef lockPic, Milestone, upgradeMedalBtn;
    std::vector<Ref<Tile>> bonusShow;  // for all, then the further track
    int shownMilestone = -1;
};
