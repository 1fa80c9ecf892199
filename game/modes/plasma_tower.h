#pragma once
// The plasma tower: eight towers that open one after the other, each with a boss at its top. Up to three heroes go;
// those who win there rest for the day. Only a win counts as one of the day's fights. Each tower names three heroes,
// and each of them who is in the winning team brings a device.
//     auto tower = PSTDataManager::Instance();
//     tower->getRoleCanBeUsed();  // who can go today
//     tower->ChooseRole(0);       // the first of them
#include "engine/base/dates.h"
#include "game/core/data_manager.h"

struct MapDropThings;
struct Play;

struct PSTSaveData {
    std::vector<int> SpecialRoles;  // whom it names today, without their skins
    bool isOpen = false, isPassed = false;
    int EnterTimes = 0;  // fights won today
    DESCRIBED
};
struct PSTData : PSTSaveData {
    int AwardGold = 0, AwardHonorCoin = 0, AwardBox = 0;
    Shared<HeroData> Boss;
};

class PSTDataManager : public SavedManager<PSTDataManager> {
public:
    static constexpr int kTowers = 8, kFirstMap = 200;
    std::vector<PSTData> TowerList;
    static Global<int> CurrentTower;  // the one that was chosen last
    PSTData& current() { return TowerList.at(size_t(*CurrentTower)); }
    int GetMaxScene() const;  // how many are open

    static int triesADay();  // of each tower
    bool canEnter(int tower) const { return TowerList.at(size_t(tower)).EnterTimes < triesADay(); }

    // ---- The team. Places in `RoleCanBeChosen` stand for its heroes
    Rows<HeroData> RoleChosen{3};    // none is an empty place
    Rows<HeroData> RoleCanBeChosen;  // those whom the tower names first
    void getRoleCanBeUsed();
    void ChooseRole(int id);  // into the first empty place
    void CancelChooseRole(int id);
    bool isChosen(int id) const;
    bool isChosenFinish() const;  // nobody else fits in
    bool isInSpecialList(const HeroData& role, int tower) const;
    void ReSetHero();  // nobody rests any more

    // ---- A win
    // The devices that heroes whom the tower names bring; another draw each time
    std::vector<int> getDropKyvex(int tower, const Rows<HeroData>& team) const;
    std::vector<MapDropThings> reward(const Play& fight) const;  // with them
    void CompleteLevel(const Play& won);

    // ---- Its days. They begin with the server's time; whoever asks about today goes this way
    static Ref<PSTDataManager> Today();
    void ResetData();
    static void ClearData() { Instance()->ResetData(); }
    void Init() override;
    DESCRIBED

private:
    void ReadData();
    void SavePSTData() const;
    void CreateSpecialRole();
    void RemoveChoosedRole(const Rows<HeroData>& team);  // they rest for the day
    void SortCurrentList(int tower);

    DateTime currentDate;         // the day to which these belong
    std::vector<int> usedRoleId;  // who won today, without their skins
    bool isJustRead = false;
};
