/*
 * Lists the heroes by tab and shows one of them closely. The gallery filters the roster into the
 * static `newList`, and a press on a cell puts one of its heroes into `HeroShowManager::role`
 * before the showcase opens. The showcase leafs through that same list, so the tab that was chosen
 * limits whom it reaches. There `InitData` sets up what belongs to the hero, and `ClickShowSkin`
 * what belongs to the chosen skin, which it keeps in `CurSkin` for the skill texts, the trial and
 * the ways to get him.
 */
#include "game/heroes/hero_gallery.h"

#include "engine/base/lists.h"
#include "engine/screen/controls.h"
#include "engine/screen/layout.h"
#include "engine/screen/scroll.h"
#include "game/battle/skills/skill_data.h"
#include "game/cards_skins/skin_mail_manager.h"
#include "game/core/data_manager.h"
#include "game/core/page_jumps.h"
#include "game/core/panel_name.h"
#include "game/flow/levels.h"
#include "game/heroes/hero_fragment_ways.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/legends/yingche_fuse_panel.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"

Global<Rows<HeroData>> HerosMapPanel::newList;
// True at the start, so the first showing begins with all heroes.
Global<bool> HerosMapPanel::IsNeedUpdate = true;
Global<Shared<HeroData>> HeroShowManager::role;
DESCRIBE_TYPE(HerosMapPanel, fields(Tabs, Heroes, Count, Nobody), calls(BtnSelectPanel))
DESCRIBE_TYPE(HeroShowManager,
              fields(HeroShowUIList, Skills, Stage, Tag, Name, RoleName, Race, GetDiffcultValue, MaxPower, Describ,
                     CurSkinIsHave, SkillDec, Stars, SkinQyality, BtnBuySkin, SkillDecGo, Others, Way),
              calls(ClickShowSkin, ClickCangerRole, PointDownShowSkillInfo, PointUpClosekillInfo, BtnOfShowGetWay,
                    BtnOfShowSKill, BtnOfShowSKillScene))

// ---- The gallery --------------------------------------------------------------------------------------------------

void HerosMapPanel::_OnPanelCreated() { whenChosen(Tabs, {this, &HerosMapPanel::BtnSelectPanel}); }

void HerosMapPanel::_OnPanelShown() {
    // Read and cleared in one go: the tab goes back to All once for each time the flag is raised,
    // and otherwise stays where the player left it.
    if (std::exchange(IsNeedUpdate.get(), false)) tab = All;
    // A toggle that is on already has no change to report, so the list is filled directly;
    // otherwise switching it on leads to `BtnSelectPanel`.
    if (Tabs[size_t(tab)]->isOn()) BtnSelectPanel(tab);
    else Tabs[size_t(tab)]->set(true);
}

void HerosMapPanel::BtnSelectPanel(int to) {
    using enum AttributeEnum;
    tab = to;
    auto all = RoleDataManager::Instance()->getShowRoleList();
    // Counts the whole roster, whatever the tab.
    Count->text = fillIn("已拥有 {0}/{1}", std::ranges::count_if(all, &HeroData::isOwn), all.size());
    // Tab 4 is all and tab 0 the owned; 1 to 3 serve directly as the attack type to filter by.
    newList = tab == All     ? all
              : tab == Owned ? RoleDataManager::ScreenShowRole(all, RoleIsOwn, 1)
                             : RoleDataManager::ScreenShowRole(all, RoleAttackType, tab);
    Nobody->setActive(newList->empty());
    Heroes->object()->hide();  // so that its cells come in anew
    Heroes->object()->show();
    settleLayout(*object());
    // Taken after the layout has settled, because `onFrame` compares with it and would fill the
    // list again if it were out of date.
    perLine = Heroes->perLine();
    Heroes->jumpTo(0);
    Heroes->setRows(int(newList->size()), {this, &HerosMapPanel::fill});
}
void HerosMapPanel::onFrame() {
    if (perLine != Heroes->perLine()) BtnSelectPanel(tab);  // the window has another shape now
}

void HerosMapPanel::fill(int index, ObjectRef cell) {
    auto& hero = *newList->at(size_t(index));
    auto tile = cell->below<Tile>(Hidden::With);
    tile->showGoods(hero.RoleID);
    tile->lock(!hero.isOwn);
    const bool hasNewSkin =
        std::ranges::any_of(hero.skins, [](int skin) { return DataManager::Roles[skin]->IsNewRole; });
    tile->markNew(hero.IsNewRole);
    // The mark of a new hero goes before that of a new skin, so a cell never shows both.
    cell->below("NewSkin")->setActive(!hero.IsNewRole && hasNewSkin);
    cell->child("Name")->get<Label>()->text = hero.RoleName;
    // The index counts in `newList`, and each change of that list fills the cells anew.
    cell->get<Button>()->click.only(this, [this, index] { BtnOfClickIcon(index); });
}

void HerosMapPanel::BtnOfClickIcon(int index) {
    HeroShowManager::role = newList->at(size_t(index));
    ShowPanel(PanelName::HeroShowPanel);
}

// ---- The showcase -------------------------------------------------------------------------------------------------

void HeroShowManager::_OnPanelShown() {
    auto& list = HerosMapPanel::newList.get();
    // The showcase can be opened before the gallery has made a list. It is filled in place, so
    // that there is someone to fall back on and to leaf through.
    if (list.empty()) list = RoleDataManager::Instance()->getShowRoleList();
    if (!role.get()) role = list.front();
    Others->setActive(list.size() > 1);
    // New items may be the fragments that were lacking, and then the button has to offer the call.
    listen(ItemsManager::onAddItems, &HeroShowManager::showWay);
    InitData();
}

void HeroShowManager::InitData() {
    role->isOwn = RoleDataManager::Instance()->IsOwnRole(role->heroID());  // perhaps called since the gallery opened
    const HeroData& hero = *role.get();
    // Goes over the tiles, not the skins: tiles without a skin are hidden by their parent.
    for (size_t i = 0; i < HeroShowUIList.size(); i++) {
        const bool isThere = i < hero.skins.size();
        HeroShowUIList[i]->object()->parent()->setActive(isThere);
        if (!isThere) continue;
        HeroShowUIList[i]->showGoods(hero.skins[i]);
        // The first entry is the hero himself, so his own state locks it; the others are looked up
        // as skins.
        HeroShowUIList[i]->lock(i ? !RoleDataManager::Instance()->FindSkin(hero.skins[i])->isOwn : !hero.isOwn);
    }
    BtnBuySkin->setActive(hero.skins.size() > 1);
    showWay();
    // Closes a skill text that may still be open from the hero before.
    PointUpClosekillInfo();
    ClickShowSkin(0);
}

void HeroShowManager::showWay() {
    const HeroData& hero = *role.get();
    // The order counts: heroes with a journey of their own keep that text even when owned, and the
    // call is offered only to those not owned.
    Way->below("Text")->get<Label>()->text = contains(HerosPanelManager::specailRoleId, hero.heroID()) ? "专属旅程"
                                             : hero.isOwn                                       ? "哪里有碎片"
                                             : RoleDataManager::Instance()->CanBeCompound(hero) ? "召唤"
                                                                                                : "怎样遇见";
}

void HeroShowManager::ClickCangerRole(int step) {
    auto& list = HerosMapPanel::newList.get();
    const int count = int(list.size());
    // Adding the count keeps a step back from going negative: of 5 heroes, from 0 by -1 gives 4 %
    // 5 = 4, and from 4 by 1 gives 10 % 5 = 0.
    role = list.at(size_t((indexOf(list, role.get()) + step + count) % count));
    InitData();
}

void HeroShowManager::ClickShowSkin(int skin) {
    auto heroes = RoleDataManager::Instance();
    auto lookups = Lookups::Instance();
    const HeroData& hero = *role.get();
    if (skin >= int(hero.skins.size())) return;
    for (size_t i = 0; i < HeroShowUIList.size(); i++) HeroShowUIList[i]->choose(int(i) == skin);
    // Marks the chosen tile and takes the mark from the others.
    CurSkin = heroes->PreviewSkin(hero, skin);
    // Role and index are passed on together, so that both speak of the same skin.
    SkinMailManager::ShowSkinRole = CurSkin;
    SkinMailManager::CurSkin = skin;

    Stage->present(*CurSkin);
    Tag->sprite = lookups->Tags.at(size_t(CurSkin->AttackType));
    RoleName->text = hero.RoleName;
    // The level is shown only for an owned hero.
    Name->text = hero.isOwn ? fillIn("{0}  等级:{1}", CurSkin->BackIcon, CurSkin->Level) : CurSkin->BackIcon;
    SetShowStar(Stars, CurSkin->Quality);
    showSkinRarity(SkinQyality, CurSkin->RoleID);
    Race->text = Lookups::RaceName.at(size_t(CurSkin->Species));
    GetDiffcultValue->text = Lookups::GetRoleQuality(CurSkin->Rarity);
    MaxPower->text = Lookups::KindName.at(size_t(CurSkin->AttackType));
    Describ->text = CurSkin->Describe;
    // Entry 0 is the hero himself, so his ownership counts there and not that of the preview.
    CurSkinIsHave->text = (skin ? CurSkin->isOwn : hero.isOwn) ? "已拥有" : "未拥有";
    showSkills(Skills, *CurSkin);
}

void HeroShowManager::PointDownShowSkillInfo(int skill) {
    SkillDecGo->show();
    Vec3 icon = Skills.at(size_t(skill))->object()->worldPosition();
    // Lifts the text 50 units above the pressed icon, so that it doesn't start on top of it.
    SkillDecGo->setWorldPosition({icon.x, icon.y + 50, icon.z});
    SkillDec->text = RoleDataManager::Instance()->getRoleSkill(*CurSkin, skill)->Describe;
}
void HeroShowManager::PointUpClosekillInfo() { SkillDecGo->hide(); }

// Legends have a way of their own, which leads on once they are there.
void HeroShowManager::BtnOfShowGetWay() {
    using enum PanelName;
    const HeroData& hero = *role.get();
    const bool hasForms = RoleDataManager::Instance()->IsOwnRole(HeroId::瑛澈);
    // These heroes have screens of their own. For two of them the screen depends on whether the
    // hero is owned: the event before, his main panel after.
    switch (hero.heroID()) {
        case HeroId::峥麓: return ShowPanel(ZhengLuMainPanel);
        case HeroId::隼濯泓: return ShowPanel(hero.isOwn ? SunzhuohongMainPanel : ActivitySunzhuohong_Window);
        case HeroId::骥晗: return ShowPanel(hero.isOwn ? JihanMainPanel : ActivityJihan_Window);
        default: break;
    }
    // All heroes of this group go by whether 瑛澈 is owned, not by their own state. The leading `::`
    // below is needed because the enumerators brought in above include one with the name of the
    // class.
    if (HeroId::growsByCapsules(hero.heroID())) {
        if (hasForms && CurSkin->RoleID == HeroId::瑛澈无色) return ShowPanel(YingcheFinalGiftPanel);
        ::YingcheFusePanel::OnShow(CurSkin->RoleID);
        return ShowPanel(hasForms ? YingcheFusePanel : ActivityYingche_Window);
    }
    auto heroes = RoleDataManager::Instance();
    // Both windows get the hero, since either may open next. It is the entry of the roster, so
    // that a call changes the player's own hero.
    HerosDebrisPanelManager::role = CallHeroPanelManager::role = heroes->FindRoleInRolelist(hero);
    ShowPanel(heroes->CanBeCompound(hero) ? CallHero_Window : HerosDebris_Window);
}

void HeroShowManager::BtnOfShowSKill() {
    SendPageJumpManager::Instance()->SendPageJump("试玩场景");
    // The skin on show is tried out, not the one he wears.
    Levels::Instance()->EnterSkillShow(*CurSkin, CurrentPanelName);
}
void HeroShowManager::BtnOfShowSKillScene() { ShowPanel(PanelName::SkinMallPanel); }
