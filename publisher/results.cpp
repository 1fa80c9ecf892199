#include "publisher/results.h"

#include "engine/base/bridge.h"
#include "publisher/accounts.h"
#include "publisher/server.h"

namespace {
const Table results("results",
                    "uid INTEGER, request TEXT, subject TEXT, receipt TEXT NOT NULL, reply TEXT NOT NULL, "
                    "PRIMARY KEY (uid, request, subject)");

Json forget(const std::string& receipt) {
    database().run("DELETE FROM results WHERE uid = ? AND receipt = ?", player(), receipt);
    return accepted();
}

const BridgeClass sdk(kSdkClass, {forObject("acknowledgeT", forget)});
}

Json keptResult(const std::string& request, const std::string& subject, const std::function<Json()>& work) {
    const int64_t uid = player();
    auto kept = database().run("SELECT reply FROM results WHERE uid = ? AND request = ? AND subject = ?", uid, request,
                               subject);
    if (!kept.empty()) return Json::parse(kept[0][0]);
    Json reply = work();
    // Never the same twice, also when the database was lost in between
    const std::string receipt = serverTime().text() + " " + request + " " + subject;
    reply["receipt"] = receipt;
    database().run("INSERT INTO results VALUES (?, ?, ?, ?, ?)", uid, request, subject, receipt, reply.write());
    return reply;
}
