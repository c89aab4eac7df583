#include "client/prizes/wheel/PrizeWheelMessageHandler.h"

#include "client/diag/Output.h"
#include "client/prizes/PrizeWheelError.h"
#include "client/prizes/wheel/PrizeWheel.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageTable.h"
#include "runtime/Clock.h"

namespace zantalia {

static int since(double time) { return int(runtime::Clock::now() - time); }

PrizeWheelMessageHandler::PrizeWheelMessageHandler(Ref<ClientSocket> socket, PrizeWheel* wheel, int userid)
    : MessageHandler(std::move(socket)), wheel_(wheel), userID_(userid) {}
PrizeWheelMessageHandler::~PrizeWheelMessageHandler() = default;

void PrizeWheelMessageHandler::requestWheel() {
    timeOfWheelRequest_ = runtime::Clock::now();
    keep(MsgTag::kTagMessageRequestWheel);
}

bool PrizeWheelMessageHandler::sendSpinRequest() {
    timeOfSpinRequest_ = runtime::Clock::now();
    return send(MsgTag::kTagMessageRequestSpin);
}

bool PrizeWheelMessageHandler::receivedMessage(Message& message) {
    static const MessageTable<PrizeWheelMessageHandler> table = {
        {MsgTag::kTagMessageWheel, &PrizeWheelMessageHandler::receivedWheel},
        {MsgTag::kTagMessageSpin, &PrizeWheelMessageHandler::receivedSpin},
    };
    return table.hand(*this, message);
}

void PrizeWheelMessageHandler::receivedWheel(const WheelCards& news) {
    sendLogMessage("Prize Wheel: receive wheel", "message time", since(timeOfWheelRequest_));
    if (Ref<PrizeWheel> wheel = wheel_.lock()) wheel->showCards(news.cards);
}

void PrizeWheelMessageHandler::receivedSpin(const Spin& spin) {
    Output::trace("PrizeWheel: Received spin for user " + std::to_string(spin.userid));
    sendLogMessage("Prize Wheel: receive spin", "message time", since(timeOfSpinRequest_));
    Ref<PrizeWheel> wheel = wheel_.lock();
    if (spin.userid != userID_ || !wheel) return;
    if (spin.fRefused) return wheel->spinInvalid(PrizeWheelError::fromValue(spin.why));
    wheel->setResult(spin);
    wheel->spinWheel();
}

}  // namespace zantalia
