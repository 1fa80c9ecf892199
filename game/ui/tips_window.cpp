#include "game/ui/tips_window.h"

#include "engine/base/log.h"

void TipsWindow::CreatTips(const std::string& s) { logInfo(s); }

void TipsWindow::CreatPopWindow(const std::string& content, Action<> sure, Action<> cancel, bool) {
    logInfo(content);
    Sure = sure, Cancel = cancel;
    isHaveWindow = true;
}

void TipsWindow::CreatNameUpdatewindow(const std::string& title, const std::string& content) { logInfo(title + " " + content); }

void TipsWindow::BtnSure(bool isSure) {
    isHaveWindow = false;
    Action<> answer = isSure ? Sure.get() : Cancel.get();
    answer();
}
