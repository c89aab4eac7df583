#pragma once
#include "client/videopoker/VideoPokerHands.h"

namespace zantalia {

// A developer's trial: the machine plays by itself, holds what the server suggests, and tells in the log what comes
// back. One hand a frame.
class VideoPokerTester : public runtime::Shared {
public:
    using Send = std::function<void(Message&)>;
    VideoPokerTester(const VideoPokerGameType& type, int price, Send send);

    void onMessage(const Message& message);

private:
    void nextHand();
    void deal();
    void exchange(const VideoPokerHand& hand);
    void ask(MsgTag kind, const VideoPokerWish& wish);
    void onCards(const VideoPokerCards& news);
    void onTreats(const VideoPokerTreats& news);

    const VideoPokerGameType& gameType_;
    int chipsPerCredit_;
    Send send_;
    int hands_ = 0;
    double bet_ = 0, won_ = 0;
};

}  // namespace zantalia
