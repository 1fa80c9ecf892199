#pragma once
// The base of a festival's pages: the reports know them by the name that their template gives.
#include "game/ui/live_page.h"

class FestivalPage : public LivePage {
public:
    std::string festivalCNName;
    void onEnabled() override;
    void reportButton(const std::string& button);
    DESCRIBED
};
