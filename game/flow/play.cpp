#include "game/flow/play.h"

#include "engine/base/settings_store.h"
#include "engine/core/clock.h"
#include "game/heroes/hero_data.h"
#include "game/items/items_manager.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/victories.h"

Global<Play> Play::now;

Shared<MapData> Play::map() const { return MapDataManager::formOf(stage, difficulty); }
std::string Play::title() const {
    const auto stage = map();
    return !stage ? "" : isStory() ? stage->MapChapter + " " + stage->MapName : stage->MapName;
}
Shared<HeroData> Play::fighter(int id) const {
    for (auto& hero : team)
        if (hero && hero->RoleID == id) return hero;
    return {};
}
void Play::find(int goods) {
    auto same = std::ranges::find(found, goods, &GoodsInfo::Type);
    if (same != found.end()) same->Num++;
    else found.emplace_back(goods, 1, 0);
}
int Play::seconds() const { return int((ended ? ended : Clock::real()) - began); }

Play Play::again() const {
    return {.kind = kind,
            .stage = stage,
            .difficulty = difficulty,
            .team = team,
            .isOnLoan = isOnLoan,
            .guest = guest,
            .helpers = helpers,
            .opponent = opponent,
            .tellsStory = tellsStory,
            .home = home};
}

void Play::giveBack() const {
    SettingsStore::Group together(settings());
    if (stake.ID) ItemsManager::Instances()->GiveBack(stake.ID, stake.Num);
    if (diamonds) ItemsManager::Instances()->GiveBack(AllItems::钻石, diamonds);
    returnTry();
}
