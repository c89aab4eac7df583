#include "client/ui/PopUpMessage.h"

#include "client/boot/Plat.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

constexpr int kPopUpMargin = 14, kPopUpTitle = 36;

PopUpMessage::PopUpMessage(int width, int height)
    : title_(make<LocaleTextField>()), message_(make<LocaleTextField>()), background_(addChild(make<Sprite>())) {
    FilterHelper::setFiltersFor(background_, {Filter::dropShadow(3, 60, 0, 0.7, 6, 6)});
    title_->setDefaultTextFormat(TextHelper::setFormat(18, Klocalefont::BOLD, Colors::VioletDeep));
    title_->setPosition(kPopUpMargin, kPopUpMargin);
    title_->setReduceFontSizeToFit(true);
    addChild(title_);
    const int size = Plat::current().fSupportsTouchInput() ? 16 : 12;  // phones are small
    message_->setDefaultTextFormat(TextHelper::setFormat(size, Klocalefont::NORMAL, 0));
    message_->setMultiline(true);
    message_->setWordWrap(true);
    addChild(message_);
    const bool fLarge = Plat::current().fUseLargeDialogCloseButton();
    const auto leave = [this] {
        close();
        dispatchEvent(Event("close"));
    };
    closeButton_ =
        make<SpriteButton>(fLarge ? Kbutton::CloseXMini() : Kbutton::CloseX(), Btncontrol::Function(this, leave));
    listen("escape", this, [this, leave] {
        if (closeButton_->visible()) leave();
    });
    closeButton_->setScale(fLarge ? 1.1 : 0.7);
    addChild(closeButton_);
    resize(width, height);
}

void PopUpMessage::resize(int w, int h) {
    width_ = w;
    height_ = h;
    title_->setSize(w - 2 * kPopUpMargin, kPopUpTitle);
    message_->setPosition(kPopUpMargin, kPopUpMargin + kPopUpTitle);
    message_->setSize(w - 2 * kPopUpMargin, h - kPopUpMargin - kPopUpTitle);
    background_->graphics().clear();
    DrawUtils::fillRoundRect(background_->graphics(), 0, 0, w, h, Colors::Paper, 6);
    closeButton_->setPosition(w - closeButton_->width() * 5 / 6, -closeButton_->height() / 6);
}

void PopUpMessage::show(const std::optional<FString>& title, const std::optional<FString>& message) {
    if (title) title_->setLocaleText(*title);
    if (message) message_->setLocaleText(*message);
    growToMessage();
}

void PopUpMessage::showHtml(const std::optional<FString>& title, const std::optional<FString>& message) {
    if (title) title_->setLocaleHtmlText(*title);
    if (message) message_->setLocaleHtmlText(*message);
    growToMessage();
}

void PopUpMessage::growToMessage() {
    int needed = int(2 * kPopUpMargin + kPopUpTitle + message_->textHeight() + 10);
    if (needed > height_) resize(width_, needed);
}

void PopUpMessage::setFShowCloseButtion(bool fShow) { closeButton_->setVisible(fShow); }

void PopUpMessage::onTweenUpdate(double value) {
    setPosition(x() + width_ * (scale_ - value) / 2, y() + height_ * (scale_ - value) / 2);
    scale_ = value;
    for (DisplayObject* part :
         {static_cast<DisplayObject*>(background_.get()), static_cast<DisplayObject*>(title_.get()),
          static_cast<DisplayObject*>(message_.get())}) {
        part->setScale(value);
    }
}

}  // namespace zantalia
