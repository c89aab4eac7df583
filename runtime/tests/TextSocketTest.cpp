#include "runtime/TextSocket.h"

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <unistd.h>

#include <thread>

#include "runtime/Clock.h"
#include "runtime/Files.h"
#include "runtime/LoadEvents.h"
#include "runtime/Loop.h"
#include "runtime/Network.h"
#include "runtime/tests/RawServer.h"

using namespace std::string_literals;

namespace runtime {
namespace {

struct TextSocketTest : testing::Test {
    TextSocketTest() {
        for (const char* type : {"connect", "close"}) {
            socket->listen(type, owner, [this, type] { log += type + " "s; });
        }
        for (const char* type : {"ioError", "securityError"}) {
            socket->listen(type, owner, [this, type] { log += type + " "s; });
        }
        socket->listen("data", owner, [this](DataEvent& e) {
            log += "<" + (e.text().size() < 50 ? e.text() : "long") + "> ";
            size += e.text().size();
        });
    }
    bool wait(std::string_view end) {
        return Loop::get().runUntil([&] { return log.ends_with(end); });
    }

    Ref<EventDispatcher> owner = make<EventDispatcher>();
    Ref<TextSocket> socket = make<TextSocket>();
    std::vector<Ref<TextPeer>> peers;
    std::string log;
    std::size_t size = 0;
    int heard = 0;  // by the server

    // Answers each text with itself, ends at "bye".
    TextService echo = [this](Ref<TextPeer> peer) {
        peers.push_back(peer);
        TextPeer* p = peer.get();
        p->listen("data", p, [this, p](DataEvent& e) {
            ++heard;
            p->send("echo " + e.text());
            if (e.text() == "bye") std::erase(peers, p);
        });
        p->listen("close", owner, [this] { log += "(gone) "; });
        p->send("welcome");
    };
};

TEST_F(TextSocketTest, TalksToAServerInTheSameProcessOnTheTestClock) {
    Clock::useTestTime();
    auto server = Server::text(Reach::Here, "world.test", 9339, echo);
    EXPECT_THROW(Server::text(Reach::Here, "world.test", 9339, echo), std::runtime_error);
    socket->connect("world.test", 9339);
    socket->send("too early");
    EXPECT_EQ(log, "");
    Loop::get().step(1);
    socket->send("ä");
    socket->send("bye");
    EXPECT_EQ(log, "connect <welcome> ");
    Loop::get().step(60000);
    EXPECT_EQ(log, "connect <welcome> <echo ä> <echo bye> close ");

    log.clear();
    socket->connect("world.test", 9339);
    Loop::get().step(1);
    socket->close();
    Loop::get().step(1);
    EXPECT_EQ(log, "connect <welcome> (gone) ");

    log.clear();
    socket->connect("world.test", 9339);
    server = nullptr;  // before he was let in
    Loop::get().step(1);
    EXPECT_EQ(log, "ioError ");

    log.clear();
    socket->connect("world.test", 9339);
    Loop::get().step(1);
    EXPECT_EQ(log, "ioError ");
    Loop::get().reset();
    Clock::useRealTime();
}

TEST_F(TextSocketTest, TalksOverLoopback) {
    auto server = Server::text(Reach::Network, "127.0.0.1", 0, echo);
    EXPECT_THROW(Server::text(Reach::Network, "127.0.0.1", server->port(), echo), std::runtime_error);
    socket->connect("127.0.0.1", server->port());
    ASSERT_TRUE(wait("<welcome> "));
    std::string big(3000000, 'b');
    socket->send(big);
    socket->send("");
    socket->send("cut\0here"s);
    socket->send("bye");
    ASSERT_TRUE(wait("close "));
    EXPECT_EQ(log, "connect <welcome> <long> <echo > <echo cut> <echo bye> close ");
    EXPECT_EQ(size, 7 + 4 * 5 + big.size() + 6);

    log.clear();
    socket->connect("127.0.0.1", server->port());
    ASSERT_TRUE(wait("<welcome> "));
    heard = 0;
    constexpr int kLastWords = 5000;
    for (int i = 0; i < kLastWords; ++i) socket->send("last words, while the server talks on");
    socket = nullptr;  // they still go out
    ASSERT_TRUE(wait("(gone) "));
    EXPECT_EQ(heard, kLastWords);
}

TEST_F(TextSocketTest, BearsSlowBrokenAndHostilePeers) {
    RawServer slow([](int client) {
        for (char c : "caf\xC3\xA9\0tail"s) {
            RawServer::say(client, {&c, 1});
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    });
    socket->connect("127.0.0.1", slow.port());
    ASSERT_TRUE(wait("close "));
    EXPECT_EQ(log, "connect <café> close ");

    log.clear();
    TextSocket::longestText = 1 << 20;
    RawServer endless([](int client) {
        while (RawServer::say(client, std::string(65536, 'x'))) {
        }
    });
    socket->connect("127.0.0.1", endless.port());
    ASSERT_TRUE(wait("close "));
    EXPECT_EQ(log, "connect ioError close ");
    TextSocket::longestText = 256 << 20;

    log.clear();
    int port;
    {
        RawServer gone([](int) {});
        port = gone.port();
    }
    socket->connect("127.0.0.1", port);
    ASSERT_TRUE(wait("ioError "));
    socket->connect("no such host", 1);
    ASSERT_TRUE(wait("ioError ioError "));
    EXPECT_EQ(log, "ioError ioError ");
}

TEST_F(TextSocketTest, AServerKeepsLittleForStrangers) {
    auto server = Server::text(Reach::Network, "127.0.0.1", 0, echo);
    const auto connect = [&](int port) {
        const int client = ::socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(std::uint16_t(port))};
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        EXPECT_EQ(::connect(client, reinterpret_cast<sockaddr*>(&address), sizeof(address)), 0);
        peers.clear();
        EXPECT_TRUE(Loop::get().runUntil([&] { return !peers.empty(); }));
        return client;
    };
    const int deaf = connect(server->port());
    for (int i = 0; i < 40; ++i) peers[0]->send(std::string(1 << 20, 'x'));
    EXPECT_TRUE(wait("(gone) ")) << "who doesn't read";

    log.clear();
    const int endless = connect(server->port());
    std::thread talk([&] {
        while (RawServer::say(endless, std::string(65536, 'x'))) {
        }
    });
    EXPECT_TRUE(wait("(gone) ")) << "whose text doesn't end";
    talk.join();

    const auto quiet = Server::text(Reach::Network, "127.0.0.1", 0, [this](const Ref<TextPeer>& peer) {
        peers.push_back(peer);
        peer->close();
    });
    const int stubborn = connect(quiet->port());
    int said = 0;
    while (said < 200 && RawServer::say(stubborn, "x")) {
        ++said;
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_LT(said, 200) << "who was never told anything, and keeps his end open";
    ::close(stubborn);
    ::close(deaf);
    ::close(endless);
}

TEST_F(TextSocketTest, HoldsAFloodBackUntilTheProgramHasTakenIt) {
    std::atomic<std::size_t> sent = 0;
    RawServer flood([&](int client) {
        std::string text(1 << 20, 'f');
        for (int i = 0; i < 120 && RawServer::say(client, text + '\0'); ++i) sent += text.size();
    });
    socket->connect("127.0.0.1", flood.port());
    auto last = std::size_t(-1);
    while (last != sent || sent == 0) {  // the program does nothing meanwhile
        last = sent;
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    }
    EXPECT_LT(sent, 100u << 20);
    ASSERT_TRUE(wait("close "));
    EXPECT_EQ(size, 120u << 20);
}

TEST_F(TextSocketTest, TrustsNobodyWithoutACertificate) {
    std::string certificate = Files::folder() + "/localhost.pem";
    RawServer server(untrustedTls(certificate));
    socket->setSecure(true);
    socket->connect("localhost", server.port());
    ASSERT_TRUE(wait("Error "));
    EXPECT_EQ(log, "securityError ");

    log.clear();
    setenv("SSL_CERT_FILE", certificate.c_str(), 1);
    socket->connect("127.0.0.1", server.port());  // not the name that it vouches for
    ASSERT_TRUE(wait("Error "));
    socket->connect("localhost", server.port());
    ASSERT_TRUE(wait("<hello> "));
    socket->send("over TLS");
    ASSERT_TRUE(wait("<over TLS> "));
    EXPECT_EQ(log, "securityError connect <hello> <over TLS> ");
    unsetenv("SSL_CERT_FILE");
    socket->close();
}

TEST_F(TextSocketTest, GivesUpInTimeWhereNobodySpeaks) {
    for (const bool fSecure : {true, false}) {  // plain TCP where TLS is expected never answers the greeting
        RawServer silent([](int client) { RawServer::waitForEnd(client); });
        log.clear();
        socket->setSecure(fSecure);
        socket->setTimeout(500);
        socket->connect("127.0.0.1", silent.port());
        ASSERT_TRUE(wait(fSecure ? "ioError " : "connect close "));
        EXPECT_FALSE(socket->isOpen());
    }
}

}  // namespace
}  // namespace runtime
