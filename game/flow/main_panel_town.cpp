// The town behind the hub: dragging it, tapping its buildings, and the hero on the stand.
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/core/animator.h"
#include "engine/core/scene.h"
#include "engine/core/template.h"
#include "engine/screen/input.h"
#include "engine/screen/widget.h"
#include "engine/world/collider.h"
#include "engine/world/figure.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/flow/main_panel.h"
#include "game/flow/models.h"
#include "game/flow/scene_3d_manager.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/hero_ids.h"
#include "game/shop_events/shop_hub.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/audio_manager.h"
#include "game/ui/cue_not_open.h"
#include "game/ui/screens.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

using enum PanelName;

struct MainPanelManager::Building {
    const char* name;  // of its object in the scene
    const char* icon;
    PanelName leadsTo;
    float height;     // where its name hangs
    int opened = -1;  // which of the places' marks shows that it has opened, and which that it is pressed; -1: none
    int pressed = -1;
    const char* title = name;  // on its sign
};
const std::vector<MainPanelManager::Building>& MainPanelManager::buildings() {
    static const std::vector<Building> all{{"剧情", "map", TollgatePanel, 6.6f},
                                           {"召唤", "blink", WShopPanel, 8.6f},
                                           {"排行榜", "swords", PvpSelectPanel, 8.8f, 1, 4, "竞技场"},
                                           {"科技局", "flask", ScienceTechnologyPanel, 8.2f, 2, 3},
                                           {"能量塔", "lightning", SparkSelectPanel, 6.4f, 3, -1, "试炼之塔"},
                                           {"警备队", "shield", BossSelectPanel, 9.6f, 4, 1},
                                           {"监狱", "bars", WPrisonPanel, 7.4f, 0, 2},
                                           {"航空港", "rocket", HomeDisplayPanel, 10.6f, 5, 0}};
    return all;
}

static constexpr std::string_view kSign = "Sign_";
static std::string buildingOf(ObjectRef sign) { return sign->name().substr(kSign.size()); }

// ---- The scene ----------------------------------------------------------------------------------------------------

void MainPanelManager::GetScene() {
    if (sceneName() != "0-0") loadScene("0-0");
    if (auto places = Scene3DManager::Instance()) places->OpenMain3D();
    Camera3D = Object::find("Camera3D")->get<Camera>();
    ModelParent = Object::find("ModelParent");
    layCamera();
}

void MainPanelManager::layCamera() {
    if (!Camera3D) return;
    Camera3D->object()->setPosition(CameraPos);
    Camera3D->object()->setAngles(CameraRot);
}

void MainPanelManager::nameBuildings() {
    ObjectRef pattern = Signs->child("Sign");
    for (auto& child : Signs->children())
        if (child != pattern) child->destroyNow();
    for (const Building& building : buildings()) {
        ObjectRef house = Object::find(building.name);
        if (!house) continue;
        bool isOpen = isTest || isUnlocked(building.leadsTo);
        ObjectRef sign = copyOf(pattern, {.parent = Signs, .name = std::string(kSign) + building.name});
        sign->child("Open")->setActive(isOpen);
        sign->child("Locked")->setActive(!isOpen);
        sign->child("Open")->below<Image>(Hidden::With)->show(building.icon);
        sign->child("Open")->below<Label>(Hidden::With)->text = building.title;
        sign->child("Open")->below("Dot")->rename(std::string("Dot_") + building.name);
        sign->child("Locked")->below("Building")->get<Label>()->text = building.title;
        sign->child("Locked")->below("Opens")->get<Label>()->text = whenItOpens(building.leadsTo);
        follow(sign, house->worldPosition() + Vec3{0, building.height, 0});
        sign->show();
        auto places = Scene3DManager::Instance();
        if (building.opened < 0 || !places) continue;
        places->FunctionName.at(building.opened)->setActive(isOpen);
        places->FunctionEffect.at(building.opened)->setActive(isOpen);
    }
}

// ---- Dragging. The camera looks a little to the side to which it moves --------------------------------------------

void MainPanelManager::TouchDown(bool down) {
    if (!Camera3D) return;
    float x = Pointer::place().x;
    if (down) {
        stopTweens(Camera3D->object());
        TouchPositionX = x;
        CameraPos = Camera3D->object()->position();
        CameraRot = Camera3D->object()->angles();
        dragging = false;
        return;
    }
    if (!std::exchange(dragging, false)) return;
    float side = x < TouchPositionX ? -1.f : 1.f;
    CameraPos.x += side * .625f * .3f;
    CameraRot.y -= side * .3f;
    if (std::abs(CameraPos.x) > POS_X) {
        CameraPos.x = std::copysign(POS_X, CameraPos.x);
        CameraRot.y = CameraPos.x * -1.6f + 180;
    }
    moveXTo(Camera3D->object(), CameraPos.x, .8f);
    turnTo(Camera3D->object(), CameraRot, .8f);
}

void MainPanelManager::TouchDrag(Vec2) {
    if (!Camera3D) return;
    isClick = false;
    dragging = true;
    float way = Pointer::place().x - TouchPositionX;
    Vec3 place = CameraPos, turn = CameraRot;
    place.x += way * .625f * .02f;
    turn.y -= way * .02f;
    if (std::abs(place.x) > POS_X + .5f) return;
    CameraPos = place;
    CameraRot = turn;
    layCamera();
    TouchPositionX = Pointer::place().x;
}

// ---- Where the town goes on ---------------------------------------------------------------------------------------

std::vector<ObjectRef> MainPanelManager::signsBeyond(int way) const {
    std::multimap<float, ObjectRef> found;
    if (!Camera3D) return {};
    const Box2 free = FreeForSigns->worldBox();
    for (auto& sign : Signs->children()) {
        if (!sign->active() || sign->get<Group>()->alpha > .5f) continue;
        const float x = Screen::toWorld(Camera3D->toScreen(sign->get<Follow>()->place).xy()).x;
        if (const float out = way < 0 ? free.low.x - x : x - free.high.x; out > 0) found.insert({out, sign});
    }
    std::vector<ObjectRef> signs;
    for (auto& [out, sign] : found) signs.push_back(sign);
    return signs;
}

// An arrow names the next building beyond its edge, and calls for all of them.
void MainPanelManager::showEdges() {
    for (int way : {-1, 1}) {
        ObjectRef arrow = way < 0 ? ToLeft : ToRight;
        const auto signs = signsBeyond(way);
        arrow->setActive(!signs.empty());
        if (signs.empty()) continue;
        arrow->below<Label>()->text = signs[0]->child("Open")->below<Label>(Hidden::With)->text;
        arrow->child("Dot")->setActive(
            std::ranges::any_of(signs, [](auto& sign) { return sign->below("Dot_" + buildingOf(sign))->active(); }));
    }
}
void MainPanelManager::LookOn(int way) {
    if (const auto signs = signsBeyond(way); !signs.empty()) LookAt(buildingOf(signs[0]));
}

// ---- Tapping ------------------------------------------------------------------------------------------------------

ObjectRef MainPanelManager::buildingAt(Vec2 point) const {
    if (!Camera3D) return {};
    for (auto& sign : Signs->children())  // its name is as good as the building
        if (sign->active() && sign->worldBox().contains(Screen::toWorld(point))) return Object::find(buildingOf(sign));
    Ray ray = Camera3D->rayThrough(point);
    auto hit = physics().ray(ray.from, ray.way);
    return hit ? hit->owner : ObjectRef();
}

void MainPanelManager::ClickModel() {
    if (Pointer::pressed()) {
        hit1 = buildingAt(Pointer::place());
        ObjectRef widget = widgetAt(Pointer::place());
        bool isOnTown = !widget || widget->name() == "Town";
        isClick = hit1 && isOnTown && !dragging && UIManagerBase::Instances()->JudgeHavePopUpWindow().empty() &&
                  !TipsWindow::isHaveWindow;
        if (isClick) showPress(hit1);
    }
    if (!Pointer::released()) return;
    CloseEffect();
    if (std::exchange(isClick, false) && hit1 && buildingAt(Pointer::place()) == hit1) openBuilding(hit1->name());
}

void MainPanelManager::showPress(ObjectRef house) {
    scaleTo(house, {1.05f, 1.05f, 1.05f}, .1f);
    for (const Building& building : buildings())
        if (house->name() == building.name && building.pressed >= 0)
            Scene3DManager::Instance()->EffectClick.at(building.pressed)->show();
}
void MainPanelManager::CloseEffect() {
    if (hit1) scaleTo(hit1, {1, 1, 1}, .25f).ease(Ease::OutBack);
    if (auto places = Scene3DManager::Instance())
        for (ObjectRef effect : places->EffectClick) effect->hide();
}

void MainPanelManager::openBuilding(const std::string& name) {
    for (const Building& building : buildings()) {
        if (building.name != name) continue;
        if (building.leadsTo != WShopPanel) answer("Dot_" + name);  // a free summon calls until it is taken
        AudioManager::Instance()->PlayButton(AudioName::按钮点击);
        if (building.leadsTo == HomeDisplayPanel) return OpenHomeScene();
        if (building.leadsTo == WShopPanel && apperaLightVariation) return ShowPanel(LightVariation_Window);
        if (building.leadsTo == WShopPanel) WShopManager::OnShow(WShopManager::Summons);
        leadTo(building.leadsTo);
    }
}

// ---- The hero on the stand ----------------------------------------------------------------------------------------

void MainPanelManager::SwapModel() {
    constexpr int kLastHero = 5024, kLastUsualSkin = 5115, kFirstRareSkin = 5120, kLastRareSkin = 5126;
    constexpr int kSkinDraws = 22, kRareDraws = 4;  // numbers beyond the last hero and the last usual skin
    int id = Random::through(HeroId::kFirst, kLastHero + kSkinDraws);
    if (id > kLastHero) id = Random::through(HeroId::kFirstSkin, kLastUsualSkin + kRareDraws);
    if (id > kLastUsualSkin) id = Random::through(kFirstRareSkin, kLastRareSkin);
    auto role = DataManager::Roles[id];
    if (!role || !ModelParent) return;
    SetModel(ModelParent, Models::GetRoleModel(role->RoleModel));
    ObjectRef model = ModelParent->child(0);
    if (auto animator = model->get<Animator>()) animator->play("Wave");
    model->setScale(.1f);
    scaleTo(model, {1, 1, 1}, .4f).ease(Ease::OutBack);
}

// He is a picture thrown onto the stand, which flickers now and then.
void MainPanelManager::CameraEffect() {
    ObjectRef model = ModelParent ? ModelParent->child(0) : ObjectRef();
    if (!model || TutorialStepAnaly::TutorialPlaying) return;
    shake(model, .2f, {.12f, 0, 0}, 12);
    if (auto figure = model->get<Figure>()) flashOver(figure, {1, 1, 1, .35f}, .3f);
}

void MainPanelManager::LookAt(const std::string& building) {
    ObjectRef house = Object::find(building);
    if (!house || !Camera3D) return;
    CameraPos.x = clamp(house->worldPosition().x * .45f, -POS_X, POS_X);
    CameraRot.y = CameraPos.x * -1.6f + 180;
    moveXTo(Camera3D->object(), CameraPos.x, .5f);
    turnTo(Camera3D->object(), CameraRot, .5f);
}

// The camera flies to a feature's building, and its picture with it.
void MainPanelManager::OpenNewFunction(int id, Sprite picture) {
    if (TutorialStepAnaly::isLeading() || !Camera3D) return;
    for (const Building& building : buildings()) {
        if (screenRow(building.leadsTo).opensAt != id + 1) continue;
        ObjectRef house = Object::find(building.name);
        if (!house) return;
        LookAt(building.name);
        ObjectRef flying = Object::make("flying", object());
        flying->giveRect();
        flying->setSize({160, 160});
        auto image = flying->add<Image>();
        image->sprite = picture;
        image->clickThrough = true;  // it lands on what it invites to press
        moveTo(flying, {0, 60, 0}, 1).delay(.5f).onDone(Action<>(this, [this, flying, house] {
            flying->destroy();
            if (!house) return;  // the player has left the town meanwhile
            hit1 = house;
            showPress(house);
            callLater(.5f, &MainPanelManager::CloseEffect);
        }));
        return;
    }
}
