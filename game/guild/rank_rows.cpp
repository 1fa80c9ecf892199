/*
 * Fills one row of a ranked list; place counts from 0, so place 0 reads 1.
 */
#include "game/guild/rank_rows.h"

#include "engine/base/text.h"
#include "engine/screen/widget.h"

void showRank(ObjectRef row, int place, const std::string& name, const std::string& value) {
    row->below("Place")->get<Label>()->text = textOf(place + 1);
    row->below("name")->get<Label>()->text = name;
    row->below("Value")->get<Label>()->text = value;
}
