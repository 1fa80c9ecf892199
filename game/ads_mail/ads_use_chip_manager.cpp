#include "game/ads_mail/ads_use_chip_manager.h"

#include "engine/base/text.h"
#include "engine/screen/widget.h"
#include "game/ads_mail/video_play_manager.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_height.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

Global<Shared<HeroData>> AdsUseChipManager::levelRole;
DESCRIBE_TYPE(AdsUseChipManager, fields(roleIcon, roleName, expShow, Height, BtnPlay, HideBtnPlay), calls(BtnPlayVideo))

bool AdsUseChipManager::isWanted(const HeroData& hero) {
    return hero.Level < hero.MaxLevel() && VideoPlayManager::isOffered(VideoPosEnum::额外经验);
}

void AdsUseChipManager::_OnPanelShown() {
    if (!levelRole.get()) levelRole = RoleDataManager::Instance()->RoleList.front();
    Height->begin(*levelRole.get());
    ShowRoleUI();
}

void AdsUseChipManager::ShowRoleUI() {
    auto& hero = *levelRole.get();
    const bool isWanted = AdsUseChipManager::isWanted(hero);
    const int need = RoleDataManager::Instance()->getRoleLevelUpExp(hero);
    roleIcon->showHero(hero);
    roleName->text = hero.RoleName;
    expShow->text = need > 0 ? fillIn("经验 {0}/{1}", withCommas(hero.RoleExp), withCommas(need)) : "已满级";
    BtnPlay->setActive(isWanted);
    HideBtnPlay->setActive(!isWanted);
    HideBtnPlay->below<Label>(Hidden::With)->text = need > 0 ? "今天的视频都看完了" : "已经满级了";
}

void AdsUseChipManager::BtnPlayVideo() {
    VideoPlayManager::PlayVideo(VideoPosEnum::额外经验, Action<>(this, &AdsUseChipManager::take));
}

void AdsUseChipManager::take() {
    auto heroes = RoleDataManager::Instance();
    auto& hero = *levelRole.get();
    heroes->AddExp(hero, kExperience, true);
    heroes->LevelUp(hero, true);
    sayTip("视频观看成功,获取额外经验");
    Height->glideTo(hero.Level, hero.RoleExp);
    ShowRoleUI();
    if (auto page = HerosPanelManager::Instance(); page && page->active()) page->UpdateHerosPanelInfo();
    FightTeam::Instance()->ShowPower(levelRole.get());
}
