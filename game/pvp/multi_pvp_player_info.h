/*
 * Declares a panel that takes its input through the static gamedata, which has to be set before
 * the showing because _OnPanelShown reads it there and then.
 */
#pragma once
// A player of the honour battle's ranking.
//     MultiPVPPlayerInfoManager::gamedata = user;
//     ShowPanel(PanelName::MultiPVPPlayerInfo_Window);
#include "game/pvp/rivals.h"
#include "game/ui/base_panel.h"

class Label;
class LineUpFaces;
class PlayerFace;

class MultiPVPPlayerInfoManager : public BasePanel<MultiPVPPlayerInfoManager> {
public:
    static Global<UserData> gamedata;
    DESCRIBED

private:
    void _OnPanelShown() override;
    Ref<PlayerFace> HeadImage;
    Ref<Label> PlayerName, Rank, Score;
    Ref<Image> RankSign;
    Ref<LineUpFaces> Team;
};
