#pragma once
// How cards get better: five others of their quality make a star, up to five; four of their own kind break the sixth;
// and then diamonds draw the attributes anew.
#include "engine/core/action.h"
#include "engine/screen/widget.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class CardView;
class GoodsCost;
class PriceButton;
class Tile;
class TileList;
struct CardData;

class CardLevelUpmanager : public BasePanel<CardLevelUpmanager> {
public:
    static Global<Shared<CardData>> card;
    static const PanelName kPanel;
    static void OnShow(const Shared<CardData>& one) { card = one; }

    void ChoiceLevelUpCard(int candidate);  // or no longer
    void BtnOfTakeOut(int place);
    void ClickBtnAutomaticChoice();
    void ClickLevelUpBtn();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void refresh();
    void draw(int index, Ref<Tile> tile);
    void raised();

    Ref<CardView> Shown;
    Ref<TileList> Materials;
    std::vector<ObjectRef> levelCardUIList;
    Ref<PriceButton> LevelUp;
    ObjectRef Nobody;
    Rows<CardData> cardMateaiDataList;
};

class LevelUpResultWindowManager : public BasePanel<LevelUpResultWindowManager> {
public:
    static Global<bool> IsFromCardBack;  // it was raised from the bag of the card management, which then shows it again
    static Global<Shared<CardData>> card;
    static const PanelName kPanel;
    static void OnShow(const Shared<CardData>& one) { card = one; }
    void ClickBtnSure();
    DESCRIBED

private:
    void _OnPanelShown() override;
    Ref<CardView> Shown;
};

class MakeSureLevelUpManager : public BasePanel<MakeSureLevelUpManager> {
public:
    DESCRIBED
};

class CardBreak : public BasePanel<CardBreak> {
public:
    static constexpr int kPrice = 10000;  // of goods 2032
    static Global<Shared<CardData>> card;
    static Global<Action<>> onBreakOver;
    static const PanelName kPanel;
    static void OnShow(const Shared<CardData>& one, Action<> then) {
        card = one;
        onBreakOver = std::move(then);
    }
    void BtnOfSelectCard(int id);
    void BtnOfCancelSelectCard(int i);
    void BtnOfBreakCard();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void refresh();
    void draw(int index, Ref<Tile> tile);

    Ref<Tile> mainCard;
    std::vector<ObjectRef> consumeCard;
    Ref<TileList> cardPackage;
    Ref<GoodsCost> consumeMaterial;
    ObjectRef Break, Nobody;
    Rows<CardData> packageCardData, consumeCardData;
};

class CardBreakOverPanel_Window : public BasePanel<CardBreakOverPanel_Window> {
public:
    static Global<Shared<CardData>> card;
    DESCRIBED

private:
    void _OnPanelShown() override;
    Ref<CardView> Shown;
};

class CardRemould_Window : public BasePanel<CardRemould_Window> {
public:
    static constexpr int kPrice = 300;  // diamonds
    static Global<Shared<CardData>> card;
    static Global<Action<>> onChangeOver;
    static const PanelName kPanel;
    static void OnShow(const Shared<CardData>& one, Action<> then) {
        card = one;
        onChangeOver = std::move(then);
    }
    void BtnOfChange();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override { onChangeOver.get()(); }
    static constexpr size_t kOwn = 2;  // attributes that each card of its kind has: they never change
    Ref<CardView> Shown;
    Ref<PriceButton> Change;
};
