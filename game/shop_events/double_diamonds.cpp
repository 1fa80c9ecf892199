/*
 * Gives each diamond pack once on the gift center's page and once more in a window, and keeps the
 * two apart: the page records in GiftRecord and ends by its clock, the window records in a setting
 * of its own. Both share the amounts, showDoubles and giveDouble, and both let PackTurns decide
 * when a pack may be had. A purchase is marked before the diamonds are given, within one settings
 * group.
 */
#include "game/shop_events/double_diamonds.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/player_prefs.h"
#include "game/core/time_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/shop_events/gift_record.h"
#include "game/shop_events/once_packs.h"
#include "game/tasks/welfare_center.h"

DESCRIBE_TYPE(ChargeRebate, fields(Packs, remainDay), calls(BtnOfBuyDiamond))
DESCRIBE_TYPE(ChargeRebateWindow, fields(Packs), calls(BtnOfBuyDiamond, BtnOfNextPage))

static std::string windowTurn(size_t pack) { return "again" + textOf(pack); }
// The page is there for three days only: the first one comes earlier, and the others are for who has much honour by
// then.
static std::string pageTurn(size_t pack) { return pack ? windowTurn(pack) : "double"; }
// The turn function must be the one the caller's button tests, or a cell would show another turn
// than the one that opens it.
static void showDoubles(const std::vector<ObjectRef>& cells, const std::vector<int>& taken,
                        std::string (*turn)(size_t pack)) {
    for (size_t i = 0; i < cells.size(); i++)
        PackTurns::show(cells[i], ChargeRebate::diamondCount.at(i), taken.at(i), turn(i));
}
static void giveDouble(int pack) {
    const int diamonds = ChargeRebate::diamondCount.at(size_t(pack));
    GoodsGrants::AddAllData(AllItems::钻石, diamonds, kPackContents);
    GoodsGrants::SetGetWindowUI(AllItems::钻石, diamonds, 1);
}

// ---- On the gift center's page -------------------------------------------------------------------------------------

int ChargeRebate::GetRemainMinutes() {
    return int((GiftRecord::GetRebateEndTime() - TimeDataManager::NowTime()).totalMinutes());
}

std::string ChargeRebate::remainText() {
    // 4319 minutes read as 71 hours and 59 minutes, as the hours are not cut into days; after the
    // end it stays at zero.
    const TimeSpan left = TimeSpan::ofMinutes(std::max(0, GetRemainMinutes()));
    return fillIn("{0}时{1}分", int(left.totalHours()), left.minutes());
}

void ChargeRebate::refresh() {
    remainDay->text = remainText();
    const auto taken = GiftRecord::GetRebateBuyState();
    showDoubles(Packs, taken, pageTurn);
    // The first pack's cell is left as it is; the others show once their turn is open, and a taken
    // one stays whatever its turn says.
    for (size_t i = 1; i < Packs.size(); i++) Packs[i]->setActive(taken.at(i) || PackTurns::isOpen(pageTurn(i)));
}

void ChargeRebate::BtnOfBuyDiamond(int pack) {
    if (isActivityEnd() <= 0 || !PackTurns::isOpen(pageTurn(size_t(pack))) ||
        GiftRecord::GetRebateBuyState().at(size_t(pack)))
        return;
    SettingsStore::Group together(settings());
    GiftRecord::SetRebateBuyState(pack);
    giveDouble(pack);
}

// ---- In the window -------------------------------------------------------------------------------------------------

static constexpr const char* SAVE_YET_BUY_DIAMOND = "saveBD";  // "1_0_0_0_1"

static std::vector<int> doublesTaken() {
    std::vector<int> taken(ChargeRebate::diamondCount.size());
    const auto parts = split(MPlayerPrefs::GetString(SAVE_YET_BUY_DIAMOND), "_");
    // With a shorter text the remaining packs stay at 0; surplus parts are ignored, and a part
    // other than 1 counts as not taken.
    for (size_t i = 0; i < std::min(parts.size(), taken.size()); i++) taken[i] = parts[i] == "1";
    return taken;
}

bool ChargeRebateWindow::isAnythingWaiting() {
    const auto taken = doublesTaken();
    for (size_t i = 0; i < taken.size(); i++)
        if (!taken[i] && PackTurns::isOpen(windowTurn(i))) return true;
    return false;
}

void ChargeRebateWindow::_OnPanelShown() { showDoubles(Packs, doublesTaken(), windowTurn); }

void ChargeRebateWindow::BtnOfBuyDiamond(int pack) {
    auto taken = doublesTaken();
    if (!PackTurns::isOpen(windowTurn(size_t(pack)))) return;
    // Marks the pack in the copy and learns in the same step whether it was marked before; a
    // second press ends here, with nothing saved.
    if (std::exchange(taken.at(size_t(pack)), 1)) return;
    SettingsStore::Group together(settings());
    MPlayerPrefs::SetString(SAVE_YET_BUY_DIAMOND, join(taken, "_"));
    showDoubles(Packs, taken, windowTurn);
    giveDouble(pack);
}

void ChargeRebateWindow::BtnOfNextPage() {
    HidePanelSelf();
    ShowPanel<WelfareCenterWindow>(WELFARE_ENUM::每月签到);
}
