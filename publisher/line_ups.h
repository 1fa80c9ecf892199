#pragma once
// Players as others see them, be they accounts or rivals: their records and the line-ups that they have uploaded, for
// the arena in slot "2" and for the honour battle in slot "3".
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/json.h"
#include "publisher/database.h"

enum class Slot { Arena = 2, Honour = 3 };

// Where it stands in a player's record, "name+icon+...", which games write.
enum class RecordField { Name = 0, Icon = 1, Level = 5, Vip = 6, Power = 9 };
std::string recordField(int64_t uid, RecordField field);  // "" if the record is too short

// {"uid", "nickname", "base", "pvp"}: what every list says of a player.
Json introduce(int64_t uid, Slot slot = Slot::Arena);

// {"2" or "3", "role_data", "user"}: what a game needs to fight against him. Absent if the line-up isn't whole.
Json teamOf(int64_t uid, Slot slot);

// The first players of a query whose line-ups are whole. It is asked for `most` rows at a time, without the first ones.
std::vector<int64_t> firstWhole(size_t wanted, Slot slot,
                                const std::function<std::vector<Database::Row>(int most, int from)>& query);

int powerOf(int64_t uid, Slot slot);  // 0 if he has uploaded none
int powerOf(int64_t uid);             // of the team that he fights with, as his save says
