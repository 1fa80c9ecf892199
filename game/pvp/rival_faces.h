#pragma once
// How pages show players' heroes.
//     <LineUpFaces name="Heroes"/>     Heroes->show(user.pvpData);
//     <MultiPvpHero name="Mine0"/>     Mine0->show(hero, .4f);
#include "engine/core/component.h"

class Box;
class Tile;
struct HeroData;
struct PvpData;

// The three of a line-up, as the service tells of them
class LineUpFaces : public Component {
public:
    void show(const PvpData& team);
    DESCRIBED

private:
    std::vector<Ref<Tile>> roles;
};

// A hero who fights, and which part of his life he has left
class MultiPvpHero : public Component {
public:
    void show(const HeroData& hero, float life = 1);
    DESCRIBED

private:
    Ref<Tile> head;
    Ref<Box> Hp;
};
