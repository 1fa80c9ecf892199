#pragma once
// The player gives himself another name. It counts once the publisher has reviewed it; the first new one is free.
#include "engine/screen/controls.h"
#include "game/ui/base_panel.h"

struct OpenRequest;

class ReNamePanelManager : public BasePanel<ReNamePanelManager> {
public:
    void BtnOfSure();
    static void UpdateSuccess(const OpenRequest& name);  // it has been handed in
    static void giveUp(const OpenRequest& name);
    bool JudgeName(const std::string& name);

    static std::string withoutForbidden(const std::string& name);
    static constexpr const char* FORBIDDEN = "含有敏感字符！请重新提交其它昵称进行审核";  // why one is refused
    static std::string problemOf(const std::string& name, const std::string& current);    // "" if it will do
    static void CheckName();  // cleans a stored one, at the start of the game
    // The save's, so that others know him by it, too. One that the game gave him, or that came with a cloud archive,
    // needs no review.
    static void tellName();
    static void ReadData();
    DESCRIBED

private:
    void _OnPanelShown() override;
    static void refuse(const std::string& name, const std::string& why);

    Ref<InputField> input;
    ObjectRef free, diamond;  // the two prices
    std::string Name;
};
