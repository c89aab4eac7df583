#include "client/videopoker/VideoPokerTester.h"

#include "client/core/text/HelperNumber.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"

namespace zantalia {

using Messages = VideoPokerMessages;

VideoPokerTester::VideoPokerTester(const VideoPokerGameType& type, int price, Send send)
    : gameType_(type), chipsPerCredit_(price), send_(std::move(send)) {
    nextHand();
}

void VideoPokerTester::nextHand() { Delayer::nextFrame({this, &VideoPokerTester::deal}); }

void VideoPokerTester::deal() {
    constexpr int kHandsForLine = 10;
    if (hands_ > 0 && hands_ % kHandsForLine == 0) {
        Output::info("VPOKER: HANDS PLAYED: " + std::to_string(hands_));
        Output::info("VPOKER: WON/BET: " + HelperNumber::toText(won_ / bet_));
    }
    ask(Messages::kTagMessageDealCards, {Messages::kActionDeal, chipsPerCredit_, gameType_.id, chipsPerCredit_});
}

void VideoPokerTester::exchange(const VideoPokerHand& hand) {
    VideoPokerWish wish{Messages::kActionExchange};
    for (const PlayingCard card : hand.cards) {
        if (std::ranges::find(hand.marked, card) == hand.marked.end()) wish.gone.push_back(card);
    }
    ask(Messages::kTagMessageDealCards, wish);
}

void VideoPokerTester::ask(MsgTag kind, const VideoPokerWish& wish) { send_(*messageWith(kind, wish)); }

// A refusal ends the trial: the coins have run out.
void VideoPokerTester::onMessage(const Message& message) {
    const bool fCards = message.getTag() == Messages::kTagMessageDealCards;
    if (!fCards && message.getTag() != Messages::kTagMessageMinigame) return;
    if (const Kserror status = readRecord<StatusReply>(message).kserror; !status.fSuccess())
        return Output::info("VPOKER: Deal error: " + std::to_string(status.code()));
    fCards ? onCards(readRecord<VideoPokerCards>(message)) : onTreats(readRecord<VideoPokerTreats>(message));
}

void VideoPokerTester::onCards(const VideoPokerCards& news) {
    const VideoPokerHand hand(news);
    if (news.action == Messages::kActionDeal) return exchange(hand);
    if (news.action != Messages::kActionExchange) return;
    won_ += hand.chipsWon;
    bet_ += chipsPerCredit_;
    ++hands_;
    if (news.minigameProgress < 100) return nextHand();
    ask(Messages::kTagMessageMinigame, {Messages::kActionMinigameStart});
}

void VideoPokerTester::onTreats(const VideoPokerTreats& news) {
    if (news.action == Messages::kActionMinigameStart)
        return ask(Messages::kTagMessageMinigame, {Messages::kActionMinigameFinish});
    won_ += news.total;
    nextHand();
}

}  // namespace zantalia
