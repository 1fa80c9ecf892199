#pragma once
// Tiles to choose from, line by line; empty places fill up the last line and the first screenful.
//     Bag->show(count, {this, &Panel::draw}, {this, &Panel::choose});
//     void draw(int index, Ref<Tile> tile) { tile->showGoods(...), tile->choose(index == chosen); }
#include "engine/screen/scroll.h"

class Tile;

class TileList : public RecyclingList {
public:
    int lines = 3;         // at least, if there is anything
    bool freeToo = false;  // empty places hear a press, too
    void show(int count, Action<int, Ref<Tile>> draw, Action<int> press);
    DESCRIBED

private:
    void settle() override;
    void lay();
    void standApart();
    void fillCell(int index, ObjectRef cell);
    int filled = 0, shownPerLine = 0;
    float apart = 0;  // how much higher the lines are than asked for
    Action<int, Ref<Tile>> draw;
    Action<int> press;
};
