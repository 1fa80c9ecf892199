/*
 * Leads new players through guides, lists of steps read from texts/guides.xml, and decides in town
 * which one is due. onFrame drives it: while inHub is set, welcome waits for a quiet moment and
 * BeginForHub starts what guideForHub names. In a guide, a spoken step goes on by a press or
 * isReadOn, a pointing one by a click on its target, by the appearance of what Until names, or by
 * a finished drag. next stores the step's flag and calls PlayTutorial, and such flags decide which
 * guide comes later. release clears a step's traces before another begins.
 */
#include "game/stages/tutorial_step_analy.h"

#include "engine/base/options.h"
#include "engine/base/paths.h"
#include "engine/base/settings_store.h"
#include "engine/base/xml.h"
#include "engine/core/values.h"
#include "engine/screen/input.h"
#include "engine/world/camera.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/single_mono_once.h"
#include "game/flow/main_panel.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "game/shop_events/summons.h"
#include "game/stages/dialogue_system.h"
#include "game/stages/guide_places.h"
#include "game/stages/team_guide.h"
#include "game/stages/team_panel_manager.h"
#include "game/ui/goods_cells.h"
#include "game/ui/text_widgets.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

static const Option noGuides("no-guides", "", "show no guides to new players");

Global<bool> TutorialStepAnaly::TutorialPlaying;
Global<bool> TutorialStepAnaly::noTutorial;
bool TutorialStepAnaly::isOff() { return noTutorial || noGuides || GameOptions::Instance()->SkipTorialStep; }
bool TutorialStepAnaly::isLeading() { return TutorialPlaying || !guideForHub().empty(); }
Global<int> TeamGuide::DragFinsh;
template class SingleMono<TutorialStepAnaly>;

DESCRIBE_TYPE(TeamGuide)
DESCRIBE_TYPE(Tutorial, fields(Dialogue, Speaker, ButtonPath, NameIn3D, Tips, Until, IsLit, DragTo, Flag, Value))
DESCRIBE_TYPE(TutorialStepAnaly,
              fields(Layer, Threshold, DialogueBox, GreenBox, Finger, TipsBox, Skip, Masks, DialogueText, SpeakerName,
                     TipsText, SpeakerFace),
              calls(BeginTutorial, BtnOfSkipThisStep, BtnOfCtrlSpeak, BeginForHub))

Ref<TutorialStepAnaly> TutorialStepAnaly::Instance() {
    UIManagerBase::Instances();
    return SingleMono::Instance();
}

// ---- The guides ---------------------------------------------------------------------------------------------------

static const std::map<std::string, std::vector<Tutorial>>& allGuides() {
    // Read once, at the first request, and kept from then on. Two guides with the same id would
    // join their steps into one list.
    static const auto all = [] {
        std::map<std::string, std::vector<Tutorial>> guides;
        auto file = XmlDocument::load(contentPath("texts/guides.xml"));
        for (XmlNode guide : file.root())
            for (XmlNode step : guide)
                readRecord(typeOf<Tutorial>(), &guides[guide.attribute("id")].emplace_back(), step);
        return guides;
    }();
    return all;
}

void TutorialStepAnaly::BeginTutorial(const std::string& name) {
    auto guide = allGuides().find(name);
    if (isOff() || TutorialPlaying) return;
    if (guide == allGuides().end()) return;  // most goals have none
    MDebug::Log("教程开始");
    TutorialPlaying = true;
    current = name;
    CurrentTutorial = guide->second;
    PlayTutorial(0);
}
void TutorialStepAnaly::BeginOnce(const std::string& flag, const std::string& name) {
    // A guide that is playing holds this one back without using up the flag, so a later call still
    // gets its turn.
    if (MPlayerPrefs::HasKey(flag) || TutorialPlaying) return;
    MPlayerPrefs::SetInt(flag, 1);
    Instance()->BeginTutorial(name);
}

// One that the player has left doesn't come again.
static std::string leftFlag(const std::string& guide) { return "left" + replace(guide, "_", ""); }

static void welcomeCompanion() {
    constexpr int kCompanion = 5002, kHisFragments = 2002, kPrice = 10;
    if (RoleDataManager::Instance()->IsOwnRole(kCompanion)) return;
    SettingsStore::Group together(settings());
    // The fragments are taken once: autoGet remembers it, so another try goes straight to the
    // activation.
    if (!MainPanelManager::GetTutorial("autoGet")) {
        ItemsManager::Instances()->UseItem(kHisFragments, kPrice, {}, Action<>([] {}));
        MainPanelManager::SetTutorial("autoGet", 1);
    }
    RoleDataManager::Instance()->RoleActivation(kCompanion, 1, 1);
}

// Any value but 0 makes onFrame call welcome; BeginForHub sets it back to 0.
void TutorialStepAnaly::WelcomeToHub() { inHub = Clock::real(); }

// What the player has seen decides. Each flag belongs to the guides that set it.
std::string TutorialStepAnaly::guideForHub() {
    auto flag = [](const char* name) { return MainPanelManager::GetTutorial(name); };
    auto isDue = [](bool due, const char* guide) { return due && !MainPanelManager::GetTutorial(leftFlag(guide)); };
    if (isOff() || TutorialPlaying) return "";
    // The order below matters, for the first match wins. With chosen 1, team 2, friends 1 and no
    // guide left or waiting at 19 or 20, a player at Scene 1 gets Teach34_1, and from Scene 2 on
    // Teach25_2_1.
    int chosen = flag("teach22"), team = flag("Teach12"), friends = flag("Teach11");
    if (isDue(!chosen, "Teach22")) return "Teach22";
    // 19 and 20 don't ask whether the player left them; BeginForHub moves their flags to 2
    // instead, so that they aren't offered again.
    if (flag("Teach18") == 1 && AllChectManager::areFreeOnesOpen()) return "19";  // it leads to a free summon
    if (flag("Teach20") == 1) return "20";
    if (isDue(chosen == 1 && !team, "Teach33_1")) return "Teach33_1";
    const bool hasWon = PlayerDataManager::Instance()->Player.Scene > 1;  // he may choose his companion later
    if (isDue(team == 2 && !hasWon, "Teach34_1")) return "Teach34_1";
    if (isDue(friends == 1 && team != 1, "Teach25_2_1")) return "Teach25_2_1";
    return isDue(chosen == 1 && team == 3 && friends == 2, "13") ? "13" : "";
}

void TutorialStepAnaly::BeginForHub() {
    // The name is taken before any flag is written, for guideForHub would answer differently once
    // Teach18 or Teach20 is 2.
    const std::string guide = guideForHub();
    inHub = 0;
    Threshold->hide();
    UIManagerBase::Instances()->HidePanel(PanelName::ImprovePower_Window);
    if (guide == "19") {
        AllChectManager::ResetTeach();
        MainPanelManager::SetTutorial("Teach18", 2);
    }
    if (guide == "20") MainPanelManager::SetTutorial("Teach20", 2);
    if (guide == "Teach25_2_1") welcomeCompanion();
    BeginTutorial(guide);
}

// The board that counts the team's power goes by itself.
static bool isAnyWindowOpen() {
    return TipsWindow::isHaveWindow ||
           std::ranges::any_of(UIManagerBase::Instances()->PopUpParent->children(), [](auto& window) {
               return window->shown() && window->name().ends_with("_Window") && window->name() != "ImprovePower_Window";
           });
}

// Who comes into town looks around before the guide that is due speaks, and after each window. His first press begins
// it, so that nobody is too quick for it.
void TutorialStepAnaly::welcome() {
    constexpr double kLooksAround = 1.5;
    const bool isFree =
        MainPanelManager::IsExistence && !ScreenParts::Instance()->LoadingPanel->shown() && !isAnyWindowOpen();
    // The clock starts anew on each frame that isn't free: a window closed at second 20 lets the
    // guide begin by itself after 21.5.
    if (!isFree) inHub = Clock::real();
    const bool isDue = isFree && !guideForHub().empty();
    Threshold->setActive(isDue);
    const bool isPowerCounting = UIManagerBase::Instances()->PanelOpen(PanelName::ImprovePower_Window);
    if (isDue && !isPowerCounting && Clock::real() - inHub > kLooksAround) BeginForHub();
}

// ---- Step by step -------------------------------------------------------------------------------------------------

const Tutorial* TutorialStepAnaly::GetCurrentTutorial() const {
    // Null past the last step, and also when no guide plays, because EndTutorial leaves the list
    // empty.
    return CurrentStepID < int(CurrentTutorial.size()) ? &CurrentTutorial[size_t(CurrentStepID)] : nullptr;
}

// The page's tabs, prizes and buttons, and the small card that the thing stands on: what it is about is read there.
static std::vector<KeptFree> whatIsRead(ObjectRef thing, ObjectRef skip) {
    constexpr float kSmall = 330, kMuch = 10;
    std::vector<KeptFree> all;
    forEach<PrizeUI>([&](PrizeUI& prize) {
        if (prize.object()->active()) all.push_back({prize.object()->worldBox(), kMuch});
    });
    forEach<Touch>([&](Touch& touch) {
        ObjectRef button = touch.object();
        if (!button->active() || button == thing || button == skip) return;
        const Box2 box = button->worldBox();
        if (box.size().x < kSmall && box.size().y < kSmall)
            all.push_back({box, dynamic_cast<Toggle*>(&touch) ? kMuch : 1});
    });
    // Climbs from the thing's parent upwards and judges by height alone, so a low but wide strip
    // counts as a card, too.
    for (ObjectRef card = thing ? thing->parent() : ObjectRef(); card; card = card->parent())
        if (Box2 box = card->worldBox(); card->get<Box>() && box.size().y < kSmall) all.push_back({box, 1});
    return all;
}

static void layOutSkip(ObjectRef skip, const std::vector<KeptFree>& kept) {
    const Vec2 at = placeToSkip(skip->size(), kept);
    skip->setWorldPosition({at.x, at.y, 0});
}

void TutorialStepAnaly::PlayTutorial(int ID) {
    release();
    CurrentStepID = ID;
    const Tutorial* step = GetCurrentTutorial();
    if (!step) return EndTutorial();
    since = Clock::real();
    Layer->show();
    // A drag step whose stand is already filled, or for which no hero waits, is marked done, and
    // onFrame goes on at its next call.
    const bool isDone = step->DragTo >= 0 && (FightTeam::Instance()->ToPlayRole.at(size_t(step->DragTo)) ||
                                              !TeamPanelManager::cardOfWhoWaits());
    TeamGuide::DragFinsh = isDone ? step->DragTo : 0;  // who was quick has nobody left to drag
    DialogueBox->setActive(!step->Dialogue.empty());
    if (auto hub = MainPanelManager::Instance()) {
        hub->FoldUp();  // what it points at may lie below
        if (!step->NameIn3D.empty()) hub->LookAt(step->NameIn3D);
    }
    if (step->Dialogue.empty()) return look();
    DialogueText->text = step->Dialogue;
    SpeakerName->text = DialogueSystem::getRoleName(step->Speaker);
    SpeakerFace->sprite = Lookups::GetSprite(step->Speaker);
}

void TutorialStepAnaly::next() {
    // The flag is stored before PlayTutorial, which may end the guide and clear the list that step
    // points into.
    if (const Tutorial* step = GetCurrentTutorial(); step && !step->Flag.empty())
        MainPanelManager::SetTutorial(step->Flag, step->Value);
    PlayTutorial(CurrentStepID + 1);
}
void TutorialStepAnaly::BtnOfCtrlSpeak() { next(); }
void TutorialStepAnaly::GoBack() {
    const Tutorial* step = GetCurrentTutorial();
    ObjectRef asked = step && step->Dialogue.empty() ? target() : ObjectRef();
    if (asked && (asked->name() == "Back" || asked->name() == "Exit")) asked->get<Button>()->onClick();
}
void TutorialStepAnaly::BtnOfSkipThisStep() {
    // This leaves the whole guide, not one step, and sets the mark that isDue asks for: for
    // Teach25_2_1 it is leftTeach2521.
    MainPanelManager::SetTutorial(leftFlag(current), 1);
    EndTutorial();
}

void TutorialStepAnaly::EndTutorial() {
    release();
    Layer->hide();
    CurrentTutorial.clear();
    CurrentStepID = 0;
    if (std::exchange(TutorialPlaying.get(), false)) MDebug::Log("教程结束");
}

void TutorialStepAnaly::release() {
    // If next stayed on the old button, a later press there would move the guide on out of turn.
    if (auto touch = listened ? listened->get<Touch>() : Ref<Touch>())
        touch->click.remove(this, &TutorialStepAnaly::next);
    listened = {};
    for (ObjectRef part : {GreenBox, Finger, TipsBox, DialogueBox}) part->hide();
    for (auto& mask : Masks) mask->hide();
}

void TutorialStepAnaly::onFrame() {
    if (inHub) welcome();
    const Tutorial* step = GetCurrentTutorial();
    if (!step) return;
    if (!step->Dialogue.empty()) {
        nod();
        return isReadOn() ? next() : layOutSkip(Skip, whatIsRead({}, Skip));
    }
    if (!step->Until.empty() && findShown(step->Until)) return next();
    if (step->DragTo >= 0 && TeamGuide::DragFinsh == step->DragTo) return next();
    look();
}

void TutorialStepAnaly::nod() {
    const float spoken = float(Clock::real() - since);
    // At most 9 to either side, and dying away: after one second about 2 are left, after three
    // about 0.1.
    SpeakerFace->object()->setAngles({0, 0, 9 * std::sin(spoken * 10) * std::exp(-spoken * 1.5f)});
}

// Finds what is to be pressed, wherever it has moved to.
ObjectRef TutorialStepAnaly::target() const {
    const Tutorial& step = *GetCurrentTutorial();
    if (step.ButtonPath.empty()) return step.NameIn3D.empty() ? ObjectRef() : findShown("Sign_" + step.NameIn3D);
    ObjectRef thing = findShown(step.ButtonPath);
    if (!thing) return {};
    // What lies on top at its middle must be the thing or something inside it; under a window it
    // counts as not found, and look waits.
    for (ObjectRef over = widgetAt(middleOf(thing)); over; over = over->parent())
        if (over == thing) return thing;
    return {};
}

void TutorialStepAnaly::look() {
    constexpr double kPatience = 8;  // seconds, when it has gone and nothing lies over the page
    const Tutorial& step = *GetCurrentTutorial();
    bool isCovered = ScreenParts::Instance()->LoadingPanel->shown() || ScreenParts::Instance()->FinalMask->shown();
    ObjectRef thing = isCovered ? ObjectRef() : target();
    if (!thing) {
        release();
        layOutSkip(Skip, whatIsRead({}, Skip));
        // Time under a mask or a window doesn't count towards the eight seconds. After them the
        // guide ends, so a wrong path can't hold the player for good.
        if (isCovered || isAnyWindowOpen()) since = Clock::real();
        if (Clock::real() - since < kPatience) return;
        MDebug::LogError("路径错误 " + textOf(CurrentStepID));
        return EndTutorial();
    }
    since = Clock::real();
    // A replaced button is listened to anew, while the same one isn't added again on each frame.
    // Steps with Until or DragTo go on in onFrame instead, so a click alone isn't enough for them.
    if (thing != listened && step.Until.empty() && step.DragTo < 0) {
        release();
        listened = thing;
        if (auto touch = thing->get<Touch>()) touch->click.add(this, &TutorialStepAnaly::next);
    }
    point(thing);
}

void TutorialStepAnaly::point(ObjectRef thing) {
    constexpr float kMargin = 10, kFar = 4000;
    const Tutorial& step = *GetCurrentTutorial();
    Box2 at = thing->worldBox();
    if (!step.NameIn3D.empty()) at.low.y -= 150;  // the building itself can be pressed, too
    at = {at.low - Vec2{kMargin, kMargin}, at.high + Vec2{kMargin, kMargin}};
    auto lay = [](ObjectRef box, Box2 over) {
        box->setSize(over.size());
        box->setWorldPosition({over.middle().x, over.middle().y, 0});
        box->show();
    };
    ObjectRef card = step.DragTo < 0 ? ObjectRef() : TeamPanelManager::cardOfWhoWaits();
    const Box2 from = card ? card->worldBox() : at;
    // With a drag the hole spans card and stand, so the whole way between them stays free.
    const Box2 free{{std::min(from.low.x, at.low.x), std::min(from.low.y, at.low.y)},  // where presses get through
                    {std::max(from.high.x, at.high.x), std::max(from.high.y, at.high.y)}};
    // Four masks frame the hole. If it reaches from 100 to 300 across and from 50 to 90 up, the
    // left one covers -4000 to 100 and the right one 300 to 4000, both just between 50 and 90.
    lay(Masks.at(0), {{-kFar, free.high.y}, {kFar, kFar}});
    lay(Masks.at(1), {{-kFar, -kFar}, {kFar, free.low.y}});
    lay(Masks.at(2), {{-kFar, free.low.y}, {free.low.x, free.high.y}});
    lay(Masks.at(3), {{free.high.x, free.low.y}, {kFar, free.high.y}});
    if (!step.IsLit) lay(Masks.at(4), free);  // the light over them
    lay(GreenBox, at);

    std::vector<KeptFree> kept = whatIsRead(thing, Skip);
    // kept grows with each part that finds its place, so words, finger and Skip are set in this
    // order and Skip gives way to the others.
    kept.push_back({free, KeptFree::kNever});
    const bool isNew = TipsText->text != step.Tips;  // the box is still as wide as the words before
    TipsText->text = step.Tips;
    TipsBox->setActive(!step.Tips.empty());
    // New words are hidden for one frame and shown on the next, when the box can be measured with
    // them.
    TipsBox->setScale(isNew ? 0.f : 1.f);
    const Vec2 words = step.Tips.empty() ? Vec2() : TipsBox->size();
    GuidePlaces places = placesBeside(at, words, kept);
    TipsBox->setWorldPosition({places.words.x, places.words.y, 0});
    kept.push_back({boxAround(places.words, words), KeptFree::kNever});
    kept.push_back({boxAround(places.finger, Finger->size()), KeptFree::kNever});
    layOutSkip(Skip, kept);

    // The finger sways by up to 8 along its way. This comes after Skip was placed, so that Skip
    // doesn't sway with it.
    places.finger += places.way * (float(std::sin(Clock::real() * 5)) * 8);
    if (card) {  // it shows whom to drag, and where to
        constexpr double kRound = 2, kOnTheWay = 1.3;
        // A round takes 2 seconds: 1.3 on the way, then 0.7 of rest on the stand. The curve starts
        // and stops softly: at 0.325 seconds about 16 percent of the way is done, at 0.65 half of
        // it.
        float part = clamp01(float(std::fmod(Clock::real(), kRound) / kOnTheWay));
        places.finger = mix(card->worldBox().middle(), at.middle(), part * part * (3 - 2 * part));
        places.turn = 0;
    }
    Finger->setWorldPosition({places.finger.x, places.finger.y, 0});
    Finger->setAngles({0, 0, places.turn});
    Finger->show();
}
