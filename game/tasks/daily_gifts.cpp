#include "game/tasks/daily_gifts.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/time_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/lookups.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/tasks/presents.h"
#include "game/tasks/welfare_record.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(NewOnlineAwardManager, fields(AllAward, GoodsID, GoodsNum, OverTip), calls(BtnOfGetAward))
DESCRIBE_TYPE(DayWelfareManager, fields(Slots), calls(BtnOfGetWelfare))

// ---- Online time --------------------------------------------------------------------------------------------------

static constexpr std::array GoodsTime{10, 20, 30, 40, 60};  // minutes, each from the last gift on
static int nextOnlineGift() { return WelfareRecord::GetOnlineGotId() + 1; }

float NewOnlineAwardManager::waiting() {
    const float today = TimeDataManager::TodayTotalGameTime, last = WelfareRecord::GetOnlineTotalTime();
    const float played = last <= today ? today - last : today;  // the last one was taken on another device
    return std::max(0.f, float(GoodsTime.at(size_t(nextOnlineGift())) * 60) - played);
}
bool NewOnlineAwardManager::CanShowRedpoint() {
    return TimeDataManager::isServerTime && nextOnlineGift() < int(GoodsTime.size()) && !waiting();
}

GoodsInfo NewOnlineAwardManager::gift(int ID) const {
    const int times = VipTowerSys::VipLevel() > 0 ? 2 : 1;
    return {GoodsID.at(size_t(ID)), GoodsNum.at(size_t(ID)) * times, 1};
}

void NewOnlineAwardManager::refresh() {
    const int next = nextOnlineGift();
    OverTip->setActive(next >= int(GoodsTime.size()));
    for (int i = 0; i < int(AllAward.size()); i++) {
        auto row = AllAward[size_t(i)];
        const bool isNext = i == next, isThere = isNext && !waiting();
        row->child("Gift")->get<Tile>()->showGoods(gift(i).Type, gift(i).Num);
        row->below("Name")->get<Label>()->text = Lookups::GetItmeName(gift(i).Type);
        row->below("After")->setActive(i > next);
        row->child("Got")->setActive(i < next);
        row->child("Next")->setActive(isThere);
        row->child("Get")->setActive(isThere);
        row->child("Later")->setActive(i > next);
        row->child("Wait")->setActive(isNext && !isThere);
        if (isNext) row->below("WaitText")->get<Label>()->text = minutesText(int(waiting()) % 3600);
    }
}

void NewOnlineAwardManager::BtnOfGetAward(int ID) {
    if (ID != nextOnlineGift() || !CanShowRedpoint()) return;
    SettingsStore::Group together(settings());
    const GoodsInfo given = gift(ID);
    GoodsGrants::AddAllData(given.Type, given.Num, OUTPUTTYPE::游戏内活动);
    WelfareRecord::SetOnlineData(ID, TimeDataManager::TodayTotalGameTime);
    TimeDataManager::keepPlayTime();
    GoodsGrants::SetGetWindowUI(given.Type, given.Num, 1);
}

// ---- Noon and evening ---------------------------------------------------------------------------------------------

struct DayGift {
    int from, until;  // hours
    GoodsInfo goods;
};
static DayGift dayGift(bool noon) {
    const GoodsInfo goods = presentsOf("Meals").at(noon ? 0 : 1)->goods().at(0);
    return noon ? DayGift{11, 14, goods} : DayGift{17, 20, goods};
}
static bool isTaken(bool noon) { return noon ? WelfareRecord::GetNoonState() : WelfareRecord::GetNightState(); }
static bool isOpen(bool noon) {
    return TimeDataManager::isServerTime && !isTaken(noon) &&
           DayWelfareManager::IsRightTime(noon) == TIME_STATE::可以领取;
}

TIME_STATE DayWelfareManager::IsRightTime(bool noon) {
    const DateTime now = TimeDataManager::NowTime();
    const DayGift gift = dayGift(noon);
    if (now < now.midnight() + TimeSpan::ofHours(gift.from)) return TIME_STATE::尚未开始活动;
    return now > now.midnight() + TimeSpan::ofHours(gift.until) ? TIME_STATE::活动已结束 : TIME_STATE::可以领取;
}
bool DayWelfareManager::CanShowRedpoint() { return isOpen(true) || isOpen(false); }

static const char* wordsFor(TIME_STATE state) {
    return !TimeDataManager::isServerTime      ? "联网后领取"
           : state == TIME_STATE::尚未开始活动 ? "尚未开始活动"
           : state == TIME_STATE::可以领取     ? "可以领取"
                                               : "活动已结束";
}

void DayWelfareManager::refresh() {
    for (bool noon : {true, false}) {
        auto slot = Slots.at(noon ? 0 : 1);
        const DayGift gift = dayGift(noon);
        slot->child("Gift")->get<Tile>()->showGoods(gift.goods.Type, gift.goods.Num);
        slot->child("Name")->get<Label>()->text = Lookups::GetItmeName(gift.goods.Type);
        slot->child("Got")->setActive(isTaken(noon));
        slot->child("Get")->get<Button>()->on = isOpen(noon);
        slot->child("Get")->child("Dot")->setActive(isOpen(noon));
        slot->child("Get")->below<Label>(Hidden::With)->text =
            isTaken(noon) ? "今日已领取" : wordsFor(IsRightTime(noon));
    }
}

void DayWelfareManager::BtnOfGetWelfare(bool noon) {
    if (isTaken(noon)) return sayTip("今日已领取");
    if (!isOpen(noon)) return sayTip(wordsFor(IsRightTime(noon)));
    SettingsStore::Group together(settings());
    const GoodsInfo gift = dayGift(noon).goods;
    GoodsGrants::AddAllData(gift.Type, gift.Num, OUTPUTTYPE::游戏内活动);
    WelfareRecord::SetDayWelfareData(noon);
    GoodsGrants::SetGetWindowUI(gift.Type, gift.Num, 1);
}
