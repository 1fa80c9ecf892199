#include "game/items/lookups.h"

#include "engine/screen/widget.h"
#include "game/core/data_manager.h"
#include "game/core/enum_of_items.h"
#include "game/core/goods_kinds.h"
#include "game/gear/kyvex_data.h"
#include "game/heroes/hero_data.h"
#include "game/items/gift_data.h"
#include "game/items/item_data.h"

Global<std::map<std::string, Sprite>> Lookups::spriteDic;

// ---- Pictures -----------------------------------------------------------------------------------------------------

Sprite Lookups::GetSprite(const std::string& key) {
    if (key.empty()) return findSprite("SkinBox1");
    auto [place, isNew] = spriteDic->try_emplace(key);
    Sprite& sprite = place->second;
    if (isNew) sprite = findSprite(key);
    if (!sprite) sprite = findSprite("name_xinjuese");
    return sprite;
}
Sprite Lookups::GetSprite(int goodsID, bool remove) {
    std::string name = GetItemsIcon(goodsID);
    return GetSprite(remove ? name.substr(0, name.rfind('_')) : name);
}

Sprite Lookups::GetTile(int goodsID, int quality) {
    if (kindOf(goodsID) == GoodsKind::Card) return Instance()->_CardQualityIcon[size_t(std::clamp(quality, 1, 6) - 1)];
    auto data = DataManager::Instance();
    if (auto item = data->Items[goodsID]) quality = item->Quality;
    else if (auto hero = (*data->Roles)[goodsID]) quality = hero->Rarity;
    else if (data->GiftBags[goodsID]) quality = 4;
    constexpr int kPlain = 3;
    return Instance()->SpriteOfQuality[std::clamp(quality ? quality : kPlain, 1, 6)];
}

static std::vector<Sprite> sprites(std::initializer_list<const char*> names) {
    std::vector<Sprite> all;
    for (const char* name : names) all.push_back(*name ? findSprite(name) : Sprite());
    return all;
}
void Lookups::readSprites() {
    SpriteOfQuality = sprites({"quality1", "quality1", "quality2", "quality3", "quality4", "quality5", "quality6"});
    _CardQualityIcon = sprites({"lv", "lan", "zi", "cheng", "hong", "ur"});
    SpriteOfBackpackBox = sprites({"cellLit", "cellChosen", "cell", "SkinBox1", "cellFree", "cellMarked"});
    Tags = sprites({"", "heroPower", "heroAgility", "heroEnergy"});
    Races = sprites({"", "raceKnight", "raceSpace", "raceBeast"});
    SpriteOfAttackType = sprites({"attack", "magicDefence", "life", "defence", "dodge", "star"});
    _StarIcon = sprites({"star", "emptyStar"});
    _ConsumablesIcon = sprites({"diamond", "gold", "荣誉币", "Vigor", "playerExp"});
}

void Lookups::SetCardQuailty(Ref<Image> image, int cardStart) {
    if (cardStart == 0) image->show("cardBg");
    else if (cardStart >= 1 && cardStart <= 6) image->sprite = _CardQualityIcon.at(cardStart - 1);
}
void Lookups::ShowPrisonStar(const std::vector<ObjectRef>& stars, int yellowStar) {
    for (size_t i = 0; i < stars.size(); i++)
        stars[i]->get<Image>()->sprite = _StarIcon.at(int(i) < yellowStar ? 0 : 1);
}

// ---- Texts --------------------------------------------------------------------------------------------------------

std::string Lookups::GetItemsIcon(GoodsId item) { return EnumOfItems::GetItemsType(item, ItemType::Icon); }
std::string Lookups::GetItmeName(GoodsId item) {
    if (int(item) == int(AllItems::玩家经验)) return "玩家经验";  // the tables have only a key for it
    const std::string name = EnumOfItems::GetItemsType(item, ItemType::Name);
    auto skin = kindOf(item) == GoodsKind::Skin ? (*DataManager::Instance()->Roles)[item] : nullptr;
    return skin ? name + "·" + skin->BackIcon : name;  // without its own name it would read as if the hero came
}

template <size_t count>
static std::string textAt(const char* const (&texts)[count], int place) {
    return place >= 0 && place < int(count) ? texts[place] : "";
}
std::string Lookups::GetRoleQuality(int Rarity) { return textAt({"", "普通", "稀有", "卓越", "史诗", "传说"}, Rarity); }
std::string Lookups::ShowSkillType(int skillType) {
    return textAt({"", "主动", "主动", "主动", "主动", "被动", "主动", "队长技能"}, skillType);
}

void Lookups::SetKyvNameColor(const KyvexsData& device, Ref<Label> text) {
    static const Colour byQuality[] = {
        {.12f, .62f, .42f}, {.18f, .48f, .92f}, {.54f, .25f, .82f}, {.78f, .47f, .03f}, {.89f, .25f, .24f}};
    text->text = device.Name;
    if (device.Quality >= 1 && device.Quality <= 5) text->colour = byQuality[device.Quality - 1];
}
