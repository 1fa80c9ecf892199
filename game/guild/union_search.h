#pragma once
// Who is in no guild looks for one here: twenty at a time, by name or by number. Or he founds his own.
#include "engine/screen/controls.h"
#include "game/guild/union_records.h"
#include "game/ui/base_panel.h"

class RecyclingList;

class UnionItemInfo : public Component {  // a guild that can be joined
public:
    void show(const UnionInof& guild);
    Ref<Label> Name, id, level, num, rolename, power;
    Ref<Image> icon;
    Ref<Button> Join;
    DESCRIBED
};

class SearchGameUnionPanel : public BasePanel<SearchGameUnionPanel> {
public:
    static constexpr size_t kPage = 20;
    // Takes a page out of those that haven't been shown yet; fewer if there are no more.
    static std::vector<UnionInof> GetTwentyUnion(std::vector<UnionInof>& AllList, bool onlyWithPlace);

    void BtnOfChangeTwentyUnion();
    void BtnOfSearchUnion();
    void BtnOfGoBackMainPanel();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void RefreshUnionUI();
    void GetUnionMemberInfo(const UnionJsonAll& reply);
    void drawPage();
    void look(const std::string& text);
    void UpdateUnionInfo(std::vector<UnionInof> guilds);
    void OnClickJoinUnion(const UnionInof& guild);
    void GetApplyInfo(const URLbackInfo& reply);

    Ref<InputField> InputFieldIDName;
    Ref<Toggle> hideFullUnion;
    Ref<RecyclingList> Unions;
    ObjectRef NothingFound;
    std::vector<UnionInof> AllUnion, listed;  // not yet shown, and shown now
    std::string searched;                     // "": no search
    bool isClick = false;                     // an application waits for its answer
};
