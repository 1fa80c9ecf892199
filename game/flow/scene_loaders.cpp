#include "game/flow/scene_loaders.h"

#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/core/scene.h"
#include "engine/core/template.h"
#include "engine/screen/leaving.h"
#include "engine/screen/widget.h"
#include "game/battle/combatants/joystick.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/resource_pool.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/flow/game_manager.h"
#include "game/flow/hub_entries.h"
#include "game/flow/play.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/reward_window.h"
#include "game/stages/fighting_panel_manager.h"
#include "game/ui/audio_manager.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<Action<>> LoadingManager::handOver;
Global<int> LoadingManager::random;
Global<std::string> EnterLoadingManager::SceneName;
Global<bool> EnterLoadingManager::recordPanel;
Global<bool> ExitLoadingManager::ToMainPanel;
Global<PanelName> ExitLoadingManager::JumpPanelName = PanelName::Null;
Global<Action<>> ExitLoadingManager::sth;
Global<std::string> SceneLoadingManager::SceneName;
DESCRIBE_TYPE(SceneLoadingManager)
DESCRIBE_TYPE(Loading)

DESCRIBE_TYPE(LoadingManager, fields(BG, SliderImage, LoadProgress))
DESCRIBE_TYPE(EnterLoadingManager, fields(SliderImage, LoadProgress))
DESCRIBE_TYPE(ExitLoadingManager, fields(SliderImage, LoadProgress))

using enum PanelName;
constexpr int kHeroOfFirstPicture = HeroId::翊镝;  // whoever has him needs no picture of him
static const std::string kHubScene = "0-0";

static Ref<UIGameManager> game() { return UIGameManager::Instance(); }
static void showCurrencies(bool on) {
    if (game()->ConsumeAndSetting) game()->ConsumeAndSetting->setActive(on);
}

// ---- The panel ----------------------------------------------------------------------------------------------------

void LoadingManager::OnShow(Action<> action) {
    object()->get<EnterLoadingManager>()->disable();
    object()->get<ExitLoadingManager>()->disable();
    handOver = action;
    SliderImage->amount = 0;
    LoadProgress->text = "";
    auto hero = RoleDataManager::Instance()->FindRoleInRolelist(kHeroOfFirstPicture);
    random = Random::through(hero && hero->isOwn ? 1 : 0, 3);
    for (auto& old : BG->children()) old->destroyNow();
    makeFrom("LoadingBG" + std::to_string(*random), {.parent = BG})->stretch();
    if (active()) {  // it was up as a mere cover
        stopRoutines();
        start(runHandOver());
    }
}

void LoadingManager::onEnabled() {
    AudioManager::Instance()->StopBGM();
    UIGameManager::ClearSpriteDic();
    start(runHandOver());
}

Routine LoadingManager::runHandOver() {
    co_await seconds(.1f);
    Action<> action = std::exchange(handOver.get(), {});
    action();
}

void LoadingManager::onDisabled() {
    for (auto& old : BG->children()) old->destroy();
    SliderImage->amount = 0;
}

// ---- Into a level -------------------------------------------------------------------------------------------------

void EnterLoadingManager::onEnabled() {
    showCurrencies(false);
    TipsWindow::Instance()->closeAll();
    if (recordPanel) UIManagerBase::Instances()->RecordUIPanel();
    UIManagerBase::Instances()->DestroyPanel();
    start(load());
}

Routine EnterLoadingManager::load() {
    co_await nextFrame();  // the screens that went have filled this one
    game()->ClearPrePanel();
    co_await seconds(.1f);
    ResourcePool::Instance()->init();
    ResourcePool::Instance()->RoleInit();
    UIManagerBase::Instances()->OpenPanel(FightPanel, false, true);
    for (PanelName end : {SuccessPanel, NormalFailPanel}) {  // so that they come up without a halt
        co_await nextFrame();
        templateRoot(enumName(end));
    }
    co_await seconds(.5f);
    co_await settings().saved();  // what it costs is paid, however the fight ends
    async = loadSceneLater(*SceneName);
}

void EnterLoadingManager::onFrame() {
    if (!async) return;
    if (async->failed()) {
        async.reset();
        return game()->leaveBroken();
    }
    bool isThere = async->done();
    SliderImage->amount = isThere ? SliderImage->amount + progress : async->progress() / 3;
    LoadProgress->text = textOf(std::min(int(SliderImage->amount * 100), 100)) + "%";
    if (!isThere || SliderImage->amount < 1) return;
    GameManager::Instance()->isLoading = false;
    fadeAway(object());  // over the first picture, in which the fight arranges itself
    object()->hide();
}

void EnterLoadingManager::onDisabled() {
    if (!async) return disable();
    async.reset();
    PlayerManager::ClearData();
    auto audio = AudioManager::Instance();
    auto playTrack = [&](int number) { audio->PlayBGM("FightBgm" + std::to_string(number)); };
    const Play& play = Play::now;
    if (!play.isFilm()) UIManagerBase::Instances()->OpenPanel(FightPanel, true, true);
    if (play.isFilm()) audio->PlayMainBGM();
    else playTrack(play.isTutorial() || play.isSkillShow() ? 1 : Random::through(1, 6));
    disable();
}

// ---- Back to the hub ----------------------------------------------------------------------------------------------

void ExitLoadingManager::onEnabled() {
    AudioManager::Instance()->StopBGM();
    if (UIGameManager::isInGame) ResourcePool::Instance()->restPool();
    start(load());
}

Routine ExitLoadingManager::load() {
    co_await seconds(.1f);
    game()->ClearPrePanel();
    game()->LoadPrePanel();
    async = loadSceneLater(kHubScene);
}

void ExitLoadingManager::onFrame() {
    if (!async) return;
    int percent = std::min(int(async->progress() * 100) + 5, 100);
    SliderImage->amount = async->progress() + .05f;
    LoadProgress->text = std::to_string(percent) + "%";
    if (!async->done()) return;
    async.reset();
    UIManagerBase::Instances()->DestroyPanel();
    UIManagerBase::Instances()->ResetUIPanel();
    start(makeNextScreens());
    start(finish());
}

// Those to which the town leads come up without a halt then. One in each frame: the bar's hero runs on.
Routine ExitLoadingManager::makeNextScreens() {
    std::vector<PanelName> next{MainPanel, TollgatePanel};
    for (auto& [widget, button] : HubEntries::all().buttons) next.push_back(button.target);
    for (PanelName screen : next) {
        templateRoot(enumName(screen));
        co_await nextFrame();
    }
}

Routine ExitLoadingManager::finish() {
    co_await seconds(1);
    GameManager::Instance()->isLoading = false;
    object()->hide();
    showHub();
}

void ExitLoadingManager::onDisabled() {
    async.reset();
    AudioManager::Instance()->PlayMainBGM();
    Play::now = Play();
    disable();
}

void ExitLoadingManager::showHub() {
    showCurrencies(true);
    auto history = UIManagerBase::Instances()->UIPanel;
    PanelName opens = ToMainPanel || history.empty() ? MainPanel : history.back();
    if (!ToMainPanel && JumpPanelName != Null) opens = JumpPanelName;
    if (isWindow(opens)) {  // it lies over the last screen
        auto screen = std::find_if(history.rbegin(), history.rend(), [](PanelName id) { return !isWindow(id); });
        UIManagerBase::Instances()->OpenPanel(screen == history.rend() ? MainPanel : *screen);
    }
    UIManagerBase::Instances()->OpenPanel(opens, true, true);
    std::exchange(sth.get(), {})();
    GetGoodsWindowManager::ShowWaiting();
}

// ---- Inside a level -----------------------------------------------------------------------------------------------

void SceneLoadingManager::onEnabled() {
    async = loadSceneLater(*SceneName);
    if (auto stick = *JoyStick::Instance; stick && !PlayerManager::walksByTaps()) stick->letGo();
}

void SceneLoadingManager::onFrame() {
    if (!async || !async->done()) return;
    if (std::exchange(async, nullptr)->failed()) game()->leaveBroken();
    else GameManager::Instance()->isLoading = false;
    object()->hide();
}

void Loading::onEnabled() {
    MDebug::Log("加载中");
    callLater(4, &Loading::End);
}
void Loading::End() {
    GameManager::Instance()->gamestate = GameState::Pause;
    object()->hide();
}
