#pragma once
// What the card screens open over themselves: all about one card, the question before it takes another's place, what
// all five give, and the sale of a single one.
#include "engine/core/action.h"
#include "engine/core/shared.h"
#include "engine/screen/widget.h"
#include "game/ui/base_panel.h"

class CardView;
class Tile;
struct CardData;

class CardInfoManager : public BasePanel<CardInfoManager> {
public:
    static Global<int> cardIndex;           // the place
    static Global<Shared<CardData>> inBag;  // a card that could go there. Without a place the player then chooses one
    static Global<Action<>> onHide;
    static const PanelName kPanel;
    static constexpr int kNoPlace = -1;
    static void OnShow(int slot, Action<> then, const Shared<CardData>& fromBag = {}) {
        cardIndex = slot;
        inBag = fromBag;
        onHide = std::move(then);
    }
    void ClickBtnLevelUp();
    void RemoveCard();
    void EquipCard();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override { onHide.get()(); }
    Ref<CardView> Shown;
    Ref<Label> levelUpButtonContent;
    ObjectRef Remove, Equip;
};

class ReplaceCardWindowManager : public BasePanel<ReplaceCardWindowManager> {
public:
    static Global<Shared<CardData>> from, to;
    static Global<Action<>> action;
    static const PanelName kPanel;
    static void OnShow(const Shared<CardData>& there, const Shared<CardData>& comes, Action<> replace) {
        from = there;
        to = comes;
        action = std::move(replace);
    }
    void ClickBtnSure();
    DESCRIBED

private:
    void _OnPanelShown() override;
    Ref<CardView> There, Comes;
};

class CardEffectWindowManager : public BasePanel<CardEffectWindowManager> {
public:
    DESCRIBED

private:
    void _OnPanelShown() override;
    std::vector<ObjectRef> Totals;
    ObjectRef Nobody;
};

class CardSellWindowManager : public BasePanel<CardSellWindowManager> {
public:
    static Global<Shared<CardData>> card;
    static void OnShow(const Shared<CardData>& one) { card = one; }
    void ClickBtnSureSell();
    DESCRIBED

private:
    void _OnPanelShown() override;
    Ref<Tile> Face;
    Ref<Label> cardPrice;
};
