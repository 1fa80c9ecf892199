#include "publisher/rivals.h"

#include <algorithm>

#include "engine/base/files.h"

const std::vector<Rival>& rivals() {
    static const std::vector<Rival> all = [] {
        std::vector<Rival> read;
        for (const Json& one : Json::parse(readFile(RIVALS)).items())
            read.push_back({one["uid"].integer64(), int(read.size()), one["nickname"].text(), one["player"].text(),
                            one["line_up"], one["heroes"], one["best"], one["score"].integer()});
        return read;
    }();
    return all;
}

const Rival* findRival(int64_t uid) {
    auto found = std::ranges::find(rivals(), uid, &Rival::uid);
    return found == rivals().end() ? nullptr : &*found;
}

int luckOf(int64_t uid, int64_t when, int end) {
    uint64_t mixed = uint64_t(uid) * 0x9e3779b97f4a7c15u + uint64_t(when);
    for (int shift : {30, 27, 31}) mixed = (mixed ^ mixed >> shift) * 0xbf58476d1ce4e5b9u;
    return int((mixed >> 33) % uint64_t(end));
}
