/*
 * Shows the letters as a list beside the one that is open, and leaves taking and deleting to
 * MailSystem. refreshList copies the mailbox and fills the cells anew; it runs when the window
 * opens, when the mailbox changes, and when a letter is opened or closed. Cells know their letter
 * only by its place in mailList, so the two have to be renewed together.
 */
#include "game/ads_mail/mail_window.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "engine/screen/scroll.h"
#include "game/core/mdebug.h"
#include "game/ui/goods_info.h"

DESCRIBE_TYPE(MailUIInfo, fields(redPoint, getButton, Opened, Envelope, mailTitle, mailDateTime))
DESCRIBE_TYPE(MailDetailWindow,
              fields(mailTitleTxt, mailContentTxt, mailDateTimeTxt, Sender, mailAward, Attached, getAwardButton),
              calls(BtnOfGetAward, BtnOfClose))
DESCRIBE_TYPE(MailUI_Window, fields(Mails, detailWindow, noMailTip, Letters, ClosedLetter),
              calls(BtnOfGetAllAwards, BtnOfClearRead))

static bool hasGoods(const MailInfo& mail) { return mail.mailType == MAIL_TYPE::奖励; }

// ---- The list -----------------------------------------------------------------------------------------------------

void MailUIInfo::show(const MailInfo& mail, bool isOpen) {
    redPoint->setActive(!mail.isRead);
    Envelope->show(mail.isRead ? "mailOpen" : "mail");
    mailTitle->text = mail.mailTitle;
    mailDateTime->text = "日期:" + mail.mailDateTime;
    getButton->setActive(hasGoods(mail));
    Opened->setActive(isOpen);
}

void MailUI_Window::_OnPanelShown() {
    // Hidden before the list is filled, so that no cell is marked as open.
    detailWindow->object()->hide();
    refreshList();
    listen(MailSystem::onUpdateMail, &MailUI_Window::refreshList);
}
void MailUI_Window::_OnPanelHidden() {
    detailWindow->object()->hide();
    MailSystem::onUpdateMail.get()();  // what he leaves unopened calls again
}

void MailUI_Window::refreshList() {
    mailList = MailSystem::GetMailList();
    noMailTip->setActive(mailList.empty());
    Letters->setActive(!mailList.empty());
    Mails->setRows(int(mailList.size()), {this, &MailUI_Window::fillMailCell});
    // Reads the letter's state, so whoever opens or closes it has to do that before he calls
    // refreshList.
    ClosedLetter->setActive(!detailWindow->object()->active());
}
void MailUI_Window::fillMailCell(int place, ObjectRef cell) {
    const MailInfo& mail = mailList.at(size_t(place));
    // With no letter open, openedId is empty and matches none, as letterOf refuses empty ids.
    cell->get<MailUIInfo>()->show(mail, mail.mailId == detailWindow->openedId());
    // The cell serves other places, too, so its click is bound anew each time.
    cell->get<Button>()->click.only(this, [this, place] { BtnOfOpenDetail(place); });
}

void MailUI_Window::BtnOfOpenDetail(int place) {
    detailWindow->OnShow(mailList.at(size_t(place)), {this, &MailUI_Window::refreshList});
    // OnShow has marked the letter as read, which doesn't call onUpdateMail by itself.
    refreshList();
}
void MailUI_Window::BtnOfGetAllAwards() {
    MDebug::Log("一键领取");
    if (mailList.empty()) return;
    detailWindow->object()->hide();
    MailSystem::GetAward();
    refreshList();  // also if nothing could be taken
}
void MailUI_Window::BtnOfClearRead() {
    MDebug::Log("清空已读");
    std::vector<std::string> ids;
    for (const MailInfo& mail : mailList)
        if (mail.isRead && !hasGoods(mail)) ids.push_back(mail.mailId);
    if (ids.empty()) return sayTip("没有可以清空的邮件");
    // Before the deletion, whose onUpdateMail already refreshes the list.
    if (contains(ids, detailWindow->openedId())) detailWindow->object()->hide();
    MailSystem::DeletMail(ids);
}

// ---- The open letter ----------------------------------------------------------------------------------------------

// Who has written it may stand in the last line.
static std::pair<std::string, std::string> textAndSender(const std::string& content) {
    constexpr const char* kSigned = "\n——";
    const size_t line = content.rfind(kSigned);
    if (line == content.npos) return {content, ""};
    // "Hello\n\n——Mayor" gives "Hello" and "——Mayor". Dashes within a line don't count, and
    // whatever follows the last signed line goes to the sender with it.
    return {trimEnd(content.substr(0, line)), trim(content.substr(line))};
}

void MailDetailWindow::OnShow(const MailInfo& mail, Action<> exit) {
    object()->hide();  // each letter unfolds
    mailInfo = mail;
    onExit = exit;
    const auto [text, sender] = textAndSender(mail.mailContent);
    mailTitleTxt->text = mail.mailTitle;
    mailContentTxt->text = text;
    Sender->text = sender;
    mailDateTimeTxt->text = mail.mailDateTime;
    Attached->setActive(hasGoods(mail));
    getAwardButton->setActive(hasGoods(mail));
    object()->show();
    MailSystem::ReadMail(mail.mailId);
    // Goods that can't be read leave the row empty; the player is told when he tries to take them.
    Tile::showRow(mailAward, mail.goods().value_or(std::vector<GoodsInfo>()));
}
void MailDetailWindow::BtnOfGetAward() {
    MDebug::Log(fillIn("领取{0}物品", mailInfo.mailValue));
    // The letter closes only if its goods were taken. If takeLetters refuses, it stays open.
    MailSystem::GetAward({this, &MailDetailWindow::BtnOfClose}, mailInfo.mailId);
}
void MailDetailWindow::BtnOfClose() {
    // First, since onExit refreshes the list, which looks whether a letter is open.
    object()->hide();
    onExit();
}
