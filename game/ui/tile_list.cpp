#include "game/ui/tile_list.h"

#include <cmath>

#include "engine/screen/layout.h"
#include "game/ui/base_panel.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(TileList, fields(lines, freeToo))

void TileList::show(int count, Action<int, Ref<Tile>> drawing, Action<int> pressing) {
    filled = count;
    draw = std::move(drawing);
    press = std::move(pressing);
    if (auto panel = object()->above<AnyPanel>()) settleLayout(*panel->object());  // what is around it has changed, too
    lay();
}
void TileList::lay() {
    shownPerLine = perLine();
    const int full = filled ? std::max((filled + shownPerLine - 1) / shownPerLine, lines) : 0;
    setRows(full * shownPerLine, {this, &TileList::fillCell});
}
void TileList::settle() {
    if (rows() && shownPerLine != perLine()) lay();  // the window has another shape now
    standApart();
    RecyclingList::settle();
}

// If the last line that is seen ended where the list ends, nobody would know that there are more: then the lines stand
// so far apart that it is cut.
void TileList::standApart() {
    const float pitch = rowHeight + gap - apart, seen = object()->size().y;
    const int whole = int((seen + 1) / pitch), needed = (filled + perLine() - 1) / perLine();
    const bool isHidden = whole >= 2 && needed > whole && seen - float(whole) * pitch < .2f * pitch;
    const float more = isHidden ? std::round(seen / (float(whole) - .35f) - pitch) : 0;
    if (more == apart) return;
    rowHeight += more - apart;
    apart = more;
}

void TileList::fillCell(int index, ObjectRef cell) {
    auto tile = cell->child("Face")->get<Tile>();
    auto button = cell->get<Button>();
    const bool isFilled = index < filled;
    tile->object()->setActive(isFilled);
    button->enable(isFilled || freeToo);
    button->click.only(this, [this, index] { press(index); });
    if (isFilled) draw(index, tile);
}
