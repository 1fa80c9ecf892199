#include "game/core/page_jumps.h"

#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/single_mono_once.h"
#include "game/sdk/qkalvora.h"
#include "game/ui/screens.h"

Global<PanelName> SendPageJumpManager::fromPanelName;
template class SingleMono<SendPageJumpManager>;

DESCRIBE_TYPE(SendPageJumpManager)

void SendPageJumpManager::onCreated() {
    for (PanelName id : enumValues<PanelName>())
        if (auto& row = screenRow(id); row.reported) panelDic[id] = row.name;
}

std::string SendPageJumpManager::nameOf(PanelName id) const {
    auto known = panelDic.find(id);
    return known == panelDic.end() ? enumName(id) : known->second;
}

void SendPageJumpManager::SendPageJump(PanelName To) {
    if (To == fromPanelName) return;
    MDebug::LogError(enumName(To));
    QKalvora::Instance()->logSender.SendPageLog(true, nameOf(fromPanelName), nameOf(To), "Mark");
}

void SendPageJumpManager::SendPageJump(const std::string& To) {
    if (To == enumName(fromPanelName.get())) return;
    MDebug::LogError(To);
    QKalvora::Instance()->logSender.SendPageLog(true, nameOf(fromPanelName), To, "Mark");
}

void SendPageJumpManager::SendButtonLog(const std::string& pageName, const std::string& buttonName) {
    QKalvora::Instance()->logSender.SendPageLog(false, pageName, buttonName, "Mark");
}
