#pragma once
// Offers the skin that was tried in the last fight. The first one costs half.
#include "engine/core/shared.h"
#include "game/ui/base_panel.h"

class HeroStage;
class Label;
class PriceButton;
struct HeroData;

class TestSkinEndManager : public BasePanel<TestSkinEndManager> {
public:
    static constexpr const char* SAVE_FRIST_DISCOUNT = "di35f5ds1af5d4sa5";  // it is there once the discount was used
    static Global<Shared<HeroData>> hero;
    static void OnShow(Shared<HeroData> tried) { hero = tried; }
    static bool FristDiscount();
    void BtnOfBuy();
    DESCRIBED

private:
    void _OnPanelShown() override;
    int price() const;
    void buy();

    Ref<HeroStage> Stage;
    Ref<Label> Name;
    Ref<PriceButton> Buy;
    ObjectRef discountTip;
};
