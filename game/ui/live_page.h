#pragma once
// A page that is right while it is looked at: it shows itself anew each second, since a day may begin or a wait be
// over, and when something was bought or taken anywhere.
//     class GloryPage : public LivePage {
//         void refresh() override;
//     };
//     LivePage::refreshAll();  // from a window that has sold something
#include "engine/core/component.h"
#include "engine/core/global.h"

// For windows that live like that: whether it is time to look again.
class PageClock {
public:
    bool hasTicked();

private:
    int64_t second = 0;
    int changes = 0;
};

class LivePage : public Component {
public:
    static void refreshAll();  // in this frame still
    void onEnabled() override { refresh(); }
    void onFrame() override;
    DESCRIBED

protected:
    virtual void refresh() {}

private:
    PageClock clock;
};
