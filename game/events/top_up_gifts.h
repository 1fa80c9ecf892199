#pragma once
// What a festival gives for top-ups: for each total that they reach, and for the days on which there was one. Both are
// counted with the festival's other values and begin anew with the next.
#include "game/core/table_reader.h"
#include "game/events/festival_data.h"
#include "game/events/festival_page.h"

class Box;
class Label;
class Tile;

// A total, and what lies on its step
class ChargeRewardItem : public Component {
public:
    void show(const ActivityInvest& tier, int total, bool isTaken);
    DESCRIBED

private:
    Ref<Label> title, chagreNum;
    std::vector<Ref<Tile>> award;
    ObjectRef getButton, lackMoney, yetGet;
    Ref<Box> slider;
};

class FestivalActivity_Charge : public FestivalPage {
public:
    static constexpr int ITEM_LENGTH = 5;
    static Global<Rows<ActivityInvest>> ActivityInvestDatas;  // from the first look at the page on
    static void CheckPay(int payNum);
    static int TotalPay();
    static bool CanShowRedpoint();  // never before that look: who hasn't seen the steps isn't called to them
    void BtnOfGetAward(int id);
    void onCreated() override;
    DESCRIBED

private:
    void refresh() override;
    std::vector<Ref<ChargeRewardItem>> childList;
    Ref<Label> Total;
};

// A number of days, and its gift
class ConRechargeRewardItem : public Component {
public:
    void show(const ActivityContinu& tier);
    void UpdateReceiveState(int state);  // 0 too early, 1 it waits, 2 taken
    DESCRIBED

private:
    Ref<Label> dayNumText, rewardNameText;
    Ref<Tile> reward;
    ObjectRef receiveBtn, cantGetBtn, receivedBtn;
};

class FestivalActivity_ConCharge : public FestivalPage {
public:
    static void SaveChargeDayCount();  // there was a top-up today
    static int days();
    static bool CanShowRedpoint();
    void BtnOfGetAward(int id);
    DESCRIBED

private:
    void refresh() override;
    std::vector<Ref<ConRechargeRewardItem>> conRechargeRewardItems;
    Ref<Label> rechargedTimeTip;
};
