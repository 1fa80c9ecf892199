#include "game/chat/chat_info_window.h"

#include "engine/base/text.h"
#include "engine/screen/widget.h"
#include "game/chat/chat_info.h"
#include "game/guild/union_manager.h"
#include "game/ui/player_face.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

Global<std::string> ChatInfoWindow::InfoUid;
DESCRIBE_TYPE(ChatInfoWindow, fields(heads, Nobody, Face, nickname, id, unionId, fight, rank, likeNum), calls(AddLike))

std::string ChatInfoWindow::getRank(int rank) {
    static constexpr std::array kNames{"青铜", "白银", "黄金", "白金", "钻石"};
    return rank >= 0 && size_t(rank) < kNames.size() ? kNames[size_t(rank)] : "未知";
}

static std::string fact(const std::string& caption, const std::string& value, const char* gap = "") {
    return "<color=#6BC0C2>" + caption + "：</color>" + gap + "<color=#C2E995>" + value + "</color>";
}

void ChatInfoWindow::_OnPanelShown() {
    show({});  // whoever was looked at before is gone
    if (InfoUid->empty()) return;
    UnionManager::GetChatInfo(InfoUid, {this, [this, asked = *InfoUid](const std::string& answer) {
                                            if (asked != *InfoUid) return;  // another one is looked at by now
                                            const ChatInfo info = ChatInfo::Parse(answer);
                                            if (info.isFine()) show(info);
                                            else sayTip(info.reason());
                                        }});
}

void ChatInfoWindow::show(const ChatInfo& info) {
    Face->show(info.icon, info.vipLevel);
    nickname->text = fact("玩家昵称", info.name);
    id->text = fact("玩家ID", info.uid);
    unionId->text = fact("所属公会", info.isFine() && info.allianceName.empty() ? "暂无" : info.allianceName);
    fight->text = fact("总战斗力", withCommas(info.fight));
    rank->text = fact("榜单段位", getRank(info.rank), " ");
    likeNum->text = textOf(info.likeNum);
    Nobody->setActive(info.isFine() && info.tids.empty());
    for (size_t i = 0; i < heads.size(); i++) {
        const bool isThere = i < std::min({info.tids.size(), info.lvs.size(), info.sts.size()});
        heads[i]->object()->setActive(isThere);
        if (!isThere) continue;
        heads[i]->showGoods(info.tids[i], 1, info.sts[i]);
        heads[i]->showLevel(info.lvs[i]);
        heads[i]->showStars(info.sts[i]);
    }
}

void ChatInfoWindow::AddLike() {
    UnionManager::AddLike(InfoUid, {this, [this](const std::string& answer) {
                                        const LikeInfo likes = LikeInfo::Parse(answer);
                                        if (likes.isFine()) likeNum->text = textOf(likes.num);
                                        else sayTip(likes.reason());
                                    }});
}
