/*
 * Lets the player fuse capsules into a hero or form and raise it by stars. OnShow() notes who is
 * wanted, _OnPanelShown() turns that into a place in heroIdArray, and RefershUI() writes heroId
 * back from that place, so the buttons act on what is seen. Fusing and raising go through
 * CapsuleForm; play() then starts the animation, and OnAnimaOver() ends it and opens the window
 * that celebrates. isPlaying ties these together.
 */
#include "game/legends/yingche_fuse_panel.h"

#include "engine/world/figure.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/flow/main_panel.h"
#include "game/flow/screen_parts.h"
#include "game/heroes/complete_advance.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/get_hero.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/item_data_manager.h"
#include "game/items/lookups.h"
#include "game/legends/capsule_form.h"
#include "game/legends/legend_doors.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/audio_manager.h"
#include "game/ui/next_step.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

Global<int> YingcheFusePanel::heroId;
const PanelName YingcheFusePanel::kPanel = PanelName::YingcheFusePanel;
DESCRIBE_TYPE(YingcheFusePanel,
              fields(heroIdArray, Stage, FormName, Words, selectImages, materialIcon, Orbs, materialText, fuseButton,
                     upgradeButton, maxLevelTip, fuseEffect, fuseTrans, FormStars, Skip, fuseAnima),
              calls(BtnOfSelectHero, BtnOfFuse, BtnOfUpgrade, BtnOfGet, OnAnimaOver))

void YingcheFusePanel::OnShow(int hero) {
    MDebug::Log("onshow " + textOf(hero));
    // Kept in a static, since the call is made without a panel object; the place is looked up once
    // the panel is shown.
    heroId = hero;
}

void YingcheFusePanel::_OnPanelShown() {
    // Someone who isn't in the list leaves the earlier choice as it was, and RefershUI() then
    // replaces heroId with that one.
    if (int place = indexOf(heroIdArray, *heroId); place >= 0) selectedIndex = place;
    RefershUI();
    SetStars();
    YingcheMainPanel::tellOfFusion();
}

void YingcheFusePanel::_OnPanelHidden() {
    if (!isPlaying) return;
    endShow();  // it was left in the middle of it; what it was about is the player's
    // BtnOfUpgrade() has set this for a celebration that won't come now, so it is taken back.
    MainPanelManager::IsFromGetHeroPanel = false;
}

// ---- What is shown ------------------------------------------------------------------------------------------------

void YingcheFusePanel::RefershUI() {
    heroId = heroIdArray.at(size_t(selectedIndex));
    MDebug::Log("selectedIndex" + textOf(selectedIndex));
    const CapsuleForm form(heroId);
    const bool isOwn = form.isOwn(), isComplete = form.stars() >= HeroData::kTopQuality;
    auto row = RoleDataManager::FindRoleNotClone(heroId);
    Stage->present(*row);
    // Who isn't there yet is a shadow in the light.
    for (auto& figure : Stage->Model->allBelow<Figure>()) figure->flash = {.30f, .36f, .72f, isOwn ? 0 : .62f};
    FormName->text = row->hasForms() ? fillIn("{0}·{1}", row->RoleName, row->BackIcon) : row->RoleName;
    Words->text = row->Describe;
    SetShowStar(FormStars, form.stars());
    const auto price = form.price();
    bool canGrow = isOwn || form.isOpen();
    // With &= each material is drawn even if an earlier one is short; && would leave the later
    // ones with old icons and numbers.
    for (size_t i = 0; i < price.size(); i++) canGrow &= showMaterial(i, price[i].capsule, price[i].count);
    // Either the way to grow is marked, or the way to more capsules. Both buttons get the mark, as
    // the next lines decide which of them is seen.
    for (auto& button : {fuseButton, upgradeButton}) markNext(button->object(), canGrow);
    markNext(object()->below("Get"), !canGrow);
    // Not owned: fuse. Owned: upgrade, until the top quality puts the tip in its place.
    fuseButton->object()->setActive(!isOwn);
    upgradeButton->object()->setActive(isOwn && !isComplete);
    maxLevelTip->setActive(isComplete);
    for (size_t i = 0; i < selectImages.size(); i++) {
        const bool isChosen = int(i) == selectedIndex;
        auto look = selectImages[i]->object()->parent()->get<Group>();
        look->alpha = isChosen ? 1 : .6f;
        look->object()->setScale(isChosen ? 1.3f : 1);
        selectImages[i]->choose(isChosen);
    }
}

bool YingcheFusePanel::showMaterial(size_t place, int capsule, int need) {
    // Without a need the stock isn't asked, so the text is 0/0 and the answer is yes. With 12 held
    // of 30 it is 12/30 and no.
    const int held = need ? ItemDataManager::Instance()->getItemAmount(capsule) : 0;  // the last star needs none
    materialIcon.at(place)->sprite = Orbs.at(place)->sprite = Lookups::GetSprite(capsule);
    materialText.at(place)->text = fillIn("<color=#56FFED>{0}</color><color=#F8C741>/{1}</color>", held, need);
    return held >= need;
}

// Called from _OnPanelShown() and not from RefershUI(), so the tiles keep their stars and locks
// until the panel is shown again.
void YingcheFusePanel::SetStars() {
    for (size_t i = 0; i < selectImages.size(); i++) {
        const CapsuleForm form(heroIdArray.at(i));
        selectImages[i]->showGoods(heroIdArray[i]);
        if (form.isOwn()) selectImages[i]->showStars(form.stars());
        selectImages[i]->lock(!form.isOwn());
    }
}

void YingcheFusePanel::BtnOfSelectHero(int position) {
    // Places that aren't open yet send a negative number; it has to be caught before it can become
    // an index.
    if (position < 0) return sayTip("暂未开启,敬请期待!");
    if (position == selectedIndex) return;
    selectedIndex = position;
    RefershUI();
}

// ---- What is done -------------------------------------------------------------------------------------------------

void YingcheFusePanel::BtnOfFuse() {
    const CapsuleForm form(heroId);
    // Asked before Fuse(), so that the player hears which hero has to come first and not that
    // material is short.
    if (!form.isOpen()) return sayTip(fillIn("先融合{0}，才能融合这个形态", form.hero()->RoleName));
    if (!form.Fuse()) return sayTip("材料不足!");
    // Heroes with forms are welcomed at once, without the fusion show.
    if (form.hero()->hasForms()) welcome();
    else play(true);
}

void YingcheFusePanel::BtnOfUpgrade() {
    const CapsuleForm form(heroId);
    // Has to be read before Raise(), after which the old number is gone; OnAnimaOver() hands it
    // on.
    starsBefore = form.stars();
    // Set ahead of Raise() so that it already holds while he grows; if that fails, it is taken
    // back below.
    MainPanelManager::IsFromGetHeroPanel = true;  // his new power is told after he was celebrated
    if (form.Raise()) return play(false);
    MainPanelManager::IsFromGetHeroPanel = false;
    sayTip("材料不足!");
}

void YingcheFusePanel::BtnOfGet() { ShowPanel(PanelName::YingcheCallPanel); }

// ---- The show -----------------------------------------------------------------------------------------------------

void YingcheFusePanel::play(bool isFusion) {
    fuse = isFusion;
    isPlaying = true;
    // The way back stays shut until endShow() opens it, so every end of the show has to pass
    // through there.
    ScreenParts::Instance()->isCanReturn = false;
    Skip->show();
    AudioManager::Instance()->PlayButton("summon");
    fuseAnima->play("fuse");
}

void YingcheFusePanel::endShow() {
    isPlaying = false;
    ScreenParts::Instance()->isCanReturn = true;
    Skip->hide();
    fuseEffect->hide();
}

void YingcheFusePanel::OnAnimaOver() {
    // endShow() clears the flag, so a second call, or one after the panel was left, doesn't open
    // the window again.
    if (!isPlaying) return;
    endShow();
    if (fuse) return welcome();
    // Set before the window opens, so that it has the old stars to start from.
    CompleteAdvanceManager::UnComleteAdvanceRoleQuality = starsBefore;
    ShowPanel<CompleteAdvanceManager>(CapsuleForm(heroId).shown(), CurrentPanelName);
}

void YingcheFusePanel::welcome() { GetHeroWindowManager::Welcome(CapsuleForm(heroId).shown(), CurrentPanelName); }
