#include "game/ads_mail/ads_skin_manager.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/screen/widget.h"
#include "game/cards_skins/test_skin_end_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/flow/current_play.h"
#include "game/flow/play.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"

static constexpr const char* SAVE_TODAY_NUM = "skinad";
Global<Action<>> AdsSkinManager::PlayEndFunction_2;
Global<Shared<HeroData>> AdsSkinManager::DemoRole;
DESCRIBE_TYPE(AdsSkinManager, fields(Stage, SkinName), calls(BtnPlay))
static const AtReset skinTrials("AdsSkinManager::ClearData", AdsSkinManager::ClearData);

int AdsSkinManager::GetReaminNum() {
    constexpr int kADay = 3;
    return MPlayerPrefs::GetInt(SAVE_TODAY_NUM, kADay);
}
void AdsSkinManager::ClearData() { MPlayerPrefs::DeleteKey(SAVE_TODAY_NUM); }

void AdsSkinManager::_OnPanelShown() {
    auto heroes = RoleDataManager::Instance();
    SkinRole = DemoRole.get() ? DemoRole.get() : heroes->RoleList.front();
    if (auto missing = heroes->GetNoBuySkinList(*SkinRole); !missing.empty()) {
        SkinRole = heroes->PreviewSkin(*SkinRole, indexOf(SkinRole->skins, Random::of(missing)));
    }
    Stage->present(*SkinRole);
    SkinName->text = SkinRole->BackIcon;
}

void AdsSkinManager::BtnPlay() {
    HidePanelSelf();
    if (!CurrentPlay::isInGame) return;  // it was only looked at
    MPlayerPrefs::SetInt(SAVE_TODAY_NUM, GetReaminNum() - 1);
    Play::now->team.front() = SkinRole;
    std::exchange(PlayEndFunction_2.get(), {})();
    TestSkinEndManager::OnShow(SkinRole);
    CurrentPlay::showSkinDiscount = true;
}
