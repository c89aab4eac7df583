#pragma once
#include <variant>

#include "client/ui/Npath.h"

namespace zantalia {

// An entry of the list below the profile's crumbs. Its title is the first of these that it has.
struct SubNavItem {
    int itemId = 0;
    std::string title = {};  // key of a text
    Ref<runtime::DisplayObject> dobTitle = {};
    Ref<Npe> npeItem = {};  // what it stands for
    bool selected = false;
    bool fNews = false;  // where there is no room for an icon with a number, a dot says so
};

class EventSubnavClick : public runtime::Event {
public:
    static constexpr char SUBNAV_CLICK[] = "subnav_click";
    explicit EventSubnavClick(SubNavItem item) : Event(SUBNAV_CLICK), subnavItem(std::move(item)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventSubnavClick>(subnavItem); }

    SubNavItem subnavItem;
};

// The parts of a page, one below the other. It shows which one was chosen; the page goes there.
class ProfileSubnav : public runtime::Sprite {
public:
    static constexpr int kXMargin = 4, kYMargin = 4, kItemHeight = 26;
    using Items = std::vector<SubNavItem>;

    // With fAutoSubNav the entries belong to the crumb just above. For fingers they are as high as `room` allows.
    ProfileSubnav(int width, int room, const Items& itemMap, bool fAutoSubNav = false);

    // False when no entry has that number, or stands for that node.
    bool selectItemIfExists(const std::variant<int, const Npe*>& identifier, bool sendNavMessage = true);

private:
    class SubnavItemButton;
    void addBackground(int width, int bottom, bool fAutoSubNav);
    void choose(const SubNavItem& item, bool fRaise);

    std::vector<Ref<SubnavItemButton>> buttons_;
};

}  // namespace zantalia
