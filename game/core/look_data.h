#pragma once
// What heroes and enemies look like: the names are those of content/figures.
#include "engine/core/describe.h"

struct FigureLook;

struct LookData {
    std::string Figure = "hero", Helmet, Back, Weapon, Colours;
    float Size = 1;

    FigureLook look() const;
    DESCRIBED
};
