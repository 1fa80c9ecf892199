#pragma once
// What each day brings whoever is there: a gift after some minutes of play, then the next, and two at certain hours.
#include "engine/screen/controls.h"
#include "game/tasks/welfare_page.h"
#include "game/ui/goods_info.h"

class Tile;

class NewOnlineAwardManager : public WelfarePage {
public:
    static bool CanShowRedpoint();
    void BtnOfGetAward(int ID);
    DESCRIBED

private:
    static float waiting();  // seconds until the next one; 0: it is there
    void refresh() override;
    GoodsInfo gift(int ID) const;
    std::vector<ObjectRef> AllAward;
    std::vector<int> GoodsID, GoodsNum;
    ObjectRef OverTip;
};

enum class TIME_STATE { 尚未开始活动 = -1, 可以领取, 活动已结束 };

class DayWelfareManager : public WelfarePage {
public:
    static bool CanShowRedpoint();
    static TIME_STATE IsRightTime(bool noon);
    void BtnOfGetWelfare(bool noon);
    DESCRIBED

private:
    void refresh() override;
    std::vector<ObjectRef> Slots;  // noon, evening
};
