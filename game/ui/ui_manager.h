#pragma once
// Opens, stacks and closes the screens by their ids, and knows the way back:
//
//     UIManagerBase::Instances()->OpenPanel(PanelName::BackpackPanel);
//
// A screen is made from the template of its name when it is first opened.
#include "engine/base/ordered_map.h"
#include "engine/core/component.h"

enum class PanelName : int;

class UIManagerBase : public Component {
public:
    static Ref<UIManagerBase> Instances();  // made with the whole UI when first asked for; stays across scenes

    // With `Open` false the panel is only prepared.
    void OpenPanel(PanelName id, bool Open = true, bool openMask = true);
    template <class Screen, class... Needs>
    void OpenPanel(Needs&&... needs) {  // with what its OnShow takes
        Screen::OnShow(std::forward<Needs>(needs)...);
        OpenPanel(Screen::kPanel);
    }
    void HidePanel(PanelName id);
    void MyReturn();                         // the back key and the back buttons
    static bool CanOpenPanel(PanelName id);  // screens that live on the server need it
    static bool IsOnline();                  // there is a network, and the server has told the time

    bool JudgeWindow(PanelName id) const;
    ObjectRef JudgeHaveNormalPanel(std::string_view exceptName) const;  // the first shown screen of another name
    std::string JudgeHavePopUpWindow();                                 // the topmost window, or ""
    PanelName GetCurrentOpenPanel() const;                              // the hub when there is none
    PanelName GetPopOpenPanel() const;
    bool PanelOpen(PanelName window) const;

    // ---- Around a level
    void RecordUIPanel();
    void ResetUIPanel();
    void CleanUIPanel();
    void DeletePanel(PanelName id);  // from the history
    PanelName screenBefore(PanelName id) const;  // to which going back leads; Null: there is none
    void DestroyPanel(PanelName id);
    void DestroyPanel();  // all but those that stay

    void PlayBGM(PanelName id);

    OrderedMap<PanelName, ObjectRef> Panel;  // all that exist
    ObjectRef NormalParent, PopUpParent;
    std::vector<PanelName> UIPanel;  // the history: shown screens and windows, the latest last
    std::string transName;
    bool IsChangingScene = false;  // going back does nothing meanwhile

    struct BackStep {
        PanelName id;
        Action<> run;
    };
    static Global<std::vector<BackStep>> action;           // the back stack, the newest last
    static Global<std::vector<PanelName>> beDestroyPanel;  // not opened again after a level
    static Global<int> getSeverTimeCounts;

    void onCreated() override;
    void onLateFrame() override;
    DESCRIBED

private:
    ObjectRef make(PanelName id);
    void raise(ObjectRef window, bool openMask);
    void lowerMask();
    void refuse();
    std::vector<PanelName> uiPanelCache;
};
