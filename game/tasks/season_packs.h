#pragma once
// Packs that speed up the season pass or the first seven days. Each can be had once in a season.
#include "game/ui/base_panel.h"

class SeasonPackWindow : public AnyPanel {
public:
    void Take(int place);
    static std::vector<int> taken(const std::string& season);
    DESCRIBED

protected:
    virtual std::string season() const = 0;
    virtual std::string refusal() const { return ""; }  // why nothing would come of a pack now
    void _OnPanelShown() override { refresh(); }

private:
    void refresh();
    std::vector<int> BoxIDs;
    std::vector<ObjectRef> ChargeItems;
};

class MedalShopWindow : public SeasonPackWindow {
    std::string season() const override;
    std::string refusal() const override;
    DESCRIBED
};
class BuySevenDayExpWindow : public SeasonPackWindow {
    std::string season() const override { return "week"; }
    void _OnPanelShown() override;
    DESCRIBED
};
