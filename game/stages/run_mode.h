#pragma once
// The run: a road in the sky that is built ahead of the hero and dropped behind him. He runs by himself; the player
// jumps. Coins are his at once, gears take hearts.
#include "engine/core/component.h"

class Animator;
class Mover;

// The hero who runs. His place and everything else about him is authored in content/scenes/RunMode.xml.
ENUM(RunModelPlayerStateType, Run, Jump, Dead, Win, Show)
class RunModelPlayer : public Component {
public:
    using State = RunModelPlayerStateType;
    State curStateType = State::Show;
    int Hp = 3, curHp = 0;               // hearts
    float moveSpeed = 10, speedUp = 0;   // metres a second, and how much faster he gets in a second
    float jumpHeight = 10;               // the speed of a jump upward
    float gravity = 20;                  // ten times as much when he falls
    float jumpOverAnimtorPercent = .5f;  // of the jump; from there on his feet hang down again
    float curSpeedY = 0;
    bool isSuccess = false;
    bool isIncrese = false;  // nothing hurts him
    ObjectRef flashMaterial;

    void SetJump();
    void SetReceiveAttack(int attack);
    void setSuccess();
    void SetState(State state);
    void SetInit() { SetState(State::Show); }
    ObjectRef Transform() const { return object(); }

    void onCreated() override;
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    void fall(bool isGrounded);
    Ref<Animator> animator;
    Ref<Mover> body;
};

class RunModelCameraManager : public Component {
public:
    static Global<Ref<RunModelCameraManager>> Instance;
    Ref<::RunModelPlayer> RunModelPlayer;
    Vec3 attachV3;              // where it hangs, seen from him
    float maxFollowLimitY = 0;  // it doesn't bob with lower jumps
    float cameraMoveSpeed = 1;

    void onCreated() override;
    void onLateFrame() override;
    DESCRIBED

private:
    Vec3 followV3;
};

// A piece of the road.
class TrackInfo : public Component {
public:
    ObjectRef endPoint;  // where the next one begins
    DESCRIBED
};

class TrackManager : public Component {
public:
    std::string trackPrefab;
    std::vector<std::string> sceneProrps;  // templates of what comes towards him
    float creatIntervalTm = 2;             // seconds from one to the next
    float creatPostionZ = 60;              // how far ahead of him they appear
    Ref<::RunModelPlayer> RunModelPlayer;
    std::vector<Ref<TrackInfo>> trackInfos;  // behind him, under him, ahead of him

    void onCreated() override;
    void onFrame() override;
    DESCRIBED

private:
    void letHimIn();
    void addTrack(Vec3 at);
    void addProp();
    double nowTime = 0;  // of the last prop
};

ENUM(ScenePropType, 金币, 齿轮)
class SceneProp : public Component {
public:
    ScenePropType scenePropType = ScenePropType::金币;
    float destroyTm = 10;  // seconds it stays
    int curAttack = 1;     // hearts a gear takes

    void onEnabled() override { object()->destroyAfter(destroyTm); }
    void onFrame() override;
    void onContact(ObjectRef other) override;
    DESCRIBED
};
