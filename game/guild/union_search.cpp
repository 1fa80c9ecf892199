/*
 * Lets a player look through guilds, search for one and apply to join. A fetched list is kept in
 * AllUnion, and random pages are taken out of it into listed, which is what the rows show. A
 * search fills listed instead, from one or two requests whose answers are added as they come. The
 * text in searched decides which late answers may still change the rows: a fetched list needs it
 * empty, a found guild needs its own search there.
 */
#include "game/guild/union_search.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/screen/scroll.h"
#include "game/core/panel_name.h"
#include "game/guild/union_manager.h"
#include "game/guild/union_panel.h"
#include "game/heroes/fight_team.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/m_button.h"
#include "game/ui/text_format.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(UnionItemInfo, fields(Name, id, level, num, rolename, power, icon, Join))
DESCRIBE_TYPE(SearchGameUnionPanel, fields(InputFieldIDName, hideFullUnion, Unions, NothingFound),
              calls(BtnOfChangeTwentyUnion, BtnOfSearchUnion, BtnOfGoBackMainPanel))

void UnionItemInfo::show(const UnionInof& guild) {
    Name->text = guild.name;
    id->text = textOf(guild.id);
    level->text = "等级" + textOf(guild.level);
    num->text = textOf(guild.current_count) + "/" + textOf(guild.total_count);
    rolename->text = guild.role_name.empty() ? guild.ownerId : guild.role_name;
    power->text = neededText(guild.fighting_limit, FightTeam::Instance()->GetMaxTotalPower());
    icon->sprite = UnionPanelManager::crest(guild.icon);
}

// ---- Pages of twenty ----------------------------------------------------------------------------------------------

void SearchGameUnionPanel::_OnPanelShown() {
    InputFieldIDName->set("");
    RefreshUnionUI();
    TutorialStepAnaly::BeginOnce("firsearchUnion", "teach_gonghui1");
}

void SearchGameUnionPanel::RefreshUnionUI() {
    searched.clear();
    UnionManager::GetAllUnions({this, &SearchGameUnionPanel::GetUnionMemberInfo});
}

void SearchGameUnionPanel::GetUnionMemberInfo(const UnionJsonAll& reply) {
    if (!reply.isFine()) return sayTip(reply.reason());
    AllUnion = reply.infos;
    // The list is stored even while a search is on, as later pages are drawn from it; only the
    // drawing is left out, so the results aren't overwritten.
    if (searched.empty()) drawPage();
}

static bool hasPlace(const UnionInof& guild) { return !guild.isFull(); }

// Those that fit are moved to the front, and each draw picks among them and erases the pick, so
// the rest stay in front. With 30 guilds of which 12 have place, the page gets those 12 and the 18
// full ones remain in AllList.
std::vector<UnionInof> SearchGameUnionPanel::GetTwentyUnion(std::vector<UnionInof>& AllList, bool onlyWithPlace) {
    auto fits = [&](const UnionInof& guild) { return !onlyWithPlace || hasPlace(guild); };
    size_t fitting = size_t(std::partition(AllList.begin(), AllList.end(), fits) - AllList.begin());
    std::vector<UnionInof> page;
    while (page.size() < kPage && fitting > 0) {
        auto drawn = AllList.begin() + Random::index(fitting--);
        page.push_back(*drawn);
        AllList.erase(drawn);
    }
    return page;
}

// Of a few guilds all are shown, also the full ones.
void SearchGameUnionPanel::drawPage() {
    const bool areFew = AllUnion.size() < kPage;
    UpdateUnionInfo(GetTwentyUnion(AllUnion, hideFullUnion->isOn() && !areFew));
}

void SearchGameUnionPanel::BtnOfChangeTwentyUnion() {
    // Counts what is still undrawn, by the rule the page will use. Of 50 guilds the first page
    // leaves 30 and the second 10; the next press then fetches a new list instead of showing a
    // short page.
    const auto left = hideFullUnion->isOn() ? std::ranges::count_if(AllUnion, hasPlace) : std::ssize(AllUnion);
    searched.clear();
    if (size_t(left) < kPage) RefreshUnionUI();
    else drawPage();
}

void SearchGameUnionPanel::UpdateUnionInfo(std::vector<UnionInof> guilds) {
    listed = std::move(guilds);
    NothingFound->setActive(listed.empty());
    Unions->setRows(int(listed.size()), {this, [this](int i, ObjectRef row) {
                                             auto info = row->get<UnionItemInfo>();
                                             info->show(listed.at(size_t(i)));
                                             // The click keeps the row number, not the guild, and
                                             // looks it up in listed when it comes, so the number
                                             // must fit the list now shown.
                                             info->Join->click.only(
                                                 this, [this, i] { OnClickJoinUnion(listed.at(size_t(i))); });
                                         }});
    Unions->jumpTo(0);
}

// ---- The search ---------------------------------------------------------------------------------------------------

void SearchGameUnionPanel::BtnOfSearchUnion() {
    if (InputFieldIDName->text.empty()) RefreshUnionUI();
    else look(InputFieldIDName->text);
}

// Digits may be a number or a name. Answers to an earlier search come too late.
void SearchGameUnionPanel::look(const std::string& text) {
    searched = text;
    UpdateUnionInfo({});
    Action<UnionJsonSingle> found(this, [this, text](const UnionJsonSingle& reply) {
        // A guild whose name is its own number, or a search made twice, can answer more than once;
        // the id keeps it to one row.
        const bool isThere = std::ranges::find(listed, reply.info.id, &UnionInof::id) != listed.end();
        if (searched != text || !reply.isFine() || isThere) return;
        auto all = listed;
        all.push_back(reply.info);
        UpdateUnionInfo(all);
    });
    UnionManager::GetUnion(text, found);
    if (auto number = readInt(text); number && StringUtil::IsNumberId(text)) UnionManager::GetUnion(*number, found);
}

// ---- Joining ------------------------------------------------------------------------------------------------------

void SearchGameUnionPanel::OnClickJoinUnion(const UnionInof& guild) {
    // While an application is out, presses on other rows are dropped too. GetApplyInfo lowers the
    // flag before it looks at the reply, so a refusal also lets him try again.
    if (!std::exchange(isClick, true))
        UnionManager::ApplyJoinUnion(guild.id, {this, &SearchGameUnionPanel::GetApplyInfo});
}
void SearchGameUnionPanel::GetApplyInfo(const URLbackInfo& reply) {
    constexpr int kIsMember = 1;
    isClick = false;
    if (!reply.isFine()) sayTip(reply.reason());
    else if (reply.data == kIsMember) UnionPanelManager::Enter(*this);
    else sayTip("申请成功!");
}

void SearchGameUnionPanel::BtnOfGoBackMainPanel() { ShowPanel(PanelName::MainPanel); }
