#pragma once
// What other stars make of a hero, for screens.
//     auto numbers = showRaised(Facts, withStars(hero, 3), hero);
#include "game/ui/growth.h"

struct HeroData;

HeroData withStars(const HeroData& hero, int stars);
// On rows of the element RaisedFact: life, attack, the two defences, dodge, critical chance. Gives what can count up.
std::vector<GrownNumber> showRaised(const std::vector<ObjectRef>& rows, const HeroData& was, const HeroData& is);
