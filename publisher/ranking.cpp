#include "publisher/ranking.h"

#include <algorithm>
#include <functional>
#include <iterator>

#include "engine/base/numbers.h"
#include "publisher/server.h"

Ranking::Ranking(std::string p, std::vector<int64_t> k, std::vector<Ranked> r)
    : players(std::move(p)), keys(std::move(k)), rivals(std::move(r)) {
    std::ranges::stable_sort(rivals, std::greater(), &Ranked::value);
}

std::vector<Ranked> Ranking::best(int most) const {
    most = std::max(0, most);
    std::vector<Ranked> listed, all;
    for (auto& row : ask("uid, value", "ORDER BY value DESC, turn LIMIT ?", {most}))
        listed.push_back({parseInt64(row[0]), readInt(row[1], 0)});
    std::ranges::merge(rivals, listed, std::back_inserter(all), std::greater(), &Ranked::value, &Ranked::value);
    if (all.size() > size_t(most)) all.resize(size_t(most));
    return all;
}

int Ranking::count() const { return int(rivals.size()) + readInt(ask("count(*)", "", {})[0][0], 0); }

Ranking::Place Ranking::placeOf(int64_t uid) const {
    const auto own = ask("value, turn", "WHERE uid = ?", {uid});
    if (own.empty()) return {};
    const int64_t value = parseInt64(own[0][0]), turn = parseInt64(own[0][1]);
    const auto better = ask("count(*)", "WHERE value >= ? AND (value > ? OR turn < ?)", {value, value, turn});
    const auto before = std::ranges::count_if(rivals, [&](const Ranked& rival) { return rival.value >= value; });
    return {1 + readInt(better[0][0], 0) + int(before), int(value)};
}

std::vector<Database::Row> Ranking::ask(const std::string& what, const std::string& which,
                                        const std::vector<int64_t>& values) const {
    std::vector<int64_t> all = keys;
    all.insert(all.end(), values.begin(), values.end());
    return database().run(("SELECT " + what + " FROM (" + players + ") " + which).c_str(), all);
}
