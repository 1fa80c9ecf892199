#pragma once
// The publisher's activities: at the left which there are, at the right the page of the chosen one.
#include "game/ads_mail/activity_system.h"
#include "game/ads_mail/web_page.h"
#include "game/ui/base_panel.h"

class RecyclingList;

class ActivityCellUIInfo : public Component {
public:
    void show(const ActivityClass& activity);
    void choose(bool on);
    void onDisabled() override;
    DESCRIBED

private:
    Routine loadPicture(std::string address);
    std::string shown;  // the address of its picture
    bool isOnItsWay = false;
    Ref<Box> BG;
    Ref<Image> Sign;
    Ref<Label> title;
    ObjectRef selectBox, mask;
};

class DailyActivityManager : public BasePanel<DailyActivityManager> {
public:
    static Global<int> beSelect;  // by its place in the list
    void BtnOfSelectActivityBox(int index);
    void BtnOfOpenActivity();  // the publisher's own page
    void leaveByKey();
    DESCRIBED

protected:
    void _OnPanelShown() override;

private:
    void fillCell(int index, ObjectRef cell);
    void take(const std::string& reward);
    void loadPage();

    std::vector<ActivityClass> activityList;
    Ref<RecyclingList> Activities;
    Ref<WebView> webView;
    ObjectRef NoActivity;
};
