// The developers' page on the places behind the screens: shows each without a screen before it.
#include "engine/base/text.h"
#include "engine/core/scene.h"
#include "engine/world/camera.h"
#include "engine/world/figure.h"
#include "game/battle/combatants/joystick.h"
#include "game/battle/combatants/player_manager.h"
#include "game/core/data_manager.h"
#include "game/core/developer_page.h"
#include "game/core/panel_name.h"
#include "game/flow/current_play.h"
#include "game/flow/levels.h"
#include "game/flow/main_panel.h"
#include "game/flow/scene_3d_manager.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/material_swap.h"
#include "game/heroes/role_data_manager.h"
#include "game/stages/map_data.h"
#include "game/stages/map_data_manager.h"
#include "game/ui/ui_manager.h"

namespace {
void showPlace(void (Scene3DManager::*open)()) {
    Object::find("Developer")->hide();
    auto ui = UIManagerBase::Instances();
    ui->HidePanel(ui->GetCurrentOpenPanel());  // a screen that goes closes its place
    if (auto places = Scene3DManager::Instance()) (*places.*open)();
}
std::function<void(const std::string&)> place(void (Scene3DManager::*open)()) {
    return [open](const std::string&) { showPlace(open); };
}
void showTeam(const std::string& typed) {
    showPlace(&Scene3DManager::OpenTeam3D);
    auto places = Scene3DManager::Instance();
    if (!places) return;
    Rows<HeroData> heroes;
    std::string material;
    for (auto& word : splitNonEmpty(typed, " "))
        if (auto id = readInt(word)) heroes.push_back(DataManager::Roles[*id]);
        else material = word;
    places->ShowTeam(heroes.empty() ? FightTeam::Instance()->ToPlayRole : heroes);
    if (material.empty()) return;
    for (ObjectRef stand : places->models)
        if (auto hero = stand->below<Figure>(Hidden::With)) {
            auto swap = hero->getOrAdd<YaolingMaterail>();
            swap->disable();
            swap->models = {{hero->object(), hero->materials, {findMaterial(material)}}};
            swap->enable();
        }
}
void showMarks(const std::string&) {
    showPlace(&Scene3DManager::OpenMain3D);
    auto places = Scene3DManager::Instance();
    if (!places) return;
    for (auto* marks : {&places->EffectClick, &places->FunctionName, &places->FunctionEffect})
        for (ObjectRef mark : *marks) mark->show();
    for (ObjectRef mark : {places->lightVariationEffect, places->freeCallHero, places->CameraSmall->object()})
        mark->show();
}
void practise(const std::string&) {
    Object::find("Developer")->hide();
    constexpr int kPractice = 300;
    Levels::Instance()->EnterChallengeTowerLevel(kPractice, {}, GameType::Normal);
}
// The stage, and the heroes who go: "12 5001 5012". Without heroes the team goes.
void fight(const std::string& typed) {
    constexpr int kElite = MapDataManager::kEliteFrom, kLeast = 30;
    constexpr int kOthers = 100;  // from here on stages of other modes
    std::vector<int> numbers;
    for (auto& word : splitNonEmpty(typed, " ")) numbers.push_back(readInt(word).value_or(0));
    int stage = numbers.empty() ? 1 : numbers.front();
    bool isElite = stage > kElite && stage < kElite + kOthers;
    if (isElite) stage -= kElite;
    auto map = MapDataManager::getMapData(stage);
    if (!map) return;
    int level = std::max(kLeast, readInt(map->MapLevel).value_or(0));
    Rows<HeroData> heroes;
    for (int id : numbers)
        if (DataManager::Roles[id])
            heroes.push_back(RoleDataManager::Instance()->CreateRole(id, HeroData::kTopQuality, level));
    if (heroes.empty()) heroes = FightTeam::Instance()->ToPlayRole;
    Object::find("Developer")->hide();
    CurrentPlay::tollgateMode = isElite ? TOLLGATE_MODE::精英 : TOLLGATE_MODE::普通;
    Levels::Instance()->EnterChallengeTowerLevel(stage, heroes, GameType::Normal);
}
// There he comes without his numbers, and the buttons cast by their place.
int tested = 5001;
class TestScene : public Component {
public:
    void onStarted() override {
        auto team = findFirst<PlayerManager>();
        team->IsTest = true;
        team->roleName = DataManager::Roles[tested]->RoleModel;
    }
    void onFrame() override { setButtons(true); }
    void onDisabled() override { setButtons(false); }
    DESCRIBE(TestScene, order(-4))

private:
    static void setButtons(bool on) {
        auto buttons = *MyJoystickManager::Instance;
        if (!buttons) return;
        buttons->isTest = on;
        for (ObjectRef skill : buttons->Skills)
            if (on) skill->show();  // also what he hasn't learned
    }
};
void testHero(int id) {
    tested = id;
    auto hero = RoleDataManager::Instance()->CreateRole(tested, HeroData::kTopQuality, HeroData::kUsualTopLevel);
    Levels::Instance()->enter({.kind = FROMTYPE::试招, .team = {hero}}, "HeroTest");
}
void showSkills(const std::string& typed) {
    auto words = splitNonEmpty(typed, " ");
    auto hero = words.empty() ? nullptr : DataManager::Roles[readInt(words[0]).value_or(0)];
    if (!hero) return;
    Object::find("Developer")->hide();
    if (words.back() == "test") testHero(hero->RoleID);
    else Levels::Instance()->EnterSkillShow(*hero);
}
void openScreen(const std::string& typed) {
    auto id = enumValue<PanelName>(typed);
    if (!id) return;
    Object::find("Developer")->hide();
    UIManagerBase::Instances()->OpenPanel(*id);
}
struct Navigator {
    static void NavigateTo(int level) { loadScene(level); }
};
void openScene(const std::string& typed) {
    const int number = readInt(typed).value_or(0);
    if (number < 1) return;  // the login: who comes next would get what this player has
    Object::find("Developer")->hide();
    auto ui = UIManagerBase::Instances();
    ui->HidePanel(ui->GetCurrentOpenPanel());
    Navigator::NavigateTo(number);
}
const DeveloperPage placesPage(
    "Places",
    [](const std::string&) {
        return "Type the ids of heroes to see them instead of the team, and a material for "
               "all to wear: 5001 5012 gold\n"
               "Any scene but the first opens by its number in content/scenes/index.xml, counted from 0: 2\n"
               "To fight, type the stage (1012 for the hard 12) and the heroes: 12 5001 5012\n"
               "To try the skills of a hero or a form, type its id: 5127. After 5127 test he has no numbers,\n"
               "and the buttons cast by their place\n"
               "Any screen opens by its name: VictoryLevelChoosePanel\n";
    },
    {{"Town", place(&Scene3DManager::OpenMain3D)},
     {"Town, all marks", showMarks},
     {"Light pillar",
      [](const std::string&) {
          Object::find("Developer")->hide();
          if (auto hub = MainPanelManager::Instance()) hub->OnLightVariationAppear();
      }},
     {"Journey", place(&Scene3DManager::OpenToll3D)},
     {"Team", showTeam},
     {"Tower", place(&Scene3DManager::StartSpark3D)},
     {"Practice", practise},
     {"Fight", fight},
     {"Skills", showSkills},
     {"Screen", openScreen},
     {"Scene", openScene},
     {"Hub", [](const std::string&) {
          Object::find("Developer")->hide();
          UIManagerBase::Instances()->OpenPanel(PanelName::MainPanel);
      }}});
}
