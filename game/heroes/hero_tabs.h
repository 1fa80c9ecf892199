#pragma once
// The pages of a hero's screen. Each shows one side of him. The open one is filled again whenever he, or what the
// player owns, has changed: then it also sees by itself what has grown, and celebrates it.
#include "engine/screen/widget.h"
#include "game/core/table_reader.h"

class GoodsTip;
class PriceButton;
class RecyclingList;
class Tile;
struct HeroData;
struct SkillData;

class HeroTab : public Component {
public:
    virtual void show(const Shared<HeroData>& hero) = 0;
};

// How strong he is, and what his next level, star or break takes.
class HeroInformation : public HeroTab {
public:
    void show(const Shared<HeroData>& hero) override;
    void OnPointerDownOfAttribute(int id);  // says what it is worth in a fight
    void OnPointerUpOfAttribute();
    void onDisabled() override;
    DESCRIBED

private:
    void showLevel(const HeroData& hero);
    void showFragments(const HeroData& hero);
    void UpdateAddLevelBtn(const HeroData& hero);
    void celebrate(const HeroData& hero, const std::vector<int>& values);

    Ref<Label> Level, ExpNum, HerosDebrisNum, HerosQualityHint;
    Ref<Box> EXP, DebrisBar;
    Ref<Tile> HerosIcon;
    std::vector<ObjectRef> Facts;
    ObjectRef MaxLevelTip, GrowthGiftButton, BtnPlayVideo, BtnAdd, advancedButton, heroBreakButton, AddDebris,
        expPanelRedDot;
    Ref<GoodsTip> AttributeTip;

    Shared<HeroData> role;
    int shownLevel = 0;  // 0: nothing yet
    std::vector<int> shownValues;
};

// The six that he learns with his stars, and what he does as a captain. One of them is told about.
class HeroSkills : public HeroTab {
public:
    void show(const Shared<HeroData>& hero) override;
    void Choose(int slot);
    void BtnAddSkillLv();
    void onDisabled() override;
    DESCRIBED

private:
    enum { Passive = 3, Captain = 6 };
    Shared<SkillData> skillAt(int slot) const;  // his own, or what he will learn
    bool knows(int slot) const;
    void showDetail();

    std::vector<ObjectRef> Skill;
    Ref<Label> SkillName, SkillType, SkillDes, SkillEffect, SkillTipInfo;
    ObjectRef LevelUp, SkillTip;
    Shared<HeroData> role;
    int curSkillIndex = 0, shownLevel = 0;
};

// Eight places for runes, which open with his level, and what all of them give.
class HeroRunes : public HeroTab {
public:
    void show(const Shared<HeroData>& hero) override;
    DESCRIBED

private:
    std::vector<ObjectRef> Bless, Facts;
};

// His skins: a chosen one is tried on. Wearing one changes his record, which stays the same one.
class HeroSkins : public HeroTab {
public:
    void show(const Shared<HeroData>& hero) override;
    void ChangeSkin(int place);  // in his skins
    void BtnOfEquipSkin();
    void BtnOfBuySkin();
    void OnClickOpenUpgradeSkinPanel();
    void onClickOpenStrengthSkinPanel();
    void onDisabled() override { shownSkin = -1; }
    DESCRIBED

private:
    void fill(int place, ObjectRef cell);
    void UpdateBuySkinButton();

    Ref<RecyclingList> SkinList;
    ObjectRef Equip, Worn, Own;
    Ref<PriceButton> Buy;
    Ref<Label> Tip;
    Shared<HeroData> role;
    int shownSkin = -1;
};
