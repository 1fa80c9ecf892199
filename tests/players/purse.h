#pragma once
// What a player earns and spends of all that lies in his purse and his backpack, week by week.
#include <map>
#include <string>
#include <vector>

class Purse {
public:
    std::string source;  // where what he earns now comes from
    void open();         // counts from now on
    void endWeek();
    void write(const std::string& file) const;  // a row for each week and each kind of goods that moved

private:
    struct Flow {
        long earned = 0, spent = 0, held = 0;
        std::map<std::string, long> from;  // what was earned, by source
    };
    void count();
    std::map<int, int> held;
    std::map<int, Flow> week;
    std::vector<std::map<int, Flow>> weeks;
};
