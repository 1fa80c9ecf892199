#include "engine/base/web.h"

#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <ranges>
#include <stdexcept>
#include <system_error>
#include <thread>

#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/tcp.h"
#include "engine/base/text.h"

namespace {
constexpr size_t kMostBytes = 16 << 20;

std::vector<const WebHost*>& hosts() {
    static std::vector<const WebHost*> all;
    return all;
}

struct Address {
    std::string scheme, host, path = "/", query;
    int port = 80;
};
Address addressOf(const std::string& url) {
    Address a;
    size_t start = url.find("://");
    if (start == std::string::npos) throw std::runtime_error("not a web address: " + url);
    a.scheme = lowerCase(url.substr(0, start));
    std::string rest = url.substr(start + 3, url.find('#') - start - 3);
    size_t query = rest.find('?');
    if (query != std::string::npos) a.query = rest.substr(query + 1), rest.resize(query);
    size_t slash = rest.find('/');
    if (slash != std::string::npos) a.path = rest.substr(slash), rest.resize(slash);
    size_t colon = rest.find(':');
    if (colon != std::string::npos) a.port = readInt(rest.substr(colon + 1), 0), rest.resize(colon);
    a.host = lowerCase(rest);
    if (a.host.empty() || a.port < 1 || a.port > 65535) throw std::runtime_error("not a web address: " + url);
    return a;
}

std::string formText(const WebFields& fields) {
    std::string text;
    for (auto& [name, value] : fields) text += (text.empty() ? "" : "&") + escapeUrl(name) + "=" + escapeUrl(value);
    return text;
}
WebFields fieldsOf(const std::string& query) {
    WebFields fields;
    for (std::string& piece : splitNonEmpty(replace(query, "+", " "), "&")) {
        size_t equals = std::min(piece.find('='), piece.size());
        fields.emplace_back(unescapeUrl(piece.substr(0, equals)),
                            unescapeUrl(piece.substr(std::min(equals + 1, piece.size()))));
    }
    return fields;
}

// An address is one word on the request's first line, whatever stands in it.
std::string oneWord(const std::string& text) {
    std::string word;
    for (unsigned char c : text)
        word += c <= ' ' || c >= 127 ? escapeUrl(std::string(1, char(c))) : std::string(1, char(c));
    return word;
}

struct Connection {
    Connection(const Address& a, Deadline d) : deadline(d), socket(connectTcp(a.host, a.port, d)) {}
    ~Connection() { ::close(socket); }
    void check(ssize_t result, short events) {
        if (result < 0 && errno != EAGAIN && errno != EINTR) throw std::system_error(errno, std::generic_category());
        if (result < 0 && !waitFor(socket, events, deadline)) throw std::runtime_error("no answer in time");
    }
    void send(std::string_view bytes) {
        while (!bytes.empty()) {
            ssize_t sent = ::send(socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
            check(sent, POLLOUT);
            if (sent > 0) bytes.remove_prefix(size_t(sent));
        }
    }
    std::string receiveAll() {
        std::string all;
        char block[16384];
        while (ssize_t count = recv(socket, block, sizeof block, 0)) {
            check(count, POLLIN);
            if (count > 0) all.append(block, size_t(count));
            if (all.size() > kMostBytes) throw std::runtime_error("the answer is too long");
            if (std::chrono::steady_clock::now() > deadline) throw std::runtime_error("no answer in time");
        }
        return all;
    }
    Deadline deadline;
    int socket;
};

// Speaks HTTP 1.0: the answer then comes in one piece and ends with the connection.
WebAnswer askServer(const Address& a, const std::optional<std::string>& form, Deadline deadline) {
    std::string request = (form ? "POST " : "GET ") + oneWord(a.path + (a.query.empty() ? "" : "?" + a.query)) +
                          " HTTP/1.0\r\nHost: " + oneWord(a.host) + (a.port == 80 ? "" : ":" + textOf(a.port)) + "\r\n";
    if (form)
        request +=
            "Content-Type: application/x-www-form-urlencoded\r\nContent-Length: " + textOf(form->size()) + "\r\n";
    Connection connection(a, deadline);
    connection.send(request + "\r\n" + form.value_or(""));
    std::string all = connection.receiveAll();

    size_t end = all.find("\r\n\r\n");
    auto lines = split(all.substr(0, end), "\r\n");
    auto words = split(lines[0], " ");
    int status = words.size() > 1 && words[0].starts_with("HTTP/") ? readInt(words[1], 0) : 0;
    if (!status || end == std::string::npos) throw std::runtime_error("not an answer of a web server");
    std::string body = all.substr(end + 4);
    for (auto& line : lines) {
        size_t colon = line.find(':');
        if (colon == std::string::npos || !equalIgnoringCase(line.substr(0, colon), "Content-Length")) continue;
        int64_t length = readInt64(line.substr(colon + 1), -1), size = int64_t(body.size());
        if (size < length) throw std::runtime_error("the answer broke off");
        if (length >= 0) body.resize(size_t(length));
    }
    return {status, std::move(body)};
}

WebAnswer askHost(const WebHost& host, const WebRequest& request) {
    try {
        return host.answer(request);
    } catch (const std::exception& e) {
        logError("the host " + host.host + " failed: " + e.what());
        return {500, "", e.what()};
    }
}
}

struct WebCall::State {
    WebAnswer answer;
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
    auto answer = [state = call.state](WebAnswer a) {
        state->answer = std::move(a);
        state->isDone = true;
    };
    try {
        Address address = addressOf(url);
        if (!Device::isOnline()) throw std::runtime_error("there is no network");
        for (const WebHost* host : hosts() | std::views::reverse) {
            if (host->host != address.host) continue;
            WebRequest request{url, address.path, form != nullptr, fieldsOf(address.query)};
            if (form) request.fields.insert(request.fields.end(), form->begin(), form->end());
            answer(askHost(*host, request));
            return call;
        }
        if (address.scheme != "http") throw std::runtime_error(address.scheme + " can't be spoken here: " + url);
        auto text = form ? std::optional(formText(*form)) : std::nullopt;
        std::thread([=, deadline = after(seconds)] {
            try {
                answer(askServer(address, text, deadline));
            } catch (const std::exception& e) { answer({0, "", address.host + ": " + e.what()}); }
        }).detach();
    } catch (const std::exception& e) { answer({0, "", e.what()}); }
    return call;
}
WebCall webGet(std::string url, float seconds) { return ask(std::move(url), nullptr, seconds); }
WebCall webPost(std::string url, const WebFields& form, float seconds) { return ask(std::move(url), &form, seconds); }

std::string WebRequest::field(const std::string& name, std::string fallback) const {
    for (auto& [n, value] : fields)
        if (n == name) return value;
    return fallback;
}

WebHost::WebHost(std::string h, std::function<WebAnswer(const WebRequest&)> a)
    : host(lowerCase(h)), answer(std::move(a)) {
    hosts().push_back(this);
}
WebHost::~WebHost() { std::erase(hosts(), this); }
