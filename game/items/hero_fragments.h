#pragma once
// Goods that turn into the fragments of any hero: the player chooses whose, then how many.
//     ShowPanel<GetHeroFragmentManager>(1);
#include "game/core/goods_ids.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class Label;
class RecyclingList;
class Slider;
class Tile;
struct HeroData;

class GetHeroFragmentManager : public BasePanel<GetHeroFragmentManager> {
public:
    static Global<int> type;  // 0: the month card gives them, 1: universal fragments are swapped, 2: selectors
    static const PanelName kPanel;
    static void OnShow(int kind) { type = kind; }

    void ChoiceHeroFragment(int FragmentIndex);
    void ClickSure();
    void ClickCancel() { HidePanelSelf(); }
    DESCRIBED

private:
    void _OnPanelShown() override;
    void fill(int index, ObjectRef cell);
    static GoodsId paidWith() { return type == 1 ? AllItems::万能碎片 : AllItems::角色选择器; }

    Rows<HeroData> roleList;
    int CurrentIndex = 0;
    Ref<RecyclingList> Fragments;
    Ref<Label> Name;
};

class SwapDebrisWindow : public BasePanel<SwapDebrisWindow> {
public:
    static Global<Shared<HeroData>> role;
    static Global<int> itemId;  // what is swapped
    static const PanelName kPanel;
    static void OnShow(const Shared<HeroData>& hero, GoodsId item) {
        role = hero;
        itemId = int(item);
    }

    void BntOfAddDebris(int addNum);
    void BtnOfMost();
    void BtnOfSure();
    void Refresh();
    DESCRIBED

private:
    void _OnPanelShown() override;

    Ref<Tile> paid, debrisIcon;
    Ref<Label> debrisName, swapNumTxt;
    Ref<Slider> slider;
};

// Today's fragments of the month card are about to be his
class MakeSureGetFragmentManager : public BasePanel<MakeSureGetFragmentManager> {
public:
    static Global<Shared<HeroData>> FragmentRole;
    void ClickSure();
    void ClickCancel() { HidePanelSelf(); }
    DESCRIBED

private:
    void _OnPanelShown() override;
    Ref<Tile> FragmentIcon;
    Ref<Label> FragmentName;
};
