#include "client/avatar/DigPrize.h"

#include "client/assets/ArtFile.h"
#include "client/avatar/WorldPerson.h"
#include "client/boot/Interface.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/model/Item.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

DigPrize::DigPrize() : timer_(make<Timer>(100, 0, Listener(this, &DigPrize::onTimer))) {}
DigPrize::~DigPrize() = default;

void DigPrize::startDigAnimation(WorldPerson& person, const std::string& animation) {
    person_ = &person;
    start_ = Clock::now();
    person.startAnimation(animation, false, 0.6108652381980153, true);
    hole_ = make<Sprite>();
    hole_->graphics().beginFill(0x5A3626);
    hole_->graphics().drawEllipse(-22, -6, 44, 12);
    hole_->graphics().beginFill(0x2E1A16);
    hole_->graphics().drawEllipse(-17, -4, 34, 8);
    hole_->setPosition(44, 6);
    person.attachObject(hole_);
    timer_->start();
}

void DigPrize::showPrize() {
    shown_ = Clock::now();
    if (prize_.url.empty() || !hole_) return;
    auto file = ArtFile::get(Item::s_getInventoryImageURL(Interface::imagePathOffset() + prize_.url));
    file_ = file;
    const auto show = [this] {
        const Ref<DisplayObject> picture = hole_ ? as<ArtFile>(file_)->create() : nullptr;
        if (!picture || picture->width() <= 0) return;
        picture->setScale(44 / std::max(picture->width(), picture->height()));
        auto prize = hole_->addChild(make<Sprite>());
        prize->addChild(picture);
        const Rect bounds = picture->bounds(prize.get());
        picture->setPosition(picture->x() - bounds.center().x, picture->y() - bounds.bottom());
        make<TweenHelper>(prize, "y", 0, -70, 600)->start();
    };
    if (file->isReady()) return show();
    file->listen("complete", this, show);
}

void DigPrize::onTimer() {
    const double now = Clock::now();
    const bool fKnown = prize_.itemid != 0 || now - start_ > kLongest;
    if (shown_ == 0 && now - start_ >= kDigTime && fKnown) showPrize();
    if (shown_ == 0 || now - shown_ < kShowTime) return;
    const Ref<DigPrize> keep(this);
    cleanup();
    dispatchEvent(Event("complete"));
}

void DigPrize::cleanup() {
    timer_->stop();
    if (hole_) hole_->removeFromParent();
    hole_ = nullptr;
    person_ = nullptr;
}

}  // namespace zantalia
