#pragma once
// Names and pictures of goods, heroes and ranks.
#include "engine/base/numbers.h"
#include "engine/core/global.h"
#include "engine/core/object.h"
#include "engine/screen/sprites.h"
#include "game/core/goods_ids.h"
#include "game/flow/topic.h"

class Image;
class Label;
struct KyvexsData;

class Lookups : public Topic<Lookups> {
public:
    static Global<std::map<std::string, Sprite>> spriteDic;
    static Sprite GetSprite(const std::string& key);            // always one: a stand-in for what is missing
    static Sprite GetSprite(int goodsID, bool remove = false);  // or without the last "_" part of its name
    static Sprite GetTile(int goodsID, int quality = 0);        // that goods lie on, in the colour of their rarity
    static void ClearSpriteDic() { spriteDic->clear(); }
    static Sprite RankLineBg(int key) { return GetSprite("rankline" + textOf(key)); }
    static Sprite headBoxSprite(int key) { return GetSprite("kuang" + textOf(key)); }
    static Sprite MultiRankSign(int key) { return GetSprite("cgz" + textOf(key)); }
    static Sprite RankSign(int key) { return GetSprite("ranksign" + textOf(key)); }
    static Sprite RankBox(int key) { return GetSprite("rankbox" + textOf(key)); }
    std::vector<Sprite> SpriteOfQuality;                   // frames, by quality
    std::vector<Sprite> _CardQualityIcon;                  // frames of cards, by quality - 1
    std::vector<Sprite> SpriteOfBackpackBox;               // cells: lit, chosen, plain, empty, a free place, marked
    std::vector<Sprite> Tags, Races;                       // of heroes, by AttackType and by Species
    std::vector<Sprite> SpriteOfAttackType;                // of skills
    std::vector<Sprite> _StarIcon;                         // lit, unlit
    std::vector<Sprite> _ConsumablesIcon;                  // diamonds, gold, honour, energy, experience
    void SetCardQuailty(Ref<Image> image, int cardStart);  // the frame of a card with so many stars
    void ShowPrisonStar(const std::vector<ObjectRef>& stars, int yellowStar);

    static std::string GetItemsIcon(GoodsId item);
    static std::string GetItmeName(GoodsId item);
    static std::string GetRoleQuality(int Rarity);
    static std::string ShowSkillType(int skillType);
    static void SetKyvNameColor(const KyvexsData& device, Ref<Label> text);
    static constexpr std::array attributeColor{"", "#7FFF00", "#FF00FF", "#FFD700", "#FF4500"};  // by rank
    static constexpr std::array EquipPartAttribute{"攻击力",   "暴击强化", "生命值",   "物理防御",
                                                   "穿刺伤害", "冷却缩减", "能量防御", "闪避强化"};  // two a part
    static constexpr std::array RaceName{"", "星甲人", "宇宙人", "怪兽"};
    static constexpr std::array KindName{"", "力量", "敏捷", "能量"};  // by AttackType

protected:
    void readSprites();
};
