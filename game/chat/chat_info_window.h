#pragma once
// Another player's profile, and a like for him:
//     ChatInfoWindow::InfoUid = uid, ShowPanel(PanelName::ChatInfo_Window);
#include "game/ui/base_panel.h"

class Label;
class PlayerFace;
class Tile;
struct ChatInfo;

class ChatInfoWindow : public BasePanel<ChatInfoWindow> {
public:
    static Global<std::string> InfoUid;
    static std::string getRank(int rank);
    void AddLike();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void show(const ChatInfo& info);

    std::vector<Ref<Tile>> heads;  // his heroes
    ObjectRef Nobody;              // stands there while he has none
    Ref<PlayerFace> Face;
    Ref<Label> nickname, id, unionId, fight, rank, likeNum;
};
