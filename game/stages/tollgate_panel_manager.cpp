/*
 * Shows a map of stages in pages of nine and leads from a chosen stage to the sweep window.
 * CurrentGateID names the page and the island under the camera, while CurrentPlay::tollgateMode
 * decides whose progress, stars and colours SetOpenGateInfo draws. Opening runs SetToCurrentGate
 * first, because the camera and the page that slides in both depend on it. canMove and isPlaying
 * hold back presses while something moves, and PlayAnimation also puts a mask over the screen for
 * half a second. Pages and stage indices count from 0, but maps, star keys and CurrentLevel count
 * from 1.
 */
#include "game/stages/tollgate_panel_manager.h"

#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/core/animator.h"
#include "engine/screen/input.h"
#include "engine/world/camera.h"
#include "game/ads_mail/krnsdk.h"
#include "game/ads_mail/video_play_manager.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/time_data_manager.h"
#include "game/flow/scene_3d_manager.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/stages/map_data.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/stages/w_sweep_manager.h"
#include "game/ui/cue_not_open.h"
#include "game/ui/screens.h"
#include "game/ui/tips_window.h"

Global<int> TollgatePanelManager::CurrentGateID = -1;
Global<bool> TollgatePanelManager::needPlayBack;

DESCRIBE_TYPE(GateInfo, fields(id, Self, GateName, NameText, RemainNum, HeadImage, Feature, Face, StarManager, Hide,
                               SelectBox, Remain))
DESCRIBE_TYPE(TollgatePanelManager,
              fields(Gate, Page, normalButonMask, eliteButonMask, Previous, Next, redBagButton, Dots, PageName, Names,
                     normalFace, eliteFace, Features),
              calls(BtnOfRight, TouchDown, DragButton, BtnOfSelectMode, BtnOfOpenRedBag, OnDoOver, BtnTestOpenGate,
                    PlayAnimationBack))

using enum TOLLGATE_MODE;
constexpr float kSlide = .5f, kAside = 2000;
constexpr int kFirstElite = 37;  // elite stages open with this one

static bool isEliteMap() { return CurrentPlay::tollgateMode == 精英; }
static PlayerData& traveller() { return PlayerDataManager::Instance()->Player; }
// The highest open stage of the current mode, counted from 1: index 22 is open once this gives 23.
static int progress() { return isEliteMap() ? traveller().EliteScene : traveller().Scene; }

// The picture of what opens once a stage is won, by its notice; -1: nothing. Stages count from 0 here.
static int featureOf(int stage) {
    // Index 0 is stage 1, and winning it leads to stage 2; hence the 2 added here.
    const ScreenRow* opened = announcedScreen(stage + 2);
    return opened ? opened->notice : -1;
}

// ---- A stage ------------------------------------------------------------------------------------------------------

void GateInfo::UpdateUI(int page) {
    // Page 2 with id 3 gives 21: the label reads 3-4 and the map is number 22.
    int i = id + page * TollgatePanelManager::kGates;
    auto map = MapDataManager::getMapData(i + 1);
    GateName->text = fillIn("{0}-{1}", page + 1, id + 1);
    if (!map) return;
    NameText->text = map->MapName;
    auto boss = map->BossID.empty() ? nullptr : RoleDataManager::FindRoleNotClone(map->BossID[0]);
    if (boss) HeadImage->sprite = Lookups::GetSprite(replace(boss->RoleIcon, "_1", ""));
    RemainNum->text = fillIn("{0}/5", MapDataManager::getDropTimes(*map, CurrentPlay::tollgateMode));
}

void TollgatePanelManager::SetOpenGateInfo(int page) {
    // -1 stands for the current page, so CurrentGateID must have been placed before; Names.at
    // throws on a page outside the list.
    if (page < 0) page = CurrentGateID;
    auto& stars =
        isEliteMap() ? PlayerDataManager::Instance()->EliteLevelStars : PlayerDataManager::Instance()->LevelStars;
    for (auto& gate : Gate) {
        int stage = page * kGates + gate->id;
        bool isOpen = stage < progress();
        gate->UpdateUI(page);
        gate->Face->fill = isEliteMap() ? eliteFace : normalFace;
        gate->Hide->setActive(!isOpen);
        gate->Remain->setActive(isOpen);
        gate->SelectBox->setActive(stage == CurrentSelect);
        auto won = stars.find(textOf(stage + 1));
        // A closed stage shows no stars even if some are stored for it, and an open one without an
        // entry shows 0.
        SetShowStar(gate->StarManager, isOpen && won != stars.end() ? won->second : 0);
        int feature = featureOf(stage);
        bool isAhead = feature >= 0 && !isEliteMap() && !isOpen;
        gate->Feature->object()->setActive(isAhead);
        if (isAhead) gate->Feature->sprite = Features.at(size_t(feature));
    }
    PageName->text = Names.at(size_t(page));
    for (size_t i = 0; i < Dots.size(); i++) Dots[i]->alpha = int(i) == page ? 1 : .35f;
    Previous->setActive(page > 0);
    Next->setActive(page < kPages - 1);
}

std::string TollgatePanelManager::whatOpens(int stage) {
    // stage counts from 1 here: 10 names the chapter of map 9. If there is no map before it, the
    // text is empty.
    auto before = MapDataManager::getMapData(stage - 1);
    return before ? "先通关" + before->MapChapter : "";
}

void TollgatePanelManager::BtnOfSelectTollGate(int gate) {
    int i = CurrentGateID * kGates + gate;
    // This answer comes before the test for movement, so a closed elite stage can give it even
    // while a page slides.
    if (isEliteMap() && i >= progress()) return sayTip("请先解锁前一关卡!");
    if (isPlaying || !canMove) return;
    if (i >= progress()) {
        if (int notice = featureOf(i); notice >= 0) {
            CueNotOFuntionManager::ShowID = notice;
            return ShowPanel(PanelName::CueNotOpen_Window);
        }
        auto map = MapDataManager::getMapData(i + 1);
        return sayTip("关卡" + (map ? map->MapChapter : "") + "未开启！" + whatOpens(i + 1));
    }
    // It stays set after the flight, so no second stage can be chosen until _OnPanelHidden clears
    // it.
    isPlaying = true;
    for (auto& cell : Gate) cell->SelectBox->setActive(cell->id == gate);
    PlayAnimation(2, Action<>(this, [this, i] {
                      CurrentSelect = i;
                      CurrentPlay::CurrentLevel = i + 1;
                      ShowPanel<WSweepManager>(1);
                  }));
}

// ---- The camera over the islands ----------------------------------------------------------------------------------

void TollgatePanelManager::openPlace() {
    auto places = Scene3DManager::Instance();
    if (!places) return;
    places->OpenToll3D();
    ani = places->tollCameraAnimator;
    showSky();
    // The exchange uses needPlayBack up: the way back is shown once, and the next opening starts
    // with state 1 again.
    play(std::exchange(needPlayBack.get(), false) ? 4 : 1);
}
void TollgatePanelManager::showSky() {
    if (!ani) return;
    ani->object()->child("normalSky")->setActive(!isEliteMap());
    ani->object()->child("eliteSky")->setActive(isEliteMap());
}
void TollgatePanelManager::play(int state) {
    // Page 2 and state 3 play C3-3; a page not placed yet, -1, counts as the first island.
    if (ani) ani->play(fillIn("C{0}-{1}", std::max(0, *CurrentGateID) + 1, state));
}
// Nothing can be pressed until it has arrived.
void TollgatePanelManager::PlayAnimation(int state, Action<> then) {
    play(state);
    ScreenParts::Instance()->isCanReturn = false;
    ScreenParts::Instance()->OpenFinalMask(true);
    DelayAction(kSlide, Action<>(this, [this, then] {
                    freeMap();
                    then();
                }));
}
void TollgatePanelManager::freeMap() {
    ScreenParts::Instance()->isCanReturn = true;
    ScreenParts::Instance()->OpenFinalMask(false);
}
void TollgatePanelManager::PlayAnimationBack() { play(3); }

// ---- Pages --------------------------------------------------------------------------------------------------------

void TollgatePanelManager::slideIn(float from) {
    Page->setPosition({from, Page->position().y, 0});
    Page->show();
    // canMove comes back when the page has arrived, so whoever clears it must see to it that
    // slideIn or OnDoOver follows.
    moveXTo(Page, 0, kSlide).onDone(Action<>(this, [this] { canMove = true; }));
}

void TollgatePanelManager::turnPage(int to, float leaving, int state) {
    moveXTo(Page, leaving, kSlide);
    // From page 1 to 2 the camera plays C3-1, and from 2 back to 1 it plays C3-3, since on the way
    // back the page number changes after the flight.
    if (state == 1) CurrentGateID = to;  // the camera flies to the new island, or away from the old one
    PlayAnimation(state, Action<>(this, [this, to, leaving] {
                      CurrentGateID = to;
                      SetOpenGateInfo();
                      // The old page left to one side, so the new one enters from the other: with
                      // leaving at -2000 it comes from 2000.
                      slideIn(-leaving);
                  }));
}

void TollgatePanelManager::BtnOfRight(int right) {
    if (!canMove || isPlaying) return;
    int to = CurrentGateID + right;
    if (to < 0 || to >= kPages) return;
    canMove = false;
    // Any other step, such as 0, keeps the page, plays state 1 over its island and slides it in
    // from where it stands.
    if (right == 1) turnPage(to, -kAside, 1);
    else if (right == -1) turnPage(to, kAside, 3);
    else PlayAnimation(1, Action<>(this, [this] { slideIn(Page->position().x); }));
}

void TollgatePanelManager::TouchDown(bool isDown) {
    canDrag = isDown;
    DragDistance = Pointer::place().x;
}
void TollgatePanelManager::DragButton() {
    constexpr float kSwipe = 100;
    // A start at 500 and a finger now at 380 give 120, a swipe to the left and so the next page.
    // canDrag then goes off, so one press turns one page at most.
    float way = DragDistance - Pointer::place().x;
    if (!canDrag || std::abs(way) <= kSwipe) return;
    canDrag = false;
    BtnOfRight(way > 0 ? 1 : -1);
}

// Shows the page of the chosen stage, or of the latest one in that mode.
void TollgatePanelManager::SetToCurrentGate(std::optional<TOLLGATE_MODE> mode) {
    int stage = (mode ? progress() : *CurrentPlay::CurrentLevel) - 1;
    // A given mode or an unplaced page picks the page anew: stage index 22 lies on page 2, while
    // one below 0 or from 54 on falls back to page 0. Otherwise the page last looked at stays.
    if (CurrentGateID == -1 || mode) CurrentGateID = stage >= 0 && stage / kGates < kPages ? stage / kGates : 0;
    CurrentSelect = std::min(stage, progress() - 1);  // a journey may name one that is still closed
    canMove = false;
}

// ---- Normal and elite ---------------------------------------------------------------------------------------------

void TollgatePanelManager::BtnOfSelectMode(int modeId) {
    if (modeId == int(精英) && traveller().Scene < kFirstElite) return sayTip("通关4-9解锁精英关卡");
    if (isPlaying || !canMove) return;
    // The mode has to change first, since showMode and later progress() read it.
    CurrentPlay::tollgateMode = TOLLGATE_MODE(modeId);
    isPlaying = true;
    showMode();
    scaleTo(Page, {.6f, 0, 1}, .1f);  // the cells turn over
    DelayAction(.1f, Action<>(this, &TollgatePanelManager::switchMode));
}
void TollgatePanelManager::switchMode() {
    int page = CurrentGateID;
    // By now the page is squeezed flat, so stages and colours change unseen before it unfolds.
    SetToCurrentGate(CurrentPlay::tollgateMode);
    SetOpenGateInfo();
    showSky();
    if (page != CurrentGateID) play(1);
    scaleTo(Page, {1, 1, 1}, .25f).ease(Ease::OutBack).onDone(this, &TollgatePanelManager::OnDoOver);
}
void TollgatePanelManager::OnDoOver() {
    isPlaying = false;
    canMove = true;
}
void TollgatePanelManager::showMode() {
    normalButonMask->setActive(!isEliteMap());
    eliteButonMask->setActive(isEliteMap());
}

// ---- The red bag: now and then a film is worth a present ----------------------------------------------------------

void TollgatePanelManager::showRedBag() {
    constexpr int kPercent = 30;
    bool isOffered = Random::until(0, 100) < kPercent && VideoPlayManager::isOffered(VideoPosEnum::红包视频);
    redBagButton->setActive(isOffered);
    if (isOffered) swing();
}
void TollgatePanelManager::swing() {
    turnTo(redBagButton, {0, 0, 14}, .12f).loops(6, Loop::ThereAndBack).onDone(this, &TollgatePanelManager::OnMoveEnd);
}
void TollgatePanelManager::OnMoveEnd() {
    redBagButton->setAngles({0, 0, 0});
    callLater(2, &TollgatePanelManager::swing);
}
void TollgatePanelManager::BtnOfOpenRedBag() {
    // The bag goes before the film starts, so one offer can't be pressed twice.
    redBagButton->hide();
    Action<> reward(this, [] {
        static const std::vector<std::vector<GoodsInfo>> sets{{{20, 10, 1}, {2, 4000, 1}},
                                                              {{200, 5, 1}, {1, 20, 1}},
                                                              {{18, 5, 1}, {2, 4000, 1}},
                                                              {{6, 5, 1}, {1, 20, 1}}};
        GoodsGrants::AddAllData(Random::of(sets), OUTPUTTYPE::看视频);
    });
    VideoPlayManager::PlayVideo(VideoPosEnum::红包视频, reward);
}

// ---- Its life -----------------------------------------------------------------------------------------------------

void TollgatePanelManager::_OnPanelCreated() {
    // The id is copied into the listener, so the ids must be set by then.
    for (auto& gate : Gate) gate->Self->click.add(this, [this, gate = gate->id] { BtnOfSelectTollGate(gate); });
    CurrentSelect = 0;
}
void TollgatePanelManager::onStarted() { UIGameManager::Instance()->CheckAchievement(); }

void TollgatePanelManager::_OnPanelShown() {
    listen(TimeDataManager::ClearData, &TollgatePanelManager::refresh);
    Popups::IsOpenActivityWindow(2);
    // A guide begins on the first island; SetToCurrentGate without a mode leaves a placed page
    // alone, so this 0 holds.
    if (TutorialStepAnaly::TutorialPlaying) CurrentGateID = 0;
    SetToCurrentGate();
    if (Scene3DManager::Enter()) openPlace();
    else DelayAction(.3f, Action<>(this, &TollgatePanelManager::openPlace));
    showRedBag();
    showMode();
    KRNSDK::ShowAdAndVideo(2);
    // A mode switch cut short may have left the page squeezed.
    Page->setScale(1);
    Page->hide();
    DelayAction(.1f, Action<>(this, &TollgatePanelManager::place));
}
void TollgatePanelManager::place() {
    SetOpenGateInfo();
    slideIn(kAside);
}

void TollgatePanelManager::_OnPanelHidden() {
    if (auto places = Scene3DManager::Instance()) places->CloseAll();
    isPlaying = false;
    canMove = true;
    // If the panel goes in mid-flight, the mask and isCanReturn could otherwise stay as
    // PlayAnimation set them.
    freeMap();
    cancelCalls();
}

void TollgatePanelManager::BtnTestOpenGate() {
    auto player = PlayerDataManager::Instance();
    int stage = progress();
    // With progress at 12 this writes three stars under key 12 and passes 13 as the highest level.
    player->setLevelStar(textOf(stage), 3, CurrentPlay::tollgateMode);
    player->setCurrentMaxLevel(stage + 1);
    SetOpenGateInfo();
}
