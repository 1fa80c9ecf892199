#pragma once
// Web requests that are polled:
//     WebCall call = webGet("http://example.com/time");
//     co_await call;  // in a routine; else when call.done()
//     if (call.answer().status == 200) show(call.answer().text);
// Hosts entered here answer in place of the real ones. Those are reached by http and https, through the proxy that the
// system names, and along up to five redirects, but never from https to http.
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

using WebFields = std::vector<std::pair<std::string, std::string>>;

struct WebAnswer {
    int status = 0;    // 0 if there is no answer
    std::string text;  // or the bytes of a picture
    std::string problem = "";
};

class WebCall {
public:
    bool done() const;
    const WebAnswer& answer() const;  // empty until it is done

private:
    friend WebCall ask(std::string url, const WebFields* form, float seconds);
    struct State;
    std::shared_ptr<State> state;
};

WebCall webGet(std::string url, float seconds = 15);
WebCall webPost(std::string url, const WebFields& form, float seconds = 15);

struct WebRequest {
    std::string url, path;  // the path alone: "/game/getDate"
    bool isPost;
    WebFields fields;  // of the address, then of the form
    std::string field(const std::string& name, std::string fallback = "") const;
};

// Lives as long as the host is to answer; of two with one name the later one does. What it throws is told as status
// 500. One that works on a thread of its own gets a function to call there, once, when it knows the answer.
class WebHost {
public:
    using Reply = std::function<void(WebAnswer)>;
    WebHost(std::string host, std::function<WebAnswer(const WebRequest&)> answer);
    WebHost(std::string host, std::function<void(const WebRequest&, Reply)> serve);
    ~WebHost();
    WebHost(const WebHost&) = delete;
    WebHost& operator=(const WebHost&) = delete;

    const std::string host;
    const std::function<void(const WebRequest&, Reply)> serve;
};
