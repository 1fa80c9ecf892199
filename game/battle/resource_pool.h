#pragma once
// Copies of effects, bullets and enemies that fights use again and again. Whoever has taken one frees it by hiding it.
//     ResourcePool::Instance()->Spawn("Arrow", muzzle->worldPosition(), muzzle->worldRotation());
// A name is a template in templates/Prefab, or an effect. On weak devices it has fewer particles, or there is a second
// one for them, called NAME_low or NAME_lowst.
#include "engine/core/object.h"
#include "game/core/single_mono.h"

ENUM(PoolType, Normal, BuffIcon, Buff, Enemy)

class ResourcePool : public SingleMono<ResourcePool> {
public:
    // None, and a line in the log, if there is nothing of that name. `parent` is for labels on the screen.
    ObjectRef Spawn(const std::string& name, Vec3 position, Quat rotation, PoolType type = PoolType::Normal,
                    ObjectRef parent = {});
    ObjectRef role(const std::string& model);  // the body of a hero or boss, to be copied
    ObjectRef load(const std::string& name, PoolType type);  // the same of an effect, bullet or foe

    void init();        // before a level: its foes,
    void RoleInit();    // and the team with all that they throw
    void restPool();    // after it
    void hideAll();     // between two scenes of a level
    void clearField();  // after the fight: all but what can still be picked up

    static constexpr size_t KeepNum = 2;  // fewer copies than that are kept for ever
    float Checktime = 10;                 // others go after so many seconds without use

    void onCreated() override;
    void onFrame() override;
    DESCRIBED

private:
    struct TargetClass {
        ObjectRef Obj;                     // what is copied,
        ObjectRef ObjParentTF;             // and where the copies hang
        std::vector<ObjectRef> SpawnObjs;  // some may have been destroyed by others
        size_t CurI = 0;                   // where the next search begins
        float idle = 0;
        bool isMissing = false;
        ObjectRef GetSpawn(Vec3 position, Quat rotation, ObjectRef parent);
    };
    std::map<std::string, TargetClass> targets;
    std::map<std::string, ObjectRef> Roles;
    TargetClass& target(const std::string& name, PoolType type);
    void loadEffectsOf(ObjectRef body);
    Routine loadEnemies();
    Routine loadTeam();
};
