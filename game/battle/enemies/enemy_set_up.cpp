// What makes a foe of a row of the tables: numbers, skills and passive skills.
#include "engine/base/lists.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/enemy_data.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/fight_display.h"
#include "game/battle/hazards/summon_manager.h"
#include "game/flow/play.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skill_data_manager.h"
#include "game/pvp/pvp_data_manager.h"

void Enemy::InitData() {
    findParts();
    RoleInfo& r = *roleInfo;
    if (r.isClone) return;
    if (Play::now->isSkillShow()) {  // straw men are in no table
        r.HP = r.CurHp = 1000;
        return;
    }
    // One from the pool begins as it was authored: what the last fight has added is gone.
    if (!authored) authored = r;
    // The authored numbers were kept at the first set-up, before anything below could change them.
    // Level and Slv are carried over from the present values, because the rows are looked up and
    // scaled by them.
    RoleStats given = *authored;
    given.level = r.level;
    given.Slv = r.Slv;
    static_cast<RoleStats&>(r) = given;
    curSkills.clear();
    PassiveSkills.clear();
    if (r.haveSerialModel && r.Zhengluskills.empty()) {
        r.takeModel();
        wearForm();
    }
    for (Skill& skill : r.skills) {
        // Below 0 means ready at once; a rival gets real first cooldowns later.
        skill.curCDtime = -1;
        // Passives may add to this value, so it must start from 0 or each use of a pooled foe
        // would shorten his cooldowns further.
        skill.reduceCD = 0;
    }
    for (Skill& skill : r.transSkills) skill.reduceCD = 0;

    auto heroes = RoleDataManager::Instance();
    if (isPlayersHero()) fillAsRival(Play::now->opponent->team.at(size_t(PVPDataManager::GetPVPEnemyID(r.RoleID))));
    else if (isBoss()) {
        // Without a row he goes on with his authored numbers, and only the log tells of it.
        if (auto row = heroes->getBossData(r.RoleID, r.Slv, r.level)) fillAsBoss(*row);
        else logError("there is no boss " + std::to_string(r.RoleID) + " of quality " + std::to_string(r.Slv));
    } else {
        if (auto row = RoleDataManager::getEnemyData(r.RoleID)) fillAsFoe(*row);
        else logError("there is no enemy " + std::to_string(r.RoleID));
    }
    // Taken from the first attack; one without attacks has a radius of 0.
    attackRadius = r.attacks.empty() ? 0 : float(r.attacks[0].attackRadius);
}

void Enemy::fillAsFoe(const EnemyData& row) {
    RoleInfo& r = *roleInfo;
    // The first level adds nothing: with HP 100 and HPInc 20, level 1 has 100 and level 5 has 100
    // + 4 * 20 = 180.
    float more = float(r.level - 1);
    r.Slv = row.Quality;
    r.CritChance = row.CritChance;
    constexpr float kMostDodge = 70;
    r.Miss = std::min(kMostDodge, row.Dodge);
    r.HP = r.CurHp = row.HP + row.HPInc * more;
    r.invalidPhysics = int(row.PhysicsDefense + row.PhysicsDefenseInc * more);
    r.invalidMagic = int(row.MagicDefense + row.MagicDefenseInc * more);
    r.attckNum = row.Attack + row.AttackInc * more;
    for (Attack& attack : r.attacks) {
        attack.damage = r.attckNum;
        attack.attackType = row.AttackType == 1 ? AttackType::Magic : AttackType::Phys;
    }
    for (Skill& skill : r.skills) {
        curSkills.push_back(skill.skillId);
        // Skills take their damage from attckNum, which therefore has to be set before this loop.
        skill.setDamage(r.attckNum);
    }
    if (row.Skill > 0)
        if (auto skill = SkillDataManager::CreateSkill(row.Skill)) PassiveSkills.push_back(skill);
    applyPassives(0, false, false);
}

void Enemy::takeNumbers(const FightAttribute& a) {
    RoleInfo& r = *roleInfo;
    r.AntiPd = a.AntiPd;
    r.AntiIgoD = a.AntiIgoD;
    r.AntiCriDmg = a.AntiCriDmg;
    r.HitRate = a.HitRate;
    r.AntiMd = a.AntiMd;
    r.AntiCri = a.AntiCri;
    r.IgnoreDefense = a.IgnoreDefense;
    r.CritChance = a.CritChance;
    r.selfCritDamge = a.CritDamage;
    r.Miss = a.Dodge;
    // He begins with full life; fillAsRival scales both values afterwards.
    r.HP = r.CurHp = a.HP;
    r.invalidPhysics = int(a.PhysicsDefense);
    r.invalidMagic = int(a.MagicDefense);
    r.attckNum = a.Attack;
    r.runRadius = 30;
    r.walkRadius = 20;
    for (Attack& attack : r.attacks) attack.damage = r.attckNum;
}

void Enemy::learnSkills(const Rows<SkillData>& skills) {
    RoleInfo& r = *roleInfo;
    for (auto& skill : skills) {
        int slot = findSkill(skill->ID);
        // A skill without a slot is logged and left out, so the ids added here have a slot to be
        // found by later.
        if (slot < 0) {
            logError("boss " + std::to_string(r.RoleID) + " has no place for skill " + std::to_string(skill->ID));
            continue;
        }
        curSkills.push_back(skill->ID);
        Skill& own = r.skills[size_t(slot)];
        own.fill(*skill);
        own.addHP = float(skill->AddHp);
        own.setDamage(r.attckNum);
    }
}

// Another player's hero, with all that has made him strong. He fights under the same rules as the one he meets.
void Enemy::fillAsRival(const PVPEnemyData& rival) {
    constexpr int kShortest = 50;
    RoleInfo& r = *roleInfo;
    auto heroes = RoleDataManager::Instance();
    const HeroData& hero = *rival.roleData;
    r.Slv = hero.Quality;
    r.level = hero.Level;
    takeNumbers(rival.fightAttribute);
    // This has to follow takeNumbers, which would overwrite it. Both values grow, so he still
    // begins full.
    r.HP = r.CurHp = r.HP * RoleInfo::kArenaLife;
    // The value is in percent and stops at 50: 30 gives a reduceCD of .3, while 80 gives .5.
    r.ColdDown = std::min(kShortest, int(rival.fightAttribute.ColdDown));
    learnSkills(r.haveSerialModel ? skillsOfForm(hero, r.curModel) : heroes->getInitiativeSkill(hero));
    for (size_t i = 0; i < curSkills.size(); i++) {
        Skill& skill = r.skills[size_t(findSkill(curSkills[i]))];
        skill.reduceCD = float(r.ColdDown) / 100;
        skill.curCDtime = firstCooldown(i);
    }
    auto learn = [&](const Shared<SkillData>& skill) {
        // armPassive writes into the skill, so he needs a copy of his own and not the shared row.
        if (skill) PassiveSkills.push_back(cloneOf(skill));
    };
    learn(heroes->getPassivitySkill(hero));
    learn(RoleDataManager::getKyvexSkill(hero));
    for (auto& skill : rival.cardSkill) learn(skill);
    applyPassives(r.attckNum, false, false);
    fillVariants();
    for (size_t i = 0; i < r.skills.size(); i++)
        if (r.skills[i].isBrotherSkill) ChangeToBro(int(i));
}

void Enemy::fillAsBoss(const HeroData& row) {
    RoleInfo& r = *roleInfo;
    auto heroes = RoleDataManager::Instance();
    r.Slv = row.Quality;
    takeNumbers(row);
    // Comes after takeNumbers, because the damage of the skills is made from attckNum.
    learnSkills(heroes->getInitiativeSkill(row));
    if (auto skill = heroes->getPassivitySkill(row)) PassiveSkills.push_back(cloneOf(skill));
    if (LevelManger::Instance()->hasScript(*this)) {
        // The script starts over from its first step. SettingBossAI goes by his life, which
        // takeNumbers has just filled, and the summons are told 100 for the same reason.
        NoBuffState = true;
        curBossAI = 0;
        SettingBossAI();
        if (auto summons = *SummonManager::Instance) summons->getArgIndex(100);
    }
    for (int id : row.Passive)
        if (id)
            if (auto skill = SkillDataManager::CreateSkill(id)) PassiveSkills.push_back(skill);
    // Here the cooldown passives replace one another and don't add up, unlike for a rival or an
    // ordinary foe.
    applyPassives(0, true, true);
    fillVariants();
    for (size_t i = 0; i < r.skills.size(); i++)
        if (r.skills[i].isBrotherSkill) ChangeToBro(int(i));
}

// One that always holds puts its state on him for good.
void Enemy::armPassive(SkillData& skill, float damage, bool isPassiveBuff) {
    skill.noTrg = true;
    // Other conditions wait for their moment elsewhere; a BuffID below 1 means that there is no
    // state to put on him.
    if (skill.ConditionID == SkillConditionID::始终触发 && skill.BuffID >= 1)
        addBuffToList(Buff::make(skill.BuffID, skill.BuffRound, damage, true), false, isPassiveBuff);
}

// `sets`: what shortens cooldowns doesn't add up.
void Enemy::applyPassives(float damage, bool isPassiveBuff, bool sets) {
    takePassives();
    for (auto& skill : Rows<SkillData>(PassiveSkills)) {
        armPassive(*skill, damage, isPassiveBuff);
        if (skill->PassiveAttri != LessCooldown) continue;
        // Passives of 10 and then 20 leave .2 when `sets` is true, since the last one wins.
        // Otherwise they add to what is there: .3 becomes .6. The skills of a transformation get
        // the same.
        for (auto* skills : {&roleInfo->skills, &roleInfo->transSkills})
            for (Skill& one : *skills) one.reduceCD = (sets ? 0 : one.reduceCD) + float(skill->PassiveNum) / 100;
    }
}

// He has taken another form, whose blows and skills are in place already. His numbers stay.
void Enemy::HeroRest() {
    RoleInfo& r = *roleInfo;
    Restmaterial();
    findBody();
    AddForce({}, false);
    stopMove = false;
    PassiveSkills.clear();
    auto heroes = RoleDataManager::Instance();
    auto own = isPlayersHero() ? Play::now->opponent->team.at(size_t(MutilPVPid)).roleData
                               : heroes->getBossData(r.RoleID, r.Slv, r.level);
    // Without a row he keeps the new form but gets no passives and no fresh skill numbers.
    if (!own) return;
    for (auto& skill : skillsOfForm(*own, r.curModel))
        if (int slot = findSkill(skill->ID); slot >= 0) {
            Skill& s = r.skills[size_t(slot)];
            s.fill(*skill);
            s.curCDtime = -1;
            // Built anew instead of added to, so changing form repeatedly doesn't pile it up; what
            // his present states shorten is counted in.
            s.reduceCD = float(r.ColdDown) / 100 + shorterByStates();
            s.setDamage(r.attckNum);
            curSkills.push_back(s.skillId);
        }
    auto skins = HeroExceptions::GetRoleSkinList(r.RoleID);
    // The form's passive comes from the hero row of its skin, chosen by curModel. A form beyond
    // the list of skins uses his own row.
    auto form = r.curModel < int(skins.size()) ? heroes->CreateRole(skins[size_t(r.curModel)], r.Slv, r.level) : own;
    if (auto skill = form ? heroes->getPassivitySkill(*form) : nullptr) PassiveSkills.push_back(cloneOf(skill));
    if (isPlayersHero()) {
        if (auto skill = RoleDataManager::getKyvexSkill(*own)) PassiveSkills.push_back(cloneOf(skill));
        if (form) display()->SetRivalHead(MutilPVPid, form->RoleIcon);
    }
    constexpr int kManyModels = 6;
    auto restart = [&](size_t slot) {
        if (slot < r.skills.size()) r.skills[slot].curCDtime = r.skills[slot].cooldown(.5f);
    };
    // One with six models keeps his buffs through the change, and his last slot isn't put on
    // cooldown.
    if (r.ModelCount != kManyModels) {
        BuffClear();
        restart(RoleInfo::kSkillsOfModel - 1);
    }
    // The loop above made the skills ready; the first slot must wait, so that he doesn't cast it
    // the moment he has changed.
    restart(0);
    // Must follow BuffClear, which would wipe the standing states that are put on him here.
    for (auto& skill : Rows<SkillData>(PassiveSkills)) armPassive(*skill, 0, true);
    // The condition data of the old form is replaced by the first skill's buff, or by an empty one
    // if he has no skills.
    data = ConditionData{.buff = r.skills.empty() ? BuffProperties() : r.skills[0].buffProperties};
}
