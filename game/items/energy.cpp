#include "game/items/energy.h"

#include <cmath>

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/mdebug.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/single_mono_once.h"
#include "game/core/time_data_manager.h"
#include "game/flow/goods_givers.h"
#include "game/items/items_manager.h"
#include "game/items/top_bar.h"
#include "game/shop_events/vip_tower_sys.h"

template class SingleMono<EnergysManager>;

DESCRIBE_TYPE(EnergysManager)

static const AtReset timeSet("EnergysManager::CalculateBeginEnergys", &EnergysManager::CalculateBeginEnergys);
static const AtReset vipKnown("EnergysManager::SetMaxEnergy", &EnergysManager::SetMaxEnergy);
static const AtReset otherSave("EnergysManager::ReadEnergysInfo", [] {
    if (EnergysManager::Exists()) EnergysManager::Instance()->ReadEnergysInfo();
});

static constexpr AllItems kEnergy = AllItems::体力;
static const GoodsGiver rest(GiverTurn::OwnPages, {.gives = only({kEnergy}),
                                                   .later = always(fillIn("体力每{0}分钟恢复1点，歇一会儿就有了",
                                                                          EnergysManager::PreEnergysTime / 60))});
static constexpr const char* kMaximum = "enMax";  // as last saved: the server tells the VIP level later

EnergyCount energyAfter(double seconds, EnergyCount before, int maximum) {
    constexpr float kPoint = EnergysManager::PreEnergysTime;
    auto [energy, next] = before;
    if (energy >= maximum) return {energy, 0};
    if (!(next > 0)) return {energy, kPoint};  // it was full until now
    double left = std::min(next, kPoint) - std::max(0., seconds);
    if (left > 0) return {energy, float(left)};
    double points = std::floor(-left / kPoint) + 1;
    if (points >= maximum - energy) return {maximum, 0};
    return {energy + int(points), float(left + points * kPoint)};
}

int EnergysManager::GetMaxEnergys() { return 100 + VipTowerSys::GetVipBouns().addEnergyCeiling; }
int EnergysManager::GetEnergys() const { return ItemsManager::Instances()->GetItems(kEnergy); }

void EnergysManager::showEnergy() {
    if (auto bar = ConsumeAndSettingManager::Instance.get()) bar->UpdateEnergy();
}

void EnergysManager::onCreated() {
    ReadEnergysInfo();
    VipTowerSys::OnVipUpgradeEvent->add(this, &EnergysManager::SetMaxEnergy);
}
void EnergysManager::SetMaxEnergy() {
    MaxEnergys = GetMaxEnergys();
    showEnergy();
}

void EnergysManager::AddEnergys(int num, int tag) {
    MDebug::Log("---->", tag);
    SettingsStore::Group together(settings());  // else what came back could come back again
    if (ItemsManager::Instances()->AddItems(kEnergy, num) >= MaxEnergys) ShowTime = 0;
    SaveEnergysInfo();
    showEnergy();
}

void EnergysManager::UseEnergys(int num, Action<> PaySuccess, Action<> PayFail, bool send) {
    Action<> paid(this, [this, PaySuccess] {
        comeBack();
        SaveEnergysInfo();
        showEnergy();
        PaySuccess();
    });
    // Always with an answer of its own, so that a shortage never shows the shop's question
    ItemsManager::Instances()->UseItem(kEnergy, num, paid, Action<>(this, [PayFail] { PayFail(); }), send);
}

// ---- What comes back ------------------------------------------------------------------------------------------------

// Saved is how long it takes until all is back. The part of it beyond whole points is the present countdown, whatever
// was gained or spent since.
void EnergysManager::SaveEnergysInfo() {
    if (!TimeDataManager::isServerTime) return;
    SettingsStore::Group together(settings());
    int missing = MaxEnergys - GetEnergys();
    int remaining = missing > 0 ? (missing - 1) * PreEnergysTime + int(std::ceil(ShowTime)) : 0;
    TimeDataManager::RecordTime(EnergysTimeKey);
    MPlayerPrefs::SetInt(RemainingTimeKey, remaining);
    MPlayerPrefs::SetInt(kMaximum, MaxEnergys);
}
void EnergysManager::ReadEnergysInfo() {
    MaxEnergys = std::max(GetMaxEnergys(), MPlayerPrefs::GetInt(kMaximum));
    countedTo = TimeDataManager::GetRecordTime(EnergysTimeKey);
    int remaining = MPlayerPrefs::GetInt(RemainingTimeKey);
    ShowTime = remaining > 0 ? float((remaining - 1) % PreEnergysTime + 1) : 0;
}

void EnergysManager::CalculateBeginEnergys() {
    comeBack();
    SaveEnergysInfo();
}
void EnergysManager::onFrame() { comeBack(); }

// The game's time also tells how long the game was closed, minimised or asleep, so this is the only count.
void EnergysManager::comeBack() {
    if (!TimeDataManager::isServerTime) return;
    DateTime now = TimeDataManager::NowTime();
    int held = GetEnergys();
    bool wasFull = ShowTime <= 0;
    auto [energy, next] = energyAfter((now - countedTo).totalSeconds(), {held, ShowTime}, MaxEnergys);
    countedTo = now;
    ShowTime = next;
    constexpr int kInTime = 996;  // what the log calls it
    if (energy > held) AddEnergys(energy - held, kInTime);
    else if (wasFull != (next <= 0)) SaveEnergysInfo();
}
