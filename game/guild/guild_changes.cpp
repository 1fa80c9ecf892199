#include "game/guild/guild_changes.h"

#include "game/guild/union_panel.h"
#include "game/ui/tips_window.h"

bool wasDone(const UnionReply& reply, const std::string& success) {
    sayTip(reply.isFine() ? success : reply.reason());
    return reply.isFine();
}
void refreshGuild() {
    if (auto page = UnionPanelManager::Instance()) page->RefreshUnionUI();
}
