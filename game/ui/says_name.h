#pragma once
// On a tile, or on a button that holds one: says what its goods are called while it is pressed.
//     <Tile name="Gift" style="named"/>
#include "engine/screen/widget.h"

class GoodsTip;

class SaysName : public Component {
public:
    int goods = 0;  // what the tile shows
    void onCreated() override;
    void onDisabled() override { stop(); }
    DESCRIBED

private:
    void say();
    void stop();
    Ref<GoodsTip> tip;
};
