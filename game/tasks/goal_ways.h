#pragma once
// Where goals are reached: the screen of each mode and of each kind of growth.
#include "game/core/table_reader.h"
#include "game/tasks/seven_day_data.h"

enum class PanelName : int;
class AnyPanel;
struct Achievement;
struct HeroData;

struct GoalWays {
    static PanelName of(MapTypeEnum mode);  // Null: nowhere
    static PanelName of(EquipTaskType growth);
    static PanelName of(const Achievement& fights);
    // Screens of a hero's gear show that one, or else the first of the team.
    static void go(AnyPanel& from, PanelName screen, Shared<HeroData> hero = {});
    static Shared<HeroData> firstOfRoster();  // of those who are here
};
