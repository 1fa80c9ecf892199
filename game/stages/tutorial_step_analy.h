#pragma once
// Guides lead a new player by the hand: somebody says a few words, a finger points at what is to be pressed, and
// nothing else can be pressed meanwhile. Their steps stand in content/texts/guides.xml. Each can be left at any moment,
// and one that doesn't find its way lets the player go.
//     TutorialStepAnaly::Instance()->BeginTutorial("Teach22");
#include "engine/core/shared.h"
#include "engine/screen/controls.h"
#include "game/core/single_mono.h"

struct Tutorial {
    std::string Dialogue, Speaker;  // somebody says this; a tap goes on
    std::string ButtonPath;         // to be pressed: an object's name or the end of its path
    std::string NameIn3D;           // the same for a building of the town
    std::string Tips;               // what the finger says
    std::string Until;              // shown when the step is done; else a press is enough
    bool IsLit = false;             // nothing gets dark: there is something to look at
    int DragTo = -1;                // a hero is to be dragged on this stand of the team
    std::string Flag;               // of the guides that the hub begins; set to Value when the step is done
    int Value = 0;
    DESCRIBED
};

class TutorialStepAnaly : public SingleMono<TutorialStepAnaly> {
public:
    static Ref<TutorialStepAnaly> Instance();  // it stands in the root of all screens
    static Global<bool> TutorialPlaying;
    static Global<bool> noTutorial;  // none begins in this run
    static bool isOff();             // for this or another reason
    static bool isLeading();         // it goes on, or begins as soon as the player is in town

    void BeginTutorial(const std::string& name);
    static void BeginOnce(const std::string& flag, const std::string& name);  // the flag is set also if no guide begins
    void PlayTutorial(int ID);
    void EndTutorial();
    const Tutorial* GetCurrentTutorial() const;
    void BtnOfSkipThisStep();
    void BtnOfCtrlSpeak();
    void GoBack();  // if that is what he is asked for
    // The player has come to the town: the guide that is due begins as soon as nothing lies over it.
    void WelcomeToHub();
    void onFrame() override;
    DESCRIBED

private:
    static std::string guideForHub();  // that is due there
    void BeginForHub();
    void welcome();
    void next();
    void nod();  // who speaks, at the beginning of each line
    void look();
    void point(ObjectRef thing);
    void release();            // nothing is covered any more
    ObjectRef target() const;  // none if something lies over it

    std::string current;  // the guide
    std::vector<Tutorial> CurrentTutorial;
    int CurrentStepID = 0;
    ObjectRef Threshold;  // over the town while a guide is due there
    ObjectRef Layer, DialogueBox, GreenBox, Finger, TipsBox, Skip;
    std::vector<ObjectRef> Masks;  // around what is to be pressed
    Ref<Label> DialogueText, SpeakerName, TipsText;
    Ref<Image> SpeakerFace;
    ObjectRef listened;  // whose press is waited for
    double since = 0;    // what the step is about was last seen, in real time
    double inHub = 0;    // he came there; 0: he has been welcomed
};
