#pragma once
// All heroes of the game, owned or not, and the showcase of each: his skins, his skills, and how to get him.
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class GoodsTip;
class HeroStage;
class Image;
class Label;
class RecyclingList;
class Tile;
class Toggle;
struct HeroData;

class HerosMapPanel : public BasePanel<class HerosMapPanel> {
public:
    static Global<Rows<HeroData>> newList;  // the heroes of the chosen tab, which the showcase leafs through
    static Global<bool> IsNeedUpdate;       // it begins with all heroes again

    void BtnSelectPanel(int tab);
    void BtnOfClickIcon(int index);
    void onFrame() override;
    DESCRIBED

private:
    enum Tab { Owned, All = 4 };  // between them the kinds
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void fill(int index, ObjectRef cell);

    std::vector<Ref<Toggle>> Tabs;
    Ref<RecyclingList> Heroes;
    Ref<Label> Count;
    ObjectRef Nobody;
    int tab = All, perLine = 0;
};

class HeroShowManager : public BasePanel<HeroShowManager> {
public:
    static Global<Shared<HeroData>> role;  // one of the gallery's

    void ClickShowSkin(int skin);
    void ClickCangerRole(int step);
    void PointDownShowSkillInfo(int skill);
    void PointUpClosekillInfo();
    void BtnOfShowGetWay();
    void BtnOfShowSKill();
    void BtnOfShowSKillScene();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void InitData();
    void showWay();  // to him, or to his fragments

    std::vector<Ref<Tile>> HeroShowUIList;
    std::vector<Ref<Image>> Skills;
    Ref<HeroStage> Stage;
    Ref<Image> Tag;
    Ref<Label> Name, RoleName, Race, GetDiffcultValue, MaxPower, Describ, CurSkinIsHave, SkillDec;
    ObjectRef Stars, SkinQyality, BtnBuySkin, SkillDecGo, Others, Way;
    Shared<HeroData> CurSkin;
};
