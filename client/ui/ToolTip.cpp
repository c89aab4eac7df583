#include "client/ui/ToolTip.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/SpriteModal.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TipGround.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

constexpr double kPointerInset = 25;  // of the pointer from the corner
constexpr double kPointer = 6;        // its length, and half of its base
constexpr double kFrame = 16;         // around the content
constexpr double kSize = 12, kSizeForFingers = 15;
constexpr double kFarthest = 90, kAwayStep = 10;  // from the target

ToolTip::ToolTip(Container* toolTipParent, int maxWidth, double delay, bool fPermanent)
    : parent_(toolTipParent), maxWidth_(maxWidth), delay_(delay), fPermanent_(fPermanent) {
    setMouseEnabled(false);
    setMouseChildren(false);
    if (fPermanent) listen("addedToStage", this, &ToolTip::place);
}

static Point pointerOnStage2d() { return stage2d()->globalToLocal(stageGlobal()->pointer()); }

Ref<ToolTip> ToolTip::addTooltipToObject(DisplayObject* object, const FString& text, Align align,
                                         Container* toolTipParent, double delay) {
    auto toolTip = make<ToolTip>(toolTipParent ? toolTipParent : stage2d(), 160, delay);
    object->listen("rollOver", object, [object, toolTip, text, align](MouseEvent& event) {
        if (event.buttonDown() && Plat::current().fSupportsTouchInput()) return;  // a finger that scrolls
        Point at = pointerOnStage2d();
        toolTip->show(object, at.x, at.y, text, align);
    });
    return toolTip;
}

// --- coming and going ---

void ToolTip::show(DisplayObject* target, double x, double y, Content content, Align align, bool fHtml, Style style,
                   bool fKeepWithinStage) {
    anchor_ = {x, y};
    content_ = std::move(content);
    align_ = align;
    fHtml_ = fHtml;
    style_ = style;
    fKeepWithinStage_ = fKeepWithinStage;
    fKeepsSide_ = false;
    if (fPermanent_) return layout();
    leave();
    if (target) watch(target);
    timer_ = Delayer::call(std::max(delay_, 2.0), {this, &ToolTip::appear});
}

void ToolTip::appear() {
    timer_ = nullptr;
    if (!parent_ || !parent_->stage()) return;
    parent_->addChild(this);
    layout();
}

void ToolTip::watch(DisplayObject* target) {
    target_ = Weak<DisplayObject>(target);
    fTapActs_ = false;
    target->listen("rollOut", this, &ToolTip::onPointerGone);
    target->listen("mouseDown", this, &ToolTip::onPressed);
    target->listen("removedFromStage", this, &ToolTip::leave);
}

// Whether a tap there does more than ask for the tip.
static bool doesSomething(const DisplayObject* target) {
    bool fInside = true;
    const auto* field = dynamic_cast<const TextField*>(stageGlobal()->pointerTarget());
    if (field && field->isEditable()) return true;
    for (const DisplayObject* o = stageGlobal()->pointerTarget(); o; o = o->parent()) {
        if (o->buttonMode() || (fInside && o->hasEventListener("click"))) return true;
        if (o == target) fInside = false;
    }
    return false;
}

void ToolTip::onPressed() {
    if (!Plat::current().fSupportsTouchInput()) return leave();
    fTapActs_ = doesSomething(target_.get());
}

void ToolTip::onPointerGone() {
    if (!Plat::current().fSupportsTouchInput() || fTapActs_) return leave();
    if (timer_) {
        timer_->cancel();
        appear();
    }
    leaveWithNextPress();
}

void ToolTip::leaveWithNextPress() {
    stage2d()->addEventListener("mouseDown", {this, &ToolTip::leave}, true);
    stage2d()->addEventListener("added", {this, &ToolTip::onAdded}, true);
}

// The tip would lie on a window that opens now.
void ToolTip::onAdded(Event& event) {
    if (event.targetAs<SpriteModal>() || event.targetAs<DisplayObject>()->hasEventListener("escape")) leave();
}

void ToolTip::leave() {
    hide();
    if (stage2d()) {
        stage2d()->removeEventListener("mouseDown", {this, &ToolTip::leave}, true);
        stage2d()->removeEventListener("added", {this, &ToolTip::onAdded}, true);
    }
    if (!target_) return;
    target_->removeEventListener("rollOut", {this, &ToolTip::onPointerGone});
    target_->removeEventListener("mouseDown", {this, &ToolTip::onPressed});
    target_->removeEventListener("removedFromStage", {this, &ToolTip::leave});
    target_ = nullptr;
}

void ToolTip::hide() {
    if (timer_) timer_->cancel();
    timer_ = nullptr;
    removeFromParent();
}

void ToolTip::setContent(Content content) {
    content_ = std::move(content);
    if (fPermanent_ || parent()) layout();
}

void ToolTip::setTextFormat(const TextFormat& format) {
    if (field_) field_->setDefaultTextFormat(format);
}

// --- look ---

// As narrow as so many lines allow: no last word stands alone.
static void balanceLines(TextField& field) {
    constexpr double kStep = 4;
    const int lines = field.numLines();
    while (lines > 1 && field.numLines() == lines) field.setWidth(field.width() - kStep);
    if (lines > 1) field.setWidth(field.width() + kStep);
}

Ref<DisplayObject> ToolTip::textContent() {
    const double size = TextHelper::legible(Plat::current().fSupportsTouchInput() ? kSizeForFingers : kSize);
    const double width = maxWidth_ * size / kSize;
    if (!field_) {
        field_ = make<LocaleTextField>();
        field_->setMultiline(true);
        field_->setWordWrap(true);
        field_->setAutoSize(TextField::AutoSize::Left);
        field_->setMouseEnabled(false);
    }
    TextFormat format = TextHelper::setFormat(size, Klocalefont::NORMAL, 0);
    format.bold = format.italic = format.underline = false;
    format.align = style_ == kStyleDefault ? TextAlign::Center : TextAlign::Left;
    field_->setDefaultTextFormat(format);
    field_->setWidth(width);
    const FString& text = std::get<FString>(content_);
    fHtml_ ? field_->setLocaleHtmlText(text) : field_->setLocaleText(text);
    balanceLines(*field_);
    field_->setWidth(field_->textWidth() + (style_ == kStyleDefault ? 10 : 5));
    return field_;
}

void ToolTip::layout() {
    removeChildren();
    graphics().clear();
    auto* object = std::get_if<Ref<DisplayObject>>(&content_);
    Ref<DisplayObject> content = object ? *object : textContent();
    if (!content) return;
    double width = content->width(), height = content->height();
    chooseSide({width + kFrame, height + kFrame});
    if (style_ == kStyleDefault) {
        drawFrame(width + kFrame, height + kFrame);
        content->setPosition(kFrame / 2, kFrame / 2);
    } else if (style_ == kStyleBubble) {
        drawBubble(width + 12, height + 12);
        content->setPosition(6, 6);
    } else {
        graphics().lineStyle(1, kBorderColor);
        DrawUtils::fillRect(graphics(), 0, 0, width + 12, height + 6, kBkgColor);
        content->setPosition(6, 3);
    }
    addChild(content);
    FilterHelper::setFiltersFor(this, {Filter::dropShadow(3, 45, 0, 0.7, 3, 3)});
    place();
}

void ToolTip::drawFrame(double w, double h) {
    Ref<DisplayObject> frame = ArtLibrary::create("ToolTip_vert");
    frame->setWidth(w);
    frame->setHeight(h);
    if (side_ == kAlignTopLeft || side_ == kAlignBotLeft || side_ == kAlignLeft) {
        frame->setScaleX(-frame->scaleX());
        frame->setX(w);
    }
    addChild(frame);

    static const Point onTop{0, -1}, below{0, 1}, left{-1, 0}, right{1, 0};
    const struct {
        Point base, out;
    } pointers[] = {
        {{w - kPointerInset, 0}, onTop},
        {{kPointerInset, 0}, onTop},
        {{w / 2, 0}, onTop},
        {{w - kPointerInset, h}, below},
        {{kPointerInset, h}, below},
        {{w / 2, h}, below},
        {{w / 2, h}, below},
        {{0, h / 2}, left},
        {{w, h / 2}, right},
        {{0, kPointerInset}, left},
    };
    auto [base, out] = pointers[side_];
    Point along{out.y, out.x},
        from = base - along * kPointer, tip = base + out * kPointer, to = base + along * kPointer;
    graphics().beginFill(Colors::White);
    graphics().moveTo(from.x, from.y);
    graphics().lineTo(tip.x, tip.y);
    graphics().lineTo(to.x, to.y);
    graphics().endFill();
}

void ToolTip::drawBubble(double w, double h) {
    Graphics& g = graphics();
    g.beginFill(Colors::White);
    g.drawRoundRect(0, 0, w, h, 12, 12);
    g.endFill();
    auto tail = [&](double x1, double y, double x2, double tipY, double x3) {
        g.beginFill(Colors::White);
        g.moveTo(x1, y);
        g.lineTo(x2, tipY);
        g.lineTo(x3, y);
        g.endFill();
    };
    if (side_ == kAlignTopRight || side_ == kAlignRight) tail(w - 35, 0, w - 15, -10, w - 20);
    if (side_ == kAlignTopLeft || side_ == kAlignLeft) tail(35, 0, 15, -10, 20);
    if (side_ == kAlignTopCenter) tail(w / 2 - 10, 0, w / 2, -10, w / 2 + 10);
    if (side_ == kAlignBotRight) tail(w - 35, h, w - 15, h + 10, w - 20);
    if (side_ == kAlignBotLeft) tail(35, h, 15, h + 10, 20);
    if (side_ == kAlignBotCenter) tail(w / 2 - 10, h, w / 2, h + 10, w / 2 + 10);
}

// --- place ---

Rect ToolTip::boxAt(Align side, Point at, Point size) const {
    const auto [w, h] = size;
    const Point moves[] = {
        {-(w - kPointerInset), 0},
        {-kPointerInset, 0},
        {-w / 2, 0},
        {-(w - kPointerInset), -h},
        {-kPointerInset, -h},
        {-w / 2, -h},
        {-w / 2, -h - 4},
        {0, -h / 2},
        {-w, -h / 2},
        {0, 0},
    };
    at = at + moves[side];
    return {at.x, at.y, w, h};
}

Rect ToolTip::withinStage(Rect box) const {
    if (!fKeepWithinStage_) return box;
    const Rect window = SpriteStage2d::window();
    box.x = std::max(std::min(box.x, window.right() - box.width), window.x);
    box.y = std::max(std::min(box.y, stage2d()->height() - box.height), 0.0);
    return box;
}

// The caller's side, or else the nearest place where it covers neither the target nor its neighbours.
void ToolTip::chooseSide(Point size) {
    side_ = align_;
    at_ = align_ == kAlignMouse ? pointerOnStage2d() : anchor_;
    if (fKeepsSide_ || !target_ || !target_->stage() || !stage2d()) return;
    const TipGround ground(*target_);
    size = SpriteStage2d::mapCoordToGlobal(this, size) - SpriteStage2d::mapCoordToGlobal(this, {});
    const auto price = [&](Align side, Point at) {
        const Rect wanted = boxAt(side, at, size), box = withinStage(wanted);
        const Rect target = ground.target();
        const double away =
            std::max({target.x - at.x, at.x - target.right(), target.y - at.y, at.y - target.bottom(), 0.0});
        return ground.covered(box) + away + Point{box.x - wanted.x, box.y - wanted.y}.length();
    };
    double least = price(side_, at_);
    const Rect box = ground.target();
    const Point middle{std::clamp(at_.x, box.x, box.right()), std::clamp(at_.y, box.y, box.bottom())};
    const std::tuple<Align, Point, Point> others[] = {
        {kAlignBotCenter, {middle.x, box.y}, {0, -1}},
        {kAlignLeft, {box.right() + kPointer, middle.y}, {1, 0}},
        {kAlignRight, {box.x, middle.y}, {-1, 0}},
        {kAlignTopCenter, {middle.x, box.bottom() + kPointer}, {0, 1}}};
    for (const auto& [side, from, out] : others) {
        for (double away = 0; away <= kFarthest; away += kAwayStep) {
            const Point at = from + out * away;
            const double costs = price(side, at);
            if (costs >= least) continue;
            least = costs;
            side_ = side;
            at_ = at;
        }
    }
}

void ToolTip::place() {
    if (!parent() || !stage2d()) return;
    const Rect bounds = this->bounds(stage2d());
    const Rect box = withinStage(boxAt(side_, at_, {bounds.width, bounds.height}));
    const Point at = SpriteStage2d::mapCoordToLocal(parent(), {box.x, box.y});
    setPosition(at.x, at.y);
}

}  // namespace zantalia
