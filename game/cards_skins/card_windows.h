#pragma once
// What the card screens open over themselves: an equipped card, the question before one takes another's place, what all
// five give, and the sale of a single card.
#include "engine/core/action.h"
#include "engine/core/shared.h"
#include "engine/screen/widget.h"
#include "game/ui/base_panel.h"

class CardView;
class Tile;
struct CardData;

class CardInfoManager : public BasePanel<CardInfoManager> {
public:
    static Global<int> cardIndex;  // the place
    static Global<Action<>> onHide;
    static const PanelName kPanel;
    static void OnShow(int slot, Action<> then) {
        cardIndex = slot;
        onHide = std::move(then);
    }
    void ClickBtnLevelUp();
    void RemoveCard();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override { onHide.get()(); }
    Ref<CardView> Shown;
    Ref<Label> levelUpButtonContent;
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
