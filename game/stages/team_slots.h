#pragma once
// The three places of a team on a page. A drag swaps two of them; what a tap does is the page's.
//     <TeamSlots name="Team"/>
//     Team->moved.add(this, [this](int from, int to) { std::swap(team[from], team[to]); showTeam(); });
//     Team->show(team);
#include "engine/screen/controls.h"
#include "game/core/table_reader.h"

class Tile;
struct HeroData;

class TeamSlots : public Component {
public:
    bool needsLeader = true;  // the first hero only changes places with another one
    Event<int> pressed;
    Event<int, int> moved;  // who was at the first place was dropped on the second, which may be empty

    void show(const Rows<HeroData>& heroes);
    void Press(int slot) { pressed(slot); }
    void BeginDrag(int slot);
    void EndDrag();
    void onFrame() override;
    void onDisabled() override;
    DESCRIBED

private:
    bool takes(int slot) const;  // who is being dragged
    std::vector<ObjectRef> Slots;
    ObjectRef Carried;
    Rows<HeroData> team;
    int from = -1;
};

// What the first of a team does for all: a picture that tells it while it is pressed.
//     <CaptainSkill name="Captain"/>     Captain->show(team[0]);
class CaptainSkill : public Component {
public:
    void show(const Shared<HeroData>& captain);
    void Tell();
    void Hush() { SkillInfo->hide(); }
    void onDisabled() override { Hush(); }
    DESCRIBED

private:
    Ref<Image> Icon;
    Ref<Label> Text;
    ObjectRef SkillInfo;
    std::string describe;
};

// The player's own team on a page from which it goes to fight, with what his VIP level adds to what it brings home.
//     <MainTeam change="ClcikRepalceHero"/>
class MainTeam : public Component {
public:
    void onCreated() override;
    void onEnabled() override;
    void onDisabled() override;
    DESCRIBED

private:
    void showTeam();
    void RefreshVIPAddtionUI();
    Ref<TeamSlots> Team;
    Ref<Button> Change;
    Ref<CaptainSkill> Captain;
    Ref<Label> currentAddtion, nextAddtion;
};
