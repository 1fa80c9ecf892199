/*
 * Keeps the numbers that a summon gets through Init and gives the hazards built on it their common
 * ways to strike, to give a buff and to see that the fight is over. Init must come after the
 * spawning, since damage and buff are read from these fields later.
 */
#include "game/battle/hazards/summon_base.h"

#include "game/battle/combatants/effect_audio_manager.h"
#include "game/battle/combatants/player.h"
#include "game/flow/game_manager.h"
#include "game/ui/audio_manager.h"

DESCRIBE_TYPE(SummonBase, fields(isNonliving, sound))

void SummonBase::Init(float _damage, float rt, int _BuffID, float _bufflife, int target, float hp) {
    damage = _damage;
    RoteSpeed = rt;
    BuffID = _BuffID;
    Bufflife = _bufflife;
    BuffTarget = target;
    NonlivingHp = hp;
    play(sound);
    if (!isNonliving) return;
    // A breakable one must carry a Nonliving with its roleInfo in place; it starts with full life.
    nonliving = get<Nonliving>();
    nonliving->roleInfo->HP = nonliving->roleInfo->CurHp = hp;
    nonliving->BuffID = BuffID;
    nonliving->BuffTarget = BuffTarget;
    nonliving->Bufflife = Bufflife;
    nonliving->damage = damage;
}

void SummonBase::play(const Clip& clip) {
    constexpr float kVolume = .6f;
    if (auto sounds = *EffectAudioManager::Instance; sounds && clip && AudioManager::SoundControl)
        sounds->PlaySound(clip, kVolume);
}

bool SummonBase::isOver() const {
    auto state = GameManager::Instance()->gamestate;
    return state != GameState::GameRun && state != GameState::Pause;
}
void SummonBase::hit(Player& hero, Vec3 force, HurtType hurt) const {
    hero.ReceiveAttack({.force = force, .hurtType = hurt, .damage = damage}, {});
}
void SummonBase::giveBuff(RoleBase& who) const {
    // A BuffID of 0, as by default, means no buff.
    if (BuffID >= 1) who.addBuffToList(Buff::make(BuffID, Bufflife, damage));
}
