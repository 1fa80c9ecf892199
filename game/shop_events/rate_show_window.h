#pragma once
// The odds of what can be drawn.
//     ShowPanel<RateShowWindow>(gift->Tag, gift);
#include <functional>

#include "game/core/table_reader.h"
#include "game/items/gift_odds.h"
#include "game/ui/base_panel.h"

struct GiftData;

// The odds of an event, which is no gift box. Its source says:
//     static const OddsPage odds(10, partyOdds);
struct OddsPage {
    struct Group {
        std::string title;
        GiftGroup odds;
    };
    OddsPage(int id, std::function<std::vector<Group>()> groups);
};

class RateShowWindow : public BasePanel<RateShowWindow> {
public:
    static Global<int> curId;              // the draw: 0 and 1 the summons, a kind of gift box, or an event
    static Global<Shared<GiftData>> gift;  // the box, if it is one that the player holds
    static const PanelName kPanel;
    static void OnShow(int id, const Shared<GiftData>& box = {}) {
        curId = id;
        gift = box;
    }
    DESCRIBED

private:
    void _OnPanelShown() override;
    static Rows<GiftData> boxes();

    ObjectRef Groups, Unknown;  // Groups: the first one is the pattern
};
