#pragma once
// Rows, columns and grids place the children of their object. Children with an anchor of their own float; hidden ones
// take no room. Where a row or column is too narrow, a text that shrinks (see Overflow) gives way to the others.
#include "engine/screen/widget.h"

ENUM(Pack, Start, Middle, End, Spread)  // along the row or column
// Across it. Level: the upper edges of a row's children stand in one line, and together they are in the middle.
ENUM(Cross, Start, Middle, End, Level)

class Layout : public Widget {
public:
    float spacing = 10;
    std::vector<float> padding{0};  // one for all sides, or left, bottom, right, top
    virtual void place(Object& object) = 0;

protected:
    struct Edges {
        float left, bottom, right, top;
    };
    Edges edges() const;
};

class Row : public Layout {
public:
    Pack pack = Pack::Start;
    Cross align = Cross::Middle;
    void place(Object& object) override;
    Vec2 contentSize(float width) const override;
    DESCRIBED
};

class Column : public Layout {
public:
    Pack pack = Pack::Start;
    Cross align = Cross::Start;
    void place(Object& object) override;
    Vec2 contentSize(float width) const override;
    DESCRIBED
};

class Grid : public Layout {
public:
    Vec2 cellSize{100, 100};
    Vec2 gap{10, 10};
    int columns = 0;             // 0: as many as fit
    Cross align = Cross::Start;  // End: also a last row that isn't full ends at the right
    void place(Object& object) override;
    Vec2 contentSize(float width) const override;
    int columnsIn(float width) const;
    DESCRIBED
};

void settleLayout(Object& object);  // it and all below, now
// What an object would like to be, wrapped at a width if one is given.
Vec2 preferredSize(const Object& object, float width = -1);
