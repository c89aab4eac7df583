#pragma once
#include <deque>

#include "client/core/helpers/SpriteStage2d.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MsgTag.h"

namespace zantalia {

class SpriteSocketActivity;

// Says in a thin banner that the program connects, or waits for an answer of the game server.
class SocketMonitor : public runtime::Shared {
public:
    static SocketMonitor& instance();
    static inline bool fNobodyWaits = false;  // for what is asked just now: it isn't worth a word

    // For "info" and "town" sockets; others are not watched.
    void startMonitor(ClientSocket& socket);
    void stopMonitor(ClientSocket& socket);
    // Whether a list is still on its way. Who asks for it again and again on a very slow line never gets it. What was
    // asked a moment ago holds up nobody: several screens look anew at once. What has no answer after a minute won't
    // have one. Once a list that nobody waited for has taken seconds, the line is there for all else, twice as long.
    bool isBusy() const;

    SocketMonitor();
    ~SocketMonitor() override;

private:
    struct MessageResponse {
        MsgTag msgtag;
        int sender;
        bool fAwaited;
        double sent;
    };
    using Queue = std::deque<MessageResponse>;
    Queue* queueFor(const std::string& type);  // none: it is not watched
    void setListening(ClientSocket& socket, bool fOn);
    void onConnecting(runtime::Event& event);
    void onConnect(runtime::Event& event);
    void onSend(SocketEvent& event);
    void onReceive(SocketEvent& event);
    void onLost(const std::string& type);
    void hideWhenAnswered();

    Queue queueInfoMessageResponse_, queueTownMessageResponse_;
    double freeUntil_ = 0;
    Ref<SpriteSocketActivity> spriteActivity_;
};

}  // namespace zantalia
