#include "game/guild/union_names.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/chat/filter_sensitive_words.h"
#include "game/core/player_prefs.h"
#include "game/flow/rename.h"
#include "game/guild/union_manager.h"
#include "game/guild/union_panel.h"
#include "game/items/items_manager.h"
#include "game/sdk/sensitivity_check_data_manager.h"
#include "game/ui/tips_window.h"

static constexpr const char* kForbidden = ReNamePanelManager::FORBIDDEN;

static void tellOfName(const char* title, const std::string& text) {
    TipsWindow::Instance()->CreatNameUpdatewindow(title, text);
}

bool UnionNames::isAllowed(const std::string& name) {
    return !FilterSensitiveWords::isSensitiveWords(name) && ReNamePanelManager::withoutForbidden(name) == name;
}

void UnionNames::Rename(const std::string& name) {
    if (OpenRequests::IsOpen(REQUEST)) return sayTip("公会名正在审核中，请等待结果！");
    const char* problem = name == UnionPanelManager::MyUnion->name ? "就是现在的公会名"
                          : !isAllowed(name)                       ? kForbidden
                                                                   : nullptr;
    if (problem) return tellOfName("修改失败", fillIn("「{0}」{1}", name, problem));
    ItemsManager::Instances()->UseItem(AllItems::钻石, kRenamePrice,
                                       Action<>([name] { OpenRequests::Open(REQUEST, name, kRenamePrice); }), {},
                                       QPayReason(1), 100008, 1);
}

// ---- The review ---------------------------------------------------------------------------------------------------

namespace {
bool isOfNewGuild(const OpenRequest& name) { return !name.paid; }
std::string temporaryName() { return settings().text(UnionNames::UNIONNAME); }

void handInGuildName(const OpenRequest& name) {
    SensitivityAPI::handInAllianceName(name.subject, textOf(UnionManager::MyUnionID()), OpenRequests::answerTo(name));
}

void guildNameTaken(const OpenRequest& name) {
    MPlayerPrefs::SetInt("UnionSensitivityCheckData", 1);
    if (isOfNewGuild(name))
        tellOfName("创建成功",
                   fillIn("公会名「{0}」已提交审核，通过之前公会先叫「{1}」", name.subject, temporaryName()));
    else tellOfName("提交完成", fillIn("新公会名「{0}」已提交审核，通过后会自动换上", name.subject));
    SensitivityCheckDataManager::Instance()->GetSensitivityCheckState(Action<>([] {
        if (auto page = UnionPanelManager::Instance()) page->RefreshRename();
    }));
}

void guildNameRefused(const OpenRequest& name) {
    if (isOfNewGuild(name))
        tellOfName("创建成功", fillIn("「{0}」{1}。\n公会先叫「{2}」", name.subject, kForbidden, temporaryName()));
    else tellOfName("修改失败", fillIn("「{0}」{1}", name.subject, kForbidden));
}

const RequestKind guildNames(UnionNames::REQUEST, {.ask = handInGuildName,
                                                   .accepted = guildNameTaken,
                                                   .refused = guildNameRefused,
                                                   .acknowledge = SensitivityCheckDataManager::Acknowledge});
}
