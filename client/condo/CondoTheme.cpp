#include "client/condo/CondoTheme.h"

#include <stdexcept>

#include "client/condo/AudioBehavior.h"
#include "client/core/helpers/URLHelper.h"
#include "client/rooms/PlaneObject3D.h"
#include "client/rooms/Room.h"
#include "client/world/WorldCamera.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

using runtime::make;
using runtime::Point;
using runtime::Xml;

static constexpr int kHighestOnWall = 20;  // what has a higher layer stands in the room

ThemePart::ThemePart(std::string url, int layer, int x, int y) : m_url(std::move(url)), m_layer(layer), m_x(x), m_y(y) {
    setTouchable(false);
    setName(m_url);
}

static std::string sectionOf(int condoType) { return "condo" + std::to_string(condoType); }

bool CondoTheme::canPlace(const Xml& description, int condoType) {
    return bool(description.child(sectionOf(condoType)));
}

CondoTheme::CondoTheme(std::string url, const Xml& xml, int condoType, const Ref<WorldClientInterface>& world)
    : m_url(std::move(url)) {
    for (const Xml& part : xml.child(sectionOf(condoType)).children("part")) {
        const auto views = part.children("view");
        if (views.size() != 1) throw std::runtime_error("multiple views for themes are not supported");
        const std::string address = URLHelper::urlWithVersion(m_url + "/" + views[0]["source"]);
        m_parts.push_back(make<ThemePart>(address, part.integer("layer"), part.integer("x"), part.integer("y")));
        m_parts.back()->load(address);
    }
    if (!xml.child("sounds")) return;
    m_behavior = make<AudioBehavior>(xml, m_url);
    m_behavior->init(nullptr, world);
}

void CondoTheme::add(WorldClientInterface& world, PlaneObject3D* backWall) {
    for (const Ref<ThemePart>& part : m_parts) {
        if (part->m_layer > kHighestOnWall) {
            // It stands on the floor, among the furniture.
            const Position floor = world.getRoom()->screenToWorld(part->m_x, part->m_y);
            world.addItemToRoomXY(part, part->m_x, part->m_y, int(std::max(0.0, floor.m_b)), part->m_layer);
        } else if (backWall) {
            addToPlane(*backWall, part);
        }
    }
    if (m_behavior) m_behavior->onPlaced(false);
}

void CondoTheme::addToPlane(PlaneObject3D& plane, const Ref<ThemePart>& part) {
    const Point inRoom{part->m_x + WorldCamera::getCam()->getFocalPoint().x, double(part->m_y)};
    const Point own = plane.matrix().inverse() * inRoom;
    plane.addOverlay(part, own.x, own.y);
}

bool CondoTheme::remove(WorldClientInterface& world) {
    bool fAny = false;
    for (const Ref<ThemePart>& part : m_parts) {
        if (world.getItemInRoom(part->m_url)) {
            world.getRoom()->removeItemByName(part->m_url);
            part->removeFromParent();
        } else if (part->parent()) {
            part->removeFromParent();
        } else {
            continue;
        }
        fAny = true;
    }
    if (m_behavior) m_behavior->onRemoved();
    return fAny;
}

void CondoTheme::destroy() {
    m_parts.clear();
    if (m_behavior) m_behavior->onRemoved();
}

}  // namespace zantalia
