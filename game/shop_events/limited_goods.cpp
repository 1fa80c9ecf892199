#include "game/shop_events/limited_goods.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/core/time_data_manager.h"
#include "game/flow/goods_givers.h"
#include "game/shop_events/buy_windows.h"
#include "game/shop_events/good_ui.h"
#include "game/shop_events/shop_data_manager.h"
#include "game/shop_events/shop_hub.h"
#include "game/ui/my_extend_script.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<Rows<ShopData>> AllCommodityManager::LimitedGoodDataList;
Global<OrderedMap<int, int>> AllCommodityManager::dayBuyNum;
Global<OrderedMap<int, int>> AllCommodityManager::totalBuyNum;
Global<DateTime> AllCommodityManager::currentDate;

DESCRIBE_TYPE(LimitedGoodsPage, fields(LimitedGoodList), calls(ClickBuyGod))
DESCRIBE_TYPE(aLLGloryMallManager, fields(GloryMallList), calls(ClickBuyGloryMallGood))

static const AtReset limitedGoodsOfDay("AllCommodityManager::ClearData", AllCommodityManager::ClearData);
static const AtPurchase limitedGoods(ShopData::LimitedGoods,
                                     [](const ShopData& row) { AllCommodityManager::RecordYetBuyNum(row.GoodsID); });

// ---- What there is today, and how often it was bought: "DATE;5_19_2004;5_0,19_2;5_3,22_1" --------------------------

using Counts = OrderedMap<int, int>;
static Counts countsOf(const std::string& text) {
    Counts counts;
    if (text.empty()) return counts;
    for (auto& entry : split(text, ",")) {
        auto parts = split(entry, "_");
        counts[parseInt(parts[0])] = parseInt(parts.at(1));
    }
    return counts;
}
static std::string textOfCounts(const Counts& counts) {
    return join(mapped(counts, [](auto& entry) { return fillIn("{0}_{1}", entry.first, entry.second); }), ",");
}
static int countOf(const Counts& counts, int goods) {
    auto found = counts.find(goods);
    return found == counts.end() ? 0 : found->second;
}

void AllCommodityManager::ReadData() {
    if (LimitedGoodDataList->empty()) read();
    if (LimitedGoodDataList->empty() || TimeDataManager::isNewDay(currentDate)) draw();
}

void AllCommodityManager::read() {
    const std::string text = SaveDataManager::GetGameArchiveDic(SaveKey::SAVE_COMM_DATA);
    if (text.empty()) return;
    try {
        auto parts = split(text, ";");
        totalBuyNum = countsOf(parts.at(3));
        dayBuyNum = countsOf(parts[2]);
        currentDate = DateTime::parse(parts[0]).value();
        Rows<ShopData> goods = mapped(MyExtendScript::ToIntArray(parts[1], "_"), ShopDataManager::getShopData);
        std::erase(goods, nullptr);  // what is no longer sold
        LimitedGoodDataList = goods;
    } catch (const std::exception&) { keepDamaged(SaveKey::SAVE_COMM_DATA, text); }
}

void AllCommodityManager::draw() {
    constexpr size_t kDrawn = 4;
    auto goods = ShopDataManager::getShopList(ShopData::LimitedGoods);
    for (size_t i = 0; i < kDrawn; i++)
        goods.at(i) = ShopDataManager::RefreshShopData(ShopData::LimitedGoods, int(i) + 1);
    LimitedGoodDataList = goods;
    currentDate = TimeDataManager::countedDay();
    dayBuyNum->clear();
    for (auto& row : goods) dayBuyNum[row->GoodsID] = 0;
    save();
}

void AllCommodityManager::save() {
    const std::array parts{currentDate->text(),
                           join(mapped(*LimitedGoodDataList, [](auto& row) { return row->GoodsID; }), "_"),
                           textOfCounts(*dayBuyNum), textOfCounts(*totalBuyNum)};
    SaveDataManager::SaveData(SaveKey::SAVE_COMM_DATA, join(parts, ";"));
}

void AllCommodityManager::ClearData() {
    LimitedGoodDataList->clear();
    totalBuyNum->clear();
}

void AllCommodityManager::RecordYetBuyNum(int goodsId) {
    ReadData();
    dayBuyNum[goodsId]++;
    totalBuyNum[goodsId]++;
    save();
}

static int leftToday(const ShopData& row) {
    return row.BuyMaxDaily - countOf(AllCommodityManager::dayBuyNum, row.GoodsID);
}
static int leftEver(const ShopData& row) { return row.BuyMax - countOf(AllCommodityManager::totalBuyNum, row.GoodsID); }
bool AllCommodityManager::MaxBuyNum(const ShopData& row) {
    return (row.BuyMaxDaily != -1 && leftToday(row) <= 0) || (row.BuyMax != -1 && leftEver(row) <= 0);
}

static bool isOnShelf(GoodsId goods) {
    AllCommodityManager::ReadData();
    return std::ranges::any_of(*AllCommodityManager::LimitedGoodDataList, [&](auto& row) {
        return row->GoodsID == goods && !AllCommodityManager::MaxBuyNum(*row);
    });
}
static const GoodsGiver shelfOfToday(GiverTurn::Shelves,
                                     {.page = tabOf<WShopManager>(WShopManager::LimitedGoods), .gives = isOnShelf});

// ---- Their pages ---------------------------------------------------------------------------------------------------

static std::string limitText(const ShopData& row) {
    if (row.BuyMaxDaily != -1) return fillIn("每日限购{0}次", std::max(0, leftToday(row)));
    return row.BuyMax == -1 ? "" : fillIn("游戏限购{0}次", std::max(0, leftEver(row)));
}

// The cells past the goods are hidden.
static void showOnShelf(const std::vector<Ref<GoodUI>>& cells, const Rows<ShopData>& goods) {
    for (size_t i = 0; i < cells.size(); i++) {
        cells[i]->object()->setActive(i < goods.size());
        if (i >= goods.size()) continue;
        cells[i]->show(*goods[i]);
        cells[i]->limit(limitText(*goods[i]), AllCommodityManager::MaxBuyNum(*goods[i]));
    }
}

void LimitedGoodsPage::refresh() {
    AllCommodityManager::ReadData();
    showOnShelf(LimitedGoodList, AllCommodityManager::LimitedGoodDataList);
}

void LimitedGoodsPage::ClickBuyGod(int cell) {
    MDebug::Log("确定购买限购商品");
    AllCommodityManager::ReadData();
    auto row = AllCommodityManager::LimitedGoodDataList->at(size_t(cell));
    if (AllCommodityManager::MaxBuyNum(*row)) return sayTip("超过限购次数");
    MackSureBuyGodManager::CurrentData = row;
    UIManagerBase::Instances()->OpenPanel(PanelName::MackSureBuyGod_Window);
}

static Rows<ShopData> gloryGoods() { return ShopDataManager::getShopList(ShopData::Honour); }
static bool isInGloryMall(GoodsId goods) { return bool(rowOf(gloryGoods(), goods, &ShopData::GoodsID)); }
static const GoodsGiver gloryMall(GiverTurn::Shelves,
                                  {.page = tabOf<WShopManager>(WShopManager::GloryMall), .gives = isInGloryMall});

void aLLGloryMallManager::refresh() { showOnShelf(GloryMallList, gloryGoods()); }

void aLLGloryMallManager::ClickBuyGloryMallGood(int godIndex) {
    MDebug::Log("点击购买荣耀商城商品");
    MakeSureBuyHorner::CurrentData = gloryGoods().at(size_t(godIndex));
    UIManagerBase::Instances()->OpenPanel(PanelName::MakeSureBuyHorner_Window);
}
