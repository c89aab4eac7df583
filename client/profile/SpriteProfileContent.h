#pragma once
#include "client/profile/ProfileSubnav.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

class ProfileDisplay;

// How a page shows the profile's figure.
struct AvatarStyle {
    enum Style { kFull = 1, kTorso, kShoulders, kHead, kPercent, kFullBottom };
    enum Depth { kAboveContent = 1, kBelowContent };

    Style style = kFull;
    Depth depth = kAboveContent;
    Ref<runtime::Container> background = {};  // that holds the figure
    Ref<runtime::DisplayObject> mask = {};    // without one it stays inside the page
    runtime::Point offset = {}, headOffset = {};
    double pctZoom = 0;  // of kPercent, 0 to 1
    double away = 0;     // farther from the camera
};

// Something in the strip above a page.
struct TabItem {
    Ref<runtime::DisplayObject> dobItem;
    int minWidth = 0;
};

// A page of the profile. What it doesn't say is as most pages have it. It raises EventNpathNav to lead somewhere else.
class SpriteProfileContent : public runtime::Sprite {
public:
    explicit SpriteProfileContent(std::string title = {}) : title(std::move(title)) {}

    // Called whenever the player comes here, with the way he took and the one that was shown before, or none. A page
    // with parts shows the one that the path ends with.
    virtual void visit(const Ref<Npath>& /*npath*/, const Npath* /*from*/) {}
    // What the crumbs show for that way. A page whose parts have entries of their own leaves them out.
    virtual Ref<Npath> crumbs(const Ref<Npath>& npath);
    virtual std::vector<Ref<runtime::DisplayObject>> beside() { return {}; }  // stands at the page's right
    virtual void term() {}  // the profile shows somebody else, or goes

    virtual bool fResizeable() const { return true; }
    virtual double getScaleFactor() const { return -1; }  // or it is scaled to fit
    virtual void resizeContent(int width, int height);
    virtual int getMargin() const { return 4; }
    virtual std::vector<TabItem> getTabMap() { return {}; }  // the first one at the right
    virtual bool fUsesAvatar() const { return false; }
    virtual AvatarStyle getAvatarStyle() { return {}; }
    virtual bool fUsesSubNav() const { return false; }
    virtual bool fUpperSubNav() const { return false; }
    virtual bool fAutoSubNav() const { return false; }  // the entries are the nodes below the shown path
    virtual ProfileSubnav::Items getSubNavMap() { return {}; }
    virtual void handleSubNavClick(EventSubnavClick&) {}
    virtual Ref<runtime::DisplayObject> getTitle() { return buildTitleText(title); }
    virtual void postSync() { fContentSynced = true; }

    static Ref<runtime::DisplayObject> buildTitleText(const std::string& key);
    // Of a page with nothing to show yet: a drawing above a sentence, both centred in that width.
    static Ref<runtime::Sprite> buildEmpty(const char* art, const FString& words, double width,
                                           std::uint32_t color = Colors::Cream);
    static ProfileDisplay* getDisplay();

    std::string title;  // key of a text
    bool fContentSynced = false;
};
using IProfileContent = SpriteProfileContent;

}  // namespace zantalia
