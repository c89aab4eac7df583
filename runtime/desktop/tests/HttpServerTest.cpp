#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <future>

#include "runtime/Files.h"
#include "runtime/Loop.h"
#include "runtime/Network.h"
#include "runtime/desktop/Household.h"
#include "runtime/desktop/WebSocketReader.h"
#include "runtime/tests/RawServer.h"

using namespace std::string_literals;

namespace runtime {
namespace {

// What browsers send to a web server, byte by byte.
struct HttpServerTest : testing::Test {
    ~HttpServerTest() override {
        for (int one : open) close(one);
    }

    int connect() {
        const int client = open.emplace_back(socket(AF_INET, SOCK_STREAM, 0));
        const timeval patience{10, 0};
        setsockopt(client, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof(patience));
        sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(std::uint16_t(server->port()))};
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        EXPECT_EQ(::connect(client, reinterpret_cast<sockaddr*>(&address), sizeof(address)), 0);
        return client;
    }
    // Says that, and gives what comes until it holds `end`, or until the server ends the connection.
    static std::string talk(int client, const std::string& words, const std::string& end) {
        const auto answer = std::async(std::launch::async, [&] {
            RawServer::say(client, words);
            std::string heard;
            char buffer[4096];
            for (ssize_t count = 1; count > 0 && heard.find(end) == heard.npos;) {
                count = recv(client, buffer, sizeof(buffer), 0);
                if (count > 0) heard.append(buffer, std::size_t(count));
            }
            return heard;
        });
        Loop::get().runUntil([&] { return answer.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
        return const_cast<std::future<std::string>&>(answer).get();
    }
    static std::string upgrade(const std::string& path, const std::string& headers) {
        return "GET " + path + " HTTP/1.1\r\n" + headers +
               "Connection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\n"
               "Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n\r\n";
    }
    // A browser's line, once the program knows it.
    int connectLine() {
        const int client = connect();
        peers.clear();
        gone = 0;
        EXPECT_EQ(talk(client, upgrade("/line", "Host: localhost\r\n"), "\r\n\r\n").substr(9, 3), "101");
        EXPECT_TRUE(Loop::get().runUntil([&] { return peers.size() == 1; }));
        return client;
    }
    // A message from a browser, which masks it; with zeros, here.
    static std::string message(const std::string& text) {
        const bool fShort = text.size() < 126;
        std::string length(1, char(0x80 | (fShort ? text.size() : 127)));
        for (int i = fShort ? -1 : 7; i >= 0; --i) length += char(text.size() >> 8 * i);
        return "\x82" + length + "\0\0\0\0"s + text;
    }

    std::vector<int> open;
    std::vector<Ref<TextPeer>> peers;
    Ref<EventDispatcher> owner = make<EventDispatcher>();
    int gone = 0;
    Ref<Server> server = Server::http(
        Reach::Network, "127.0.0.1", 0,
        [](const HttpQuery& query, const HttpAnswer& answer) {
            HttpReply reply(200, "for " + query.from + query.header("Cookie"));
            if (query.path() == "/file") reply.file = Files::folder() + "/page.js";
            answer(reply);
        },
        {"/line", [this](const Ref<TextPeer>& peer) {
             peers.push_back(peer);
             peer->listen("data", owner, [p = peer.get()](DataEvent& e) { p->send("echo " + e.text()); });
             peer->listen("close", owner, [this] { ++gone; });
         }});
};

TEST_F(HttpServerTest, OnlyItsOwnPagesMayAsk) {
    const std::string port = ":" + std::to_string(server->port());
    char own[256] = "";
    gethostname(own, sizeof(own) - 1);
    const struct {
        std::string host, origin;
        bool fMay;
    } cases[] = {
        {"127.0.0.1" + port, "", true},  // programs name no page
        {"127.0.0.1" + port, "http://127.0.0.1" + port, true},
        {"LocalHost" + port, "http://localhost" + port, true},
        {"192.168.1.5" + port, "http://192.168.1.5" + port, true},
        {"[fe80::1]" + port, "http://[fe80::1]" + port, true},
        {own + port, "http://" + std::string(own) + port, true},
        {"127.0.0.1" + port, "http://evil.example", false},
        {"127.0.0.1" + port, "http://127.0.0.1:1", false},
        {"127.0.0.1" + port, "http://127.0.0.1" + port + ".evil.example", false},
        {"127.0.0.1" + port, "null", false},
        {"evil.example" + port, "http://evil.example" + port, false},  // a name that leads here
        {"evil.example" + port, "", false},
        {"127.0.0.1.evil.example", "", false},
        {"127.0.0.1:80; script-src *", "", false},
    };
    for (const auto& [host, origin, fMay] : cases) {
        const std::string headers = "Host: " + host + "\r\n" + (origin.empty() ? "" : "Origin: " + origin + "\r\n");
        const std::string said = "asked by " + origin + " at " + host;
        const std::string posted =
            talk(connect(), "POST / HTTP/1.1\r\n" + headers + "Content-Length: 0\r\n\r\n", "\r\n");
        EXPECT_EQ(posted.substr(9, 3), fMay ? "200" : "403") << said;
        const std::string line = talk(connect(), upgrade("/line", headers), "\r\n\r\n");
        EXPECT_EQ(line.substr(9, 3), fMay ? "101" : "403") << said;
    }
    const std::string elsewhere = talk(connect(), upgrade("/lines", "Host: localhost\r\n"), "\r\n\r\n");
    EXPECT_EQ(elsewhere.substr(9, 3), "200") << "a page like others";
    const std::string cookie =
        talk(connect(), "GET / HTTP/1.1\r\nHost: localhost\r\nX-Cookie: loginid=5\r\n\r\n", "=5");
    EXPECT_TRUE(cookie.ends_with("for loginid=5")) << cookie;
}

// A page of somebody else may ask without end, as if for pictures.
TEST_F(HttpServerTest, WhoAsksForMuchKeepsOnlyHimselfWaiting) {
    std::string order;
    server = Server::http(Reach::Network, "127.0.0.1", 0, [&](const HttpQuery&, const HttpAnswer& answer) {
        order += "page ";
        Loop::get().post([&] { order += "player "; });
        answer({200, ""});
    });
    for (const int client : {connect(), connect(), connect()}) {
        RawServer::say(client, "GET / HTTP/1.1\r\nHost: localhost\r\n\r\n");
    }
    usleep(100'000);  // all have arrived
    const std::string all = "page player page player page player ";
    Loop::get().runUntil([&] { return order.size() >= all.size(); });
    EXPECT_EQ(order, all);
}

TEST(HouseholdTest, WhoSaysMoreThanPeopleDoIsReadSlowly) {
    using namespace std::chrono_literals;
    const auto say = [](std::size_t texts) { return Household::at("192.168.1.7")->restAfter(texts); };
    EXPECT_LE(say(29 * 45), 0s) << "a class that begins";
    EXPECT_GT(say(1000), 5s) << "who hangs up and comes back has still said the others";
}

TEST_F(HttpServerTest, AWebSocketCarriesTextsBothWays) {
    const int client = connectLine();
    EXPECT_EQ(peers[0]->from(), "") << "this machine";
    EXPECT_EQ(talk(client, message("one") + message("two"), "two"),
              "\x82\x08"
              "echo one"
              "\x82\x08"
              "echo two");
    const std::string ping = "\x89\x80\0\0\0\0"s;
    EXPECT_EQ(talk(client, ping + message(""), "\x82\0"s), "\x8A\0\x82\0"s) << "the line lives";
    std::string pings;
    for (int i = 0; i < 1000; ++i) pings += ping;
    EXPECT_LT(talk(client, pings + message("three"), "three").size(), 100) << "answers that he may never read";
    const std::string long_(3 << 20, 'x');
    EXPECT_EQ(talk(client, message(long_ + "!"), "!").size(), 10 + 5 + long_.size() + 1);

    peers[0]->send("last words");
    peers.clear();
    EXPECT_EQ(talk(client, "", "\x88"), "\x82\x0Alast words\x88\x02\x03\xE8");
    EXPECT_EQ(talk(client, "\x88\x80\0\0\0\0"s, "more"), "") << "it ends, once both have said so";

    for (const auto& [words, what] :
         {std::pair(message(std::string(5 << 20, 'x')), "too long"), std::pair("nonsense"s, "no message")}) {
        const int hostile = connectLine();
        talk(hostile, words, "never");
        shutdown(hostile, SHUT_RDWR);
        EXPECT_TRUE(Loop::get().runUntil([&] { return gone == 1; })) << what;
    }

    connectLine();
    for (int i = 0; i < 40; ++i) peers.back()->send(std::string(1 << 20, 'x'));
    EXPECT_TRUE(Loop::get().runUntil([&] { return gone == 1; })) << "who doesn't read";
}

// A browser does so by itself when a line breaks before the answer.
TEST_F(HttpServerTest, WhoeverAsksTheSameOnceMoreIsNotHeard) {
    for (const std::string number : {"7", "8"}) {
        const std::string order = "GET /pay HTTP/1.1\r\nHost: localhost\r\nX-Once: " + number + "\r\n\r\n";
        EXPECT_EQ(talk(connect(), order, "for ").substr(9, 3), "200");
        EXPECT_EQ(talk(connect(), order, "for "), "");
    }
}

TEST(WebSocketReaderTest, TakesFramesAsTheyComeAndRefusesWhatNoBrowserSends) {
    const std::string mask = "\1\2\3\4";
    const auto frame = [&](char first, const std::string& text) {
        std::string bytes = std::string(1, first) + char(0x80 | text.size()) + mask;
        for (std::size_t i = 0; i < text.size(); ++i) bytes += char(text[i] ^ mask[i % 4]);
        return bytes;
    };
    WebSocketReader reader(10);
    std::string heard;
    for (const char c : frame(2, "good ") + frame('\x89', "?") + frame('\x80', "day") + frame('\x81', "")) {
        EXPECT_TRUE(reader.take({&c, 1}));
        for (const std::string& one : reader.messages) heard += "<" + one + ">";
        for (const std::string& one : reader.pings) heard += "ping" + one + " ";
    }
    EXPECT_EQ(heard, "ping? <good day><>");

    const std::pair<const char*, std::string> refused[] = {
        {"bare", "\x82\x01x"s},
        {"of no known kind", frame('\x83', "")},
        {"packed", frame('\xC2', "")},
        {"goes on with nothing", frame('\x80', "")},
        {"begins inside another", frame(2, "") + frame('\x82', "")},
        {"too long", frame('\x82', "eleven byte")},
        {"too long in pieces", frame(2, "123456") + frame(0, "123456")},
        {"endless", "\x82\xFF" + std::string(12, '\xFF')},
        {"the last one", frame('\x88', "")},
    };
    for (const auto& [what, bytes] : refused) EXPECT_FALSE(WebSocketReader(10).take(bytes)) << what;
}

TEST_F(HttpServerTest, FilesGoOutAsTheyAreRead) {
    const std::string script(3 << 20, 'j');
    Files::write("page.js", script);
    const int client = connect();
    const std::string question = " /file HTTP/1.1\r\nHost: localhost\r\nAccept-Encoding: deflate\r\n\r\n";
    const std::string head = talk(client, "HEAD" + question, "\r\n\r\n");
    EXPECT_NE(head.find("Content-Length: " + std::to_string(script.size())), head.npos) << head;
    const std::string all = talk(client, "GET" + question + "GET / HTTP/1.1\r\nHost: localhost\r\n\r\n", "for ");
    EXPECT_NE(all.find("\r\n\r\n" + script + "HTTP/1.1 200"), all.npos) << "and the connection goes on";
    Files::remove("page.js");
    EXPECT_EQ(talk(client, "GET" + question, "\r\n\r\n").substr(9, 3), "404");
}

}  // namespace
}  // namespace runtime
