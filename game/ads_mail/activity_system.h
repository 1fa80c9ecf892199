#pragma once
// The publisher's web pages.
#include <optional>
#include <string>
#include <vector>

#include "engine/core/global.h"

struct ActivityClass {
    std::string site;  // when it opens by itself: "2_3_30,5_2_10", each a page, a kind of rule and a threshold
};

class ActivitySystem {
public:
    static Global<std::optional<std::vector<ActivityClass>>> activities;  // none until they have come
    static const std::optional<std::vector<ActivityClass>>& HaveActivity() { return activities; }
};
