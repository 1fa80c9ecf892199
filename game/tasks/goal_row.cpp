/*
 * Fills one row from a Goal and decides what stands at its right: the button to take the reward,
 * the way there, or a note. Every part is set anew on each call, so a row can serve another goal
 * later.
 */
#include "game/tasks/goal_row.h"

#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/ui/cue_not_open.h"
#include "game/ui/m_button.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(GoalRow, fields(Title, Text, Progress, Note, Done, Gives, Taken, Take, Go))

void GoalRow::show(const Goal& goal, Action<> take, Action<> go) {
    Title->object()->setActive(!goal.title.empty());
    Title->text = goal.title;
    Text->text = goal.text;
    Progress->object()->parent()->setActive(goal.target > 0);
    // Counts beyond the target are cut: 7 of 5 shows as 5/5.
    Progress->text = fillIn("{0}/{1}", std::min(goal.done, goal.target), goal.target);
    Done->amount = goal.target ? clamp01(float(goal.done) / float(goal.target)) : 0;
    Tile::showRow(Gives, goal.gives);
    Taken->setActive(goal.isTaken);
    Taken->below<Label>(Hidden::With)->text = goal.over;
    showButton(Take->object(), goal.canTake && !goal.isTaken, take);
    const std::string closed = goal.way == PanelName::Null ? "" : whenItOpens(goal.way);
    const bool canGo = go && closed.empty();
    showButton(Go->object(), !goal.canTake && canGo, go);
    Go->object()->below<Label>(Hidden::With)->text = goal.goes;
    // The note stands in when the goal is unfinished and its way is missing or closed.
    Note->object()->setActive(!goal.canTake && !canGo);
    Note->text = closed.empty() ? "进行中" : closed;
}
