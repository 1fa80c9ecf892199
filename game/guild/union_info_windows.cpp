/*
 * Fills the guild's small windows with text each time they are shown. The two info windows read
 * what UnionPanelManager holds at that moment and ask the service nothing themselves. For help,
 * UnionHelp passes a message number to OnShow, which looks up the lines and keeps them until the
 * window shows them.
 */
#include "game/guild/union_info_windows.h"

#include "engine/base/text.h"
#include "engine/screen/widget.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/flow/goods_givers.h"
#include "game/guild/guild_data.h"
#include "game/guild/union_panel.h"
#include "game/items/item_data_manager.h"
#include "game/ui/text_format.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(GameUnionInfoWindow, fields(UnionNameTxt, UnionIdTxt, UnionLevelTxt, UnionNumTxt, UnionRoleNameTxt,
                                          UnionTotalContributionTxt, UnionMoneyTxt, UnionIcon))
DESCRIBE_TYPE(UnionPersonalInfoWindow, fields(UnionPost, Leveltxt, Moneytxt, MonthyContributeTxt, totalContributionTxt))
const PanelName UnionIntroduction_Window::kPanel = PanelName::UnionIntroduction_Window;
DESCRIBE_TYPE(UnionIntroduction_Window, fields(IntrobutionTxt))
DESCRIBE_TYPE(UnionHelp, fields(about), calls(BtnOfTips))

static const GoodsGiver oldCoins(GiverTurn::OwnPages,
                                 {.gives = only({AllItems::公会货币}),
                                  .later = always("这是会长的纪念币，现在不再铸了，留着做个纪念吧")});

void GameUnionInfoWindow::_OnPanelShown() {
    // MyUnion must be there before this window opens, as it is read without a check.
    const UnionInof& guild = *UnionPanelManager::MyUnion;
    UnionIcon->sprite = UnionPanelManager::crest(guild.icon);
    UnionNameTxt->text = guild.name;
    UnionIdTxt->text = textOf(guild.id);
    UnionLevelTxt->text = textOf(guild.level);
    UnionNumTxt->text = textOf(guild.current_count) + "/" + textOf(guild.total_count);
    UnionRoleNameTxt->text = guild.role_name;
    UnionTotalContributionTxt->text = withCommas(guild.contribution);
    UnionMoneyTxt->text = withCommas(guild.money);
}

void UnionPersonalInfoWindow::_OnPanelShown() {
    // If the player isn't found among the members, a blank record stands in, and the window still
    // opens.
    const UnionMemberInfo me = UnionPanelManager::Me() ? *UnionPanelManager::Me() : UnionMemberInfo();
    UnionPost->text = UnionPanelManager::getUnionPositionByID(me.post);
    Leveltxt->text = UnionPanelManager::titleOf(me.contribution);
    // The coins are counted among the player's own items; the other values come from his record in
    // the guild.
    Moneytxt->text = withCommas(ItemDataManager::Instance()->getItemAmount(AllItems::公会货币));
    MonthyContributeTxt->text = withCommas(me.week_contribution);
    totalContributionTxt->text = withCommas(me.contribution);
}

// Static, because OnShow is static too and has no window at hand.
Global<std::vector<std::string>> UnionIntroduction_Window::Introbution;
void UnionIntroduction_Window::OnShow(int message) {
    auto row = rowOf(DataManager::Instance()->GroupMsgs, message, &GroupMsgData::id);
    // Semicolons part the lines: "a;b;c" is shown as three. An unknown message empties the list,
    // so that the text of the last help doesn't stay.
    Introbution = row ? split(row->describe, ";") : std::vector<std::string>();
}
void UnionIntroduction_Window::_OnPanelShown() { IntrobutionTxt->text = join(*Introbution, "\n"); }

void UnionHelp::BtnOfTips() { UIManagerBase::Instances()->OpenPanel<UnionIntroduction_Window>(about); }
