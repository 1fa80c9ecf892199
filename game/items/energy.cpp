#include "game/items/energy.h"

#include <cmath>

#include "engine/core/clock.h"
#include "game/core/mdebug.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/single_mono_once.h"
#include "game/core/time_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/top_bar.h"
#include "game/shop_events/vip_tower_sys.h"

template class SingleMono<EnergysManager>;

DESCRIBE_TYPE(EnergysManager)

static const AtReset timeSet("EnergysManager::CalculateBeginEnergys", &EnergysManager::CalculateBeginEnergys);
static const AtReset vipKnown("EnergysManager::SetMaxEnergy", &EnergysManager::SetMaxEnergy);

static constexpr AllItems kEnergy = AllItems::体力;

int EnergysManager::GetMaxEnergys() { return 100 + VipTowerSys::GetVipBouns().addEnergyCeiling; }
int EnergysManager::GetEnergys() const { return ItemsManager::Instances()->GetItems(kEnergy); }

void EnergysManager::showEnergy() {
    if (auto bar = ConsumeAndSettingManager::Instance.get()) bar->UpdateEnergy();
}

void EnergysManager::onCreated() {
    MaxEnergys = GetMaxEnergys();
    ReadEnergysInfo();
    VipTowerSys::OnVipUpgradeEvent->add(this, &EnergysManager::SetMaxEnergy);
}
void EnergysManager::SetMaxEnergy() {
    MaxEnergys = GetMaxEnergys();
    showEnergy();
}

void EnergysManager::AddEnergys(int num, int tag) {
    MDebug::Log("---->", tag);
    Energys = ItemsManager::Instances()->AddItems(kEnergy, num);
    if (Energys >= MaxEnergys) ShowTime = 0;
    SaveEnergysInfo();
    showEnergy();
}

void EnergysManager::UseEnergys(int num, Action<> PaySuccess, Action<> PayFail, bool send) {
    Action<> paid(this, [this, PaySuccess] {
        Energys = GetEnergys();
        if (ShowTime <= 0 && Energys < MaxEnergys) ShowTime = PreEnergysTime;
        SaveEnergysInfo();
        showEnergy();
        PaySuccess();
    });
    // Always with an answer of its own, so that a shortage never shows the shop's question
    ItemsManager::Instances()->UseItem(kEnergy, num, paid, Action<>(this, [PayFail] { PayFail(); }), send);
}

// ---- What came back meanwhile

void EnergysManager::SaveEnergysInfo() {
    if (!TimeDataManager::isServerTime) return;
    TimeDataManager::RecordTime(EnergysTimeKey);
    RemainingTime =
        Energys < MaxEnergys ? int(float(MaxEnergys - Energys) * PreEnergysTime + ShowTime) - PreEnergysTime : 0;
    MPlayerPrefs::SetInt(RemainingTimeKey, RemainingTime);
}
void EnergysManager::ReadEnergysInfo() {
    Energys = GetEnergys();
    RemainingTime = MPlayerPrefs::GetInt(RemainingTimeKey);
}

void EnergysManager::CalculateBeginEnergys() {
    Energys = GetEnergys();                                                  // a grant may have raised it since
    int away = std::max(0, -TimeDataManager::GetDeltaTime(EnergysTimeKey));  // 0 also when the clock was set back
    if (RemainingTime > 0 && Energys < MaxEnergys) {
        auto& items = *ItemsManager::Instances();
        if (away >= RemainingTime) Energys = items.SetItems(kEnergy, MaxEnergys);
        else {
            Energys = items.AddItems(kEnergy, std::min(away / PreEnergysTime, MaxEnergys - Energys));
            if (away >= PreEnergysTime) ShowTime = float(PreEnergysTime - away % PreEnergysTime);
            else {
                ShowTime = float(RemainingTime - away - (MaxEnergys - Energys) * PreEnergysTime + PreEnergysTime);
                if (ShowTime < -PreEnergysTime) ShowTime = PreEnergysTime;
                else if (ShowTime < 0) ShowTime += PreEnergysTime, AddEnergys(1, 997);
            }
        }
    }
    SaveEnergysInfo();
}

void EnergysManager::onFrame() {
    if (!TimeDataManager::isServerTime || std::exchange(isBack, false)) return;
    if (!(ShowTime >= 0)) return void(ShowTime = PreEnergysTime);
    ShowTime -= Clock::unscaledDelta();
    if (ShowTime < 0 && GetEnergys() < MaxEnergys) ShowTime = PreEnergysTime, AddEnergys(1, 996);
}

void EnergysManager::onPause(bool paused) {
    if (exitTime == 0) return void(exitTime = Clock::real());
    Energys = GetEnergys();
    if (Energys >= MaxEnergys || !TimeDataManager::isServerTime) return;
    if (paused) return void(exitTime = Clock::real());
    float away = float(Clock::real() - exitTime);
    for (; away >= PreEnergysTime && Energys < MaxEnergys; away -= PreEnergysTime) AddEnergys(1, 999);
    if (Energys < MaxEnergys && (ShowTime -= away) < 0) {
        AddEnergys(1, 998);
        if (Energys < MaxEnergys) ShowTime = std::fmod(ShowTime, float(PreEnergysTime)) + PreEnergysTime;
    }
    isBack = true;
}
