#pragma once
#include <array>
#include <map>

#include "client/profile/ProfileLayoutSimple.h"
#include "client/profile/SpriteProfileContent.h"
#include "client/ui/Colors.h"

namespace zantalia {

class Person;
class Player;
class SpriteAvatar;
class SpriteNav;

// The profile's frame: named places for the page, its title, tabs and parts, the player's figure, and what the module
// puts around them. A new one is made for each profile.
class ProfileDisplay : public runtime::Sprite {
public:
    static constexpr std::string_view MODAL_SLOT = "modal_slot", NAV_SLOT = "nav_slot",
                                      CONTENT_TITLE_SLOT = "content_title_slot", TAB_SLOT = "tab_slot",
                                      FEATURES_SLOT = "features_slot", X_SLOT = "x_slot", TITLE_SLOT = "title_slot",
                                      UPPER_AVATAR_SLOT = "upper_avatar_slot", CONTENT_SLOT = "content_slot",
                                      BUTTONS_SLOT = "buttons_slot", LOWER_AVATAR_SLOT = "lower_avatar_slot";
    using Things = std::vector<Ref<runtime::DisplayObject>>;

    ProfileDisplay(Player& profilee, const Ref<SpriteNav>& nav);

    void setAvatarHolder(const Ref<runtime::Sprite>& holder) { avatarHolder_ = holder; }
    Person* spritePerson() const;
    void fitTitle();                                               // left of the place buttons
    void addFeaturesToSlot(std::string_view slot, Things things);  // in place of what it shows

    void syncDisplayWithContent(const Ref<IProfileContent>& content, const Npe* subNavNode = nullptr);
    bool fPressed() const { return fPressed_; }
    void syncDisplay();  // the page has something else to show
    void setAvatarStyle();
    void selectSubNavItemById(int id, bool fRaise = true) { select(id, fRaise); }
    void selectSubNavItemByNpe(const Npe* npe, bool fRaise = true) { select(npe, fRaise); }
    void updateBackgroundColor(int color = -1);  // the profile's own
    static int usualColor();                     // while nobody has chosen another one

    static std::uint32_t getTextColor() { return Colors::White; }
    static double getTextOpacity() { return 0.8; }
    static runtime::TextFormat SubnavTextFormat();
    // Of every text in it, but those called "block".
    static void setChildTextColor(std::uint32_t color, runtime::DisplayObject* object);

    const Ref<Player> profilee_;

private:
    void showParts();
    void select(const std::variant<int, const Npe*>& identifier, bool fRaise);
    void clear();
    void addSubNav();
    void onSubNav(EventSubnavClick& event);
    Things tabThings() const;
    void placeAvatar(const AvatarStyle& style);
    SpriteAvatar* avatar() const;

    Ref<runtime::DisplayObject> background_;
    std::array<Ref<runtime::Sprite>, ProfileLayoutSimple::numSlots> layers_;
    std::map<std::string_view, Things> slots_;
    Ref<IProfileContent> content_;
    Ref<SpriteNav> nav_;
    Ref<ProfileSubnav> subNav_;
    Ref<runtime::Sprite> avatarHolder_;
    Ref<runtime::DisplayObject> avatarMask_;
    bool fPressed_ = false;  // what is made anew meanwhile would lose its click
};

}  // namespace zantalia
