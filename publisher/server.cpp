#include "publisher/server.h"

#include <deque>
#include <random>

#include "engine/base/bridge.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/options.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "publisher/accounts.h"

namespace {
const Option delayOption("server-delay", "SECONDS", "the publisher's answers take this long");
const Option failureOption("server-failures", "LIST",
                           "requests that fail: a rate like 0.2, or names like checkHeartT, gameArchiveT=never; "
                           "a name can have =error, =late, =lost or =never");
const Option seedOption("server-seed", "NUMBER", "the same failures again");
const Option timeOption("server-time", "now|late|never|SPAN",
                        "when the server tells its time; late is after 10 s, a span like +3 or -1.12:00:00 shifts it");

constexpr float kLate = 5;

enum class Fate {
    Served,
    Late,
    Error,  // refused: nothing is done
    Lost,   // never reaches the servers
    Never,  // done, but the answer doesn't come back
};

struct Scripted {
    std::string text;
    float seconds;  // below 0: no answer
};

// One for each player folder, so that tests don't meet.
struct Publisher {
    std::string folder;
    OpenedPublisher opened = {};
    Login login = {};
    DateTime start = DateTime::now();
    std::map<std::string, std::deque<Scripted>> script = {};
    std::mt19937 chance{unsigned(seedOption.integer(int(std::random_device()())))};
    std::string* overheard = nullptr;  // where the next answer goes, in place of the game
};
Publisher& publisher() {
    static std::unique_ptr<Publisher> one;
    std::string folder = userFolder();
    if (!one || one->folder != folder) one = std::make_unique<Publisher>(folder);
    return *one;
}

Fate fateOf(const std::string& name) {
    static const std::map<std::string, Fate> words = {
        {"error", Fate::Error}, {"late", Fate::Late}, {"lost", Fate::Lost}, {"never", Fate::Never}};
    std::mt19937& chance = publisher().chance;
    for (const std::string& entry : splitNonEmpty(failureOption.text(), ",")) {
        size_t equals = entry.find('=');
        if (auto rate = readDouble(entry)) {
            if (std::uniform_real_distribution()(chance) < *rate)
                return Fate(std::uniform_int_distribution(int(Fate::Late), int(Fate::Never))(chance));
        } else if (trim(entry.substr(0, equals)) == name) {
            auto word = words.find(equals == entry.npos ? "error" : trim(entry.substr(equals + 1)));
            if (word != words.end()) return word->second;
            logError("--server-failures doesn't know " + entry);
        }
    }
    return Fate::Served;
}

Json refused(int status, const std::string& message) {
    Json reply;
    reply["status"] = status;
    reply["msg"] = message;
    return reply;
}

// Nothing was done, and the same request may succeed the next time.
Json busy() {
    Json reply = refused(0, "服务器繁忙，请稍后再试");
    reply["busy"] = 1;
    return reply;
}

Json serve(const std::string& name, const std::function<Json()>& work) {
    if (OpenedPublisher& opened = publisher().opened; opened.isTemporary && !login().uid)
        opened = {};  // is there room now?
    try {
        Database::Transaction change(database());
        Json reply = work();
        change.commit();
        return reply;
    } catch (const Refusal& refusal) {
        return refused(refusal.status, refusal.message);
    } catch (const std::exception& e) {
        logError("the publisher failed in " + name + ": " + e.what());
        return busy();
    }
}
}

Json accepted(Json data) {
    Json reply = refused(1, "");
    if (data.exists()) reply["data"] = std::move(data);
    return reply;
}

std::string answerTo(int64_t uid, const std::function<void()>& ask) {
    struct Place {  // in which he sits while he asks
        Login known = login();
        std::string heard;
        ~Place() {
            login() = known;
            publisher().overheard = nullptr;
        }
    } place;
    login() = loginOf(uid);
    publisher().overheard = &place.heard;
    ask();
    return place.heard;
}

void request(const std::string& name, const Asker& asker, const std::function<Json()>& work, AnswerForm form) {
    if (publisher().overheard) {
        *publisher().overheard = serve(name, work).write();
        return;
    }
    auto answer = [&](std::string text, float seconds) {
        if (!asker.object.empty()) sendReply({asker.object, asker.operation, std::move(text)}, seconds);
    };
    float delay = float(delayOption.real());

    auto& script = publisher().script[name];
    if (!script.empty()) {
        Scripted next = std::move(script.front());
        script.pop_front();
        if (next.seconds >= 0) answer(std::move(next.text), next.seconds);
        return;
    }
    if (!Device::isOnline()) return answer("", delay);

    Fate fate = fateOf(name);
    if (fate == Fate::Lost) return;
    Json reply = fate == Fate::Error ? busy() : serve(name, work);
    if (!asker.subject.empty()) reply["subject"] = asker.subject;
    if (fate == Fate::Never) return;
    bool isWhole = form == AnswerForm::Json || (form == AnswerForm::JsonOrStatus && !reply["status"].exists());
    answer(isWhole ? reply.write() : reply["status"].text(), fate == Fate::Late ? delay + kLate : delay);
}

Fortune fortuneOf(const std::string& name) {
    const Fate fate = Device::isOnline() ? fateOf(name) : Fate::Error;
    return {fate == Fate::Error, fate != Fate::Lost && fate != Fate::Never,
            float(delayOption.real()) + (fate == Fate::Late ? kLate : 0)};
}

WebAnswer servePage(const std::string& name, const std::function<Json()>& work) {
    const Fate fate = fateOf(name);
    if (fate == Fate::Lost) return {};
    const Json reply = fate == Fate::Error ? busy() : serve(name, work);
    return fate == Fate::Never ? WebAnswer{} : WebAnswer{200, reply.write()};
}

Database& database() {
    Publisher& p = publisher();
    if (!p.opened.database) p.opened = openPublisher();
    return *p.opened.database;
}
const OpenedPublisher& databaseState() { return publisher().opened; }

DateTime serverTime() {
    std::string shift = timeOption.text();
    if (shift.starts_with('+')) shift.erase(0, 1);
    return DateTime::now() + TimeSpan::parse(shift).value_or(TimeSpan());
}
bool isServerTimeTold() {
    std::string when = timeOption.text();
    return when == "late" ? DateTime::now() - publisher().start >= TimeSpan::ofSeconds(10) : when != "never";
}

void sendToGame(const std::string& operation, const std::string& text) { sendReply({"SDKLinkUI", operation, text}); }

Login& login() { return publisher().login; }
void startSdk() {
    publisher().login = {};
    publisher().start = DateTime::now();
}

// For tests and developers: single answers in place of the servers' own, each for the next request of that name.
static const BridgeClass script("com.vantorix.publisher.Script",
                                {
                                    {"answer",
                                     [](std::string name, std::string text) {
                                         publisher().script[name].push_back({text, 0});
                                     }},
                                    {"answer",
                                     [](std::string name, std::string text, float seconds) {
                                         publisher().script[name].push_back({text, seconds});
                                     }},
                                    {"forget", [](std::string name) { publisher().script.erase(name); }},
                                    {"ignore",
                                     [](std::string name) {
                                         publisher().script[name].push_back({"", -1});
                                     }},
                                    {"send",
                                     [](std::string operation, std::string text) { sendToGame(operation, text); }},
                                });
