#pragma once
// On a tile, or on a button that holds one: says what its goods are called while it is pressed.
//     <Tile name="Gift" style="named"/>     with tellsCount="true" also how many there are: 钻石*300
#include "engine/screen/widget.h"

class GoodsTip;

class SaysName : public Component {
public:
    int goods = 0, count = 0;  // what the tile shows
    bool tellsCount = false;
    void onCreated() override;
    void onDisabled() override { stop(); }
    DESCRIBED

private:
    void say();
    void stop();
    Ref<GoodsTip> tip;
};
