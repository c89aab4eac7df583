#include "runtime/HttpRequest.h"

#include <gtest/gtest.h>
#include <sys/socket.h>

#include "runtime/Clock.h"
#include "runtime/Files.h"
#include "runtime/LoadEvents.h"
#include "runtime/Loop.h"
#include "runtime/Network.h"
#include "runtime/tests/RawServer.h"

using namespace std::string_literals;

namespace runtime {
namespace {

// Tells what it was asked.
void mirror(const HttpQuery& query, const HttpAnswer& answer) {
    std::string path = query.path();
    if (path == "/missing") return answer({404, "not here"});
    if (path == "/away") {
        HttpReply reply(302, "elsewhere");
        reply.setHeader("Location", query.url.substr(0, query.url.find("/away")) + "/new");
        return answer(reply);
    }
    if (path == "/throws") throw std::runtime_error("as it should");
    if (path == "/slow") {
        HttpReply reply(200, "at last");
        reply.delay = 30000;
        return answer(reply);
    }
    std::string text = query.method == HttpMethod::Post ? "POST " : "GET ";
    text += path;
    for (const auto& [name, value] : query.variables()) text += " " + name + "=" + value;
    if (!query.header("cookie").empty()) text += " cookie:" + query.header("Cookie");
    for (const HttpFile& file : query.files()) {
        text += " " + file.field + "(" + file.name + ", " + file.type + ", " + file.bytes + ")";
    }
    if (query.header("Content-Type").starts_with("multipart")) text += "\n" + query.body;
    answer({200, text});
}

struct HttpRequestTest : testing::Test {
    Ref<HttpRequest> request(const std::string& url, HttpMethod method = HttpMethod::Get) {
        auto r = make<HttpRequest>(url, method);
        for (const char* type : {"complete", "ioError", "securityError"}) {
            r->listen(type, owner, [this, type] { log += type + " "s; });
        }
        r->listen("httpStatus", owner, [this](HttpStatusEvent& e) { log += std::to_string(e.status()) + " "; });
        return r;
    }
    std::string run(const Ref<HttpRequest>& r) {
        log.clear();
        r->start();
        EXPECT_EQ(log, "");
        if (Clock::isTestTime()) {
            Loop::get().step(100);
        } else {
            EXPECT_TRUE(Loop::get().runUntil([&] { return !r->isRunning(); })) << r->url();
        }
        return log + r->text();
    }

    // The same with real connections and without.
    void checkServer(const std::string& root) {
        auto r = request(root + "/a?x=1#top");
        r->setVariables({{"q", "ü & b"}});
        r->setHeader("Cookie", "loginid=5\r\nEvil: 1");
        EXPECT_EQ(run(r), "200 complete GET /a x=1 q=ü & b cookie:loginid=5Evil: 1");

        r = request(root + "/form", HttpMethod::Post);
        r->setVariables({{"email", "a@b.c"}, {"empty", ""}});
        EXPECT_EQ(run(r), "200 complete POST /form email=a@b.c empty=");
        EXPECT_EQ(run(r), "200 complete POST /form email=a@b.c empty=");

        r = request(root + "/upload", HttpMethod::Post);
        r->setVariables({{"userID", "7"}});
        r->addFile("Filedata", "me\".png", "\x89PNG"s, "image/png");
        std::string sent = run(r);
        EXPECT_TRUE(sent.starts_with("200 complete POST /upload userID=7 Filedata(me_.png, image/png, \x89PNG)\n"));
        EXPECT_NE(sent.find("name=\"userID\"\r\n\r\n7\r\n"), sent.npos) << sent;
        EXPECT_NE(
            sent.find("name=\"Filedata\"; filename=\"me_.png\"\r\nContent-Type: image/png\r\n\r\n\x89PNG\r\n--part"),
            sent.npos)
            << sent;

        EXPECT_EQ(run(request(root + "/missing")), "404 ioError not here");
        EXPECT_EQ(run(request(root + "/throws")), "500 ioError Internal Server Error");
        EXPECT_EQ(run(request(root + "/away", HttpMethod::Post)), "200 complete GET /new");

        r = request(root + "/slow");
        r->setTimeout(50);
        EXPECT_EQ(run(r), "0 ioError ");
    }

    Ref<EventDispatcher> owner = make<EventDispatcher>();
    std::string log;
};

TEST_F(HttpRequestTest, AsksAServerInTheSameProcessOnTheTestClock) {
    Clock::useTestTime();
    auto server = Server::http(Reach::Here, "web.test", 80, mirror);
    checkServer("http://web.test");
    EXPECT_EQ(run(request("http://nowhere.test/")), "0 ioError ");

    auto r = request("http://web.test/slow");
    run(r);
    EXPECT_TRUE(r->isRunning());
    Loop::get().step(30000);
    EXPECT_EQ(log + r->text(), "200 complete at last");

    log.clear();
    r = request("http://web.test/slow");
    r->startUnattended();
    r = nullptr;
    Loop::get().step(30000);
    EXPECT_EQ(log, "200 complete ");
    Loop::get().reset();
    Clock::useRealTime();
}

TEST_F(HttpRequestTest, AsksOverLoopback) {
    auto server = Server::http(Reach::Network, "127.0.0.1", 0, mirror);
    const std::string root = "http://127.0.0.1:" + std::to_string(server->port());
    checkServer(root);

    // What shrinks goes packed.
    const std::string text(2000, 'x');
    const auto r = request(root + "/" + text);
    EXPECT_EQ(run(r), "200 complete GET /" + text);
    EXPECT_EQ(r->reply().header("Content-Encoding"), "deflate");
}

TEST_F(HttpRequestTest, BearsBrokenAndHostileServers) {
    struct Case {
        const char* what;
        std::string reply, outcome;
    };
    const Case cases[] = {
        {"nothing", "", "0 ioError "},
        {"no HTTP", "SSH-2.0 hello\r\n\r\n", "0 ioError "},
        {"cut short", "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nbegin", "0 ioError begin"},
        {"other addresses", "HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\nContent-Length: 0\r\n\r\n",
         "0 ioError "},
        {"a hotel's page", "HTTP/1.1 200 OK\r\nContent-Length: 21\r\n\r\n<!DOCTYPE html><html>", "0 ioError "},
        {"an empty file", "HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n", "0 ioError "},
        {"cut short by a proxy", "HTTP/1.1 200 OK\r\n\r\n<room><seat x=\"1", "0 ioError "},
        {"a byte-order mark", "HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\n\xEF\xBB\xBFok", "200 complete ok"},
    };
    for (const Case& c : cases) {
        RawServer server([&](int client) {
            char query[4096];
            if (recv(client, query, sizeof(query), 0) > 0) RawServer::say(client, c.reply);
        });
        EXPECT_EQ(run(request(server.url("/room.xml"))), c.outcome) << c.what;
    }

    RawServer loop([](int client) {
        char query[4096];
        if (recv(client, query, sizeof(query), 0) > 0) {
            RawServer::say(
                client, "HTTP/1.1 302 Found\r\nLocation: /again\r\nContent-Length: 0\r\nConnection: close\r\n\r\n");
        }
    });
    EXPECT_EQ(run(request(loop.url("/"))), "0 ioError ");

    RawServer tls(untrustedTls());
    EXPECT_EQ(run(request("https://127.0.0.1:" + std::to_string(tls.port()))), "0 securityError ");
}

TEST_F(HttpRequestTest, GivesOutWhatASlowServerHasSentSoFar) {
    std::atomic<bool> fHeard = false;
    RawServer slow([&](int client) {
        char query[4096];
        if (recv(client, query, sizeof(query), 0) <= 0) return;
        RawServer::say(client, "HTTP/1.1 200 OK\r\nContent-Length: 8\r\n\r\nhalf");
        while (!fHeard && RawServer::say(client, "")) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        RawServer::say(client, "done");
    });
    auto r = request(slow.url("/"));
    r->setStreamed(true);
    r->listen("progress", owner, [&](ProgressEvent& e) {
        log += r->bytes() + std::to_string(int(e.bytesLoaded())) + "/" + std::to_string(int(e.bytesTotal())) + " ";
        fHeard = true;
    });
    EXPECT_EQ(run(r), "half4/8 halfdone8/8 200 complete halfdone");
}

TEST_F(HttpRequestTest, WhatDoesSomethingGoesOutOnce) {
    std::atomic<int> paid = 0;
    RawServer breaks([&](int client) {
        constexpr timeval kKept{0, 300000};
        setsockopt(client, SOL_SOCKET, SO_RCVTIMEO, &kKept, sizeof(kKept));
        char query[4096];
        while (recv(client, query, sizeof(query), 0) > 0) {
            const bool fPay = std::string_view(query, 10).find("/pay") != std::string_view::npos;
            if (fPay) return void(++paid);  // the line breaks before the answer
            RawServer::say(client, "HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nprice");
        }
    });
    for (const HttpMethod method : {HttpMethod::Get, HttpMethod::Post}) {
        paid = 0;
        EXPECT_EQ(run(request(breaks.url("/prices.txt"))), "200 complete price");
        EXPECT_EQ(run(request(breaks.url("/pay"), method)), "0 ioError ");
        EXPECT_EQ(paid, 1);
    }
}

// Connections that a hotel's network has taken end there also once one has agreed to its terms.
TEST_F(HttpRequestTest, AsksAnewWhereAPageCameForAFile) {
    std::atomic<bool> fAgreed = false;
    RawServer hotel([&](int client) {
        const std::string content = fAgreed ? "text/xml\r\nConnection: close\r\n\r\n<a/>  " : "text/html\r\n\r\n<html>",
                          reply = "HTTP/1.1 200 OK\r\nContent-Length: 6\r\nContent-Type: " + content;
        char query[4096];
        while (recv(client, query, sizeof(query), 0) > 0) RawServer::say(client, reply);
    });
    EXPECT_EQ(run(request(hotel.url("/room.xml"))), "0 ioError ");
    fAgreed = true;
    EXPECT_EQ(run(request(hotel.url("/room.xml"))), "200 complete <a/>  ");
}

TEST_F(HttpRequestTest, SixAtOnceAHost) {
    std::vector<HttpAnswer> waiting;
    std::size_t most = 0;
    auto server = Server::http(Reach::Network, "127.0.0.1", 0, [&](const HttpQuery&, const HttpAnswer& answer) {
        waiting.push_back(answer);
        most = std::max(most, waiting.size());
    });
    std::vector<Ref<HttpRequest>> requests;
    for (int i = 0; i < 20; ++i) {
        requests.push_back(request("http://127.0.0.1:" + std::to_string(server->port()) + "/" + std::to_string(i)));
        requests.back()->start();
    }
    auto isRunning = [](const Ref<HttpRequest>& r) { return r->isRunning(); };
    ASSERT_TRUE(Loop::get().runUntil([&] { return waiting.size() == 6; }));
    requests.resize(15);  // those that wait can go, too
    while (std::any_of(requests.begin(), requests.end(), isRunning)) {
        ASSERT_TRUE(Loop::get().runUntil([&] {
            return !waiting.empty() || std::none_of(requests.begin(), requests.end(), isRunning);
        }));
        if (waiting.empty()) break;
        waiting.front()({200, std::string(2000000, 'p')});
        waiting.erase(waiting.begin());
    }
    EXPECT_EQ(most, 6u);
    EXPECT_EQ(requests[14]->bytesLoaded(), 2000000);
}

TEST_F(HttpRequestTest, LoadsWhatShipsWithTheProgram) {
    std::string before = Files::shippedFolder();
    Files::setShippedFolder(Files::folder());
    Files::write("art/a b.txt", "shipped");
    EXPECT_EQ(run(request("app:/art/a%20b.txt?v=3")), "200 complete shipped");
    EXPECT_EQ(run(request("app:/none")), "404 ioError ");
    EXPECT_EQ(run(request("app:/../../etc/hostname")), "404 ioError ");
    Files::setShippedFolder(before);
}

}  // namespace
}  // namespace runtime
