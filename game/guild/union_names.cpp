/*
 * Takes a guild's new name through local checks, payment and review, and tells the player how each
 * step ended. Rename turns a name down at once or charges for it; the paid name becomes an open
 * request, whose stages the functions registered in guildNames handle. While one is open, Rename
 * takes no other. The guild's name isn't changed here: its page learns it from the service.
 */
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

static void tellOfName(const char* title, const std::string& text) {
    TipsWindow::Instance()->CreatNameUpdatewindow(title, text);
}

bool UnionNames::isAllowed(const std::string& name) {
    return !FilterSensitiveWords::isSensitiveWords(name) && ReNamePanelManager::withoutForbidden(name) == name;
}

void UnionNames::Rename(const std::string& name) {
    if (OpenRequests::IsOpen(REQUEST)) return sayTip("公会名正在审核中，请等待结果！");
    // A null problem lets the name through. The present name is compared first, so repeating it
    // gets that reason whatever the filters say.
    const char* problem = name == UnionPanelManager::MyUnion->name ? "与原有公会名重复!"
                          : !isAllowed(name) ? "含有敏感字符！请尝试重新提交其它公会名进行修改"
                                             : nullptr;
    if (problem) return tellOfName("修改失败", fillIn("公会名:<color=red>\"{0}\"</color>{1}", name, problem));
    // The request is opened in the callback of the payment, so this name isn't handed in before it
    // is paid for. The price is kept in the request for isOfNewGuild to look at.
    ItemsManager::Instances()->UseItem(AllItems::钻石, kRenamePrice,
                                       Action<>([name] { OpenRequests::Open(REQUEST, name, kRenamePrice); }), {},
                                       QPayReason(1), 100008, 1);
}

void UnionNames::GiveUp() {
    for (const OpenRequest& name : OpenRequests::All())
        if (name.kind == REQUEST) OpenRequests::Answer(REQUEST, name.subject, R"({"status":0})");
}

// ---- The review ---------------------------------------------------------------------------------------------------

namespace {
// Rename opens its requests with 1000 paid, so 0 marks the free first name of a new guild.
bool isOfNewGuild(const OpenRequest& name) { return !name.paid; }
std::string temporaryName() { return settings().text(UnionNames::UNIONNAME); }

void handInGuildName(const OpenRequest& name) {
    SensitivityAPI::handInAllianceName(name.subject, textOf(UnionManager::MyUnionID()), OpenRequests::answerTo(name));
}

void guildNameTaken(const OpenRequest& name) {
    MPlayerPrefs::SetInt("UnionSensitivityCheckData", 1);
    if (isOfNewGuild(name))
        tellOfName("创建成功",
                   fillIn("您的公会名:<color=red>\"{0}\"</color>已提交审核,系统将在审核成功后替换现有的临时公会名:"
                          "<color=cyan>\"{1}\"</color>.审核工作将于一个工作日内完成，请耐心等待审核结果",
                          name.subject, temporaryName()));
    else
        tellOfName("提交完成", fillIn("您的公会名:<color=cyan>\"{0}\"</color>已提交审核,预计将于一个工作日内审核完成,"
                                      "系统将于审核通过后自动替换,请耐心等待",
                                      name.subject));
    // The page is looked up when the state has come, not before, since there may be none by then.
    SensitivityCheckDataManager::Instance()->GetSensitivityCheckState(Action<>([] {
        if (auto page = UnionPanelManager::Instance()) page->RefreshRename();
    }));
}

void guildNameRefused(const OpenRequest& name) {
    // Guild id 0 means that he is in none. A free name then lapses without a word, while a paid
    // one still gets its message.
    const bool hasLeft = !UnionManager::MyUnionID();
    if (hasLeft && isOfNewGuild(name)) return;
    if (hasLeft) return tellOfName("修改失败", fillIn(UnionNames::NOT_PRESIDENT, name.subject));
    if (isOfNewGuild(name))
        tellOfName("创建成功",
                   fillIn("您的公会名:<color=red>\"{0}\"</color>含有敏感字符！系统将使用临时公会名:<color=cyan>\"{1}\""
                          "</color>.您可以在公会名修改界面重新提交修改",
                          name.subject, temporaryName()));
    else
        tellOfName("修改失败",
                   fillIn("您的公会名:<color=red>\"{0}\"</color>{1}", name.subject, ReNamePanelManager::FORBIDDEN));
}

// The kind must be the same text that Rename opens requests with and awaitedNames filters by.
const RequestKind guildNames(UnionNames::REQUEST, {.ask = handInGuildName,
                                                   .accepted = guildNameTaken,
                                                   .refused = guildNameRefused,
                                                   .acknowledge = SensitivityCheckDataManager::Acknowledge});
}
