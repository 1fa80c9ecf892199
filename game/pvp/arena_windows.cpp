/*
 * Fills the arena's small windows when they open. The list of the best asks the server first,
 * sorts and cuts the answer, and keeps it so that a click on a row can hand that player on to the
 * window for one player. That window reads him from the static gameData, which has to be set
 * before it is shown. The rewards window works without the server, from the award table and the
 * names of the tiers.
 */
#include "game/pvp/arena_windows.h"

#include "engine/base/text.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/pvp/arena_page.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/pvp/rival_faces.h"
#include "game/ui/player_face.h"

Global<UserData> PVPPlayerInfoManager::gameData;

const PanelName PVPPlayerInfoManager::kPanel = PanelName::PVPPlayerInfo_Window;
DESCRIBE_TYPE(PVPPlayerInfoManager, fields(HeadImage, PlayerName, UserLevel, Heroes, rankInfo))
DESCRIBE_TYPE(PVPFamousManager, fields(Famous, Nobody))
DESCRIBE_TYPE(PVPRewardManager, fields(BtnRankGrade, RankReward, rankRulerTip), calls(BtnOfSelectGrade))
DESCRIBE_TYPE(PVPRankStepTipsManager)

using enum PanelName;

// Takes the tier's sign and name from ArenaTier::of, so a level out of range still shows a tier.
// The score is held relative to kFirstScore, which is added for display only.
void showStanding(RankInfo& view, const MyInfo& standing) {
    const ArenaTier tier = ArenaTier::of(standing.level);
    view.RankSign->sprite = tier.sign;
    view.RankDescrib->text = tier.name;
    view.Score->text = textOf(standing.score + kFirstScore) + "分";
    view.WinRate->text = fillIn("{0}胜{1}败", standing.wins, standing.defeats());
    view.WinningStreak->text = textOf(standing.still_win) + "次";
}

// ---- One player ---------------------------------------------------------------------------------------------------

void PVPPlayerInfoManager::_OnPanelShown() {
    const UserData& user = *gameData;
    HeadImage->show(user.baseData);
    PlayerName->text = user.name();
    UserLevel->text = "等级:" + textOf(user.baseData.Level);
    Heroes->show(user.pvpData);
    showStanding(*rankInfo, {.wins = user.wins,
                             .total = user.total,
                             .still_win = user.still_win,
                             .score = user.score,
                             .level = user.level});
    // showStanding leaves the rank alone, so it is written here.
    rankInfo->Rank->text = textOf(user.rank) + "名";
}

// ---- The best -----------------------------------------------------------------------------------------------------

void PVPFamousManager::_OnPanelShown() {
    // Hidden until the answer is there, or the window would claim that nobody is listed while it
    // is still waiting.
    Nobody->hide();
    ShowPanel(Waitting_Window);
    SendRankInfo::GetRankData(RANK_TYPE::pvp_1v1, {this, &PVPFamousManager::DealServerRankList});
}

void PVPFamousManager::DealServerRankList(const std::string& reply) {
    constexpr size_t kListed = 10;
    MDebug::Log("下载名人堂" + reply);
    // The answer may come after the window was closed, and is dropped then.
    if (!active()) return;
    HidePanel(Waitting_Window);
    auto answer = ServerJsonArray::Parse(reply);
    // An unreadable answer becomes an empty list, which shows Nobody just as a board without
    // players does.
    userInfo = answer ? answer->list : std::vector<UserData>();
    // Sorting must come before the cut to ten, or better ranks further down would be lost. Players
    // of equal rank keep the server's order.
    std::ranges::stable_sort(userInfo, {}, &UserData::rank);
    if (userInfo.size() > kListed) userInfo.resize(kListed);
    Nobody->setActive(userInfo.empty());
    Famous->setRows(int(userInfo.size()), Action<int, ObjectRef>(this, [this](int i, ObjectRef row) {
                        row->get<PVPPlayerInfo>()->show(userInfo.at(size_t(i)));
                        // A row can be filled again for another place, so the click is set along
                        // with the content and carries the place it now stands for.
                        row->get<Button>()->click.only(this, [this, i] { BtnOfFamousPlayerBox(i); });
                    }));
}

void PVPFamousManager::BtnOfFamousPlayerBox(int i) { ShowPanel<PVPPlayerInfoManager>(userInfo.at(size_t(i))); }

// ---- Rewards ------------------------------------------------------------------------------------------------------

void PVPRewardManager::BtnOfSelectGrade(int id) {
    // The chosen tier's own object is the one that is hidden.
    for (size_t i = 0; i < BtnRankGrade.size(); i++) BtnRankGrade[i]->setActive(int(i) != id);
    // The number of labels decides how many bands are read, so PVPAward needs at least that many
    // for each tier.
    for (size_t band = 0; band < RankReward.size(); band++)
        RankReward[band]->text = textOf(PVPDataManager::PVPAward[id][band]);
    // Asking beyond either end does no harm, since ArenaTier::of clamps, and the texts below leave
    // that name out. The lowest tier can only rise, the highest only fall; for id 1 the names are
    // 黄金 above and 白银's lower neighbour 青铜.
    const std::string up = ArenaTier::of(id + 1).name, down = ArenaTier::of(id - 1).name;
    rankRulerTip->text = id == 0 ? fillIn("本周排名前 20% 升级到{0}", up)
                         : id == MyInfo::kTiers - 1
                             ? fillIn("本周排名后 20% 降级到{0}", down)
                             : fillIn("本周排名前 20% 升级到{0}，排名后 20% 降级到{1}", up, down);
}
