/*
 * Lets the player pick fighters and helpers for the chosen boss and starts the fight. OnShow
 * stores the difficulty and stage, then _OnPanelShown builds canUseHeroList from them; row numbers
 * in both lists on the panel are positions in it. The select and cancel methods change useRoleId
 * or helpRoleId and then have RefreshUI draw everything anew. After a win OnSuccess adds the team
 * to yetUseRoleId, which is saved and bars those heroes until ClearData.
 */
#include "game/modes/world_boss_team.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/page_jumps.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/time_data_manager.h"
#include "game/flow/levels.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skill_data_manager.h"
#include "game/modes/world_boss.h"
#include "game/pvp/multi_hero_cell.h"
#include "game/stages/team_hall.h"
#include "game/ui/button_effects.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

Global<WorldSelectHeroPanel::HeroIds> WorldSelectHeroPanel::yetUseRoleId, WorldSelectHeroPanel::useRoleId,
    WorldSelectHeroPanel::helpRoleId;
Global<int> WorldSelectHeroPanel::difficultValue, WorldSelectHeroPanel::mapId = WorldBossRedyPanel::kFirstBoss;

static const AtReset newHeroesDay("WorldSelectHeroPanel::ClearData", WorldSelectHeroPanel::ClearData);
static const AtReset oldHeroesUsed("WorldSelectHeroPanel::ReadOldData", WorldSelectHeroPanel::ReadData);

const PanelName WorldSelectHeroPanel::kPanel = PanelName::WorldSelectHeroPanel;
DESCRIBE_TYPE(WorldSelectHeroPanel,
              fields(Hall, Heroes, Helpers, helpHeroBlock, NobodyFits, beSelectIcon, levelTips, ChosenCount, Fight),
              calls(BtnOfCancelHelpHero, BtnOfOpenHelpBlock, BtnOfToFight))

static Shared<HeroData> chosenHero(int id) { return RoleDataManager::Instance()->FindRoleInRolelistForTies(id); }

// ---- Who has won today --------------------------------------------------------------------------------------------

void WorldSelectHeroPanel::ReadData() {
    // Starts from an empty list, so reading again doesn't double the heroes.
    yetUseRoleId = {};
    // Pieces that read as 0 are dropped, so 0 can't be used as a hero's number.
    for (auto& id : splitNonEmpty(MPlayerPrefs::GetString(SAVE_YET_USE_HERO), "_"))
        if (int hero = readInt(id, 0)) yetUseRoleId->push_back(hero);
}
void WorldSelectHeroPanel::SaveData() {
    // An empty list writes nothing and would leave the old text in place, which is why ClearData
    // deletes the key itself.
    if (!yetUseRoleId->empty()) MPlayerPrefs::SetString(SAVE_YET_USE_HERO, join(*yetUseRoleId, "_"));
}
void WorldSelectHeroPanel::ClearData() {
    yetUseRoleId->clear();
    MPlayerPrefs::DeleteKey(SAVE_YET_USE_HERO);
}
void WorldSelectHeroPanel::OnSuccess(const Play& won) {
    // Takes up the stored heroes first, because SaveData replaces the whole text with the list in
    // memory.
    ReadData();
    // Empty places in the team are passed over. Helpers aren't recorded, so helping doesn't use a
    // hero up.
    for (auto& hero : won.team)
        if (hero) yetUseRoleId->push_back(hero->heroID());
    SaveData();
}

// ---- What helpers lend --------------------------------------------------------------------------------------------

static Shared<SkillData> lentSkill(const HeroData& hero) {
    // Levels up to 59 give tier 0, 60 to 79 tier 1, and 80 or more tier 2.
    const size_t tier = hero.Level > 79 ? 2 : hero.Level > 59 ? 1 : 0;
    auto skills = RoleDataManager::Instance()->GetBaseAddSkills(hero);
    // A hero with too few skills for the tier lends nothing. Callers have to expect null.
    return tier < skills.size() ? SkillDataManager::CreateSkill(skills[tier]) : nullptr;
}
// The result can be shorter than helpers and then no longer lines up with it: empty places and
// heroes without a skill to lend are left out.
Rows<SkillData> WorldSelectHeroPanel::GetHelpSkillData(const Rows<HeroData>& helpers) {
    Rows<SkillData> skills;
    for (auto& hero : helpers)
        if (auto skill = hero ? lentSkill(*hero) : nullptr) skills.push_back(skill);
    return skills;
}

// ---- The choice ---------------------------------------------------------------------------------------------------

void WorldSelectHeroPanel::OnShow(int _difficultValue, int _mapId) {
    difficultValue = _difficultValue;
    mapId = _mapId;
}

void WorldSelectHeroPanel::_OnPanelCreated() {
    // Passes the place and not a hero, since the helpers in these places change while the buttons
    // stay.
    for (size_t i = 0; i < beSelectIcon.size(); i++)
        beSelectIcon[i]->get<Button>()->click.add(this, [this, i] { BtnOfCancelHelpHero(int(i)); });
}
void WorldSelectHeroPanel::_OnPanelShown() {
    listen(TimeDataManager::ClearData, &WorldSelectHeroPanel::leave);
    ReadData();
    // Each showing starts with nobody chosen, so no choice survives from a list made for another
    // level.
    useRoleId = helpRoleId = HeroIds();
    const int level = difficult.at(size_t(*difficultValue));
    canUseHeroList = RoleDataManager::Instance()->CanUseInWorldBoss(level);
    levelTips->text = fillIn("参赛队伍需全部满足{0}级", level);
    NobodyFits->setActive(canUseHeroList.empty());
    helpHeroBlock->hide();
    Hall->open();
    RefreshUI();
}
void WorldSelectHeroPanel::leave() {
    sayTip("新的一天，换了一位首领！");
    // The stored difficulty and stage belong to the boss of the day before, so the player has to
    // start again from the boss panel.
    leaveFor(PanelName::WorldBossReadyPanel);
}

void WorldSelectHeroPanel::RefreshUI() {
    Heroes->show(canUseHeroList,
                 [this](int i, MultiHeroCell& cell) {
                     const int id = canUseHeroList[size_t(i)]->heroID();
                     // Marks the heroes whom BtnOfSelectHero would turn away, so the two
                     // conditions must stay the same.
                     cell.SetHero(*canUseHeroList[size_t(i)], contains(*yetUseRoleId, id) || contains(*helpRoleId, id));
                     cell.SetSelect(contains(*useRoleId, id));
                 },
                 {this, &WorldSelectHeroPanel::BtnOfSelectHero});
    Helpers->setRows(int(canUseHeroList.size()), {this, &WorldSelectHeroPanel::fillHelper});
    for (size_t i = 0; i < beSelectIcon.size(); i++) {
        auto face = beSelectIcon[i]->below<Tile>(Hidden::With);
        face->object()->setActive(i < helpRoleId->size());
        if (i < helpRoleId->size()) face->showHero(*chosenHero(helpRoleId->at(i)));
    }
    ChosenCount->text = fillIn("{0}/{1}", useRoleId->size(), kFighters);
    // Three is both the least and the most, so the button looks ready at exactly kFighters.
    showReady(Fight, useRoleId->size() == kFighters);
    Hall->show(mapped(*useRoleId, chosenHero));
}

void WorldSelectHeroPanel::fillHelper(int i, ObjectRef row) {
    const HeroData& hero = *canUseHeroList.at(size_t(i));
    auto face = row->below<Tile>(Hidden::With);
    face->showHero(hero);
    face->choose(contains(*helpRoleId, hero.heroID()));
    row->below("Fights")->setActive(contains(*useRoleId, hero.heroID()));
    if (auto skill = lentSkill(hero)) {
        row->below("SkillName")->get<Label>()->text = skill->Name;
        row->below("Effect")->get<Label>()->text = skill->Describe;
    }
    // The list uses its rows again for other heroes. Replacing the listener keeps one press from
    // also choosing the hero who was in the row before.
    row->get<Button>()->click.only(this, [this, i] { BtnOfSelectHelpHero(i); });
}

void WorldSelectHeroPanel::BtnOfSelectHero(int i) {
    const int id = canUseHeroList.at(size_t(i))->heroID();
    if (contains(*yetUseRoleId, id)) return sayTip("该角色已被使用！");
    if (contains(*helpRoleId, id)) return sayTip("该角色已上阵助战！");
    // A second press takes the hero off again. It is tried before the limit, as otherwise nobody
    // could be taken off a full team.
    if (std::erase(*useRoleId, id)) return RefreshUI();
    if (useRoleId->size() >= kFighters) return sayTip("上阵人数已满!");
    useRoleId->push_back(id);
    RefreshUI();
}
// Works like BtnOfSelectHero with the lists swapped, and together they keep a hero from being in
// both. There is no look at yetUseRoleId: those who have won today may still help.
void WorldSelectHeroPanel::BtnOfSelectHelpHero(int i) {
    const int id = canUseHeroList.at(size_t(i))->heroID();
    if (contains(*useRoleId, id)) return sayTip("该角色已上阵！");
    if (std::erase(*helpRoleId, id)) return RefreshUI();
    if (helpRoleId->size() >= kHelpers) return sayTip("助阵角色已满！");
    helpRoleId->push_back(id);
    RefreshUI();
}
void WorldSelectHeroPanel::BtnOfCancelHelpHero(int pos) {
    // While the block is closed, a press on any place just opens it. Once it is open, a press
    // removes the helper, and those after him move up by one.
    if (!helpHeroBlock->shown()) return helpHeroBlock->show();
    if (pos >= int(helpRoleId->size())) return;
    helpRoleId->erase(helpRoleId->begin() + pos);
    RefreshUI();
}
void WorldSelectHeroPanel::BtnOfOpenHelpBlock() { helpHeroBlock->setActive(!helpHeroBlock->shown()); }

void WorldSelectHeroPanel::BtnOfToFight() {
    if (useRoleId->size() < kFighters) return sayTip("需要上阵3名角色!");
    // The count is tested here as well as in WorldBossRedyPanel, as this is the last step before
    // the fight. Neither the count nor the heroes are used up until a win is reported.
    if (WorldBossRedyPanel::remainNum <= 0) return sayTip("今日挑战次数已用尽!");
    Levels::Instance()->enter({.kind = FROMTYPE::暄铖靖挑战,
                               .stage = mapId,
                               .team = mapped(*useRoleId, chosenHero),
                               .helpers = mapped(*helpRoleId, chosenHero)});
    SendPageJumpManager::Instance()->SendButtonLog("暄铖靖英雄选择", "出战按钮");
}
