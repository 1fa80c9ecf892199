/*
 * Sees to it that the letters a player is due lie in his mailbox before it is read: one greeting
 * for each account, then his awards, then the settling of the boards.
 */
#include "publisher/letters.h"

#include "publisher/accounts.h"
#include "publisher/arena.h"
#include "publisher/leaderboards.h"
#include "publisher/mail.h"
#include "publisher/server.h"

namespace {
const Table welcomed("welcomed", "uid INTEGER PRIMARY KEY");

void welcome(int64_t uid) {
    if (!database().run("SELECT 1 FROM welcomed WHERE uid = ?", uid).empty()) return;
    database().run("INSERT INTO welcomed VALUES (?)", uid);
    sendMail(uid, "欢迎来到星甲世界",
             "亲爱的骑士：\n　　你的飞艇刚刚靠岸，城里的人就都跑来看热闹了。训练场的木桩已经换新，食堂今天有热可可。\n"
             "　　随信附上一点盘缠。慢慢走，天空很大，我们会一直在这里等你的好消息。\n—— 守护城城主",
             "1_1_100 1_2_10000 1_9_2");
}
}

void writeLetters(int64_t uid) {
    welcome(uid);
    writeAwards(uid);
    settleBoards();
}
