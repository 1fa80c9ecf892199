#include "game/guild/guild_changes.h"

#include "game/guild/union_panel.h"
#include "game/ui/tips_window.h"

bool wasDone(const UnionReply& reply, const std::string& success) {
    const std::string reason = reply.msg.empty() ? "公会那边没有回音，请稍后再试" : reply.msg;
    sayTip(reply.isFine() ? success : reason);
    return reply.isFine();
}
void refreshGuild() {
    if (auto page = UnionPanelManager::Instance()) page->RefreshUnionUI();
}
