#pragma once
// Motions that are authored on the widgets themselves. They begin anew each time their object is shown, and stop when
// it is hidden.
#include "engine/core/tween.h"
#include "engine/screen/controls.h"

// The short way, full turns, and added to where it stands: about the world's axes or its own.
ENUM(RotateKind, Fast, FastBeyond360, WorldAxisAdd, LocalAxisAdd)

class DoSth : public Component {
public:
    bool IgnoreTime = false;  // goes on while the game stands still
    bool doScale = false, doMove = false, doFade = false, doAlpha = false, doRotate = false;

    Vec3 startScale{1, 1, 1}, endScale{1, 1, 1};
    float Slife = 0, ScaleDelay = 0;
    bool ScaleLoop = false;
    int ScaleLoopTimes = -1;
    Loop ScaleType = Loop::Restart;
    Ease ScaleEaseType = Ease::Out;
    Event<> ScaleCompleteFuntion;

    Vec3 startPos, endPos;
    float Mlife = 0, MoveDelay = 0;
    bool MoveLoop = false;
    int MoveLoopTimes = -1;
    Loop MoveLoopType = Loop::Restart;
    Ease MoveEaseType = Ease::Out;
    Event<> MoveCompleteFuntion;

    float startFade = 0, endFade = 1;  // of its picture
    float Flife = 0, FadeDelay = 0;
    bool FadeLoop = false;
    int FadeLoopTimes = -1;
    Loop FadeLoopType = Loop::Restart;
    Event<> FadeCompleteFuntion;

    float startAlpha = 0, endAlpha = 1;  // of all that hangs below
    float ALife = 0, AlphaDelay = 0;
    bool AlphaLoop = false;
    int AlphaLoopTimes = -1;
    Loop AlphaLoopType = Loop::Restart;
    Event<> AlphaCompleteFuntion;

    Vec3 StartRotate, EndRotate;
    float Rlife = 0, RotateDelay = 0;
    bool RotateLoop = false;
    int RotateLoopTimes = -1;
    Loop RotateLoopType = Loop::Restart;
    RotateKind RotateMode = RotateKind::Fast;
    Event<> RotateCompleteFuntion;

    void Scale();
    void Move();
    void Fade();
    void Alpha();
    void Roate();

    void onEnabled() override;
    void onDisabled() override;
    DESCRIBED

private:
    void play(Tween tween, float delay, bool loops, int times, Loop kind, Event<>& complete);
};

// Fades all that hangs below, along a curve.
class DOAlpha : public Component {
public:
    bool IgnoreTime = false;
    float startAlpha = 0, endAlpha = 1, ALife = 0, AlphaDelay = 0;
    bool AlphaLoop = false;
    int AlphaLoopTimes = -1;
    Loop AlphaLoopType = Loop::Restart;
    Curve curve;

    void onEnabled() override;
    void onDisabled() override;
    DESCRIBED
};

// Grows and shrinks for ever.
class BreathButton : public Component {
public:
    float breathSize = .1f, breathRate = 1;  // seconds in one direction
    void onStarted() override;
    DESCRIBED
};

// Grows under the finger.
class ButtonEffect : public Component {
public:
    bool DoScale = false;
    Vec3 StartScale{1, 1, 1}, EndScale{1.2f, 1.2f, 1.2f};
    void onCreated() override;
    void onDisabled() override { goBack(); }
    DESCRIBED

private:
    void goBack();
};
