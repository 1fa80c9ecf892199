#pragma once
// The base of the welfare center's pages: they also show at once what their record tells.
#include "game/ui/live_page.h"

class WelfarePage : public LivePage {
public:
    void onEnabled() override;
    DESCRIBED
};
