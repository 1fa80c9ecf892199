#pragma once
// The screen where skins are sold: the heroes who have some, and each skin on the hero, with what it changes.
//     SkinMailManager::ShowSkinRole = heroes->PreviewSkin(*hero, 2);
//     SkinMailManager::CurSkin = 2;
//     ShowPanel(PanelName::SkinMallPanel);
#include "engine/screen/widget.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class HeroStage;
class PriceButton;
class Tile;
class TileList;
struct HeroData;

class SkinMailManager : public BasePanel<SkinMailManager> {
public:
    static Global<Shared<HeroData>> ShowSkinRole;  // the skin that is tried on, as the hero would be in it
    static Global<int> CurSkin;                    // its place in his skins

    void ClickShowRoleSkin(int hero);
    void ChangeShowRoleSkin(int step);
    void ClickBuySkin();
    void ClickEqupmentSkin();
    void ShowSkinSkill();
    void OnPointDowm(int skill);
    void OnPonitUp();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void show(const Shared<HeroData>& hero, int skin);
    void UpdateRoleSkin();
    void SetBtnActive();
    void draw(int index, Ref<Tile> tile);

    Rows<HeroData> SkinRoleDataList;
    Shared<HeroData> hero;  // the record of the roster
    std::vector<int> SkinSkillList;

    Ref<TileList> Heroes;
    Ref<HeroStage> Stage;
    Ref<Label> SkinName, RoleName, Bonus, SkinEffect, Position, Tip, SkillDes;
    std::vector<ObjectRef> Facts, SkinSkillUIList, SkinQyality;
    Ref<PriceButton> BtnBuySkin;
    ObjectRef RoleStars, Left, Right, BtnEqumentSkin, HaveEqupmentSkin, Changes, SkillTip;
};
