#include "client/videopoker/VideoPokerTester.h"

#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/HelperNumber.h"
#include "client/diag/Output.h"

namespace zantalia {

using Messages = VideoPokerMessages;

VideoPokerTester::VideoPokerTester(const VideoPokerGameType& type, int price, Send send)
    : m_gameType(type), m_chipsPerCredit(price), m_send(std::move(send)) {
    nextHand();
}

void VideoPokerTester::nextHand() { Delayer::nextFrame({this, &VideoPokerTester::deal}); }

void VideoPokerTester::deal() {
    constexpr int kHandsForLine = 10;
    if (m_hands > 0 && m_hands % kHandsForLine == 0) {
        Output::info("VPOKER: HANDS PLAYED: " + std::to_string(m_hands));
        Output::info("VPOKER: WON/BET: " + HelperNumber::toText(m_won / m_bet));
    }
    ask(Messages::kTagMessageDealCards, {Messages::kActionDeal, m_chipsPerCredit, m_gameType.id, m_chipsPerCredit});
}

void VideoPokerTester::exchange(const VideoPokerHand& hand) {
    VideoPokerWish wish{Messages::kActionExchange};
    for (const PlayingCard card : hand.cards) {
        if (std::ranges::find(hand.marked, card) == hand.marked.end()) wish.gone.push_back(card);
    }
    ask(Messages::kTagMessageDealCards, wish);
}

void VideoPokerTester::ask(MsgTag kind, const VideoPokerWish& wish) { m_send(*messageWith(kind, wish)); }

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
    m_won += hand.chipsWon;
    m_bet += m_chipsPerCredit;
    ++m_hands;
    if (news.minigameProgress < 100) return nextHand();
    ask(Messages::kTagMessageMinigame, {Messages::kActionMinigameStart});
}

void VideoPokerTester::onTreats(const VideoPokerTreats& news) {
    if (news.action == Messages::kActionMinigameStart)
        return ask(Messages::kTagMessageMinigame, {Messages::kActionMinigameFinish});
    m_won += news.total;
    nextHand();
}

}  // namespace zantalia
