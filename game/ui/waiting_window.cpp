/*
 * Counts unscaled time while the window is enabled; once the limit is passed, it runs the stored
 * action, or reports failure and goes back, and then hides the window.
 */
#include "game/ui/waiting_window.h"

#include "engine/screen/widget.h"
#include "game/core/panel_name.h"
#include "game/flow/screen_parts.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<Action<>> WaittingWindow::action;
Global<float> WaittingWindow::endTime = 15.f;
const PanelName WaittingWindow::kPanel = PanelName::Waitting_Window;
DESCRIBE_TYPE(WaittingWindow, fields(WaittingImage))

void WaittingWindow::OnShow(Action<> _action, float _endTime) {
    action = _action;
    endTime = _endTime;
}

void WaittingWindow::onEnabled() {
    ScreenParts::Instance()->isCanReturn = false;
    beginTiem = 0;
}

void WaittingWindow::onFrame() {
    beginTiem += Clock::unscaledDelta();
    if (beginTiem <= endTime) return;
    auto ui = UIManagerBase::Instances();
    if (Action<> giveUp = action.get()) giveUp();
    else {
        sayTip("数据获取失败！");
        ui->MyReturn();
    }
    ui->HidePanel(PanelName::Waitting_Window);
}

void WaittingWindow::onDisabled() {
    ScreenParts::Instance()->isCanReturn = true;
    // Both are static, so without this reset the next opening would inherit the action and limit
    // of this one.
    action = {};
    endTime = 15.f;
}
