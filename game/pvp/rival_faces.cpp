#include "game/pvp/rival_faces.h"

#include "engine/base/text.h"
#include "engine/screen/widget.h"
#include "game/heroes/hero_data.h"
#include "game/pvp/rivals.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(LineUpFaces, fields(roles))
DESCRIBE_TYPE(MultiPvpHero, fields(head, Hp))

void LineUpFaces::show(const PvpData& team) {
    for (size_t i = 0; i < roles.size(); i++) {
        roles[i]->showGoods(team.roleIds.at(i), 1, team.roleStars.at(i));
        roles[i]->showLevel(team.roleLvs.at(i));
        roles[i]->showStars(team.roleStars.at(i));
    }
}

void MultiPvpHero::show(const HeroData& hero, float life) {
    head->showHero(hero);
    Hp->amount = clamp01(life);
}
