/*
 * Sends web requests and lets the caller poll for the outcome. webGet and webPost go through ask,
 * which takes the address apart and first looks for an entered WebHost of that name, served on the
 * calling thread. Otherwise a Transfer goes to Network, whose one thread drives curl and calls
 * back. Either way the answer lands in the State that the WebCall shares. Failures such as a bad
 * address or no network arrive as answers with a problem.
 */
#include "engine/base/web.h"

#include <curl/curl.h>

#include <atomic>
#include <mutex>
#include <ranges>
#include <stdexcept>
#include <thread>

#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "engine/base/work_thread.h"

namespace {
constexpr size_t kMostBytes = 16 << 20;

// A static inside the function exists as soon as the first WebHost enters itself, even a static
// one, and so outlives that host's destructor.
std::vector<const WebHost*>& hosts() {
    static std::vector<const WebHost*> all;
    return all;
}

struct WebAddress {
    std::string scheme, host, path = "/", query;
    int port = 0;  // 0: the usual one
};
WebAddress addressOf(const std::string& url) {
    WebAddress a;
    size_t start = url.find("://");
    if (start == std::string::npos) throw std::runtime_error("not a web address: " + url);
    a.scheme = lowerCase(url.substr(0, start));
    std::string rest = url.substr(start + 3, url.find('#') - start - 3);
    size_t query = rest.find('?');
    if (query != std::string::npos) {
        a.query = rest.substr(query + 1);
        rest.resize(query);
    }
    size_t slash = rest.find('/');
    if (slash != std::string::npos) {
        a.path = rest.substr(slash);
        rest.resize(slash);
    }
    size_t colon = rest.find(':');
    if (colon != std::string::npos) {
        a.port = readInt(rest.substr(colon + 1), -1);
        rest.resize(colon);
    }
    a.host = lowerCase(rest);
    if (a.host.empty() || a.port < 0 || a.port > 65535) throw std::runtime_error("not a web address: " + url);
    return a;
}

std::string formText(const WebFields& fields) {
    std::string text;
    for (auto& [name, value] : fields) text += (text.empty() ? "" : "&") + escapeUrl(name) + "=" + escapeUrl(value);
    return text;
}
WebFields fieldsOf(const std::string& query) {
    WebFields fields;
    // '+' turns into a space before unescaping, so that a plus sent as "%2B" survives.
    for (std::string& piece : splitNonEmpty(replace(query, "+", " "), "&")) {
        // A piece without '=' is a name with an empty value; the bounds keep substr within the
        // piece. "a=b=c" splits at the first '=' into "a" and "b=c".
        size_t equals = std::min(piece.find('='), piece.size());
        fields.emplace_back(unescapeUrl(piece.substr(0, equals)),
                            unescapeUrl(piece.substr(std::min(equals + 1, piece.size()))));
    }
    return fields;
}

// An address is one word, whatever stands in it.
std::string oneWord(const std::string& text) {
    // '%' stays as it is, so that parts already escaped aren't escaped twice: "/a b%20c" becomes
    // "/a%20b%20c".
    std::string word;
    for (unsigned char c : text)
        word += c <= ' ' || c >= 127 ? escapeUrl(std::string(1, char(c))) : std::string(1, char(c));
    return word;
}

// ---- Real servers: one thread speaks with all of them -------------------------------------------------------------

struct Transfer {
    std::string url;
    std::optional<std::string> form;
    long milliseconds;
    std::function<void(WebAnswer)> answer;
    std::string text = "", problem = "";

    // Of curl's bytes; what it isn't given back is an error.
    static size_t receive(char* bytes, size_t one, size_t count, void* into) {
        auto& self = *static_cast<Transfer*>(into);
        // Checked before appending, so that text stays within the limit. Taking fewer bytes than
        // were given makes curl end the transfer with an error; finish then prefers this problem
        // to curl's own wording.
        if (self.text.size() + count > kMostBytes) {
            self.problem = "the answer is too long";
            return 0;
        }
        self.text.append(bytes, one * count);
        return one * count;
    }
};

class Network {
public:
    static Network& get() {
        static Network one;
        return one;
    }
    void add(Transfer transfer) {
        std::lock_guard lock(mutex);
        waiting.push_back(std::make_unique<Transfer>(std::move(transfer)));
        // Ends the poll in run early; otherwise a new transfer could wait up to a second for
        // startWaiting.
        curl_multi_wakeup(multi);
    }

private:
    Network() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi = curl_multi_init();
        thread = std::thread([this] { run(); });
    }
    ~Network() {  // what is still under way is given up
        isOver = true;
        curl_multi_wakeup(multi);
        // Joined first, because running belongs to the thread until it ends. No answer is called
        // for the transfers dropped here, so their calls don't become done.
        thread.join();
        for (auto& [handle, transfer] : running) {
            curl_multi_remove_handle(multi, handle);
            curl_easy_cleanup(handle);
        }
        curl_multi_cleanup(multi);
    }

    void run() {
        while (!isOver) {
            startWaiting();
            int left;
            curl_multi_perform(multi, &left);
            // curl's message is no longer valid once finish removes the handle, so handle and
            // result are passed by value.
            while (CURLMsg* message = curl_multi_info_read(multi, &left))
                if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
            curl_multi_poll(multi, nullptr, 0, 1000, nullptr);
        }
    }

    void startWaiting() {
        std::lock_guard lock(mutex);
        for (auto& transfer : waiting) {
            CURL* handle = curl_easy_init();
            auto set = [&](CURLoption option, auto value) { curl_easy_setopt(handle, option, value); };
            set(CURLOPT_URL, transfer->url.c_str());
            if (transfer->form) {
                set(CURLOPT_POSTFIELDSIZE, long(transfer->form->size()));
                set(CURLOPT_POSTFIELDS, transfer->form->c_str());
            }
            set(CURLOPT_PROTOCOLS_STR, "http,https");
            const bool isSecret = transfer->url.starts_with("https:");
            set(CURLOPT_REDIR_PROTOCOLS_STR, isSecret ? "https" : "http,https");
            set(CURLOPT_FOLLOWLOCATION, 1L);
            set(CURLOPT_MAXREDIRS, 5L);
            set(CURLOPT_TIMEOUT_MS, transfer->milliseconds);
            set(CURLOPT_FORBID_REUSE, 1L);  // requests are rare, and a server may have sent too much
            set(CURLOPT_NOSIGNAL, 1L);
            set(CURLOPT_QUICK_EXIT, 1L);  // a name that is still looked up doesn't hold up the end of the program
            set(CURLOPT_WRITEFUNCTION, &Transfer::receive);
            set(CURLOPT_WRITEDATA, transfer.get());
            curl_multi_add_handle(multi, handle);
            // curl keeps plain pointers to the form and to the Transfer. Moving the unique_ptr
            // leaves the object where it is, so they hold until finish or the destructor cleans up
            // the handle.
            running.emplace(handle, std::move(transfer));
        }
        waiting.clear();
    }

    void finish(CURL* handle, CURLcode result) {
        auto transfer = std::move(running.at(handle));
        running.erase(handle);
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        curl_multi_remove_handle(multi, handle);
        curl_easy_cleanup(handle);
        // CURLE_OK means that an answer came, not that the server was content: a 404 also gets
        // here, with its status and text.
        if (result == CURLE_OK) return transfer->answer({int(status), std::move(transfer->text)});
        std::string problem = transfer->problem.empty() ? curl_easy_strerror(result) : transfer->problem;
        transfer->answer({0, "", problem});
    }

    CURLM* multi;
    std::mutex mutex;  // of what waits; all else belongs to the thread
    std::vector<std::unique_ptr<Transfer>> waiting;
    std::map<CURL*, std::unique_ptr<Transfer>> running;
    std::atomic<bool> isOver = false;
    std::thread thread;
};

void askHost(const WebHost& host, const WebRequest& request, const WebHost::Reply& reply) {
    try {
        host.serve(request, reply);
    } catch (const std::exception& e) {
        logError("the host " + host.host + " failed: " + e.what());
        reply({500, "", e.what()});
    }
    // Where frames wait, this finishes what the host gave to a WorkThread, so that a reply from
    // there is in before ask returns.
    settleWork();
}
}

struct WebCall::State {
    WebAnswer answer;
    // Set after answer is written, possibly on the network thread: whoever sees it true may read
    // answer without a lock.
    std::atomic<bool> isDone = false;
};
bool WebCall::done() const { return state && state->isDone; }
const WebAnswer& WebCall::answer() const {
    static const WebAnswer none;
    return done() ? state->answer : none;
}

WebCall ask(std::string url, const WebFields* form, float seconds) {
    WebCall call;
    call.state = std::make_shared<WebCall::State>();
    // Holds the State too, so the caller may drop its WebCall while the request is still under
    // way.
    auto answer = [state = call.state](WebAnswer a) {
        state->answer = std::move(a);
        state->isDone = true;
    };
    try {
        WebAddress address = addressOf(url);
        if (!Device::isOnline()) throw std::runtime_error("there is no network");
        // Backwards, so that the host entered last wins. Scheme and port aren't compared, and the
        // check for http and https comes later, so an entered host answers under other schemes
        // too.
        for (const WebHost* host : hosts() | std::views::reverse) {
            if (host->host != address.host) continue;
            WebRequest request{url, address.path, form != nullptr, fieldsOf(address.query)};
            if (form) request.fields.insert(request.fields.end(), form->begin(), form->end());
            askHost(*host, request, answer);
            return call;
        }
        if (address.scheme != "http" && address.scheme != "https")
            throw std::runtime_error(address.scheme + " can't be spoken here: " + url);
        std::string port = address.port ? ":" + textOf(address.port) : "";
        std::string query = address.query.empty() ? "" : "?" + address.query;
        // The timeout is at least 1, because curl takes 0 as no timeout: 0.0004 seconds round to 0
        // and become 1 millisecond.
        Network::get().add({.url = address.scheme + "://" + address.host + port + oneWord(address.path + query),
                            .form = form ? std::optional(formText(*form)) : std::nullopt,
                            .milliseconds = std::max(1L, std::lround(seconds * 1000)),
                            .answer = [answer, host = address.host](WebAnswer a) {
                                if (!a.problem.empty()) a.problem = host + ": " + a.problem;
                                answer(std::move(a));
                            }});
    } catch (const std::exception& e) { answer({0, "", e.what()}); }
    return call;
}
WebCall webGet(std::string url, float seconds) { return ask(std::move(url), nullptr, seconds); }
WebCall webPost(std::string url, const WebFields& form, float seconds) { return ask(std::move(url), &form, seconds); }

std::string WebRequest::field(const std::string& name, std::string fallback) const {
    // The first match wins, and ask puts the fields of the address before those of the form, so
    // "?id=1" hides an "id" in the form.
    for (auto& [n, value] : fields)
        if (n == name) return value;
    return fallback;
}

WebHost::WebHost(std::string h, std::function<WebAnswer(const WebRequest&)> answer)
    : WebHost(std::move(h), [=](const WebRequest& request, const Reply& reply) { reply(answer(request)); }) {}
WebHost::WebHost(std::string h, std::function<void(const WebRequest&, Reply)> s)
    : host(lowerCase(h)), serve(std::move(s)) {
    hosts().push_back(this);
}
WebHost::~WebHost() { std::erase(hosts(), this); }
