#include "client/rooms/addons/MysteryStore.h"

#include "client/core/time/Delayer.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldCursor.h"
#include "client/world/WorldDataStore.h"
#include "client/world/WorldEvent.h"

namespace zantalia {

using runtime::Clip;

static constexpr char kHasGrown[] = "mysterystore";
static constexpr double kBeforeGrowing = 2000, kNearLeft = -400, kNearRight = 2600;
static constexpr int kLastFrames = 20;  // they show the open shop

MysteryStore::MysteryStore(RoomAddOn& room)
    : room_(room), mart_(room.world().getRoomXML().child("MysteryMart")), door_(runtime::make<ShopDoor>(mart_["url"])) {
    const std::vector<runtime::Xml> assets = mart_.children("Asset");
    if (assets.size() < 2) return;
    room_.loadPicture(assets[0]["file"], {this, &MysteryStore::onBuilding});
    room_.loadPicture(assets[1]["file"], {this, &MysteryStore::onMole});
}

Ref<RoomObject> MysteryStore::add(const Ref<DisplayObject>& picture, const runtime::Xml& asset) const {
    Ref<RoomObject> object = room_.world().addItemToRoomXY(
        picture, asset.integer("x"), asset.integer("y"), asset.integer("depth"), asset.integer("layer"));
    if (object) object->setVisible(false);
    return object;
}

void MysteryStore::onBuilding(const Ref<DisplayObject>& picture) {
    const Ref<RoomObject> building = add(picture, mart_.children("Asset")[0]);
    growing_ = runtime::as<Clip>(picture);
    if (!building || !growing_) return;
    building_ = building.get();
    building->setTouchable(false);
    if (WorldDataStore::getItem(kHasGrown).flag()) {
        growing_->gotoAndStop(growing_->totalFrames());
        return show();
    }
    growing_->gotoAndStop(1);
    if (isPlayerNear()) return grow();
    fWaiting_ = true;
    room_.hear(WorldEvent::WALK_STOP, {this, &MysteryStore::onWalkStop});
}

void MysteryStore::onMole(const Ref<DisplayObject>& picture) {
    const Ref<RoomObject> mole = add(picture, mart_.children("Asset")[1]);
    if (!mole) return;
    mole->setScale(mole->getScale() / 2);
    mole_ = mole.get();
    mole->setMouseEnabled(true);
    mole->setMouseChildren(false);
    mole->setCursor(WorldCursor::ST_CURSOR_HAND);
    mole->listen("click", this, [this](runtime::Event& event) {
        event.stopPropagation();
        door_->open();
    });
    mole->setVisible(fOpen_);
}

void MysteryStore::onWalkStop(WorldEvent& event) {
    if (fWaiting_ && room_.isMe(event.getUserID()) && isPlayerNear()) grow();
}

bool MysteryStore::isPlayerNear() const {
    const std::optional<Position> me = room_.world().getCharacterLocation(room_.myId());
    return me && me->a > kNearLeft && me->a < kNearRight && me->c == 0;
}

void MysteryStore::grow() {
    fWaiting_ = false;
    Delayer::call(kBeforeGrowing, {this, [this] {
                                       if (!building_) return;
                                       building_->setVisible(true);
                                       const int end = growing_->totalFrames() - kLastFrames;
                                       growing_->setFrameScript(end, {this, [this] {
                                                                          growing_->stop();
                                                                          show();
                                                                      }});
                                       growing_->gotoAndPlay(1);
                                       WorldDataStore::addItem(kHasGrown, true);
                                   }});
}

void MysteryStore::show() {
    fOpen_ = true;
    if (building_) building_->setVisible(true);
    if (mole_) mole_->setVisible(true);
}

}  // namespace zantalia
