#pragma once
// What a building can do, line by line, and beside it what a step makes of that.
//     <BuildingFacts name="Facts"/>     Facts->show(building), Facts->show(building, next);
#include "engine/core/component.h"

struct HomeBuildingData;

class BuildingFacts : public Component {
public:
    struct Fact {
        std::string what, now, next;  // without a next one, or with the same, it stays as it is
    };
    void show(const std::vector<Fact>& facts);
    void show(const HomeBuildingData& building);
    void show(const HomeBuildingData& building, const HomeBuildingData& next);
    DESCRIBED
};
