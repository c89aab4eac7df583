/*
 * Runs a text server in the test's own process that answers the client's game connections. Frames
 * from the client are decoded into received, and the send methods wrap messages in the same
 * framing and pass them to the newest peer. Since loop and clock are shared by the process,
 * nothing moves until step() is called.
 */
#pragma once
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/protocol/MyByteArray.h"
#include "runtime/Clock.h"
#include "runtime/Codec.h"
#include "runtime/Loop.h"
#include "runtime/Network.h"

namespace zantalia {

// The other side of the game-server connections, in this process and on the test clock.
class GameServerStub : public runtime::Shared {
public:
    static constexpr int kPort = 9000;

    // Test time is switched on before the server exists.
    GameServerStub() {
        runtime::Clock::useTestTime();
        ClientSocket::reset();
        ClientSocket::fBlockConnect = false;
        server_ = runtime::Server::text(runtime::Reach::Here, "game", kPort, [this](Ref<runtime::TextPeer> peer) {
            peer->listen("data", this, &GameServerStub::onData);
            peers.push_back(peer);
        });
    }
    ~GameServerStub() override {
        ClientSocket::reset();
        runtime::Loop::get().reset();
        runtime::Clock::useRealTime();
    }

    static void step(double milliseconds = 50) { runtime::Loop::get().step(milliseconds); }
    // Needs a connected peer, because back() on an empty vector is undefined.
    void sendFrame(const std::string& text) { peers.back()->send(text); }
    void send(Message& message) {
        MyByteArray buffer;
        message.writeMessage(buffer);
        sendFrame("<m>" + runtime::base64Encode(buffer.bytes()) + "</m>");
    }
    // A userid of 0 means that the field is left out.
    void send(MsgTag kind, int sender = 0, int userid = 0) {
        Ref<Message> message = Message::makeMessage(kind, sender);
        if (userid) message->addInteger(Tag::kTagUser, userid);
        send(*message);
    }

    std::vector<Ref<Message>> received;
    std::vector<Ref<runtime::TextPeer>> peers;

private:
    void onData(runtime::DataEvent& event) {
        const std::string& text = event.text();
        // The frame is 7 characters longer than its payload, 3 for "<m>" and 4 for "</m>":
        // "<m>AAAA</m>" has 11, so 4 are taken from position 3.
        MyByteArray bytes(runtime::base64Decode(text.substr(3, text.size() - 7)).value());
        received.push_back(runtime::make<Message>());
        received.back()->readMessage(bytes);
    }

    Ref<runtime::Server> server_;
};

}  // namespace zantalia
