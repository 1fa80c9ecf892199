/*
 * Gives widgets their sizes and places them in rows, columns and grids. settleLayout works from
 * the outside in: the size of an object is settled, its layout places the children, then each
 * child is treated the same way. preferredSize goes the other way and asks the contents how much
 * they need, through contentSize. For a Row or Column, share divides the main direction. Placing
 * and measuring have to count the same children, gaps and edges, or a container sized by its
 * content won't fit it.
 */
#include "engine/screen/layout.h"

#include <algorithm>
#include <cmath>

DESCRIBE_TYPE(Row, fields(spacing, padding, pack, align))
DESCRIBE_TYPE(Column, fields(spacing, padding, pack, align))
DESCRIBE_TYPE(Grid, fields(padding, cellSize, gap, columns, align))

Layout::Edges Layout::edges() const {
    // Anything but four values means the first for all sides: {8, 4} gives 8 everywhere.
    if (padding.size() == 4) return {padding[0], padding[1], padding[2], padding[3]};
    float all = padding.empty() ? 0 : padding[0];
    return {all, all, all, all};
}

// The result is the caller's own buffer. Both place and contentSize choose their children here, so
// hidden, dying and floating ones take no room in either.
static const std::vector<Object*>& laidChildren(const Object& object, std::vector<Object*>& into) {
    into.clear();
    for (Object* child : object.rawChildren())
        if (child->shown() && !child->dying() && child->hasRect() && !child->floats()) into.push_back(child);
    return into;
}

// The width is what the content may use, which decides how high it gets; callers pass -1 when they
// know none. A direction set to Fill just returns the object's present grow, so callers put in the
// room themselves.
Vec2 preferredSize(const Object& object, float width) {
    Vec2 size = object.hasRect() ? object.grow() : Vec2{};
    bool contentX = object.sizingX() == Sizing::Content, contentY = object.sizingY() == Sizing::Content;
    // A fixed width overrules the offered one, so the height is measured at the width the object
    // will really have.
    if (object.sizingX() == Sizing::Fixed) width = size.x;
    if (!contentX && !contentY) return size;
    // -1 means that no component has named a size. One that answers 0 counts as an answer, and the
    // children aren't asked.
    Vec2 content{-1, -1};
    auto include = [&](Vec2 part) { content = {std::max(content.x, part.x), std::max(content.y, part.y)}; };
    for (Component* c : object.rawComponents())
        if (c->type().hasRect && c->enabled()) include(static_cast<Widget*>(c)->contentSize(width));
    if (content.x < 0)  // nothing here has a size of its own: as large as the largest child
        for (Object* child : object.rawChildren())
            if (child->hasRect() && !child->floats() && !child->dying()) include(preferredSize(*child, width));
    content = {std::max(content.x, 0.f), std::max(content.y, 0.f)};
    if (contentX) size.x = content.x;
    if (contentY) size.y = content.y;
    return size;
}

// One direction of a row or column: what each child gets of the room there is.
namespace {
bool givesWay(const Object& object) {
    if (object.sizingX() != Sizing::Content) return false;
    return std::ranges::any_of(object.rawComponents(), [](Component* c) {
        auto label = dynamic_cast<Label*>(c);
        return label && label->overflow == Overflow::Shrink;
    });
}

struct Line {
    std::vector<float> sizes;
    std::vector<float> gaps;  // before each of them
    float total = 0;
};
// For a row, across is true and widths are shared out; for a column, heights. A room of 0 or less
// means that it isn't known: fills get nothing and no text shrinks.
Line share(const std::vector<Object*>& children, bool across, float room, float spacing, float crossRoom) {
    Line line;
    int fills = 0;
    bool isFirst = true;
    for (Object* child : children) {
        bool fill = (across ? child->sizingX() : child->sizingY()) == Sizing::Fill;
        Vec2 wanted = fill ? Vec2{} : preferredSize(*child, across ? -1 : crossRoom);
        // -1 marks a fill until the rest is known and its share can be worked out.
        line.sizes.push_back(fill ? -1 : across ? wanted.x : wanted.y);
        if (fill) fills++;
        else line.total += line.sizes.back();
        // A text in which nothing stands leaves no gap either.
        const bool isEmpty = across && child->sizingX() == Sizing::Content && wanted.x <= 0;
        // With a spacing of 8, children of 0, 50 and 30 get the gaps 0, 0 and 8: the empty text
        // doesn't count as the first either.
        line.gaps.push_back(isFirst || isEmpty ? 0 : spacing);
        line.total += line.gaps.back();
        isFirst &= isEmpty;
    }
    // With a room of 300, a fixed child of 100, two fills and a spacing of 10, the total is 120
    // and each fill gets 90. If the others take everything, a fill gets 0, never less.
    float each = fills ? std::max((room - line.total) / fills, 0.f) : 0;
    for (float& size : line.sizes)
        if (size < 0) size = each, line.total += each;
    if (!across || room <= 0) return line;
    for (size_t i = 0; i < children.size() && line.total > room; i++) {
        if (!givesWay(*children[i])) continue;
        // Earlier texts give way first and as far as needed: in a room of 100, texts of 80 and 60
        // become 40 and 60.
        const float less = std::min(line.sizes[i], line.total - room);
        line.sizes[i] -= less, line.total -= less;
    }
    return line;
}

// With both anchors in the parent's lower left corner, grow is the size itself and the offset says
// where the pivot lies. For a corner at (10, 20), a size of (100, 40) and a pivot in the middle
// that is (60, 40).
void put(Object& child, Vec2 lowerLeft, Vec2 size) {
    child.setAnchors({0, 0}, {0, 0});
    child.setGrow(size);
    child.setOffset(lowerLeft + size * child.pivot());
}

// Spread starts at 0 like Start; the callers widen the gaps instead. If the total is larger than
// the room, Middle goes negative and the row sticks out evenly on both sides.
float begin(Pack pack, float room, float total) {
    return pack == Pack::Middle ? (room - total) / 2 : pack == Pack::End ? room - total : 0;
}
float begin(Cross align, float room, float size) {
    return align == Cross::Middle ? (room - size) / 2 : align == Cross::End ? room - size : 0;
}
}

void Row::place(Object& object) {
    std::vector<Object*> children;
    if (laidChildren(object, children).empty()) return;
    Edges e = edges();
    Vec2 room = object.size() - Vec2{e.left + e.right, e.bottom + e.top};
    Line line = share(children, true, room.x, spacing, room.y);
    float more = 0, x = begin(pack, room.x, line.total);
    // The room left over goes between the children: 60 left among three children adds 30 after
    // each of the first two.
    if (pack == Pack::Spread && children.size() > 1) more = std::max(room.x - line.total, 0.f) / (children.size() - 1);
    auto heightOf = [&](size_t i) {
        // Measured at the width from share(), because a text that became narrower may need more
        // lines.
        return children[i]->sizingY() == Sizing::Fill ? room.y : preferredSize(*children[i], line.sizes[i]).y;
    };
    float level = room.y;
    // Upper edges in one line, with the tallest child in the middle: in a room of 100 and with a
    // tallest of 60, all of them start at 80 from below.
    if (align == Cross::Level) {
        float tallest = 0;
        for (size_t i = 0; i < children.size(); i++) tallest = std::max(tallest, heightOf(i));
        level -= std::max(0.f, room.y - tallest) / 2;
    }
    for (size_t i = 0; i < children.size(); i++) {
        Object& child = *children[i];
        float height = heightOf(i);
        float y = level - height - begin(align, room.y, height);  // Start is the upper edge
        x += line.gaps[i];
        put(child, {e.left + x, e.bottom + y}, {line.sizes[i], height});
        x += line.sizes[i] + more;
    }
}

Vec2 Row::contentSize(float width) const {
    std::vector<Object*> children;
    laidChildren(*object(), children);
    Edges e = edges();
    // The offered width includes the padding: 200 with 8 on either side leaves 184. Without one, 0
    // tells share() that the room isn't known.
    float room = width > 0 ? width - e.left - e.right : 0;
    Line line = share(children, true, room, spacing, 0);
    float height = 0;
    for (size_t i = 0; i < children.size(); i++)
        height = std::max(height, preferredSize(*children[i], line.sizes[i]).y);
    return {line.total + e.left + e.right, height + e.bottom + e.top};
}

void Column::place(Object& object) {
    std::vector<Object*> children;
    if (laidChildren(object, children).empty()) return;
    Edges e = edges();
    Vec2 room = object.size() - Vec2{e.left + e.right, e.bottom + e.top};
    Line line = share(children, false, room.y, spacing, room.x);
    // Counted from the upper edge, while y grows upward: in a room of 200, a first child of 40
    // gets its lower edge at 160.
    float gap = spacing, down = begin(pack, room.y, line.total);
    if (pack == Pack::Spread && children.size() > 1) gap += std::max(room.y - line.total, 0.f) / (children.size() - 1);
    for (size_t i = 0; i < children.size(); i++) {
        Object& child = *children[i];
        float width = child.sizingX() == Sizing::Fill ? room.x : preferredSize(child, room.x).x;
        put(child, {e.left + begin(align, room.x, width), e.bottom + room.y - down - line.sizes[i]},
            {width, line.sizes[i]});
        down += line.sizes[i] + gap;
    }
}

Vec2 Column::contentSize(float width) const {
    std::vector<Object*> children;
    laidChildren(*object(), children);
    Edges e = edges();
    float room = width > 0 ? width - e.left - e.right : -1;
    Vec2 size{0, spacing * std::max(int(children.size()) - 1, 0)};
    for (Object* child : children) {
        Vec2 wanted = preferredSize(*child, room);
        // A fill takes what the column has and so can't ask for any of it; its gap still counts.
        if (child->sizingX() != Sizing::Fill) size.x = std::max(size.x, wanted.x);
        if (child->sizingY() != Sizing::Fill) size.y += wanted.y;
    }
    return size + Vec2{e.left + e.right, e.bottom + e.top};
}

int Grid::columnsIn(float width) const {
    Edges e = edges();
    // Each cell is counted with a gap, so the room gets one more for the last: (320 + 10) / (100 +
    // 10) is 3 columns. The .01 makes up for rounding. At least 1, as callers divide by it.
    return columns > 0 ? columns : std::max(1, int((width - e.left - e.right + gap.x + .01f) / (cellSize.x + gap.x)));
}

void Grid::place(Object& object) {
    std::vector<Object*> children;
    laidChildren(object, children);
    Edges e = edges();
    Vec2 room = object.size();
    int perRow = columnsIn(room.x), used = std::min(perRow, int(children.size()));
    float left = e.left + begin(align, room.x - e.left - e.right, used * (cellSize.x + gap.x) - gap.x);
    for (size_t i = 0; i < children.size(); i++) {
        int column = int(i) % perRow, row = int(i) / perRow;
        // Moves a last row that isn't full to the right: with 6 children in 4 columns, its two go
        // to columns 2 and 3.
        if (align == Cross::End) column += used - std::min(used, int(children.size()) - row * perRow);
        put(*children[i], {left + column * (cellSize.x + gap.x), room.y - e.top - (row + 1) * cellSize.y - row * gap.y},
            cellSize);
    }
}

Vec2 Grid::contentSize(float width) const {
    std::vector<Object*> children;
    int count = int(laidChildren(*object(), children).size());
    Edges e = edges();
    // Without a known width everything stands in one row; at least 1, since the next line divides
    // by it.
    int perRow = columns > 0 ? columns : width > 0 ? columnsIn(width) : std::max(count, 1);
    int rows = (count + perRow - 1) / perRow, across = std::min(perRow, count);
    // With no children the sum would be minus one gap, hence the limit at 0.
    return {e.left + e.right + std::max(across * (cellSize.x + gap.x) - gap.x, 0.f),
            e.bottom + e.top + std::max(rows * (cellSize.y + gap.y) - gap.y, 0.f)};
}

// From the outside in: an object's size is known before its children are placed.
void settleLayout(Object& object) {
    Layout* layout = nullptr;
    for (Component* c : object.rawComponents()) {
        if (!c->type().hasRect) continue;
        auto* widget = static_cast<Widget*>(c);
        if (!layout) layout = dynamic_cast<Layout*>(c);
        if (c->type().onResized && c->active()) widget->reportSize(object.size());
    }
    // A layout that is switched off places nothing, but its children still count as placed below
    // and keep the size they have.
    if (layout && layout->enabled()) layout->place(object);
    // By index, with the list fetched anew each time, since widgets told of their size may change
    // it.
    for (size_t i = 0; i < object.rawChildren().size(); i++) {
        Object& child = *object.rawChildren()[i];
        if (!child.shown() || !child.hasRect()) continue;
        bool placed = layout && !child.floats();
        if (!placed && (child.sizingX() != Sizing::Fixed || child.sizingY() != Sizing::Fixed)) {
            // The width is settled before the height is asked for, as a text that fills the room
            // breaks its lines by it.
            Vec2 room = object.size(), wanted = preferredSize(child, child.sizingX() == Sizing::Fill ? room.x : -1);
            child.setSize({child.sizingX() == Sizing::Fill ? room.x : wanted.x,
                           child.sizingY() == Sizing::Fill ? room.y : wanted.y});
        }
        settleLayout(child);
    }
}
