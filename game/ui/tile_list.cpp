#include "game/ui/tile_list.h"

#include "game/ui/tile.h"

DESCRIBE_TYPE(TileList, fields(lines))

void TileList::show(int count, Action<int, Ref<Tile>> drawing, Action<int> pressing) {
    filled = count;
    draw = std::move(drawing);
    press = std::move(pressing);
    lay();
}
void TileList::lay() {
    shownPerLine = perLine();
    const int full = std::max((filled + shownPerLine - 1) / shownPerLine, lines);
    setRows(full * shownPerLine, {this, &TileList::fillCell});
}
void TileList::settle() {
    if (rows() && shownPerLine != perLine()) lay();  // the window has another shape now
    RecyclingList::settle();
}

void TileList::fillCell(int index, ObjectRef cell) {
    auto tile = cell->child("Face")->get<Tile>();
    auto button = cell->get<Button>();
    const bool isFilled = index < filled;
    tile->object()->setActive(isFilled);
    button->enable(isFilled);
    if (!isFilled) return;
    draw(index, tile);
    button->click.only(this, [this, index] { press(index); });
}
