/*
 * Shows the leaderboards, two under each banner, with the player's own line, the best player on a
 * stage and a daily worship. Choosing a banner chooses its first board; a board that has already
 * been received is shown from held, another is asked for. Answer and failure both end in
 * showBoard, which draws from serverData, so that has to be set first. Worship counters are kept
 * for each board in mobaiNum and saved as one string until the daily reset. A click on a row opens
 * the card of that player.
 */
#include "game/pvp/leaderboards_panel.h"

#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/screen/scroll.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/heroes/hero_stage.h"
#include "game/items/goods_grants.h"
#include "game/items/lookups.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/ui_manager.h"
#include "game/ui/waiting_window.h"

DESCRIBE_TYPE(RankRoleInfo, fields(playerName, rankScore, vipLevel, headImage, rankBg, rankImage, rankType),
              optional(rank, Best, medal, MaxRole, MaxRoleImage, MaxRoleLevel, MaxRoleStar))
DESCRIBE_TYPE(RankPanelManager,
              fields(Banners, Kinds, contentName, Players, myInfo, theFirst, Stage, noneDataTip, Failure, mobaiMask),
              calls(BtnOfSelectBanner, BtnOfSlectRankType, BtnOfMOBAI, AskAgain))
const PanelName RankPlayerInfo::kPanel = PanelName::RankPlayerInfo_Window;
DESCRIBE_TYPE(RankPlayerInfo,
              fields(head, vipBoxImage, rankImage, userName, rankType, totalName, totalNum, vipLevel, Heroes))

static constexpr const char* SAVE_MOBAI_DATA = "mobai";
Global<std::array<int, RankPanelManager::kBoards>> RankPanelManager::mobaiNum;
static const AtReset newWorshipDay("RankPanelManager::ClearData", RankPanelManager::ClearData);

// ---- What a board says of a player --------------------------------------------------------------------------------

namespace {
struct BoardTexts {
    const char *title, *value;
};
// Indexed by the value of RANK_TYPE, so the rows must keep the order of the enum. The arena has no
// value text because its lines show the tier's name there.
const BoardTexts& textsOf(RANK_TYPE board) {
    static constexpr BoardTexts kTexts[]{
        {"", ""},           {"总钻石", "钻石数"}, {"周消耗钻石", "消耗钻石数"}, {"排位赛", ""},
        {"荣耀战", "胜场"}, {"总战力", "总战力"}, {"角色战力", "战力"}};
    return kTexts[size_t(board)];
}
Sprite headFrame(int vip) { return Lookups::headBoxSprite(VipTowerSys::GetVipInfo(vip).headBox); }
// Arena scores are kept relative to kFirstScore; the other boards show theirs as they are.
std::string shownScore(RANK_TYPE board, int score) {
    return withCommas(score + (board == RANK_TYPE::pvp_1v1 ? kFirstScore : 0));
}
// An ID that the hero table doesn't know is shown as kNobody, so an empty place in a team still
// gets a tile.
void showFighter(Tile& tile, int id, int stars) {
    constexpr int kNobody = 20000;
    tile.showGoods((*DataManager::Instance()->Roles)[id] ? id : kNobody, 1, stars);
}
}

// Serves list rows, the player's own line and the best player alike. The place and medal fields
// are optional, and a line without rank ends early.
void RankRoleInfo::show(RANK_TYPE board, const Entry& entry) {
    constexpr int kMedals = 3;
    const bool isArena = board == RANK_TYPE::pvp_1v1;
    const auto tier = ArenaTier::of(entry.tier);
    playerName->text = entry.playerName;
    headImage->sprite = Lookups::GetSprite(entry.icon);
    rankBg->sprite = headFrame(entry.vip);
    vipLevel->text = textOf(std::max(0, entry.vip));
    rankImage->object()->setActive(isArena);
    rankImage->sprite = tier.sign;
    rankType->text = isArena ? tier.name : textsOf(board).value;
    rankScore->text = shownScore(board, entry.score);
    if (!rank) return;
    // Places 1 to 3 show a medal in place of the number, with pictures counted from 0: place 2
    // takes picture 1. Place 0 means not listed and gets the text for it.
    const bool hasMedal = entry.place >= 1 && entry.place <= kMedals;
    rank->text = entry.place ? textOf(entry.place) : "未上榜";
    rank->object()->setActive(!hasMedal);
    Best->setActive(hasMedal);
    if (hasMedal) medal->sprite = Lookups::RankBox(entry.place - 1);
}
// MaxRole is an optional field but is used here unchecked, so call this just for lines that have
// it. An empty hero hides that part.
void RankRoleInfo::showHero(const std::optional<ServerRankData::Role_Info>& hero) {
    MaxRole->setActive(hero.has_value());
    if (!hero) return;
    showFighter(*MaxRoleImage, hero->roleId, hero->roleQuality);
    MaxRoleLevel->text = "等级:" + textOf(hero->roleLevel);
    AnyPanel::SetShowStar(MaxRoleStar, hero->roleQuality);
}

// ---- Choosing a board ---------------------------------------------------------------------------------------------

void RankPanelManager::_OnPanelShown() {
    auto saved = split(MPlayerPrefs::GetString(SAVE_MOBAI_DATA), "_");
    // A saved string is taken over only if it has a number for each board; otherwise the counters
    // stay as they are. Unreadable or negative numbers count as 0.
    if (saved.size() == kBoards)
        for (size_t i = 0; i < kBoards; i++) mobaiNum->at(i) = std::max(0, readInt(saved[i], 0));
    BtnOfSelectBanner(0);
}

void RankPanelManager::BtnOfSelectBanner(int id) {
    // A banner covers the board named here and the next one in the enum: fighting_power is 5, so
    // its second button means 6, the strongest hero. Reordering RANK_TYPE would break these pairs.
    static constexpr RANK_TYPE kFirst[]{RANK_TYPE::pvp_1v1, RANK_TYPE::fighting_power, RANK_TYPE::diamond_sum};
    beSelectChildBegin = kFirst[id];
    Banners.at(size_t(id))->set(true);
    for (int i = 0; i < 2; i++)
        for (auto& text : Kinds.at(size_t(i))->object()->allBelow<Label>(Hidden::With))
            text->text = textsOf(RANK_TYPE(int(beSelectChildBegin) + i)).title;
    BtnOfSlectRankType(0);
}

void RankPanelManager::BtnOfSlectRankType(int id) {
    rankType = RANK_TYPE(int(beSelectChildBegin) + id);
    logDebug("rankType:" + enumName(rankType));
    Kinds.at(size_t(id))->set(true);
    // Boards count from 1 and held from 0, hence the -1.
    if (auto& board = held.at(size_t(rankType) - 1)) return InitPanel(*board);
    AskAgain();
}
void RankPanelManager::AskAgain() {
    constexpr float kPatience = 15;
    // The waiting window gets fail as its action, along with 15 seconds of patience.
    ShowPanel<WaittingWindow>(Action<>(this, &RankPanelManager::fail), kPatience);
    SendRankInfo::GetRankData(rankType, {this, &RankPanelManager::DealServerData});
}

// An answer may come when another board is looked at: it is kept for later then.
void RankPanelManager::DealServerData(const std::string& reply) {
    logDebug(reply);
    HidePanel(PanelName::Waitting_Window);
    auto board = ServerRankData::Parse(reply);
    // Called for its effect, and before the status check, since a status other than 1 leaves
    // through fail.
    if (board) PVPDataManager::isShutOut(board->status);
    if (!board || board->status != 1) return fail();
    // Filed under the type that the answer names, not under rankType, which may have changed since
    // the request.
    held.at(size_t(board->type) - 1) = board;
    if (board->type == rankType) InitPanel(*board);
}

void RankPanelManager::fail() {
    // Everything but the type is emptied, so no row of the previous board stays under the new
    // title.
    serverData = {.type = rankType};
    showBoard();
    // Must follow showBoard, which hides Failure and shows the tip for an empty board; here it is
    // the other way round.
    noneDataTip->hide();
    Failure->show();
}

// ---- Showing it ---------------------------------------------------------------------------------------------------

void RankPanelManager::InitPanel(const ServerRankData& board) {
    serverData = board;
    showBoard();
}

void RankPanelManager::showBoard() {
    constexpr int kListed = 50;
    const auto& me = serverData.myRank;
    const auto& player = PlayerDataManager::Instance()->Player;
    // A rank of 0 or beyond 50 counts as not listed and is passed on as place 0.
    const bool isListed = me.rank >= 1 && me.rank <= kListed;
    contentName->text = textsOf(rankType).title;
    Failure->hide();
    noneDataTip->setActive(serverData.ranking_info.empty());
    // Set before the rows, because fillRow compares the time with it.
    arrival = Clock::real();
    Players->setRows(int(serverData.ranking_info.size()), {this, &RankPanelManager::fillRow});
    Players->jumpTo(0);
    // Name, picture and VIP level come from the game's own data, score and tier from the server's
    // answer.
    myInfo->show(rankType, {.place = isListed ? me.rank : 0,
                            .icon = player.icon,
                            .playerName = player.PlayerName,
                            .vip = VipTowerSys::VipLevel(),
                            .score = me.score,
                            .tier = me.level});
    myInfo->showHero({});
    showBest();
    CheckMobai();
}

// The place is given by the caller from the order of the list; the rank inside UserData isn't
// used.
static RankRoleInfo::Entry entryOf(const UserData& player, int rank) {
    return {.place = rank,
            .icon = replace(player.baseData.icon, "_1", ""),
            .playerName = player.name(),
            .vip = player.baseData.vipLevel,
            .score = player.score,
            .tier = player.level};
}

static void comeIn(ObjectRef row, int place) {
    // Rows come in one after another: the first at once, the fifth, place 4, after 0.2 seconds.
    const float delay = .05f * float(place);
    auto group = row->getOrAdd<Group>();
    group->alpha = 0;
    fadeTo(group, 1, .2f).delay(delay).unscaled();
    row->setScale({.9f, .6f, 1});
    scaleTo(row, {1, 1, 1}, .25f).delay(delay).ease(Ease::OutBack).unscaled();
}

void RankPanelManager::fillRow(int i, ObjectRef row) {
    auto info = row->get<RankRoleInfo>();
    info->show(rankType, entryOf(serverData.ranking_info.at(size_t(i)), i + 1));
    info->showHero(serverData.heroOf(size_t(i)));
    row->get<Button>()->click.only(this, [this, i] { BtnWatchUserInfo(i); });
    constexpr double kArriving = .3;
    // Rows filled within 0.3 seconds of the board's arrival are animated. Those filled later, as
    // by scrolling, are simply there.
    if (Clock::real() - arrival < kArriving) comeIn(row, i);
}

// The best one stands there with the hero that his power comes from, or who leads his team.
void RankPanelManager::showBest() {
    constexpr int kFirstHero = 5001;
    const auto& listed = serverData.ranking_info;
    int hero = kFirstHero;
    if (listed.empty()) {
        theFirst->show(rankType, {.icon = Lookups::GetItemsIcon(kFirstHero), .playerName = "虚位以待"});
    } else {
        theFirst->show(rankType, entryOf(listed[0], 1));
        // heroOf has a hero just on the board of the strongest hero, and there not for everyone;
        // otherwise the first of the arena team is taken.
        hero = serverData.heroOf(0) ? serverData.heroOf(0)->roleId : listed[0].pvpData.roleIds[0];
    }
    const auto& heroes = *DataManager::Instance()->Roles;
    auto row = heroes[hero];
    // A hero missing from the table is replaced by kFirstHero, which therefore has to be in it.
    Stage->present(row ? *row : *heroes[kFirstHero]);
}

// ---- Worship ------------------------------------------------------------------------------------------------------

void RankPanelManager::ClearData() {
    MPlayerPrefs::DeleteKey(SAVE_MOBAI_DATA);
    mobaiNum = {};
    // The reset may come when no panel exists; an existing one has its mask brought up to date.
    if (auto panel = Instance()) panel->CheckMobai();
}
void RankPanelManager::CheckMobai() {
    // The mask covers the button after today's worship or when nobody is listed. If both hold, the
    // text speaks of the worship.
    mobaiMask->setActive(worships() > 0 || serverData.ranking_info.empty());
    mobaiMask->below<Label>(Hidden::With)->text = worships() > 0 ? "今日已膜拜" : "虚位以待";
}

void RankPanelManager::BtnOfMOBAI() {
    constexpr int kGold = 20000;
    // The same conditions as for the mask, checked again so that the gold can't be given twice for
    // one board on a day.
    if (worships() > 0 || serverData.ranking_info.empty()) return;
    {
        // The group lasts until the closing brace, so the counter's saving and the gold fall
        // within it, and the display comes after.
        SettingsStore::Group together(settings());
        worships()++;
        MPlayerPrefs::SetString(SAVE_MOBAI_DATA, join(*mobaiNum, "_"));
        GoodsGrants::AddAllData(AllItems::金币, kGold, OUTPUTTYPE::游戏内活动);
    }
    CheckMobai();
    GoodsGrants::SetGetWindowUI(AllItems::金币, kGold, 1);
}

// ---- A player's card ----------------------------------------------------------------------------------------------

void RankPanelManager::BtnWatchUserInfo(int i) {
    ShowPanel<RankPlayerInfo>(serverData.ranking_info.at(size_t(i)), rankType);
}

Global<UserData> RankPlayerInfo::playerData;
Global<RANK_TYPE> RankPlayerInfo::type;
void RankPlayerInfo::OnShow(const UserData& player, RANK_TYPE board) {
    // Copies are kept, since the panel reads them later, in _OnPanelShown, and the board's list
    // may have changed by then.
    playerData = player;
    type = board;
}

void RankPlayerInfo::_OnPanelShown() {
    const UserData& player = *playerData;
    const auto tier = ArenaTier::of(player.level);
    head->sprite = Lookups::GetSprite(player.baseData.icon);
    vipBoxImage->sprite = headFrame(player.baseData.vipLevel);
    vipLevel->text = textOf(player.baseData.vipLevel);
    userName->text = player.name();
    rankImage->sprite = tier.sign;
    rankType->text = tier.name;
    totalName->text = textsOf(*type).title;
    totalNum->text = shownScore(*type, player.score);
    const PvpData& team = player.pvpData;
    for (size_t i = 0; i < Heroes.size(); i++) {
        // Each of the three team lists needs at least as many entries as there are tiles, or at()
        // throws.
        showFighter(*Heroes[i], team.roleIds.at(i), team.roleStars.at(i));
        Heroes[i]->showLevel(team.roleLvs.at(i));
        Heroes[i]->showStars(team.roleStars.at(i));
    }
}
