#pragma once
// Who is the best, without reading all the others. Players are told by a query of their uid, their value and their
// turn, which decides among equals:
//     Ranking tier("SELECT uid, score AS value, uid AS turn FROM standings WHERE level = ?", {level});
#include <cstdint>
#include <string>
#include <vector>

#include "publisher/database.h"

struct Ranked {
    int64_t uid;
    int value;
};

class Ranking {
public:
    // The rivals, if the query doesn't have them already, are before players of the same value.
    Ranking(std::string players, std::vector<int64_t> keys, std::vector<Ranked> rivals = {});

    std::vector<Ranked> best(int most) const;
    int count() const;
    struct Place {
        int rank = 0, value = 0;  // rank 0: he isn't there
    };
    Place placeOf(int64_t uid) const;

private:
    std::vector<Database::Row> ask(const std::string& what, const std::string& which,
                                   const std::vector<int64_t>& values) const;
    std::string players;
    std::vector<int64_t> keys;
    std::vector<Ranked> rivals;
};
