#pragma once
// Two events have a small stage mode each: three difficulties, three tries a day for each, a badge to win and a shop
// where it is spent. The two are alike; what differs is in BadgeMode.
#include "engine/base/dates.h"
#include "engine/screen/widget.h"
#include "game/core/goods_ids.h"
#include "game/sdk/q_base_data.h"
#include "game/ui/base_panel.h"

struct BadgeMode {
    const char* key;  // of the tries left: "3_3_2"
    AllItems badge;
    const char* shortage;
    int firstStage, readyPanel;
    const char* event;            // among the server's parameters
    const char* otherEvent = "";  // which wins

    std::vector<int> left() const;
    void setLeft(int level, int count) const;
    Action<> useTry(int level) const;  // tells how to give it back
    void fillUp() const;
    DateTime end() const;  // of the event; now if there is none
    bool isOn() const;     // the event runs
    std::optional<QBaseData::Period> period() const;
};

// Something in the shop of an event. All of it is authored.
class VictoryShopCard : public Component {
public:
    Ref<Image> CellSprite;
    Ref<Label> CellName, CellPrice, CellNum;
    int id = 0, cellPriceNum = 0, num = 0;
    DESCRIBED
};

class BadgeLevelChooser : public AnyPanel {
public:
    void ButtonOfEnterBattle(int index);
    void ButtonOfShop();
    void ButtonOfCloseShop();
    void ButtonOfBuy(int index);
    void ReturnButton();
    void TestButton();
    void onFrame() override;
    DESCRIBED

protected:
    explicit BadgeLevelChooser(const BadgeMode& mode, Global<int>& chosen) : mode(mode), chosen(chosen) {}
    void _OnPanelShown() override;

private:
    void RefreshUI();
    const BadgeMode& mode;
    Global<int>& chosen;
    Ref<Label> remainTime, VictoryGoldNum;
    std::vector<Ref<Label>> remainTimes;
    ObjectRef VShop;
    std::vector<Ref<VictoryShopCard>> vshopCells;
    DateTime endTime;
};

// What both have; `Self` names its mode.
template <class Self>
class BadgeChooser : public BadgeLevelChooser {
public:
    static Global<int> chosenLevel;
    BadgeChooser() : BadgeLevelChooser(Self::kMode, chosenLevel) {}
    static std::vector<int> GetRemainEnterCount() { return Self::kMode.left(); }
    static void SetRemianEnterCount(int pos, int value) { Self::kMode.setLeft(pos, value); }
    static void ClearData() { Self::kMode.fillUp(); }

    // ---- Of the chosen difficulty
    static int stage() { return Self::kMode.firstStage + chosenLevel; }
    static int triesLeft() { return Self::kMode.left().at(size_t(*chosenLevel)); }
    static Action<> useTry() { return Self::kMode.useTry(chosenLevel); }
};

class VictoryLevelChooseManager : public BadgeChooser<VictoryLevelChooseManager> {
public:
    static const BadgeMode kMode;
    DESCRIBED
};
class SashenglintaoLevelManager : public BadgeChooser<SashenglintaoLevelManager> {
public:
    static const BadgeMode kMode;
    DESCRIBED
};
