#pragma once
#include "client/protocol/MessageHandler.h"

namespace zantalia {

class FeaturedOffers;

// Asks the game server for the player's country, by which partners choose their offers. Hears every such answer,
// whoever has asked.
class MHandlerOffers : public MessageHandler {
public:
    explicit MHandlerOffers(FeaturedOffers& offers);
    void getPlayerCountry();
    bool receivedMessage(Message& message) override;

private:
    FeaturedOffers& offers_;
};

}  // namespace zantalia
