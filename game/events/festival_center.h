#pragma once
// The festival that is on, and the window with its pages, a tab for each activity. The pages are in other sources: each
// says there when it has something to take, and what it forgets when another festival begins:
//     static const FestivalDot dot(EnumFestivalActivity::充值返利, FestivalActivity_Charge::CanShowRedpoint);
//     static const AtNewFestival forget(FestivalActivity_DailyWish::ClearData);
#include <functional>

#include "engine/base/dates.h"
#include "engine/core/shared.h"
#include "engine/screen/controls.h"
#include "game/events/event_window.h"
#include "game/events/festival_data.h"
#include "game/ui/base_panel.h"
#include "game/ui/live_page.h"

class TabPages;

// What the pages of one festival count. Whoever changes it saves it.
struct FestivalRecord {
    std::string lastActivityDateString;  // the window of the festival that all this belongs to
    std::vector<int> charge_isGotAward{0, 0, 0, 0, 0};
    int charge_totalPay = 0;
    int conCharge_chargeCount = -1;  // days with a payment after the first; -1: none yet
    DateTime conCharge_chargeDate;   // the last of them
    std::vector<int> conCharge_isGet{0, 0, 0, 0, 0};
    int diamondRotary_rotaryCount = 0;  // spins used
    int openBox_tenTime = 0;            // boxes opened with better luck
    int buySkinCount = 0;               // skins bought at half price
    std::vector<int> buySkinArray{0, 0};
};

class FestivalActivity_CenterManager : public BasePanel<FestivalActivity_CenterManager> {
public:
    static Shared<Festival> CurFestival();  // that is on now; none between two
    static bool HaveActivity() { return bool(CurFestival()); }
    static EnumFestival CurActivity();
    static bool isOn(EnumFestivalActivity activity);  // there is a festival, and it has it
    static DateTime endTime();

    // Whoever counts something, or shows what was counted, first lets the festival begin: what belongs to the one
    // before is forgotten then, once.
    static void GetActivityTime();
    static FestivalRecord& Record();
    static void SaveData();
    static void ResetData();  // another save is there

    static bool CanShowRedDot();
    static bool CheckActivityRedPoint(EnumFestivalActivity activity);
    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void SetRedPoint() override;
    void build();  // its tabs, if there aren't those of this festival
    Ref<TabPages> Gifts;
    ObjectRef Quiet;    // between two festivals
    std::string built;  // the window of the festival whose tabs these are
    PageClock clock;
    std::vector<EnumFestivalActivity> tabs;
};

struct FestivalDot {
    FestivalDot(EnumFestivalActivity activity, std::function<bool()> isThereSomething);
};
struct AtNewFestival {
    AtNewFestival(std::function<void()> forget);
};

// "剩余时间:3日4时5分", or "活动倒计时:..." where `parameter` names an event, and "活动已结束" afterwards
class EventTimeLeft : public LivePage {
public:
    std::string parameter;  // the publisher's name of the event's window; none: the festival's
    DESCRIBED

private:
    void refresh() override;
};
