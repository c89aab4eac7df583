#include "client/ui/ToolTip.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/SpriteStage2d.h"
#include "client/ui/TextHelper.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

constexpr double kPointerInset = 25;  // of the pointer from the corner

ToolTip::ToolTip(Container* toolTipParent, int maxWidth, double delay, bool fPermanent)
    : parent_(toolTipParent), maxWidth_(maxWidth), delay_(delay), fPermanent_(fPermanent) {
    setMouseEnabled(false);
    setMouseChildren(false);
    if (fPermanent) addEventListener("addedToStage", {this, &ToolTip::place});
}

static Point pointerOnStage2d() {
    return stage2d()->globalToLocal(stageGlobal()->pointer());
}

Ref<ToolTip> ToolTip::addTooltipToObject(DisplayObject* object, const FString& text, Align align,
                                         Container* toolTipParent, double delay) {
    auto toolTip = make<ToolTip>(toolTipParent ? toolTipParent : stage2d(), 160, delay);
    object->addEventListener("rollOver", {object, [object, toolTip, text, align] {
                                              Point at = pointerOnStage2d();
                                              toolTip->show(object, at.x, at.y, text, align);
                                          }});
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
    if (fPermanent_) return layout();
    hide();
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
    target->addEventListener("rollOut", {this, &ToolTip::leave});
    target->addEventListener("mouseDown", {this, &ToolTip::leave});
    target->addEventListener("removedFromStage", {this, &ToolTip::leave});
}

void ToolTip::leave() {
    hide();
    if (!target_) return;
    target_->removeEventListener("rollOut", {this, &ToolTip::leave});
    target_->removeEventListener("mouseDown", {this, &ToolTip::leave});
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
    if (fPermanent_) layout();
}

void ToolTip::setTextFormat(const TextFormat& format) {
    if (field_) field_->setDefaultTextFormat(format);
}

// --- look ---

Ref<DisplayObject> ToolTip::textContent() {
    if (!field_) {
        field_ = make<LocaleTextField>(maxWidth_);
        field_->setMultiline(true);
        field_->setWordWrap(true);
        field_->setAutoSize(TextField::AutoSize::Left);
        field_->setMouseEnabled(false);
    }
    TextFormat format = TextHelper::setFormat(12, "FFF_LT55", 0);
    format.bold = format.italic = format.underline = false;
    format.align = style_ == kStyleDefault ? TextAlign::Center : TextAlign::Left;
    field_->setDefaultTextFormat(format);
    field_->setWidth(maxWidth_);
    const FString& text = std::get<FString>(content_);
    fHtml_ ? field_->setLocaleHtmlText(text) : field_->setLocaleText(text);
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
    if (style_ == kStyleDefault) {
        drawFrame(width + 16, height + 16);
        content->setPosition(8, 8);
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
    if (align_ == kAlignTopLeft || align_ == kAlignBotLeft || align_ == kAlignLeft) {
        frame->setScaleX(-frame->scaleX());
        frame->setX(w);
    }
    addChild(frame);

    constexpr double half = 6;  // of the pointer's base, and its length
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
    auto [base, out] = pointers[align_];
    Point along{out.y, out.x}, from = base - along * half, tip = base + out * half, to = base + along * half;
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
    if (align_ == kAlignTopRight || align_ == kAlignRight) tail(w - 35, 0, w - 15, -10, w - 20);
    if (align_ == kAlignTopLeft || align_ == kAlignLeft) tail(35, 0, 15, -10, 20);
    if (align_ == kAlignTopCenter) tail(w / 2 - 10, 0, w / 2, -10, w / 2 + 10);
    if (align_ == kAlignBotRight) tail(w - 35, h, w - 15, h + 10, w - 20);
    if (align_ == kAlignBotLeft) tail(35, h, 15, h + 10, 20);
    if (align_ == kAlignBotCenter) tail(w / 2 - 10, h, w / 2, h + 10, w / 2 + 10);
}

void ToolTip::place() {
    if (!parent() || !stage2d()) return;
    Rect bounds = this->bounds(stage2d());
    double w = bounds.width, h = bounds.height;
    Point at = align_ == kAlignMouse ? pointerOnStage2d() : anchor_;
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
    at = at + moves[align_];
    if (fKeepWithinStage_) {
        at.x = std::max(std::min(at.x, stage2d()->width() - w), 0.0);
        at.y = std::max(std::min(at.y, stage2d()->height() - h), 0.0);
    }
    at = SpriteStage2d::mapCoordToLocal(parent(), at);
    setPosition(at.x, at.y);
}

}  // namespace zantalia
