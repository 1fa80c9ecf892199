#pragma once
// The story of 骥晗: four times of a day that is over, which open as his missions go on, and then himself.
#include "game/legends/legend_stories.h"

class JihanLegendFightPanel : public StoryList {
public:
    static constexpr std::array mapLimit{40, 49, 58, 67, 78};  // the mission behind which each of them lies
    static const LegendStory kStory;                           // its last stage is the final boss
    static constexpr int kFinal = 4;
    static bool isReached(int place);
    static void tellMissing(int place);  // which mission is to be done before
    static void toFinal(AnyPanel& from);

    JihanLegendFightPanel() : StoryList(kStory) {}
    DESCRIBED

private:
    bool isOpen(int place) const override { return isReached(place); }
    void tellClosed(int place) override { tellMissing(place); }
    void enter(int place) override;
};

class JihanReadyFightPanel : public StoryReady {
public:
    JihanReadyFightPanel() : StoryReady(JihanLegendFightPanel::kStory) {}
    DESCRIBED
};
