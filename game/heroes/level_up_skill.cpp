#include "game/heroes/level_up_skill.h"

#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/ads_mail/ads_egy_sup_manager.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skill_data_manager.h"
#include "game/items/items_manager.h"
#include "game/ui/price_button.h"

Global<Shared<HeroData>> LevelUpSkillManager::LevelUpSkillRole;
Global<int> LevelUpSkillManager::CurLevelSkillIndex;
DESCRIBE_TYPE(LevelUpSkillManager, fields(skillIcon, skillName, DescText, Now, After, Sure),
              calls(ClickSure, ClickCancel))

Shared<SkillData> LevelUpSkillManager::skill() const {
    return LevelUpSkillRole->OwnSkills.at(size_t(CurLevelSkillIndex));
}

void LevelUpSkillManager::ShowSkillInfo() {
    if (!LevelUpSkillRole.get()) LevelUpSkillRole = RoleDataManager::Instance()->RoleList.front();
    auto now = skill();
    if (!now) return;
    skillIcon->sprite = skillSprite(*now);
    skillName->text = now->Name;
    DescText->text = SkillDataManager::getSkillDescribe(*now);
    const bool canRise = SkillDataManager::CanSkillLevelUP(*now);
    auto tell = [](std::vector<Ref<Label>>& labels, const SkillData& skill) {
        labels.at(0)->text = "等级" + textOf(skill.Level);
        labels.at(1)->text = SkillDataManager::GetAttackDes(skill);
        labels.at(2)->text = fillIn("冷却时间{0}秒", skill.CD - skill.CurrentCdRateAdd());
    };
    tell(Now, *now);
    tell(After, canRise ? *SkillDataManager::getSkillAfterGradeUp(now) : *now);
    Sure->ask(AllItems::金币, SkillDataManager::getSkillLevelUpCost(*now));
    Sure->get<Button>()->on = canRise;
}

void LevelUpSkillManager::ClickSure() {
    auto hero = LevelUpSkillRole.get();
    auto raised = skill();
    if (!raised || !SkillDataManager::CanSkillLevelUP(*raised)) return;
    Action<> film =
        AdsEgySupManager::haveAward(-11, AdsEgySupManager::IsShowCoin, {this, &LevelUpSkillManager::ShowSkillInfo});
    Action<> raise(this, [hero, raised] { SkillDataManager::SkillLevelUp(*hero, raised); });
    if (ItemsManager::Instances()->UseItem(AllItems::金币, SkillDataManager::getSkillLevelUpCost(*raised), raise, film,
                                           QPayReason::升级物品, AllItems::技能升级, raised->Level))
        BaseReturn();
}
void LevelUpSkillManager::_OnPanelHidden() { AdsEgySupManager::IsShowCoin = false; }
