#pragma once
// What follows a change that the guild service was asked for.
#include "game/guild/union_records.h"

bool wasDone(const UnionReply& reply, const std::string& success);  // says so, or why not
void refreshGuild();                                                // the guild's main page asks for all again
