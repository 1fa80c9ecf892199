#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <fstream>
#include <thread>

#include "engine/base/device.h"
#include "engine/base/paths.h"
#include "engine/base/socket.h"
#include "engine/base/web.h"
#include "tests/temporary_folder.h"

namespace {
// Listens on a free port of this machine and plays one peer after the other.
struct Server {
    explicit Server(std::function<void(int peer)> play) {
        sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
        socklen_t size = sizeof address;
        bind(listener, reinterpret_cast<sockaddr*>(&address), size);
        listen(listener, 5);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
        thread = std::thread([this, play] {
            for (int peer; (peer = accept(listener, nullptr, nullptr)) >= 0; ::close(peer)) play(peer);
        });
    }
    ~Server() {
        shutdown(listener, SHUT_RDWR);
        thread.join();
        ::close(listener);
    }
    std::string url(const std::string& path = "/") const { return "http://127.0.0.1:" + std::to_string(port) + path; }
    int listener = ::socket(AF_INET, SOCK_STREAM, 0), port = 0;
    std::thread thread;
};
std::string hear(int peer) {
    char block[4096];
    ssize_t count = recv(peer, block, sizeof block, 0);
    return {block, size_t(std::max<ssize_t>(count, 0))};
}
void say(int peer, const std::string& bytes) { ::send(peer, bytes.data(), bytes.size(), MSG_NOSIGNAL); }

bool waitUntil(const std::function<bool()>& isSo) {
    for (int i = 0; i < 12000; i++, usleep(5000))
        if (isSo()) return true;
    return false;
}
WebAnswer answerOf(const WebCall& call) {
    EXPECT_TRUE(waitUntil([&] { return call.done(); }));
    return call.answer();
}
}

TEST(Web, EnteredHostsAnswer) {
    WebHost host("API.example.com", [](const WebRequest& request) -> WebAnswer {
        if (request.path == "/fail") throw std::runtime_error("broken");
        return {200, (request.isPost ? "post " : "get ") + request.path + " " + request.field("a") +
                         request.field("b", "-")};
    });
    EXPECT_EQ(answerOf(webGet("https://api.example.com/x?a=1%202&b=3+4#end")).text, "get /x 1 23 4");
    EXPECT_EQ(answerOf(webPost("http://api.example.com:81", {{"a", "&"}})).text, "post / &-");
    EXPECT_EQ(answerOf(webGet("http://api.example.com/fail")).status, 500);

    setOption("offline", "1");
    EXPECT_EQ(answerOf(webGet("http://api.example.com/x")).status, 0);
    clearOption("offline");
    for (const char* wrong :
         {"ftp://other.example.com/", "file:///etc/passwd", "no address", "http://:80/", "http://a:99999/"}) {
        WebAnswer answer = answerOf(webGet(wrong));
        EXPECT_TRUE(answer.status == 0 && answer.text.empty() && !answer.problem.empty()) << wrong;
    }
}

TEST(Web, SpeaksWithRealServers) {
    std::string request;
    Server echo([&](int peer) {
        request = hear(peer);
        auto isFor = [&](const char* path) { return request.find(path) != std::string::npos; };
        auto sendOnTo = [&](const std::string& url) {
            say(peer, "HTTP/1.1 302 Found\r\nContent-Length: 0\r\nLocation: " + url + "\r\n\r\n");
        };
        if (isFor("/short")) say(peer, "HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nhalf");
        else if (isFor("/noise")) say(peer, "no web server\r\n\r\n");
        else if (isFor("/slow")) hear(peer);  // until the client gives up
        else if (isFor("/away")) sendOnTo("/here");
        else if (isFor("/round")) sendOnTo("/round");
        else if (isFor("/secret")) sendOnTo("file:///etc/hostname");
        else if (isFor("/long")) say(peer, "HTTP/1.1 200 OK\r\n\r\n" + std::string(17 << 20, 'x'));
        else {
            say(peer, "HTTP/1.1 404 Not Found\r\ncontent-length: 3\r\n\r\n");
            usleep(1000);
            say(peer, std::string("a\0c!", 4));
        }
    });
    WebAnswer answer = answerOf(webPost(echo.url("/a b\r\nX: 1"), {{"名", "1&2"}, {"k", ""}}));
    EXPECT_EQ(answer.status, 404) << answer.problem;
    EXPECT_EQ(answer.text, std::string("a\0c", 3));
    EXPECT_EQ(request.substr(0, request.find("\r\n")), "POST /a%20b%0D%0AX:%201 HTTP/1.1");
    EXPECT_TRUE(request.ends_with("\r\n\r\n%E5%90%8D=1%262&k=")) << request;

    answer = answerOf(webGet(echo.url("/away")));
    EXPECT_EQ(answer.status, 404) << answer.problem;
    EXPECT_TRUE(request.starts_with("GET /here ")) << request;

    for (const char* path : {"/short", "/noise", "/slow", "/round", "/secret", "/long"}) {
        answer = answerOf(webGet(echo.url(path), path == std::string("/slow") ? .1f : 15));
        EXPECT_TRUE(answer.status == 0 && answer.text.empty() && !answer.problem.empty()) << path;
    }

    setenv("http_proxy", echo.url().c_str(), 1);
    EXPECT_EQ(answerOf(webGet("http://far.example.com/x")).status, 404);
    EXPECT_TRUE(request.starts_with("GET http://far.example.com/x ")) << request;
    unsetenv("http_proxy");
}

TEST(Web, TrustsOnlyServersThatSomebodyVouchesFor) {
    TemporaryFolder folder;
    const std::string key = "'" + folder / "key" + "'", certificate = "'" + folder / "certificate" + "'";
    const std::string make = "openssl req -x509 -newkey rsa:2048 -nodes -subj /CN=127.0.0.1 -keyout " + key + " -out " +
                             certificate + " -addext subjectAltName=IP:127.0.0.1 >/dev/null 2>&1";
    ASSERT_EQ(system(make.c_str()), 0);
    const std::string serve =
        "exec openssl s_server -accept 127.0.0.1:0 -naccept 1 -www -key " + key + " -cert " + certificate + " 2>&1";
    FILE* server = popen(serve.c_str(), "r");
    int port = 0;
    for (char line[256]; !port && fgets(line, sizeof line, server);) sscanf(line, "ACCEPT 127.0.0.1:%d", &port);
    WebAnswer answer = answerOf(webGet("https://127.0.0.1:" + std::to_string(port) + "/"));
    EXPECT_EQ(answer.status, 0);
    EXPECT_NE(answer.problem.find("certificate"), std::string::npos) << answer.problem;
    pclose(server);
}

TEST(Web, WhatIsUnderWayDoesntHoldUpTheEnd) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    auto endEarly = [] {
        std::atomic<bool> isHeard = false;
        Server silent([&](int peer) {
            hear(peer);
            isHeard = true;
            pause();
        });
        WebCall call = webGet(silent.url(), 600);
        waitUntil([&] { return isHeard.load(); });
        alarm(120);
        exit(0);
    };
    EXPECT_EXIT(endEarly(), testing::ExitedWithCode(0), "");
}

TEST(Socket, SendsReceivesAndNoticesTheEnd) {
    std::string big(3 << 20, 'x');
    Server server([&](int peer) {
        size_t heard = 0;
        for (std::string bytes; heard < big.size() && !(bytes = hear(peer)).empty();) heard += bytes.size();
        say(peer, "got " + std::to_string(heard));
    });
    Socket socket;
    EXPECT_FALSE(socket.isConnected() || socket.send("x"));
    socket.connect("127.0.0.1", server.port);
    ASSERT_TRUE(waitUntil([&] { return socket.isConnected(); })) << socket.problem();
    EXPECT_TRUE(socket.send(big));
    EXPECT_TRUE(waitUntil([&] { return !socket.isConnected(); }));
    EXPECT_EQ(socket.receive(4), "got ");  // what came before the end isn't lost
    EXPECT_EQ(socket.receive(), std::to_string(big.size()));
    EXPECT_FALSE(socket.send("x"));

    int port = server.port;
    socket.connect("127.0.0.1", port);
    socket.close();
    EXPECT_FALSE(socket.isConnecting() || socket.isConnected());
}

TEST(Socket, TellsWhyItCantConnect) {
    int port = Server([](int) {}).port;  // nobody listens there any more
    Socket socket;
    socket.connect("127.0.0.1", port);
    EXPECT_TRUE(waitUntil([&] { return !socket.isConnecting(); }));
    EXPECT_FALSE(socket.isConnected());
    EXPECT_NE(socket.problem(), "");

    sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};  // of one who never opens the door
    socklen_t size = sizeof address;
    const int deaf = ::socket(AF_INET, SOCK_STREAM, 0);
    bind(deaf, reinterpret_cast<sockaddr*>(&address), size);
    listen(deaf, 0);
    getsockname(deaf, reinterpret_cast<sockaddr*>(&address), &size);
    Socket queue[3];
    for (Socket& one : queue) {
        one.connect("127.0.0.1", ntohs(address.sin_port), .1f);
        EXPECT_TRUE(waitUntil([&] { return !one.isConnecting(); }));
    }
    EXPECT_EQ(queue[2].problem(), Socket::kTooLate);
    ::close(deaf);
}

TEST(Device, IdAndWishes) {
    TemporaryFolder folder;
    std::string id = Device::id();
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(Device::id(), id);
    { std::ofstream(userPath("device-id")) << "kept\n"; }
    EXPECT_EQ(Device::id(), "kept");

    EXPECT_GT(Device::memory(), 100);
    setOption("memory", "1024");
    EXPECT_EQ(Device::memory(), 1024);
    clearOption("memory");

    EXPECT_TRUE(Device::openPage("HTTPS://example.com/a?b=c"));
    for (const char* wrong : {"file:///etc/passwd", "--help", "http://a b", ""})
        EXPECT_FALSE(Device::openPage(wrong)) << wrong;
    Device::restart();
    Device::Wishes wishes = Device::takeWishes();
    EXPECT_TRUE(wishes.restart && !wishes.exit);
    EXPECT_EQ(wishes.pages, std::vector<std::string>{"HTTPS://example.com/a?b=c"});
    EXPECT_FALSE(Device::takeWishes().restart);
}
