/*
 * Answers where goods can be had and leads the player there. A search runs through the stages
 * first and then through the registered givers, and its result is a GoodsSource that holds a
 * screen, a stage or a text for later. `choose` turns that result into the screen to open and
 * prepares CurrentPlay for a stage. JudgePanel runs the whole chain for a player who lacks
 * something: search, tips, closing of windows, then the jump.
 */
#include "game/flow/goods_sources.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/flow/current_play.h"
#include "game/flow/goods_givers.h"
#include "game/flow/main_panel.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/stages/map_data.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/success_manager.h"
#include "game/stages/w_sweep_manager.h"
#include "game/ui/screens.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

// ---- Stages -------------------------------------------------------------------------------------------------------

// Of several stages the furthest that is open.
static int stageThatDrops(int goods) {
    int found = 0;
    for (int stage = 1; stage <= PlayerData::MaxScene; stage++) {
        auto map = DataManager::Instance()->MapDatas[stage];
        if (!map || (map->DropDebrisID != goods && !contains(map->DropThingsID, goods))) continue;
        // The first stage found is kept even if it is closed, so a later closed one never replaces
        // it. With Player.Scene at 10, drops in 4, 9 and 15 give 9, while drops in 12 and 15 give
        // 12. 0 means that no stage drops it.
        if (found && stage > PlayerDataManager::Instance()->Player.Scene) break;
        found = stage;
    }
    return found;
}

// Each elite stage gives some cores for its first victory, and none later.
static bool hasCoresInElite() {
    for (int stage = 1; stage <= PlayerData::MaxScene; stage++)
        if (!MPlayerPrefs::HasKey(SuccessManager::FristSuccess + textOf(MapDataManager::kEliteFrom + stage)))
            return true;
    return false;
}

static bool isClosed(int stage) { return stage > PlayerDataManager::Instance()->Player.Scene; }

static GoodsSource sourceIn(int stage) {
    auto& maps = DataManager::Instance()->MapDatas;
    const std::string name = fillIn("关卡{0} {1}", maps[stage]->MapChapter, maps[stage]->MapName);
    GoodsSource source{{PanelName::WSweepPanel}, name, stage, "", name};
    // The text names the stage before, as the drop is in the one after it: for stage 12 the
    // chapter name of stage 11.
    if (isClosed(stage)) source.later = fillIn("通关{0}以后，下一关就会掉落", maps[stage - 1]->MapChapter);
    return source;
}

// ---- The choice ---------------------------------------------------------------------------------------------------

static const GoodsGiving* firstWith(GoodsId goods, GiverTurn from, GiverTurn to) {
    // Both bounds count, and among several givers the order of `all()` decides.
    for (auto& [turn, giver] : GoodsGiver::all())
        if (turn >= from && turn <= to && giver.hasNow(goods)) return &giver;
    return nullptr;
}
static std::string whenTheyCome(GoodsId goods) {
    for (auto& [turn, giver] : GoodsGiver::all()) {
        // An empty text passes the question on to the next giver.
        const std::string words = giver.later && giver.gives(goods) ? giver.later(goods) : "";
        if (!words.empty()) return words;
    }
    return kGivenByNobodyNow;
}

// The stage stays 0, which sends `choose` down the way of plain screens.
static GoodsSource sourceAt(const GoodsGiving& giver, GoodsId goods) {
    const std::string name = giver.name ? giver.name : screenTitle(giver.page.screen);
    return {giver.page, name, 0, "", giver.place ? giver.place(goods) : "", giver.onTheWay};
}

// An open stage beats a giver, and a giver beats a closed stage. A closed stage still comes back
// with its screen, with `later` filled in. If there is neither, only `later` is set.
GoodsSource GoodsSource::of(GoodsId goods) {
    if (goods == int(AllItems::羁绊之核) && hasCoresInElite()) return {{PanelName::TollgatePanel}, "精英关卡"};
    const int stage = stageThatDrops(goods);
    if (stage && !isClosed(stage)) return sourceIn(stage);
    if (auto giver = firstWith(goods, GiverTurn::OwnPages, GiverTurn::ShelvesOfOtherDays))
        return sourceAt(*giver, goods);
    return stage ? sourceIn(stage) : GoodsSource{.later = whenTheyCome(goods)};
}

GoodsSource GoodsSource::forWhoLacks(GoodsId goods) {
    auto giver = firstWith(goods, GiverTurn::Gifts, GiverTurn::Arena);
    return giver ? sourceAt(*giver, goods) : of(goods);
}

// Changes CurrentPlay, so call it only when the player really goes there. A closed stage leads to
// the stage list and leaves CurrentLevel as it was.
PanelName GoodsSource::choose() const {
    if (!stage) return ScreenTab::choose();
    CurrentPlay::tollgateMode = TOLLGATE_MODE::普通;
    if (isClosed(stage)) return PanelName::TollgatePanel;
    CurrentPlay::CurrentLevel = stage;
    WSweepManager::OnShow(WSweepManager::Story);
    return screen;
}

// ---- For who has too little of something ----------------------------------------------------------------------------

static void hideWindows() {
    auto ui = UIManagerBase::Instances();
    for (auto& [id, panel] : OrderedMap(ui->Panel))  // hiding one may open another
        if (ui->PanelOpen(id)) ui->HidePanel(id);
}

void ItemsManager::JudgePanel(GoodsId item) {
    MDebug::Log("前往指定界面");
    if (item == int(AllItems::羁绊之核) && hasCoresInElite()) return sayTip("通关精英关卡获得!");
    const GoodsSource source = GoodsSource::forWhoLacks(item);
    if (!source.later.empty()) sayTip(source.later);
    // Without a screen the text in `later` is all the player gets.
    if (source.screen == PanelName::Null) return;
    if (!source.place.empty()) sayTip(fillIn("去{0}看看，那里会有{1}", source.place, Lookups::GetItmeName(item)));
    if (source.onTheWay) source.onTheWay();
    auto ui = UIManagerBase::Instances();
    if (!ui->JudgeWindow(source.screen)) hideWindows();  // they would lie over the page
    // Comes after the windows are hidden, and its answer may differ from `source.screen`, as with
    // a closed stage.
    const PanelName screen = source.choose();
    auto hub = MainPanelManager::Instance();
    if (hub && screenRow(screen).needsTeam) hub->InterfaceJump(screen);  // which says what is missing
    else ui->OpenPanel(screen);
}
