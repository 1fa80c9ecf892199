#pragma once
// The one tile for goods, heroes and skins: a picture on the colour of its quality, and in its corners what there is to
// say about it. The best two qualities shine. The element of the same name has all of it:
//     <Tile name="Prize"/>     Prize->showGoods(2002, 30);
//     <Tile name="Leader"/>    Leader->showHero(hero), Leader->choose(true);
#include "engine/screen/widget.h"

struct CardData;
struct GoodsInfo;
struct HeroData;

class Tile : public Component {
public:
    void showGoods(int goods, int count = 1, int quality = 0);          // quality 0: that of the goods
    void showGoods(const std::vector<GoodsInfo>& goods, size_t place);  // one of them; hidden if there are fewer
    static void showRow(const std::vector<Ref<Tile>>& tiles, const std::vector<GoodsInfo>& goods);
    void showHero(const HeroData& hero);
    void showCard(const CardData& card);  // best on the element CardTile, which has a card's shape
    void showLevel(int level, const char* before = "等级:");
    void showGear(const auto& piece) {  // equipment or a rune
        showGoods(piece.ID, 1, piece.Quality);
        showLevel(piece.Level, "+");
    }
    void hideLevel() { Level->object()->hide(); }
    void showStars(int count);
    void shine(int quality);             // from the fifth on
    static int qualityOf(Sprite frame);  // 0: it isn't that of a quality
    void choose(bool on) { Chosen->setActive(on); }
    void lock(bool on);      // he isn't the player's yet
    void markKept(bool on);  // a small lock on what was just shown: it can't be sold or used up
    void markNew(bool on) { New->setActive(on); }
    void markDot(bool on) { Dot->setActive(on); }
    DESCRIBED

private:
    Ref<Image> Frame, Icon, Kind;
    Ref<Label> Count, Level;
    ObjectRef Stars, Shine, Chosen, Lock, New, Dot;
    Ref<Image> Race;   // where a hero comes from: small tiles leave it out, others have no place for it
    ObjectRef Effect;  // what moves over the best cards
};

// What all cells for goods have in common, those of a fight's prizes, too: the picture in its frame, and how many there
// are, on the tile that holds the label.
void showFramed(const Ref<Image>& frame, const Ref<Image>& icon, int goods, int quality = 0);
void markFragment(const Ref<Image>& mark, int goods);  // a hero's: it has his own picture, and often his bare name
void showCount(const Ref<Label>& label, int count);

// A place for something: its part Free shows until it is filled, then its tile, Face. Gives the tile; none while it is
// free.
//     if (auto tile = fillPlace(Sockets[0], bool(gem))) tile->showGoods(gem->ID);
Ref<Tile> fillPlace(const ObjectRef& place, bool isFilled);
