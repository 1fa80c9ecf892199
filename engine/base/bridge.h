#pragma once
// The Android bridge. The game calls static operations of Android classes by name:
//     std::string uid = AndroidClass("com.example.Sdk").call<std::string>("getUid");
//     AndroidClass("com.example.Sdk").call("login", 3, replyObject);
// Whoever plays the device enters the classes, in a static value that nobody has to name:
//     static const BridgeClass sdk("com.example.Sdk", {
//         {"getUid", [] { return std::string("7"); }},
//         {"login", [](int kind, std::string object) { sendReply({object, "OnResult", "1"}); }},
//     });
// Arguments and results are texts (std::string), int, float and bool, and must match exactly. What an operation throws
// goes on to its caller.
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

struct BridgeError : std::runtime_error {
    using std::runtime_error::runtime_error;
};
struct ClassMissing : BridgeError {
    using BridgeError::BridgeError;
};
struct OperationMissing : BridgeError {  // also for arguments that don't match
    using BridgeError::BridgeError;
};

// The first is no value: an operation without result, or an absent text.
using BridgeValue = std::variant<std::monostate, std::string, int, float, bool>;

class AndroidClass {
public:
    explicit AndroidClass(std::string name);  // throws ClassMissing; '/' serves for '.'
    static bool exists(std::string name);

    template <class Result = void, class... Arguments>
    Result call(const std::string& operation, Arguments&&... arguments) const {
        BridgeValue result = callWith(operation, {BridgeValue(std::forward<Arguments>(arguments))...});
        if constexpr (!std::is_void_v<Result>) {
            if (Result* value = std::get_if<Result>(&result)) return std::move(*value);
            failOnResult(operation);
        }
    }
    BridgeValue callWith(const std::string& operation, const std::vector<BridgeValue>& arguments) const;

private:
    [[noreturn]] void failOnResult(const std::string& operation) const;
    std::string name;
};

class BridgeOperation {
public:
    template <class Function>
    BridgeOperation(std::string name, Function function)
        : BridgeOperation(std::move(name), std::function(std::move(function))) {}
    template <class Result, class... Parameters>
    BridgeOperation(std::string n, std::function<Result(Parameters...)> function)
        : name(std::move(n)), run([f = std::move(function)](const std::vector<BridgeValue>& arguments) {
              return tryRun<Result, std::decay_t<Parameters>...>(f, arguments,
                                                                 std::index_sequence_for<Parameters...>());
          }) {}

private:
    friend class AndroidClass;
    template <class Result, class... Types, class Function, size_t... i>
    static std::optional<BridgeValue> tryRun(const Function& f, const std::vector<BridgeValue>& arguments,
                                             std::index_sequence<i...>) {
        if (arguments.size() != sizeof...(i) || !(std::holds_alternative<Types>(arguments[i]) && ...)) return {};
        if constexpr (std::is_void_v<Result>) return f(std::get<Types>(arguments[i])...), BridgeValue();
        else return BridgeValue(f(std::get<Types>(arguments[i])...));
    }
    std::string name;
    std::function<std::optional<BridgeValue>(const std::vector<BridgeValue>&)> run;  // none: the arguments don't match
};

// Lives as long as the operations are to be there. A class can be entered in several places; of two operations that
// match a call, the one entered last answers, so that a test can put its own over the usual one.
class BridgeClass {
public:
    BridgeClass(std::string name, std::vector<BridgeOperation> operations);
    ~BridgeClass();
    BridgeClass(const BridgeClass&) = delete;
    BridgeClass& operator=(const BridgeClass&) = delete;

private:
    friend class AndroidClass;
    std::string name;
    std::vector<BridgeOperation> operations;
};

// Plays a device without this class, while it lives.
class WithoutBridgeClass {
public:
    explicit WithoutBridgeClass(std::string name);
    ~WithoutBridgeClass();
    WithoutBridgeClass(const WithoutBridgeClass&) = delete;
    WithoutBridgeClass& operator=(const WithoutBridgeClass&) = delete;

private:
    std::string name;
};

// What the device tells the game: a text for an operation of the scene object of that name. It never arrives inside the
// call that sends it, but in a later frame: the given number of frames later, and not before the seconds of real time
// are over. Can be called from any thread.
struct BridgeReply {
    std::string object, operation, text;
};
// Who works out an answer on a thread (work_thread.h) notes when he was asked: the answer keeps its place among the
// others, and its time counts from there.
struct BridgeMoment {
    double second;
    long frame, number;
};
BridgeMoment bridgeMoment();
void sendReply(BridgeReply reply, float seconds = 0, int frames = 1, BridgeMoment asked = bridgeMoment());

// For the engine, at the beginning of each frame: counts the frame and its time, and hands out what is due.
std::vector<BridgeReply> takeReplies(float realSeconds);
void dropReplies();  // also those that are still being worked out
