#pragma once
// A page that is right while it is looked at: it shows itself anew each second, since a day may begin or a wait be
// over, and when something was bought or taken anywhere.
//     class GloryPage : public LivePage {
//         void refresh() override;
//     };
//     LivePage::refreshAll();  // from a window that has sold something
#include "engine/core/component.h"
#include "engine/core/global.h"

class LivePage : public Component {
public:
    static void refreshAll();  // in this frame still
    void onEnabled() override { refresh(); }
    void onFrame() override;
    DESCRIBED

protected:
    virtual void refresh() {}

private:
    static Global<int> changes;
    int64_t shownSecond = 0;
    int shownChanges = 0;
};
