#pragma once
// Heroes to choose for a fight, the same on the pages of all modes. Fights wear them out; who can't go on is covered.
//     <HeroChoice name="Heroes"/>
//     Heroes->show(canUse, {this, &Panel::draw}, {this, &Panel::choose});
//     void draw(int i, MultiHeroCell& cell) { cell.SetHero(*canUse[i], isUsed(i)), cell.SetSelect(isChosen(i)); }
#include "game/core/table_reader.h"
#include "game/ui/tile_list.h"

struct HeroData;

// What a hero has left: of his life, and of the fights that he may take part in.
struct MultiHeroData {
    static constexpr int kFightsADay = 5;
    int ID = 0;  // without his skin
    float HP = -100;
    int wearCount = kFightsADay;
    int worldBossCount = 0;  // above 0 he can't fight either

    MultiHeroData() = default;
    explicit MultiHeroData(int id) : ID(id) {}
    MultiHeroData(int id, float life, int fights) : ID(id), HP(life), wearCount(fights) {}
    explicit MultiHeroData(const std::string& text);
    std::string Format() const;  // "{0}_{1}_{2}"
    bool isSpent() const { return wearCount <= 0 || HP <= 0 || worldBossCount > 0; }
};

class MultiHeroCell : public Component {
public:
    bool canntUse = false;  // covered

    void SetData(const HeroData& hero, const MultiHeroData& state, int maxWear);
    void SetHero(const HeroData& hero, bool isUsed);  // of modes that use a hero up at once
    void SetLife(float part);                         // shown where fights leave wounds
    void SetMask(bool on);
    void SetSelect(bool on);
    void SetLeader(bool on) { Leader->setActive(on); }
    DESCRIBED

private:
    Ref<Tile> Face;
    ObjectRef Leader, Mask, Wear, Life;
    Ref<Box> WearValue, LifeValue;
};

class HeroChoice : public TileList {
public:
    // Presses on covered heroes are told too: the page says why he can't come.
    void show(const Rows<HeroData>& heroes, std::function<void(int, MultiHeroCell&)> draw, Action<int> press);
    DESCRIBED
};
