#include "publisher/server.h"

#include <deque>
#include <mutex>
#include <random>

#include "engine/base/bridge.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/options.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "engine/base/work_thread.h"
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

// What the SDK knows of its player, from its start to the next one.
struct Phone {
    Login login;  // of the publisher's thread
    std::mutex lock;
    std::vector<std::string> told;  // by the places of AtOnce
};

// What the work of a thread is done with
struct Workplace {
    OpenedPublisher& opened;
    std::shared_ptr<Phone> phone;
    struct Asked {
        DateTime time;
        bool isTimeTold;
    };
    std::optional<Asked> asked = {};  // none: now
};
thread_local const Workplace* workplace = nullptr;
const Workplace& here() {
    if (!workplace) throw std::logic_error("only the publisher's own thread works with his database");
    return *workplace;
}

struct WebCaller {
    int64_t uid;
    std::function<void(std::string)> answer;
};

// One for each player folder, so that tests don't meet.
struct Publisher {
    const std::string folder;
    // ---- Of the game's thread
    std::shared_ptr<Phone> phone = std::make_shared<Phone>();
    DateTime start = DateTime::now();
    std::map<std::string, std::deque<Scripted>> script = {};
    std::mt19937 chance{unsigned(seedOption.integer(int(std::random_device()())))};
    const WebCaller* caller = nullptr;  // whose the next request is, in place of the game's
    // ---- Of his own
    OpenedPublisher opened = {};
    WorkThread thread = {};  // goes first
};
Publisher& publisher() {
    static std::unique_ptr<Publisher> one;
    std::string folder = userFolder();
    if (!one || one->folder != folder) {
        one.reset();
        one.reset(new Publisher{folder});
    }
    return *one;
}

void work(std::shared_ptr<Phone> phone, std::function<void()> doIt) {
    Publisher& p = publisher();
    p.thread.add([&p, phone, time = serverTime(), isTimeTold = isServerTimeTold(), doIt = std::move(doIt)] {
        stayInUserFolder(p.folder);
        const Workplace place{p.opened, phone, Workplace::Asked{time, isTimeTold}};
        workplace = &place;  // until the next work has its own
        doIt();
    });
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

std::vector<std::string (*)()>& looks() {
    static std::vector<std::string (*)()> all;
    return all;
}

Json serveOnce(const std::function<Json()>& work) {
    Database::Transaction change(database());
    Json reply = work();
    change.commit();
    return reply;
}

// A login that doesn't fit on the disk any more goes on in memory, like all on a disk that was full from the start.
Json serveWhileDiskFills(const std::function<Json()>& work) {
    OpenedPublisher& opened = here().opened;
    if (opened.isTemporary && !login().uid) opened = {};  // is there room now?
    const Login before = login();
    try {
        return serveOnce(work);
    } catch (const std::system_error& problem) {
        const bool isFull = problem.code() == std::errc::no_space_on_device;
        const bool isPlaying = before.uid && login().session == before.session;  // else somebody logs in
        if (!isFull || isPlaying || opened.isTemporary) throw;
        logError(std::string(problem.what()) + "; nobody is logged in yet, and all is kept in memory");
    }
    login() = before;
    opened.database = std::make_unique<Database>("");
    opened.isTemporary = true;
    return serveOnce(work);
}

Json tryToServe(const std::string& name, const std::function<Json()>& work) {
    const Login before = login();
    try {
        return serveWhileDiskFills(work);
    } catch (const Refusal& refusal) {
        login() = before;
        return refused(refusal.status, refusal.message);
    } catch (const std::exception& e) {
        login() = before;
        logError("the publisher failed in " + name + ": " + e.what());
        return busy();
    }
}
Json serve(const std::string& name, const std::function<Json()>& work) {
    Json reply = tryToServe(name, work);
    tellPhone();
    return reply;
}
}

Json accepted(Json data) {
    Json reply = refused(1, "");
    if (data.exists()) reply["data"] = std::move(data);
    return reply;
}

void queueRequest(const std::string& name, const Asker& asker, std::function<Json()> wanted) {
    if (const WebCaller* caller = publisher().caller)
        return work(std::make_shared<Phone>(), [name, caller = *caller, wanted = std::move(wanted)] {
            const auto asHim = [&] {
                login() = loginOf(caller.uid);
                return wanted();
            };
            caller.answer(serve(name, asHim).write());
        });
    auto answer = [asker, asked = bridgeMoment()](std::string text, float seconds) {
        if (!asker.object.empty()) sendReply({asker.object, asker.operation, std::move(text)}, seconds, 1, asked);
    };
    const float delay = float(delayOption.real());

    auto& script = publisher().script[name];
    if (!script.empty()) {
        Scripted next = std::move(script.front());
        script.pop_front();
        if (next.seconds >= 0) answer(std::move(next.text), next.seconds);
        return;
    }
    if (!Device::isOnline()) return answer("", delay);

    const Fate fate = fateOf(name);
    if (fate == Fate::Lost) return;
    work(publisher().phone, [=, wanted = std::move(wanted)] {
        Json reply = fate == Fate::Error ? busy() : serve(name, wanted);
        if (!asker.subject.empty()) reply["subject"] = asker.subject;
        if (fate == Fate::Never) return;
        const bool isWhole =
            asker.form == AnswerForm::Json || (asker.form == AnswerForm::JsonOrStatus && !reply["status"].exists());
        answer(isWhole ? reply.write() : reply["status"].text(), fate == Fate::Late ? delay + kLate : delay);
    });
}

void queuePage(const std::string& name, WebHost::Reply reply, std::function<Json()> wanted) {
    const Fate fate = fateOf(name);
    if (fate == Fate::Lost) return reply({});
    work(publisher().phone, [=, wanted = std::move(wanted)] {
        const Json page = fate == Fate::Error ? busy() : serve(name, wanted);
        reply(fate == Fate::Never ? WebAnswer{} : WebAnswer{200, page.write()});
    });
}

void queueWork(std::function<void()> wanted) {
    work(publisher().phone, std::move(wanted));
    settleWork();
}

void askAs(int64_t uid, std::function<void(std::string)> answer, const std::function<void()>& ask) {
    const WebCaller caller{uid, std::move(answer)};
    struct Turn {
        explicit Turn(const WebCaller* caller) { publisher().caller = caller; }
        ~Turn() { publisher().caller = nullptr; }
    } turn(&caller);
    ask();
}

void tellPhone() {
    std::vector<std::string> told;
    try {
        for (auto look : looks()) try {
                told.push_back(look());
            } catch (const Refusal&) { told.emplace_back(); }
    } catch (const std::exception& e) { return logError(std::string("the phone isn't told what is new: ") + e.what()); }
    std::lock_guard hold(here().phone->lock);
    here().phone->told = std::move(told);
}
AtOnce::AtOnce(std::string (*look)()) : place(looks().size()) { looks().push_back(look); }
std::string AtOnce::operator()() const {
    settleWork();
    Phone& phone = *publisher().phone;
    std::lock_guard hold(phone.lock);
    return place < phone.told.size() ? phone.told[place] : "";
}

Fortune fortuneOf(const std::string& name) {
    const Fate fate = Device::isOnline() ? fateOf(name) : Fate::Error;
    return {fate == Fate::Error, fate != Fate::Lost && fate != Fate::Never,
            float(delayOption.real()) + (fate == Fate::Late ? kLate : 0)};
}

Login& login() { return here().phone->login; }
Database& database() {
    OpenedPublisher& opened = here().opened;
    if (!opened.database) opened = openPublisher();
    return *opened.database;
}
const OpenedPublisher& databaseState() { return here().opened; }

void workHere() {
    static OpenedPublisher opened;
    static const Workplace place{opened, std::make_shared<Phone>()};
    workplace = &place;
}

DateTime serverTime() {
    if (workplace && workplace->asked) return workplace->asked->time;
    std::string shift = timeOption.text();
    if (shift.starts_with('+')) shift.erase(0, 1);
    return DateTime::now() + TimeSpan::parse(shift).value_or(TimeSpan());
}
bool isServerTimeTold() {
    if (workplace && workplace->asked) return workplace->asked->isTimeTold;
    std::string when = timeOption.text();
    return when == "late" ? DateTime::now() - publisher().start >= TimeSpan::ofSeconds(10) : when != "never";
}

void sendToGame(const std::string& operation, const std::string& text) { sendReply({"SDKLinkUI", operation, text}); }

void startSdk() {
    publisher().phone = std::make_shared<Phone>();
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
