// Where the player finds more of what he lacks.
#include "game/core/mdebug.h"
#include "game/flow/main_panel.h"
#include "game/items/items_manager.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

static void hideWindows() {
    auto ui = UIManagerBase::Instances();
    for (auto& [id, panel] : OrderedMap(ui->Panel))  // hiding one may open another
        if (ui->PanelOpen(id)) ui->HidePanel(id);
}

static constexpr int kFragmentOfZhenglu = 2025;
struct GoodsSource {
    GoodsId goods;
    PanelName screen;
};
static constexpr GoodsSource kGoodsSources[]{
    {AllItems::钻石, PanelName::ChargePanel_Window},
    {AllItems::金币, PanelName::ChargePanel_Window},
    {AllItems::初级经验芯片, PanelName::GiftCenter_Window},
    {AllItems::中级经验芯片, PanelName::GiftCenter_Window},
    {AllItems::高级经验芯片, PanelName::GiftCenter_Window},
    {AllItems::顶级经验芯片, PanelName::GiftCenter_Window},
    {AllItems::终级经验芯片, PanelName::GiftCenter_Window},
    {AllItems::能量核心, PanelName::GiftCenter_Window},
    {AllItems::火花水晶, PanelName::GiftCenter_Window},
    {AllItems::翊镝皮肤碎片, PanelName::UniverseChaseOrdersPanel},
    {AllItems::鸾霖琥锐水晶, PanelName::JihanLegendFightPanel},
    {AllItems::澜颢水晶, PanelName::JihanLegendFightPanel},
    {AllItems::曜翎水晶, PanelName::JihanLegendFightPanel},
    {AllItems::珺琮瑄珑水晶, PanelName::JihanLegendFightPanel},
    {AllItems::珂黎岱霓水晶, PanelName::JihanLegendFightPanel},
    {AllItems::獬钺黛水晶, PanelName::JihanLegendFightPanel},
    // Fragments of single heroes and skins
    {kFragmentOfZhenglu, PanelName::GiftCenter_Window},
    {2068, PanelName::WShopPanel},
    {2197, PanelName::WShopPanel},
    {2199, PanelName::WShopPanel},
    {2201, PanelName::WShopPanel},
    {2202, PanelName::WShopPanel},
    {2203, PanelName::WShopPanel},
    {2207, PanelName::WShopPanel},
    {2071, PanelName::SevenDayPanel},
    {2175, PanelName::SkinShopPanel},
    {2193, PanelName::SkinShopPanel},
};

void ItemsManager::JudgePanel(GoodsId item) {
    using enum PanelName;
    MDebug::Log("前往指定界面");
    auto ui = UIManagerBase::Instances();
    if (item == int(AllItems::羁绊之核)) return TipsWindow::Instance()->CreatTips("通关精英关卡获得!");
    if (item == kFragmentOfZhenglu) ui->HidePanel(HerosAdvance_Window);  // which asks for it
    for (auto& [goods, screen] : kGoodsSources)
        if (goods == item) return ui->OpenPanel(screen);
    hideWindows();
    if (item != int(AllItems::荣誉币)) return ui->OpenPanel(WShopPanel);
    if (auto hub = MainPanelManager::Instance()) return hub->InterfaceJump(WPlasmaTowerPanel);
    ui->OpenPanel(MainPanel);
}
