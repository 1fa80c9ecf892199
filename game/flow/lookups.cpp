// Names, pictures and short lists that all screens ask for.
#include "engine/base/lists.h"
#include "engine/core/animator.h"
#include "engine/core/template.h"
#include "engine/screen/widget.h"
#include "engine/world/figure.h"
#include "engine/world/particles.h"
#include "game/core/data_manager.h"
#include "game/flow/ui_game_manager.h"
#include "game/gear/kyvex_data.h"
#include "game/heroes/hero_data.h"
#include "game/items/gift_data.h"
#include "game/items/item_data.h"

// ---- Pictures -----------------------------------------------------------------------------------------------------

Sprite UIGameManager::GetSprite(const std::string& key) {
    if (key.empty()) return findSprite("SkinBox1");
    auto [place, isNew] = spriteDic->try_emplace(key);
    // Each key is searched for only once. If nothing is found, the substitute picture is stored
    // under that key, so later calls get it without another search.
    if (isNew && !(place->second = findSprite(key))) place->second = findSprite("name_xinjuese");
    return place->second;
}
// `remove` cuts the name at its last underscore: "a_b_3" becomes "a_b". A name without one stays
// whole, since rfind then gives npos.
Sprite UIGameManager::GetSprite(int goodsID, bool remove) {
    std::string name = GetItemsIcon(goodsID);
    return GetSprite(remove ? name.substr(0, name.rfind('_')) : name);
}

// The quality passed in counts only for goods that are neither item, hero nor gift bag; otherwise
// their own replaces it.
Sprite UIGameManager::GetTile(int goodsID, int quality) {
    auto data = DataManager::Instance();
    if (auto item = data->Items[goodsID]) quality = item->Quality;
    else if (auto hero = (*data->Roles)[goodsID]) quality = hero->Rarity;
    else if (data->GiftBags[goodsID]) quality = 4;
    constexpr int kPlain = 3;
    // 0 means unknown and becomes 3; the rest is held within 1 to 6, so 9 gives the sixth picture
    // and -1 the first.
    return Instance()->SpriteOfQuality[std::clamp(quality ? quality : kPlain, 1, 6)];
}

static std::vector<Sprite> sprites(std::initializer_list<const char*> names) {
    std::vector<Sprite> all;
    // An empty name gives an empty sprite, which keeps the later ones at their places.
    for (const char* name : names) all.push_back(*name ? findSprite(name) : Sprite());
    return all;
}
// The order in each list is its meaning, as other code picks by index. "quality1" stands twice so
// that the index equals the quality: 4 gives "quality4". Insert nothing in the middle.
void UIGameManager::readSprites() {
    SpriteOfQuality = sprites({"quality1", "quality1", "quality2", "quality3", "quality4", "quality5", "quality6"});
    _CardQualityIcon = sprites({"lv", "lan", "zi", "cheng", "hong", "ur"});
    SpriteOfBackpackBox = sprites({"cellLit", "cellChosen", "cell", "SkinBox1", "cellFree", "cellMarked"});
    Tags = sprites({"", "heroPower", "heroAgility", "heroEnergy"});
    Races = sprites({"", "raceKnight", "raceSpace", "raceBeast"});
    SpriteOfAttackType = sprites({"attack", "magicDefence", "life", "defence", "dodge", "star"});
    _StarIcon = sprites({"star", "emptyStar"});
    _ConsumablesIcon = sprites({"diamond", "gold", "荣誉币", "Vigor", "playerExp"});
}

void UIGameManager::SetCardQuailty(Ref<Image> image, int cardStart) {
    // Card pictures count from 0, so 1 gives "lv" and 6 gives "ur". Outside 0 to 6 the image keeps
    // what it had.
    if (cardStart == 0) image->show("cardBg");
    else if (cardStart >= 1 && cardStart <= 6) image->sprite = _CardQualityIcon.at(cardStart - 1);
}
void UIGameManager::ShowPrisonStar(const std::vector<ObjectRef>& stars, int yellowStar) {
    // With five stars and yellowStar at 3, the first three are filled and the last two empty. Zero
    // or less empties all of them.
    for (size_t i = 0; i < stars.size(); i++)
        stars[i]->get<Image>()->sprite = _StarIcon.at(int(i) < yellowStar ? 0 : 1);
}

// ---- Figures ------------------------------------------------------------------------------------------------------

ObjectRef UIGameManager::GetRoleModel(const std::string& ModelName) {
    // The prefix and the "_pose" ending keep the three kinds of one model apart, since they are
    // all children of the same object and found again by name.
    return heroModel("M" + ModelName, ModelName, "Idle");
}
ObjectRef UIGameManager::GetDRoleModel(const std::string& ModelName) {
    return heroModel("D" + ModelName, ModelName, "Wave");
}
ObjectRef UIGameManager::GetSRoleModel(const std::string& ModelName) {
    return heroModel("M" + ModelName + "_pose", ModelName, "Win");
}

// Makes a model at the first request, hidden, and returns the same object afterwards, so what one
// caller changes on it the next will see. The look comes from the first hero row with this model
// name; if there is none, the result is empty.
ObjectRef UIGameManager::heroModel(const std::string& name, const std::string& ModelName, const char* state) {
    if (ObjectRef made = object()->child(name)) return made;
    for (auto& row : *DataManager::Roles) {
        if (row->RoleModel != ModelName) continue;
        addCharacter(ModelName, row->look());
        ObjectRef model = Object::makeHidden(name, object());
        model->add<Figure>()->character = ModelName;
        auto animator = model->add<Animator>();
        animator->animations = "hero", animator->first = state, animator->blend = .2f;
        return model;
    }
    return {};
}

// Like heroModel it keeps one hidden object per name. An unknown effect gives an empty reference.
ObjectRef UIGameManager::GetCardEffect(const std::string& cardIcon) {
    if (ObjectRef made = object()->child(cardIcon)) return made;
    if (!contains(effectNames(), cardIcon)) return {};
    ObjectRef effect = Object::makeHidden(cardIcon, object());
    auto particles = effect->add<Particles>();
    particles->effect = cardIcon;
    particles->order = 150;
    return effect;
}
void UIGameManager::SetCardEffect(ObjectRef parent, const std::string& cardIcon) {
    // The first child is taken for the old effect, so the parent should hold nothing else there.
    // It goes even if the new effect is unknown, and the place then stays empty.
    if (ObjectRef old = parent->child(0)) old->destroyNow();
    ObjectRef effect = GetCardEffect(cardIcon);
    if (!effect) return;
    // A copy is shown, because the kept object has to stay hidden under its own parent for the
    // next request.
    ObjectRef shown = copyOf(effect, {.parent = parent, .position = Vec3()});
    // Half the parent's height is the scale: a height of 200 gives 100.
    shown->setScale(parent->size().y / 2);
    shown->show();
}

// ---- Texts --------------------------------------------------------------------------------------------------------

std::string UIGameManager::GetItemsIcon(GoodsId item) { return EnumOfItems::GetItemsType(item, ItemType::Icon); }
std::string UIGameManager::GetItmeName(GoodsId item) { return EnumOfItems::GetItemsType(item, ItemType::Name); }

// The size comes from the array itself, so a table can grow without a second number to keep in
// step. Places outside it give an empty text.
template <size_t count>
static std::string textAt(const char* const (&texts)[count], int place) {
    return place >= 0 && place < int(count) ? texts[place] : "";
}
std::string UIGameManager::GetRoleQuality(int Rarity) {
    // Counts from 1, hence the empty first text: 2 gives 史诗, while 0 and 6 give nothing.
    return textAt({"", "传说", "史诗", "卓越", "稀有", "魔王"}, Rarity);
}
std::string UIGameManager::ShowSkillType(int skillType) {
    return textAt({"", "主动", "主动", "主动", "主动", "被动", "主动", "队长技能"}, skillType);
}

void UIGameManager::SetKyvNameColor(const KyvexsData& device, Ref<Label> text) {
    static const Colour byQuality[] = {{0, 1, 0}, {0, 0, 1}, {180 / 255.f, 0, 1}, {1, 165 / 255.f, 0}, {1, 0, 0}};
    text->text = device.Name;
    // Qualities 1 to 5 use colours 0 to 4. With any other the label keeps its colour, though its
    // text has already changed.
    if (device.Quality >= 1 && device.Quality <= 5) text->colour = byQuality[device.Quality - 1];
}

// ---- Exceptions among heroes, skins and fragments -----------------------------------------------------------------

static std::vector<int> ids(std::initializer_list<std::array<int, 2>> spans) {
    std::vector<int> all;
    for (auto [first, last] : spans)
        for (int id = first; id <= std::max(first, last); id++) all.push_back(id);
    return all;
}

const std::vector<int> UIGameManager::CANNT_USE_DEBRIS_ROLE =
    ids({{5006}, {5014}, {5018}, {5025, 5026}, {5029, 5036}, {5038, 5046}, {5048}, {5050, 5053}, {5056, 5060}});
const std::vector<int> UIGameManager::CANNT_CREAT_DEBRIS =
    ids({{2006}, {2014}, {2018}, {2025}, {2035, 2041}, {2044, 2046}, {2055}, {2194}, {2067, 2071}});
const std::vector<int> UIGameManager::CannotGetExp = ids({{5036}, {5038, 5043}, {5050}});

static const std::vector<int> noSkinBouns = ids({{5025}, {5127, 5131}, {5029}, {5134}});
static const std::vector<int> notSellSkin = ids({{5025}, {5127, 5131}, {5136, 5137}, {5150, 5156}});
static const std::vector<int> specialSkin = ids({{5132}, {5134}, {5136, 5137}, {5141}, {5150, 5156}});

std::vector<int> UIGameManager::GetRoleSkinList(int roleId) {
    auto row = DataManager::Roles[roleId];
    return row ? row->skins : std::vector<int>();
}
int UIGameManager::FindSkinPos(const HeroData& role, int curRoleSkinID) { return indexOf(role.skins, curRoleSkinID); }
// Compares place by place and returns the skin's skills that differ; what one list has beyond the
// other's length is ignored. {1, 2, 3} against {1, 5, 3, 7} gives {5}.
std::vector<int> UIGameManager::GetSkinDiffentSkill(const std::vector<int>& roleSkillBox,
                                                    const std::vector<int>& skinSkillBox) {
    std::vector<int> changed;
    for (size_t i = 0; i < std::min(roleSkillBox.size(), skinSkillBox.size()); i++)
        if (roleSkillBox[i] != skinSkillBox[i]) changed.push_back(skinSkillBox[i]);
    return changed;
}
// -1 marks a skin that has no price, and this is asked first, whatever its rarity. Fewer than two
// entries in `skins` give 0. Otherwise rarity 2 costs 500, rarity 3 costs 750 and every other one
// 1000.
int UIGameManager::GetSkinMoney(const HeroData& skin) {
    if (contains(notSellSkin, skin.RoleID) || IsSpecialSkin(skin.RoleID)) return -1;
    if (skin.skins.size() < 2) return 0;
    return skin.SkinRarity == 2 ? 500 : skin.SkinRarity == 3 ? 750 : 1000;
}
bool UIGameManager::IsSpecialSkin(int skinId) { return contains(specialSkin, skinId); }
// The list holds the exceptions, so an id that nobody has entered counts as having a bonus.
bool UIGameManager::IsHaveSkinBouns(int roleId) { return !contains(noSkinBouns, roleId); }
