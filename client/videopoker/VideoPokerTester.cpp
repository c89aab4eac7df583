#include "client/videopoker/VideoPokerTester.h"

#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/HelperNumber.h"
#include "client/diag/Output.h"
#include "client/videopoker/VideoPokerMessages.h"

namespace zantalia {

using Messages = VideoPokerMessages;

VideoPokerTester::VideoPokerTester(const VideoPokerGameType& type, int price, Send send)
    : type_(type), price_(price), send_(std::move(send)) {
    nextHand();
}

void VideoPokerTester::nextHand() {
    Delayer::nextFrame({this, &VideoPokerTester::deal});
}

void VideoPokerTester::deal() {
    constexpr int kHandsForLine = 10;
    if (hands_ > 0 && hands_ % kHandsForLine == 0) {
        Output::info("VPOKER: HANDS PLAYED: " + std::to_string(hands_));
        Output::info("VPOKER: WON/BET: " + HelperNumber::toText(won_ / bet_));
    }
    const auto message = Message::makeMessage(MsgTag::kTagMessageCustomGame1);
    message->addInteger(Tag::kTagAction, Messages::kActionDeal);
    message->addInteger(Tag::kTagMoney, price_);
    message->addInteger(Tag::kTagGameID, type_.id);
    message->addInteger(Tag::kDBChips, price_);
    send_(*message);
}

void VideoPokerTester::exchange(const Message& dealt) {
    const MessageBody* result = dealt.getBody().getChildByTag(Tag::kTagResult);
    std::vector<PlayingCard> cards, held;
    for (const MessageBody* card : dealt.getBody().children()) {
        if (card->getTag() == Messages::kTagCard) cards.push_back({card->getInteger(Tag::kTagValue)});
    }
    if (result)
        for (const MessageBody* card : result->children()) held.push_back({card->getInteger(Tag::kTagValue)});
    if (result && type_.id == VideoPokerGameType::kDeucesWild.id)
        held = holdDeuces(VideoPokerWinningHand::fromResult(type_, result->getInteger(Tag::kTagResult)), cards, held);
    const auto message = Message::makeMessage(MsgTag::kTagMessageCustomGame1);
    message->addInteger(Tag::kTagAction, Messages::kActionExchange);
    for (const PlayingCard card : cards) {
        if (std::ranges::find(held, card) == held.end())
            message->createChild(Messages::kTagCard).addInteger(Tag::kTagValue, card.number);
    }
    send_(*message);
}

void VideoPokerTester::ask(MsgTag kind, int action) {
    const auto message = Message::makeMessage(kind);
    message->addInteger(Tag::kTagAction, action);
    send_(*message);
}

// A refusal ends the trial: the coins have run out.
void VideoPokerTester::onMessage(const Message& message) {
    const bool fCards = message.getTag() == MsgTag::kTagMessageCustomGame1;
    if (!fCards && message.getTag() != MsgTag::kTagMessageCustomGame2) return;
    if (const int status = message.getInteger(Tag::kTagStatus); status != 0)
        return Output::info("VPOKER: Deal error: " + std::to_string(status));
    switch (message.getInteger(Tag::kTagAction)) {
        case Messages::kActionDeal:
            return exchange(message);
        case Messages::kActionExchange: {
            const MessageBody* result = message.getBody().getChildByTag(Tag::kTagResult);
            won_ += result ? result->getInteger(Tag::kTagMoney) : 0;
            bet_ += price_;
            ++hands_;
            const bool fTreats = message.getInteger(Messages::kTagMinigameProgress) >= 100;
            return fTreats ? ask(MsgTag::kTagMessageCustomGame2, Messages::kActionMinigameStart) : nextHand();
        }
        case Messages::kActionMinigameStart:
            return ask(MsgTag::kTagMessageCustomGame2, Messages::kActionMinigameFinish);
        case Messages::kActionMinigameFinish:
            won_ += message.getInteger(Tag::kTagMoney);
            return nextHand();
        default:
            return;
    }
}

}  // namespace zantalia
