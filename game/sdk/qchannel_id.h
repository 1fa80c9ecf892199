#pragma once
// The store that handed out this copy of the game. A few have ways of their own.
#include <string>

#include "engine/base/lists.h"

class QChannelID {
public:
    static std::string Current();  // "" if the device can't tell

    static bool IsVexa() { return isAmong({"8120011", "8120012"}); }
    static bool IsTAMU() { return isAmong({"8120021"}); }
    static bool IsMarlow() { return isAmong({"8120022"}); }
    static bool IsTerv() { return isAmong({"8120031", "8120032"}); }
    static bool IsDunmere() { return isAmong({"8120071"}); }
    static bool IsSorvin() { return isAmong({"8120081", "8120082", "8120083"}); }
    static bool IsZUNO() { return isAmong({"8120091", "8120092", "8120093", "8120094", "8120095"}); }
    static bool IsVeltOS() { return isAmong({"8120101"}); }
    static bool IsTest() { return isAmong({"123456789"}); }  // copies for those who make the game
    // Carriers
    static bool IsYLNG() { return isAmong({"8120041"}); }
    static bool IsYLNGMM() { return isAmong({"8120042"}); }
    static bool IsHLNG() { return isAmong({"8120051"}); }
    static bool IsXYNG() { return isAmong({"8120061", "8120062"}); }
    static bool IsOperators() { return IsXYNG() || IsYLNG() || IsYLNGMM() || IsHLNG(); }

private:
    static bool isAmong(std::initializer_list<const char*> codes) {
        std::string current = Current();
        return contains(codes, current);
    }
};
