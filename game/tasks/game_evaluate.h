#pragma once
// Asks for an opinion of the game: a trip to the store's page is rewarded, a suggestion is passed on. Only once.
#include "engine/screen/controls.h"
#include "game/ui/base_panel.h"
#include "game/ui/goods_info.h"

class Tile;

class GameEvaluteDataManager {
public:
    static bool CanShowEvaluteUI(bool isMain);  // isMain: the hub asks by itself
    static bool IsGetReward();
    static void SetEvaluteReward();
    static std::vector<GoodsInfo> RewardItems();
    static Global<bool> isExit;       // one of the windows was closed: not again in this run
    static Global<int> IsFirstEnter;  // how often the player came to the hub
};

// Both windows lead to the store. Its page lies over the game: who reads it is away.
class StoreVisitor : public AnyPanel {
public:
    void BtnOfGoShop();
    void onFrame() override;
    void onPause(bool paused) override;

protected:
    void _OnPanelHidden() override;

private:
    void comeBack();
    bool isShareing = false, wasAway = false;
    double shareTime = 0;
    DESCRIBED
};

class GameEvaluteMainPanel : public StoreVisitor {
public:
    void BtnOfAdvice();
    DESCRIBED

private:
    void _OnPanelShown() override;
    std::vector<Ref<Tile>> rewardIcons;
};

class GameSuggestion_Window : public StoreVisitor {
public:
    void BtnOfGiveSuggestion();
    DESCRIBED

private:
    void _OnPanelHidden() override;
    Ref<InputField> SuggestTxt;
};
