#pragma once
#include "engine/screen/controls.h"

// Shows a part of its child "Content" and moves it by drags and the wheel.
class ScrollArea : public Touch {
public:
    Event<Vec2> scrolled;  // the new position, 0 to 1 in both directions
    bool across = false, upright = true, on = true;
    ObjectRef Content;

    // 0 is the start: left and top. Setting neither clamps nor reports at once: that is done before drawing.
    Vec2 position() const;
    void setPosition(Vec2 position);
    Vec2 offset() const;  // how far the content has moved, in points
    void setOffset(Vec2 offset);
    Vec2 velocity;
    void stop() { velocity = {}; }
    bool isHeld() const { return held; }  // by the player's finger

    void changeLook(Look& look, Box2 box) const override;
    bool drags() const override { return on; }
    void onPress(Vec2) override { stop(); }
    void onDrag(Vec2 way) override;
    void onDragEnd() override;
    void onCreated() override;
    void wheel(Vec2 turn);
    DESCRIBED

protected:
    friend struct ScrollSystem;
    virtual void settle();
    Vec2 room() const;  // how far the content can move
    Vec2 reported{-1, -1};
    bool held = false;
};

// A list with any number of rows, or of cells beside each other, that keeps only the visible ones as objects. The first
// child of "Content" is their pattern.
class RecyclingList : public ScrollArea {
public:
    float rowHeight = 100, gap = 10;
    int columns = 1;          // one is as wide as the list; more keep the pattern's width. 0: as many as fit
    int mostLines = 0;        // seen at once, if not 0: where there is more room they are higher than `rowHeight`
    bool ownHeights = false;  // each row is as high as it needs; one that wasn't seen yet counts as `rowHeight`

    void setRows(int count, Action<int, ObjectRef> fill);  // called for each row that comes into view
    void refresh();                                        // fills the visible rows again, keeping the place
    void jumpTo(int index);
    int rows() const { return count; }
    int perLine() const;
    int firstVisible() const;
    int lastVisible() const;
    ObjectRef row(int index) const;  // none if it isn't in view
    DESCRIBED

protected:
    void settle() override;

private:
    void takePattern();
    void fitLines();
    void fitContent();
    void place(int index, ObjectRef row) const;
    void bringIn(int index);
    void measure(int index, ObjectRef row);
    void comeTo(int index);
    float topOf(int index) const;
    ObjectRef pattern;
    std::map<int, ObjectRef> shown;
    std::vector<ObjectRef> spare;
    int count = 0;
    Action<int, ObjectRef> fill;
    std::vector<float> tops{0};  // with heights of their own: where each row begins, and where another one would
    int wanted = -1;             // the row to jump to, where that is only known once the rows there are
    float seen = 0;              // how much of it the list showed last
    float lowest = 0;            // the authored `rowHeight`, once `mostLines` counts
};
