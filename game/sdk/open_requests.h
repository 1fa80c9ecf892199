#pragma once
// Requests to the publisher that must neither get lost nor count twice: those that the player has paid for, and those
// that bring him something. Such a request is open in his save from the payment on. It's sent again until it is
// answered, also after a restart or on another device; its result joins the save once, and only when that is on disk
// (for an account: on the server) the publisher hears that it may forget it.
//
// A feature says beside its code how it asks and what the answers do:
//
//     static const RequestKind boxes("mystery box", {
//         .ask = [](const OpenRequest& box) { vyr().openBox(box.subject, OpenRequests::answerTo(box)); },
//         .granted = [](const OpenRequest&, const Json& reply) { giveAll(reply["data"]); },
//         .acknowledge = OpenRequests::AcknowledgeReceipt,
//     });
//
// and opens the request in the payment's success action, so that both reach the disk together:
//
//     items->UseItem(AllItems::钻石, 50, Action<>([] { OpenRequests::Open("mystery box", textOf(newNumber()), 50); }),
//                    {}, ...);
//
// The subject tells requests of a kind apart: the name, the code, or a number of its own for what can be bought twice.
// `granted` changes only what is saved and throws nothing; the window that asked may be gone. What comes without a
// question, like a mail, goes to Settle. The publisher's side answers through keptResult (publisher/results.h).
#include <functional>

#include "engine/base/json.h"
#include "engine/core/routine.h"
#include "game/core/single_mono.h"

ENUM(RequestState, Open, Accepted, Settled)

struct OpenRequest {
    std::string kind, subject;
    int paid = 0;  // diamonds
    RequestState state = RequestState::Open;
    std::string receipt;  // of the result
    DESCRIBED
};

class RequestKind {  // lives as long as the program
public:
    struct Steps {
        std::function<void(const OpenRequest&)> ask;  // throws std::invalid_argument if its subject can't be read
        // The answer is the result. Or, if the result comes later by itself: the publisher has taken the request.
        std::function<void(const OpenRequest&, const Json& reply)> granted;
        std::function<void(const OpenRequest&)> accepted;
        std::function<void(const OpenRequest&)> refused;                          // what was paid has been given back
        std::function<void(const OpenRequest&, Action<bool> heard)> acknowledge;  // none: nobody keeps the result
    };
    RequestKind(const char* name, Steps steps);
};

class OpenRequests : public SingleMono<OpenRequests> {
public:
    static void Open(const std::string& kind, const std::string& subject, int paid = 0);
    static int64_t newNumber();             // none is given twice
    static std::vector<OpenRequest> All();  // each until its result has been acknowledged
    static bool IsOpen(const std::string& kind);
    static std::optional<OpenRequest> Find(const std::string& kind, const std::string& subject);

    // The publisher's answer. True if it brought something new; one that comes twice or too late does nothing, and
    // after none, or from a busy server, the request is sent again.
    static bool Answer(const std::string& kind, const std::string& subject, const std::string& reply);
    static Action<std::string> answerTo(const OpenRequest& request);
    // A result has come. `apply` runs unless that result is in the save already; false if it is.
    static bool Settle(const std::string& kind, const std::string& subject, const std::string& receipt,
                       const std::function<void()>& apply);
    static void AcknowledgeReceipt(const OpenRequest& request, Action<bool> heard);

    void Resume() { nextLook = 0; }  // the save has been read
    void onFrame() override;
    DESCRIBED

private:
    Routine sendWhenSafe(OpenRequest request);
    double nextLook = 0;  // by the real time
};
