#pragma once
// The mailbox: at the left the letters, at the right the one that is open.
#include "game/ads_mail/mail_system.h"
#include "game/ui/base_panel.h"
#include "game/ui/tile.h"

class RecyclingList;

class MailUIInfo : public Component {  // a letter of the list
public:
    void show(const MailInfo& mail, bool isOpen);
    DESCRIBED

private:
    ObjectRef redPoint, getButton, Opened;
    Ref<Image> Envelope;
    Ref<Label> mailTitle, mailDateTime;
};

class MailDetailWindow : public Component {
public:
    void OnShow(const MailInfo& mail, Action<> onExit = {});
    void BtnOfGetAward();
    void BtnOfClose();
    std::string openedId() const { return object()->active() ? mailInfo.mailId : ""; }
    DESCRIBED

private:
    MailInfo mailInfo;
    Action<> onExit;
    Ref<Label> mailTitleTxt, mailContentTxt, mailDateTimeTxt, Sender;
    std::vector<Ref<Tile>> mailAward;
    ObjectRef Attached, getAwardButton;
};

class MailUI_Window : public BasePanel<MailUI_Window> {
public:
    void BtnOfOpenDetail(int place);
    void BtnOfGetAllAwards();
    void BtnOfClearRead();  // letters whose goods nobody has taken stay
    DESCRIBED

protected:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;

private:
    void refreshList();
    void fillMailCell(int place, ObjectRef cell);

    std::vector<MailInfo> mailList;
    Ref<RecyclingList> Mails;
    Ref<MailDetailWindow> detailWindow;
    ObjectRef noMailTip, Letters, ClosedLetter;
};
