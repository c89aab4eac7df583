#include "client/condo/CondoGiftToolTip.h"

#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/web/SystemLink.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/Popover.h"
#include "client/ui/SpriteModal.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kTextWidth = 170, kShortest = 45, kTipMargin = 8, kBesidePicture = 39;

static Ref<CondoGiftToolTip>& instance() {
    static auto& tip = *new Ref<CondoGiftToolTip>;
    return tip;
}

CondoGiftToolTip::CondoGiftToolTip()
    : text_(TextHelper::buildDialogText("", Styles::textformatDialogText)),
      timer_(make<Timer>(kHoverTime, 1, Listener(this, &CondoGiftToolTip::appear))) {
    setMouseChildren(false);
    text_->setMultiline(true);
    text_->setWordWrap(true);
    text_->setAutoSize(TextField::AutoSize::Left);
    text_->setWidth(kTextWidth);
    text_->setPosition(kTipMargin, kTipMargin);
    addChild(text_);
    FilterHelper::setFiltersFor(this, {Filter::dropShadow(2, 45, 0, 0.7)});
    listen("click", this, &CondoGiftToolTip::onClick);
    listen("removedFromStage", this, &CondoGiftToolTip::onRemoved);
}

CondoGiftToolTip::~CondoGiftToolTip() = default;

Ref<CondoGiftToolTip> CondoGiftToolTip::show(const FString& text, DisplayObject* object, int userid, bool fNoDelay) {
    if (!object) return nullptr;
    if (!instance()) instance() = make<CondoGiftToolTip>();
    const Ref<CondoGiftToolTip> tip = instance();
    tip->close();
    tip->userID_ = userid;
    tip->object_ = object;
    tip->setButtonMode(userid != 0);
    tip->text_->setHtmlText(text);
    TextFormat beside;  // the giver's picture, with which the text begins
    beside.leftMargin = kBesidePicture;
    beside.indent = -kBesidePicture;
    tip->text_->setTextFormat(beside);
    TextFormat closer;  // the picture makes its line high, and no other
    closer.leading = -10;
    if (tip->text_->numLines() <= 2) tip->text_->setTextFormat(closer);
    tip->graphics().clear();
    tip->graphics().beginFill(Colors::Paper);
    tip->graphics().drawRoundRect(
        0, 0, kTextWidth + 2 * kTipMargin, std::max(kShortest, tip->text_->height() + 2 * kTipMargin), 16, 16);
    tip->graphics().endFill();
    if (fNoDelay) {
        tip->appear();
    } else {
        tip->timer_->reset();
        tip->timer_->start();
        tip->closeOnMouseOut();
    }
    return tip;
}

void CondoGiftToolTip::hide() {
    if (instance()) instance()->close();
}

void CondoGiftToolTip::appear() {
    if (!object_ || !object_->stage()) return;
    Container* parent = stage2d();
    parent->addChild(this);
    setPosition(std::clamp(parent->mouseX() - width() / 2, 0.0, 840.0), std::clamp(parent->mouseY() - 50, 40.0, 600.0));
}

void CondoGiftToolTip::closeOnMouseOut() {
    listen("rollOut", this, &CondoGiftToolTip::onRollOut);
    if (!object_) return;
    object_->listen("rollOut", this, &CondoGiftToolTip::onRollOut);
    open_ = make<Popover>(*this, *object_, Popover::Function(this, &CondoGiftToolTip::close));
}

void CondoGiftToolTip::onRollOut(MouseEvent& event) {
    if (event.relatedObject() != this && event.relatedObject() != object_.get()) close();
}

void CondoGiftToolTip::onClick(MouseEvent& event) {
    const auto shop = as<SpriteModal>(Ref(parent()));
    close();
    if (event.shiftKey() || event.ctrlKey()) return;
    event.stopPropagation();
    if (shop) shop->close();  // which would lie over the profile
    SystemLink::navigateTo("profile?userid=" + std::to_string(userID_));
}

void CondoGiftToolTip::onRemoved() {
    timer_->stop();
    open_ = nullptr;
    removeEventListener("rollOut", {this, &CondoGiftToolTip::onRollOut});
    if (object_) object_->removeEventListener("rollOut", {this, &CondoGiftToolTip::onRollOut});
}

}  // namespace zantalia
