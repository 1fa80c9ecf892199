/*
 * Fills the pages of the skin shop and passes their clicks on to the code that sells, draws or
 * grants. A page's refresh reads the current state again and sets its labels and buttons from it,
 * so an action changes the state first and refreshes afterwards. The GoodsGiver objects near the
 * top tell for which goods a tab of this shop is a source. Rows are addressed by their index in
 * the list that the page last fetched, so list and cells must change together.
 */
#include "game/cards_skins/skin_shop_pages.h"

#include "engine/base/text.h"
#include "engine/screen/scroll.h"
#include "game/cards_skins/skin_deals.h"
#include "game/cards_skins/skin_draw.h"
#include "game/cards_skins/skin_month_card.h"
#include "game/cards_skins/skin_offers.h"
#include "game/cards_skins/skin_shop.h"
#include "game/core/page_jumps.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/flow/goods_givers.h"
#include "game/flow/levels.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skin_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/shop_events/buy_windows.h"
#include "game/shop_events/once_packs.h"
#include "game/shop_events/shop_data_manager.h"
#include "game/ui/price_button.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tile_list.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<int> SkinShopPucharseSkin::previewed;
DESCRIBE_TYPE(SkinShopPucharseSkin,
              fields(SelectMenus, Skins, Stage, SkinName, SkinDescripts, Bonus, PurchaseBtn, Rarity, PlayBtn, Wear,
                     OwnedGo, Preview, Nobody),
              calls(OnClickPurchaseSkin, OnClickShowSkill, OnClickWear))
DESCRIBE_TYPE(SkinShopPurchaseDebris,
              fields(Offers, Stage, legendCountDown, DiscountText, ShowDiscountText, RoleName, DebrisCount, ResetsLeft,
                     purchaseGo, ResetPrice, DiscountGo, SellSkinDebrisGo, DrawnDiscount, alreadyPurchaseGo),
              calls(OnClickExtractDiscount, OnClickResetDebrisDiscount, OnClickConfirm, OnClickPurchaseLegendDebris))
DESCRIBE_TYPE(SkinShopCall, fields(Stage))
DESCRIBE_TYPE(SkinShopMonthCard,
              fields(Pool, Stage, skinInfo, SkinName, remainTime, buyButton, getButton, yetGet, Running, TooLow),
              calls(BtnOfStart, BtnOfOpenSelect))
DESCRIBE_TYPE(SkinShopMonthCardSelect, fields(Choices, Picked), calls(BtnOfSure, BtnOfCancle))

// ---- What it gives ------------------------------------------------------------------------------------------------

static bool isOfferedToday(GoodsId fragment) {
    // Sold-out offers do not count. The question itself may draw today's list, if nobody has asked
    // for it before.
    return std::ranges::any_of(SkinOffers::GetDailyGoodsData(),
                               [&](auto& offer) { return offer.GoodsID == fragment && !SkinOffers::MaxBuyNum(offer); });
}
static const GoodsGiver fragmentsOfToday(GiverTurn::Shelves,
                                         {.page = tabOf<SkinShopManager>(SkinShopManager::Fragments),
                                          .gives = isOfferedToday});
static bool isDrawn(GoodsId goods) { return SkinDraw::draw.gives(goods); }
static const GoodsGiver tailorsDraw(GiverTurn::Draws,
                                    {.page = tabOf<SkinShopManager>(SkinShopManager::Draw), .gives = isDrawn});

// Turns the points of honour that are still missing into a text for the player; missing() is 0
// while a card runs.
static std::string untilSkinCard(GoodsId) { return PackTurns::after(SkinMonthCard::missing(), "就能开通送它的月卡"); }
static const GoodsGiver skinCard(GiverTurn::OwnPages, {.page = tabOf<SkinShopManager>(SkinShopManager::MonthCard),
                                                       .gives = only({2175, 2193}),
                                                       .later = untilSkinCard});

// Can come back empty, for instance for the id 0 that getSkinID gives when a fragment has no skin;
// draw and nameOf test for that.
static Shared<HeroData> skinRow(int id) { return RoleDataManager::FindRoleNotClone(id); }
static bool ownsSkin(int id) { return RoleDataManager::Instance()->FindSkin(id)->isOwn; }

// ---- Whole skins --------------------------------------------------------------------------------------------------

void SkinShopPucharseSkin::onCreated() { whenChosen(SelectMenus, {this, &SkinShopPucharseSkin::OnClickSelectMenu}); }

void SkinShopPucharseSkin::OnClickSelectMenu(int menu) {
    SelectMenuIndex = menu;
    // With 0 no row matches, so refresh picks the first skin of the new list.
    previewed = 0;
    Skins->jumpTo(0);
    refresh();
}

// Builds the list anew, since a purchase or a new hero can change what belongs in it. The order
// matters: the preview is settled before the cells are drawn, because draw marks the cell whose
// skin is previewed.
void SkinShopPucharseSkin::refresh() {
    list = ShopDataManager::getShopList(ShopData::Skins);
    if (SelectMenuIndex == OfMyHeroes)
        std::erase_if(list, [](auto& row) { return !RoleDataManager::Instance()->IsOwnRole(row->GoodsID); });
    // Keeps the preview while its skin is still listed, otherwise takes the first one. 0 means an
    // empty list: Nobody is shown in place of Preview, and UpdatePreviewSkin, which needs a row,
    // is not called.
    if (!rowOf(list, *previewed, &ShopData::GoodsID)) previewed = list.empty() ? 0 : list.front()->GoodsID;
    Nobody->setActive(list.empty());
    Preview->setActive(!list.empty());
    // The rows are set up again only when their number changes; otherwise the existing ones are
    // just redrawn.
    if (Skins->rows() != int(list.size())) Skins->setRows(int(list.size()), {this, &SkinShopPucharseSkin::draw});
    else Skins->refresh();
    if (*previewed) UpdatePreviewSkin();
}

void SkinShopPucharseSkin::draw(int index, ObjectRef cell) {
    auto& row = *list.at(size_t(index));
    auto skin = skinRow(row.GoodsID);
    auto tile = cell->child("Face")->get<Tile>();
    tile->showGoods(skin->RoleID);
    tile->choose(skin->RoleID == previewed);
    cell->child("Whose")->get<Label>()->text = skin->RoleName;
    // In a skin's row BackIcon holds the name of the skin and RoleName that of its hero, here and
    // on the other pages.
    cell->child("Name")->get<Label>()->text = skin->BackIcon;
    cell->child("Price")->below<Label>(Hidden::With)->text = withCommas(row.Price);
    cell->child("Price")->setActive(!ownsSkin(skin->RoleID));
    cell->child("Owned")->setActive(ownsSkin(skin->RoleID));
    // The cell may have shown another row before, so its click is tied to the index of this
    // drawing.
    cell->get<Button>()->click.only(this, [this, index] { OnClickSkinItem(index); });
}

void SkinShopPucharseSkin::OnClickSkinItem(int index) {
    previewed = list.at(size_t(index))->GoodsID;
    refresh();
}

// Needs previewed to be in list, as refresh has made sure, because the price is read from that
// row.
void SkinShopPucharseSkin::UpdatePreviewSkin() {
    auto skin = skinRow(previewed);
    const bool isOwn = ownsSkin(previewed);
    Stage->present(*skin);
    SkinName->text = skin->BackIcon;
    SkinDescripts->text = skin->RoleName;
    showSkinRarity(Rarity, skin->RoleID);
    // The bonus is a fraction: .15 is shown as 15%.
    Bonus->text = fillIn("穿上后属性 +{0}%", SkinDataManager::getSkinFulllAttributeBonus(skin->RoleID) * 100);
    PurchaseBtn->ask(AllItems::钻石, rowOf(list, *previewed, &ShopData::GoodsID)->Price);
    PurchaseBtn->object()->setActive(!isOwn);
    PlayBtn->setActive(!isOwn);
    auto hero = RoleDataManager::Instance()->FindRoleInRolelist(previewed);
    // The entry in the role list carries the id of the skin that the hero has on, so equal ids
    // mean that this one is worn.
    const bool isWorn = hero->RoleID == previewed;
    Wear->setActive(isOwn && hero->isOwn && !isWorn);
    // Reads Wear, so it must follow the line that sets it. An owned skin shows either the button
    // or this label: "已换上" if it is worn, "已拥有" if the hero himself is not owned yet.
    OwnedGo->setActive(isOwn && !Wear->shown());
    OwnedGo->below<Label>(Hidden::With)->text = isWorn ? "已换上" : "已拥有";
}

void SkinShopPucharseSkin::OnClickPurchaseSkin() {
    auto hero = RoleDataManager::Instance()->FindRoleInRolelist(previewed);
    const SkinDeals::Price price{AllItems::钻石, rowOf(list, *previewed, &ShopData::GoodsID)->Price};
    // The purchase goes on in a callback, after the question. Hero, price and skin are captured by
    // value, so a preview that changes meanwhile does not change what is bought. If buy fails, the
    // page stays as it is.
    SkinDeals::askFirst(*hero, price, {this, [this, hero, price, skin = *previewed] {
                                           if (!SkinDeals::buy(hero, HeroExceptions::FindSkinPos(*hero, skin), price))
                                               return;
                                           refresh();
                                           Stage->react("Show");
                                       }});
}

void SkinShopPucharseSkin::OnClickWear() {
    // FindSkinPos turns the skin's id into its position with this hero, which is what wear
    // expects.
    auto hero = RoleDataManager::Instance()->FindRoleInRolelist(previewed);
    SkinDeals::wear(hero, HeroExceptions::FindSkinPos(*hero, previewed));
    refresh();
    Stage->react("Show");
}

void SkinShopPucharseSkin::OnClickShowSkill() {
    SendPageJumpManager::Instance()->SendPageJump("试玩场景");
    Levels::Instance()->EnterSkillShow(*skinRow(previewed), PanelName::SkinShopPanel);
}

// ---- Fragments ----------------------------------------------------------------------------------------------------

void SkinShopPurchaseDebris::refresh() {
    // The cells read this list, so it is fetched before they are drawn. Their number changes
    // seldom, but the counts left change with a purchase.
    LimitSellShopData = SkinOffers::GetDailyGoodsData();
    if (Offers->rows() != int(LimitSellShopData.size()))
        Offers->setRows(int(LimitSellShopData.size()), {this, &SkinShopPurchaseDebris::draw});
    else Offers->refresh();
    legendCountDown->text = TimeDataManager::CountDownOfDay();
    UpdateLegendSkinDebrisUI();
}

void SkinShopPurchaseDebris::draw(int index, ObjectRef cell) {
    auto& offer = LimitSellShopData.at(size_t(index));
    const bool isSoldOut = offer.BuyMaxDaily < 1;
    cell->below("Face")->get<Tile>()->showGoods(offer.GoodsID, offer.Num);
    // A fragment that no hero's SkinDebris names gives no skin; the cell then keeps both names
    // blank but can still be bought.
    auto skin = skinRow(SkinOffers::getSkinID(offer.GoodsID));
    cell->below("Whose")->get<Label>()->text = skin ? skin->RoleName : "";
    cell->below("Name")->get<Label>()->text = skin ? skin->BackIcon : "";
    cell->below("Price")->below<Label>(Hidden::With)->text = withCommas(offer.Price);
    cell->below("Price")->setActive(!isSoldOut);
    cell->below("AlreadyPurchase")->setActive(isSoldOut);
    cell->below("Left")->get<Label>()->text = fillIn("剩{0}次", offer.BuyMaxDaily);
    cell->get<Button>()->click.only(this, [this, index] { OnClickSkinItem(index); });
}

// The discount reaches the window through a static field, so it is set before each opening. The 1
// passed for an ordinary offer also wipes out a .7 left from the legendary one.
static void askToBuy(const ShopData& offer, float discount) {
    PurchaseConfirmManager::Discount = discount;
    UIManagerBase::Instances()->OpenPanel<PurchaseConfirmManager>(Shared(offer), nullptr);
}

void SkinShopPurchaseDebris::OnClickSkinItem(int index) {
    auto& offer = LimitSellShopData.at(size_t(index));
    // Asks the saved count again, because the page's list may date from before the last purchase.
    if (SkinOffers::MaxBuyNum(offer)) sayTip("超过限购次数");
    else askToBuy(offer, 1);
}

// Shows one of two states: DiscountGo while today's draw waits, SellSkinDebrisGo once it is made.
// Leaving early in the first is necessary, because CurrentLegendDebris may be empty then; past
// that point it has a row.
void SkinShopPurchaseDebris::UpdateLegendSkinDebrisUI() {
    const bool isWaiting = SkinOffers::isCanRefresh();
    DiscountGo->setActive(isWaiting);
    SellSkinDebrisGo->setActive(!isWaiting);
    if (isWaiting) {
        DrawnDiscount->hide();
        return;
    }
    auto offer = SkinOffers::CurrentLegendDebris();
    auto skin = skinRow(SkinOffers::getSkinID(offer->GoodsID));
    const bool isBought = SkinOffers::isLegendBought();
    // Discounts are written in tenths of the price that remain: .7 becomes "7折".
    ShowDiscountText->text = textOf(SkinOffers::DebrisDiscount() * 10) + "折";
    Stage->present(*skin);
    RoleName->text = fillIn("{0}·{1}", skin->RoleName, skin->BackIcon);
    DebrisCount->text = fillIn("数量:{0}", offer->Num);
    // Asks the reduced price and hands over the full one along with it.
    purchaseGo->ask(AllItems::钻石, SkinOffers::legendPrice(), offer->Price);
    purchaseGo->object()->setActive(!isBought);
    alreadyPurchaseGo->setActive(isBought);
    ResetPrice->ask(AllItems::钻石, SkinOffers::resetPrice());
    ResetsLeft->text = fillIn("今天还能再剪{0}次", SkinOffers::resetsLeft());
}

void SkinShopPurchaseDebris::OnClickExtractDiscount() {
    SkinOffers::ExtractDiscount();
    showDiscount();
}
void SkinShopPurchaseDebris::OnClickResetDebrisDiscount() {
    // Checked here as well as in ResetDebrisDiscount, so that a used-up limit gets a message of
    // its own; when the reset fails for another reason, nothing is said here.
    if (!SkinOffers::resetsLeft()) return sayTip("每日重置次数已达上限!");
    if (!SkinOffers::ResetDebrisDiscount()) return;
    sayTip("重置成功!");
    showDiscount();
}
void SkinShopPurchaseDebris::showDiscount() {
    // Comes before show(), since refresh hides DrawnDiscount whenever a draw is waiting.
    refresh();
    DiscountText->text = textOf(SkinOffers::DebrisDiscount() * 10);
    DrawnDiscount->show();
}
void SkinShopPurchaseDebris::OnClickConfirm() { DrawnDiscount->hide(); }

void SkinShopPurchaseDebris::OnClickPurchaseLegendDebris() {
    // Needs a drawn offer, as the pointer is followed without a test.
    askToBuy(*SkinOffers::CurrentLegendDebris(), SkinOffers::DebrisDiscount());
}

// ---- The tailor's draw --------------------------------------------------------------------------------------------

void SkinShopCall::onEnabled() {
    constexpr int kTailor = 5023;
    StoneDrawPage::onEnabled();
    Stage->present(*skinRow(kTailor));
}
const StoneDraw& SkinShopCall::draw() const { return SkinDraw::draw; }
std::vector<int> SkinShopCall::showPool() const { return SkinDraw::showPool(); }
// Goes from the fragment to its skin and gives that skin's name, or an empty text if there is
// none.
std::string SkinShopCall::nameOf(int fragment) const {
    auto skin = skinRow(SkinOffers::getSkinID(fragment));
    return skin ? skin->BackIcon : "";
}

// ---- The month card -----------------------------------------------------------------------------------------------

void SkinShopMonthCard::onCreated() {
    // The page displays just the rows of this quality; the window for the daily pick offers all
    // that rows() returns.
    constexpr int kLegend = 4;
    showPool = SkinMonthCard::rows();
    std::erase_if(showPool, [](const Shared<MonthCardData>& row) { return row->Quality != kLegend; });
}

// Needs at least one row in showPool, as at() throws otherwise. The pool is made once in
// onCreated, so selected stays valid from one refresh to the next.
void SkinShopMonthCard::refresh() {
    auto skin = skinRow(showPool.at(size_t(selected))->HeroId);
    Stage->present(*skin);
    SkinName->text = skin->BackIcon;
    skinInfo->text = skin->RoleName;
    Pool->show(int(showPool.size()), {this, &SkinShopMonthCard::draw}, {this, &SkinShopMonthCard::SelectItem});

    // Asked once, so that the button, the Running sign and the countdown agree.
    const auto left = SkinMonthCard::timeLeft();
    PackTurns::show(buyButton, TooLow, bool(left), SkinMonthCard::kTurn);
    Running->setActive(bool(left));
    getButton->setActive(SkinMonthCard::canPick());
    // The counterpart of getButton: while a card runs one of the two is shown, and without a card
    // neither.
    yetGet->setActive(left && SkinMonthCard::isPickTaken());
    if (left) remainTime->text = fillIn("{0}天{1}时{2}分", left->days(), left->hours(), left->minutes());
}
void SkinShopMonthCard::draw(int index, Ref<Tile> tile) {
    tile->showGoods(showPool[size_t(index)]->ItemID);
    tile->choose(index == selected);
}
void SkinShopMonthCard::SelectItem(int index) {
    selected = index;
    refresh();
}

// canBegin is asked again at the click, as the button may have been drawn earlier. Without server
// time the card does not begin, for its days are counted by the calendar. The page is refreshed
// before the window with the goods opens over it.
void SkinShopMonthCard::BtnOfStart() {
    if (!SkinMonthCard::canBegin()) return;
    if (!TimeDataManager::isServerTime) return sayTip("正在获取服务器时间,请稍等!");
    const auto given = GoodsGrants::AddAllData(AllItems::皮肤月卡, 1);
    refresh();
    GoodsGrants::SetGetWindowUI(given);
}
void SkinShopMonthCard::BtnOfOpenSelect() {
    UIManagerBase::Instances()->OpenPanel(PanelName::SkinShopMonthCardSelect_Window);
}

// Fetches the rows at each opening and starts with the first, so an earlier choice is not kept.
// There must be at least one row.
void SkinShopMonthCardSelect::_OnPanelShown() {
    list = SkinMonthCard::rows();
    SelectItem(0);
}
void SkinShopMonthCardSelect::SelectItem(int index) {
    select = index;
    Picked->text = fillIn("{0} × {1}", skinRow(list.at(size_t(select))->HeroId)->BackIcon, SkinMonthCard::kPicked);
    // Shown again after each choice, because the mark on the chosen tile is set while it is drawn.
    Choices->show(int(list.size()), {this, &SkinShopMonthCardSelect::draw},
                  {this, &SkinShopMonthCardSelect::SelectItem});
}
void SkinShopMonthCardSelect::draw(int index, Ref<Tile> tile) {
    tile->showGoods(list[size_t(index)]->ItemID, SkinMonthCard::kPicked);
    tile->choose(index == select);
}
// Pick may give nothing; the window then closes without a reward window. The live pages are
// refreshed right after the pick, so that the month card page can trade its button for the sign
// that today's pick is taken.
void SkinShopMonthCardSelect::BtnOfSure() {
    const auto given = SkinMonthCard::Pick(*list.at(size_t(select)));
    LivePage::refreshAll();
    HidePanelSelf();
    if (given) GoodsGrants::SetGetWindowUI(given->Type, given->Num, given->Quality);
}
