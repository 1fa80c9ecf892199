// Who has shown his identity. Nobody is asked for it here: whoever opens the page is taken for a grown-up.
#include "engine/base/bridge.h"
#include "publisher/accounts.h"
#include "publisher/results.h"
#include "publisher/server.h"

namespace {
const Table realNames("real_names", "uid INTEGER PRIMARY KEY, rewarded INTEGER NOT NULL DEFAULT 0");
constexpr int kAge = 18;

Json showPage() {
    database().run("INSERT OR IGNORE INTO real_names (uid) VALUES (?)", player());
    Json reply = accepted();
    reply["age"] = kAge;
    return reply;
}

Json isRewarded() {
    if (database().run("SELECT 1 FROM real_names WHERE uid = ? AND rewarded", player()).empty())
        throw Refusal{0, "尚未领取"};
    return accepted();
}

Json reward() {
    return keptResult("getRealNameReward", "", [uid = player()] {
        if (database().run("SELECT 1 FROM real_names WHERE uid = ? AND NOT rewarded", uid).empty())
            throw Refusal{0, "尚未认证或已经领取"};
        database().run("UPDATE real_names SET rewarded = 1 WHERE uid = ?", uid);
        return accepted();
    });
}

struct PlayTime {
    int counted = 0;  // seconds, up to the moment when the game said so
    DateTime since = DateTime::now();
} playTime;

const BridgeClass component(
    "com.kalv.certification.api.CertifiactionAPI",
    {
        {"onLoginResultForVesion", [](std::string, std::string) {}},
        {"setCertificationInfo", [](std::string, bool, int, int seconds) { playTime = {seconds}; }},
        {"getGametimelenth", [] { return playTime.counted + int((DateTime::now() - playTime.since).totalSeconds()); }},
    });

const BridgeClass certification("com.kalv.gamecenter.sdk.offline.api.CertificationAPI",
                                {
                                    forObject("showRealNamePage", showPage),
                                    forObject("checkIsGetRealNameReward", isRewarded),
                                    forObject("getRealNameReward", reward),
                                });
}
