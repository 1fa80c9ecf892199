#pragma once
// An older New Year's page: the diamonds that were spent while it ran come back when it is over. Developers open it.
#include "engine/base/dates.h"
#include "game/ui/live_page.h"

class Label;

class NewYearActivity : public LivePage {
public:
    static Global<DateTime> begin, end;        // long past
    static void CheckDiamond(int consumeNum);  // so many were spent
    static int spent();
    void BtnOfGet();
    DESCRIBED

private:
    void refresh() override;
    Ref<Label> DiamondTxt, TimeTxt;
    ObjectRef GetButton, GetMask;
};
