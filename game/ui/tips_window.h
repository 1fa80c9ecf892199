#pragma once
// Tells the player things, over all that is on the screen: short notices that go by themselves, and small windows that
// want an answer. There is one of each window; a second request takes it over.
//     sayTip("金币不足");
//     TipsWindow::Instance()->CreatPopWindow("花费 50 钻石？", Action<>(this, &Shop::Buy), {}, true, true);
#include "engine/screen/controls.h"
#include "game/core/single_mono.h"
#include "game/core/table_reader.h"

struct EquipmentData;
enum class PanelName : int;

void sayTip(const std::string& text);  // a notice

class TipsWindow : public SingleMono<TipsWindow> {
public:
    static Ref<TipsWindow> Instance();  // it stands in the root of all screens, content/templates/UI.xml

    void CreatTips(const std::string& s);
    std::vector<ObjectRef> tipsList;  // all notices that were made; hidden ones are used again
    void liftTips(float height);      // they stand so much higher than usual: something else wants the place
    float place() const;              // of the next one, from the usual

    // ---- A question. Either answer may have nothing to run.
    void CreatPopWindow(const std::string& content, Action<> Sure, Action<> Cancel, bool closePopPanel = true);
    void CreatPopWindow(const std::string& content, Action<> Sure, Action<> Cancel, bool closePopPanel, bool isPay);
    void CreatPopWindow(const std::string& content, const std::string& rightName, const std::string& leftName,
                        Action<> Sure, Action<> Cancel);
    void BtnSure(bool isSure);  // answers it, if there is one
    bool GoBack();              // closes the window on top, as a no; false if there is none
    void closeAll();            // what belongs to the town doesn't lie over a fight
    static Global<Action<>> Sure, Cancel;
    static Global<bool> isHaveWindow;  // a question, or the achievement window, is on the screen

    // ---- What opens by itself (unasked_windows.cpp) waits for a quiet moment on the page that it belongs to; Null: on
    // any where no fight is. One opens on a visit to a page.
    static void whenIdle(PanelName page, Action<> open);

    // ---- Other windows (notice_windows.cpp)
    void CreatAchievementWindow(const std::string& content);
    void BtnASure(bool isOpenAchieve);
    void OpenEquWindow(bool IsOpen, Shared<EquipmentData> NewEqu = {});  // there is something better to wear
    bool isOfferingGear() const { return EquWindow->active(); }
    void BtnClick(bool IsSure);
    void CreatNameUpdatewindow(const std::string& title, const std::string& content);  // about a name of the player's
    void CloseNameUpdatewindow();
    bool isTelling() const { return isHeldBack || NameUpdatewindowObj->active(); }
    void CreatInputWindow(const std::string& title, Action<std::string> action);
    void InputWindowOnSure();
    void CloseInputWindow();

    void onFrame() override;
    void onDisabled() override;
    DESCRIBED

private:
    void open(ObjectRef window);  // over the others
    void showHeldBack();

    ObjectRef gameTips, GameWindow, AchievementWindow, EquWindow, NameUpdatewindowObj, InputWindowObj;
    Ref<Label> Content, Title, rightButton, leftButton, nameUpdateTitle, nameUpdateContent, InputWindowTitle;
    Ref<Image> EquQualityIcon, equipIcon;
    Ref<InputField> InputContent;
    Shared<EquipmentData> newEqu;
    Action<std::string> inputCallBack;
    bool isHeldBack = false;  // the message about a name, until the place is there
    struct Unasked {
        PanelName page;
        Action<> open;
    };
    std::vector<Unasked> unasked;
    float lift = 0;
    ObjectRef toldOn;  // the page on which one has opened, until the player leaves it
    double lastPress = -1;
    bool isIdle() const;
    void openNext();
};

// A notice: it comes in, makes room for later ones and goes, also while the game stands still.
class Toast : public Component {
public:
    ObjectRef Pill;  // what is seen of it
    Ref<Label> tip;

    void say(const std::string& text);
    void makeRoom(float height) { goal += height; }
    float place() const { return goal; }
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    void settle();
    float age = 0, height = 0, goal = 0;
};
