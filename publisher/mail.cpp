/*
 * Keeps letters as rows of one table and hands them to the game. sendMail adds a row with listed
 * at 0, newMails counts those, and listOf sets them to 1 once it has read them, so a letter is
 * news until the list is fetched. It stays in the list until the game deletes it. Both hasNewMail
 * and the request for the list call writeLetters first, so that letters which are due are there in
 * time.
 */
#include "publisher/mail.h"

#include "engine/base/bridge.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "publisher/accounts.h"
#include "publisher/arena.h"
#include "publisher/letters.h"
#include "publisher/server.h"

namespace {
const Table mails("mails",
                  "id INTEGER PRIMARY KEY AUTOINCREMENT, uid INTEGER NOT NULL, title TEXT, date TEXT, content TEXT, "
                  "rewards TEXT, listed INTEGER NOT NULL DEFAULT 0");
const Index byPlayer("mails_by_player", "mails (uid)");
// Games don't tell when a notice, type 1, is thrown away: it would come back. So messages have a type of their own.
enum MailType { kAward = 2, kMessage = 3 };

Json listOf(int64_t uid) {
    Json list = Json::list();
    for (auto& row :
         database().run("SELECT id, title, date, content, rewards FROM mails WHERE uid = ? ORDER BY id", uid)) {
        Json rewards;
        rewards["status"] = 1;
        rewards["data"] = Json::list();
        for (const std::string& reward : splitNonEmpty(row[4], " ")) rewards["data"].add(reward);
        Json mail;
        mail["id"] = row[0];
        mail["title"] = row[1] + "_" + row[2];
        mail["content"] = row[3];
        mail["type"] = int(row[4].empty() ? kMessage : kAward);
        // The game gets this object as a text within the JSON: "1_1_100 1_9_2" gives a "data" of
        // two entries, and no rewards an empty one.
        mail["value"] = rewards.write();
        mail["icon"] = "";
        list.add(mail);
    }
    database().run("UPDATE mails SET listed = 1 WHERE uid = ? AND listed = 0", uid);
    Json box;
    box["mail"] = list;
    return accepted(box);
}

// One that is gone already counts as deleted: the game asks again until it hears so.
Json erase(const std::string& ids) {
    // The uid in the condition keeps a player to his own mail, whatever ids he sends. An id that
    // isn't a number becomes 0, which no row has, as numbering starts at 1.
    const int64_t uid = player();
    for (const std::string& id : splitNonEmpty(ids, "|"))
        database().run("DELETE FROM mails WHERE uid = ? AND id = ?", uid, readInt64(id, 0));
    return accepted();
}

int newMails(int64_t uid) {
    return readInt(database().run("SELECT count(*) FROM mails WHERE uid = ? AND listed = 0", uid)[0][0], 0) +
           awardsFor(uid);
}

void deliver(const std::string& title, const std::string& content, const std::string& rewards) {
    sendMail(login().uid, title, content, rewards);
    tellPhone();
}

// Unlike hasNewMail this writes no letters; it only counts.
const AtOnce unread([] { return std::to_string(newMails(login().uid)); });

const BridgeClass sdk(kSdkClass, {
                                     forFacade("getAllMailListT",
                                               [] {
                                                   // This has to come before listOf, or a letter
                                                   // written now would be missing until the list is
                                                   // asked for again.
                                                   writeLetters(player());
                                                   return listOf(player());
                                               }),
                                     {"delMailT",
                                      [](std::string ids, std::string operation) {
                                          request("delMailT", facade(operation, ids), erase, ids);
                                      }},
                                     {"getNeverReadMailNum", [] { return readInt(unread(), 0); }},
                                 });
const BridgeClass script("com.vantorix.publisher.Script",
                         {
                             {"mail", [](std::string title, std::string content,
                                         std::string rewards) { inTurn(deliver, title, content, rewards); }},
                         });
}

// Doesn't look for an equal letter: two calls give two. Whoever wants to send something just once
// has to remember it, as welcome does with its table.
void sendMail(int64_t uid, const std::string& title, const std::string& content, const std::string& rewards,
              const std::string& day) {
    database().run("INSERT INTO mails (uid, title, date, content, rewards) VALUES (?, ?, ?, ?, ?)", uid, title,
                   day.empty() ? serverTime().dayText() : day, content, rewards);
}
bool hasNewMail(int64_t uid) {
    writeLetters(uid);
    return newMails(uid) > 0;
}
