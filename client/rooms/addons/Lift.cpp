#include "client/rooms/addons/Lift.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/EnterFrameHelper.h"

namespace zantalia {

using runtime::Rect;

static constexpr double kBottom = 154, kTop = -336;
static constexpr double kGearBelow = 5, kAboveFeet = 24;
static constexpr Rect kShaft{0, kTop, 300, 536};

Lift::Lift(Ref<WorldClientInterface> world) : world_(std::move(world)) {
    setTouchable(false);
    gears_ = addChild(runtime::make<Sprite>());
    gears_->setClipRect(kShaft);
    mine_ = make(world_->getMyUserID());
    rest(false);
}

Lift::Rider Lift::make(int userid) {
    Rider rider{userid, ArtLibrary::create("Lift_Platform"), ArtLibrary::create("Lift_Gear")};
    addChild(rider.platform);
    gears_->addChild(rider.gear);
    return rider;
}

void Lift::place(const Rider& rider, double y) {
    rider.platform->setPosition(0, y);
    rider.gear->setPosition(0, y + kGearBelow);
}

void Lift::rest(bool fUp) { place(mine_, fUp ? kTop : kBottom); }

bool Lift::isRiding(int userid) const { return std::ranges::find(riders_, userid, &Rider::userid) != riders_.end(); }

void Lift::start(int userid, bool fUp) {
    stop(userid);
    riders_.push_back(userid == mine_.userid ? mine_ : make(userid));
    place(riders_.back(), fUp ? kBottom : kTop);
    EnterFrameHelper::addListener({this, &Lift::follow}, false);
    follow();
}

void Lift::stop(int userid) {
    const auto found = std::ranges::find(riders_, userid, &Rider::userid);
    if (found == riders_.end()) return;
    if (userid != mine_.userid) {
        found->platform->removeFromParent();
        found->gear->removeFromParent();
    }
    riders_.erase(found);
}

void Lift::end() { EnterFrameHelper::removeListener({this, &Lift::follow}, false); }

void Lift::follow() {
    for (const Rider& rider : riders_) {
        const std::optional<runtime::Point> feet = world_->getCharacterStageLocation(rider.userid);
        if (feet) place(rider, std::clamp(SpriteStage2d::mapCoordToLocal(this, *feet).y - kAboveFeet, kTop, kBottom));
    }
    if (riders_.empty()) end();
}

}  // namespace zantalia
