#include "client/world/WorldSettings.h"

namespace zantalia {

WorldSettings::WorldSettings(const runtime::Xml& root) : root_(root) {
    runtime::Xml world = root.child("world");
    const std::string room = world[Kworld::current().fDazmora() ? "dazmora_room" : "default_room"];
    defaultRoom_ = room.empty() ? Kworld::current().firstRoom() : room;
    for (const runtime::Xml& activity : world.child("veskActivities").children("activity")) {
        points_[activity["name"]] = activity.integer("points");
    }
}

runtime::Xml WorldSettings::getElement(std::string_view name) const {
    return name.empty() ? root_ : root_.child("world").child(name);
}

std::vector<runtime::Xml> WorldSettings::getElementList(std::string_view name) const {
    return root_.child("world").children(name);
}

bool WorldSettings::doesElementExist(std::string_view name) const { return bool(root_.child("world").child(name)); }

std::string WorldSettings::getString(std::string_view name) const { return root_.child("strings").child(name)["text"]; }

int WorldSettings::getActivityVesk(std::string_view activity) const {
    auto row = points_.find(activity);
    return row == points_.end() ? 0 : row->second;
}

}  // namespace zantalia
