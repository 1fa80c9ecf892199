#pragma once
// The player gives himself another name. It counts once the publisher has reviewed it; the first new one is free.
#include "engine/screen/controls.h"
#include "game/ui/base_panel.h"

class ReNamePanelManager : public BasePanel<ReNamePanelManager> {
public:
    void BtnOfSure();
    void callback(bool accepted);  // the name has been handed in
    void UpdateSuccess();
    bool JudgeName(const std::string& name);

    static std::string withoutForbidden(const std::string& name);
    static std::string problemOf(const std::string& name, const std::string& current);  // "" if it will do
    static void CheckName();  // cleans a stored one, at the start of the game
    static void ReadData();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void submit();
    void refuse(const std::string& name, const std::string& why);

    Ref<InputField> input;
    ObjectRef free, diamond;  // the two prices
    std::string Name;
    bool canNickName = true;  // none is on its way
    bool isPaid = false;      // the one on its way was
};
