#include "client/condo/CondoGiftToolTip.h"

#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/SystemLink.h"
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
    : m_text(TextHelper::buildDialogText("", Styles::textformatDialogText)),
      m_timer(make<Timer>(kHoverTime, 1, Listener(this, &CondoGiftToolTip::appear))) {
    setMouseChildren(false);
    m_text->setMultiline(true);
    m_text->setWordWrap(true);
    m_text->setAutoSize(TextField::AutoSize::Left);
    m_text->setWidth(kTextWidth);
    m_text->setPosition(kTipMargin, kTipMargin);
    addChild(m_text);
    FilterHelper::setFiltersFor(this, {Filter::dropShadow(2, 45, 0, 0.7)});
    listen("click", this, &CondoGiftToolTip::onClick);
    listen("removedFromStage", this, &CondoGiftToolTip::onRemoved);
}

CondoGiftToolTip::~CondoGiftToolTip() = default;

Ref<CondoGiftToolTip> CondoGiftToolTip::show(const FString& text, DisplayObject* object, std::int32_t userID,
                                             bool fNoDelay) {
    if (!object) return nullptr;
    if (!instance()) instance() = make<CondoGiftToolTip>();
    const Ref<CondoGiftToolTip> tip = instance();
    tip->close();
    tip->m_userID = userID;
    tip->m_object = object;
    tip->setButtonMode(userID != 0);
    tip->m_text->setHtmlText(text);
    TextFormat beside;  // the giver's picture, with which the text begins
    beside.leftMargin = kBesidePicture;
    beside.indent = -kBesidePicture;
    tip->m_text->setTextFormat(beside);
    TextFormat closer;  // the picture makes its line high, and no other
    closer.leading = -10;
    if (tip->m_text->numLines() <= 2) tip->m_text->setTextFormat(closer);
    tip->graphics().clear();
    tip->graphics().beginFill(Colors::Paper);
    tip->graphics().drawRoundRect(
        0, 0, kTextWidth + 2 * kTipMargin, std::max(kShortest, tip->m_text->height() + 2 * kTipMargin), 16, 16);
    tip->graphics().endFill();
    if (fNoDelay) {
        tip->appear();
    } else {
        tip->m_timer->reset();
        tip->m_timer->start();
        tip->closeOnMouseOut();
    }
    return tip;
}

void CondoGiftToolTip::hide() {
    if (instance()) instance()->close();
}

void CondoGiftToolTip::appear() {
    if (!m_object || !m_object->stage()) return;
    Container* parent = stage2d();
    parent->addChild(this);
    setPosition(std::clamp(parent->mouseX() - width() / 2, 0.0, 840.0), std::clamp(parent->mouseY() - 50, 40.0, 600.0));
}

void CondoGiftToolTip::closeOnMouseOut() {
    listen("rollOut", this, &CondoGiftToolTip::onRollOut);
    if (!m_object) return;
    m_object->listen("rollOut", this, &CondoGiftToolTip::onRollOut);
    m_open = make<Popover>(*this, *m_object, Popover::Function(this, &CondoGiftToolTip::close));
}

void CondoGiftToolTip::onRollOut(MouseEvent& event) {
    if (event.relatedObject() != this && event.relatedObject() != m_object.get()) close();
}

void CondoGiftToolTip::onClick(MouseEvent& event) {
    const auto shop = as<SpriteModal>(Ref(parent()));
    close();
    if (event.shiftKey() || event.ctrlKey()) return;
    event.stopPropagation();
    if (shop) shop->close();  // which would lie over the profile
    SystemLink::navigateTo("profile?userid=" + std::to_string(m_userID));
}

void CondoGiftToolTip::onRemoved() {
    m_timer->stop();
    m_open = nullptr;
    removeEventListener("rollOut", {this, &CondoGiftToolTip::onRollOut});
    if (m_object) m_object->removeEventListener("rollOut", {this, &CondoGiftToolTip::onRollOut});
}

}  // namespace zantalia
