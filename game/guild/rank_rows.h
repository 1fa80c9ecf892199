#pragma once
// The rows of the guild's lists in which members have places: <GuildRankRow/>.
#include "engine/core/object.h"

void showRank(ObjectRef row, int place, const std::string& name, const std::string& value);  // places count from 0
