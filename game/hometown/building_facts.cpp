/*
 * Fills a list of rows with a building's properties: a name, the present value and, where a step
 * changes it, the value after it. The overloads for buildings collect facts and hand them to the
 * one that draws.
 */
#include "game/hometown/building_facts.h"

#include "engine/screen/widget.h"
#include "game/hometown/home_records.h"
#include "game/ui/cells.h"

DESCRIBE_TYPE(BuildingFacts)

void BuildingFacts::show(const std::vector<Fact>& facts) {
    auto rows = cellsIn(object(), int(facts.size()));
    for (size_t i = 0; i < rows.size(); i++) {
        // Now 5 and next 8 shows both with the arrow; 5 and 5, or an empty next, leaves 5 alone.
        const bool isRaised = !facts[i].next.empty() && facts[i].next != facts[i].now;
        rows[i]->child("Text")->get<Label>()->text = facts[i].what;
        rows[i]->child("Value")->get<Label>()->text = facts[i].now;
        rows[i]->child("Next")->get<Label>()->text = facts[i].next;
        for (const char* part : {"Arrow", "Next"}) rows[i]->child(part)->setActive(isRaised);
    }
}

// Compared with itself, a building has no value that rises, so the arrows stay hidden.
void BuildingFacts::show(const HomeBuildingData& building) { show(building, building); }
void BuildingFacts::show(const HomeBuildingData& building, const HomeBuildingData& next) {
    std::vector<Fact> facts;
    for (int i = 0; i < building.ProCount(); i++) {
        auto [what, now] = building.GetPropetyInShow(building.type(), i);
        facts.push_back({what, now, next.GetPropetyInShow(next.type(), i).second});
    }
    show(facts);
}
