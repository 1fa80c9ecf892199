#pragma once
// Values that several features share.

struct ConstData {
    static constexpr float RoleMaxSpeeY = 200;       // the fastest that anything falls or rises, a second
    static constexpr int RandomRoleFindRadius = 30;  // how far from the steered hero his companions keep a target
    static constexpr int RandomRoleToPlayer = 40;    // beyond this they walk back to him
    static constexpr const char *PlayerDeadAnima = "Dead", *EnemyNormalHurt = "NormalHurt";  // animation states
    static constexpr const char *PageLog = "page", *PageUse = "use", *GainLog = "gain";      // kinds of reports
};

// Where an older game kept the player's record in the settings store
struct BasicData {
    static constexpr const char *CurrentScene = "CurrentScene", *ELITE_SCENE = "d5s4384f5sa74r84as5fds545",
                                *PlayerLevle = "PlayerLevle", *PlayerExp = "PlayerExp";
};
