/*
 * Draws one hero of a choice with his wear, life, cover and mark, and turns a hero's state into
 * text and back. SetData goes through SetHero, which first brings the cell back to a plain one, so
 * whatever a page wants besides has to be set afterwards.
 */
#include "game/pvp/multi_hero_cell.h"

#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "game/heroes/hero_data.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(MultiHeroCell, fields(Face, Leader, Mask, Wear, WearValue, Life, LifeValue))
DESCRIBE_TYPE(HeroChoice)

MultiHeroData::MultiHeroData(const std::string& text) : HP(0), wearCount(0) {
    // Parts that are missing leave the zeros set above: "5003_812" gives a hero with life but no
    // fights, who counts as spent.
    auto parts = split(text, "_");
    if (parts.size() > 0) ID = readInt(parts[0], 0);
    if (parts.size() > 1) HP = readFloat(parts[1], 0);
    if (parts.size() > 2) wearCount = readInt(parts[2], 0);
}
std::string MultiHeroData::Format() const { return fillIn("{0}_{1}_{2}", ID, HP, wearCount); }

void MultiHeroCell::SetData(const HeroData& hero, const MultiHeroData& state, int maxWear) {
    SetHero(hero, state.isSpent());
    Wear->show();
    // With a maxWear of 5, three fights left fill 0.6 of the bar.
    WearValue->amount = clamp01(float(state.wearCount) / float(maxWear));
}
void MultiHeroCell::SetHero(const HeroData& hero, bool isUsed) {
    Face->showHero(hero);
    Wear->hide();
    Life->hide();
    SetLeader(false);
    SetSelect(false);
    SetMask(isUsed);
}
void MultiHeroCell::SetLife(float part) {
    Life->show();
    LifeValue->amount = clamp01(part);
}
void MultiHeroCell::SetMask(bool on) {
    canntUse = on;
    Mask->setActive(on);
}
void MultiHeroCell::SetSelect(bool on) { Face->choose(on); }

void HeroChoice::show(const Rows<HeroData>& heroes, std::function<void(int, MultiHeroCell&)> draw, Action<int> press) {
    TileList::show(int(heroes.size()),
                   Action<int, Ref<Tile>>(
                       this, [draw](int i, Ref<Tile> tile) { draw(i, *tile->object()->above<MultiHeroCell>()); }),
                   std::move(press));
}
