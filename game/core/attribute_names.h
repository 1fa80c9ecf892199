#pragma once
// What attributes are called wherever the player reads of them, but on gear, ties and power gems, which have names of
// their own. Tables and templates use the same words, and say 破物防, 破能防, 抗暴击, 抗穿刺, 抗暴伤 and 命中 for the
// rest; a share that is added is called 攻击加成.
struct AttributeNames {
    static constexpr const char *Attack = "攻击", *Life = "生命", *PhysicsDefense = "物防", *MagicDefense = "能防",
                                *Dodge = "闪避", *Crit = "暴击", *CritDamage = "暴伤", *Piercing = "穿刺";
};
