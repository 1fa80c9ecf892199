/*
 * Shows the open tab of the backpack as a grid, tells about the entry that is chosen, and lets the
 * player use, open or sell it. ButtonID says which tab is open, and SelectID which of its entries
 * is chosen. refreshPackage is the centre: it reads the entries anew, finds the choice again, and
 * then redraws the grid, the details and the selling controls from them. isSelling changes what a
 * press on a cell does and hides the button for using. Whatever starts or ends selling must go
 * through a redraw, since cells and buttons are only set while being filled.
 */
#include "game/items/backpack_manager.h"

#include "engine/base/lists.h"
#include "engine/screen/controls.h"
#include "engine/screen/layout.h"
#include "engine/screen/scroll.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/flow/goods_sources.h"
#include "game/gear/rune_data_manager.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_fragment_ways.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/advance_vouchers.h"
#include "game/items/backpack_select_sell.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/hero_fragments.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/items/use_energy_power.h"
#include "game/shop_events/rate_show_window.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(PackageGrid, fields(Face, Wait, WaitText), calls(Press))
DESCRIBE_TYPE(BackpackManager,
              fields(Tabs, Empty, Facts, Grids, Heroes, backpackDot, ShowInfo, ShowAttribute, Source, SellSum,
                     HeroChosen, HeroRoom, NoHero, Thing, Num, Total, Name, LevelText, ShowDescribe, remainTimes,
                     CountDown, SourceName, SellHint, SellCount, SellGold, Manager, SelectSell, Sell, Alike, Cancel,
                     Rate, Sure),
              calls(GoToSource, SelectToSell, SelectAlike, SellButton, CancelButton, ManagerButton, RateButton,
                    SureToUse, CancelToUse))

static bool isSpecial(const GiftData& gift) { return GiftKind(gift.Tag) == GiftKind::Special; }
static void show(Ref<Component> part, bool on) { part->object()->setActive(on); }

// A level or star count of 0 counts as having none, so the tile is not told of it.
static void showOn(Tile& tile, const BagEntry& entry) {
    tile.showGoods(entry.goods, entry.count, entry.quality);
    if (entry.level) tile.showLevel(entry.level, "+");
    if (entry.stars) tile.showStars(entry.stars);
}

// ---- The tabs -----------------------------------------------------------------------------------------------------

void BackpackManager::_OnPanelCreated() {
    // The place of a toggle becomes ButtonID, which tab() casts to BagTab. So Tabs, Empty and
    // kActions must all keep the order of that enum.
    for (size_t i = 0; i < Tabs.size(); i++)
        Tabs[i]->changed.add(this, [this, i](bool isOn) { refreshButtons(isOn, int(i)); });
}

void BackpackManager::_OnPanelShown() {
    // With no day left the special box goes first, before the entries of the first tab are read.
    if (GetSunZHRemainTimes() < 1) GiftDataManager::Instance()->RemoveSunzhuohongBox();
    // The listener only sets a flag. However many goods arrive within a frame, onFrame then
    // refreshes once.
    listen(ItemsManager::onAddItems, &BackpackManager::markStale);
    Tabs.front()->set(true);
}
void BackpackManager::_OnPanelHidden() {
    CancelToUse();
    // refreshButtons ignores a tab that goes off, so this does not end the selling; the lines
    // below must do it.
    for (auto& tab : Tabs) tab->set(false);
    isSelling = false;
    chooseNoneToSell();
}

// Runs for the tab that goes off as well as for the one that comes on, and only the latter acts.
// Pieces chosen in one tab never stay chosen in the next.
void BackpackManager::refreshButtons(bool isOn, int value) {
    if (!isOn) return;
    isSelling = false;
    chooseNoneToSell();
    ButtonID = value;
    SelectID = 0;
    Grids->jumpTo(0);
    show(Grids, false);  // so that its cells come in anew
    refreshPackage();
}

// Besides new goods, a changed number of cells per line calls for a refresh, as the count of empty
// cells depends on it. refreshPackage stores both anew, so this does not repeat each frame.
void BackpackManager::onFrame() {
    if (isStale || perLine != Grids->perLine()) refreshPackage();
}

void BackpackManager::refreshPackage() {
    constexpr int kLines = 4;
    isStale = false;
    // Must be read before entries is replaced, because chosen() points into that vector.
    const int before = chosen() ? chosen()->goods : 0;
    entries = entriesOf(tab());
    const int count = int(entries.size());
    // The choice follows the number of the goods, not the place. With goods 5, 7, 9 and the 7
    // chosen, using up the 7 moves the 9 to its place; 9 is not 7 and no other 7 is found, so the
    // choice falls back to the first entry. In an emptied tab SelectID is 0 and chosen() gives
    // none.
    if (!chosen() || chosen()->goods != before) {  // it is used up: a late press must not use its neighbour
        auto another = std::ranges::find(entries, before, &BagEntry::goods);
        SelectID = another == entries.end() ? 0 : int(another - entries.begin());
    }
    // Runes are counted against a bag of their own. The other tabs share one figure, which stays
    // the same whichever of them is open.
    const bool isOwnBag = tab() == BagTab::Runes;
    const int room = isOwnBag ? RuneDataManager::kBagSize : DataManager::kPackageGrids;
    const int used = isOwnBag ? count : DataManager::Instance()->getUsedPackageGrids();
    Num->text = textOf(used);
    // A bag that is exactly full is already red. The usual colour is borrowed from the label
    // beside it.
    Num->colour = used < room ? Total->colour : Colour{.88f, .25f, .2f, 1};
    Total->text = "/" + textOf(room);
    for (size_t i = 0; i < Empty.size(); i++) Empty[i]->setActive(count == 0 && int(i) == ButtonID);
    show(Grids, count > 0);
    showChosen();
    settleLayout(*object());  // tells how many cells fit beside each other
    perLine = Grids->perLine();
    // Rounds up to whole lines and fills the rest with empty cells. With 5 in a line, 23 entries
    // take 5 lines, so 25 cells; 7 entries would take 2, but are given 4 lines, so 20 cells.
    // perLine must be at least 1 here, which is why the layout is settled first.
    const int lines = std::max((count + perLine - 1) / perLine, kLines);
    Grids->setRows(lines * perLine, {this, &BackpackManager::fillCell});
    showSelling();
    SetRedPoint();
}

static std::string timeToTomorrow() { return TimeDataManager::CountDownOfDay().substr(0, 5); }  // without the seconds

void PackageGrid::Press() { BackpackManager::Instance()->showInfo(index); }

// A cell can be filled again for another entry, so its parts are switched off as well as on. An
// empty cell hides its face, takes no presses and leaves before entries is read.
void BackpackManager::fillCell(int index, ObjectRef cell) {
    auto grid = cell->get<PackageGrid>();
    const bool isFilled = index < int(entries.size());
    grid->index = index;
    show(grid->Face, isFilled);
    cell->get<Button>()->enable(isFilled);
    grid->Wait->hide();
    if (!isFilled) return;
    const BagEntry& entry = entries[size_t(index)];
    showOn(*grid->Face, entry);
    grid->Face->markKept(isKept(entry));
    // While selling, the mark shows all pieces that are to go; otherwise just the one whose
    // details are shown.
    grid->Face->choose(isSelling ? isChosenToSell(entry) : index == SelectID);
    auto gift = entry.as<GiftData>();
    // The special box waits once it has been opened today. Other gifts never wait, so they carry
    // the dot, by the same rule as CanShowRedPoint.
    const bool waits = gift && isSpecial(*gift) && GetSunZHTodayOpen();
    grid->Face->markDot(gift && !waits);
    grid->Wait->setActive(waits);
    if (waits) grid->WaitText->text = timeToTomorrow();
}

// ---- What is chosen -----------------------------------------------------------------------------------------------

const BagEntry* BackpackManager::chosen() const {
    // The pointer holds only until refreshPackage replaces entries, so callers must not keep it
    // over a refresh.
    return SelectID >= 0 && SelectID < int(entries.size()) ? &entries[size_t(SelectID)] : nullptr;
}

// The details follow the press even while selling. The piece is picked before the grid is
// refreshed, so that its mark is already right.
void BackpackManager::showInfo(int value) {
    if (value >= int(entries.size())) return;
    SelectID = value;
    if (isSelling) pickToSell(value);
    Grids->refresh();
    showChosen();
    showSelling();
}

// Gives none for goods that are no hero's fragments, and the callers rely on that to tell them
// apart.
static Shared<HeroData> heroOfFragment(int goods) {
    auto& heroes = RoleDataManager::Instance()->RoleList;
    auto found = std::ranges::find(heroes, goods, &HeroData::DebrisID);
    return found == heroes.end() ? nullptr : *found;
}
static bool canCall(const Shared<HeroData>& hero) {
    return hero && !contains(HerosPanelManager::specailRoleId, hero->heroID()) &&
           RoleDataManager::Instance()->CanBeCompound(*hero);
}
// For fragments it adds how many the next step needs. A hero not yet owned needs the amount of his
// present quality, an owned one that of the quality above: at quality 3 these are 3 and 4. An
// owned hero of top quality has no next step, so only the count is shown.
static std::string howMany(const BagEntry& entry) {
    std::string text = "拥有 " + withCommas(entry.count);
    auto hero = heroOfFragment(entry.goods);
    const int next = hero ? hero->Quality + hero->isOwn : 0;
    if (!hero || next > HeroData::kTopQuality) return text;
    return text + "/" + textOf(RoleDataManager::getRoleQualityData(next)->Need);
}

void BackpackManager::showChosen() {
    const BagEntry* entry = chosen();
    ShowInfo->setActive(entry);
    if (!entry) return;
    showOn(*Thing, *entry);
    Name->text = Lookups::GetItmeName(entry->goods);
    auto item = entry->as<ItemData>();
    // Whatever has a level shows it; of the rest, only items tell how many there are.
    LevelText->text = entry->level ? fillIn("等级:{0}", entry->level) : item ? howMany(*entry) : "";

    auto facts = factsOf(*entry);
    ShowAttribute->setActive(!facts.empty());
    // The panel has a fixed set of lines: those left over are hidden, and facts beyond them are
    // not shown.
    for (size_t i = 0; i < Facts.size(); i++) {
        Facts[i]->setActive(i < facts.size());
        if (i >= facts.size()) continue;
        Facts[i]->below("Text")->get<Label>()->text = facts[i].name;
        auto value = Facts[i]->below("Value")->get<Label>();
        value->text = facts[i].value;
        value->colour = facts[i].isSkill ? Colour{.83f, .21f, .2f, 1} : Colour{.118f, .62f, .416f, 1};
    }
    // The story takes the place of the facts, so one of the two is seen, never both.
    show(ShowDescribe, facts.empty());
    ShowDescribe->text = storyOf(*entry);
    const GoodsSource source = GoodsSource::of(entry->goods);
    Source->setActive(tab() != BagTab::Gifts && source.screen != PanelName::Null);
    SourceName->text = source.name;
    showAction(*entry);
}

void BackpackManager::GoToSource() {
    if (auto entry = chosen()) InterfaceJump(GoodsSource::of(entry->goods).choose());
}

// ---- What can be done with it -------------------------------------------------------------------------------------

static bool hasUse(const ItemData& item) {
    using enum ItemTypeEnum;
    // These are the kinds that use() has a case for. A new kind must be added in both places, or
    // its button is missing or does nothing.
    return item.CanBeUsed == 1 &&
           contains(std::array{体力恢复器, 进阶券, 万能碎片, 传说英雄选择器}, ItemTypeEnum(item.ItemType));
}

void BackpackManager::showAction(const BagEntry& entry) {
    static constexpr std::array kActions{"装备管理", "使用", "召唤英雄", "变身器管理", "源晶管理", "打开礼包"};
    Manager->object()->below("Text")->get<Label>()->text = kActions.at(size_t(ButtonID));
    // One press opens the whole pile, as openBox passes on the count.
    if (entry.as<GiftData>() && entry.count > 1) Manager->object()->below("Text")->get<Label>()->text = "一起打开";
    auto item = entry.as<ItemData>();
    auto gift = entry.as<GiftData>();
    const bool special = gift && isSpecial(*gift), isOpened = special && GetSunZHTodayOpen();
    // A fragment is of use when its hero can be called, an item when hasUse knows it. Gear and
    // gifts are no items, so their button stays.
    const bool isOfUse = tab() == BagTab::Fragments ? canCall(heroOfFragment(entry.goods)) : !item || hasUse(*item);
    show(Manager, !isSelling && !isOpened && isOfUse);

    const bool isRestorer = item && item->Item_Type() == ItemTypeEnum::体力恢复器;
    // One label serves both: the uses left today for a restorer, the days left for the special
    // box.
    show(remainTimes, isRestorer || special);
    if (isRestorer) remainTimes->text = fillIn("今日剩余使用{0}次", std::max(UseEnergyPowerManager::RemainTimes(), 0));
    if (special)
        remainTimes->text = fillIn("{0}\n剩余天数:{1}天", isOpened ? "<color=red>今日已开启</color>" : "今日未开启",
                                   GetSunZHRemainTimes());
    show(CountDown, isOpened && GetSunZHRemainTimes() > 1);  // after the last day it is gone
    CountDown->text = "再过 " + timeToTomorrow() + " 又能打开";
}

// The order of the tests matters: gear, gifts and items leave one after the other, so that only
// fragments reach the last test. It asks canCall again rather than rely on the button being
// hidden.
void BackpackManager::ManagerButton() {
    const BagEntry* entry = chosen();
    if (!entry || isSelling) return;
    if (sellsByPiece(tab())) return GoToManagerPanel();
    if (auto gift = entry->as<GiftData>()) return openBox(gift);
    if (tab() == BagTab::Items) return use(entry->as<ItemData>());
    if (auto hero = heroOfFragment(entry->goods); canCall(hero)) {
        CallHeroPanelManager::role = hero;
        ShowPanel(PanelName::CallHero_Window);
    }
}

void BackpackManager::GoToManagerPanel() {
    HerosPanelManager::role = FightTeam::Instance()->ToPlayRole[0];
    ShowPanel(PanelName::HerosPanel);
}

void BackpackManager::use(const Shared<ItemData>& item) {
    using enum ItemTypeEnum;
    switch (item->Item_Type()) {
        case 进阶券: return createHeroLabel();
        case 体力恢复器:
            if (UseEnergyPowerManager::RemainTimes() < 1) return sayTip("今日使用次数已不足");
            // The window takes its item from this static, so it must be set before the window is
            // shown.
            UseEnergyPowerManager::EnergyPowerData = item;
            return ShowPanel(PanelName::UseEnergyPower_Window);
        case 万能碎片:
        case 传说英雄选择器: return ShowPanel<GetHeroFragmentManager>(item->ItemID == int(AllItems::万能碎片) ? 1 : 2);
        default: return;
    }
}

// box is the caller's own copy and not part of entries, so the refresh may replace them. If
// nothing was opened, the panel stays as it is.
void BackpackManager::openBox(const Shared<GiftData>& box) {
    if (GoodsGrants::OpenGiftBox(box, chosen()->count)) refreshPackage();
}

void BackpackManager::RateButton() {
    auto gift = chosen() ? chosen()->as<GiftData>() : nullptr;
    if (!gift) return sayTip("背包中没有礼包!");
    ShowPanel<RateShowWindow>(gift->Tag, gift);
}

bool BackpackManager::CanShowRedPoint() {
    return std::ranges::any_of(GiftDataManager::Instance()->GiftList,
                               [](auto& gift) { return !isSpecial(*gift) || !GetSunZHTodayOpen(); });
}
void BackpackManager::SetRedPoint() { backpackDot->setActive(CanShowRedPoint()); }

// ---- Selling ------------------------------------------------------------------------------------------------------

void BackpackManager::showSelling() {
    // Gifts cannot be chosen for sale; their tab shows the Rate button instead.
    const bool byPiece = sellsByPiece(tab()), canSell = tab() != BagTab::Gifts && !entries.empty();
    show(SelectSell, canSell && !isSelling);
    show(Sell, isSelling && byPiece);
    show(Cancel, isSelling);
    show(Rate, tab() == BagTab::Gifts && !entries.empty());
    int count = 0, gold = 0;
    for (auto& entry : entries)
        if (isSelling && isChosenToSell(entry)) count++, gold += entry.price;
    show(SellHint, isSelling && !count);
    show(Alike, count > 0);
    SellHint->text = byPiece ? "点一点，选出要卖的" : "点一件，再决定卖多少";
    SellSum->setActive(count > 0);
    SellCount->text = fillIn("已选{0}件", count);
    // worth remembers the sum last shown, so the label counts from there: with 300 shown, adding a
    // piece for 120 runs it up to 420. An unchanged sum starts no new count.
    if (gold != worth) countTo(SellGold, worth, gold, .25f).unscaled();
    worth = gold;
}

void BackpackManager::SelectToSell() {
    isSelling = true;
    refreshPackage();
}

// The entries stay the same and only their marks change, so they need not be read again.
void BackpackManager::SelectAlike() {
    chooseAlikeToSell(entries);
    Grids->refresh();
    showSelling();
}

// A piece of gear is chosen or let go by each press. Anything else opens a window, which comes
// back through SureInSelect or CancelInSelect. A price of 0 marks what cannot be sold.
void BackpackManager::pickToSell(int value) {
    const BagEntry& entry = entries[size_t(value)];
    if (sellsByPiece(tab())) return chooseToSell(entry, !isChosenToSell(entry));
    if (!entry.price) return sayTip("这是非卖品，好好收着吧！");
    ShowPanel<BackpackSelectSell>(entry.as<ItemData>(), entry.count);
}

// The text is captured by value, as the action may run after this call has returned.
static void showSale(int gold, const std::string& text) {
    GoodsGrants::SetGetWindowUI(AllItems::金币, gold, 0, [text] { sayTip(text); });
}

void BackpackManager::SellButton() {
    if (!isSelling) return;
    // Nothing is sold yet: sell is handed over to run once the question is settled.
    sellAfterAsking(mapped(filtered(entries, isChosenToSell), [](auto& entry) { return entry.quality; }),
                    {this, &BackpackManager::sell});
}
void BackpackManager::sell() {
    static const std::map<BagTab, std::string> names{
        {BagTab::Equipment, "装备"}, {BagTab::Devices, "变身器"}, {BagTab::Runes, "源晶"}};
    // at() throws for a tab that is not listed, so a further tab that sells by piece needs its
    // name here.
    const std::string& name = names.at(tab());
    // Must be asked before the sale and CancelButton, which clears the choice.
    const bool isAnyChosen = std::ranges::any_of(entries, isChosenToSell);
    const int gold = sellChosen(tab());
    CancelButton();
    if (isAnyChosen) showSale(gold, "出售" + name + "成功");
    else sayTip("未选择出售" + name + "！");
}

// Ends the selling after a sale too, as its refresh takes the sold entries off the grid.
void BackpackManager::CancelButton() {
    isSelling = false;
    chooseNoneToSell();
    SelectID = 0;
    refreshPackage();
}

void BackpackManager::SureInSelect(const Shared<ItemData>& item, int count) {
    // The gold is worked out before the sale touches the store. If the sale fails, selling ends
    // without a message.
    const int gold = ItemDataManager::Instance()->getItemPrice(item, count);
    const bool isSold = ItemDataManager::Instance()->SellItem(item, count);
    CancelButton();
    if (isSold) showSale(gold, "出售成功!");
}

// ---- A hero for a voucher -----------------------------------------------------------------------------------------

void BackpackManager::createHeroLabel() {
    // Needs a chosen item; ManagerButton has made sure of one before use() leads here.
    auto voucher = chosen()->as<ItemData>();
    SelectList = heroesFor(*voucher);
    // -1 means that no hero is chosen yet, and Sure stays off until ChooseHero sets one.
    HeroID = -1;
    HeroChosen->below("Title")->get<Label>()->text = voucher->ItemName;
    Sure->on = false;
    HeroChosen->show();
    NoHero->setActive(SelectList.empty());
    // Makes room for one or two lines, and more must be scrolled to. With 3 columns, 7 heroes need
    // 3 lines and get 2; with no hero one line still remains.
    const int lines = std::clamp((int(SelectList.size()) + Heroes->columns - 1) / Heroes->columns, 1, 2);
    HeroRoom->setGrow({HeroRoom->grow().x, float(lines) * (Heroes->rowHeight + Heroes->gap)});
    settleLayout(*HeroChosen);
    Heroes->jumpTo(0);
    Heroes->setRows(int(SelectList.size()), {this, &BackpackManager::fillHero});
}
void BackpackManager::fillHero(int index, ObjectRef cell) {
    auto& hero = SelectList[size_t(index)];
    auto tile = cell->below<Tile>(Hidden::With);
    tile->showHero(*hero);
    tile->choose(index == HeroID);
    cell->below("Name")->get<Label>()->text = hero->RoleName;
    // The handler holds the index of this filling, so it must be set again whenever the cell is
    // filled.
    cell->get<Button>()->click.only(this, [this, index] { ChooseHero(index); });
}
void BackpackManager::ChooseHero(int value) {
    HeroID = value;
    Sure->on = true;
    Heroes->refresh();
}

void BackpackManager::SureToUse() {
    const BagEntry* entry = chosen();
    auto voucher = entry ? entry->as<ItemData>() : nullptr;
    // Asked anew, since a refresh while the heroes were shown may have moved the choice to
    // something else.
    if (!voucher || HeroID < 0) return;
    MakeSureUseAdvancedManager::UsedAdvanced = voucher;
    MakeSureUseAdvancedManager::MakeSureUseAdvancedRole = SelectList.at(size_t(HeroID));
    // Must come after the hero is taken from SelectList, because it sets HeroID back to -1.
    CancelToUse();
    ShowPanel(PanelName::MakeSureUseAdvanced_Window);
}
void BackpackManager::CancelToUse() {
    HeroID = -1;
    HeroChosen->hide();
}
