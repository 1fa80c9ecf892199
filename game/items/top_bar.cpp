#include "game/items/top_bar.h"

#include "game/ads_mail/film_gifts.h"
#include "game/ads_mail/mail_system.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/flow/game_options.h"
#include "game/items/energy.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/use_energy_power.h"
#include "game/ui/text_format.h"
#include "game/ui/ui_manager.h"

Global<Ref<ConsumeAndSettingManager>> ConsumeAndSettingManager::Instance;

DESCRIBE_TYPE(ConsumeAndSettingManager, fields(DiamondsText, CoinsText, EnergysText, CountDown, MailRedPoint),
              calls(BtnOfOpenMail, BtnOfOpenSetting, BtnOfReturn, BtnOfBuyEnergy, BtnOfMoreDiamonds))

static void open(PanelName id) { UIManagerBase::Instances()->OpenPanel(id); }

std::string ConsumeAndSettingManager::shortCount(int count, int from) {
    if (count < from) return withCommas(count);
    const int thousands = count < 100000 ? count / 1000 % 10 : 0;
    return textOf(count / 10000) + (thousands ? "." + textOf(thousands) : "") + "万";
}

void ConsumeAndSettingManager::onCreated() { Instance = Ref<ConsumeAndSettingManager>(this); }
void ConsumeAndSettingManager::onEnabled() {
    showCounts();
    listen(ItemsManager::onAddItems, &ConsumeAndSettingManager::showCounts);
    listen(MailSystem::onUpdateMail, &ConsumeAndSettingManager::GetMailNum);
    GetMailNum();
}

void ConsumeAndSettingManager::showCounts() {
    UpdateCoins();
    UpdateDiamonds();
    UpdateEnergy();
}
void ConsumeAndSettingManager::UpdateCoins() {
    CoinsText->text = shortCount(ItemsManager::Instances()->GetItems(AllItems::金币));
}
void ConsumeAndSettingManager::UpdateDiamonds() {
    DiamondsText->text = shortCount(ItemsManager::Instances()->GetItems(AllItems::钻石));
}
void ConsumeAndSettingManager::UpdateEnergy() {
    auto energy = EnergysManager::Instance();
    EnergysText->text = fillIn("{0}/{1}", energy->GetEnergys(), energy->MaxEnergys);
    UpdateCountDown();
}

void ConsumeAndSettingManager::onFrame() {
    if (Clock::frame() % 10 == 0) UpdateCountDown();
}
void ConsumeAndSettingManager::UpdateCountDown() {
    auto energy = EnergysManager::Instance();
    bool shows = TimeDataManager::isServerTime && energy->GetEnergys() < energy->MaxEnergys;
    CountDown->object()->setActive(shows);
    if (shows) CountDown->text = TimeDataManager::CountDown(int(energy->ShowTime)).substr(3);  // without the hours
}

void ConsumeAndSettingManager::GetMailNum() { OpenMailRedPoint(MailSystem::GetNotReadMailNum() > 0); }
void ConsumeAndSettingManager::OpenMailRedPoint(bool yes) { MailRedPoint->setActive(yes); }

void ConsumeAndSettingManager::BtnOfOpenMail() {
    open(PanelName::MailShow_Window);
    OpenMailRedPoint(false);
}
void ConsumeAndSettingManager::BtnOfOpenSetting() { open(PanelName::Setting_Window); }
void ConsumeAndSettingManager::BtnOfReturn() { UIManagerBase::Instances()->MyReturn(); }

void ConsumeAndSettingManager::BtnOfMoreDiamonds() { open(PanelName::ChargePanel_Window); }
void ConsumeAndSettingManager::BtnOfBuyEnergy() {
    MDebug::Log("BuyEnergy");
    if (!GameOptions::Instance()->OpenBuy) return EnergysManager::Instance()->AddEnergys(10, -1);
    if (WatchAdForRewardManager::Offer(FreeADType::体力)) return;
    auto restorers = ItemDataManager::Instance()->ScreenItemList(int(ItemTypeEnum::体力恢复器));
    if (restorers.empty()) return ItemsManager::Instances()->JudgePanel(AllItems::体力);
    UseEnergyPowerManager::EnergyPowerData = restorers.front();
    open(PanelName::UseEnergyPower_Window);
}
