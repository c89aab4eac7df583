#pragma once
#include <vector>

#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;
using runtime::Weak;

class BarGround;
class IncentiveStand;

// The bar at the bottom of the screen. What it holds stands in groups from the left; who is online comes last.
class SpriteBottomBar : public runtime::Sprite {
public:
    using Group = std::vector<Ref<DisplayObject>>;  // none takes no room, neither does what is hidden
    static constexpr double kHeight = 46, kGap = 4;

    SpriteBottomBar();
    ~SpriteBottomBar() override;

    // With the letters that the window of now needs. The friends have to be counted anew.
    void fitLetters();
    void layout(const Group& first, const Group& second, const Ref<DisplayObject>& friends, double left);
    // How many friends are in the room, and how many anywhere.
    void setFriendCounts(int here, int online);
    // What stands at the right edge, the chat window, keeps this much.
    void setRoomAtRight(double width);
    // The words before the friends give way when their heads need the room.
    void setFriendsWidth(double wanted);
    void enable(bool fOn) { setMouseChildren(fOn); }

    double width() const override { return width_ * scaleX(); }
    double height() const override { return kHeight * scaleY(); }
    // On phones, where the room leaves space for it. What stands beside it must be placed anew.
    void setLarge(bool fLarge);
    double room() const { return width_; }  // for what stands on it
    void setWidth(double width) override;

    const Ref<runtime::Sprite> mcBackground;  // holds the chat window, too
    const Ref<IncentiveStand> incentives;

private:
    double titleWidth() const;
    void placeFriends();

    double width_ = 990, friendsLeft_ = 0, friendsWanted_ = 0, roomAtRight_ = 0;
    bool fLarge_ = true;
    Weak<DisplayObject> friends_;
    Ref<BarGround> ground_;
    Ref<DisplayObject> divider_;
    Ref<runtime::Sprite> friendsTitle_;
    Ref<LocaleTextField> friendsCount_;
};

}  // namespace zantalia
