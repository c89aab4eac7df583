#pragma once
#include "client/core/time/Delayer.h"
#include "client/profile/SpriteProfileContent.h"
#include "client/ui/ScrollableTabPane.h"
#include "client/ui/StaysTrue.h"

namespace zantalia {

class EventReceivedGifts;
class Player;
class Profile;
class SpriteAboutPane;
class SpriteGifts;
class SpriteSlider;

// The first page of a profile: the figure at the left, and beside it what there is to know.
class SpriteAboutMe : public SpriteProfileContent {
public:
    explicit SpriteAboutMe(Profile& profile);

    void updateGifts();
    void updateCrush();  // what he is to others has changed
    void showCrew();     // its picture, and the way into it: anew when whoever looks may do more there, or less
    void visit(const Ref<Npath>& npath, const Npath* from) override;

    bool fResizeable() const override { return false; }
    bool fUsesAvatar() const override;
    AvatarStyle getAvatarStyle() override;
    std::vector<TabItem> getTabMap() override;

private:
    void buildPanes();
    void layout();
    void onGifts(EventReceivedGifts& event);
    void onSlide();
    void saveZoom();

    Profile& profile_;
    Ref<Player> profilee_;
    Ref<ScrollableTabPane> pane_;
    Ref<runtime::Sprite> crew_;
    std::vector<Ref<SpriteAboutPane>> panes_;  // from above
    Ref<SpriteAboutPane> coins_;               // beside the country
    Ref<SpriteAboutPane> country_;
    Ref<SpriteGifts> gifts_;
    bool fGiftsRequested_ = false;
    Ref<SpriteSlider> slider_;
    Ref<Cancellable> zoomSaving_;
    StaysTrue true_{*this, {this, &SpriteAboutMe::updateGifts}};
};

}  // namespace zantalia
