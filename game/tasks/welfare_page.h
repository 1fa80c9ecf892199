#pragma once
// The base of the welfare center's pages: it shows itself anew when something was taken, and each second: a day
// may begin, or a wait be over.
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

private:
    int64_t shownSecond = 0;
};
