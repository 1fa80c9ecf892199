#pragma once
// One goal in a list: what is to be done, how far it has come, what it gives, and at the right what can be done now:
// take the reward, go there, or nothing.
//     <GoalRow name="Row"/>     row->show({.text = "通关1-3", .done = 1, .target = 1, .gives = goods}, take, go);
#include "engine/screen/controls.h"
#include "engine/screen/widget.h"
#include "game/ui/goods_info.h"

enum class PanelName : int;
class Tile;

struct Goal {
    std::string title, text;   // without a title the text stands alone
    int done = 0, target = 0;  // without a target there is no bar
    std::vector<GoodsInfo> gives;
    bool isTaken = false;
    bool canTake = done >= target;
    PanelName way{};              // where `go` leads: while that is closed, the row says what opens it
    const char* goes = "前往";    // what the way there is called
    const char* over = "已领取";  // what stands there once it is taken
};

class GoalRow : public Component {
public:
    void show(const Goal& goal, Action<> take, Action<> go);
    DESCRIBED

private:
    Ref<Label> Title, Text, Progress, Note;
    Ref<Box> Done;
    std::vector<Ref<Tile>> Gives;
    ObjectRef Taken;
    Ref<Button> Take, Go;
};
