#pragma once
// Before the fight with somebody who is wanted: what he might have on him, who goes, and what it costs.
//     WPrisonReadyManager::curPrisonData = stage;
//     ShowPanel(PanelName::WPrisonReadyPanel);
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

struct CardData;
struct MapData;
class FightStart;
class PrisonMissionUI;
class Tile;

class WPrisonReadyManager : public BasePanel<WPrisonReadyManager> {
public:
    static Global<Shared<MapData>> curPrisonData;
    static Global<Rows<CardData>> cardList;

    void ClickStarFight();
    void ClickReplaceHero();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void enter();
    Ref<PrisonMissionUI> readyMissionUI;
    Ref<Tile> Fragment;
    Ref<FightStart> StartFight;
};
