#include "game/stages/team_panel_manager.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/input.h"
#include "engine/world/camera.h"
#include "game/ads_mail/krnsdk.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/flow/main_panel.h"
#include "game/flow/scene_3d_manager.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/hero_fragment_ways.h"
#include "game/heroes/hero_gallery.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/legends/yingche_fuse_panel.h"
#include "game/stages/team_guide.h"
#include "game/stages/team_hall.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/audio_manager.h"
#include "game/ui/cells.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(RoleInfoUI, fields(Face, NumSlider, NumInfo, Name, Fragments, CallHeroHintImg))
DESCRIBE_TYPE(TeamPanelManager,
              fields(Slots, Arrow, heroDot, Hall, Tabs, RoleShow, RolesI, Cards, Carried, Delet, Triangle, Strip,
                     totalPower),
              calls(BtnOfSortLable, BeginDragModel, EndDragModel, BtnModelEnterHerosPanel, BtnOfHerosMap,
                    BtnOfHideRolesInfo))

static Rows<HeroData>& chosenTeam() { return FightTeam::Instance()->ToPlayRole; }
static Rows<HeroData>& roster() { return RoleDataManager::Instance()->RoleList; }

// ---- The cards ----------------------------------------------------------------------------------------------------

void RoleInfoUI::show(const HeroData& hero, bool isPlaying) {
    auto heroes = RoleDataManager::Instance();
    int quality = hero.isOwn ? hero.Quality + 1 : hero.Quality;
    auto step = heroes->getRoleQualityData(quality);
    int held = heroes->getNumofDebris(hero), need = step ? step->Need : 0;
    Face->showHero(hero);
    Face->lock(!hero.isOwn);
    Face->choose(isPlaying);
    Face->markNew(hero.isOwn && hero.IsNewRole);
    Name->text = hero.RoleName;
    Fragments->setActive(hero.Quality < HeroData::kTopQuality);
    NumInfo->text = fillIn("{0}/{1}", held, need);
    NumSlider->amount = clamp01(float(held) / float(std::max(1, need)));
    CallHeroHintImg->setActive(!hero.isOwn && held >= 1 && held >= need);
}

void TeamPanelManager::_OnPanelCreated() {
    for (size_t i = 0; i < roster().size(); i++) {
        ObjectRef card = copyOf(RolesI, {.parent = Cards, .name = "BtnRoleInfo" + textOf(i)});
        card->get<Button>()->click.add(this, [this, i] { BtnOfRolesInfoCard(int(i)); });
        RolesInfo.push_back(card->get<RoleInfoUI>());
    }
}

void TeamPanelManager::UpdateRolesInfo() {
    for (size_t i = 0; i < RolesInfo.size(); i++) {
        auto& hero = roster().at(i);
        bool isShown = !SortId || hero->AttackType == SortId;
        RolesInfo[i]->object()->setActive(isShown);
        if (isShown) RolesInfo[i]->show(*hero, contains(chosenTeam(), hero));
    }
}

ObjectRef TeamPanelManager::cardOfWhoWaits() {
    for (size_t i = 0; i < roster().size(); i++)
        if (roster()[i]->isOwn && !contains(chosenTeam(), roster()[i]))
            return findShown("TeamPanel/BtnRoleInfo" + textOf(i));
    return {};
}

void TeamPanelManager::BtnOfSortLable(int kind) {
    if (kind && TutorialStepAnaly::TutorialPlaying) return;  // it would hide who is to be dragged
    SortId = kind;
    showOnly(Tabs, kind);
    UpdateRolesInfo();
    Strip->setPosition({0, 0});
}

// Who taps the card that he is shown to drag means the same.
void TeamPanelManager::putWhereLed(const Shared<HeroData>& hero) {
    const Tutorial* step = TutorialStepAnaly::Instance()->GetCurrentTutorial();
    if (!step || step->DragTo < 0 || !hero->isOwn || contains(chosenTeam(), hero)) return;
    CurrRoleData = hero;
    beginPos = FromCards;
    drop(step->DragTo);
}

void TeamPanelManager::BtnOfRolesInfoCard(int index) {
    if (isDrag) return;
    auto hero = roster().at(size_t(index));
    if (TutorialStepAnaly::TutorialPlaying) return putWhereLed(hero);
    if (hero->isOwn) {
        HerosPanelManager::role = hero;
        return ShowPanel(PanelName::HerosPanel);
    }
    using enum PanelName;
    // Who comes only by a way of his own
    static const std::map<int, PanelName> ways{{HeroId::峥麓, ActivityZhenglu_Window},
                                               {HeroId::隼濯泓, ActivitySunzhuohong_Window},
                                               {HeroId::骥晗, ActivityJihan_Window}};
    if (auto way = ways.find(hero->heroID()); way != ways.end()) return ShowPanel(way->second);
    if (HeroId::growsByCapsules(hero->heroID())) {
        if (!RoleDataManager::Instance()->IsOwnRole(HeroId::瑛澈)) return ShowPanel(ActivityYingche_Window);
        return ShowPanel<::YingcheFusePanel>(hero->heroID());  // the player knows her legend already
    }
    HerosDebrisPanelManager::role = CallHeroPanelManager::role = hero;
    ShowPanel(RoleDataManager::Instance()->CanBeCompound(*hero) ? CallHero_Window : HerosDebris_Window);
}

// ---- The stands ---------------------------------------------------------------------------------------------------

void TeamPanelManager::UpdateModelInfo() {
    Hall->show(chosenTeam());
    UpdateRolesInfo();
}

void TeamPanelManager::UpdateTotalPower() {
    auto team = FightTeam::Instance();
    int power = team->GetTotalPower();
    if (power > team->GetMaxTotalPower()) MPlayerPrefs::SetInt(SAVE_MAX_TOTAL_POWER, power);
    totalPower->text = withCommas(power);
}

std::array<bool, 3> TeamPanelManager::CanShowExpDot() {
    std::array<bool, 3> dots{};
    if (!ItemDataManager::Instance()->HaveExpDebris()) return dots;
    for (size_t i = 0; i < dots.size(); i++)
        dots[i] = chosenTeam().at(i) && chosenTeam()[i]->Level < chosenTeam()[i]->MaxLevel();
    return dots;
}
bool TeamPanelManager::CanShowRedpoint() { return std::ranges::any_of(CanShowExpDot(), std::identity()); }
void TeamPanelManager::SetRedPoint() {
    auto dots = CanShowExpDot();
    for (size_t i = 0; i < heroDot.size(); i++) heroDot[i]->setActive(dots.at(i));
}

void TeamPanelManager::BtnModelEnterHerosPanel(int slot) {
    if (isDrag || TutorialStepAnaly::TutorialPlaying || !chosenTeam().at(size_t(slot))) return;
    HerosPanelManager::role = chosenTeam()[size_t(slot)];
    ShowPanel(PanelName::HerosPanel);
}
void TeamPanelManager::BtnOfHerosMap() {
    HerosMapPanel::IsNeedUpdate = true;
    ShowPanel(PanelName::HerosMapPanel);
}

// ---- Carrying heroes. A card that is held, or pulled upwards, comes along; sideways the cards move, until the hand
// leaves them: who is new pulls a hero straight to his stand.

void TeamPanelManager::onFrame() {
    constexpr float kHeld = .2f, kSlowTap = .6f, kPulled = 15, kScrolled = 10, kOutOfCards = 60, kNever = -1e6f;
    Vec2 at = Pointer::place();
    if (Pointer::pressed()) {
        ObjectRef widget = widgetAt(at);
        auto card = widget ? widget->above<RoleInfoUI>() : Ref<RoleInfoUI>();
        isSelect = bool(card);
        id = indexOf(RolesInfo, card);
        pressedAt = at;
        PressTime = 0;
    }
    if (isSelect) PressTime += Clock::unscaledDelta();
    if (isSelect && !isDrag) {
        Vec2 way = at - pressedAt;
        if (std::abs(way.x) >= kScrolled) PressTime = kNever;
        const bool isPulled = std::abs(way.y) > (PressTime < 0 ? kOutOfCards : kPulled);
        if ((PressTime > kHeld || isPulled) && Pointer::held() && roster().at(size_t(id))->isOwn) BeginDragModel(id);
    }
    if (isDrag) {
        Vec2 place = Screen::toWorld(at);
        Carried->setWorldPosition({place.x, place.y, 0});
    }
    if (!Pointer::released()) return;
    // Who presses slowly has picked him up already, but only means the card.
    const bool isTap = isSelect && isDrag && PressTime < kSlowTap && (at - pressedAt).length() < kPulled;
    isSelect = false;
    EndDragModel();
    if (isTap) BtnOfRolesInfoCard(id);
}

void TeamPanelManager::BeginDragModel(int from) {
    beginPos = from < 0 ? -(from + 1) : int(FromCards);
    CurrRoleData = from < 0 ? chosenTeam().at(size_t(beginPos)) : roster().at(size_t(from));
    if (!CurrRoleData) return;
    if (TutorialStepAnaly::TutorialPlaying && contains(chosenTeam(), CurrRoleData)) return;  // it waits for a new one
    isDrag = true;
    Strip->on = false;
    Carried->below<Tile>(Hidden::With)->showHero(*CurrRoleData);
    Carried->show();
    OpenArrow(true);
}

void TeamPanelManager::OpenArrow(bool open) {
    for (size_t i = 0; i < Arrow.size(); i++) {
        auto& there = chosenTeam().at(i);
        Arrow[i]->setActive(open && !(there && there->RoleName == CurrRoleData->RoleName));
    }
    Delet->setActive(open && beginPos > 0);
}

// Who is led may take any free stand for the one that he is shown.
static int guidedTo(int stand) {
    const Tutorial* step = TutorialStepAnaly::Instance()->GetCurrentTutorial();
    const bool isFree = stand >= 0 && !chosenTeam().at(size_t(stand));
    return step && step->DragTo >= 0 && isFree ? step->DragTo : stand;
}

void TeamPanelManager::EndDragModel() {
    if (!std::exchange(isDrag, false)) return;
    Strip->on = true;
    Carried->hide();
    OpenArrow(false);
    ObjectRef target = pick(Pointer::place());
    int stand = guidedTo(indexOf(Slots, target));
    drop(stand >= 0 ? stand : target && target == Delet ? int(Away) : beginPos);
}

void TeamPanelManager::place(int slot, const Shared<HeroData>& hero, bool isNew) {
    FightTeam::Instance()->ChangeToPlayList(slot, hero, isNew);
}

void TeamPanelManager::drop(int to) {
    TeamGuide::DragFinsh = -1;
    auto& team = chosenTeam();
    int from = indexOf(team, CurrRoleData);  // the stand that he leaves
    if (to == beginPos) return;
    if (to == Away) {
        if (beginPos > 0) place(beginPos, nullptr);
    } else if (from < 0) {
        place(team[0] ? to : 0, CurrRoleData, true);
        AudioManager::Instance()->PlaySpeak(CurrRoleData->RoleName + textOf(CurrRoleData->RoleID));
    } else if (from != to && (team[size_t(to)] || from != 0)) {
        FightTeam::Instance()->swapPlaces(from, to);
    }
    if ((to == 1 || to == 2) && team[size_t(to)] == CurrRoleData) TeamGuide::DragFinsh = to;
    UpdateTotalPower();
    SetRedPoint();
    UpdateModelInfo();
}

// ---- Its life -----------------------------------------------------------------------------------------------------

constexpr float kSlideTime = .6f;
static const Vec3 kNear{0, 2.6f, 17}, kFar{0, 3, 12.4f};  // of the camera: with the cards below, and without

void TeamPanelManager::TransCamera(bool near) {
    if (auto places = Scene3DManager::Instance()) moveTo(places->teamCaream, near ? kNear : kFar, kSlideTime);
}

void TeamPanelManager::BtnOfHideRolesInfo() {
    if (std::exchange(isSliding, true)) return;
    Down = !Down;
    TransCamera(Down);
    auto height = [this] { return RoleShow->offset().y; };  // above the screen's edge, which may move meanwhile
    auto rise = [this](float y) { RoleShow->setOffset({RoleShow->offset().x, y}); };
    tweenValue<float>(RoleShow, "y", height, rise, Down ? 0 : -RoleShow->size().y, kSlideTime)
        .onDone(Action<>(this, [this] {
            isSliding = false;
            Triangle->setAngles({0, 0, Down ? 0.f : 180.f});
        }));
}

void TeamPanelManager::_OnPanelShown() {
    listen(ItemsManager::onAddItems, &TeamPanelManager::UpdateRolesInfo);
    KRNSDK::ShowAdAndVideo(13);
    Hall->open();
    if (auto places = Scene3DManager::Instance()) {
        places->teamCaream->setPosition(Down ? kNear : kFar);
        for (size_t i = 0; i < Slots.size(); i++)
            follow(Slots[i], places->models.at(i)->worldPosition() + Vec3{0, 1.5f, 0});
    }
    isSelect = isDrag = false;
    Strip->on = true;  // it was left with a hero in hand
    Carried->hide();
    Delet->hide();
    for (auto& arrow : Arrow) arrow->hide();
    BtnOfSortLable(0);
    UpdateModelInfo();
    UpdateTotalPower();
    const bool isAnyToDrag = TutorialStepAnaly::TutorialPlaying || cardOfWhoWaits();
    if (isAnyToDrag && !MainPanelManager::IsCompleteTutorial("TeamTeach")) {
        MainPanelManager::SetTutorial("TeamTeach", 1);
        TutorialStepAnaly::Instance()->BeginTutorial("TeamTeach");  // not for whom another one has led here
    }
    if (!Down && TutorialStepAnaly::TutorialPlaying) BtnOfHideRolesInfo();  // the guide needs the cards
}
void TeamPanelManager::_OnPanelHidden() {
    RoleDataManager::Instance()->FightRoleList = chosenTeam();
    AudioManager::Instance()->StopSpeak();
    isSliding = false;
}
