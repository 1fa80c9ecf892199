/*
 * Keeps the three places of the fight team and reports changes in power. ReadTeam must run first,
 * since the other methods work on the lists it fills. ToPlayRole holds the heroes and ToPlayRoleID
 * their ids by the same places, with -1 for an empty one; changing or swapping a place touches
 * both and saves the ids at once.
 */
#include "game/heroes/fight_team.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/core/save_data_manager.h"
#include "game/flow/main_panel.h"
#include "game/heroes/improve_power.h"
#include "game/heroes/role_data_manager.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<std::map<int, int>> FightTeam::lastPowerDic;

static constexpr const char *kTeam = "playList", *kOldTeam = "TeamPanelToPlayList";

// Looks for the team under the present key first. A list found only under the old key is saved
// under the new one, so later reads take the first way; with neither, the demo team is saved and
// used.
Rows<HeroData> FightTeam::ReadToPlayList() {
    auto heroes = RoleDataManager::Instance();
    bool isNew = false;
    if (MPlayerPrefs::HasKey(kTeam)) {
        ToPlayRoleID.clear();
        for (auto& id : splitNonEmpty(MPlayerPrefs::GetString(kTeam), "_")) ToPlayRoleID.push_back(readInt(id, -1));
    } else if (SaveDataManager::HasKey(kOldTeam)) {
        ToPlayRoleID = SaveDataManager::ReadData<std::vector<int>>(kOldTeam);
        SaveToPlayList(ToPlayRoleID);
    } else {
        isNew = true;
        ToPlayRoleID = DemoRoleID;
        SaveToPlayList(ToPlayRoleID);
    }
    // Forces exactly three places: "5_8" becomes 5, 8, -1, and a longer list is cut.
    ToPlayRoleID.resize(3, -1);
    Rows<HeroData> team;
    for (int id : ToPlayRoleID) team.push_back(heroes->FindRoleInRolelist(id));
    if (!team[0] && !isNew)  // somebody has to lead
        for (auto& hero : heroes->ScreenRole(AttributeEnum::RoleIsOwn))
            if (!contains(team, hero)) {
                team[0] = hero;
                break;
            }
    return team;
}

void FightTeam::ReadTeam() {
    ToPlayRole = ReadToPlayList();
    ImprovePowerManager::CalculateTotalPower();  // what the player sees is known, and no news
}

// A place outside the team is logged and changes nothing. An empty role clears the place. Its id
// has to be read before the role is moved into the list, which leaves the parameter empty.
void FightTeam::ChangeToPlayList(int pos, Shared<HeroData> role, bool showPower) {
    if (pos < 0 || pos >= int(ToPlayRole.size())) return MDebug::LogError("参数错误");
    ToPlayRoleID[pos] = role ? role->RoleID : -1;
    ToPlayRole[pos] = std::move(role);
    SaveToPlayList(ToPlayRoleID);
    if (showPower) ShowPower();
}

void FightTeam::swapPlaces(int one, int other) {
    std::swap(ToPlayRole.at(size_t(one)), ToPlayRole.at(size_t(other)));
    std::swap(ToPlayRoleID.at(size_t(one)), ToPlayRoleID.at(size_t(other)));
    SaveToPlayList(ToPlayRoleID);
}

// Must match how ReadToPlayList splits the text: 5, 8, -1 is stored as "5_8_-1".
void FightTeam::SaveToPlayList(const std::vector<int>& playList) {
    MPlayerPrefs::SetString(kTeam, join(playList, "_"));
}

bool FightTeam::HasFullTeam() const {
    if (std::ranges::all_of(ToPlayRoleID, [](int hero) { return hero >= 0; })) return true;
    TipsWindow::Instance()->CreatPopWindow("少于三个角色不能进入战斗", {}, {});
    return false;
}

// Empty places and heroes without a positive id add nothing.
int FightTeam::GetTotalPower() const {
    int power = 0;
    for (auto& hero : ToPlayRole)
        if (hero && hero->RoleID > 0) power += hero->CurrentPower();
    return power;
}

// If OnShow declines, no window opens.
void FightTeam::ShowPower(const Shared<HeroData>& role) {
    if (MainPanelManager::IsFromGetHeroPanel) return;  // a new hero is being welcomed; his page asks again when it goes
    if (!ImprovePowerManager::OnShow(role)) return;
    auto ui = UIManagerBase::Instances();
    ui->HidePanel(PanelName::ImprovePower_Window);  // it may still count up to an earlier power
    ui->OpenPanel(PanelName::ImprovePower_Window, true, false);
}
