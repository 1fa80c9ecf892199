#pragma once
// The base of the welfare center's pages: it shows itself anew when something was taken, and when a day begins.
#include "engine/base/dates.h"
#include "engine/screen/widget.h"

class WelfarePage : public Component {
public:
    void onEnabled() override;
    void onDisabled() override;
    void onFrame() override;
    DESCRIBED

protected:
    virtual void refresh() {}
    virtual void tick() {}

private:
    DateTime shownDay;
};
