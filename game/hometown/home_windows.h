#pragma once
// The hometown's windows: what the next step of a building takes and brings, what speeds up a wait, what a core box may
// hold, and the news that an expedition has failed.
#include "engine/screen/widget.h"
#include "game/hometown/build_data.h"
#include "game/ui/base_panel.h"

class BuildingFacts;
class Button;
class Slider;

class HomeAdvanceWindow : public BasePanel<HomeAdvanceWindow> {
public:
    void BtnOfOpenProcess();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void Refresh();
    void SetBuildingAdvanceData(const BuildAdvance& step);
    Ref<Label> topName, VIPText, spendTime;
    Ref<BuildingFacts> Facts;
    ObjectRef VIP, Costs, lvlBtn, remakeBtn;
};

// About HometownDataManager::speedUp
class HomeSpeedUpWindow : public BasePanel<HomeSpeedUpWindow> {
public:
    void BtnOfAdd(int more);
    void BtnOfMost();
    void BtnOfOk();
    void onFrame() override { RefreshTime(); }
    DESCRIBED

private:
    void _OnPanelShown() override;
    void showGoods();
    void choose(int goods);
    void RefreshTime();
    int left() const;   // seconds, without what is chosen
    int saved() const;  // by one of the chosen goods
    int selectedItemId = 0, shownWait = 0;
    Ref<Label> countText, speedTime, lastTime;
    Ref<Slider> slider;
    Ref<Button> btnOk;
    ObjectRef Goods;
};

class HomeRewardWindow : public BasePanel<HomeRewardWindow> {
public:
    static const PanelName kPanel;
    static void OnShow(const std::vector<int>& goods);
    DESCRIBED

private:
    void _OnPanelShown() override;
    static Global<std::vector<int>> ItemIds;
    ObjectRef Goods;
};

class HomeTaskFailWindow : public BasePanel<HomeTaskFailWindow> {
    DESCRIBED
};

// Says what an upgrade takes, as HomeAdvanceWindow does now. Only the developers' page "Old pages" leads here.
class HomeUpGrade_Window : public BasePanel<HomeUpGrade_Window> {
    DESCRIBED
};
