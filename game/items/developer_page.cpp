// The developers' page on goods: gives any of them, by the way that all goods go.
#include "game/core/developer_page.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/cards_skins/skin_growth.h"
#include "game/cards_skins/skin_upgrade_windows.h"
#include "game/core/data_manager.h"
#include "game/core/goods_kinds.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"

namespace {
// "6003 2 4": two of quality 4
std::optional<GoodsInfo> goodsOf(const std::string& typed) {
    auto words = splitNonEmpty(typed, " ");
    // Missing words become 1: "6003" gives one of quality 1, and "6003 2" two of quality 1. Words
    // after the third are kept but not read.
    words.resize(std::max<size_t>(words.size(), 3), "1");
    auto id = readInt(words[0]), count = readInt(words[1]), quality = readInt(words[2]);
    // Tests only whether each word was a number, so a 0 passes too.
    if (id && count && quality) return GoodsInfo(*id, *count, *quality);
    logWarning("type a number of goods, how many, and the quality: 6003 2 4");
    return {};
}
void give(const std::string& typed) {
    if (auto goods = goodsOf(typed))
        GoodsGrants::SetGetWindowUI(GoodsGrants::AddAllData(goods->Type, goods->Num, {}, goods->Quality));
}
void spend(const std::string& typed) {
    // The quality may be typed but plays no part in spending.
    if (auto goods = goodsOf(typed)) ItemsManager::Instances()->UseItem(goods->Type, goods->Num);
}

std::string text(const std::string& typed) {
    std::string text = "Type a number, or a part of a name. To give: number, how many, quality, as in 6003 2 4\n";
    // Names and counts are looked up only once the game's data is loaded.
    if (!DataManager::LoadOver) return text;
    // Only the first word filters, so the list stays while the count and quality are being typed.
    std::string wanted = typed.substr(0, typed.find(' '));
    for (auto& family : kGoodsFamilies)
        for (int id = family.first; id <= family.last; id++) {
            std::string name = Lookups::GetItmeName(id);
            int held = ItemsManager::Instances()->GetItems(id);
            // With nothing typed, only what is held is listed. Otherwise a number must match from
            // its start, a name anywhere: "60" finds 6003, "03" does not unless it is in the name.
            bool isShown =
                wanted.empty() ? held != 0 : textOf(id).starts_with(wanted) || name.find(wanted) != name.npos;
            // The families' ranges may have gaps, and numbers without a name are passed over.
            if (name.empty() || !isShown) continue;
            text += fillIn("{0} {1}", id, name) + (held ? "  x " + textOf(held) : "") + "\n";
        }
    return text;
}

void openBoxes(const std::string&) {
    // Goes through a copy of the list, since opening a box may take it out of GiftList during the
    // loop.
    for (auto& box : Rows<GiftData>(GiftDataManager::Instance()->GiftList)) GoodsGrants::OpenGiftBox(box);
}

// Ten times what its next level takes, and one of each ticket. Nothing typed: for the one whose window was opened last
void giveForSkin(const std::string& typed) {
    auto items = ItemsManager::Instances();
    // For a level that takes 30 of some goods this adds 300.
    for (auto [goods, count] : SkinGrowth::costOf(readInt(typed, UpgradeSkinPanelManager::CurrentSkinID)))
        items->AddItems(goods, 10 * count);
    for (auto ticket : {UpgradeType::三星直升券, UpgradeType::四星直升券, UpgradeType::五星直升券})
        items->AddItems(SkinGrowth::itemOf(ticket), 1);
}

const DeveloperPage page(
    "Goods", text,
    {{"Give", give}, {"Spend", spend}, {"Open all gift boxes", openBoxes}, {"For a skin's next level", giveForSkin}});
}
