#pragma once
// What there is to enter and to take, by the names that players know: a campaign tells by it what each day has brought.
#include <set>
#include <string>

std::set<std::string> thingsThere();  // "mode 能量塔", "gift growth0" ...
