// The window for gift codes on the title screen. The publisher grants what a code is worth; here it is only told.
#include "game/flow/gift_codes.h"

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

void CoverManager::ShowCDKeyWindow(bool Open) {
    CDKeyWindow->setActive(Open);
    if (Open) askForCode();
}
void CoverManager::askForCode() {
    CDKeyInput->set("");
    CDKeyInput->write();
}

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
    if (!isSuccess) {
        askForCode();
        return sayTip(Data.empty() ? "请输入兑换码!" : "兑换码已失效!");
    }
    sayTip(whatCodeGave(Data));
    ShowCDKeyWindow(false);
}

// A reward is "kind_goods_count".
static std::string wordsFor(int kind, int goods, const std::string& count) {
    // No goods, but what the publisher does to the player's game
    constexpr int kOpenStages = 99999, kOpenStagesToo = 100021, kDeleteMails = 100012, kDeleteCards = 100025;
    constexpr int kKindOfStages = 3, kVipLevel = 90020, kTopVip = 12;
    if (goods == kOpenStages || goods == kOpenStagesToo || kind == kKindOfStages) return "解锁全部关卡 ";
    if (goods > kVipLevel && goods <= kVipLevel + kTopVip) return "强制VIP " + std::to_string(goods - kVipLevel);
    if (goods == int(AllItems::玩家经验)) return "增加玩家经验" + count;
    if (goods == kDeleteMails) return "删除本地邮件";
    if (goods == kDeleteCards) return "删除卡牌";
    return EnumOfItems::GetItemsType(goods, ItemType::Name) + "*" + count + "个 ";
}

std::string whatCodeGave(const std::string& reply) {
    constexpr int kFirstShopPack = 7001, kLastShopPack = 7009;
    std::string text;
    bool haveShopGift = false;
    const Json answer = Json::parse(reply);
    for (const Json& reward : answer["data"].items()) {
        auto parts = split(reward.text(), "_");
        parts.resize(3);
        const int goods = readInt(parts[1], 0);
        text += wordsFor(readInt(parts[0], 0), goods, parts[2]);
        haveShopGift |= goods >= kFirstShopPack && goods <= kLastShopPack;
    }
    return haveShopGift ? text + "\n商城礼包物品自动发放" : text;
}
