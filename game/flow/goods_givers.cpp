#include "game/flow/goods_givers.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/ui/cue_not_open.h"

std::multimap<GiverTurn, GoodsGiving>& GoodsGiver::all() {
    static std::multimap<GiverTurn, GoodsGiving> givers;
    return givers;
}
GoodsGiver::GoodsGiver(GiverTurn turn, GoodsGiving giving) { all().emplace(turn, std::move(giving)); }
std::string GoodsGiver::whenIn(GiverTurn turn, GoodsId goods) {
    auto [from, to] = all().equal_range(turn);
    for (auto& [_, giver] : std::ranges::subrange(from, to))
        if (giver.gives(goods)) return giver.later ? giver.later(goods) : "";
    return kGivenByNobodyNow;
}

std::function<bool(GoodsId)> only(std::vector<GoodsId> goods, std::function<bool()> isThere) {
    return [=](GoodsId asked) { return contains(goods, asked) && (!isThere || isThere()); };
}
std::function<std::string(GoodsId)> always(std::string words) {
    return [=](GoodsId) { return words; };
}
std::function<std::string(GoodsId)> onceOpen(PanelName screen, const char* then) {
    return [=](GoodsId) {
        const std::string stage = stageBefore(screen);
        return stage.empty() ? "" : fillIn("通关{0}以后，{1}", stage, then);
    };
}
GoodsGiving duringEvent(ScreenTab page, std::vector<GoodsId> goods, std::function<bool()> isOn) {
    auto later = [=](GoodsId) { return isOn() ? "" : "活动开始以后才会有，到时候再来看看"; };
    return {.page = page, .gives = only(goods), .later = later};
}
