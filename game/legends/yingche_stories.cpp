/*
 * Keeps two things about the day in the device's settings: how many wins are left, and how the
 * basket for the first win stands. A won mirror calls both OnSuccess() methods, and a new day both
 * ClearData() methods. The basket goes from NoWin to Waits with a win, and from Waits to Taken
 * when the player fetches it.
 */
#include "game/legends/yingche_stories.h"

#include <algorithm>

#include "engine/base/settings_store.h"
#include "game/core/panel_name.h"
#include "game/core/reset_table.h"
#include "game/items/goods_grants.h"
#include "game/stages/victories.h"
#include "game/ui/tile.h"

const LegendStory YingcheLegendFightPanel::kStory{
    PanelName::YingcheReadyFightPanel, FROMTYPE::瑛澈, {1301, 1302, 1303, 1304, 1305}, GetRemainNum};
// These two mirror the settings; the methods read the stored value again before they decide.
Global<int> YingcheLegendFightPanel::remainNum;
Global<int> YingcheReadyFightPanel::isGotTodayAward;
DESCRIBE_TYPE(YingcheLegendFightPanel)
DESCRIBE_TYPE(YingcheReadyFightPanel, fields(firstIcon, awardTip, awardButton, Waiting), calls(BtnOfGetFirstAward))

static const AtReset newMirrorDay("YingcheLegendFightPanel::ClearData", YingcheLegendFightPanel::ClearData);
static const AtReset newBasketDay("YingcheReadyFightPanel::ClearData", YingcheReadyFightPanel::ClearData);
static const VictoryOf wonMirror(FROMTYPE::瑛澈, {.output = OUTPUTTYPE::瑛澈副本, .won = [](auto&) {
                                                      YingcheLegendFightPanel::OnSuccess();
                                                      YingcheReadyFightPanel::OnSuccess();
                                                  }});

// ---- Wins of today. They stay on the device

int YingcheLegendFightPanel::ReadRemainNum() {
    // Nothing stored means a full day of 5; a stored 9 also becomes 5, and a negative number 0.
    return std::clamp(settings().integer(SAVE_REMIAN_NUM, kWinsADay), 0, kWinsADay);
}
void YingcheLegendFightPanel::SaveRemainNum() { settings().set(SAVE_REMIAN_NUM, *remainNum); }
void YingcheLegendFightPanel::OnSuccess() {
    // Starts from the stored number, as remainNum may not have been loaded yet. 5 becomes 4, and 0
    // stays 0.
    remainNum = std::max(0, ReadRemainNum() - 1);
    SaveRemainNum();
}
void YingcheLegendFightPanel::ClearData() {
    remainNum = kWinsADay;
    SaveRemainNum();
}

// ---- The basket for the first of them

int YingcheReadyFightPanel::ReadTodayGot() { return settings().integer(SAVE_TODAY_AWARD, NoWin); }
void YingcheReadyFightPanel::SaveTodayGot() { settings().set(SAVE_TODAY_AWARD, *isGotTodayAward); }
void YingcheReadyFightPanel::OnSuccess() {
    // A later win on the same day must not turn Taken back into Waits, or the basket could be
    // fetched again.
    if (ReadTodayGot() != NoWin) return;
    isGotTodayAward = Waits;
    SaveTodayGot();
}
void YingcheReadyFightPanel::ClearData() {
    isGotTodayAward = NoWin;
    // Without an entry ReadTodayGot() answers NoWin, the same as the value set above.
    settings().remove(SAVE_TODAY_AWARD);
}

void YingcheReadyFightPanel::refresh() {
    StoryReady::refresh();
    isGotTodayAward = ReadTodayGot();
    firstIcon->showGoods(YINGCHE_BOX_ID);
    awardTip->text = isGotTodayAward == Taken ? "今日奖励已领取" : "今日首通奖励";
    awardButton->setActive(isGotTodayAward == Waits);
    Waiting->setActive(isGotTodayAward == Waits);
}

void YingcheReadyFightPanel::BtnOfGetFirstAward() {
    // Goes by the stored state, so a second press finds Taken and gives nothing.
    if (ReadTodayGot() != Waits) return;
    {
        // The braces end the group before the window opens; the mark and the goods both fall
        // inside it.
        SettingsStore::Group together(settings());
        isGotTodayAward = Taken;
        SaveTodayGot();
        GoodsGrants::AddAllData(YINGCHE_BOX_ID, 1, OUTPUTTYPE::瑛澈副本);
    }
    GoodsGrants::SetGetWindowUI(YINGCHE_BOX_ID, 1);
    refresh();
}
