#pragma once
// A page on what a building of the hometown does, beside the building: content/templates/home. It is right at any
// moment, says what the building can do, and leads back to where it is raised. The element HomeFoot holds both.
#include "game/ui/live_page.h"

class BuildingFacts;

class HomeUnit : public LivePage {
public:
    void BtnOfExitUpper();
    DESCRIBED

protected:
    void refresh() override;

private:
    Ref<BuildingFacts> Facts;
};
