#pragma once
#include <string>

#include "client/core/localization/LString.h"
#include "client/profile/badges/BadgeMessages.h"
#include "runtime/Event.h"

namespace zantalia {

// A badge, and how its owner has laid it on his showcase.
struct Bditem {
    enum Kbadge { KbadgeRegular, KbadgeLicense };

    Bditem(const ItemRecord& badge, const std::string& imagePath);
    BadgeLayout layout() const;  // for the server
    std::string getUrlIcon() const { return urlIcon + "/item.svg"; }
    const std::string& getUrlBadge() const { return urlBadge; }
    const std::string& getUrlBadgeFx() const { return urlBadgeFx; }
    bool isPlaced() const { return pctX != 0 && pctY != 0; }
    void place(double x, double y);  // parts of the showcase; 0 would mean that it was never placed

    static double anyPart();  // by chance, from 0 to 1

    Kbadge kbadge = KbadgeRegular;
    int itemid = 0, uid = 0;
    std::string urlIcon, urlBadge, urlBadgeFx, status;
    FString description;
    double pctX = 0, pctY = 0;  // of its middle
    int w = 0;                  // its place in the pile
    int rotation = 0;
    double scale = 1;
    bool fDirty = false;              // the server has another layout
    bool fBadgeUrlIsInvalid = false;  // nothing is drawn for its kind
};
using Badges = std::vector<Bditem>;

class EventReceivedBadges : public runtime::Event {
public:
    static constexpr char RECEIVED_BADGES[] = "received_badges";
    EventReceivedBadges(int userid, Badges badges)
        : Event(RECEIVED_BADGES), userid(userid), rgbditem(std::move(badges)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventReceivedBadges>(*this); }

    int userid;
    Badges rgbditem;
};

}  // namespace zantalia
