#pragma once
// What the hero's page shows of his ties: a card for each part, and all that he inherits. It stands in a template as
// <Use template="HeroTies"/>; the page says whose ties they are:
//     Ties->show(hero);
#include "game/heroes/hero_tabs.h"
#include "game/heroes/ties_data_manager.h"

class TiesRoleUI : public Component {
public:
    ObjectRef unLock, canUnLock, locked;            // one of them is shown
    ObjectRef btnOpenTies, btnOpenMask;             // the mask: the friend has too few stars
    Ref<Group> Step;                                // what is done next, in grey under the mask
    Ref<Label> tiesLevel, tiesName, condition;      // "拥有3星青禾"
    Ref<Label> attribute1, attribute2;              // percent
    std::vector<Ref<Image>> headIcon, consumeIcon;  // the second head is grey while the condition isn't met
    std::vector<Ref<Label>> consumeNum;

    void show(const HeroData& hero, int part);
    DESCRIBED
};

class TiesUI : public HeroTab {
public:
    Ref<Label> lifeValue, attackValue, mdValue, pdValue, critValue, dodgeValue;
    std::vector<Ref<TiesRoleUI>> roleUI;
    Ref<Image> lightBox;  // filled by how many are opened

    void show(const Shared<HeroData>& hero) override;
    void BtnOfOpenLock(int part);
    void BtnOfUpgradeLock(int part);
    DESCRIBED

private:
    void changed();
    Shared<HeroData> hero;
};
