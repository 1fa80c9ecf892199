#pragma once
// The little theatre in which the publisher's films are shown: short plays of our own, with the game's figures. Each is
// a template in content/templates/films, and a name in the list of FilmScreen.xml. The theatre lies over everything,
// and goes on while the game stands still.
#include "engine/core/animator.h"
#include "engine/screen/widget.h"

class FilmStory;

class FilmScreen : public Component {
public:
    static Ref<FilmScreen> Instance();  // stands in the root of all screens, hidden while no film is wanted

    void Await();                 // closed curtains, until the film comes
    void Play(std::string film);  // the publisher sends it: {"unit": .., "revert": ..}
    void Show(int number);        // one of the list, for nothing
    bool Close();                 // whoever has waited knows how it went. Whether the player had left early
    void AskToLeave();
    static bool GoBack();  // the back key asks, too. False if no film is on

    // ---- At once, also for scripts
    void End() { tell("ended"); }
    void Leave();
    void Fail() { tell("failed"); }

    void onFrame() override;
    DESCRIBED

private:
    void tell(const char* outcome);

    std::vector<std::string> stories;
    ObjectRef Awaited;  // shown while somebody waits for how it goes, and the game with him
    ObjectRef Stage, Waits, Sign, Exit;
    Ref<Animator> Curtains;
    Ref<Label> Title, Says, Left;

    Ref<FilmStory> story;  // none: nothing is played
    std::string unit;      // what the publisher calls it
    size_t last = 0;
    bool isLeft = false;
};

// On the root of a play, whose animator is its script: it moves the figures, and writes here what is told.
class FilmStory : public Component {
public:
    std::string title, says;
    DESCRIBED
};

// A figure in a play. What it does is the state of its animator, so that the script can change it.
class FilmActor : public Component {
public:
    int hero = 0;  // whose look it has; 0: that of its figure
    std::string does = "Idle";
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    std::string shown;
};
