#pragma once
#include "client/model/PrizeMessages.h"
#include "client/protocol/MessageHandler.h"

namespace zantalia {

class PrizeWheel;

// Asks for the cards of the wheel and for a spin, and tells the server how long each answer took.
class PrizeWheelMessageHandler : public MessageHandler {
public:
    PrizeWheelMessageHandler(Ref<ClientSocket> socket, PrizeWheel* wheel, int userid);
    ~PrizeWheelMessageHandler() override;

    void requestWheel();
    [[nodiscard]] bool sendSpinRequest();
    bool receivedMessage(Message& message) override;

private:
    void receivedWheel(const WheelCards& news);
    void receivedSpin(const Spin& spin);

    runtime::Weak<PrizeWheel> wheel_;
    int userID_;
    double timeOfWheelRequest_ = 0, timeOfSpinRequest_ = 0;
};

}  // namespace zantalia
