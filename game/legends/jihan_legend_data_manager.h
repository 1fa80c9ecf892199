#pragma once
// The last of the hero legends: how often its stages and its final boss can be fought today. It hasn't come yet.

class JihanLegendDataManager {
public:
    static int GetBossRemianTime() { return 0; }
    static void ReduceBossRemainTime() {}
    static void SetRemainNum(int /*used*/) {}
};
