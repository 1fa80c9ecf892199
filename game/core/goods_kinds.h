#pragma once
// The families of goods. All that a player can own, win or spend shares one space of ids, and the id tells the family:
//     if (kindOf(6003) == GoodsKind::Equipment) ...
// GoodsGrants::AddAllData gives each in its own way.
#include <climits>

enum class GoodsKind {
    None,
    Item,  // currencies, too
    Rune,
    Fragment,
    Card,
    GiftBox,
    Hero,
    Skin,
    Equipment,
    Device,
    Pack,
    PowerGem,
    HeroRow,  // further rows of the hero table: they have names and pictures, but can't be given
    Bundle
};

struct GoodsFamily {
    GoodsKind kind = GoodsKind::None;
    int first = 0, last = 0;
    int least = 1, most = 1000;  // that can be given at once
};

// Items and fragments are only counted, and a number below 0 takes some away. Each of all others has a place of its own
// in the save, so that more than 1000 at once can only be a mistake.
inline constexpr GoodsFamily kGoodsFamilies[]{{GoodsKind::Item, 1, 1000, INT_MIN, INT_MAX},
                                              {GoodsKind::Rune, 1001, 2000},
                                              {GoodsKind::Fragment, 2001, 3000, INT_MIN, INT_MAX},
                                              {GoodsKind::Card, 3001, 4000},
                                              {GoodsKind::GiftBox, 4001, 5000},
                                              {GoodsKind::Hero, 5001, 5100, 1, 80},  // the number is his level
                                              {GoodsKind::Skin, 5101, 6000},
                                              {GoodsKind::Equipment, 6001, 6500},
                                              {GoodsKind::Device, 6501, 7000},
                                              {GoodsKind::Pack, 7001, 7022},
                                              {GoodsKind::PowerGem, 15001, 15200},
                                              {GoodsKind::HeroRow, 15201, 15500},
                                              {GoodsKind::Bundle, 90001, 90099}};
inline constexpr int kShadowOfHero = 300;  // the shadow that fights in a hero's stages has his id and this

constexpr GoodsFamily familyOf(int id) {
    for (auto& family : kGoodsFamilies)
        if (id >= family.first && id <= family.last) return family;
    return {};
}
constexpr GoodsKind kindOf(int id) { return familyOf(id).kind; }
