#pragma once
// All that there is to say about a card: its picture, what it gives, and the skill of the best ones.
//     <CardView name="Old"/>     Old->show(card);
#include "engine/screen/widget.h"

class Tile;
struct CardData;

class CardView : public Component {
public:
    // What was drawn for a card can be what it has already: one line says all of it, but for the first `apart`.
    void show(const CardData& card, size_t apart = 0);
    ObjectRef fact(size_t index) const { return Facts.at(index); }
    ObjectRef picture() const;
    DESCRIBED

private:
    Ref<Tile> Face;
    Ref<Label> Name, Skill;
    std::vector<ObjectRef> Facts;  // the first two are those of its kind
};
