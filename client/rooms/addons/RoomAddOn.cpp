#include "client/rooms/addons/RoomAddOn.h"

#include "client/assets/ImageLoadHelper.h"
#include "client/model/Pcache.h"
#include "client/model/RoomMessages.h"
#include "client/rooms/RoomAssets.h"
#include "client/ui/SpriteHelper.h"
#include "client/world/RoomActionEvent.h"
#include "client/world/WorldEvent.h"

namespace zantalia {

using runtime::Event;
using runtime::Listener;
using runtime::make;

RoomAddOn::RoomAddOn() : world_(runtime::make<WorldClientInterface>()) { SpriteHelper::keepTaps(*this); }

RoomAddOn::~RoomAddOn() = default;

void RoomAddOn::worldClientInit(const Ref<WorldClientInterface>& wci) {
    if (fHere_) return;
    world_ = wci;
    xml_ = wci->getRoomXML();
    myId_ = wci->getMyUserID();
    fHere_ = true;
    for (const char* type : {WorldEvent::ROOM_LOADED, WorldEvent::REVEAL, WorldEvent::RETURN, WorldEvent::USER_ENTER,
                             WorldEvent::USER_EXIT, WorldEvent::RECEIVED_MESSAGE, RoomActionEvent::ACTION}) {
        hear(type, {this, &RoomAddOn::onWorldEvent});
    }
    hear(WorldEvent::LEAVE, {this, &RoomAddOn::end});
    onStart();
}

void RoomAddOn::onWorldEvent(Event& event) {
    const Ref<RoomAddOn> keep(this);
    if (event.type() == RoomActionEvent::ACTION) {
        return onAction(static_cast<RoomActionEvent&>(event).getActionTarget());
    }
    auto& news = static_cast<WorldEvent&>(event);
    if (event.type() == WorldEvent::ROOM_LOADED) return onLoaded();
    if (event.type() == WorldEvent::REVEAL) return onReveal();
    if (event.type() == WorldEvent::RETURN) return onReturn();
    if (event.type() == WorldEvent::RECEIVED_MESSAGE) return onMessage(*news.getMessage());
    const int userid = news.getUserID();
    if (event.type() == WorldEvent::USER_ENTER) {
        onEntry(userid);
        if (isMe(userid) && fHere_) onMyEntry();
        return;
    }
    onExit(userid);
    if (isMe(userid)) end();
}

void RoomAddOn::end() {
    if (!fHere_) return;
    for (const auto& [type, listener] : std::exchange(listeners_, {})) world_->removeEventListener(type, listener);
    onMyExit();
    fHere_ = false;
}

bool RoomAddOn::knowsMe() {
    if (Pcache::playerMe()) return true;
    Pcache::waitForPlayerMe({this, [this] {
                                 if (fHere_) onMyEntry();
                             }});
    return false;
}

RoomSpot RoomAddOn::spot(const std::string& name, const RoomSpot& usual) const {
    return RoomSpot::find(xml_, name).value_or(usual);
}
bool RoomAddOn::hasSpot(const std::string& name) const { return RoomSpot::find(xml_, name).has_value(); }
int RoomAddOn::numberOf(const std::string& spots) const {
    int number = 0;
    while (hasSpot(spots + std::to_string(number + 1))) ++number;
    return number;
}

void RoomAddOn::hear(runtime::EventType type, const Listener& listener) {
    world_->addEventListener(type, listener);
    listeners_.emplace_back(type, listener);
}

void RoomAddOn::walkMe(const Position& to, const runtime::Callback<void()>& onThere, int tries) {
    constexpr double kSoon = 100;
    WorldClientInterface::WalkDone there;
    if (onThere) {
        there = {this, [this, onThere](int) {
                     if (isHere()) onThere();
                 }};
    }
    if (way_) way_->cancel();
    if (!isHere() || world().walkTo(myId(), to, there) || tries == 0) return;
    way_ = Delayer::call(kSoon, {this, [this, to, onThere, tries] { walkMe(to, onThere, tries - 1); }});
}

void RoomAddOn::loadPicture(const std::string& file, const PictureLoaded& onLoaded) {
    const std::string address = RoomAssets::addressOf(world_->getRoomURL(), file);
    const auto loaded = [this, onLoaded](ImageLoadHelper& loader, int index) {
        if (fHere_ && loader.getContent(index)) onLoaded(loader.getContent(index));
    };
    pictures_.push_back(make<ImageLoadHelper>(std::vector{address}, ImageLoadHelper::Loaded(this, loaded)));
    pictures_.back()->load();
}

void RoomAddOn::sendEcho(const std::string& text) { world_->keep(MsgTag::kTagMessageEcho, Echo{myId_, text}); }

}  // namespace zantalia
