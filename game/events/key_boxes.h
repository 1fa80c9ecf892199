#pragma once
// Presents of a festival that are opened with a tool, one or ten at a time. What is in them, and how likely, stands in
// the page's template.
#include "engine/screen/widget.h"
#include "game/core/goods_ids.h"
#include "game/events/festival_page.h"
#include "game/ui/base_panel.h"
#include "game/ui/goods_info.h"

class Tile;

struct PrizeTest {
    int PrizeID = 0, PrizeNum = 1;
    int PrizeRate = 0, LuckyRate = 0;  // weights: usually, and in the first openings
    DESCRIBED
};

class KeyBoxPage : public FestivalPage {
public:
    static constexpr int kLuckyOnes = 11;
    std::vector<PrizeTest> prizes;
    std::vector<int> awardsID;  // shown around the present
    std::string openingName;    // for the reports
    void ButtonOfLottery(int openNum);
    void BuyButton();
    void ShowRewardsWindowButton();
    void onEnabled() override;
    DESCRIBED

protected:
    virtual AllItems key() const = 0;
    virtual int tenTimes() const = 0;  // lucky openings so far
    virtual void setTenTimes(int count) = 0;

private:
    void refresh() override;
    GoodsInfo LotteryRateControl();
    void show();
    ObjectRef Present, OpenOne, OpenTen;
    Ref<Label> CutNumTxt, LuckyText;
    std::vector<Ref<Tile>> Awards;
    std::vector<GoodsInfo> goodsInfos;
    Tween opening;
};

class FestivalActivity_OpenBox : public KeyBoxPage {
    AllItems key() const override { return AllItems(32); }
    int tenTimes() const override;
    void setTenTimes(int count) override;
    DESCRIBED
};

// Lucky bags count their first openings for good, on this device.
class FuPackageActivity : public KeyBoxPage {
public:
    static constexpr const char* TENTIMES = "qianshici";
    int CurStatus = 0;  // 1: the bags of the launch
    DESCRIBED

private:
    AllItems key() const override { return AllItems(CurStatus ? 32 : 31); }
    int tenTimes() const override;
    void setTenTimes(int count) override;
};

class FuDaiPreviewWindow : public BasePanel<FuDaiPreviewWindow> {
public:
    static Global<std::vector<int>> iconId;  // goods
    static const PanelName kPanel;
    static void OnShow(const std::vector<int>& goods) { iconId = goods; }
    DESCRIBED

private:
    void _OnPanelShown() override;
    ObjectRef gridParent;  // its first child is the pattern
};
