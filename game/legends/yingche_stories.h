#pragma once
// The story of 瑛澈: five mirrors, always open. The first of them that is won on a day brings a breakfast basket.
#include "game/legends/legend_stories.h"

class YingcheLegendFightPanel : public StoryList {
public:
    static constexpr const char* SAVE_REMIAN_NUM = "jrn";
    static constexpr int kWinsADay = 5;
    static const LegendStory kStory;
    static Global<int> remainNum;  // wins left today

    YingcheLegendFightPanel() : StoryList(kStory) {}
    static int ReadRemainNum();
    static void SaveRemainNum();
    static int GetRemainNum() { return remainNum = ReadRemainNum(); }
    static void OnSuccess();
    static void ClearData();  // a day begins
    DESCRIBED
};

class YingcheReadyFightPanel : public StoryReady {
public:
    static constexpr const char* SAVE_TODAY_AWARD = "sja";
    static constexpr int YINGCHE_BOX_ID = 4020;
    enum Award { NoWin, Waits, Taken };  // of today
    static Global<int> isGotTodayAward;

    YingcheReadyFightPanel() : StoryReady(YingcheLegendFightPanel::kStory) {}
    void BtnOfGetFirstAward();
    static int ReadTodayGot();
    static void SaveTodayGot();
    static void OnSuccess();
    static void ClearData();
    DESCRIBED

private:
    void refresh() override;
    int awardState() const override { return ReadTodayGot(); }
    Ref<Tile> firstIcon;
    Ref<Label> awardTip;
    ObjectRef awardButton, Waiting;
};
