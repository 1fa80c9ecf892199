#pragma once
// How pages show players and their heroes.
//     <PlayerFace name="Face"/>        Face->show(user.baseData);
//     <LineUpFaces name="Heroes"/>     Heroes->show(user.pvpData);
//     <MultiPvpHero name="Mine0"/>     Mine0->show(hero, .4f);
#include "engine/core/component.h"

class Box;
class Image;
class Label;
class Tile;
struct HeroData;
struct PlayerData;
struct PvpData;

// His picture, in the frame of his VIP level
class PlayerFace : public Component {
public:
    void show(const PlayerData& player);
    void show(const std::string& icon, int vip);
    DESCRIBED

private:
    Ref<Image> HeadImage, headBox;
    Ref<Label> vipLevel;
};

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
