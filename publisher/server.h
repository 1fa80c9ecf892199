#pragma once
// The way from the phone SDK to the publisher's servers and back:
//     request("checkHeartT", {"SDKLinkUI", "OnCheckHeartResult"}, [] { return accepted(news(player())); });
// What the work changes in the database is kept before the answer leaves. The answer comes in a later frame, or late,
// or never, as the start options say; then the servers may or may not have done the work.
#include <functional>
#include <string>

#include "engine/base/dates.h"
#include "engine/base/json.h"
#include "engine/base/web.h"
#include "publisher/folder.h"

struct Asker {
    std::string object, operation = "OnResult";  // no object: nobody waits for the answer
    std::string subject = "";                    // comes back as "subject" with every answer, if there is one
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

enum class AnswerForm {
    Json,
    Status,        // the status alone: "1"
    JsonOrStatus,  // the status alone when there is one
};
void request(const std::string& name, const Asker& asker, const std::function<Json()>& work,
             AnswerForm form = AnswerForm::Json);

// For answers of another form: how it goes with a request of that name.
struct Fortune {
    bool isRefused = false, isAnswered = true;
    float seconds = 0;  // until the answer comes
};
Fortune fortuneOf(const std::string& name);

// The same for a page that the game asks the publisher's web server for. One that gets lost has status 0.
WebAnswer servePage(const std::string& name, const std::function<Json()>& work);

// The web API: what an operation of the phone SDK answers, at once and without failures, when that player asks. He is
// entered where nobody knows him.
std::string answerTo(int64_t uid, const std::function<void()>& ask);

Database& database();
const OpenedPublisher& databaseState();
DateTime serverTime();    // the device's clock, shifted as an option says
bool isServerTimeTold();  // an option can hold it back

// A message of the publisher's own accord, to an operation of the game's facade.
void sendToGame(const std::string& operation, const std::string& text);

// The phone's memory of who is logged in; gone when the SDK starts anew.
struct Login {
    int64_t uid = 0, session = 0;
};
Login& login();
void startSdk();
