/*
 * Keeps what is on sale today in saved data: a list of offers under LimitPurchaseData and one
 * legendary offer under a few settings keys. Asking for the list draws it when nothing is saved,
 * while the legendary one waits until ExtractDiscount or a paid reset calls drawLegend. A sale of
 * skin fragments comes back through skinFragmentSold, which marks the legendary offer as bought or
 * lowers the count of a listed one. ClearData empties the list and drops the day's flags, so that
 * both are drawn anew.
 */
#include "game/cards_skins/skin_offers.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/ads_mail/ads_egy_sup_manager.h"
#include "game/core/mdebug.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/shop_events/buy_windows.h"
#include "game/shop_events/shop_data_manager.h"
#include "game/shop_events/vip_tower_sys.h"

static constexpr const char *Skin_Debris_DisCount = "SkinDebrisDiscount", *Discount_Skin_ID = "Discount_Skin_ID",
                            *Open_Debris_Start_Time = "Open_Debris_Start_Time",
                            *Daily_Purchase_Times = "DailyPurchaseTimes",
                            *Daily_LegendDebris_RefreshTime = "DailyLegendDebrisRefreshTime";

static const AtReset dayOfSkinOffers("SkinShopPurchaseDebris::ClearData", SkinOffers::ClearData);
static const AtPurchase skinFragmentSold(ShopData::SkinFragments, [](const ShopData& row) {
    if (row.isLegend()) SkinOffers::RecordLegendBuyNum();
    else SkinOffers::RecordYeyBuyNum(row);
});

// ---- The twelve ---------------------------------------------------------------------------------------------------

static void saveOffers(const std::vector<ShopData>& offers) {
    SaveDataManager::SaveData(SaveKey::LimitPurchaseData,
                              join(mapped(offers, [](auto& offer) { return offer.ToString(); }), ";"));
}
// Throws for goods that have no row left in the skin fragment shop, so that savedOffers drops them
// as it drops text on which Parse throws.
static ShopData readOffer(const std::string& text) {
    ShopData offer = ShopData::Parse(text);
    if (!rowOf(ShopDataManager::getShopListWithShopID(ShopData::SkinFragments), offer.GoodsID, &ShopData::GoodsID))
        throw std::invalid_argument("nobody sells that");
    return offer;
}
// Entries are read one by one, so a bad one costs only itself. The whole text goes to keepDamaged
// and the good entries are saved in its place. If none is good the list is empty, and
// GetDailyGoodsData draws another.
static std::vector<ShopData> savedOffers() {
    const std::string text = SaveDataManager::GetGameArchiveDic(SaveKey::LimitPurchaseData);
    std::vector<ShopData> offers;
    bool isDamaged = false;
    for (auto& entry : splitNonEmpty(text, ";")) try {
            offers.push_back(readOffer(entry));
        } catch (const std::exception&) { isDamaged = true; }
    if (isDamaged) {
        keepDamaged(SaveKey::LimitPurchaseData, text);
        saveOffers(offers);
    }
    return offers;
}

static std::vector<ShopData> drawOffers() {
    constexpr size_t kOffers = 12;
    auto pool = ShopDataManager::getShopListWithShopID(ShopData::SkinFragments);
    std::erase_if(pool, [](auto& row) { return row->Order <= 0; });
    // An empty pool ends the loop too, so a short table gives fewer than twelve offers.
    Rows<ShopData> chosen;
    while (chosen.size() < kOffers && !pool.empty()) chosen.push_back(Random::take(pool));
    std::ranges::stable_sort(chosen, {},
                             [](auto& row) { return ItemDataManager::Instance()->GetSkinDebrisQuality(row->GoodsID); });
    return mapped(chosen, [](auto& row) { return *row; });
}

std::vector<ShopData> SkinOffers::GetDailyGoodsData() {
    auto offers = savedOffers();
    // An empty list stands for "not drawn yet". The draw is saved at once, so that later calls see
    // the same goods and their counts.
    if (offers.empty()) saveOffers(offers = drawOffers());
    return offers;
}

// Goes by the saved count, not by the one in data, which may be older. Goods that are not among
// today's offers do not count as sold out.
bool SkinOffers::MaxBuyNum(const ShopData& data) {
    return std::ranges::any_of(GetDailyGoodsData(),
                               [&data](auto& offer) { return offer.GoodsID == data.GoodsID && offer.BuyMaxDaily < 1; });
}

// Reads savedOffers, not GetDailyGoodsData, because recording a sale must not draw a new list.
void SkinOffers::RecordYeyBuyNum(const ShopData& shop) {
    auto offers = savedOffers();
    auto sold = std::ranges::find(offers, shop.GoodsID, &ShopData::GoodsID);
    if (sold == offers.end()) return;  // a new day has begun meanwhile
    sold->BuyMaxDaily--;
    saveOffers(offers);
}

// ---- The legendary one --------------------------------------------------------------------------------------------

static Rows<ShopData> legendOffers() {
    auto rows = ShopDataManager::getShopListWithShopID(ShopData::SkinFragments);
    std::erase_if(rows, [](auto& row) { return !row->isLegend(); });
    return rows;
}

static float drawDiscount() {
    // The weights add up to 100 and stand in the order of the discounts below: .9 comes up 30
    // times in 100, .3 twice.
    static constexpr std::array kPercent{30, 30, 20, 10, 5, 3, 2};
    return std::array{.9f, .8f, .7f, .6f, .5f, .4f, .3f}.at(size_t(Random::weighted(kPercent)));
}

// A row's AppearOdds is its weight, and odds keeps the order of rows, so the index drawn fits
// both. Open_Debris_Start_Time holds no time, just a 1 for "drawn today". Deleting
// Daily_Purchase_Times lets the new offer be bought even if the last one was.
static void drawLegend() {
    SettingsStore::Group together(settings());
    const auto rows = legendOffers();
    std::vector<int> odds;
    for (auto& row : rows) odds.push_back(row->AppearOdds);
    MPlayerPrefs::SetFloat(Skin_Debris_DisCount, drawDiscount());
    MPlayerPrefs::SetInt(Discount_Skin_ID, rows.at(size_t(Random::weighted(odds)))->GoodsID);
    MPlayerPrefs::SetInt(Open_Debris_Start_Time, 1);
    MPlayerPrefs::DeleteKey(Daily_Purchase_Times);
}

bool SkinOffers::isCanRefresh() { return !MPlayerPrefs::GetInt(Open_Debris_Start_Time) || !CurrentLegendDebris(); }
void SkinOffers::ExtractDiscount() {
    if (isCanRefresh()) drawLegend();
}

static int resets() { return MPlayerPrefs::GetInt(Daily_LegendDebris_RefreshTime); }
// The count of resets picks the price and stops at the last entry: 0 resets give 200, 2 give 400,
// 8 or more give 1000.
int SkinOffers::resetPrice() { return ResetDebrisPrice[std::min(size_t(resets()), ResetDebrisPrice.size() - 1)]; }
int SkinOffers::resetsLeft() { return std::max(0, VipTowerSys::GetCurrentVipInfo().addSkinRefreshTimes - resets()); }

// The price is worked out before draw runs and raises the count, so the first reset costs 200 and
// the next 300. Refuses while the day's first draw still waits, since that one costs nothing.
bool SkinOffers::ResetDebrisDiscount() {
    if (isCanRefresh() || !resetsLeft()) return false;
    Action<> draw([] {
        drawLegend();
        MPlayerPrefs::SetInt(Daily_LegendDebris_RefreshTime, resets() + 1);
    });
    return ItemsManager::Instances()->UseItem(AllItems::钻石, resetPrice(), draw,
                                              AdsEgySupManager::haveAward(-4, AdsEgySupManager::IsShowDia),
                                              QPayReason::购买物品, 0, 1);
}

Shared<ShopData> SkinOffers::CurrentLegendDebris() {
    constexpr int kFirst = 2106;
    // ClearData leaves the id and the discount saved, so a row may be found here before today's
    // draw; isCanRefresh therefore looks at the flag as well.
    return rowOf(legendOffers(), MPlayerPrefs::GetInt(Discount_Skin_ID, kFirst), &ShopData::GoodsID);
}
float SkinOffers::DebrisDiscount() { return MPlayerPrefs::GetFloat(Skin_Debris_DisCount, 1); }
// Needs a row from CurrentLegendDebris, which is certain once isCanRefresh is false.
int SkinOffers::legendPrice() {
    return PurchaseConfirmManager::discounted(CurrentLegendDebris()->Price, DebrisDiscount());
}
bool SkinOffers::isLegendBought() { return MPlayerPrefs::GetInt(Daily_Purchase_Times) == 1; }
void SkinOffers::RecordLegendBuyNum() { MPlayerPrefs::SetInt(Daily_Purchase_Times, 1); }

// -------------------------------------------------------------------------------------------------------------------

int SkinOffers::getSkinID(int fragment) {
    for (auto& hero : DataManager::Roles.get())
        if (hero->SkinDebris == fragment) return hero->RoleID;
    return 0;
}

void SkinOffers::ClearData() {
    SettingsStore::Group together(settings());
    for (auto flag : {Open_Debris_Start_Time, Daily_Purchase_Times, Daily_LegendDebris_RefreshTime})
        MPlayerPrefs::DeleteKey(flag);
    saveOffers({});
}
