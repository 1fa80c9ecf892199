#pragma once
// Who meets whom: shown over the display until an honour battle begins.
#include "engine/core/component.h"

class Label;
class MultiPvpHero;
class PlayerFace;

class MultiPvpShowInfo : public Component {
public:
    void onEnabled() override;
    DESCRIBED

private:
    std::vector<Ref<MultiPvpHero>> myRankRoles, EnemyRoles;
    Ref<Label> myname, enemyname;
    Ref<PlayerFace> myhead, enemyhead;
};
