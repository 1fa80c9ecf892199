#pragma once
// Reports which screen leads to which, and which buttons are pressed.
#include "game/core/single_mono.h"

enum class PanelName : int;

class SendPageJumpManager : public SingleMono<SendPageJumpManager> {
public:
    static Global<PanelName> fromPanelName;     // the last screen shown; windows don't count
    std::map<PanelName, std::string> panelDic;  // how the reports call them; the others go by their ids

    void SendPageJump(PanelName To);
    void SendPageJump(const std::string& To);
    void SendButtonLog(const std::string& pageName, const std::string& buttonName);

    void onCreated() override;
    DESCRIBED

private:
    std::string nameOf(PanelName id) const;
};
