#pragma once
// The guild's main page, and what all pages of the guild know: guild, members and their titles, as they were told last.
//     UnionPanelManager::Enter(*this);  // from any screen into the player's guild
#include "game/guild/union_records.h"
#include "game/ui/base_panel.h"

class Label;

class UnionPanelManager : public BasePanel<UnionPanelManager> {
public:
    static void Enter(AnyPanel& from);              // who is in none comes to the page where he finds one
    static constexpr const char* WAS_HERE = "nut";  // a flag: he has looked for his guild

    static Global<UnionInof> MyUnion;
    static Global<std::vector<UnionMemberInfo>> MembersList;
    static Global<std::vector<std::string>> PrefixList;  // titles of its members, the lowest first
    static const UnionMemberInfo* Me();                  // none until the members have been told
    void RefreshUnionUI();                               // asks for all of it again: for who has changed something

    // ---- Members
    static int GetMyLevelByContribution(int contribution);
    static std::string GetPrefixByLevel(int level, const std::vector<std::string>& titles = *PrefixList);
    static std::string titleOf(int contribution) { return GetPrefixByLevel(GetMyLevelByContribution(contribution)); }
    static std::string getUnionPositionByID(int post);
    static std::string GetOnLineStatus(const std::string& enterTime, const std::string& exitTime);
    static const UnionMemberInfo* FindUnionMemberByID(const std::string& uid, const std::vector<UnionMemberInfo>& list);
    static std::vector<UnionMemberInfo> FindUnionMemberByPos(int post, const std::vector<UnionMemberInfo>& list);
    static bool isChairmLeftSevenDays(const UnionMemberInfo& chairman);  // another one may take his place

    // ---- Crests
    static const std::vector<std::string>& icons();
    static Sprite crest(const std::string& icon);  // the first one for a name that there isn't

    void ModifyUnionName();
    void RefreshRename();  // a new name was handed in, or decided upon
    void ShowBulletinBorad();
    void BtnOfChat();
    void BtnOfGoBackMainPanel();
    void onFrame() override;
    void onQuit() override { leave(); }
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void comeIn();
    void leave();
    void lookWhetherInside();
    void findHome();
    void markTasks();
    void askForNews();
    void hearOfName();
    void ShowUnionInfo(const UnionJsonSingle& reply);
    void GetMemberInfo(const UnionMembersJson& reply);
    void showPackets(const RedPackJson& reply);
    void showGuild();
    void showMe();

    ObjectRef DescriptGo, bulletinBorad, rightArrow;                           // at the left
    ObjectRef applyChairmanGo, upgradeUnionLevelGo, unionManagerGo, renameGo;  // for who may
    ObjectRef Tasks, Packets;                                                  // two of the ways to its pages
    ObjectRef sensitivityObj;                                                  // its new name is under review
    Ref<Label> PlayerNameTxt, PlayPrefixTxt, UnionNameTxt, UnionLevelTxt, Noticetxt, News;
    Ref<Image> icon;
    bool isHideBulletinBorad = true;  // the board is there, and no arrow
    bool isInside = false;            // the others see him
};
