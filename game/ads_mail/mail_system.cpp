/*
 * Keeps the letters of the account that plays now, hands out their goods and has the server delete
 * what is gone. Lists from the server pass letterOf and addLetters into the mailbox, which windows
 * read as copies and hear of through onUpdateMail. Taking and deleting both go through
 * removeLetter, which leaves an open request for the server; letterKind collects these requests,
 * and askToDelete sends them in batches. Code here has to use mailbox(), not lettersHere, since it
 * notices a change of account.
 */
#include "game/ads_mail/mail_system.h"

#include <map>
#include <set>

#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/ordered_map.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/ads_mail/told_goods.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/sdk/heart_beat_manager.h"
#include "game/sdk/open_requests.h"
#include "game/sdk/qkalvora.h"
#include "game/ui/tips_window.h"

Global<Event<>> MailSystem::onUpdateMail;

namespace {
using Mailbox = OrderedMap<std::string, MailInfo>;
constexpr const char *kLetter = "letter", *DEL_MAIL = "user/delMail";

Global<Mailbox> lettersHere;
Global<std::string> lettersOwner;
Global<std::set<std::string>> lettersGone;  // in this run: a list that was on its way may still name them

// Another account has a mailbox of its own, which the next heartbeat asks for.
Mailbox& mailbox() {
    if (const std::string player = QKalvora::UID(); player != *lettersOwner) {
        lettersOwner = player;
        // On the first call there is nothing to drop, and the flag stays: FetchServerMail may have
        // just set it, and the list would be fetched twice.
        if (!lettersHere->empty()) HeartBeatManager::isGetMailList = false;
        lettersHere->clear();
    }
    return lettersHere.get();
}

std::optional<MailInfo> letterOf(const Json& entry) {
    for (const char* key : {"id", "title", "content", "type", "value", "icon"})
        if (entry[key].is(Json::Absent)) return {};
    const auto type = readInt(entry["type"].text());
    if (!type || entry["id"].text().empty()) return {};
    // "Gift_Monday" gives "Gift" and "Monday". Without a "_" the date is empty, and a third part
    // is dropped.
    auto title = split(entry["title"].text(), "_");  // and the date
    title.resize(2);
    return MailInfo{.mailId = entry["id"].text(),
                    .mailType = MAIL_TYPE(*type),
                    .mailTitle = title[0],
                    .mailContent = entry["content"].text(),
                    .mailDateTime = title[1],
                    .mailValue = entry["value"].text()};
}
}

std::optional<std::vector<GoodsInfo>> MailInfo::goods() const {
    // An empty list, not none: a notice must not stop takeLetters when all letters are taken
    // together.
    if (mailType != MAIL_TYPE::奖励) return std::vector<GoodsInfo>();
    return goodsTold(Json::parse(mailValue)["data"]);
}

// ---- What there is ------------------------------------------------------------------------------------------------

static void addLetters(const Json& letters) {
    constexpr int kNeverListed = 12;
    for (const Json& entry : letters.items()) {
        auto letter = letterOf(entry);
        // A letter that is here already is skipped, not replaced, or it would be unread again.
        if (!letter || int(letter->mailType) == kNeverListed || mailbox().contains(letter->mailId)) continue;
        // After a restart lettersGone is empty, and the open request keeps the letter out.
        if (lettersGone->contains(letter->mailId) || OpenRequests::Find(kLetter, letter->mailId)) continue;
        logDebug("添加本地邮件add local mail:" + letter->mailId);
        mailbox()[letter->mailId] = *letter;
    }
    MailSystem::onUpdateMail.get()();
}

void MailSystem::FetchServerMail() {
    HeartBeatManager::isGetMailList = false;  // without an answer the next heartbeat asks again
    QKalvora::getMailList(Action<std::string>([](const std::string& text) {
        logDebug("邮件列表:" + text);
        const Json reply = Json::parse(text);
        const Json& box = reply["data"].is(Json::Absent) ? reply : reply["data"];
        if (!box["mail"].is(Json::List)) return;
        // Before addLetters, because its first mailbox() may clear the flag again for another
        // account.
        HeartBeatManager::isGetMailList = true;
        addLetters(box["mail"]);
    }));
}

void MailSystem::GetSeverMailList(const std::string& mails) {
    const Json letters = Json::parse(mails)["mail"];
    if (letters.is(Json::List)) addLetters(letters);
}

std::vector<MailInfo> MailSystem::GetMailList() {
    std::vector<MailInfo> list;
    // Each goes in front of those before it: a, b, c becomes c, b, a.
    for (auto& [id, letter] : mailbox()) list.insert(list.begin(), letter);
    return list;
}
int MailSystem::GetNotReadMailNum() {
    return int(std::ranges::count_if(mailbox(), [](auto& entry) { return !entry.second.isRead; }));
}
void MailSystem::ReadMail(const std::string& id) {
    if (auto letter = mailbox().find(id); letter != mailbox().end()) letter->second.isRead = true;
}

// ---- What is taken ------------------------------------------------------------------------------------------------

static void removeLetter(const std::string& id, const std::function<void()>& give) {
    const MAIL_TYPE type = mailbox().at(id).mailType;
    // A notice only leaves the memory: the server isn't asked to delete it, so a later list may
    // bring it back.
    if (type != MAIL_TYPE::无回调) {
        OpenRequests::Settle(kLetter, id, "", give);
        lettersGone->insert(id);
    }
    mailbox().erase(id);
}

// Gives nothing if the goods of one of them can't be read.
static void takeLetters(const std::vector<std::string>& ids, Action<> taken) {
    if (!SaveDataManager::canSave) return;
    std::map<std::string, std::vector<GoodsInfo>> goods;
    // This round only reads, so that a return leaves the letters and the save as they were. If the
    // second of three is damaged, the first isn't given either.
    for (const std::string& id : ids) {
        auto attached = mailbox().at(id).goods();
        if (!attached || !canGiveTold(*attached))
            return sayTip("《" + mailbox().at(id).mailTitle + "》的附件损坏了，暂时不能领取");
        goods[id] = *attached;
    }
    std::vector<GoodsInfo> shown;
    {
        // One group for all letters; it ends with the block, before taken and the listeners run.
        SettingsStore::Group together(settings());
        for (const std::string& id : ids)
            removeLetter(id, [&] { GoodsGrants::AddTo(shown, giveToldGoods(goods[id])); });
    }
    taken();
    if (!shown.empty()) GoodsGrants::SetGetWindowUI(shown);
    MailSystem::onUpdateMail.get()();
}

void MailSystem::GetAward(Action<> taken, const std::string& id) {
    if (mailbox().contains(id)) takeLetters({id}, taken);
}
void MailSystem::GetAward() {
    std::vector<std::string> ids;
    bool isAnything = false;
    for (auto& [id, letter] : mailbox()) {
        // Copied, since takeLetters erases from the mailbox.
        ids.push_back(id);
        isAnything |= letter.mailType == MAIL_TYPE::奖励;
    }
    takeLetters(ids, {});
    if (!isAnything) sayTip("没有可以领取的奖励！");
}

// The goods of a letter deleted here are lost, so the caller has to leave out those that are still
// to be taken.
void MailSystem::DeletMail(const std::vector<std::string>& ids) {
    if (!SaveDataManager::canSave) return;
    SettingsStore::Group together(settings());
    for (const std::string& id : ids)
        if (mailbox().contains(id)) removeLetter(id, [] {});
    onUpdateMail.get()();
}

// ---- What the server deletes --------------------------------------------------------------------------------------

namespace {
// One deletion at a time: not every server says which letters his answer is about.
constexpr double kDeletionSeconds = 40;
Global<std::map<std::string, Action<bool>>> lettersToDelete;
// The batch that is under way; empty while none is.
Global<std::vector<std::string>> lettersAsked;
Global<double> deletionTime;

void onLettersDeleted(const std::string& text);
void askToDelete() {
    lettersAsked->clear();
    // Takes in letters of an earlier batch that got no answer, too.
    for (auto& [id, heard] : *lettersToDelete) lettersAsked->push_back(id);
    deletionTime = Clock::real();
    QKalvora::delMail(*lettersAsked, Action<std::string>(onLettersDeleted));
}

void onLettersDeleted(const std::string& text) {
    const Json reply = Json::parse(text);
    const bool isDone = reply["status"].text() == "1";
    // An answer that names no letters counts for the whole batch. That is why askToDelete, which
    // clears lettersAsked, comes last.
    const auto ids = splitNonEmpty(reply["subject"].text(join(*lettersAsked, "|")), "|");
    if (isDone) QKalvora::Instance()->logSender.SendPageLog(false, "", "", "删除的邮件ID为：" + join(ids, "_"));
    else logInfo("邮件删除失败！" + reply["msg"].text());
    // extract takes the entry out before its action is called, so that the action hears one
    // answer.
    for (const std::string& id : ids)
        if (auto waiting = lettersToDelete->extract(id)) waiting.mapped()(isDone);
    askToDelete();  // those that have come meanwhile
}

// Those that were taken together are deleted together.
Routine deleteSoon() {
    co_await nextFrame();
    // Three letters acknowledged in one frame start three routines. The first asks for all three,
    // the others find lettersAsked filled and stop. Once more than 40 seconds have gone by without
    // an answer, the next routine asks anew.
    if (lettersAsked->empty() || Clock::real() - deletionTime > kDeletionSeconds) askToDelete();
}

const RequestKind letterKind(kLetter, {.acknowledge = [](const OpenRequest& letter, Action<bool> heard) {
                                 lettersGone->insert(letter.subject);  // it may have been taken before a restart
                                 // Kept until an answer covers this letter.
                                 lettersToDelete[letter.subject] = heard;
                                 OpenRequests::Instance()->start(deleteSoon());
                             }});
}

// Older games kept a list of their own.
void MailSystem::ReadDeleteMailList() {
    const auto ids = splitNonEmpty(MPlayerPrefs::GetString(DEL_MAIL), "_");
    if (ids.empty()) return;
    // The new requests and the removal of the old key belong together, so that the list isn't
    // carried over by half.
    SettingsStore::Group together(settings());
    for (const std::string& id : ids) OpenRequests::Settle(kLetter, id, "", [] {});
    MPlayerPrefs::DeleteKey(DEL_MAIL);
}
static const AtReset lettersOfOldSaves("MailSystem::ReadDeleteMailList", MailSystem::ReadDeleteMailList);

void MailSystem::DelteAllMail() {
    for (const char* slot : {"m0hm1h5r552q", "saveMailList", "85wt4t6c3jv694tihdh"}) SaveDataManager::DeleteKey(slot);
    // Either button ends this run.
    TipsWindow::Instance()->CreatPopWindow("邮箱修复功能开启，请立即重启游戏", Action<>(QKalvora::RestartGame),
                                           Action<>([] { Device::exit(); }));
}
