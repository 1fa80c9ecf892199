#include "game/core/page_jumps.h"

#include "engine/base/paths.h"
#include "engine/base/xml.h"
#include "game/core/mdebug.h"
#include "game/core/single_mono_once.h"
#include "game/sdk/qkalvora.h"

Global<PanelName> SendPageJumpManager::fromPanelName;
template class SingleMono<SendPageJumpManager>;

DESCRIBE_TYPE(SendPageJumpManager)

static std::map<PanelName, std::string> readNames(const char* list) {
    std::map<PanelName, std::string> names;
    auto file = XmlDocument::load(contentPath("texts/screens.xml"));
    for (XmlNode screen : file.root().child(list)) {
        auto id = enumValue<PanelName>(screen.attribute("id"));
        if (!id) screen.fail("there is no such screen");
        names[*id] = screen.attribute("name");
    }
    return names;
}

void SendPageJumpManager::onCreated() { panelDic = readNames("reported"); }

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

std::string screenTitle(PanelName id) {
    static const auto titles = [] {
        auto all = readNames("others");
        all.merge(readNames("reported"));
        return all;
    }();
    std::string title = titles.at(id);
    if (title.ends_with("界面") && id != PanelName::MainPanel)
        title.resize(title.size() - std::string_view("界面").size());
    return title;
}
