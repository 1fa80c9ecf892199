#include "game/ui/tile.h"

#include "engine/base/text.h"
#include "game/cards_skins/card_data.h"
#include "game/core/goods_kinds.h"
#include "game/flow/models.h"
#include "game/heroes/hero_data.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/lookups.h"
#include "game/items/top_bar.h"
#include "game/ui/goods_info.h"
#include "game/ui/says_name.h"

DESCRIBE_TYPE(Tile, fields(Frame, Icon, Kind, Count, Level, Stars, Shine, Chosen, Lock, New, Dot),
              optional(Race, Effect))

void Tile::shine(int quality) {
    constexpr int kShining = 5;
    Shine->setActive(quality >= kShining);
}

int Tile::qualityOf(Sprite frame) {
    auto& frames = Lookups::Instance()->SpriteOfQuality;
    auto found = std::ranges::find(frames, frame);
    return found == frames.end() ? 0 : int(found - frames.begin());
}

static void tellName(const Tile& tile, int goods, int count = 1) {
    auto name = tile.object()->above<SaysName>();
    if (!name) return;
    name->goods = goods;
    name->count = count;
}

void showFramed(const Ref<Image>& frame, const Ref<Image>& icon, int goods, int quality) {
    const bool isCard = kindOf(goods) == GoodsKind::Card;  // its own frame is narrow, and its picture fills it
    frame->sprite = isCard || !quality ? Lookups::GetTile(goods, quality)
                                       : Lookups::Instance()->SpriteOfQuality.at(size_t(quality));
    icon->sprite = Lookups::GetSprite(goods);
    icon->object()->setScale(isCard ? .88f : 1);
}
void markFragment(const Ref<Image>& mark, int goods) {
    const auto item = ItemDataManager::Instance()->getItemInfo(goods);
    const auto kind = item ? item->Item_Type() : ItemTypeEnum();
    const bool isFragment = kind == ItemTypeEnum::角色碎片 || kind == ItemTypeEnum::皮肤能量碎片;
    mark->object()->setActive(isFragment);
    if (isFragment) mark->sprite = findSprite("roundBlue:puzzle");
}
void showCount(const Ref<Label>& label, int count) {
    constexpr float kSmall = 72;  // six digits are wider than a tile, and five wider than a small one
    const float side = label->object()->parent()->size().x;
    label->text = ConsumeAndSettingManager::shortCount(count, side < kSmall ? 10000 : 100000);
    label->object()->setActive(count > 1);
}

void Tile::showGoods(int goods, int count, int quality) {
    tellName(*this, goods, count);
    showFramed(Frame, Icon, goods, quality);
    shine(qualityOf(Frame->sprite));
    for (ObjectRef part : {Level->object(), Stars}) part->hide();
    if (Race) Race->object()->hide();
    markFragment(Kind, goods);
    showCount(Count, count);
}

void Tile::showGoods(const std::vector<GoodsInfo>& goods, size_t place) {
    object()->setActive(place < goods.size());
    if (place < goods.size()) showGoods(goods[place].Type, goods[place].Num);
}
void Tile::showRow(const std::vector<Ref<Tile>>& tiles, const std::vector<GoodsInfo>& goods) {
    for (size_t i = 0; i < tiles.size(); i++) tiles[i]->showGoods(goods, i);
}

void Tile::showHero(const HeroData& hero) {
    auto lookups = Lookups::Instance();
    tellName(*this, hero.heroID());
    Frame->sprite = lookups->SpriteOfQuality.at(size_t(hero.Quality));
    Icon->sprite = Lookups::GetSprite(hero.RoleIcon);
    shine(hero.Quality);
    Kind->object()->show();
    Kind->sprite = lookups->Tags.at(size_t(hero.AttackType));
    constexpr float kRoomForBoth = 92;
    Race->object()->setActive(object()->size().x >= kRoomForBoth);
    Race->sprite = lookups->Races.at(size_t(hero.Species));
    showLevel(hero.Level);
    showStars(hero.Quality);
    Count->object()->hide();
}

void Tile::showCard(const CardData& card) {
    constexpr int kBest = 6;
    Lookups::Instance()->SetCardQuailty(Frame, card.Quality);
    Icon->sprite = Lookups::GetSprite(card.icon);
    shine(card.Quality);
    for (ObjectRef part : {Kind->object(), Level->object(), Count->object()}) part->hide();
    if (card.Quality < kBest) showStars(card.Quality);
    else Stars->hide();
    if (!Effect) return;
    Effect->setActive(card.Quality >= kBest);
    if (Effect->shown()) Models::SetCardEffect(Effect, card.icon);
}

void Tile::showLevel(int level, const char* before) {
    Level->object()->show();
    Level->text = before + textOf(level);
}
void Tile::showStars(int count) {
    Stars->show();
    auto stars = Stars->children();
    for (size_t i = 0; i < stars.size(); i++) stars[i]->setActive(int(i) < count);
}

void Tile::lock(bool on) {
    Lock->setActive(on);
    if (on) hideLevel();
    constexpr float kHintOfColour = .35f;  // so that he who isn't there yet is worth looking forward to
    Frame->grey = on ? 1.f : 0.f;
    Icon->grey = on ? 1 - kHintOfColour : 0.f;
}

void Tile::markKept(bool on) {
    if (!on) return;
    Kind->object()->show();
    Kind->sprite = Lookups::GetSprite("lock");
}

Ref<Tile> fillPlace(const ObjectRef& place, bool isFilled) {
    place->child("Free")->setActive(!isFilled);
    place->child("Face")->setActive(isFilled);
    return isFilled ? place->child("Face")->get<Tile>() : Ref<Tile>();
}
