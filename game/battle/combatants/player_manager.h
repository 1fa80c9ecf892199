#pragma once
// The fight team on the field: brings it there, and says which of its heroes the player steers.
#include "game/battle/combatants/player.h"

struct Play;

class PlayerManager : public Component {
public:
    static Global<Ref<PlayerManager>> Instance;  // of this scene
    std::vector<ObjectRef> playerBitthPoint;     // the first is the steered hero's; its height is the ground's
    ObjectRef RandomPt;                          // where a guest comes
    std::vector<Ref<Player>> roleList;           // in the order of the team
    Ref<Player> curRadomRole;                    // the guest
    std::vector<Ref<Player>> clones;
    bool isInit = false, IsTest = false;
    std::string roleName;  // who comes in a test scene

    static Global<Ref<Player>> curPlayer;      // whom the player steers; none outside fights
    static Global<int> RoleID;                 // his place in roleList
    static Global<bool> isAutomod;             // he fights by himself
    static Global<bool> isClickMove;           // the player likes to walk by tapping the ground
    static Global<bool> willShow;              // the heroes enter with a show: this is a level's first scene
    static Global<bool> isTry;                 // with heroes on loan
    static Global<std::vector<int>> noPassID;  // who has used his second chance in this level
    static Global<int> curModel;               // the form in which he comes to the next scene; -1: his own
    static bool walksByTaps();                 // and does: against players all have the stick
    static void ClearData();                   // before a level
    static void tellEnd(Play& play);           // how long it took, and what is left of everybody
    static bool isSteered(const RoleBase& role) { return curPlayer.get() == Ref<RoleBase>(&role); }
    static bool movesCamera(const RoleBase& role);  // his blows and skills do

    void choseRole(int i, bool isdead);
    void summonAssistant(int i);
    void Relive();
    void ChangeAutoMod(bool on);
    void RandomRoleEnter(bool showUI);
    void CreatRandomRole();
    void NewCreatFightRole();
    std::vector<Ref<Player>> present() const;  // who is on the field and can be struck

    void onStarted() override;
    void onFrame() override;
    void onDisabled() override;
    DESCRIBED

private:
    struct Member {
        std::string model;
        int id;
    };
    std::vector<Member> team;
    void getRoles();
    void InstatiateRole();
    void CreatTryHero();
    Ref<Player> spawn(const std::string& model, int id, ObjectRef at, const std::function<void(RoleInfo&)>& before);
    void swapInHonourBattle(int i);
    void leave(Player& hero);
};
