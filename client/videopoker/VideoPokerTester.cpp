#include "client/videopoker/VideoPokerTester.h"

#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/HelperNumber.h"
#include "client/diag/Output.h"
#include "client/videopoker/VideoPokerMessages.h"

namespace zantalia {

using Messages = VideoPokerMessages;

VideoPokerTester::VideoPokerTester(const VideoPokerGameType& type, int price, Send send)
    : m_gameType(type), m_chipsPerCredit(price), m_send(std::move(send)) {
    nextHand();
}

void VideoPokerTester::nextHand() {
    Delayer::nextFrame({this, &VideoPokerTester::deal});
}

void VideoPokerTester::deal() {
    constexpr int kHandsForLine = 10;
    if (m_hands > 0 && m_hands % kHandsForLine == 0) {
        Output::info("VPOKER: HANDS PLAYED: " + std::to_string(m_hands));
        Output::info("VPOKER: WON/BET: " + HelperNumber::toText(m_won / m_bet));
    }
    const auto message = Message::makeMessage(Messages::kTagMessageDealCards);
    message->addInteger(Tag::kTagAction, Messages::kActionDeal);
    message->addInteger(Tag::kTagMoney, m_chipsPerCredit);
    message->addInteger(Tag::kTagGameID, m_gameType.id);
    message->addInteger(Tag::kDBChips, m_chipsPerCredit);
    m_send(*message);
}

void VideoPokerTester::exchange(const Message& dealt) {
    const VideoPokerHand hand = VideoPokerHand::readFromMessage(dealt);
    const auto message = Message::makeMessage(Messages::kTagMessageDealCards);
    message->addInteger(Tag::kTagAction, Messages::kActionExchange);
    for (const PlayingCard card : hand.cards) {
        if (std::ranges::find(hand.marked, card) == hand.marked.end())
            message->createChild(Messages::kTagCard).addInteger(Tag::kTagValue, card.number);
    }
    m_send(*message);
}

void VideoPokerTester::ask(MsgTag kind, int action) {
    const auto message = Message::makeMessage(kind);
    message->addInteger(Tag::kTagAction, action);
    m_send(*message);
}

// A refusal ends the trial: the coins have run out.
void VideoPokerTester::onMessage(const Message& message) {
    const bool fCards = message.getTag() == Messages::kTagMessageDealCards;
    if (!fCards && message.getTag() != Messages::kTagMessageMinigame) return;
    if (const int status = message.getInteger(Tag::kTagStatus); status != 0)
        return Output::info("VPOKER: Deal error: " + std::to_string(status));
    switch (message.getInteger(Tag::kTagAction)) {
        case Messages::kActionDeal:
            return exchange(message);
        case Messages::kActionExchange: {
            m_won += VideoPokerHand::readFromMessage(message).chipsWon;
            m_bet += m_chipsPerCredit;
            ++m_hands;
            const bool fTreats = message.getInteger(Messages::kTagMinigameProgress) >= 100;
            return fTreats ? ask(Messages::kTagMessageMinigame, Messages::kActionMinigameStart) : nextHand();
        }
        case Messages::kActionMinigameStart:
            return ask(Messages::kTagMessageMinigame, Messages::kActionMinigameFinish);
        case Messages::kActionMinigameFinish:
            m_won += message.getInteger(Tag::kTagMoney);
            return nextHand();
        default:
            return;
    }
}

}  // namespace zantalia
