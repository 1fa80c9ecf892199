// What makes a battle hero of a hero's record: numbers, skills and passive skills.
#include "engine/base/lists.h"
#include "game/ads_mail/ads_skin_manager.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/fight_display.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/flow/levels.h"
#include "game/flow/play.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skill_data_manager.h"
#include "game/pvp/multi_pvp_manager.h"
#include "game/shop_events/trial_hero.h"

static RoleDataManager& roster() { return *RoleDataManager::Instance(); }

// ---- Whose he is --------------------------------------------------------------------------------------------------

Shared<HeroData> Player::record() const {
    if (Play::now->isTutorial()) return Play::now->team.at(0);
    MDebug::Log("初始化出战英雄", roleInfo->RoleID);
    return Play::now->fighter(roleInfo->RoleID);
}

void Player::InitData() {
    isInit = true;
    RoleInfo& r = *roleInfo;
    if (r.haveSerialModel) {
        showForm(r.takeModel());
        wearForm();
    }
    if (PlayerManager::Instance->IsTest) return fillBrothers();
    if (Play::now->isSkillShow()) return buildForTests();
    if (!r.attacks.empty()) attackRadius = float(r.attacks[0].attackRadius);
    if (!r.skills.empty()) skillRadius = float(r.skills[0].skillRadius);
    if (isRandomRole) return buildGuest(*Play::now->guest);
    if (auto hero = record()) buildHero(*hero);
    else logError("hero " + std::to_string(r.RoleID) + " has no record in the team");
}

void Player::showForm(size_t form) {
    if (isSteered()) display()->changeModel();
    auto skins = HeroExceptions::GetRoleSkinList(roleInfo->RoleID);
    if (form < skins.size())
        if (auto skin = RoleDataManager::FindRoleNotClone(skins[form]))
            display()->SetRoleHead(roleInfo->RoleID, skin->RoleIcon);
}

// ---- A hero of the team -------------------------------------------------------------------------------------------

static void takeNumbers(RoleInfo& r, const FightAttribute& a) {
    r.attckNum = a.Attack;
    r.AntiPd = a.AntiPd;
    r.AntiIgoD = a.AntiIgoD;
    r.AntiMd = a.AntiMd;
    r.AntiCri = a.AntiCri;
    r.CritChance = a.CritChance;
    r.AntiCriDmg = a.AntiCriDmg;
    r.HitRate = a.HitRate;
    r.IgnoreDefense = a.IgnoreDefense;
    r.selfCritDamge = a.CritDamage;
    r.Miss = a.Dodge;
    r.invalidPhysics = int(a.PhysicsDefense);
    r.invalidMagic = int(a.MagicDefense);
}

void Player::buildHero(const HeroData& hero) {
    RoleInfo& r = *roleInfo;
    r.level = hero.Level;
    r.Slv = hero.Quality;
    for (auto& skill : passivesOf(hero, contains(*PlayerManager::noPassID, r.RoleID))) {
        PassiveSkills.push_back(cloneOf(skill));
        PassiveSkills.back()->noTrg = true;
    }

    FightAttribute a = DataManager::getFightAttribute(hero, false, true);
    takeNumbers(r, a);
    r.HP = r.CurHp = a.HP * (Play::now->isAgainstPlayers() ? RoleInfo::kArenaLife : 1);
    r.ColdDown = PlayerManager::isTry ? 50 : std::min(50, int(a.ColdDown));
    for (Attack& attack : r.attacks) attack.damage = r.attckNum;
    applyPassives();
    auto& carried = *MultiPVPManager::MutliPvPHp;
    if (auto left = carried.find(hero.heroID()); Play::now->isHonourBattle() && left != carried.end())
        r.CurHp = std::min(r.HP, float(left->second));
    fillSkills(hero);
    fillVariants();
    fillBrothers();
}

Rows<SkillData> Player::passivesOf(const HeroData& hero, bool hasFallen) {
    Rows<SkillData> all;
    auto learn = [&](const Shared<SkillData>& skill) {
        if (skill) all.push_back(skill);
    };
    if (!hasFallen) {
        learn(roster().getPassivitySkill(hero));
        for (auto& skill : CardDataManager::GetCradSkillData()) learn(skill);
        if (auto level = LevelManger::Instance(); level && level->isSpeciaBoss)
            for (auto& skill : Levels::Instance()->GetWorldBossHelpSkill()) learn(skill);
        for (int id : hero.Passive)
            if (id) learn(SkillDataManager::CreateSkill(id));
    }
    learn(RoleDataManager::getKyvexSkill(hero));
    return all;
}

constexpr int kMarkOfSecondChance = 100;

// One that always holds puts its state on him for good; any other shows its icon to who steers him.
void Player::applyAlways(const SkillData& skill, bool isPassiveBuff, bool willcd, bool anybody) {
    if (skill.ConditionID == SkillConditionID::始终触发 && skill.BuffID > 0) {
        if (anybody || isSteered())
            addBuffToList(Buff::make(skill.BuffID, skill.BuffRound, roleInfo->attckNum, true), false, isPassiveBuff,
                          willcd);
    } else if (skill.NeedIcon != "0" && isSteered()) display()->AddPassSkillShow(skill.NeedIcon, skill.ID);
}

void Player::applyPassives() {
    takePassives();
    for (auto& skill : Rows<SkillData>(PassiveSkills)) {
        applyAlways(*skill, true, false, true);
        if (skill->PassiveAttri == LessCooldown) roleInfo->ColdDown += skill->PassiveNum;
    }
}

// Each time he comes onto the field: states went when he left it.
void Player::PassiveInit() {
    for (auto& skill : Rows<SkillData>(PassiveSkills))
        if (!(relived && skill->ConditionID == SkillConditionID::始终触发 && skill->BuffID == kMarkOfSecondChance))
            applyAlways(*skill, false, false, false);
}
void Player::kyvexSkillRest() {
    auto& team = Play::now->team;
    auto skill = team.empty() || !team[0] ? Shared<SkillData>() : RoleDataManager::getKyvexSkill(*team[0]);
    if (skill) applyAlways(*skill, false, false, false);
}

// ---- Skills -------------------------------------------------------------------------------------------------------

void Player::learnForms(const HeroData& hero) {
    if (!roleInfo->haveSerialModel) return;
    for (int form = 0; form < int(HeroExceptions::GetRoleSkinList(roleInfo->RoleID).size()); form++)
        if (HeroSkills[form].empty()) HeroSkills[form] = skillsOfForm(hero, form);
}

void Player::fillSkills(const HeroData& hero) {
    RoleInfo& r = *roleInfo;
    learnForms(hero);
    size_t button = 0;
    for (auto& row : r.haveSerialModel ? HeroSkills[r.curModel] : roster().getInitiativeSkill(hero)) {
        size_t place = button++;
        int slot = findSkill(row->ID);
        if (slot < 0) {
            logError("hero " + std::to_string(r.RoleID) + " has no place for skill " + std::to_string(row->ID));
            continue;
        }
        Skill& skill = r.skills[size_t(slot)];
        skill.fill(*row);
        skill.reduceCD = float(r.ColdDown) / 100;
        skill.setDamage(r.attckNum);
        curSkills.push_back(r.haveSerialModel ? skill.skillId : row->ID);
        skill.curCDtime = firstCooldown(place);
    }
}

void Player::fillBrothers() {
    auto& skills = roleInfo->skills;
    for (size_t i = 0; i < skills.size(); i++) {
        if (!skills[i].isBrotherSkill) continue;
        skills[i].curBrother = GetBrotherSkill();
        ChangeToBro(int(i));
    }
}

// ---- Others -------------------------------------------------------------------------------------------------------

void Player::buildGuest(const HeroData& guest) {
    RoleInfo& r = *roleInfo;
    takeNumbers(r, guest);
    r.CritDamage = guest.CritDamage;
    r.level = guest.Level;
    r.Slv = guest.Quality;
    FightAttribute own = DataManager::getFightAttribute(guest, false, true),
                   lent = DataManager::getFightAttribute(guest, true, true);
    for (auto& row : roster().getInitiativeSkill(guest)) {
        int slot = findSkill(row->ID);
        if (slot < 0) continue;
        Skill& skill = r.skills[size_t(slot)];
        skill.fill(*row);
        skill.setDamage(own.Attack);
        skill.curCDtime = -1;
        curSkills.push_back(skill.skillId);
    }
    r.attckNum = lent.Attack;
    for (Attack& attack : r.attacks) attack.damage = lent.Attack;
    r.HP = r.CurHp = lent.HP;
    automatic = true;
}

void Player::buildForTests() {
    RoleInfo& r = *roleInfo;
    r.HP = r.CurHp = 1000;
    if (auto hero = record()) {
        r.level = hero->Level;
        r.Slv = hero->Quality;
        learnForms(*hero);
    }
    for (Skill& skill : r.skills) curSkills.push_back(skill.skillId);
    fillVariants();
    for (auto* skills : {&r.skills, &r.SeveralSkill, &r.Zhengluskills})
        for (Skill& skill : *skills) {
            skill.skillCD = 5;
            skill.curCDtime = -1;
        }
    fillBrothers();
}

// He has another form now, whose blows and skills are in place already.
void Player::HeroRest() {
    RoleInfo& r = *roleInfo;
    Restmaterial();
    findBody();
    push({});
    stopMove = false;
    auto hero = record();
    if (!hero || PlayerManager::Instance->IsTest) return;
    if (Play::now->isSkillShow()) return showForm(size_t(r.curModel));
    for (auto& row : skillsOfForm(*hero, r.curModel))
        if (int slot = findSkill(row->ID); slot >= 0) {
            Skill& skill = r.skills[size_t(slot)];
            skill.fill(*row);
            skill.reduceCD = float(r.ColdDown) / 100 + shorterByStates();
            skill.curCDtime = -1;
            skill.setDamage(r.attckNum);
            curSkills.push_back(skill.skillId);
        }
    constexpr int kManyModels = 6;  // who has that many changes all the time, and keeps his states
    const int button = r.ModelCount == kManyModels ? 0 : RoleInfo::kSkillsOfModel - 1;
    Skill& change = r.skills.at(size_t(button));
    if (isSteered()) {
        display()->changeModel();
        display()->OpenCDMask(button, change.skillCD);
        for (auto& skill : PassiveSkills)
            if (!skill->NeedIcon.empty()) display()->RemovePassSkillShow(skill->NeedIcon);
    }
    PassiveSkills.clear();
    if (r.ModelCount != kManyModels) BuffClear();
    change.curCDtime = change.cooldown(.5f);

    auto skins = HeroExceptions::GetRoleSkinList(r.RoleID);
    auto form = r.curModel < int(skins.size())
                    ? roster().CreateRole(skins[size_t(r.curModel)], HeroData::kTopQuality, r.level)
                    : Shared<HeroData>();
    if (form) {
        display()->SetRoleHead(r.RoleID, form->RoleIcon);
        if (auto skill = roster().getPassivitySkill(*form)) PassiveSkills.push_back(cloneOf(skill));
    }
    if (auto own = roster().FindRoleInRolelist(r.RoleID))
        if (auto skill = RoleDataManager::getKyvexSkill(*own)) PassiveSkills.push_back(cloneOf(skill));
    for (auto& skill : Rows<SkillData>(PassiveSkills)) {
        skill->noTrg = true;
        applyAlways(*skill, true, true, true);
    }
    data = ConditionData{.buff = r.skills[0].buffProperties};
}
