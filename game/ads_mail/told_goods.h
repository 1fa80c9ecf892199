#pragma once
// Goods as the publisher tells of them: a list of "kind_goods_count".
#include <optional>

#include "engine/base/json.h"
#include "game/ui/goods_info.h"

std::optional<GoodsInfo> goodsToldIn(const std::string& row);       // none: it can't be read
std::optional<std::vector<GoodsInfo>> goodsTold(const Json& rows);  // none if one of them can't be read
bool canGiveTold(const std::vector<GoodsInfo>& goods);              // this game knows them all
// Gives back what the reward window shows.
std::vector<GoodsInfo> giveToldGoods(const std::vector<GoodsInfo>& goods);
