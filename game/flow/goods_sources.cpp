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
        using enum AllItems;
        case int(钻石):
        case int(金币): return ui->OpenPanel(ChargePanel_Window);
        case int(初级经验芯片):
        case int(中级经验芯片):
        case int(高级经验芯片):
        case int(顶级经验芯片):
        case int(终级经验芯片):
        case int(能量核心):
        case int(火花水晶): return ui->OpenPanel(GiftCenter_Window);
        case int(荣誉币):
            hideWindows();
            if (auto hub = MainPanelManager::Instance()) return hub->InterfaceJump(WPlasmaTowerPanel);
            return ui->OpenPanel(MainPanel);
        case int(翊镝皮肤碎片): return ui->OpenPanel(UniverseChaseOrdersPanel);
        case int(羁绊之核): return TipsWindow::Instance()->CreatTips("通关精英关卡获得!");
        case int(鸾霖琥锐水晶):
        case int(澜颢水晶):
        case int(曜翎水晶):
        case int(珺琮瑄珑水晶):
        case int(珂黎岱霓水晶):
        case int(獬钺黛水晶): return ui->OpenPanel(JihanLegendFightPanel);
        // Fragments of single heroes and skins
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
