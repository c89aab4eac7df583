#include "client/roomgames/races/IceCube.h"

#include "client/assets/SADLoader.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/model/Item.h"
#include "client/roomgames/races/FamiliarRace.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using runtime::make;
using runtime::MouseEvent;
using runtime::Point;
using runtime::Sprite;

static constexpr double kHiddenX = -535, kShownX = -495, kY = 420;
static constexpr double kForFingers = 1.6, kHigher = 90;  // on phones

static Ref<Sprite> makeIcePicture() {
    constexpr double kSize = 30;
    auto picture = make<SADLoader>();
    picture->setTouchable(false);
    picture->listen("complete", picture.get(), [picture = picture.get()] {
        runtime::DisplayObject* ice = picture->content();
        ice->setScale(kSize / ice->width());
        const runtime::Rect box = ice->bounds(picture);
        ice->setPosition(ice->x() - box.x - box.width / 2, ice->y() - box.y - box.height / 2);
    });
    picture->load(Item::s_getInventoryImageURL(Interface::imagePathOffset() + RaceMessages::kIceItem));
    return picture;
}

IceCube::IceCube(FamiliarRace& app) : app_(app) {
    constexpr double kWide = 1.1, kHigh = 1.3;
    setPosition(kHiddenX, kY);
    if (TextHelper::isOnPhone()) {
        setY(kY - kHigher);
        setScale(kForFingers);
    }
    setVisible(false);
    button_ = make<SpriteButton>(make<Kbutton>("actionTab_default", "actionTab_mouseover", "actionTab_mousePress"),
                                 Btncontrol::Function(this, &IceCube::take));
    button_->setName("throwIce");
    button_->setScale(-kWide, kHigh);
    const double width = button_->width(), height = button_->height();
    button_->setX(width);
    addChild(button_);
    const auto label = addChild(TextHelper::buildCenteredLabel(
        {.font = Klocalefont::NORMAL, .size = 11, .color = Colors::White}, LS("races.throw"), width));
    label->setY(4);
    label->setTouchable(false);
    addChild(makeIcePicture())->setPosition(width / 2, height / 2 + 8);
    button_->listen("rollOver", this, &IceCube::showToolTip);
    setEnabled(false);
}

// Beside the stage a wide window would show the cube.
void IceCube::slideTo(double x) {
    constexpr double kSliding = 300;
    setVisible(true);
    make<TweenHelper>(Ref<DisplayObject>(this), "x", this->x(), x, kSliding)
        ->start(0, false, {this, [this] { setVisible(this->x() > kHiddenX); }});
}

void IceCube::show() { slideTo(kShownX); }
void IceCube::hide() { slideTo(kHiddenX); }

void IceCube::setEnabled(bool fEnabled) {
    button_->setTouchable(fEnabled);
    button_->setAlpha(fEnabled ? 1 : 0.7);
    if (!fEnabled) drop();
}

void IceCube::showToolTip() {
    constexpr double kBeside = 45, kBelow = 30;
    if (held_) return;
    if (!tooltip_) tooltip_ = make<ToolTip>(stage2d());
    const Point at = SpriteStage2d::mapCoordToGlobal(this, {kBeside, kBelow});
    tooltip_->show(button_.get(), at.x, at.y, LS("races.ice.help"), ToolTip::kAlignRight);
}

// --- a throw ---

void IceCube::take(MouseEvent& event) {
    constexpr double kBesidePointer = 100;
    event.stopPropagation();
    if (tooltip_) tooltip_->hide();
    if (held_) return;
    held_ = makeIcePicture();
    held_->listen("escape", this, &IceCube::drop);
    const Point at = globalToLocal(event.stagePosition());
    held_->setPosition(at.x + kBesidePointer, at.y);
    addChild(held_);
    ground_ = make<Sprite>();
    ground_->setName("ground");
    ground_->graphics().beginFill(0, 0);
    ground_->graphics().drawRect(
        -SpriteStage2d::designWidth / 2, 0, SpriteStage2d::designWidth, SpriteStage2d::designHeight);
    ground_->graphics().endFill();
    app_.addChildAt(ground_, 0);
    stage2d()->listen("mouseMove", this, &IceCube::follow);
    app_.listen("click", this, &IceCube::throwIt);
}

void IceCube::drop() {
    if (!held_) return;
    std::exchange(held_, nullptr)->removeFromParent();
    std::exchange(ground_, nullptr)->removeFromParent();
    if (stage2d()) stage2d()->removeEventListener("mouseMove", {this, &IceCube::follow});
    app_.removeEventListener("click", {this, &IceCube::throwIt});
}

void IceCube::follow(MouseEvent& event) {
    const Point at = globalToLocal(event.stagePosition());
    held_->setPosition(at.x, at.y);
}

// A tap on the tab itself leaves the cube where it is: in the hand.
void IceCube::throwIt(MouseEvent& event) {
    if (contains(dynamic_cast<DisplayObject*>(event.target()))) return;
    dest_ = SpriteStage2d::mapCoordToGlobal(&app_, app_.globalToLocal(event.stagePosition()));
    setEnabled(false);
    app_.throwIceCube(dest_);
}

void IceCube::showError(const FString& text) {
    constexpr double kFading = 4000, kAbove = 30;
    const auto label = TextHelper::buildDialogText(
        text, runtime::TextFormat{.font = Klocalefont::BOLD, .size = 24, .color = Colors::White});
    FilterHelper::setFiltersFor(label, {runtime::Filter::glow(0x336699, 1, 4, 4)});
    const Point at = SpriteStage2d::mapCoordToLocal(this, dest_);
    label->setPosition(at.x - kAbove - label->width() / 2, at.y - kAbove);
    label->setTouchable(false);
    addChild(label);
    make<TweenHelper>(label, "alpha", 1, 0, kFading)->start(0, true);
}

}  // namespace zantalia
