#include "client/world/WorldSettings.h"

namespace zantalia {

WorldSettings::WorldSettings(const runtime::Xml& root) : m_root(root) {
    runtime::Xml world = root.child("world");
    const std::string room = world[Kworld::current().fDazmora() ? "dazmora_room" : "default_room"];
    m_defaultRoom = room.empty() ? Kworld::current().firstRoom() : room;
    for (const runtime::Xml& activity : world.child("veskActivities").children("activity")) {
        m_points[activity["name"]] = activity.integer("points");
    }
}

runtime::Xml WorldSettings::getElement(std::string_view name) const {
    return name.empty() ? m_root : m_root.child("world").child(name);
}

std::vector<runtime::Xml> WorldSettings::getElementList(std::string_view name) const {
    return m_root.child("world").children(name);
}

bool WorldSettings::doesElementExist(std::string_view name) const { return bool(m_root.child("world").child(name)); }

std::string WorldSettings::getString(std::string_view name) const {
    return m_root.child("strings").child(name)["text"];
}

int WorldSettings::getActivityVesk(std::string_view activity) const {
    auto row = m_points.find(activity);
    return row == m_points.end() ? 0 : row->second;
}

}  // namespace zantalia
