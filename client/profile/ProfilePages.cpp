#include "client/profile/ProfilePages.h"

#include <map>

#include "client/boot/Plat.h"
#include "client/model/Player.h"
#include "client/shell/ShellPages.h"

namespace zantalia {

namespace {

struct Node {
    const char *tab, *label, *icon;
    const char* page = nullptr;  // of a way into another one
};
constexpr Node kNodes[] = {
    {"about", "profile.path.about", "Profile_Icon_AboutMe"},
    {"comments", "profile.path.comments", "Profile_Icon_Comments"},
    {"inventory", "profile.path.inventory", "Profile_Icon_Inventory"},
    {"appearance", "profile.path.appearance", "Profile_Icon_Appearance"},
    {"friends", "profile.path.friends", "Profile_Icon_Friends"},
    {"members", "profile.path.members", "Profile_Icon_Friends"},
    {"album", "profile.path.album", "Profile_Icon_Album"},
    {"challenge", "profile.path.challenge", "Profile_Icon_Challenge"},
    {"email", "profile.path.email", "Profile_Icon_Inbox"},
    {"achievements", "profile.path.achieve", "Profile_Icon_Template"},
    {"badges", "profile.path.badges", "Profile_Icon_Badges"},
    {"rezuri", "profile.path.rezuri", "Profile_Icon_Rezuri"},
    {"friendelevator", "profile.path.friendelevator", "Profile_Icon_GemElevator"},
    {"gemelevator", "profile.path.gemelevator", "Profile_Icon_GemElevator"},
    {"about.sendgift", nullptr, "", "about"},
    {"bragbag", nullptr, "", "about"},
    {"friends.invite", nullptr, "", "friends"},
    {"crew.invite", nullptr, "", "members"},
    {"album.upload", nullptr, "Profile_Icon_Album", "album"},
};
using Tabs = std::vector<const char*>;
const Tabs kMine = {"about", "challenge", "inventory", "appearance", "friends",       "comments",
                    "album", "email",     "badges",    "rezuri",     "friendelevator"},
           kAnotherPlayers = {"about", "friends", "comments", "album", "badges", "rezuri"},
           kCrews = {"about", "members", "comments", "gemelevator", "album"};

std::map<std::string, ProfilePages::Maker>& makers() {
    static std::map<std::string, ProfilePages::Maker> all;
    return all;
}

std::map<std::string, Ref<Npe>>& nodes() {
    static auto& all = *[] {
        auto* made = new std::map<std::string, Ref<Npe>>;
        for (const Node& node : kNodes) {
            (*made)[node.tab] = runtime::make<Npe>(node.icon);
            if (node.label) (*made)[node.tab]->label = LS(node.label);
        }
        return made;
    }();
    return all;
}

const Node* nodeOf(const Npe* npe) {
    const auto node = std::ranges::find_if(kNodes, [npe](const Node& one) { return nodes()[one.tab].get() == npe; });
    return node == std::end(kNodes) ? nullptr : node;
}

// Who may neither photograph nor paint has no album.
bool fHasPage(const std::string& tab, const Player& profilee) {
    if (!makers().contains(tab)) return false;
    if (tab == "challenge" || tab == "rezuri") return Plat::current().fSupportsFeature(tab);
    if (tab != "album" || profilee.isCrew()) return true;
    return !profilee.isFeatureLocked(LockedFeatures::kUseCamera) || !profilee.isFeatureLocked(LockedFeatures::kPier);
}

}  // namespace

void ProfilePages::add(const std::string& tab, Maker maker) {
    makers()[tab] = std::move(maker);
    ShellPages::add("profile/" + tab);
    for (const Node& way : kNodes) {
        if (way.page && way.page == tab) ShellPages::add(std::string("profile/") + way.tab);
    }
}

const ProfilePages::Maker* ProfilePages::find(const Npe* npe) {
    const Node* node = nodeOf(npe);
    const auto maker = node ? makers().find(node->page ? node->page : node->tab) : makers().end();
    return maker == makers().end() ? nullptr : &maker->second;
}

Ref<Npe> ProfilePages::npe(const std::string& tab) {
    const auto found = nodes().find(tab);
    return found == nodes().end() ? nullptr : found->second;
}

std::string ProfilePages::tabOf(const Npe* npe) {
    const Node* node = nodeOf(npe);
    return node ? node->tab : "";
}

Ref<Npe> ProfilePages::npeOfPage(const Ref<Npe>& npe) {
    const Node* node = nodeOf(npe.get());
    return node && node->page ? nodes()[node->page] : npe;
}

Npe::Children ProfilePages::children(Whose whose, const Player& profilee) {
    Npe::Children children;
    nodes()["about"]->label = LS(whose == Whose::Crews ? "profile.path.about_crew" : "profile.path.about");
    for (const char* tab : whose == Whose::Mine ? kMine : whose == Whose::Crews ? kCrews : kAnotherPlayers) {
        if (fHasPage(tab, profilee)) children.push_back(nodes()[tab]);
    }
    return children;
}

}  // namespace zantalia
