/*
 * Shows the day's red packets and gives out one of them. A single flag in the settings stands for
 * all packets: `OpenRed` sets it, `ClearData` removes it at the reset, and the page and the red
 * dot read it. The packets come from a table, and a button's number is the row's index in it.
 */
#include "game/events/red_package.h"

#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/screen/widget.h"
#include "game/core/reset_table.h"
#include "game/core/table_reader.h"
#include "game/core/time_data_manager.h"
#include "game/events/festival_center.h"
#include "game/items/goods_grants.h"
#include "game/items/lookups.h"
#include "game/shop_events/vip_tower_sys.h"

DESCRIBE_TYPE(RedPackageAwardUI, fields(rewardNumText, needVipText, rewardIcon, receiveBtn, needVipMark, btnMask))
DESCRIBE_TYPE(FestivalActivity_RedPackage, fields(awardUIs, remainTime), calls(OpenRed))

static const AtReset redPacketOfDay("FestivalActivity_RedPackage::ClearData", FestivalActivity_RedPackage::ClearData);
static const FestivalDot redPacketWaits(EnumFestivalActivity::节日红包, FestivalActivity_RedPackage::CanShowRedpoint);

static const Rows<ActivityWish>& redPackets() {
    static const LateTable<Rows<ActivityWish>> all{"ActivityWish"};
    return all;
}

// The flag's presence counts, not its value.
bool FestivalActivity_RedPackage::RedPackageOpened() { return settings().has(SaveKey); }
void FestivalActivity_RedPackage::ClearData() { settings().remove(SaveKey); }

std::string FestivalActivity_RedPackage::ChangeToGeneral(TimeSpan left) {
    if (left.days() > 0) return fillIn("{0}日{1}时{2}分", left.days(), left.hours(), left.minutes());
    return fillIn("{0}时{1}分{2}秒", left.hours(), left.minutes(), left.seconds());
}

void FestivalActivity_RedPackage::refresh() {
    // The next midnight: at 21:30:15 the label says 2时29分45秒.
    const DateTime now = TimeDataManager::NowTime(), tomorrow = now.midnight() + TimeSpan::ofDays(1);
    remainTime->text = ChangeToGeneral(tomorrow - now);
    // On the last day no further packet comes at midnight, so the countdown is hidden.
    remainTime->object()->parent()->setActive(tomorrow < FestivalActivity_CenterManager::endTime());
    for (size_t i = 0; i < std::min(awardUIs.size(), redPackets().size()); i++)
        awardUIs[i]->show(*redPackets()[i], RedPackageOpened());
}

void RedPackageAwardUI::show(const ActivityWish& packet, bool isOpenedToday) {
    const bool isTooLow = VipTowerSys::VipLevel() < packet.Vip;
    rewardIcon->sprite = Lookups::GetSprite(packet.Award);
    rewardNumText->text = fillIn("{0}\n[{1}~{2}]", Lookups::GetItmeName(packet.Award), packet.Number1, packet.Number2);
    needVipText->text = "需要VIP等级" + textOf(packet.Vip);
    needVipMark->setActive(isTooLow);
    // A packet above the player's VIP level keeps its button under the mask; once one has been
    // opened, the buttons of all packets shown go.
    btnMask->setActive(isTooLow || isOpenedToday);
    receiveBtn->setActive(!isOpenedToday);
}

void FestivalActivity_RedPackage::OpenRed(int buttonID) {
    const ActivityWish& packet = *redPackets().at(size_t(buttonID));
    // Tested here again, whatever the masks show, before anything is drawn or saved.
    if (RedPackageOpened() || VipTowerSys::VipLevel() < packet.Vip) return;
    // The same bounds that `show` prints in brackets.
    const int count = Random::through(packet.Number1, packet.Number2);
    // Holds the flag and the goods together in one group of writes.
    SettingsStore::Group together(settings());
    settings().set(SaveKey, 1);
    GoodsGrants::AddAllData(packet.Award, count, OUTPUTTYPE::游戏内活动);
    GoodsGrants::SetGetWindowUI(AddInGoodsInfo(packet.Award, count));
    refresh();
    reportButton(fillIn("领取第{0}个奖励", buttonID + 1));
}
