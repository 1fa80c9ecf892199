// What the display of a fight tells while it runs: states, bosses, finds and guests.
#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/controls.h"
#include "game/battle/combatants/buff_data.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/data_manager.h"
#include "game/core/enum_of_items.h"
#include "game/core/goods_kinds.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"
#include "game/flow/screen_parts.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/lookups.h"
#include "game/stages/fighting_panel_manager.h"
#include "game/stages/guide_manager.h"
#include "game/ui/audio_manager.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"

// ---- States -------------------------------------------------------------------------------------------------------

ObjectRef FightingPanelManager::addIcon(Shown what, const std::string& sprite) {
    what.cell = copyOf(BuffCell, {.parent = Buffs});
    what.cell->show();
    part(what.cell, "Icon")->get<Image>()->sprite = Lookups::GetSprite(sprite);
    auto touch = what.cell->get<Touch>();
    touch->press.add(this, [this, what] { OnPointDowm(what); });
    touch->release.add(this, &FightingPanelManager::OnPointUp);
    shown.push_back(what);
    return what.cell;
}
void FightingPanelManager::dropCell(ObjectRef cell) {
    if (cell == explained) OnPointUp();
    if (cell) cell->destroy();
}
void FightingPanelManager::AddBuffShow(int id, float time, float num) {
    RemoveBuffShow(id);
    auto buff = DataManager::Instance()->Buffs[id];
    if (!buff) return;
    ObjectRef cell = addIcon({id, "", buff->Name, buff->Describe, {}}, buff->Icon);
    fill(cell, "Rest", time == kForever ? 0 : .001f);
    part(cell, "Count")->get<Label>()->text = textOf(int(num));
}
void FightingPanelManager::UpdateBuffCD(int id, float all, float left, float num) {
    constexpr float kSoon = 3;
    for (auto& one : shown) {
        if (one.buff != id) continue;
        fill(one.cell, "Rest", all > 0 ? 1 - left / all : 0);
        part(one.cell, "Count")->get<Label>()->text = textOf(int(num));
        one.cell->get<Group>()->alpha = left > 0 && left < kSoon ? .6f + .4f * std::cos(left * 9) : 1;
    }
}
void FightingPanelManager::RemoveBuffShow(int id) {
    std::erase_if(shown, [&](auto& one) { return one.buff == id && (dropCell(one.cell), true); });
}
void FightingPanelManager::AddPassSkillShow(const std::string& icon, int skillId) {
    if (icon.empty()) return logError("a passive skill without an icon: " + textOf(skillId));
    RemovePassSkillShow(icon);
    auto skill = DataManager::Instance()->Skills[skillId];
    addIcon({-1, icon, skill ? skill->Name : "", skill ? skill->Describe : "", {}}, icon);
}
void FightingPanelManager::RemovePassSkillShow(const std::string& icon) {
    std::erase_if(shown, [&](auto& one) { return one.buff < 0 && one.icon == icon && (dropCell(one.cell), true); });
}
void FightingPanelManager::ClearBuff() {
    for (auto& one : std::exchange(shown, {})) dropCell(one.cell);
}

// What an icon means, for as long as it is pressed.
void FightingPanelManager::OnPointDowm(const Shown& what) {
    explained = what.cell;
    TipName->text = what.name;
    TipContext->text = what.meaning;
    Box2 cell = what.cell->worldBox();
    Tip->setWorldPosition({cell.low.x, cell.low.y - 12, 0});
    Tip->show();
}
void FightingPanelManager::OnPointUp() {
    explained = {};
    Tip->hide();
}

// ---- Bosses -------------------------------------------------------------------------------------------------------

void FightingPanelManager::OpenBossShow(const std::string& name) {
    CloseBossShow();
    for (ObjectRef part : object()->children())
        if (part->shown() && part != BossShow) {
            part->hide();
            hiddenForBoss.push_back(part);
        }
    if (auto level = LevelManger::Instance(); level && level->OverHeads) level->OverHeads->hide();
    if (name.empty()) return;  // he has been introduced before
    BossName->text = name;
    BossShow->show();
    canReturn = std::exchange(ScreenParts::Instance()->isCanReturn, false);
    AudioManager::Instance()->PlayBGM(AudioName::BOSS出场音效);
}
void FightingPanelManager::CloseBossShow() {
    if (BossShow->shown()) {
        if (auto guide = *GuideManager::Instance) guide->showLastSkill();
        ScreenParts::Instance()->isCanReturn = canReturn;
        bool isWorldBoss = Play::now->isAgainstWorldBoss();
        AudioManager::Instance()->PlayBGM(isWorldBoss ? AudioName::暄铖靖战 : AudioName::boss战1);
    }
    BossShow->hide();
    for (ObjectRef part : std::exchange(hiddenForBoss, {})) part->show();
    if (auto level = LevelManger::Instance(); level && level->OverHeads) level->OverHeads->show();
}
ObjectRef FightingPanelManager::barOf(int bossId) const {
    for (auto& one : bossBars)
        if (one.id == bossId) return one.bar;
    return {};
}
void FightingPanelManager::OpenBossBlood(int bossId) {
    if (barOf(bossId)) return;
    for (auto& bar : Bosses) {
        if (bar->shown()) continue;
        auto boss = RoleDataManager::FindRoleNotClone(bossId);
        part(bar, "Name")->get<Label>()->text = boss ? boss->RoleName : "";
        if (boss) part(bar, "Race")->get<Image>()->sprite = Lookups::Instance()->Races.at(size_t(boss->Species));
        bar->show();
        bossBars.push_back({bossId, bar});
        showTitle();
        return UpdateBossBoold(1, 1, bossId);
    }
}
void FightingPanelManager::UpdateBossBoold(int life, int all, int bossId) {
    if (ObjectRef bar = barOf(bossId)) fillLife(bar, float(life) / float(std::max(1, all)));
}
void FightingPanelManager::CloseBossBlood(int bossId) {
    if (ObjectRef bar = barOf(bossId)) bar->hide();
    std::erase_if(bossBars, [&](auto& one) { return one.id == bossId; });
    showTitle();
}

// ---- Other news ---------------------------------------------------------------------------------------------------

void FightingPanelManager::UpdateCombo(int num) {
    ComboBox->show();
    Combo->text = textOf(num);
    Combo->object()->setScale(2);
    scaleTo(Combo->object(), {1, 1, 1}, .3f);
}
void FightingPanelManager::CloseCombo() { ComboBox->hide(); }
void FightingPanelManager::ShowGetItem(int goods, int quality) {
    const GoodsKind kind = kindOf(goods);
    if (Play::now->isPatrol() && kind == GoodsKind::GiftBox) ShowGuardItems(goods, 1);
    showFramed(FoundFrame, FoundIcon, goods, quality);
    FoundFrame->object()->setActive(kind == GoodsKind::Rune || kind == GoodsKind::Equipment || kind == GoodsKind::Card);
    Found->text = EnumOfItems::GetItemsType(goods, ItemType::Name);
    FoundBox->show();
    auto group = FoundBox->get<Group>();
    group->alpha = 1;
    fadeTo(group, 0, .4f).delay(1.6f);
}
void FightingPanelManager::UpdateGuardTimeCD(float left) {
    TimeBox->show();
    TimeLeft->text = minutesText(int(left));
}
void FightingPanelManager::UpdateGuardGold(int num) { GuardGoldValue->text = withCommas(num); }
void FightingPanelManager::ShowGuardItems(int ID, int Num) {
    ObjectRef& cell = guardItems[ID];
    if (!cell) {
        cell = copyOf(GuardCell, {.parent = GuardCell->parent()});
        part(cell, "Icon")->get<Image>()->sprite = Lookups::GetSprite(ID);
        cell->show();
    }
    auto count = part(cell, "Num")->get<Label>();
    count->text = textOf(readInt(count->text, 0) + Num);
}

// ---- Great moments of a hero --------------------------------------------------------------------------------------

void FightingPanelManager::OpenBiaoya() { CameraManager::getInstance()->SceneEffect(true, true, "SceneRays"); }
void FightingPanelManager::CloseBiaoya() { CameraManager::getInstance()->SceneEffectClose(); }
void FightingPanelManager::OpenTransModelEffect(int id) {
    if (id < 0 || id >= int(modelEffects.size())) return;
    modelEffects[size_t(id)]->hide();  // the last one may not be over
    modelEffects[size_t(id)]->show();
}

void FightingPanelManager::SetQTEPosition(Vec3 place) {
    follow(QTEUI, place);
    QTEUI->show();
}
void FightingPanelManager::ClickQTE() {
    if (auto hero = *PlayerManager::curPlayer) hero->SetQte();
}

// ---- A guest ------------------------------------------------------------------------------------------------------

// Everybody waits while he is introduced.
void FightingPanelManager::OpenDisorderlyShow() {
    constexpr float kLasts = 2;
    auto guest = Play::now->guest;
    if (!guest) return;
    DisorderlyRoleHead->sprite = Lookups::GetSprite(guest->RoleIcon);
    DisorderlyRoleName->text = guest->RoleName;
    DisorderlyUI->show();
    GameManager::Instance()->gamestate = GameState::Pause;
    callLater(kLasts, &FightingPanelManager::CloseDisorderlyShow);
}
void FightingPanelManager::CloseDisorderlyShow() {
    DisorderlyUI->hide();
    if (!team()) return;
    team()->CreatRandomRole();
    if (!team()->curRadomRole) GameManager::Instance()->goOn();  // the camera does it otherwise
}
