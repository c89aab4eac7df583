#include "client/ui/RoundHead.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"

namespace zantalia {

using namespace runtime;

static constexpr std::uint32_t kOnline = Colors::Leaf, kOffline = Colors::FadedDark, kBar = Colors::PlumDeep;

RoundHead::RoundHead(double radius)
    : radius_(radius), inside_(addChild(make<Sprite>())), dot_(addChild(make<Sprite>())) {
    setMouseChildren(false);
    setRing(Colors::VioletLight);
    auto hole = make<Sprite>();
    DrawUtils::fillCircle(hole->graphics(), 0, 0, radius, 0);
    addChild(hole);
    inside_->setMask(hole);
    show(ArtLibrary::create("kFriendImage"));
}

void RoundHead::show(const Ref<DisplayObject>& picture) {
    inside_->removeChildren();
    inside_->addChild(picture);
    place(*picture);
}

void RoundHead::setRing(std::uint32_t color) {
    graphics().clear();
    DrawUtils::fillCircle(graphics(), 0, 0, radius_ + 2, color);
    DrawUtils::fillCircle(graphics(), 0, 0, radius_, 0x6FB7B0);
}

// Fills the ring across; what is too high is cut off below.
void RoundHead::place(DisplayObject& picture) {
    Rect bounds = picture.bounds(&picture);
    if (bounds.isEmpty()) return;
    double scale = 2 * radius_ / std::min(bounds.width, bounds.height);
    picture.setScale(scale);
    picture.setPosition(-(bounds.x + bounds.width / 2) * scale, -radius_ - bounds.y * scale);
}

void RoundHead::show(const std::string& url, const Ref<Player>& player) {
    if (url.empty() || url == url_) return;
    url_ = url;
    headshot_ = make<SpriteHeadshot>(url);
    if (player) headshot_->registerForUpdates(*player);
    headshot_->load({this, [this](SpriteHeadshot& head, bool fLoaded) {
                         if (fLoaded) show(Ref<DisplayObject>(&head));
                     }});
}

void RoundHead::setOnline(std::optional<bool> fOnline) {
    dot_->graphics().clear();
    if (!fOnline) return;
    const double size = std::max(3.5, radius_ * 0.28), at = radius_ * 0.76;
    DrawUtils::fillCircle(dot_->graphics(), at, at, size + 1.8, kBar);
    DrawUtils::fillCircle(dot_->graphics(), at, at, size, *fOnline ? kOnline : kOffline);
}

}  // namespace zantalia
