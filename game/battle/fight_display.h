#pragma once
// What fights tell whoever shows them, and all that they know of him.
//     display()->UpdateRolesBlood(place, life, all);
#include <string>

#include "engine/base/math.h"

constexpr float kForever = -100;  // how long a state lasts that never ends

class FightDisplay {
public:
    // ---- It comes and goes
    virtual void appear() = 0;   // who is steered has come in
    virtual void leave() = 0;    // fades away: the winners are shown
    virtual void conceal() = 0;  // at once

    // ---- The team, by places
    virtual void RefreshRoleInfo(int i) = 0;  // i is steered now
    virtual void SetRoleHead(int heroId, const std::string& icon) = 0;
    virtual void UpdateRolesBlood(int i, float life, float all) = 0;
    virtual void OpenHeroCDMask(int i, float time) = 0;
    virtual void closeMask() = 0;

    // ---- Skills of the steered hero, by the places of their buttons
    virtual void changeModel() = 0;  // he has others now
    virtual void ChangeSkillIcon(int button, int skillId) = 0;
    virtual void OpenCDMask(int button, float time) = 0;
    virtual void UpdateCDMask(int button, float left) = 0;
    virtual void CloseCDMask(int button) = 0;
    virtual void UpdateCDBlue(int button, float rate) = 0;  // the time in which a skill can go on
    virtual void OpenSilenceMask(bool isOpen) = 0;
    virtual void showSkill5(bool on) = 0;

    // ---- His states and passive skills
    virtual void AddBuffShow(int id, float time, float num) = 0;
    virtual void UpdateBuffCD(int id, float all, float left, float num) = 0;
    virtual void RemoveBuffShow(int id) = 0;
    virtual void AddPassSkillShow(const std::string& icon, int skillId) = 0;
    virtual void RemovePassSkillShow(const std::string& icon) = 0;
    virtual void ClearBuff() = 0;

    // ---- Foes
    virtual void OpenBossShow(const std::string& name) = 0;
    virtual void CloseBossShow() = 0;
    virtual void OpenBossBlood(int bossId) = 0;
    virtual void UpdateBossBoold(int life, int all, int bossId) = 0;
    virtual void CloseBossBlood(int bossId) = 0;
    virtual void UpdateEnemysBlood(int i, float life, float all) = 0;  // of another player's team
    virtual void SetRivalHead(int i, const std::string& icon) = 0;

    // ---- Other news
    virtual void UpdateCombo(int num) = 0;
    virtual void CloseCombo() = 0;
    virtual void ShowGetItem(int goods, int quality) = 0;
    virtual void UpdateGuardTimeCD(float left) = 0;
    virtual void UpdateGuardGold(int num) = 0;
    virtual void OpenDisorderlyShow() = 0;  // introduces the guest, then lets him in
    virtual void OpenBiaoya() = 0;          // a great skill's own backdrop
    virtual void CloseBiaoya() = 0;
    virtual void OpenTransModelEffect(int id) = 0;  // when a hero changes his form: 0 to light, 1 to dark
    virtual void SetQTEPosition(Vec3 place) = 0;    // a button over a place of the world, to be pressed in time
    virtual void CloseQTE() = 0;
    virtual bool SkillTipActive() const = 0;
    virtual void CloseSKillTip() = 0;
    virtual void SkipTutorial() = 0;  // the first fight is won

protected:
    ~FightDisplay() = default;
};

FightDisplay* display();  // throws NoneError if nobody shows the fight
void prepareDisplay();    // before anybody speaks to it
