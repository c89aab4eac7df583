/*
 * Shows a cloud with a wish beside a character's head and keeps it there. After show(), follow()
 * runs on every frame and picks the side, the height and the picture that suits them; a separate
 * timer reddens the cloud once startFading() is called. The holder in the room's list of thoughts
 * lets clouds make way for each other, and remove() undoes all of this.
 */
#include "client/roomgames/jobs/OrderBubble.h"

#include <algorithm>
#include <cmath>

#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/rooms/Room.h"
#include "client/ui/SpriteHelper.h"
#include "client/world/RoomObject.h"

namespace zantalia {

using runtime::make;
using runtime::Rect;

static constexpr double kCloudScale = 0.4;

OrderBubble::OrderBubble(JobRoom& room, int userid, const Look& look) : room_(room), userid_(userid), look_(look) {
    setName("order:" + std::to_string(userid));
    left_ = addChild(make<Sprite>());
    right_ = addChild(make<Sprite>());
    load(look.left, left_);
    load(look.right, right_);
    setMouseChildren(false);
    listen("click", this, [this] {
        // A copy, because the callback may call arm() or remove() while it runs.
        const runtime::Callback<void()> tapped = onClick_;
        if (tapped) tapped();
    });
    arm(nullptr);
    fading_ = make<runtime::Timer>(look.fadesEvery, 0, runtime::Listener(this, &OrderBubble::fade));
}

void OrderBubble::show() {
    constexpr int kOverPeople = 55;  // and below their cards
    const Position at = room_.world().getCharacterLocation(userid_).value_or(Position());
    holder_ = room_.thoughts.emplace_back(room_.put(Ref<DisplayObject>(this), at, kOverPeople));
    EnterFrameHelper::addListener({this, &OrderBubble::follow}, false);
    follow();
}

OrderBubble::~OrderBubble() = default;

void OrderBubble::remove() {
    // Keeps the cloud alive to the end of this method, as letting go of the holder and the parent
    // may drop the last other reference.
    const Ref<OrderBubble> keep(this);
    EnterFrameHelper::removeListener({this, &OrderBubble::follow}, false);
    fading_->stop();
    // While holder_ is still set, since the entry is found by it.
    std::erase(room_.thoughts, holder_);
    if (holder_) holder_->removeFromParent();
    holder_ = nullptr;
    removeFromParent();
}

void OrderBubble::load(const std::string& file, const Ref<Sprite>& side) {
    room_.loadPicture(
        file, {this, [side](const Ref<DisplayObject>& picture) { side->addChild(picture)->setScale(kCloudScale); }});
}

void OrderBubble::arm(const runtime::Callback<void()>& onClick) {
    onClick_ = onClick;
    setTouchable(bool(onClick));
    setButtonMode(bool(onClick));
}

// On that side of him where the room is wider, unless it would end there or hide what is needed.
void OrderBubble::follow() {
    if (!holder_ || !holder_->parent()) return;
    const std::optional<Position> at = room_.world().getCharacterLocation(userid_);
    const DisplayObject* space = holder_->parent();
    std::optional<Rect> head = room_.world().getCharacterBounds(userid_, space, "head");
    if (!head) head = room_.world().getCharacterBounds(userid_, space);
    const Room* room = room_.world().getRoom();
    // Out of view he has no thought, but the listener stays, so the cloud returns with him.
    holder_->setVisible(at && head);
    if (!at || !head || !room) return;
    constexpr double kWidth = 320 * kCloudScale, kHeight = 260 * kCloudScale, kTail = 8;
    // The cloud's lower edge lies a third of the way down the head.
    const double y = head->y - kHeight + head->height / 3;
    const auto boxAt = [&](bool fLeft) {
        return Rect{fLeft ? head->x - kWidth + kTail : head->right() - kTail, y, kWidth, kHeight};
    };
    const auto edge = [&](double x) { return space->globalToLocal(stage2d()->localToGlobal({x, 0})).x; };
    const Rect seen = room->getInSight();  // in the dusk beside it nothing takes taps
    const double left = edge(seen.x), right = edge(seen.right());
    const auto fits = [&](const Rect& box) { return box.x >= left && box.right() <= right; };
    // True puts the cloud on his left, which is the usual side for somebody far to the right.
    const bool fWider = at->a > 444;
    const Rect usual = boxAt(fWider);
    // The other side is taken only if the cloud fits there whole, and the usual side either cuts
    // it off or covers what people work with.
    const bool fOther = fits(boxAt(!fWider)) && (!fits(usual) || room_.isWorkedWith(usual, *space));
    const bool fLeftOfHim = fWider != fOther;
    // The pictures are named for where he is, not the cloud: left_ shows when the cloud is to the
    // right of his head.
    left_->setVisible(!fLeftOfHim);
    right_->setVisible(fLeftOfHim);
    // Whoever works sees what is wanted, also by those beyond the edge, and what he taps next.
    Rect box = boxAt(fLeftOfHim);
    if (room_.isAtWork()) box.x = std::clamp(box.x, left, right - kWidth);
    const DisplayObject* next = room_.tapsNext();
    const Rect kept = next ? next->bounds(space) : Rect();
    // Lifted until it stands on top of that thing. This comes before the stacking below, which
    // only moves it further up.
    if (!kept.intersected(box).isEmpty()) box.y = kept.y - kHeight;
    // Two at one table: the later one thinks above the other, and both can be read.
    const auto liesOn = [&](const Ref<RoomObject>& other) {
        const double x = std::abs(other->x() - box.x), y = std::abs(other->y() - box.y);
        return other->visible() && x < kWidth * 2 / 3 && y < kHeight * 2 / 3;
    };
    // Only earlier thoughts count, so two clouds never push each other up in turn. A cloud is 104
    // high and rises by 26: from the very same spot it takes three steps, as 78 is the first
    // distance beyond two thirds, about 69.
    const auto mine = std::ranges::find(room_.thoughts, holder_);
    while (std::any_of(room_.thoughts.begin(), mine, liesOn)) box.y -= kHeight / 4;
    holder_->setPosition(box.x, box.y);
}

void OrderBubble::startFading(double from) {
    // A second call changes nothing, so the waiting that has already been counted isn't lost.
    if (fading_->isRunning()) return;
    offset_ = from;
    fading_->start();
}

void OrderBubble::fade() {
    // Green and blue sink together while red stays. With fadesBy = 5 the offset goes from 0 to -5,
    // then -10.
    offset_ -= look_.fadesBy;
    for (const Ref<Sprite>& side : {left_, right_}) {
        DisplayObject* tint = SpriteHelper::getByName(side.get(), "tint");
        // A picture may still be loading. The offset counts on meanwhile, so the tint catches up
        // at the next tick.
        if (!tint) continue;
        runtime::ColorTransform color = tint->colorTransform();
        color.greenOffset = color.blueOffset = offset_;
        tint->setColorTransform(color);
    }
}

}  // namespace zantalia
