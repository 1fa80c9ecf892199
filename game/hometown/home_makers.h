#pragma once
// What the buildings do that make something: the command tower its fuel and supplies, the spark furnace diamonds, the
// core cabin what is in its boxes.
#include "engine/screen/widget.h"
#include "game/hometown/home_records.h"
#include "game/hometown/home_unit.h"

class PriceButton;

// What they share: the fuel that was collected
class HomeMaker : public HomeUnit {
public:
    DESCRIBED

protected:
    void refresh() override;
    void showStore(const TaskReward& store);  // its goods, and the places that are still free
    void pourInto(ObjectRef what);            // some of the fuel
    void showTime(int seconds, bool isReady);

    Ref<Label> totalFuelText;
    ObjectRef TotalFuel;           // what that stands on
    std::vector<ObjectRef> Store;  // of the element MadePlace
    Ref<Label> timeText;
    ObjectRef Timer, Ready;  // what it stands on, and what is said instead when nothing is left to be made
};

class HomeCCUnit : public HomeMaker {
public:
    void BtnOfGetReward();
    void BtnOfCollectFuel();
    DESCRIBED

private:
    void refresh() override;
    Ref<Label> fuelText;
    Ref<Box> fuel;
    ObjectRef Pot, Collect, btnReward;
};

class HomeSFUnit : public HomeMaker {
public:
    void BtnOfStartPower();
    void BtnOfGetReward();
    DESCRIBED

private:
    void refresh() override;
    static int price();
    Ref<Box> slider;
    Ref<PriceButton> btnStart;
    ObjectRef Hearth, Fire, btnReward, Working;
};

// A core box: locked, idle, at work or ready
class BoxUnit : public Component {
public:
    void show(const BuildCore& box, bool isOpen);
    DESCRIBED

private:
    Ref<Label> boxName, needTime, dyTime, level;
    Ref<Image> boxImg;
    Ref<Box> slider;
    Ref<PriceButton> startBtn;
    ObjectRef light, locked, idle, working, endBtn, Progress;
};

class HomeRCUnit : public HomeMaker {
public:
    void StartRC(int box);
    void EndRC(int box);
    void DisplayReward(int box);
    DESCRIBED

private:
    void refresh() override;
    std::vector<Ref<BoxUnit>> Boxes;
};
