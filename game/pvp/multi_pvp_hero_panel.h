#pragma once
// Who goes into the next honour battle: three heroes with what earlier fights have left of them. The team is kept from
// fight to fight; who can't go on drops out of it.
#include "engine/screen/widget.h"
#include "game/core/table_reader.h"
#include "game/pvp/multi_hero_cell.h"
#include "game/ui/base_panel.h"

class TeamHall;

class MultiPvpHeroPanel : public BasePanel<MultiPvpHeroPanel> {
public:
    static constexpr size_t TEAM_COUNT = 3;
    static Global<std::vector<int>> idList;  // the order in which heroes are shown, for the rest of the run

    void ChooseRole(int i);      // one of those who are offered
    void RemoveRole(int place);  // of the team
    void BtnOfFight();
    DESCRIBED

protected:
    virtual std::vector<int> savedTeam() const;
    virtual void saveTeam(const std::vector<int>& heroes);

private:
    void _OnPanelShown() override;
    void leave();  // a day has begun
    void showTotals();
    void offerHeroes();
    void restoreTeam();
    void save();
    void draw();
    void OpenTeamHead();

    struct Offer {
        Shared<HeroData> hero;
        MultiHeroData state;
        float life = 1;  // the part of it that he has left
    };
    const Offer* find(int hero) const;  // by his own id; none if he isn't offered, or can't go
    std::vector<Offer> myRoles;
    std::array<int, TEAM_COUNT> saveIds{};  // heroes by their own ids, -1 where nobody is

    Ref<TeamHall> Hall;
    Ref<HeroChoice> Heroes;
    Ref<Label> allNum, winNum, fallNum, winRate;
    std::vector<Ref<Box>> Lives;  // over the team
    ObjectRef NobodyFits, LifeLasts, Start;
};

// A second form of it, whose team lasts until the game ends. Only the developers' page "Honour" leads here.
class MultiPVPReadyPanel : public MultiPvpHeroPanel {
public:
    static Global<std::vector<int>> HeroTeamIDs;
    DESCRIBED

private:
    std::vector<int> savedTeam() const override { return HeroTeamIDs; }
    void saveTeam(const std::vector<int>& heroes) override { HeroTeamIDs = heroes; }
};
