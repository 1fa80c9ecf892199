#include "game/stages/sweep_results_manager.h"

#include "engine/base/text.h"
#include "engine/core/template.h"
#include "game/core/panel_name.h"
#include "game/flow/ui_game_manager.h"
#include "game/items/item_data_manager.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/w_sweep_manager.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/ui/goods_tip.h"
#include "game/ui/text_format.h"
#include "game/ui/ui_manager.h"

Global<bool> SweepResultsManager::IsSweepIng;
Global<std::vector<SweepYield>> SweepResultsManager::waiting;
Global<int> SweepResultsManager::left;
Global<bool> SweepResultsManager::isVideo;

DESCRIBE_TYPE(WarningSweepmanager, fields(sweepNumTxt, Tickets, Times), calls(ClickOneSweep, ClickTenSweep, ClickClose))
DESCRIBE_TYPE(SweepResultsManager,
              fields(SweepChapterName, sweepNumTxt, Sum, Pattern, Rows, sweepOneButton, sweepTenButton, List, Tip),
              calls(ClickOneSweep, ClickTenSweep, ClickClose))

// ---- The question -------------------------------------------------------------------------------------------------

void WarningSweepmanager::_OnPanelShown() {
    sweepNumTxt->text = fillIn("最多扫荡{0}次", Sweep::most());
    Times->text = textOf(Sweep::most()) + "次";
    Tickets->text = textOf(ItemDataManager::Instance()->getItemAmount(AllItems::扫荡券));
}
void WarningSweepmanager::ClickOneSweep() { begin(1); }
void WarningSweepmanager::ClickTenSweep() { begin(Sweep::most()); }
void WarningSweepmanager::begin(int times) {
    auto first = Sweep::once();
    if (!first) return;
    HidePanelSelf();
    SweepResultsManager::open(*first, times - 1);
}

// ---- What it has brought ------------------------------------------------------------------------------------------

void SweepResultsManager::open(const SweepYield& first, int more, bool video) {
    waiting->push_back(first);
    left = more;
    isVideo = video;
    UIManagerBase::Instances()->OpenPanel(PanelName::SweepResults_Window);
}

void SweepResultsManager::_OnPanelShown() {
    if (!*Sweep::stage) Sweep::stage = MapDataManager::getMapData(CurrentPlay::CurrentLevel);
    auto chapter = split(Sweep::stage->MapChapter + "-", "-");
    SweepChapterName->text =
        fillIn("<color=#62719F>第{0}章-{1}:</color>{2}", chapter[0], chapter[1], Sweep::stage->MapName);
    sweepNumTxt->text = CurrentPlay::tollgateMode == TOLLGATE_MODE::精英 ? "最多扫荡五次" : "最多扫荡十次";
    for (auto& button : {sweepOneButton, sweepTenButton}) button->object()->setActive(!isVideo);
    for (auto& row : Rows->children())
        if (row != Pattern) row->destroyNow();
    rows = gold = experience = 0;
    for (auto& brought : std::exchange(waiting.get(), {})) add(brought);
    run(std::exchange(left.get(), 0));
}

void SweepResultsManager::add(const SweepYield& brought) {
    constexpr int kGold = 2, kExperience = 30;
    std::vector<MapDropThings> goods;  // first what he has come for
    if (brought.fragments) goods.push_back({Sweep::stage->DropDebrisID, brought.fragments});
    goods.insert(goods.end(), brought.drops.begin(), brought.drops.end());
    goods.push_back({kExperience, brought.experience});
    goods.push_back({kGold, brought.gold});
    gold += brought.gold;
    experience += brought.experience;
    ObjectRef row = copyOf(Pattern, {.parent = Rows, .name = "Row" + textOf(++rows)});
    row->below<Label>(Hidden::With)->text = fillIn("第{0}次", rows);
    auto cells = row->allBelow<PrizeUI>(Hidden::With);
    Tip->show(cells, goods);
    row->show();
    Sum->text = fillIn("共获得金币 {0} · 经验 {1}", withCommas(gold), withCommas(experience));
    List->setPosition({0, 1});
    if (auto ready = WSweepManager::Instance())
        ready->showSweepState(MapDataManager::getDropTimes(*Sweep::stage.get(), CurrentPlay::tollgateMode));
}

// One after the other, each paid when its turn comes.
void SweepResultsManager::run(int times) {
    constexpr float kPace = .8f;
    left = times;
    IsSweepIng = times > 0;
    for (auto& button : {sweepOneButton, sweepTenButton}) button->on = !IsSweepIng;
    if (IsSweepIng) callLater(kPace, &SweepResultsManager::ClickSweepTen);
}
void SweepResultsManager::ClickSweepTen() {
    constexpr int kFullSeries = 10;
    if (Sweep::isOverForToday()) return run(0);
    auto brought = Sweep::once();
    if (!brought) return run(0);
    add(*brought);
    const bool isTenth = left == 1 && Sweep::most() == kFullSeries;
    if (isTenth) AchievementDataManager::Instance()->CountStoryMode();  // who has gone through with it: one more
    run(left - 1);
}

void SweepResultsManager::ClickOneSweep() {
    if (IsSweepIng) return;
    if (auto brought = Sweep::once()) add(*brought);
}
void SweepResultsManager::ClickTenSweep() {
    if (IsSweepIng) return;
    auto first = Sweep::once();
    if (!first) return;
    add(*first);
    run(Sweep::most() - 1);
}
void SweepResultsManager::ClickClose() { HidePanelSelf(); }
void SweepResultsManager::_OnPanelHidden() {
    cancelCalls();
    IsSweepIng = false;
    waiting->clear();
}
