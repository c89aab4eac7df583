#include "client/ui/TileButton.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/ui/DrawUtils.h"

namespace zantalia {

using namespace runtime;

static constexpr double kTileSize = 36;

// A pointer may miss it by a little. For a finger the stage looks which key is nearest.
static double margin() { return Plat::current().fSupportsTouchInput() ? 0 : 6; }

static Ref<KbuttonTimeline> skinOf(const Ref<DisplayObject>& art) {
    auto clip = as<Clip>(art);
    return make<KbuttonTimeline>(clip ? clip : make<Clip>());
}

ShapedButton::ShapedButton(const std::string& file, const std::string& part, Btncontrol::Function onClick)
    : SpriteButton(skinOf(ArtLibrary::movie(file)->create(part)), std::move(onClick)) {
    reachOut(margin());
}

ShapedButton::ShapedButton(const std::string& art, Btncontrol::Function onClick)
    : SpriteButton(skinOf(ArtLibrary::create(art)), std::move(onClick)) {
    reachOut(margin());
}

// The art begins at (0, 0), wherever it was drawn.
void ShapedButton::reachOut(double margin) {
    DisplayObject& art = *childAt(0);
    Rect bounds = art.bounds(this);
    art.setPosition(art.x() - bounds.x, art.y() - bounds.y);
    bounds.x = bounds.y = 0;
    if (DisplayObject* before = art.hitArea()) before->removeFromParent();
    auto hit = addChild(make<Sprite>());
    DrawUtils::fillRect(hit->graphics(), bounds.x - margin, bounds.y - margin, bounds.width + 2 * margin,
                        bounds.height + 2 * margin, 0);
    hit->setVisible(false);
    hit->setMouseEnabled(false);
    art.setHitArea(hit);  // it is the art that is pressed
}

TileButton::TileButton(const Ref<DisplayObject>& icon, Btncontrol::Function onClick, double size)
    : ShapedButton("ui/button-tile.svg", "tile", std::move(onClick)), size_(size) {
    childAt(0)->setScale(size / kTileSize);
    reachOut(margin());
    setIcon(icon);
}

void TileButton::setIcon(const Ref<DisplayObject>& icon) {
    if (icon_) icon_->removeFromParent();
    icon_ = icon;
    if (!icon) return;
    icon->setTouchable(false);
    icon->setPosition(0, 0);
    addChild(icon);
    Rect bounds = icon->bounds(this);
    double room = size_ * 0.72;
    if (bounds.width > room || bounds.height > room) {
        icon->setScale(icon->scaleX() * std::min(room / bounds.width, room / bounds.height));
        bounds = icon->bounds(this);
    }
    icon->setPosition(size_ / 2 - bounds.x - bounds.width / 2, size_ / 2 - 1 - bounds.y - bounds.height / 2);
}

}  // namespace zantalia
