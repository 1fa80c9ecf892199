#include "engine/screen/scroll.h"

#include <algorithm>
#include <cmath>

#include "engine/core/frame.h"
#include "engine/core/template.h"
#include "engine/screen/layout.h"

DESCRIBE_TYPE(ScrollArea, fields(scrolled, across, upright, on), optional(Content))
DESCRIBE_TYPE(RecyclingList, fields(rowHeight, gap, columns, mostLines, ownHeights))

void ScrollArea::onCreated() {
    if (!Content) return;
    Content->setAnchors({0, 1}, {0, 1});
    Content->setPivot({0, 1});
    Content->setFloats(true);
}

void ScrollArea::changeLook(Look& look, Box2 box) const {
    Vec2 a = look.at * box.low, b = look.at * box.high;
    look.clip.low = {std::max(look.clip.low.x, std::min(a.x, b.x)), std::max(look.clip.low.y, std::min(a.y, b.y))};
    look.clip.high = {std::min(look.clip.high.x, std::max(a.x, b.x)), std::min(look.clip.high.y, std::max(a.y, b.y))};
    if (!upright) return;
    // Where more is to come, it shows through: a line of letters cut in half looks like a mistake.
    const float above = clamp(offset().y, 0, kPaling), below = clamp(room().y - offset().y, 0, kPaling);
    if (above > 0) look.solid.high.y = std::min(look.solid.high.y, look.clip.high.y - above);
    if (below > 0) look.solid.low.y = std::max(look.solid.low.y, look.clip.low.y + below);
}

Vec2 ScrollArea::room() const {
    if (!Content) return {};
    Vec2 more = Content->size() - object()->size();
    return {across ? std::max(more.x, 0.f) : 0, upright ? std::max(more.y, 0.f) : 0};
}
Vec2 ScrollArea::offset() const { return Content ? Content->offset() * Vec2{-1, 1} : Vec2{}; }
void ScrollArea::setOffset(Vec2 offset) {
    if (Content) Content->setOffset(offset * Vec2{-1, 1});
}
Vec2 ScrollArea::position() const {
    Vec2 r = room(), o = offset();
    return {r.x > 0 ? o.x / r.x : 0, r.y > 0 ? o.y / r.y : 0};
}
void ScrollArea::setPosition(Vec2 position) {
    settleLayout(*object());  // what has just come in counts
    setOffset(room() * position);
}

void ScrollArea::onDrag(Vec2 way) {
    Touch::onDrag(way);
    if (!on) return stop();  // since the drag began
    held = true;
    way = way * Vec2{across ? -1.f : 0.f, upright ? 1.f : 0.f};
    Vec2 r = room(), o = offset();
    auto soft = [](float at, float room, float step) {
        return at < 0 || at > room ? step * .4f : step;
    };  // beyond the end
    setOffset({o.x + soft(o.x, r.x, way.x), o.y + soft(o.y, r.y, way.y)});
    float seconds = std::max(Clock::unscaledDelta(), .001f);
    velocity = mix(velocity, way / seconds, .5f);
}
void ScrollArea::onDragEnd() {
    held = false;
    Touch::onDragEnd();
}
void ScrollArea::wheel(Vec2 turn) {
    if (!on) return;
    Vec2 r = room(), to = offset() + Vec2{across && !upright ? -turn.y : turn.x, -turn.y} * 60;
    setOffset({clamp(to.x, 0, r.x), clamp(to.y, 0, r.y)});
    velocity = {};
}

void ScrollArea::settle() {
    if (!Content) return;
    Vec2 r = room(), o = offset();
    if (!held) {
        float seconds = Clock::unscaledDelta();
        o += velocity * seconds;
        velocity = velocity * std::pow(.05f, seconds);
        if (velocity.length() < 5) velocity = {};
        auto back = [&](float& at, float room, float& speed) {  // springs back from beyond the end
            float inside = clamp(at, 0, room);
            if (at == inside) return;
            speed = 0;
            at = std::abs(at - inside) < 1 ? inside : mix(at, inside, 1 - std::pow(.0001f, seconds));
        };
        back(o.x, r.x, velocity.x);
        back(o.y, r.y, velocity.y);
        if (o != offset()) setOffset(o);
    }
    Vec2 now = position();
    if (now == reported) return;
    bool first = reported.x < 0;
    reported = now;
    if (!first) scrolled.send(now);
}

struct ScrollSystem {
    static void run() {
        forEach<ScrollArea>([](ScrollArea& area) {
            if (area.active()) guarded(&area, "scrolling", [&] { area.settle(); });
        });
    }
};
static const AtPhase runScrolling(Phase::Layout, ScrollSystem::run);

// ---- Lists --------------------------------------------------------------------------------------------------------

void RecyclingList::takePattern() {
    if (pattern || !Content || !Content->childCount()) return;
    pattern = Content->child(0);
    pattern->hide();
}
void RecyclingList::setRows(int rows, Action<int, ObjectRef> filler) {
    takePattern();
    if (!pattern) throw std::logic_error("a list needs a row as its pattern");
    count = rows;
    fill = std::move(filler);
    tops.resize(std::min(tops.size(), size_t(count) + 1));  // the others are guessed to be as high as those before
    while (tops.size() <= size_t(count)) tops.push_back(tops.back() + rowHeight + gap);
    for (auto last = shown.rbegin(); last != shown.rend(); ++last)
        spare.push_back(last->second);  // used in their order
    shown.clear();
    settle();
}

void RecyclingList::refresh() {
    for (auto& [index, row] : std::map(shown)) {
        fill(index, row);
        measure(index, row);
    }
}

// The rows there are filled before the next picture: new ones, for another list of things, may be on their way.
void RecyclingList::jumpTo(int index) {
    if (ownHeights) wanted = index;
    else setOffset({0, clamp(topOf(index), 0, room().y)});
}

int RecyclingList::perLine() const {
    if (columns || !pattern) return std::max(columns, 1);
    return std::max(int((object()->size().x + gap) / (pattern->size().x + gap)), 1);
}
float RecyclingList::topOf(int index) const {
    return ownHeights ? tops.at(size_t(index)) : float(index / perLine()) * (rowHeight + gap);
}
int RecyclingList::firstVisible() const {
    const int line = ownHeights ? int(std::ranges::upper_bound(tops, offset().y) - tops.begin()) - 1
                                : int(offset().y / (rowHeight + gap));
    return std::clamp(line * perLine(), 0, std::max(count - 1, 0));
}
int RecyclingList::lastVisible() const {
    const float end = offset().y + object()->size().y - 1;
    const int line =
        ownHeights ? int(std::ranges::upper_bound(tops, end) - tops.begin()) : int(end / (rowHeight + gap)) + 1;
    return std::clamp(line * perLine() - 1, -1, count - 1);
}
ObjectRef RecyclingList::row(int index) const {
    auto found = shown.find(index);
    return found == shown.end() ? ObjectRef() : found->second;
}

void RecyclingList::place(int index, ObjectRef row) const {
    const int each = perLine();
    const float down = -topOf(index);
    row->setFloats(true);
    if (each == 1) {
        row->setAnchors({0, 1}, {1, 1});
        row->setPivot({.5f, 1});
        row->setGrow({0, ownHeights ? topOf(index + 1) - topOf(index) - gap : rowHeight});
        return row->setOffset({0, down});
    }
    const float width = pattern->size().x, step = (Content->size().x - width) / float(each - 1);
    row->setAnchors({0, 1}, {0, 1});
    row->setPivot({0, 1});
    row->setGrow({width, rowHeight});
    row->setOffset({float(index % each) * step, down});
}

// What stands below a row that turns out to be higher or lower than it was guessed stays where the player sees it.
void RecyclingList::measure(int index, ObjectRef row) {
    if (!ownHeights) return;
    const float top = topOf(index), next = top + preferredSize(*row, object()->size().x).y + gap;
    const float more = next - topOf(index + 1);
    if (more == 0) return;
    for (size_t i = size_t(index) + 1; i < tops.size(); i++) tops[i] += more;
    if (top < offset().y) setOffset({0, std::max(top, offset().y + more)});
}

void RecyclingList::bringIn(int index) {
    ObjectRef row;
    if (spare.empty()) row = copyOf(pattern, {.parent = Content});
    else {
        row = spare.back();
        spare.pop_back();
    }
    row->rename("Cell" + std::to_string(index));
    place(index, row);
    shown[index] = row;
    row->show();
    fill(index, row);
    measure(index, row);
}

// The rows there are brought in first, as many as the list can show: near the end those before them count, too.
void RecyclingList::comeTo(int index) {
    float room = object()->size().y;
    auto take = [&](int i) {
        if (!shown.contains(i)) bringIn(i);
        room -= topOf(i + 1) - topOf(i);
    };
    for (int i = index; i < count && room > 0; i++) take(i);
    for (int i = index - 1; i >= 0 && room > 0; i--) take(i);
    fitContent();
    setOffset({0, clamp(topOf(index), 0, this->room().y)});
}

void RecyclingList::fitLines() {
    if (!mostLines) return;
    if (!lowest) lowest = rowHeight;
    rowHeight = std::max(lowest, (object()->size().y + gap) / float(mostLines) - gap);
}

void RecyclingList::fitContent() {
    const int lines = (count + perLine() - 1) / perLine();
    const float end = ownHeights ? topOf(count) : float(lines) * (rowHeight + gap);
    const Vec2 whole{object()->size().x, std::max(end - gap, 0.f)};
    if (whole == Content->size()) return;
    const bool isWider = whole.x != Content->size().x;
    Content->setSize(whole);
    if (isWider)
        for (auto& [index, row] : shown) measure(index, row);
    for (auto& [index, row] : shown) place(index, row);
}

void RecyclingList::settle() {
    takePattern();  // a list that still waits for its rows is empty
    const float had = std::exchange(seen, object()->size().y);
    if (ownHeights && had != seen && offset().y + had >= Content->size().y) wanted = count - 1;  // it stays at its end
    fitLines();
    if (pattern) fitContent();
    ScrollArea::settle();
    if (!pattern) return;
    if (const int index = std::exchange(wanted, -1); index >= 0 && index < count) comeTo(index);
    const int first = firstVisible(), last = lastVisible();
    std::erase_if(shown, [&](auto& entry) {
        if (entry.first >= first && entry.first <= last) return false;
        spare.push_back(entry.second);
        return true;
    });
    std::vector<int> news;
    auto missing = [&] {  // what comes in may make room for more
        for (int i = firstVisible(); i <= lastVisible(); i++)
            if (!shown.contains(i)) return i;
        return -1;
    };
    for (int i = missing(); i >= 0; i = missing()) {
        bringIn(i);
        news.push_back(i);
    }
    if (ownHeights) fitContent();
    for (int i : news) settleLayout(*shown[i]);  // they are drawn in this frame
    for (ObjectRef row : spare) row->hide();
}
