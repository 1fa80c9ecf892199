/*
 * Shows a hero and hands out his box once. A saved flag decides between the buy button and the
 * mark that it is obtained; `give` sets it together with the goods.
 */
#include "game/events/sunzhuohong_box.h"

#include "engine/base/settings_store.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/events/festival_center.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/backpack_manager.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/shop_events/rate_show_window.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(SunzhuohongBox, fields(Stage, buyButton, Obtained), calls(BtnOfBuyBox, BtnOfShowProbability))

static constexpr const char* kFalconBoxFlag = "bu7dkfjskfkl";
static const AtReset falconBoxOfOldSaves("SunzhuohongBox::ReadOldData", SunzhuohongBox::ReadOldData);

// True when the box has been bought already.
bool SunzhuohongBox::yetBuy() { return MPlayerPrefs::GetInt(kFalconBoxFlag) != 0; }
void SunzhuohongBox::ReadOldData() { yetBuy(); }  // reading moves what older games kept elsewhere

void SunzhuohongBox::onEnabled() {
    Stage->present(*RoleDataManager::FindRoleNotClone(HeroId::隼濯泓));
    FestivalPage::onEnabled();
}
void SunzhuohongBox::refresh() {
    buyButton->setActive(!yetBuy());
    Obtained->setActive(yetBuy());
}

// Doesn't look at the flag; that is up to the caller. The flag, the backpack's count and the goods
// are written in one group, and the window shows what `AddAllData` returns.
void SunzhuohongBox::give() {
    SettingsStore::Group together(settings());
    MPlayerPrefs::SetInt(kFalconBoxFlag, 1);
    BackpackManager::SaveSunZHRemianTimes();
    GoodsGrants::SetGetWindowUI(GoodsGrants::AddAllData(AllItems::隼濯泓箱子, 1));
}
void SunzhuohongBox::BtnOfBuyBox() {
    // A second press gives nothing.
    if (yetBuy()) return;
    give();
    refresh();
}
// Takes the earlier box away first and passes over the flag, so it can be repeated. Its group lies
// round the one in `give`, so removing and giving belong together.
void SunzhuohongBox::TestRepeatBuy() {
    SettingsStore::Group together(settings());
    GiftDataManager::Instance()->RemoveSunzhuohongBox();
    give();
}

void SunzhuohongBox::BtnOfShowProbability() {
    auto box = GiftDataManager::Instance()->getGiftData(AllItems::隼濯泓箱子);
    UIManagerBase::Instances()->OpenPanel<RateShowWindow>(box->Tag, box);
}
