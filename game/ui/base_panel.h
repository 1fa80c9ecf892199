#pragma once
// The base of every screen and window:
//
//     class SettingWindowManager : public BasePanel<SettingWindowManager> {
//         Ref<Toggle> Sound;  // filled from content/templates/Setting_Window.xml, by name
//         void _OnPanelShown() override { Sound->set(AudioManager::Instance()->SoundControl); }
//         DESCRIBE(SettingWindowManager, fields(Sound))
//     };
//
// Screens are opened by their names. One that has to know something first takes it with a static operation of its own,
// OnShow, says its name in `kPanel`, and is opened with what it needs:
//
//     ShowPanel(PanelName::Setting_Window);
//     ShowPanel<HeroBreakManager>(hero);
#include "engine/core/component.h"
#include "engine/screen/sprites.h"

enum class PanelName : int;
class Image;

class AnyPanel : public Component {
public:
    PanelName CurrentPanelName{};
    bool NotNeedReturn = false;        // the back key passes it by
    bool NotNeedConsumeLable = false;  // hides the bar with the currencies while it is shown
    bool dontSaveOnLoad = false;       // isn't opened again after a level
    bool isWindow = false;
    Event<> function;  // what going back does here, instead of the usual

    // ---- Ways to other screens
    void ShowPanel(PanelName target, bool openMask = true);  // in place of this one, unless it is a window
    template <class Screen, class... Needs>
    void ShowPanel(Needs&&... needs) {
        Screen::OnShow(std::forward<Needs>(needs)...);
        ShowPanel(Screen::kPanel);
    }
    void leaveFor(PanelName target);  // the same, and going back from there doesn't lead here again
    void HidePanel(PanelName id);
    void HidePanelSelf();
    void BaseReturn();                     // the back button
    void InterfaceJump(PanelName target);  // if it is unlocked; else says when it will be

    // ---- What shows lists, stars and models
    // Cells named prefix0, prefix1 ...; the last row is filled up, and the parent made large enough.
    void CreatBackpackCell(ObjectRef cell, ObjectRef parent, int begin, int count, int rowLength,
                           Action<ObjectRef> each = {}, const std::string& prefix = "");
    template <class Record = int>
    void CheckCellnum(ObjectRef parent, int needed, int rowLength, int defaultRows,
                      std::vector<Record>* records = nullptr) {
        if (size_t left = trimCells(parent, needed, rowLength, defaultRows); records && records->size() > left)
            records->resize(left);
    }
    static void SetShowStar(const std::vector<ObjectRef>& stars, int count);
    static void SetShowStar(ObjectRef parent, int count);
    static void SetModel(ObjectRef parent, ObjectRef model);
    static void SetModelNotImmediate(ObjectRef parent, ObjectRef model);  // the old one stays until the frame ends
    void RotateModelParent(ObjectRef stand);                              // by the pointer's movement
    static void DealSelect(Ref<Image> image, const std::vector<Sprite>& sprites);
    static void SetSprite(Sprite normal, Sprite highlit, Ref<Image> clicked, Ref<Image>& current);
    void SetPanelLayer(int order);
    void DelayAction(float seconds, Action<> action);  // not if the panel is hidden before
    void BaseDebug(std::string text);

    void onCreated() override;
    void onEnabled() override;
    void onDisabled() override;

protected:
    virtual void _OnPanelCreated() {}
    virtual void _OnPanelShown() {}
    virtual void _OnPanelHidden() {}
    virtual PanelName CheckCondition(PanelName target);  // what opens instead; Null for nothing
    virtual void DoThingsWhenJump(PanelName) {}
    virtual void SetRedPoint() {}
    void goBack();  // for a `function` that sometimes does something else

private:
    void goOwnWay();
    static void refreshScreenBelow();
    size_t trimCells(ObjectRef parent, int needed, int rowLength, int defaultRows);
    static void putModel(ObjectRef parent, ObjectRef model, bool atOnce);
    Routine runLater(float seconds, Action<> action);
    DESCRIBED
};

template <class T>
class BasePanel : public AnyPanel {
public:
    // None if the panel was never opened.
    static Ref<T> Instance() {
        if (!Self.get()) Self = findFirst<T>();
        return Self.get();
    }
    void onCreated() override {
        Self = Ref<T>(static_cast<T*>(this));
        AnyPanel::onCreated();
    }
    void onDestroyed() override {
        if (Self.get() == Ref<T>(static_cast<T*>(this))) Self = Ref<T>();
    }

private:
    static inline Global<Ref<T>> Self;
};
