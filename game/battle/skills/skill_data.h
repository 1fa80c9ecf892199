#pragma once
// A skill: a row of the table, and as a clone of it what a hero or a card can do at its own Level.
#include "engine/core/describe.h"

struct SkillData {
    int ID = 0;
    std::string Name, NamePic, Describe, Icon;
    std::string Move;         // how it is done
    std::string Sign, World;  // what its effects are made of, if not of the hero's own; what is behind him meanwhile
    // One button for several skills: those that it also goes through, and in which way: "chain" if they follow each
    // other within some seconds, "turns" if each press brings the next one (and moves the button Linked on), "company"
    // if a hero of the Company in the team decides, "changed" while he has another shape.
    std::vector<int> Steps, Company;
    std::string Turns;
    int Linked = -1;
    int SkillType = 0;
    int CD = 0;                               // seconds
    int TriggerRatio = 0, HurtNum = 0;        // TriggerRatio: how often it steals life, in percent
    int HurtRate = 0;                         // of the attack, in percent
    std::vector<int> HurtRateAdd, CdRateAdd;  // damage more and seconds less, by level
    int HurtHpRate = 0, SuckBlood = 0, ConsumeHp = 0, Crit = 0, Clear = 0, AddHp = 0;
    int ConditionID = 0, ConditionArgu = 0, ConditionAttri = 0, ConditionNum = 0;
    int MultiTrg = 0;
    bool noTrg = false;
    int BuffID = 0, BuffTarget = 0;
    float BuffRound = 0;  // seconds
    int BuffRatio = 0;
    int PassiveAttri = 0, PassiveNum = 0, PassiveType = 0;
    int AttackType = 0;
    std::string NeedIcon;
    int Level = 1, MaxLevel = 0;

    int CurrentHurtRateAdd() const;
    int CurrentCdRateAdd() const;  // the first two levels have the same
    DESCRIBED
};
