#pragma once
// New Year: part of the diamonds that are spent comes back.

class NewYearDiamondReturnManager {
public:
    static bool IsInActivity() { return false; }  // it isn't held yet
    static void SetConsumDiamond(int /*day*/, int /*diamonds*/) {}
};
