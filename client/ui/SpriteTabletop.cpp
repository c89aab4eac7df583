#include "client/ui/SpriteTabletop.h"

#include <numbers>

#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/ui/Drag.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/SpriteHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kScaleStep = 0.05, kLeastScale = 0.2, kMostScale = 1.5, kTurn = 5;
static constexpr int kBeforeTheWorld = 100;  // where the same keys turn the player

SpriteTabletop::SpriteTabletop(int width, int height, std::uint32_t colorBackground, double alphaBackground)
    : width_(width), height_(height), items_(addChild(make<Sprite>())), tooltip_(make<ToolTip>(stage2d(), 400)) {
    DrawUtils::fillRect(graphics(), 0, 0, width, height, colorBackground, alphaBackground);
    makeHandle();
    listen("addedToStage", this, [this] { onStage(true); });
    listen("removedFromStage", this, [this] { onStage(false); });
}

// A press anywhere lets go of what is selected. One on an object takes that up again.
void SpriteTabletop::onStage(bool fHere) {
    const Listener press(this, &SpriteTabletop::onPress), key(this, &SpriteTabletop::onKey);
    if (fHere) {
        stage2d()->addEventListener("mouseDown", press, true);
        stage2d()->addEventListener("keyDown", key, false, kBeforeTheWorld);
    } else {
        select(nullptr);
        stage2d()->removeEventListener("mouseDown", press, true);
        stage2d()->removeEventListener("keyDown", key);
    }
}

void SpriteTabletop::onPress(MouseEvent& event) {
    if (event.target() != handle_.get()) select(nullptr);
}

void SpriteTabletop::addSprite(const Ref<DisplayObject>& sprite, const FString& tooltipText) {
    items_->addChild(sprite);
    sprite->listen("mouseDown", this, [this, one = sprite.get()] { select(Ref(one)); });
    sprite->listen("rollOver", this, [this, one = sprite.get(), tooltipText] { showTooltip(*one, tooltipText); });
    if (!fSelectionEnabled_) return;
    if (auto* hand = dynamic_cast<Container*>(sprite.get())) hand->setButtonMode(true);
    addDragger(*sprite);
    if (!Plat::current().fSupportsTouchInput()) return;
    // A finger takes the tip along with what it chooses: it comes again, and stays.
    sprite->listen("click", this, [this, one = sprite.get(), tooltipText] { showTooltip(*one, tooltipText); });
}

void SpriteTabletop::addDragger(DisplayObject& sprite) {
    const Rect inside = edges();
    draggers_.push_back(make<Dragger>(sprite, int(inside.x), int(inside.y), int(inside.right()), int(inside.bottom())));
    draggers_.back()->listen(EventDrag::DRAG, this, &SpriteTabletop::onDrag);
}

Rect SpriteTabletop::edges() const {
    const Point corner = SpriteStage2d::mapCoordToGlobal(this, {0, 0});
    const Point end = SpriteStage2d::mapCoordToGlobal(this, {double(width_), double(height_)});
    return Rect::fromEdges(corner.x, corner.y, end.x, end.y);
}

std::vector<Ref<DisplayObject>> SpriteTabletop::getSprites() const {
    std::vector<Ref<DisplayObject>> sprites;
    for (int i = 0; i < items_->numChildren(); ++i) sprites.emplace_back(items_->childAt(i));
    return sprites;
}

// --- choosing ---

void SpriteTabletop::enableSelection(bool fEnable) {
    select(nullptr);
    fSelectionEnabled_ = fEnable;
}

void SpriteTabletop::select(const Ref<DisplayObject>& sprite) {
    if (!fSelectionEnabled_) return;
    tooltip_->hide();
    if (selected_) FilterHelper::setFiltersFor(selected_, {});
    selected_ = sprite;
    handle_->setVisible(bool(sprite));
    if (!sprite) return;
    FilterHelper::setFiltersFor(sprite, {Filter::glow(Colors::Cyan, 0.6, 20, 20)});
    SpriteHelper::bringToTop(*sprite);
    placeHandle();
    raise(sprite, {.fBringToTop = true});
}

void SpriteTabletop::raise(const Ref<DisplayObject>& sprite, const Change& change) {
    dispatchEvent(EventTableItemChange(sprite, change));
}

void SpriteTabletop::showTooltip(DisplayObject& sprite, const FString& text) {
    if (text.toString().empty()) return;
    const Point at = SpriteStage2d::mapCoordToGlobal(&sprite, {0, 0});
    tooltip_->show(&sprite, at.x, at.y, text, ToolTip::kAlignBotCenter);
}

// --- changing ---

void SpriteTabletop::onDrag(EventDrag& event) {
    tooltip_->hide();
    event.sprite->setPosition(event.xStart + event.dx, event.yStart + event.dy);
    placeHandle();
    raise(event.sprite, {.fPosition = true});
}

void SpriteTabletop::onKey(KeyboardEvent& event) {
    if (!selected_) return;
    tooltip_->hide();
    Change change;
    switch (event.keyCode()) {
        case key::Up:
        case key::Down: {
            const double step = event.keyCode() == key::Up ? kScaleStep : -kScaleStep;
            selected_->setScale(std::clamp(selected_->scaleX() + step, kLeastScale, kMostScale));
            change.fScale = true;
            break;
        }
        case key::Left:
        case key::Right:
            selected_->setRotation(selected_->rotation() + (event.keyCode() == key::Right ? kTurn : -kTurn));
            change.fRotation = true;
            break;
        default:
            return;
    }
    event.stopImmediatePropagation();
    this->change(change);
    placeHandle();
}

void SpriteTabletop::change(Change change) {
    const Rect inside = edges();
    change.fPosition = SpriteHelper::restrictPosition(
        *selected_, int(inside.x), int(inside.y), int(inside.right()), int(inside.bottom()));
    raise(selected_, change);
}

// --- the handle ---

static constexpr double kDot = 20;

void SpriteTabletop::makeHandle() {
    handle_ = addChild(make<Sprite>());
    handle_->setName("handle");
    DrawUtils::fillRoundRect(handle_->graphics(), -kDot / 2, -kDot / 2, kDot, kDot, Colors::Gold, kDot);
    DrawUtils::drawRoundRect(handle_->graphics(), -kDot / 2, -kDot / 2, kDot, kDot, Colors::Ink, kDot, 1, 2);
    handle_->setButtonMode(true);
    handle_->setVisible(false);
    Drag::follow(
        *handle_,
        {.begin = {this,
                   [this] {
                       grabbed_ = handleFromMiddle();
                       grabbedScale_ = selected_->scaleX();
                       grabbedRotation_ = selected_->rotation();
                   }},
         .move = {this, &SpriteTabletop::onHandle},
         .end = {this, &SpriteTabletop::placeHandle}});
}

Point SpriteTabletop::handleFromMiddle() const { return Point(mouseX(), mouseY()) - selected_->position(); }

// At the lower right corner, where it covers nothing of the thing.
void SpriteTabletop::placeHandle() {
    if (!selected_) return;
    const Rect box = selected_->bounds(this);
    handle_->setPosition(
        std::min<double>(box.right() + kDot / 2, width_), std::min<double>(box.bottom() + kDot / 2, height_));
}

void SpriteTabletop::onHandle() {
    if (!selected_) return;
    const Point to = handleFromMiddle();
    if (to.length() < 1 || grabbed_.length() < 1) return;
    const double turned = std::atan2(to.y, to.x) - std::atan2(grabbed_.y, grabbed_.x);
    selected_->setScale(std::clamp(grabbedScale_ * to.length() / grabbed_.length(), kLeastScale, kMostScale));
    selected_->setRotation(grabbedRotation_ + turned * 180 / std::numbers::pi);
    handle_->setPosition(mouseX(), mouseY());
    change({.fScale = true, .fRotation = true});
}

}  // namespace zantalia
