#include "game/sdk/open_requests.h"

#include <map>
#include <set>

#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/core/values.h"
#include "game/core/data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/single_mono_once.h"
#include "game/core/time_data_manager.h"
#include "game/flow/player_load.h"
#include "game/items/items_manager.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/sdk_control.h"
#include "game/sdk/server_save_manager.h"

template class SingleMono<OpenRequests>;

DESCRIBE_TYPE(OpenRequest, fields(kind, subject, paid, state, receipt))
DESCRIBE_TYPE(OpenRequests)

namespace {
constexpr double kSecondsToNextAttempt = 60, kSecondsBetweenLooks = 1;

// A flag in the same text as the purse: payment and request can't be parted, neither on disk nor on another device.
constexpr const char* kFlag = "openRequests";
constexpr const char* kSafe = "requests/safe";  // counts requests and results that are on disk twice

Global<std::map<std::string, double>> lastAttempts;  // of this run, in real seconds
Global<int64_t> lastNumber;
Global<std::set<std::string>> receiptsOfRun;  // an answer can still be on its way when its result is forgotten

std::map<std::string, RequestKind::Steps>& requestKinds() {
    static auto& all = *new std::map<std::string, RequestKind::Steps>;  // outlives those who enter themselves
    return all;
}

void writeRequests(const std::vector<OpenRequest>& all) {
    if (all.empty()) return MPlayerPrefs::DeleteKey(kFlag);
    Json entries = Json::list();
    for (const OpenRequest& request : all) entries.add(writeRecord(typeOf<OpenRequest>(), &request));
    MPlayerPrefs::SetString(kFlag, escapeUrl(entries.write()));
}

auto matching(const std::string& kind, const std::string& subject) {
    return [&](const OpenRequest& request) { return request.kind == kind && request.subject == subject; };
}
std::string attemptOf(const std::string& kind, const std::string& subject) { return kind + "/" + subject; }

// Puts it in the place of the one that there is. The next look sends what has to be sent.
void keepRequest(const OpenRequest& request) {
    auto all = OpenRequests::All();
    auto same = std::find_if(all.begin(), all.end(), matching(request.kind, request.subject));
    if (same == all.end()) all.push_back(request);
    else *same = request;
    writeRequests(all);
}
void forgetRequest(const std::string& kind, const std::string& subject) {
    auto all = OpenRequests::All();
    std::erase_if(all, matching(kind, subject));
    writeRequests(all);
}
void lookSoon(const std::string& kind, const std::string& subject) {
    lastAttempts->erase(attemptOf(kind, subject));
    OpenRequests::Instance()->Resume();
}

// An account's save is the server's: what only this device knows can still be lost to another one.
bool isUploaded() {
    return !PlayerLoad::isUserLoad || !ServerSaveManager::SendDataCache->contains(MPlayerPrefs::SAVE_PREFS_DATA[0]);
}
}

RequestKind::RequestKind(const char* name, Steps steps) { requestKinds()[name] = std::move(steps); }

static const AtReset savedRequests("OpenRequests::Resume", &OpenRequests::Resume);

// ---- What is open -------------------------------------------------------------------------------------------------

void OpenRequests::Open(const std::string& kind, const std::string& subject, int paid) {
    if (!Find(kind, subject)) keepRequest({.kind = kind, .subject = subject, .paid = paid});
    lookSoon(kind, subject);
}

int64_t OpenRequests::newNumber() {
    *lastNumber = std::max(*lastNumber + 1, int64_t(TimeDataManager::NowTime().ticks));  // two may come at one moment
    return lastNumber;
}

std::vector<OpenRequest> OpenRequests::All() {
    std::vector<OpenRequest> all;
    const Json saved = Json::parse(unescapeUrl(MPlayerPrefs::GetString(kFlag)));
    for (const Json& entry : saved.items()) readRecord(typeOf<OpenRequest>(), &all.emplace_back(), entry);
    return all;
}

bool OpenRequests::IsOpen(const std::string& kind) {
    auto all = All();
    return std::any_of(all.begin(), all.end(), [&](auto& request) { return request.kind == kind; });
}

std::optional<OpenRequest> OpenRequests::Find(const std::string& kind, const std::string& subject) {
    auto all = All();
    auto found = std::find_if(all.begin(), all.end(), matching(kind, subject));
    return found == all.end() ? std::nullopt : std::optional(*found);
}

// ---- Sending ------------------------------------------------------------------------------------------------------

// Nobody can ever answer one whose subject is damaged: it counts as refused.
static void sendRequest(const RequestKind::Steps& steps, const OpenRequest& request) {
    try {
        if (steps.ask) steps.ask(request);
    } catch (const std::invalid_argument& e) {
        logError(fillIn("the open request {0}/{1} is damaged: {2}", request.kind, request.subject, e.what()));
        OpenRequests::Answer(request.kind, request.subject, R"({"status":0})");
    }
}

void OpenRequests::onFrame() {
    if (Clock::real() < nextLook) return;
    nextLook = Clock::real() + kSecondsBetweenLooks;
    if (!QKalvora::IsHaveInternet() || !SaveDataManager::canSave) return;
    for (const OpenRequest& request : All()) {
        auto kind = requestKinds().find(request.kind);
        if (kind == requestKinds().end()) continue;  // of another version of the game
        const std::string attempt = attemptOf(request.kind, request.subject);
        if (auto last = lastAttempts->find(attempt); last != lastAttempts->end()) {
            // One that was accepted is sent again once a run, in case that the publisher has lost it.
            if (request.state == RequestState::Accepted) continue;
            if (Clock::real() - last->second < kSecondsToNextAttempt) continue;
        }
        if (request.state == RequestState::Settled && !isUploaded()) continue;
        lastAttempts[attempt] = Clock::real();
        start(sendWhenSafe(request));
    }
}

static bool isAsItWas(const OpenRequest& request) {
    auto kept = OpenRequests::Find(request.kind, request.subject);
    return kept && kept->state == request.state && kept->receipt == request.receipt;
}

// Damage to the file may lead back to its earlier copy: that must know of it, too, before the publisher hears or
// forgets.
Routine OpenRequests::sendWhenSafe(OpenRequest request) {
    bool isSafe = co_await settings().saved();
    if (isSafe) {
        settings().set(kSafe, settings().integer(kSafe) + 1);
        isSafe = co_await settings().saved();
    }
    if (!isAsItWas(request)) co_return;  // its answer has come meanwhile
    if (!isSafe) co_return void(lastAttempts->erase(attemptOf(request.kind, request.subject)));
    const RequestKind::Steps& steps = requestKinds().at(request.kind);
    if (request.state != RequestState::Settled) co_return sendRequest(steps, request);
    steps.acknowledge(request, Action<bool>([request](bool heard) {
                          if (!heard || !isAsItWas(request)) return;
                          receiptsOfRun->insert(request.receipt);
                          forgetRequest(request.kind, request.subject);
                      }));
}

void OpenRequests::AcknowledgeReceipt(const OpenRequest& request, Action<bool> heard) {
    if (request.receipt.empty()) return heard(true);  // the publisher doesn't keep it
    QSDKControl::getVyr().acknowledge(request.receipt, Action<std::string>([heard](const std::string& reply) {
                                          heard(Json::parse(reply)["status"].integer() == 1);
                                      }));
}

// ---- Answers ------------------------------------------------------------------------------------------------------

Action<std::string> OpenRequests::answerTo(const OpenRequest& request) {
    return Action<std::string>(
        [kind = request.kind, subject = request.subject](const std::string& reply) { Answer(kind, subject, reply); });
}

bool OpenRequests::Answer(const std::string& kind, const std::string& subject, const std::string& text) {
    const Json reply = Json::parse(text);
    auto request = Find(kind, subject);
    if (!request || request->state == RequestState::Settled || !SaveDataManager::canSave) return false;
    const int status = reply["status"].integer(-1);
    if (status < 0 || reply["busy"].truth() || ServerSaveManager::IsAboutPlayer(status)) return false;

    const RequestKind::Steps& steps = requestKinds().at(kind);
    SettingsStore::Group together(settings());
    if (status == 1 && steps.granted) {
        bool isNew = Settle(kind, subject, reply["receipt"].text(), [&] { steps.granted(*request, reply); });
        if (!isNew) forgetRequest(kind, subject);  // it was asked for in other words, too
        return isNew;
    }
    if (status == 1) {
        if (request->state == RequestState::Accepted) return false;
        request->state = RequestState::Accepted;
        keepRequest(*request);
        if (steps.accepted) steps.accepted(*request);
        return true;
    }
    forgetRequest(kind, subject);
    if (request->paid) ItemsManager::Instances()->AddItems(AllItems::钻石, request->paid);
    if (steps.refused) steps.refused(*request);
    return false;
}

bool OpenRequests::Settle(const std::string& kind, const std::string& subject, const std::string& receipt,
                          const std::function<void()>& apply) {
    if (!SaveDataManager::canSave) return false;
    DataManager::Instance()->LoadNow();  // throws if a table can't be read: the result then comes again
    auto all = All();
    auto request = Find(kind, subject).value_or(OpenRequest{.kind = kind, .subject = subject});
    if (request.state == RequestState::Settled) return false;
    if (!receipt.empty()) {
        bool isSaved = std::any_of(all.begin(), all.end(), [&](auto& other) { return other.receipt == receipt; });
        if (isSaved || !receiptsOfRun->insert(receipt).second) return false;
    }
    SettingsStore::Group together(settings());
    request.state = RequestState::Settled;
    request.receipt = receipt;
    if (requestKinds().at(kind).acknowledge) keepRequest(request);
    else forgetRequest(kind, subject);
    lookSoon(kind, subject);
    apply();
    ServerSaveManager::SendSoon();  // he is told of it now, and may go on elsewhere
    return true;
}
