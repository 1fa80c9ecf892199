#pragma once
// The way from the phone SDK to the publisher's servers and back:
//     const BridgeClass sdk(kSdkClass, {forFacade("checkHeartT", heartbeat)});
//     request("delMailT", facade(operation, ids), erase, ids);
// The game goes on at once. The publisher has a thread of his own for the work, and does it in the order in which it
// was asked for. What it changes in the database is kept before the answer leaves. That comes in a later frame, or
// late, or never, as the start options say; then the servers may or may not have done the work.
#include <functional>
#include <string>
#include <type_traits>

#include "engine/base/bridge.h"
#include "engine/base/dates.h"
#include "engine/base/json.h"
#include "engine/base/web.h"
#include "publisher/folder.h"

enum class AnswerForm {
    Json,
    Status,        // the status alone: "1"
    JsonOrStatus,  // the status alone when there is one
};

struct Asker {
    std::string object, operation = "OnResult";  // no object: nobody waits for the answer
    std::string subject = "";                    // comes back as "subject" with every answer, if there is one
    AnswerForm form = AnswerForm::Json;
};
// One operation gets all answers there: the subject says which request it was.
inline Asker facade(std::string operation, std::string subject = "") {
    return {"SDKLinkUI", std::move(operation), std::move(subject)};
}

// What a request asks for isn't done. Thrown by the work; all that it changed is undone.
struct Refusal {
    int status;
    std::string message;
};

Json accepted(Json data = {});  // {"status":1,"msg":"","data":data}; without data there is no such member

// Work for the publisher's thread. What it needs of its caller is handed over behind it, and copied: when it is done,
// he has long gone on. So it captures nothing.
template <class Result, class Work, class... Values>
std::function<Result()> publisherWork(Work work, Values... values) {
    static_assert(std::is_pointer_v<Work> || std::is_empty_v<Work>, "hand over values behind the work");
    return [work, ... values = std::move(values)] { return work(values...); };
}

void queueRequest(const std::string& name, const Asker& asker, std::function<Json()> work);
template <class Work, class... Values>
void request(const std::string& name, const Asker& asker, Work work, Values... values) {
    queueRequest(name, asker, publisherWork<Json>(work, std::move(values)...));
}

// ---- Operations of the SDK that are requests: the work gets what they are called with, but for the last arguments,
// which say who waits. All other operations, and answers with a subject or another form, are written out.
constexpr const char* kSdkClass = "com.kalv.gamecenter.sdk.offline.api.SdkAPI";
template <class Work, class... Arguments, class... Waiting>
BridgeOperation requestOperation(const char* name, Work work, std::function<Json(Arguments...)>,
                                 Asker (*asker)(Waiting...)) {
    return {name, std::function<void(std::decay_t<Arguments>..., Waiting...)>(
                      [=](std::decay_t<Arguments>... arguments, Waiting... waiting) {
                          request(name, asker(waiting...), work, arguments...);
                      })};
}
template <class Work>  // answered at an operation of the facade
BridgeOperation forFacade(const char* name, Work work) {
    return requestOperation(
        name, work, std::function(work), +[](std::string operation) { return facade(operation); });
}
template <class Work>  // at OnResult of an object
BridgeOperation forObject(const char* name, Work work) {
    return requestOperation(
        name, work, std::function(work), +[](std::string object) { return Asker{object}; });
}
template <class Work>  // at an object and one of its operations
BridgeOperation forListener(const char* name, Work work) {
    return requestOperation(
        name, work, std::function(work), +[](std::string object, std::string operation) {
            return Asker{object, operation};
        });
}

// The same for a page that the game asks the publisher's web server for. One that gets lost has status 0.
void queuePage(const std::string& name, WebHost::Reply reply, std::function<Json()> work);
template <class Work, class... Values>
void requestPage(const std::string& name, WebHost::Reply reply, Work work, Values... values) {
    queuePage(name, std::move(reply), publisherWork<Json>(work, std::move(values)...));
}

// What isn't a request, but must keep its turn among them. It has no answer, no transaction and no failures.
void queueWork(std::function<void()> work);
template <class Work, class... Values>
void inTurn(Work work, Values... values) {
    queueWork(publisherWork<void>(work, std::move(values)...));
}

// What an operation of the SDK returns at once, without a look into the database: the phone is told it before each
// answer to a request.
//     const AtOnce nickname([] { return nicknameOf(login().uid); });
//     const BridgeClass sdk(kSdkClass, {{"getNickNameT", nickname}});
class AtOnce {
public:
    explicit AtOnce(std::string (*look)());  // who isn't let in reads ""
    std::string operator()() const;          // "" also before the phone has asked for anything

private:
    size_t place;
};

// For answers of another form: how it goes with a request of that name.
struct Fortune {
    bool isRefused = false, isAnswered = true;
    float seconds = 0;  // until the answer comes
};
Fortune fortuneOf(const std::string& name);

// The web API: the next request, which `ask` makes, is that player's. Its answer goes there, at once and without
// failures. He is entered where nobody knows him.
void askAs(int64_t uid, std::function<void(std::string)> answer, const std::function<void()>& ask);

// ---- For work alone: whoever else calls these would wait for the disk, and gets a std::logic_error

struct Login {
    int64_t uid = 0, session = 0;
    int hurried = 0;  // reports after which it was asked for the next one soon
};
Login& login();    // on the phone that asks; gone when its SDK starts anew
void tellPhone();  // what it returns at once; only needed after work that isn't a request
Database& database();
const OpenedPublisher& databaseState();

void workHere();  // for a program that is all server: its thread does the work, and waits

// ---- For everybody

DateTime serverTime();    // the device's clock, shifted as an option says; in work, when it was asked for
bool isServerTimeTold();  // an option can hold it back

// A message of the publisher's own accord, to an operation of the game's facade.
void sendToGame(const std::string& operation, const std::string& text);
void startSdk();
