#pragma once
// What the publisher's servers offer to guilds beside what this game plays: wars for planets, and blessings. The
// answers are theirs, as they come.
#include <string>

#include "engine/core/action.h"

struct QAllianceBattleModule {
    using Text = const std::string&;
    using Answer = Action<std::string>;
    static void getPlanetList(Answer callback);
    static void getPlanetWarRank(Text planet_id, Text alliance_id, Answer callback);
    static void getPlanetWarRivalInfo(Text planet_id, Text alliance_id, Answer callback);
    static void setPlanetWarResult(Text planet_id, Text max_count, Text is_win, Answer callback);
    static void fetchRankByType(Text type, Text planet_id, Text alliance_id, Answer callback);
};

struct QAllianceBlessModule {
    using Text = const std::string&;
    using Answer = Action<std::string>;
    static void blessPublish(Text bless_content, Answer callback);
    static void blessPray(Text bless_id, Answer callback);
    static void blessList(Answer callback);
    static void blessBeenWs(Answer callback);  // those that the player was given
};
