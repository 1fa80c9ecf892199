// The window for gift codes on the title screen. The publisher grants what a code is worth; here it is only told.
#include "engine/base/json.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/core/enum_of_items.h"
#include "game/core/goods_ids.h"
#include "game/core/mdebug.h"
#include "game/flow/cover.h"
#include "game/flow/developer_commands.h"
#include "game/sdk/qkalvora.h"
#include "game/ui/tips_window.h"

void CoverManager::ShowCDKeyWindow(bool Open) { CDKeyWindow->setActive(Open); }

void CoverManager::GetCDKey() {
    if (isSendCDKeyData) return;
    CDkey = CDKeyInput->text;
    MDebug::Log(CDkey);
    if (isDeveloperCommand(CDkey)) return runDeveloperCommand(CDkey);
    isSendCDKeyData = true;
    QKalvora::GetCDKeyData(CDkey, Action<bool, std::string>(this, &CoverManager::AnalysisCDKey));
}

void CoverManager::AnalysisCDKey(bool isSuccess, const std::string& Data) {
    isSendCDKeyData = false;
    MDebug::Log(Data);
    if (!isSuccess) return TipsWindow::Instance()->CreatTips(Data.empty() ? "请输入兑换码!" : "兑换码已失效!");
    Tip.clear();
    bool haveShopGift = false;
    const Json reply = Json::parse(Data);
    for (const Json& reward : reply["data"].items()) AnalysisString(reward.text(), haveShopGift);
    if (haveShopGift) Tip += "\n商城礼包物品自动发放";
    TipsWindow::Instance()->CreatTips(Tip);
    ShowCDKeyWindow(false);
}

// A reward is "kind_goods_count".
void CoverManager::AnalysisString(const std::string& str, bool& haveShopGift) {
    auto parts = split(str, "_");
    parts.resize(3);
    int kind = readInt(parts[0], 0), goods = readInt(parts[1], 0);
    const std::string& count = parts[2];
    // No goods, but what the publisher does to the player's game
    constexpr int kOpenStages = 99999, kOpenStagesToo = 100021, kDeleteMails = 100012, kDeleteCards = 100025;
    constexpr int kKindOfStages = 3, kVipLevel = 90020, kTopVip = 12;
    if (goods == kOpenStages || goods == kOpenStagesToo || kind == kKindOfStages) Tip += "解锁全部关卡 ";
    else if (goods > kVipLevel && goods <= kVipLevel + kTopVip) Tip += "强制VIP " + std::to_string(goods - kVipLevel);
    else if (goods == int(AllItems::玩家经验)) Tip += "增加玩家经验" + count;
    else if (goods == kDeleteMails) Tip += "删除本地邮件";
    else if (goods == kDeleteCards) Tip += "删除卡牌";
    else Tip += EnumOfItems::GetItemsType(goods, ItemType::Name) + "*" + count + "个 ";
    constexpr int kFirstShopPack = 7001, kLastShopPack = 7009;
    haveShopGift |= goods >= kFirstShopPack && goods <= kLastShopPack;
}
