/*
 * Passes each guild request on to the platform's class through kGuilds and gives the callback the
 * reply as plain text. The arguments travel as a list without names, so their order is part of the
 * agreement with the other side.
 */
#include "game/sdk/alliance_modules.h"

#include "game/sdk/qandroid.h"

static constexpr QAndroid kGuilds{.classPath = "com/kalv/gamecenter/sdk/offline/api/AllianceAPI"};

void QAllianceBattleModule::getPlanetList(Answer callback) { kGuilds.tryCallMethod("getPlanetList", callback); }
void QAllianceBattleModule::getPlanetWarRank(Text planet_id, Text alliance_id, Answer callback) {
    // The guild goes first here, though the parameters start with the planet: ("7", "42") is sent
    // as {"42", "7"}. Both are texts, so the compiler wouldn't notice a swap.
    kGuilds.tryCallMethod("getPlanetWarRank", callback, {alliance_id, planet_id});
}
void QAllianceBattleModule::getPlanetWarRivalInfo(Text planet_id, Text alliance_id, Answer callback) {
    kGuilds.tryCallMethod("getPlanetWarRivalInfo", callback, {alliance_id, planet_id});
}
void QAllianceBattleModule::setPlanetWarResult(Text planet_id, Text max_count, Text is_win, Answer callback) {
    kGuilds.tryCallMethod("setPlanetWarResult", callback, {planet_id, max_count, is_win});
}
void QAllianceBattleModule::fetchRankByType(Text type, Text planet_id, Text alliance_id, Answer callback) {
    // Unlike in the two rival and rank calls above, the planet goes before the guild.
    kGuilds.tryCallMethod("fetchRankByType", callback, {type, planet_id, alliance_id});
}

void QAllianceBlessModule::blessPublish(Text bless_content, Answer callback) {
    kGuilds.tryCallMethod("blessPublish", callback, {bless_content});
}
void QAllianceBlessModule::blessPray(Text bless_id, Answer callback) {
    kGuilds.tryCallMethod("blessPray", callback, {bless_id});
}
void QAllianceBlessModule::blessList(Answer callback) { kGuilds.tryCallMethod("blessList", callback); }
void QAllianceBlessModule::blessBeenWs(Answer callback) { kGuilds.tryCallMethod("blessBeenWs", callback); }
