#include "game/ads_mail/activity_window.h"

#include "engine/base/log.h"
#include "engine/base/web.h"
#include "engine/screen/scroll.h"
#include "game/core/panel_name.h"
#include "game/flow/hub_entries.h"
#include "game/flow/main_panel.h"
#include "game/sdk/qkalvora.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(ActivityCellUIInfo, fields(BG, Sign, title, selectBox, mask))
DESCRIBE_TYPE(DailyActivityManager, fields(Activities, webView, NoActivity), calls(BtnOfOpenActivity, leaveByKey))

Global<int> DailyActivityManager::beSelect;

static bool isAnyActivity() { return ActivitySystem::HaveActivity().has_value(); }
static const HubButton webActivitiesButton("WebActivities", PanelName::DailyActivity_Window);
static const HubSign webActivitiesAreThere("WebActivities", isAnyActivity);

// ---- The list -----------------------------------------------------------------------------------------------------

void ActivityCellUIInfo::show(const ActivityClass& activity) {
    title->text = activity.content;
    if (std::exchange(shown, activity.image) != activity.image) start(loadPicture(activity.image));
}
Routine ActivityCellUIInfo::loadPicture(std::string address) {
    isOnItsWay = true;
    WebCall call = webGet(address);
    co_await call;
    if (address != shown) co_return;
    isOnItsWay = false;
    if (call.answer().status == 200) WebPicture::of(Json::parse(call.answer().text)).show(BG, Sign);
}
// What hadn't come by then is asked for again.
void ActivityCellUIInfo::onDisabled() {
    if (std::exchange(isOnItsWay, false)) shown.clear();
}
void ActivityCellUIInfo::choose(bool on) {
    selectBox->setActive(on);
    mask->setActive(!on);
}

void DailyActivityManager::fillCell(int index, ObjectRef cell) {
    auto info = cell->get<ActivityCellUIInfo>();
    info->show(activityList.at(size_t(index)));
    info->choose(index == beSelect);
    cell->get<Button>()->click.only(this, [this, index] { BtnOfSelectActivityBox(index); });
}

// ---- The page -----------------------------------------------------------------------------------------------------

void DailyActivityManager::_OnPanelShown() {
    activityList = ActivitySystem::HaveActivity().value_or(std::vector<ActivityClass>());
    Activities->setRows(int(activityList.size()), {this, &DailyActivityManager::fillCell});
    NoActivity->setActive(activityList.empty());
    webView->object()->setActive(!activityList.empty());
    webView->onTake.only(this, &DailyActivityManager::take);
    listen(ActivitySystem::onReward, &DailyActivityManager::loadPage);
    BtnOfSelectActivityBox(beSelect);
}

void DailyActivityManager::BtnOfSelectActivityBox(int index) {
    beSelect = std::clamp(index, 0, std::max(0, int(activityList.size()) - 1));
    Activities->refresh();
    loadPage();
}

void DailyActivityManager::BtnOfOpenActivity() {
    logDebug("打开活动");
    if (QKalvora::IsHaveInternet()) MainPanelManager::BtnOfShowActivity();
    else sayTip("数据异常，请检查你的网络");
}

// Who comes back then begins with the first one.
void DailyActivityManager::leaveByKey() {
    beSelect = 0;
    goBack();
}

void DailyActivityManager::loadPage() {
    if (activityList.empty()) return;
    const Vec2 room = webView->object()->size();
    webView->Load(ActivitySystem::GetWebViewUrl(activityList[size_t(*beSelect)].id, int(room.x), int(room.y)));
}
void DailyActivityManager::take(const std::string& reward) {
    ActivitySystem::TakeReward(activityList.at(size_t(*beSelect)).id, reward);
}
