#pragma once
#include "client/poker/ZantaliaPokerCore.h"
#include "client/rooms/addons/RoomAddOn.h"

namespace zantalia {

// The card table of The Polite Deck, as a room's add-on.
class PokerGameOld : public RoomAddOn {
public:
    PokerGameOld();

protected:
    void onStart() override;
    void onReveal() override { core_->onRoomReveal(); }
    void onReturn() override;
    void onMyEntry() override { core_->onMyEntry(); }
    void onMyExit() override { core_->end(); }

private:
    Ref<GatewayZantalia> gateway_;
    Ref<ZantaliaPokerCore> core_;
};

}  // namespace zantalia
