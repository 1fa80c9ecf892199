/*
 * Runs the knight's home page and the page where a form is made. The home page shows the forms by
 * the number of stars and opens the other with a compound id, which stays in the static
 * zhengluCompoundId. There BtnOfCompound() checks and starts the animation, and CloseAnim() pays
 * through ZhengluForms::fuse() and has the new form welcomed. So nothing is spent before the
 * animation is over.
 */
#include "game/legends/zhenglu_forms_pages.h"

#include "engine/base/text.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/panel_name.h"
#include "game/flow/main_panel.h"
#include "game/flow/models.h"
#include "game/heroes/get_hero.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "game/legends/zhenglu_forms.h"
#include "game/legends/zhenglu_fusion.h"
#include "game/legends/zhenglu_levels.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/shop_events/vip_windows.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/stages/w_sweep_manager.h"
#include "game/ui/goods_cost.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(ZhengLuMainPanelManager,
              fields(Forms, compoundButtonMask, challengeMask, redPoint, trialPoint, Origin, Growth, KnightStars,
                     KnightLevel),
              calls(BtnOfZhengluOrigin, BtnOfDrakBlade, BtnOfChallenge, BtnOfToZhengLuCompound,
                    BtnOfZhengLuCompoundTips))
const PanelName ZhengLuCompoundManager::kPanel = PanelName::ZhengLuCompoundPanel;
DESCRIBE_TYPE(ZhengLuCompoundManager,
              fields(notGetParent, gotParent, compoundMask, modelLParent, modelRParent, Form, CostL, CostR, CostPlasma,
                     NameL, NameR, FormName, Skills),
              calls(BtnOfCompound))

// ---- His home -----------------------------------------------------------------------------------------------------

static constexpr const char* kNotHisYet = "请先解锁峥麓星甲人！";

void ZhengLuMainPanelManager::_OnPanelShown() {
    // Read once each time the page is shown; RefreshUI() and the buttons go by this copy, so it
    // has to come first.
    zhengluQuality = ZhengluForms::count();
    RefreshUI();
    BtnOfTeach();
}

void ZhengLuMainPanelManager::RefreshUI() {
    for (int form = 0; form < int(Forms.size()); form++) {
        ObjectRef card = Forms[size_t(form)];
        HeroStage::stand(card->below("Model"), *ZhengluForms::row(form));
        // With three stars, forms 0 to 2 are owned, form 3 offers the fusion, and 4 and 5 show
        // neither.
        const bool isOwn = form < zhengluQuality;
        card->below("Owned")->setActive(isOwn);
        // The first form comes with him and is never fused, so its card is done here.
        if (form == 0) continue;
        card->below("Look")->setActive(isOwn);
        card->below("Fuse")->setActive(form == zhengluQuality);
    }
    const HeroData& knight = *ZhengluForms::hero();
    Origin->setActive(zhengluQuality == 0);
    Growth->setActive(zhengluQuality > 0);
    KnightLevel->text = "等级:" + textOf(knight.Level);
    SetShowStar(KnightStars, knight.Quality);
    // Mask i covers compound i, which takes i + 1 stars: with two stars, masks 0 and 1 are off and
    // the rest are on.
    for (size_t i = 0; i < compoundButtonMask.size(); i++) compoundButtonMask[i]->setActive(int(i) >= zhengluQuality);
    challengeMask->setActive(zhengluQuality == 0);
    redPoint->setActive(zhengluQuality == 0);
    trialPoint->setActive(ZhengLuLevelSelectManager::CanShowRedpoint());
}

void ZhengLuMainPanelManager::BtnOfTeach() {
    // Waits until he is owned, and runs once, as the next line notes it.
    if (zhengluQuality == 0 || TutorialStepAnaly::isOff() || MainPanelManager::IsCompleteTutorial(SAVE_TEACH)) return;
    // Noted before it begins, so a tutorial that is broken off doesn't start again at the next
    // visit.
    MainPanelManager::SetTutorial(SAVE_TEACH, 1);
    TutorialStepAnaly::Instance()->BeginTutorial("Zhenglu");
}

void ZhengLuMainPanelManager::BtnOfZhengluOrigin() {
    // Below the first VIP level the gift window opens; from there on, the privileges of level 1.
    if (VipTowerSys::VipLevel() < 1) return ShowPanel(PanelName::ZhengluGift_Window, false);
    ShowPanel<VipPrivilegeShow>(1);
}
void ZhengLuMainPanelManager::BtnOfDrakBlade() {
    if (zhengluQuality == 0) return sayTip(kNotHisYet);
    ShowPanel<WSweepManager>(WSweepManager::DarkBlade);
}
void ZhengLuMainPanelManager::BtnOfChallenge() {
    if (zhengluQuality == 0) return sayTip(kNotHisYet);
    ShowPanel(PanelName::ZhengLuLevelSelect);
}
void ZhengLuMainPanelManager::BtnOfToZhengLuCompound(int id) { ShowPanel<ZhengLuCompoundManager>(id); }
void ZhengLuMainPanelManager::BtnOfZhengLuCompoundTips(int id) {
    // The id is used directly as an index from 0, so 2 names 暴炎.
    sayTip(fillIn("请先解锁峥麓星甲人的{0}形态！", ZhengluForms::zhengluDescrib.at(size_t(id))));
}

// ---- A form is made -----------------------------------------------------------------------------------------------

Global<int> ZhengLuCompoundManager::zhengluCompoundId = -1;

void ZhengLuCompoundManager::_OnPanelShown() {
    // -1 says that no compound was chosen yet; the first one is taken then.
    if (zhengluCompoundId < 0) OnShow(0);
    RefreshUI();
    // Goods may arrive while the page is open; the handler renews the costs and the mask and
    // leaves the models alone.
    listen(ItemsManager::onAddItems, &ZhengLuCompoundManager::ItemsManager_onAddItems);
}

// Compares the model of the table row, not that of the hero in the list, but returns the name from
// the list. If nobody matches, the name stays empty.
static std::string nameOfModel(const std::string& model) {
    for (auto& hero : RoleDataManager::Instance()->RoleList)
        if (RoleDataManager::FindRoleNotClone(hero->heroID())->RoleModel == model) return hero->RoleName;
    return "";
}

void ZhengLuCompoundManager::RefreshUI() {
    const int id = zhengluCompoundId;
    auto& [left, right] = ZhengluForms::compound(id).modelName;
    const HeroData& form = *ZhengluForms::row(id + 1);
    // Compound 0 makes form 1, which he has from two stars on.
    const bool isHaveCurrSkin = id + 1 < ZhengluForms::count();
    notGetParent->setActive(!isHaveCurrSkin);
    gotParent->setActive(isHaveCurrSkin);
    SetModel(modelLParent, Models::GetSRoleModel(left));
    SetModel(modelRParent, Models::GetSRoleModel(right));
    NameL->text = nameOfModel(left);
    NameR->text = nameOfModel(right);
    // The bool is the index: stand 0 is for a form still to be made, stand 1 for one he has.
    HeroStage::stand(Form.at(isHaveCurrSkin), form);
    FormName->text = ZhengluForms::zhengluDescrib.at(size_t(id + 1));
    auto lines = Skills->children();
    // The number of lines in the layout decides how many skills are asked for, so the form needs a
    // skill for each line.
    for (size_t i = 0; i < lines.size(); i++) {
        auto skill = RoleDataManager::Instance()->getRoleSkill(form, int(i));
        lines[i]->child("Icon")->get<Image>()->sprite = skillSprite(*skill);
        lines[i]->below("Name")->get<Label>()->text = skill->Name;
        lines[i]->below("Text")->get<Label>()->text = skill->Describe;
    }
    // Called directly to fill in the costs, which otherwise change when goods arrive.
    ItemsManager_onAddItems();
}

void ZhengLuCompoundManager::ItemsManager_onAddItems() {
    auto& needs = ZhengluForms::compound(zhengluCompoundId);
    CostL->ask(needs.debrisId[0], needs.needDebrisNum);
    CostR->ask(needs.debrisId[1], needs.needDebrisNum);
    CostPlasma->ask(AllItems::等离子, needs.consumeMaterialNum);
    // Speaks of the material alone; whether the form before is there is checked when the button is
    // pressed.
    compoundMask->setActive(!ZhengluForms::IsMaterialEnough(zhengluCompoundId));
}

void ZhengLuCompoundManager::BtnOfCompound() {
    const int id = zhengluCompoundId;
    if (!ZhengluForms::IsMaterialEnough(id)) return sayTip("碎片材料不足，无法合成峥麓星甲人！");
    // Compound 2 needs three forms; with two the tip names form 2, the one that has to come first.
    if (int forms = ZhengluForms::count(); forms <= id)
        return sayTip(fillIn("请先解锁峥麓星甲人的{0}形态！", ZhengluForms::zhengluDescrib.at(size_t(id))));
    ZhengLuCompoundAnimManager::Play(id, {this, &ZhengLuCompoundManager::CloseAnim});
}

void ZhengLuCompoundManager::CloseAnim() {
    const int id = zhengluCompoundId;
    // Set before fuse(), since he gains his star in there; a fusion that fails takes it back.
    MainPanelManager::IsFromGetHeroPanel = true;  // how strong he is now is told when he was welcomed
    // Checks stars and material anew, as the animation lies between the press and this. If it
    // fails, the page is drawn again and nobody is welcomed.
    if (!ZhengluForms::fuse(id)) {
        MainPanelManager::IsFromGetHeroPanel = false;
        return RefreshUI();
    }
    // The compound id is one behind the form it has just made, hence + 1 for the skin to show.
    auto form = RoleDataManager::Instance()->PreviewSkin(*ZhengluForms::hero(), id + 1);
    GetHeroWindowManager::Welcome(form, PanelName::ZhengLuMainPanel);
}
