#pragma once
// What a great boss does from some part of his life on. content/bosses.xml has the scripts; boss_scripts.cpp reads
// them.
#include "engine/core/describe.h"

struct AiData {
    int argNum = 0;                                // percent of his life: from there on
    std::vector<int> skills, skillcd;              // the first one that is ready comes next; seconds
    bool isReturnCenter = false;                   // he goes to the centre first and stands there,
    bool isChangeModel = false;                    // after his last skill
    float SlientTime = 0;                          // at least so long
    int BuffID = 0, BuffTarget = 0, BuffLife = 0;  // 1 for himself, 2 for all foes, 4 for the steered hero
    std::vector<std::string> effects;              // seen while he stands
};

ENUM(BossAiTrgType, None, HpTrg)
struct BossAi {
    BossAiTrgType TrgType = BossAiTrgType::None;
    std::vector<AiData> Aidatas;
};
struct LevelBossAI {
    int MapID = 0;
    int RoleID = 0;  // whose it is: his shadow, who may come first, has none
    BossAi AI;
};
struct BossAISeriable {
    LevelBossAI bossAI;
    static std::optional<BossAISeriable> load(int level);  // none for most
};
