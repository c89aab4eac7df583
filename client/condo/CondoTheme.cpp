#include "client/condo/CondoTheme.h"

#include <stdexcept>

#include "client/condo/AudioBehavior.h"
#include "client/core/web/URLHelper.h"
#include "client/rooms/PlaneObject3D.h"
#include "client/rooms/Room.h"
#include "client/world/WorldCamera.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

using runtime::make;
using runtime::Point;
using runtime::Xml;

static constexpr int kHighestOnWall = 20;  // what has a higher layer stands in the room

ThemePart::ThemePart(std::string url, int layer, int x, int y) : url_(std::move(url)), layer_(layer), x_(x), y_(y) {
    setTouchable(false);
    setName(url_);
}

static std::string sectionOf(int condoType) { return "condo" + std::to_string(condoType); }

bool CondoTheme::canPlace(const Xml& description, int condoType) {
    return bool(description.child(sectionOf(condoType)));
}

CondoTheme::CondoTheme(std::string url, const Xml& xml, int condoType, const Ref<WorldClientInterface>& world)
    : url_(std::move(url)) {
    for (const Xml& part : xml.child(sectionOf(condoType)).children("part")) {
        const auto views = part.children("view");
        if (views.size() != 1) throw std::runtime_error("multiple views for themes are not supported");
        const std::string address = URLHelper::urlWithVersion(url_ + "/" + views[0]["source"]);
        parts_.push_back(make<ThemePart>(address, part.integer("layer"), part.integer("x"), part.integer("y")));
        parts_.back()->load(address);
    }
    if (!xml.child("sounds")) return;
    behavior_ = make<AudioBehavior>(xml, url_);
    behavior_->init(nullptr, world);
}

void CondoTheme::add(WorldClientInterface& world, PlaneObject3D* backWall) {
    for (const Ref<ThemePart>& part : parts_) {
        if (part->layer_ > kHighestOnWall) {
            // The part stands on the floor, among the furniture.
            const Position floor = world.getRoom()->screenToWorld(part->x_, part->y_);
            world.addItemToRoomXY(part, part->x_, part->y_, int(std::max(0.0, floor.b)), part->layer_);
        } else if (backWall) {
            addToPlane(*backWall, part);
        }
    }
    if (behavior_) behavior_->onPlaced(false);
}

void CondoTheme::addToPlane(PlaneObject3D& plane, const Ref<ThemePart>& part) {
    const Point inRoom{part->x_ + WorldCamera::getCam()->getFocalPoint().x, double(part->y_)};
    const Point own = plane.matrix().inverse() * inRoom;
    plane.addOverlay(part, own.x, own.y);
}

bool CondoTheme::remove(WorldClientInterface& world) {
    bool fAny = false;
    for (const Ref<ThemePart>& part : parts_) {
        if (world.getItemInRoom(part->url_)) {
            world.getRoom()->removeItemByName(part->url_);
            part->removeFromParent();
        } else if (part->parent()) {
            part->removeFromParent();
        } else {
            continue;
        }
        fAny = true;
    }
    if (behavior_) behavior_->onRemoved();
    return fAny;
}

void CondoTheme::destroy() {
    parts_.clear();
    if (behavior_) behavior_->onRemoved();
}

}  // namespace zantalia
