#pragma once
// Keeps some units of each pool loaded, so that a film begins at once. Called in every frame.
#include "game/ads_mail/ad_pools.h"

class LoaderManager {
public:
    static void keepSupplied(AdType type, AdPool& pool);
    static void loadResult(AdDetail& unit, bool isLoaded);
};
