/*
 * Asks for an opinion once and remembers in the preferences that it was given. Both windows share
 * StoreVisitor: BtnOfGoShop opens the store's page and starts a clock, and comeBack pays if the
 * player stayed away long enough. The return is noticed either by the app's pause ending or by a
 * page over the game closing. A written suggestion sets the same mark but pays no goods here.
 */
#include "game/tasks/game_evaluate.h"

#include "engine/core/frame.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/items/goods_grants.h"
#include "game/sdk/q_common_api.h"
#include "game/sdk/qkalvora.h"
#include "game/tasks/presents.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

Global<bool> GameEvaluteDataManager::isExit;
Global<int> GameEvaluteDataManager::IsFirstEnter;
DESCRIBE_TYPE(StoreVisitor, calls(BtnOfGoShop))
DESCRIBE_TYPE(GameEvaluteMainPanel, fields(rewardIcons), calls(BtnOfAdvice))
DESCRIBE_TYPE(GameSuggestion_Window, fields(SuggestTxt), calls(BtnOfGiveSuggestion))

static constexpr const char* kRewardTaken = "gvgrk";
bool GameEvaluteDataManager::IsGetReward() { return MPlayerPrefs::GetInt(kRewardTaken) == 1; }
void GameEvaluteDataManager::SetEvaluteReward() { MPlayerPrefs::SetInt(kRewardTaken, 1); }

bool GameEvaluteDataManager::CanShowEvaluteUI(bool isMain) {
    constexpr int kFirstStage = 10, kVisits = 2;
    if (isExit || IsGetReward() || QBaseData::GetServerParamS("commentControl", "") != "1") return false;
    // The hub asks by itself from stage 11 on, as 10 isn't enough, and from the second visit.
    // Elsewhere neither is required.
    return !isMain || (PlayerDataManager::Instance()->Player.Scene > kFirstStage && IsFirstEnter >= kVisits);
}

// At least one present must be listed under Opinion, as at(0) throws otherwise. The same goods are
// displayed and paid.
std::vector<GoodsInfo> GameEvaluteDataManager::RewardItems() { return presentsOf("Opinion").at(0)->goods(); }

// ---- The trip to the store ----------------------------------------------------------------------------------------

void StoreVisitor::BtnOfGoShop() {
    GameEvaluteDataManager::SetEvaluteReward();  // whoever comes back too early isn't asked again
    isShareing = true;
    wasAway = false;
    shareTime = Clock::real();
    QCommonAPI::JumpStoreAppPage();
}
void StoreVisitor::_OnPanelHidden() {
    GameEvaluteDataManager::isExit = true;
    // With this off, later returns no longer reach comeBack, so the reward isn't paid again.
    isShareing = false;
}

void StoreVisitor::onFrame() {
    // A page over the game needn't pause it, so the return is the frame in which isTelling turns
    // from true to false. For that, wasAway must be updated after the test.
    const bool isReading = TipsWindow::Instance()->isTelling();
    if (isShareing && wasAway && !isReading) comeBack();
    wasAway = isReading;
}
void StoreVisitor::onPause(bool paused) {
    // The clock starts anew when the app really goes to the background; the time before that
    // doesn't count.
    if (isShareing && paused) shareTime = Clock::real();
    if (isShareing && !paused) comeBack();
}
void StoreVisitor::comeBack() {
    constexpr float ShareTime = 10;
    // Left at second 100, a return at 106 pays nothing and leaves the window open, while one at
    // 110 pays.
    if (Clock::real() - shareTime < ShareTime) return;
    HidePanelSelf();
    GoodsGrants::AddAllData(GameEvaluteDataManager::RewardItems());
}

// ---- The windows --------------------------------------------------------------------------------------------------

void GameEvaluteMainPanel::_OnPanelShown() { Tile::showRow(rewardIcons, GameEvaluteDataManager::RewardItems()); }
void GameEvaluteMainPanel::BtnOfAdvice() {
    HidePanelSelf();
    ShowPanel(PanelName::GameSuggestion_Window);
}

void GameSuggestion_Window::BtnOfGiveSuggestion() {
    if (SuggestTxt->text.empty()) return sayTip("请先写下你的建议");
    QKalvora::submitComments(SuggestTxt->text);
    GameEvaluteDataManager::SetEvaluteReward();
    HidePanelSelf();
    ShowPanel(PanelName::GameSuggestResult_Window);
}
void GameSuggestion_Window::_OnPanelHidden() {
    // The base must run too: it sets isExit and ends the visit.
    StoreVisitor::_OnPanelHidden();
    SuggestTxt->set("");
}
