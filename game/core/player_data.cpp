#include "game/core/player_data.h"

#include "engine/base/text.h"
#include "game/flow/ui_game_manager.h"

DESCRIBE_TYPE(PlayerData,
              fields(PlayerName, icon, Exp, Scene, EliteScene, Level, vipLevel, totalPay, todayPay, totalPower))

std::string PlayerData::ToString() const {
    int power = UIGameManager::Exists() ? FightTeam::Instance()->GetTotalPower() : 0;
    return PlayerName + "+" + icon + "+" +
           join(std::vector{Exp, Scene, EliteScene, Level, vipLevel, totalPay, todayPay, power}, "+");
}

static PlayerData read(const std::string& text, int (*number)(std::string_view text, int fallback)) {
    auto parts = split(text, "+");
    parts.resize(std::max<size_t>(parts.size(), 10));
    PlayerData player;
    player.PlayerName = parts[0];
    if (!parts[1].empty()) player.icon = parts[1];
    int* field[]{&player.Exp,      &player.Scene,    &player.EliteScene, &player.Level,
                 &player.vipLevel, &player.totalPay, &player.todayPay};
    for (int i = 0; i < 7; i++) *field[i] = number(parts[i + 2], *field[i]);
    player.totalPower = readInt(parts[9], 0);
    return player;
}

PlayerData PlayerData::Parse(const std::string& text) {
    return read(text, [](std::string_view number, int) { return parseInt(number); });
}
PlayerData PlayerData::ParseDamaged(const std::string& text) { return read(text, readInt); }
