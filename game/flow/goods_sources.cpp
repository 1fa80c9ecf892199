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

void ItemsManager::JudgePanel(GoodsId item) {
    using enum PanelName;
    MDebug::Log("前往指定界面");
    auto ui = UIManagerBase::Instances();
    switch (item) {
        case 1:
        case 2: return ui->OpenPanel(ChargePanel_Window);
        case 4:
        case 5:
        case 6:
        case 7:
        case 8:
        case 18:
        case 19: return ui->OpenPanel(GiftCenter_Window);
        case 21:
            hideWindows();
            if (auto hub = MainPanelManager::Instance()) return hub->InterfaceJump(WPlasmaTowerPanel);
            return ui->OpenPanel(MainPanel);
        case 26: return ui->OpenPanel(UniverseChaseOrdersPanel);
        case 28: return TipsWindow::Instance()->CreatTips("通关精英关卡获得!");
        case 102:
        case 103:
        case 104:
        case 105:
        case 106:
        case 107: return ui->OpenPanel(JihanLegendFightPanel);
        case 2025: ui->HidePanel(HerosAdvance_Window); return ui->OpenPanel(GiftCenter_Window);
        case 2068:
        case 2197:
        case 2199:
        case 2201:
        case 2202:
        case 2203:
        case 2207: return ui->OpenPanel(WShopPanel);
        case 2071: return ui->OpenPanel(SevenDayPanel);
        case 2175:
        case 2193: return ui->OpenPanel(SkinShopPanel);
        default: hideWindows(); return ui->OpenPanel(WShopPanel);
    }
}
