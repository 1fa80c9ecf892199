#include "game/heroes/hero_stage.h"

#include "engine/base/lists.h"
#include "engine/core/animator.h"
#include "engine/screen/widget.h"
#include "engine/world/figure.h"
#include "game/battle/skills/skill_data.h"
#include "game/flow/models.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skin_data_manager.h"
#include "game/items/lookups.h"
#include "game/ui/audio_manager.h"
#include "game/ui/base_panel.h"

DESCRIBE_TYPE(HeroStage, fields(Model), calls(Turn, Poke))

void HeroStage::onEnabled() {
    if (!facing) facing = Model->angles().y;
    Model->setAngles({0, *facing, 0});
}

// He moves also in windows that stop the time.
void HeroStage::present(const HeroData& hero) {
    stand(Model, hero);
    if (auto animator = Model->below<Animator>(Hidden::With)) animator->unscaled = true;
}
void HeroStage::stand(ObjectRef place, const HeroData& hero) {
    constexpr Vec2 kUsualRoom{6, 2.8f};
    AnyPanel::SetModel(place, Models::GetRoleModel(hero.RoleModel));
    auto figure = place->below<Figure>();
    if (!figure) return;
    const Vec2 room = place->size().x > 0 ? place->size() : kUsualRoom;
    const Span3& around = figure->model().around();
    place->setScale(std::min({1.f, room.x / around.size().x, room.y / around.high.y}));
}

void HeroStage::Turn(Vec2 way) {
    constexpr float kDegreesAPoint = .6f;
    stopTweens(Model);
    Model->setAngles({0, Model->angles().y - way.x * kDegreesAPoint, 0});
}

void HeroStage::Poke() {
    static constexpr std::array kReactions{"Wave", "Jump", "Show"};
    AudioManager::Instance()->PlayButton(AudioName::按钮点击);
    turnTo(Model, {0, *facing, 0}, .3f).unscaled();
    react(kReactions[size_t(pokes++) % kReactions.size()]);
}

void HeroStage::react(const std::string& state) {
    if (auto animator = Model->below<Animator>()) animator->play(state);
}

// A blow, one at all around, help, or what always holds.
Sprite skillSprite(const SkillData& skill) {
    static constexpr std::array<std::string_view, 9> kAround{"spin",   "slam",  "leap", "orbit", "quake",
                                                             "vortex", "field", "rain", "bomb"};
    enum { Self = 2, Team = 3 };
    const char* tile = skill.Move.empty()                                   ? "skillAlways"
                       : skill.SkillType == Self || skill.SkillType == Team ? "skillHelp"
                       : contains(kAround, skill.Move)                      ? "skillAround"
                                                                            : "skillBlow";
    return Lookups::GetSprite(tile + (":" + skill.Icon));
}

void showSkills(const std::vector<Ref<Image>>& icons, const HeroData& hero) {
    for (size_t i = 0; i < icons.size(); i++) {
        auto skill = RoleDataManager::Instance()->getRoleSkill(hero, int(i));
        icons[i]->sprite = skillSprite(*skill);
        icons[i]->object()->parent()->child("Name")->get<Label>()->text = skill->Name;
    }
}

void showSkinRarity(ObjectRef mark, int skin) {
    static constexpr std::array kNames{"", "普通", "卓越", "史诗", "传说"};
    const int rarity = HeroId::isSkin(skin) ? SkinDataManager::getSkinRarity(skin) : 0;
    mark->setActive(rarity > 0 && rarity < int(kNames.size()));
    if (mark->shown()) mark->child("Text")->get<Label>()->text = kNames[size_t(rarity)];
}
