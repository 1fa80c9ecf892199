#pragma once
// Tells the player things: short notices that go by themselves, and questions.
#include "game/ui/single_mono.h"

class TipsWindow : public SingleMono<TipsWindow> {
public:
    static inline Global<bool> isHaveWindow;  // a question is on the screen

    void CreatTips(const std::string& s);
    void CreatPopWindow(const std::string& content, Action<> Sure, Action<> Cancel, bool closePopPanel = true);
    void CreatNameUpdatewindow(const std::string& title, const std::string& content);  // about a name of the player's
    void BtnSure(bool isSure);  // answers the question

    static inline Global<Action<>> Sure, Cancel;
    DESCRIBE(TipsWindow, calls(BtnSure))
};
