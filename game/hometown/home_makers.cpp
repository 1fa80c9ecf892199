/*
 * Shows and works the buildings that make goods from fuel or time. Every refresh runs the shared
 * one of HomeMaker first and then reads stores, times and prices from HometownDataManager, so no
 * progress is kept here. Buttons that cost fuel ask the manager to take it first, and the work and
 * the flying drops follow only if it agrees.
 */
#include "game/hometown/home_makers.h"

#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/hometown/home_windows.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/items/lookups.h"
#include "game/ui/goods_flight.h"
#include "game/ui/price_button.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

// The optional ones serve showStore and showTime, which the core cabin does not call: its boxes
// show their own times.
DESCRIBE_TYPE(HomeMaker, fields(totalFuelText, TotalFuel), optional(Store, timeText, Timer, Ready))
DESCRIBE_TYPE(HomeCCUnit, fields(fuelText, fuel, Pot, Collect, btnReward), calls(BtnOfGetReward, BtnOfCollectFuel))
DESCRIBE_TYPE(HomeSFUnit, fields(slider, btnStart, Hearth, Fire, btnReward, Working),
              calls(BtnOfStartPower, BtnOfGetReward))
DESCRIBE_TYPE(BoxUnit, fields(boxName, needTime, dyTime, level, boxImg, slider, startBtn, light, locked, idle, working,
                              endBtn, Progress))
DESCRIBE_TYPE(HomeRCUnit, fields(Boxes), calls(StartRC, EndRC, DisplayReward))

static Sprite fuelPicture() { return Lookups::GetSprite("fuel"); }
static void priceInFuel(Ref<PriceButton> button, int price) {
    // The fuel is passed as a function, so it is read when the button asks and not fixed at this
    // moment.
    button->ask(fuelPicture(), price, [] { return hometown()->TotalFuel(); });
}

// ---- What they share ----------------------------------------------------------------------------------------------

void HomeMaker::refresh() {
    HomeUnit::refresh();
    totalFuelText->text = withCommas(hometown()->TotalFuel());
}

void HomeMaker::showStore(const TaskReward& store) {
    constexpr float kPop = .3f, kPace = .07f;
    for (size_t i = 0; i < Store.size(); i++) {
        // Goods number 0 marks a free place. The store must have at least as many places as there
        // are tiles, or at throws.
        const int goods = store.itemId.at(i);
        auto tile = Store[i]->child("Face")->get<Tile>();
        // Has to be read before setActive below shows the tile: goods in a tile that was hidden
        // are new, and only those pop up.
        const bool isNew = goods && !tile->object()->shown();
        Store[i]->child("Free")->setActive(!goods);
        tile->object()->setActive(goods);
        if (goods) tile->showGoods(goods, store.itemNum.at(i));
        if (!isNew) continue;
        tile->object()->setScale(0);
        // Each place starts .07 seconds after the one before, so the third waits .14 and goods
        // that arrive together appear in a row.
        scaleTo(tile->object(), {1, 1, 1}, kPop).delay(kPace * float(i)).ease(Ease::OutBack);
    }
}

void HomeMaker::showTime(int seconds, bool isReady) {
    timeText->text = TextFormatUtil::SetTimeText(seconds);
    Timer->setActive(!isReady);
    Ready->setActive(isReady);
}

void HomeMaker::pourInto(ObjectRef what) {
    constexpr int kDrops = 8;
    flyInto(TotalFuel, what, fuelPicture(), kDrops);
}

// ---- The command tower --------------------------------------------------------------------------------------------

void HomeCCUnit::refresh() {
    HomeMaker::refresh();
    const HomeBuildingData& tower = hometown()->GetHomeBuildingData(HomeBuildingType::指挥塔);
    const float pot = hometown()->FuelPool().value, capacity = tower.GetPropety(BuildPro::FuelRoom);
    fuelText->text = fillIn("{0}<color=#62719F>/{1}</color>", int(pot), capacity);
    fillTo(fuel, pot / capacity, 1).ease(Ease::Linear);
    // Matches the whole number shown above: a pot of 0.9 reads 0 and can't be collected yet.
    Collect->get<Button>()->on = pot >= 1;

    const TaskReward& supplies = hometown()->GetBuildCCReward();
    showStore(supplies);
    // The property is in minutes, the display in seconds: 10 gives 600. It is shown while no
    // supplies are on their way.
    const int interval = int(tower.GetPropety(BuildPro::SupplyMinutes)) * 60;
    showTime(supplies.isRunning() ? HometownDataManager::leftOf(supplies) : interval,
             hometown()->CheckCCRewardFilled());
    // Looks at the first place alone, which relies on the store being filled from the front.
    btnReward->get<Button>()->on = supplies.itemId.at(0);
}

void HomeCCUnit::BtnOfGetReward() { hometown()->ClearCCReward(); }

void HomeCCUnit::BtnOfCollectFuel() {
    constexpr int kDrops = 12;
    // Read before collecting, because the counter runs from the old total up to the new one.
    const int before = hometown()->TotalFuel();
    if (!hometown()->CollectFuel()) return;
    flyInto(Pot, TotalFuel, fuelPicture(), kDrops);
    countTo(totalFuelText, before, hometown()->TotalFuel(), 1.2f);
}

// ---- The spark furnace --------------------------------------------------------------------------------------------

int HomeSFUnit::price() {
    return hometown()->GetSFUseFuel(hometown()->GetHomeBuildingData(HomeBuildingType::火花熔炉).level);
}

void HomeSFUnit::refresh() {
    HomeMaker::refresh();
    const TaskReward& run = hometown()->GetBuildSFReward();
    // A full furnace may still count as running, so it is ruled out here. That leaves three
    // states: idle with the start button, working with the fire, and full with the reward button.
    const bool isWorking = run.isRunning() && !run.isFull;
    showStore(run);
    priceInFuel(btnStart, price());
    btnStart->object()->setActive(!isWorking && !run.isFull);
    btnReward->setActive(run.isFull);
    Working->setActive(isWorking);
    Fire->setActive(isWorking);

    constexpr float kLeast = .02f;
    // An idle furnace shows how long a whole run would take, in seconds.
    const int wholeTime =
        int(hometown()->GetHomeBuildingData(HomeBuildingType::火花熔炉).GetPropety(BuildPro::RunMinutes)) * 60;
    showTime(isWorking ? HometownDataManager::leftOf(run) : wholeTime, run.isFull);
    // A run that has just begun, say at .005, still shows .02 of the bar, so that it can be told
    // from an idle one at 0.
    slider->amount = run.isFull ? 1 : isWorking ? std::max(kLeast, HometownDataManager::partDone(run)) : 0;
}

void HomeSFUnit::BtnOfStartPower() {
    // The fuel is taken here; if that fails, nothing may start.
    if (!hometown()->UsingFuel(price())) return;
    hometown()->StartSFTimer();
    pourInto(Hearth);
    sayTip("系统正常\n 转换作业开始");
}
void HomeSFUnit::BtnOfGetReward() { hometown()->ClearSFReward(); }

// ---- The core cabin -----------------------------------------------------------------------------------------------

void BoxUnit::show(const BuildCore& box, bool isOpen) {
    static constexpr std::array kNames{"普通核心箱", "稀有核心箱", "坚固核心箱",
                                       "精密核心箱", "高能核心箱", "超能核心箱"};
    const TaskReward& store = hometown()->GetBuildRCRewardForId(box.Id);
    const int left = HometownDataManager::leftOf(store);
    // A locked box never counts as started, whatever its store says. So exactly one of locked,
    // idle, working and ready holds, and the switches below rest on that.
    const bool isStarted = isOpen && store.isRunning(), isReady = isStarted && !left;
    // Box ids count from 1 and there are six names; an id beyond them throws.
    boxName->text = kNames.at(size_t(box.Id) - 1);
    boxImg->sprite = Lookups::GetSprite(box.PicName);
    boxImg->grey = isOpen ? 0 : 1;
    light->setActive(isStarted);
    locked->setActive(!isOpen);
    level->text = fillIn("{0}级开放", box.Lv);
    idle->setActive(isOpen && !isStarted);
    working->setActive(isStarted && !isReady);
    Progress->setActive(isStarted && !isReady);
    endBtn->setActive(isReady);
    needTime->text = TextFormatUtil::SetTimeText(hometown()->boxTime(box.Id));
    startBtn->object()->setActive(isOpen && !isStarted);
    priceInFuel(startBtn, box.Power);
    // The rest of the display belongs to a started box and is hidden otherwise, so its old values
    // may stay.
    if (!isStarted) return;
    constexpr float kLeast = .04f;
    dyTime->text = TextFormatUtil::SetTimeText(left);
    slider->amount = std::max(kLeast, HometownDataManager::partDone(store));
}

void HomeRCUnit::refresh() {
    HomeMaker::refresh();
    const int open = int(hometown()->GetHomeBuildingData(HomeBuildingType::核心舱).GetPropety(BuildPro::OpenBoxes));
    const auto& boxes = HometownDataManager::GetBuildCores();
    // Boxes open from the front: with three open, those at 0, 1 and 2 are. Each widget needs a row
    // in the table, or at throws.
    for (size_t i = 0; i < Boxes.size(); i++) Boxes[i]->show(*boxes.at(i), int(i) < open);
}

void HomeRCUnit::StartRC(int box) {
    // box counts from 1, as ids do, while the lists count from 0. The table must therefore be in
    // the order of its ids, or the price would be that of another box.
    if (!hometown()->UsingFuel(HometownDataManager::GetBuildCores().at(size_t(box) - 1)->Power)) return;
    hometown()->SetBuildRCReward(box, hometown()->boxTime(box));
    pourInto(Boxes.at(size_t(box) - 1)->object());
}
void HomeRCUnit::EndRC(int box) { hometown()->ClearRCReward(box); }
// Shows all that the table lists for the box, not what its store holds at present.
void HomeRCUnit::DisplayReward(int box) {
    UIManagerBase::Instances()->OpenPanel<HomeRewardWindow>(
        HometownDataManager::GetBuildCores().at(size_t(box) - 1)->ItemId);
}
