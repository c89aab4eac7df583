#include "client/shellui/SpriteBottomBar.h"

#include "client/assets/ArtLibrary.h"
#include "client/shellui/IncentiveStand.h"
#include "client/ui/BarGround.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kOnPhones = 60, kOfferText = 11;

double SpriteBottomBar::titleWidth() const {
    constexpr double kLeast = 96, kText = 12, kBeside = 12;
    return std::max(kLeast * TextHelper::legible(kText) / kText, friendsTitle_->width() + kBeside);
}

SpriteBottomBar::SpriteBottomBar()
    : mcBackground(addChild(make<Sprite>())),
      incentives(addChild(make<IncentiveStand>())),
      ground_(mcBackground->addChild(make<BarGround>("BottomBar_Background", BarGround::At::Bottom, kHeight))),
      divider_(addChild(ArtLibrary::create("MC_divider_vert"))),
      friendsTitle_(addChild(make<Sprite>())) {
    setName("bottomBar");
    divider_->setTouchable(false);
    friendsTitle_->setTouchable(false);
    fitLetters();
}

SpriteBottomBar::~SpriteBottomBar() = default;

void SpriteBottomBar::fitLetters() {
    friendsTitle_->removeChildren();
    friendsCount_ = friendsTitle_->addChild(
        TextHelper::buildDialogText({}, TextHelper::setFormat(11, Klocalefont::BOLD, Colors::Lilac)));
    if (TextHelper::isOnPhone()) {  // there is room for one line only
        friendsCount_->setYCenter(kHeight / 2);
    } else {
        auto title = TextHelper::buildDialogText(
            LS("shell.friends.title"), TextHelper::setFormat(12, Klocalefont::BLACK, Colors::Cream));
        title->setPosition(0, kHeight / 2 - 16);
        friendsTitle_->addChild(title);
        friendsCount_->setPosition(0, kHeight / 2 - 1);
    }
    setFriendCounts(0, 0);
    setLarge(fLarge_);
}

void SpriteBottomBar::setFriendCounts(int here, int online) {
    // Without the title above it, it has to say whom it counts.
    friendsCount_->setText(
        LS(TextHelper::isOnPhone() ? "shell.friends.here.phone" : "shell.friends.here", here, online));
    placeFriends();
}

void SpriteBottomBar::setLarge(bool fLarge) {
    fLarge_ = fLarge;
    setScale(fLarge && TextHelper::isOnPhone() ? kOnPhones / kHeight : 1);
    ground_->setBarScale(scaleX());
}

void SpriteBottomBar::setWidth(double width) {
    width_ = width / scaleX();
    const double offer = TextHelper::legible(kOfferText) / kOfferText / scaleX();
    incentives->setScale(std::max(1.0, offer));
    incentives->setPosition(
        width_ - IncentiveStand::kFromRight * incentives->scaleX(), -IncentiveStand::kAboveBar * incentives->scaleX());
}

void SpriteBottomBar::layout(const Group& first, const Group& second, const Ref<DisplayObject>& friends, double left) {
    // What is no longer there leaves; what stays keeps its place among the others.
    for (int i = numChildren(); i-- > 0;) {
        DisplayObject* child = childAt(i);
        auto holds = [child](const Group& group) {
            return std::ranges::find(group, child, &Ref<DisplayObject>::get) != group.end();
        };
        if (child != mcBackground && child != incentives && child != divider_ && child != friendsTitle_ &&
            child != friends && !holds(first) && !holds(second)) {
            removeChild(child);
        }
    }
    double x = left;
    for (const Group* group : {&first, &second}) {
        for (const Ref<DisplayObject>& member : *group) {
            if (!member) continue;
            addChild(member);
            if (!member->visible()) continue;
            member->setX(x);
            // The chat bar brings room of its own.
            x += member->width() + kGap;
        }
    }
    divider_->setPosition(x, (kHeight - divider_->height()) / 2 + 1);
    friendsTitle_->setPosition(x + 6, 0);
    friendsLeft_ = x;
    friends_ = Weak<DisplayObject>(friends);
    if (!friends) return;
    addChild(friends);
    placeFriends();
}

void SpriteBottomBar::setFriendsWidth(double wanted) {
    if (std::exchange(friendsWanted_, wanted) != wanted) placeFriends();
}

void SpriteBottomBar::setRoomAtRight(double width) {
    if (std::exchange(roomAtRight_, width) != width) placeFriends();
}

void SpriteBottomBar::placeFriends() {
    if (!friends_) return;
    const double room = width_ - roomAtRight_ - friendsLeft_;
    const bool fTitle = friendsWanted_ <= room - titleWidth();
    friendsTitle_->setVisible(fTitle);
    friends_->setX(friendsLeft_ + (fTitle ? titleWidth() : kGap));
    friends_->setWidth(width_ - roomAtRight_ - friends_->x());
}

}  // namespace zantalia
