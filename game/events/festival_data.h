#pragma once
// Festivals, the activities that they bring, and the rewards of these.
#include "engine/core/describe.h"

enum class PanelName : int;

ENUM(EnumFestival, 端午, 暑假, 国庆, 双旦, 春节, 五一)
ENUM(EnumFestivalActivity, 金蛋礼盒, 充值返利, 钻石转盘, 限时连充, 节日红包, 隼濯泓宝箱, 许愿, 钻石返还, 新春福袋,
     暑期半价, 每日许愿, 星穹夺宝)

struct Activity {
    int ID = 0;
    std::string PanelName;  // the template of its tab
    int ActivityID = 0;
    std::string BtnName, Icon;
    EnumFestivalActivity FestivalActivityName() const { return EnumFestivalActivity(ActivityID); }
    DESCRIBED
};

struct Festival {
    int ID = 0, FestivalID = 0;
    std::string ServerParam;      // the server's parameter that says when it is
    std::string TimeString;       // "begin/end"
    std::vector<int> Activities;  // in the order of their tabs
    int TestOpen = 0;             // 1: TimeString counts, whatever the server says

    EnumFestival FestivalName() const { return EnumFestival(FestivalID); }
    DESCRIBED
};

// A tier of the festival's total.
struct ActivityInvest {
    int ID = 0, Taget = 0;
    std::vector<int> Award, Number;
    DESCRIBED
};

// A reward for days in a row.
struct ActivityContinu {
    int ID = 0, Taget = 0, Award = 0, Number = 0;
    DESCRIBED
};

// A red packet with between Number1 and Number2 of the goods.
struct ActivityWish {
    int ID = 0, Vip = 0, Award = 0, Number1 = 0, Number2 = 0;
    DESCRIBED
};
