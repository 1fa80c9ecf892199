#include "game/events/anniversary_center_manager.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_entries.h"
#include "game/core/time_data_manager.h"
#include "game/events/wheel_draw.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/shop_events/lottery_data.h"
#include "game/shop_events/rate_show_window.h"
#include "game/shop_events/top_ups.h"
#include "game/ui/tips_window.h"

namespace {
constexpr const char* kPartySave = "2023FiveAnniversaryData";
constexpr int kNewWheels = 6;  // a day
constexpr size_t kPartyTiers = 5, kWheelSlots = 8, kWishes = 3;

Global<std::optional<AnniversaryRecord>> party;
const AtReset otherPartySave("AnniversaryCenterManager::ResetData", AnniversaryCenterManager::ResetData);
const TopUpCounter partyTopUps(AnniversaryCenterManager::CheckCharge);

bool isPartyTime() { return EventWindow(AnniversaryCenterManager::AnniversaryName).isNow(); }

// The text has a part for each page, in the order of their tabs, and the party's window.
AnniversaryRecord readParty() {
    SavedValues parts(kPartySave, MPlayerPrefs::GetString(kPartySave), "|", 7);
    auto part = [&](size_t place, size_t count) { return SavedValues(kPartySave, parts.entry(place), ",", count); };
    SavedValues login = part(0, 3), rebate = part(1, 2), wheel = part(2, 5), cake = part(3, 2), wish = part(4, 5),
                packs = part(5, 3);
    AnniversaryRecord saved{.window = parts.entry(6),
                            .loginDay = login.date(0),
                            .loginDayNum = login.numbers(1, "_", kPartyTiers),
                            .loginGetNum = login.numbers(2, "_", kPartyTiers),
                            .charge_isGotAward = rebate.numbers(0, "_", kPartyTiers),
                            .charge_totalPay = std::max(0, rebate.number(1)),
                            .lotteryTime = wheel.date(0),
                            .CurRewardIDs = wheel.numbers(1, "_", kWheelSlots),
                            .IsGetCurReward = wheel.numbers(2, "_", kWheelSlots),
                            .firstdraw = wheel.number(3),
                            .leftResetTime = std::clamp(wheel.number(4, kNewWheels), 0, kNewWheels),
                            .energys_isGotAward = cake.numbers(0, "_", kPartyTiers),
                            .energys_totalConsume = std::max(0, cake.number(1)),
                            .wishTime = wish.date(0),
                            .wishRewardID = wish.number(1),
                            .wishIsGet = wish.number(2),
                            .resetWish = wish.number(3),
                            .threeWishID = wish.numbers(4, "_", kWishes),
                            .buyGiftTime = packs.date(0),
                            .buyGiftCnt1 = std::max(0, packs.number(1)),
                            .buyGiftCnt2 = std::max(0, packs.number(2))};
    for (auto* each : {&login, &rebate, &wheel, &cake, &wish, &packs}) each->keepIfDamaged();
    return saved;
}
}

// ---- The party ----------------------------------------------------------------------------------------------------

bool AnniversaryCenterManager::HaveActivity() { return EventWindow(AnniversaryName).isOpen(); }

AnniversaryRecord& AnniversaryCenterManager::Record() {
    if (!*party) party = readParty();
    const EventWindow window(AnniversaryName);
    if (window.isNow() && party.get()->window != window.name())  // another party: whoever counts in it saves it
        party = AnniversaryRecord{.window = window.name(), .wishRewardID = party.get()->wishRewardID};
    return **party;
}
void AnniversaryCenterManager::SaveData() {
    const AnniversaryRecord& now = Record();
    auto part = [](const std::vector<std::string>& values) { return join(values, ","); };
    MPlayerPrefs::SetString(
        kPartySave,
        join(std::vector{part({now.loginDay.text(), join(now.loginDayNum, "_"), join(now.loginGetNum, "_")}),
                         part({join(now.charge_isGotAward, "_"), textOf(now.charge_totalPay)}),
                         part({now.lotteryTime.text(), join(now.CurRewardIDs, "_"), join(now.IsGetCurReward, "_"),
                               textOf(now.firstdraw), textOf(now.leftResetTime)}),
                         part({join(now.energys_isGotAward, "_"), textOf(now.energys_totalConsume)}),
                         part({now.wishTime.text(), textOf(now.wishRewardID), textOf(now.wishIsGet),
                               textOf(now.resetWish), join(now.threeWishID, "_")}),
                         part({now.buyGiftTime.text(), textOf(now.buyGiftCnt1), textOf(now.buyGiftCnt2)}), now.window},
             "|"));
}
void AnniversaryCenterManager::ResetData() { party = std::nullopt; }

// ---- What is reached ----------------------------------------------------------------------------------------------

const AnniversaryGifts AnniversaryCenterManager::login{
    "PartyDays", OUTPUTTYPE::不发送, &AnniversaryRecord::loginGetNum,
    [](const AnniversaryRecord& party) { return int(std::ranges::count(party.loginDayNum, 1)); }};
const AnniversaryGifts AnniversaryCenterManager::rebate{
    "PartyRebate", OUTPUTTYPE::游戏内活动, &AnniversaryRecord::charge_isGotAward,
    [](const AnniversaryRecord& party) { return party.charge_totalPay; }};
const AnniversaryGifts AnniversaryCenterManager::cake{
    "PartyCake", OUTPUTTYPE::不发送, &AnniversaryRecord::energys_isGotAward,
    [](const AnniversaryRecord& party) { return party.energys_totalConsume; }};

int AnniversaryGifts::soFar() const { return reached(AnniversaryCenterManager::Record()); }
bool AnniversaryGifts::isTaken(int tier) const {
    return (AnniversaryCenterManager::Record().*taken).at(size_t(tier)) != 0;
}
bool AnniversaryGifts::isReached(int tier) const { return soFar() >= all().at(size_t(tier))->Need; }
bool AnniversaryGifts::anyWaits() const {
    for (int tier = 0; tier < int(all().size()); tier++)
        if (isWaiting(tier)) return true;
    return false;
}
void AnniversaryGifts::take(int tier) const {
    if (!isWaiting(tier)) return;
    SettingsStore::Group together(settings());
    (AnniversaryCenterManager::Record().*taken)[size_t(tier)] = 1;
    AnniversaryCenterManager::SaveData();
    GoodsGrants::AddAllData(all()[size_t(tier)]->goods(), source);
}

void AnniversaryCenterManager::SetLoginEveryDay() {
    AnniversaryRecord& now = Record();
    auto next = std::ranges::find(now.loginDayNum, 0);
    if (!TimeDataManager::isNewDay(now.loginDay) || next == now.loginDayNum.end()) return;
    *next = 1;
    now.loginDay = TimeDataManager::NowTime();
    SaveData();
}
void AnniversaryCenterManager::CheckCharge(int amount) {
    if (!isPartyTime()) return;
    Record().charge_totalPay += amount;
    SaveData();
}
void AnniversaryCenterManager::CheckConsumeEnergy(int count) {
    if (!isPartyTime()) return;
    Record().energys_totalConsume += count;
    SaveData();
}

// ---- The wheel ----------------------------------------------------------------------------------------------------

static constexpr int kPartyWheel = 4;  // its place in the table

// The best prize doesn't come on a free turn.
static int barredGoods() {
    return AnniversaryCenterManager::Record().firstdraw ? 0 : wheelRows(kPartyWheel).at(0)->Item;
}

static const OddsPage partyWheelOdds(10, [] {
    const AnniversaryRecord& now = AnniversaryCenterManager::Record();
    GiftGroup turn;
    int sum = 0;
    for (size_t i = 0; i < now.CurRewardIDs.size(); i++) {
        auto prize = wheelRow(now.CurRewardIDs[i]);
        if (now.IsGetCurReward[i] || prize->Item == barredGoods()) continue;
        turn.chances.push_back({.goods = prize->Item, .count = prize->Num, .percent = float(prize->Prob2)});
        sum += prize->Prob2;
    }
    for (auto& chance : turn.chances) chance.percent *= 100 / float(sum);
    return std::vector<OddsPage::Group>{{"下一次转动", turn}};
});

bool AnniversaryCenterManager::StartWheel() {
    AnniversaryRecord& now = Record();
    const bool isWhole = std::ranges::all_of(now.CurRewardIDs, [](int id) { return wheelRow(id) != nullptr; });
    if (isWhole && !TimeDataManager::isNewDay(now.lotteryTime)) return false;
    now.lotteryTime = TimeDataManager::NowTime();
    now.CurRewardIDs = fillWheel(kPartyWheel);
    now.IsGetCurReward.assign(now.CurRewardIDs.size(), 0);
    now.firstdraw = 0;
    now.leftResetTime = kNewWheels;
    SaveData();
    return true;
}

int AnniversaryCenterManager::TurnWheel() {
    StartWheel();
    AnniversaryRecord& now = Record();
    const int slot = hitSlot(now.CurRewardIDs, now.IsGetCurReward, barredGoods());
    if (slot < 0) return slot;
    auto win = [&] {
        now.firstdraw = now.IsGetCurReward[size_t(slot)] = 1;
        SaveData();
        auto prize = wheelRow(now.CurRewardIDs[size_t(slot)]);
        GoodsGrants::AddAllData(prize->Item, prize->Num, OUTPUTTYPE::游戏内活动);
    };
    SettingsStore::Group together(settings());
    if (!now.firstdraw) win();
    else if (!payForWheel(kTurnPrice, Action<>(win), Action<>(tellTooPoor))) return -1;
    return slot;
}

void AnniversaryCenterManager::ChangeWheel() {
    if (StartWheel() || Record().leftResetTime < 1) return;
    Action<> change([] {
        AnniversaryRecord& now = Record();
        now.CurRewardIDs = fillWheel(kPartyWheel);
        now.IsGetCurReward.assign(now.CurRewardIDs.size(), 0);
        now.leftResetTime--;
        SaveData();
    });
    payForWheel(kNewWheelPrice, change, Action<>(tellTooPoor));
}

// ---- Wishes -------------------------------------------------------------------------------------------------------

bool AnniversaryCenterManager::CanResetWish() {
    return TimeDataManager::isNewDay(Record().wishTime) || !Record().resetWish;
}
bool AnniversaryCenterManager::CanGetWishReward() {
    const AnniversaryRecord& now = Record();
    return now.wishRewardID > 0 && (!now.wishIsGet || TimeDataManager::isNewDay(now.wishTime));
}

void AnniversaryCenterManager::AskForWish() {
    constexpr int kFirstPlace = 7;
    if (!CanResetWish() || CanGetWishReward()) return;
    AnniversaryRecord& now = Record();
    for (int i = 0; i < int(kWishes); i++) now.threeWishID[size_t(i)] = Random::of(wheelRows(kFirstPlace + i))->Item;
    now.wishTime = TimeDataManager::NowTime();
    now.resetWish = 1;
    SaveData();
}

bool AnniversaryCenterManager::IsChoosing() {
    return !CanResetWish() && !Record().wishRewardID && Record().threeWishID[0];
}
bool AnniversaryCenterManager::Wish(int choice) {
    if (!IsChoosing()) return false;
    AnniversaryRecord& now = Record();
    now.wishRewardID = now.threeWishID.at(size_t(choice));
    now.wishIsGet = 1;
    SaveData();
    return true;
}

bool AnniversaryCenterManager::GrantWish() {
    if (!CanGetWishReward()) return false;
    AnniversaryRecord& now = Record();
    SettingsStore::Group together(settings());
    const int goods = std::exchange(now.wishRewardID, 0);
    now.wishIsGet = 0;
    now.threeWishID.assign(kWishes, 0);
    SaveData();
    GoodsGrants::AddAllData(goods, kWishCount, OUTPUTTYPE::游戏内活动);
    GoodsGrants::SetGetWindowUI(goods, kWishCount, 1);
    return true;
}

bool AnniversaryCenterManager::IsWishLate() { return !isPartyTime() && CanGetWishReward(); }

// ---- Packs --------------------------------------------------------------------------------------------------------

const std::array<AnniversaryCenterManager::Pack, 3> AnniversaryCenterManager::packs{
    {{AllItems::周年特惠礼包4, 0}, {AllItems::周年特惠礼包3, 0}, {AllItems::周年选择器礼包, 1}}};

static int& packsOf(AnniversaryRecord& party, int group) { return group ? party.buyGiftCnt2 : party.buyGiftCnt1; }

int AnniversaryCenterManager::PacksTaken(int group) {
    return group == kDailyPacks && TimeDataManager::isNewDay(Record().buyGiftTime) ? 0 : packsOf(Record(), group);
}
void AnniversaryCenterManager::CountPack(int group) {
    AnniversaryRecord& now = Record();
    if (group == kDailyPacks && TimeDataManager::isNewDay(now.buyGiftTime)) {
        now.buyGiftCnt1 = 0;
        now.buyGiftTime = TimeDataManager::NowTime();
    }
    packsOf(now, group)++;
    SaveData();
}
void AnniversaryCenterManager::TakePack(int pack) {
    const Pack& wanted = packs.at(size_t(pack));
    if (PacksTaken(wanted.group) >= kPackLimits.at(size_t(wanted.group))) return;
    GoodsGrants::SetGetWindowUI(GoodsGrants::AddAllData(wanted.goods, 1, OUTPUTTYPE::游戏内活动));
}

// ---- Red dots -----------------------------------------------------------------------------------------------------

bool AnniversaryCenterManager::ShowHongxuTips() { return TimeDataManager::isNewDay(Record().lotteryTime); }
bool AnniversaryCenterManager::ShowCheaperGiftTips() {
    return PacksTaken(0) < kPackLimits[0] || PacksTaken(1) < kPackLimits[1];
}
bool AnniversaryCenterManager::ShowAnniversaryTips() {
    return HaveActivity() && (LoginGiftTips() || ShowChargeTips() || ShowHongxuTips() || ShowCakeTips() ||
                              ShowWishTips() || ShowCheaperGiftTips());
}
