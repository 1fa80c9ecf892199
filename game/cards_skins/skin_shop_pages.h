/*
 * Declares the pages behind the tabs of the skin shop and the window where the month card's daily
 * pick is made. The pages keep the rows they show and references to their controls, while prices,
 * counts and ownership stay with the code that owns them and are read again in refresh. DESCRIBED
 * goes with the DESCRIBE_TYPE lists in the .cpp, which name the fields and the click methods.
 */
#pragma once
// The pages of the skin shop.
#include "engine/screen/controls.h"
#include "game/core/table_reader.h"
#include "game/shop_events/stone_draw_page.h"
#include "game/ui/base_panel.h"
#include "game/ui/live_page.h"

class HeroStage;
class PriceButton;
class RecyclingList;
class Tile;
class TileList;
struct HeroData;
struct MonthCardData;
struct ShopData;

// Whole skins: one is looked at, tried in the practice ground, and bought.
class SkinShopPucharseSkin : public LivePage {
public:
    void onCreated() override;
    void OnClickSelectMenu(int menu);
    void OnClickSkinItem(int index);
    void OnClickPurchaseSkin();
    void OnClickShowSkill();
    void OnClickWear();
    DESCRIBED

private:
    // OnClickSelectMenu stores the chosen number as it comes, so this order must be that of the
    // toggles in SelectMenus.
    enum Menu { All, OfMyHeroes };
    void refresh() override;
    void UpdatePreviewSkin();
    void draw(int index, ObjectRef cell);
    static Global<int> previewed;  // a skin: it is still there after it was tried

    Rows<ShopData> list;  // as the chosen menu has them
    int SelectMenuIndex = All;
    std::vector<Ref<Toggle>> SelectMenus;
    Ref<RecyclingList> Skins;
    Ref<HeroStage> Stage;
    Ref<Label> SkinName, SkinDescripts, Bonus;
    Ref<PriceButton> PurchaseBtn;
    ObjectRef Rarity, PlayBtn, Wear, OwnedGo, Preview, Nobody;
};

// Fragments of the day, and the legendary offer with its discount
class SkinShopPurchaseDebris : public LivePage {
public:
    void OnClickSkinItem(int index);
    void OnClickExtractDiscount();
    void OnClickResetDebrisDiscount();
    void OnClickConfirm();
    void OnClickPurchaseLegendDebris();
    DESCRIBED

private:
    void refresh() override;
    void draw(int index, ObjectRef cell);
    void UpdateLegendSkinDebrisUI();
    void showDiscount();

    // Today's offers as of the last refresh. Cells and clicks use indexes into it, and its counts
    // can lag behind the saved ones.
    std::vector<ShopData> LimitSellShopData;
    Ref<RecyclingList> Offers;
    Ref<HeroStage> Stage;
    Ref<Label> legendCountDown, DiscountText, ShowDiscountText, RoleName, DebrisCount, ResetsLeft;
    // purchaseGo asks the discounted price of the offer, ResetPrice that of the next draw.
    Ref<PriceButton> purchaseGo, ResetPrice;
    ObjectRef DiscountGo, SellSkinDebrisGo, DrawnDiscount, alreadyPurchaseGo;
};

// The tailor's draw
class SkinShopCall : public StoneDrawPage {
public:
    void onEnabled() override;
    DESCRIBED

private:
    // These three supply what differs from other draws: the draw itself, the goods on show and
    // their names.
    const StoneDraw& draw() const override;
    std::vector<int> showPool() const override;
    std::string nameOf(int fragment) const override;
    Ref<HeroStage> Stage;
};

// The month card: shows the legendary skins of its pool, how long the card still runs, and the
// button that fits its state.
class SkinShopMonthCard : public LivePage {
public:
    void onCreated() override;
    void BtnOfStart();
    void BtnOfOpenSelect();
    DESCRIBED

private:
    void refresh() override;
    void draw(int index, Ref<Tile> tile);
    void SelectItem(int index);

    Rows<MonthCardData> showPool;  // the legendary ones
    // An index into showPool, only for the preview; it has no part in the daily pick.
    int selected = 0;
    Ref<TileList> Pool;
    Ref<HeroStage> Stage;
    Ref<Label> skinInfo, SkinName, remainTime;
    ObjectRef buyButton, getButton, yetGet, Running, TooLow;
};

// The window for the daily pick. Nothing is taken until BtnOfSure; BtnOfCancle just closes it.
class SkinShopMonthCardSelect : public BasePanel<SkinShopMonthCardSelect> {
public:
    void BtnOfSure();
    void BtnOfCancle() { HidePanelSelf(); }
    DESCRIBED

private:
    void _OnPanelShown() override;
    void SelectItem(int index);
    void draw(int index, Ref<Tile> tile);
    Rows<MonthCardData> list;
    // An index into list, set back to 0 at each opening.
    int select = 0;
    Ref<TileList> Choices;
    Ref<Label> Picked;
};
