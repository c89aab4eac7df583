#pragma once
#include <functional>
#include <string>

#include "client/profile/SpriteProfileContent.h"

namespace zantalia {

class Player;
class Profile;

// The pages of a profile, by their names in links: "profile/about". Each is entered once, beside the page:
//
//     static const ProfilePages::Entry kBadges("badges", [](Profile& profile) { return make<SpriteBadges>(profile); });
//
// From then on it has its icon and its row in the menu. ProfilePages.cpp lists all names, with who has which page.
class ProfilePages {
public:
    using Maker = std::function<Ref<IProfileContent>(Profile& profile)>;
    struct Entry {
        Entry(const std::string& tab, Maker maker) { add(tab, std::move(maker)); }
    };
    enum class Whose { Mine, AnotherPlayers, Crews };

    static void add(const std::string& tab, Maker maker);
    static const Maker* find(const Npe* npe);  // none for a page that has not been entered
    // The node of a page in every profile's tree, or of a way into one ("friends.invite"). None for an unknown name.
    static Ref<Npe> npe(const std::string& tab);
    static std::string tabOf(const Npe* npe);  // its name; empty for one that is no page
    // The page's own node, for a way into it.
    static Ref<Npe> npeOfPage(const Ref<Npe>& npe);
    static Npe::Children children(Whose whose, const Player& profilee);
};

}  // namespace zantalia
