// The developers' page on windows of older games, which no player's button opens: what they give comes a second time.
#include "game/core/developer_page.h"

#include "engine/core/object.h"
#include "game/core/panel_name.h"
#include "game/ui/ui_manager.h"

static std::function<void(const std::string&)> window(PanelName id) {
    return [id](const std::string&) {
        Object::find("Developer")->hide();
        UIManagerBase::Instances()->OpenPanel(id);
    };
}

static const DeveloperPage oldWindowsPage(
    "Old pages",
    [](const std::string&) {
        return "Windows of older games. The sign-in and the diamonds are given beside those that players get today.";
    },
    {{"Sign-in of seven days", window(PanelName::SignInSevenDay_Window)},
     {"Diamonds for who lacks Zhenglu", window(PanelName::NoZhenglu_Window)},
     {"Upgrade of a building", window(PanelName::HomeUpGrade_Window)}});
