#pragma once
// What a player has paid. Nothing costs money here: a part of the diamonds that he spends counts in its place.
#include <cstdint>
#include <optional>

std::optional<int64_t> paidBy(int64_t uid);  // none: the server doesn't know his save yet
