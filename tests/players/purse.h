#pragma once
// What a player earns and spends of all that lies in his purse and his backpack, day by day, and how often he fights
// for it.
#include <map>
#include <string>
#include <vector>

class Purse {
public:
    std::string source;  // where what he earns now comes from; what begins with "gifts" was given to him
    void open();         // counts from now on
    void countFight(bool isWon, float seconds);
    void endDay();
    int week() const { return int(days.size()) / 7; }  // the present one, from 0
    void write(const std::string& file) const;         // a row for each day and each kind of goods that moved
    void writeFights(const std::string& file) const;   // and for each source that is fought for

private:
    struct Flow {
        long earned = 0, given = 0, spent = 0, held = 0;
        std::map<std::string, long> from;  // both, by source
    };
    struct Fights {
        int won = 0, lost = 0;
        float seconds = 0;
    };
    struct Day {
        std::map<int, Flow> goods;
        std::map<std::string, Fights> fights;  // by source
    };
    void count();
    std::map<int, int> held;
    Day now;
    std::vector<Day> days;
};
