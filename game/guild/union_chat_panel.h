#pragma once
// Over the guild's place while the player's hero walks there: who is who, what the houses are, chat, and the way back.
#include "game/ui/base_panel.h"

// The player's guild's crest on its house, for any page that stands before it.
class HallCrests : public Component {
public:
    void hang();  // nothing, while the guild isn't known
    DESCRIBED

private:
    std::vector<Ref<Image>> Crests;
};

class UnionChatPanel : public BasePanel<UnionChatPanel> {
public:
    void addName(ObjectRef who, const std::string& name);
    void forgetNames();
    void BtnOfChat();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void onLateFrame() override;
    ObjectRef Names, UnionName, TaskSign, ShopSign;  // UnionName: the pattern of the names
};
