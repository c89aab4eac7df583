#include "client/poker/PokerGameOld.h"

#include "client/boot/ComponentFactory.h"
#include "client/core/web/SystemLink.h"
#include "client/world/WorldEvent.h"

namespace zantalia {

PokerGameOld::PokerGameOld() : gateway_(runtime::make<GatewayZantalia>()), core_(runtime::make<ZantaliaPokerCore>()) {
    core_->setup(gateway_);
    addChild(core_);
    listen("removedFromStage", this, [] { SystemLink::navigateTo("setsleep?enabled=true"); });
    SystemLink::navigateTo("setsleep?enabled=false");
}

void PokerGameOld::onStart() {
    using Gateway = GatewayZantalia;
    GatewayZantalia* gateway = gateway_.get();
    hear(WorldEvent::RECEIVED_MESSAGE, {gateway, &Gateway::onReceivedMessage});
    hear(WorldEvent::USER_ENTER, {gateway, &Gateway::onUserFix});
    hear(WorldEvent::USER_EXIT, {gateway, &Gateway::onUserExit});
    hear(WorldEvent::CHARACTER_VISIBLE, {gateway, &Gateway::onUserEnter});
    hear(WorldEvent::CHARACTER_CHANGED, {gateway, &Gateway::onUserFix});
    hear(WorldEvent::WALK_STOP, {gateway, &Gateway::onUserFix});  // who begins anew lands at the door
    gateway_->worldClientInit(Ref<WorldClientInterface>(&world()));
}

// What he did last may not have arrived: the table tells how the hand stands, or that he has to sit down anew.
void PokerGameOld::onReturn() {
    const Ref<ZantaliaPokerCore> before = std::exchange(core_, runtime::make<ZantaliaPokerCore>());
    before->end();
    before->removeFromParent();
    gateway_->clear();
    core_->setup(gateway_, before->present(), before->hasSeat());
    addChild(core_);
    core_->onRoomReveal();
}

static const Components::Entry<PokerGameOld> kPokerGameOldModule("PokerGame");

}  // namespace zantalia
