#pragma once
// The guild's place. Who was here today sits, talks and strolls about; the player's hero runs to where he taps, and
// into the two houses that open tasks and shop.
#include "engine/core/component.h"
#include "game/guild/union_records.h"

class Animator;
class Camera;
class NavAgent;
struct HeroData;

// A seat, or where somebody stands, and what he does there.
class HallPlace : public Component {
public:
    std::string does = "Idle";
    DESCRIBED
};

// One who walks about in the hall.
class Unioner : public Component {
public:
    void SetMove(Vec3 point);
    void SetMove(Ref<HallPlace> to);
    void appearAt(Ref<HallPlace> there);
    Ref<HallPlace> goal;  // where he is, or goes

    void onCreated() override;
    void onFrame() override;
    DESCRIBED

protected:
    Ref<Animator> anima;
    Ref<NavAgent> agent;
    std::string gait = "Walk";
    bool isRun = false;

private:
    void rest();
};

// The player's hero: goes where the finger points, also while it moves.
class UnionPlayerController : public Unioner {
public:
    void onCreated() override;
    void onFrame() override;
    DESCRIBED

private:
    enum class UIChooseType { Kejita, Shangcheng };
    void goTo(Vec2 point);
    std::optional<UIChooseType> choseType;  // the house he is on his way to
    Vec3 targetPoint;
};

class UnionRoleManager : public Component {
public:
    static Ref<UnionRoleManager> Instance();  // none while another place is shown
    static Ref<UnionRoleManager> Enter();     // goes there at once, if need be
    void CreatUnionMembers();                 // the hall is cleared and fills anew
    void ClearModel();

    std::vector<UnionModelInfo> unionRoles;  // as the service told them last
    std::vector<ObjectRef> unioners;         // those who have come in
    ObjectRef Role;                          // the player's hero
    Ref<Camera> UionCamera;                  // goes sideways with him
    ObjectRef startPoints;
    std::vector<Ref<HallPlace>> Points;
    float RandomTarget = 5;         // seconds between two strolls
    std::vector<ObjectRef> crests;  // where the guild's crest hangs

    void onCreated() override;
    void onFrame() override;
    DESCRIBED

private:
    void GetModel(const UnionModelJson& reply);
    Routine CreatModel();
    ObjectRef comeIn(const std::string& name, const HeroData& hero);
    Ref<HallPlace> freePlace() const;
    void stroll();
};
