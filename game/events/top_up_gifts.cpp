#include "game/events/top_up_gifts.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/mdebug.h"
#include "game/core/time_data_manager.h"
#include "game/events/festival_center.h"
#include "game/items/goods_grants.h"
#include "game/items/lookups.h"
#include "game/shop_events/top_ups.h"
#include "game/ui/tile.h"

using Center = FestivalActivity_CenterManager;

Global<Rows<ActivityInvest>> FestivalActivity_Charge::ActivityInvestDatas;
DESCRIBE_TYPE(ChargeRewardItem, fields(title, chagreNum, award, getButton, lackMoney, yetGet, slider))
DESCRIBE_TYPE(FestivalActivity_Charge, fields(childList, Total), calls(BtnOfGetAward))
DESCRIBE_TYPE(ConRechargeRewardItem, fields(dayNumText, rewardNameText, reward, receiveBtn, cantGetBtn, receivedBtn))
DESCRIBE_TYPE(FestivalActivity_ConCharge, fields(conRechargeRewardItems, rechargedTimeTip), calls(BtnOfGetAward))

// ---- The total ----------------------------------------------------------------------------------------------------

static const TopUpCounter festivalTotal(FestivalActivity_Charge::CheckPay);
static const FestivalDot totalReached(EnumFestivalActivity::充值返利, FestivalActivity_Charge::CanShowRedpoint);

void FestivalActivity_Charge::CheckPay(int payNum) {
    if (!Center::HaveActivity()) return;
    Center::GetActivityTime();
    Center::Record().charge_totalPay += payNum;
    Center::SaveData();
    MDebug::Log(fillIn("the festival's top-ups: {0} more, {1} in all", payNum, TotalPay()));
}
int FestivalActivity_Charge::TotalPay() { return Center::Record().charge_totalPay; }

static bool isTotalTaken(int tier) { return Center::Record().charge_isGotAward.at(size_t(tier)) == 1; }
static bool isTotalWaiting(int tier) {
    auto& tiers = FestivalActivity_Charge::ActivityInvestDatas.get();
    return FestivalActivity_Charge::TotalPay() >= tiers.at(size_t(tier))->Taget && !isTotalTaken(tier);
}
bool FestivalActivity_Charge::CanShowRedpoint() {
    for (int tier = 0; tier < int(ActivityInvestDatas->size()); tier++)
        if (isTotalWaiting(tier)) return true;
    return false;
}

void FestivalActivity_Charge::onCreated() {
    ActivityInvestDatas = LoadDatas::LoadData<ActivityInvest>("ConfigData/ActivityInvest", "ActivityInvest");
}
void FestivalActivity_Charge::refresh() {
    Total->text = textOf(TotalPay());
    for (int tier = 0; tier < ITEM_LENGTH; tier++)
        childList.at(size_t(tier))->show(*ActivityInvestDatas->at(size_t(tier)), TotalPay(), isTotalTaken(tier));
}

void ChargeRewardItem::show(const ActivityInvest& tier, int total, bool isTaken) {
    const bool isReached = total >= tier.Taget;
    title->text = textOf(tier.Taget);
    chagreNum->text = fillIn("{0} / {1}", total, tier.Taget);
    slider->amount = std::min(1.f, float(total) / float(tier.Taget));
    Tile::showRow(award, goodsListed(tier.Award, tier.Number));
    getButton->setActive(isReached && !isTaken);
    lackMoney->setActive(!isReached && !isTaken);
    yetGet->setActive(isTaken);
}

void FestivalActivity_Charge::BtnOfGetAward(int id) {
    if (!isTotalWaiting(id)) return;
    const ActivityInvest& tier = *ActivityInvestDatas->at(size_t(id));
    SettingsStore::Group together(settings());
    Center::Record().charge_isGotAward.at(size_t(id)) = 1;
    Center::SaveData();
    GoodsGrants::AddAllData(goodsListed(tier.Award, tier.Number), OUTPUTTYPE::游戏内活动);
    refresh();
    reportButton(fillIn("领取第{0}档", id + 1));
}

// ---- The days -----------------------------------------------------------------------------------------------------

static const TopUpCounter festivalDays([](int) { FestivalActivity_ConCharge::SaveChargeDayCount(); });
static const FestivalDot dayReached(EnumFestivalActivity::限时连充, FestivalActivity_ConCharge::CanShowRedpoint);

static const Rows<ActivityContinu>& dayGifts() {
    static const LateTable<Rows<ActivityContinu>> all{"ActivityContinu"};
    return all;
}

// A day between two festivals counts, too; the next one forgets it. So that one has to be known before.
void FestivalActivity_ConCharge::SaveChargeDayCount() {
    Center::GetActivityTime();
    FestivalRecord& counted = Center::Record();
    const DateTime now = TimeDataManager::NowTime();
    if (counted.conCharge_chargeCount >= 0 && TimeDataManager::IsSameDay(counted.conCharge_chargeDate, now)) return;
    counted.conCharge_chargeCount++;
    counted.conCharge_chargeDate = now;
    Center::SaveData();
    MDebug::Log("chargeDayCount:" + textOf(counted.conCharge_chargeCount));
}
int FestivalActivity_ConCharge::days() { return Center::Record().conCharge_chargeCount + 1; }

static bool isDayTaken(int tier) { return Center::Record().conCharge_isGet.at(size_t(tier)) == 1; }

// The third day and the last one call nobody.
bool FestivalActivity_ConCharge::CanShowRedpoint() {
    return std::ranges::any_of(std::array{0, 1, 3}, [](int tier) { return !isDayTaken(tier) && days() > tier; });
}

void FestivalActivity_ConCharge::refresh() {
    rechargedTimeTip->text = textOf(days());
    for (int i = 0; i < int(conRechargeRewardItems.size()); i++) {
        auto cell = conRechargeRewardItems[size_t(i)];
        const ActivityContinu& tier = *dayGifts().at(size_t(i));
        cell->show(tier);
        cell->UpdateReceiveState(days() < tier.Taget ? 0 : isDayTaken(i) ? 2 : 1);
    }
}

void ConRechargeRewardItem::show(const ActivityContinu& tier) {
    dayNumText->text = textOf(tier.Taget);
    reward->showGoods(tier.Award, tier.Number);
    rewardNameText->text = Lookups::GetItmeName(tier.Award);
}
void ConRechargeRewardItem::UpdateReceiveState(int state) {
    cantGetBtn->setActive(state == 0);
    receiveBtn->setActive(state == 1);
    receivedBtn->setActive(state == 2);
}

void FestivalActivity_ConCharge::BtnOfGetAward(int id) {
    const ActivityContinu& tier = *dayGifts().at(size_t(id));
    if (days() < tier.Taget || isDayTaken(id)) return;
    SettingsStore::Group together(settings());
    Center::Record().conCharge_isGet.at(size_t(id)) = 1;
    Center::SaveData();
    GoodsGrants::AddAllData(tier.Award, tier.Number, OUTPUTTYPE::游戏内活动);
    GoodsGrants::SetGetWindowUI(tier.Award, tier.Number, 1);
    refresh();
}
