#pragma once
// The title screen, the first of the game proper: notices, the way to help, gift codes, and the button that starts it
// all.
#include "engine/screen/scroll.h"
#include "game/sdk/q_common_api.h"
#include "game/ui/base_panel.h"

class CoverManager : public BasePanel<CoverManager> {
public:
    static constexpr const char *SAVE_YET_CHECK_ARCHIVE = "3fa2ds1f2",  // the account's cloud archive was asked for
        *SHOWDECLARE = "showdeclare", *TOGGLE = "newPrivacyToggleSelect", *ISFIRSTCOMING = "isvipfirstcomein";
    static Global<bool> showLoadingMask, yetOpenADPage, showGameRemind;  // have been there in this run
    static std::string UID();
    static void ReadOldData();  // brings over what old saves kept among the settings

    // ---- Into the game (cover_start.cpp)
    void BtnOfStartGame();
    void BtnTestOpenAirport();

    // ---- Notices and the cloud archive (cover_notices.cpp)
    void ReadNotices();
    void ShowNotice(int id);
    void ExitNotice();
    void BtnOfOpenArchivePanel();

    // ---- Gift codes (gift_codes.cpp)
    void ShowCDKeyWindow(bool Open);
    void GetCDKey();
    void AnalysisCDKey(bool isSuccess, const std::string& Data);
    void askForCode();  // an empty field that has the keyboard

    // ---- Around them
    void OpenButtons();  // fans the side buttons out, or back in
    void ShowAgeTip();
    void CloseAgeTip();
    void OpenTips();
    void CloseTips();
    void BtnOfAgreeDeclare();
    void CloseInfo();
    void OpenKefu();
    void OpenMail();
    void OpenActivityPage();
    void LoginGame();  // with the account of the store that this copy comes from
    void BtnOfProtocol1();
    void BtnOfProtocol2();
    void BtnOfCloseGameRemind();
    void ChangePlayer();        // to the login screen
    ObjectRef openBox() const;  // that lies over the title
    void GoBack();
    void ExitGame();
    void BtnOfExit();
    void BtnOfForceExit();

    void onStarted() override;
    DESCRIBED

protected:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;

private:
    Routine showStartButton();
    void fadeMaskAway();
    void reveal();
    void showArrow();
    void showMailCount();
    void askForNotices();
    void listNotices(const std::string& reply, const std::vector<QGameNoticeItem>& list);
    void checkCloudArchive();
    void readArchiveStatus(const std::string& reply);
    void offerArchive();
    void enterGame();
    Routine openOverTown(PanelName panel);

    Ref<Label> playerId, mailNumber, noticeText;
    Ref<Group> loadingMask;
    Ref<Toggle> selectToggle;
    Ref<InputField> CDKeyInput;
    Ref<ScrollArea> noticeContent;
    ObjectRef CDKeyButton, CDKeyWindow, exitButton, GameRemind, kefuButton, vipBackground, archiveButton;
    ObjectRef Info, Declare, JianTou, AgeTip, Tips, NoticeWindow, noticeButton, noticeCells, Buttons, buttonsPicture,
        storeLogin, socialLogin, startButton, withStart;
    std::vector<QGameNoticeItem> notices;
    bool isShowTips = false, isOpenButton = true;
    std::string CDkey;
    bool isSendCDKeyData = false;
};

// An entry of the list of notices.
class NoticeItem : public Component {
public:
    int Id = 0;
    Ref<Label> NoticeTiletext;
    ObjectRef chose;
    Colour white{1, 1, 1, 1}, black{.114f, .169f, .353f, 1};  // of its title: the second when it is chosen
    void Choose(bool on);
    void Click();
    DESCRIBED
};
