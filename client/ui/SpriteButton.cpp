#include "client/ui/SpriteButton.h"

#include <stdexcept>

#include "client/assets/ArtLibrary.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/Layr.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "runtime/Utf.h"

namespace zantalia {

using namespace runtime;

SpriteButton::SpriteButton(const Ref<KbuttonBase>& kbutton, Btncontrol::Function onClick, int width, int height)
    : kbutton_(kbutton) {
    Ref<Buttonstate> buttonstate;
    if (auto discrete = as<KbuttonDiscrete>(kbutton)) {
        buttonstate = make<ButtonstateDiscrete>(*discrete, this);
    } else if (auto timeline = as<KbuttonTimeline>(kbutton)) {
        buttonstate = make<ButtonstateTimeline>(*timeline);
        addChild(timeline->mcButton());
    } else {
        throw std::invalid_argument("Unknown Kbutton");
    }
    btncontrol_ = make<Btncontrol>(kbutton, buttonstate, std::move(onClick), kbutton->ksoundClick());
    buttonstate->resize(width, height);
    btncontrol_->setStateUp();
}

void SpriteButton::dispose() {
    removeChildren();
    btncontrol_->dispose();
    kbutton_ = nullptr;
}

void SpriteButton::addHitSprite(const DisplayObject& area) {
    auto hit = make<Sprite>();
    DrawUtils::fillRect(hit->graphics(), area.x() - x(), area.y() - y(), area.width(), area.height(), Colors::White);
    hit->setMouseEnabled(false);
    hit->setVisible(false);
    setHitArea(hit);
    addChild(hit);
}

// --- with a label ---

SpriteButtonText::SpriteButtonText(const Ref<KbuttonBase>& kbutton, const FString& label, Btncontrol::Function onClick,
                                   int width, int height, int dxLabelOffset, int dyLabelOffset)
    : SpriteButton(kbutton, std::move(onClick), width, height) {
    TextFormat format = kbutton->textformat.value_or(TextFormat());
    // On phones the words are larger than some buttons are high.
    const bool fPhone = TextHelper::isOnPhone();
    const double least = 1.2 * format.size.value_or(0) + 6, up = 0.75;  // from the shaded lower edge
    if (fPhone && this->height() < least) resize(-1, least);
    label_ = TextHelper::buildDialogText(FString::Empty, format, format.color.value_or(Colors::Cream));
    FilterHelper::setFiltersFor(label_, kbutton->filters);
    label_->setMouseEnabled(false);
    label_->setYCenter(this->height() / 2 + dyLabelOffset - up);
    label_->setXCenter(this->width() / 2 + dxLabelOffset);
    addChild(label_);
    setLabel(label);
}

void SpriteButtonText::setLabel(const FString& label) {
    const double air = TextHelper::isOnPhone() ? 14 : 6, before = width();
    label_->setUpperCase(kbutton() && kbutton()->fAllCaps);
    label_->setLocaleText(label);
    if (label_->textWidth() + air <= before) return;
    resize(label_->width() + 10, -1);
    label_->setXCenter(label_->width() / 2 + 5);
}

void SpriteButtonText::narrowTo(double width) {
    constexpr double kAir = 10;
    if (this->width() <= width) return;
    TextHelper::shrinkToWidth(*label_, width - kAir);
    resize(width, -1);
    label_->setXCenter(width / 2);
}

void SpriteButtonText::setTextColor(std::uint32_t color) {
    TextFormat format = label_->defaultTextFormat();
    format.color = color;
    label_->setTextFormat(format);
}

void SpriteButtonText::setTextFilters(std::vector<Filter> rgfilter) {
    FilterHelper::setFiltersFor(label_, std::move(rgfilter));
}

// --- with an icon ---

SpriteButtonIcon::SpriteButtonIcon(
    const Ref<KbuttonBase>& kbutton, Ref<DisplayObject> dobIcon, const std::string& classIcon, const FString* label,
    bool fSizeIconToFit, Btncontrol::Function onClick, int width, int height, int duPadding)
    : SpriteButton(kbutton, std::move(onClick), width, height),
      icon_(dobIcon ? std::move(dobIcon) : ArtLibrary::create(classIcon)),
      width_(width == -1 ? int(this->width()) : width),
      height_(height == -1 ? int(this->height()) : height) {
    double iconWidth = icon_->width(), iconHeight = icon_->height();
    if (fSizeIconToFit && iconWidth > 0 && iconHeight > 0) {
        bool fTall = iconWidth * height_ < iconHeight * width_;
        icon_->setScale(fTall ? (height_ - 2 * duPadding) / iconHeight : (width_ - 2 * duPadding) / iconWidth);
    }
    if (!label) {
        layout();
        return;
    }
    TextFormat format = kbutton->textformat.value_or(TextFormat());
    label_ = TextHelper::buildDialogText(FString::Empty, format, Colors::Cream);
    label_->setDefaultTextFormat(format);
    FilterHelper::setFiltersFor(label_, kbutton->filters);
    label_->setMouseEnabled(false);
    setLabel(*label);
}

FString SpriteButtonIcon::getLabel() const {
    return label_ ? label_->getText().value_or(FString::Empty) : FString::Empty;
}

void SpriteButtonIcon::setLabel(const FString& label) {
    if (!label_) return;
    label_->removeFromParent();
    label_->setLocaleText(kbutton() && kbutton()->fAllCaps ? FS(capitals(label.toString())) : label);
    layout();
}

// The icon's drawing may lie around its origin.
void SpriteButtonIcon::layout() {
    const double gap = label_ ? 2 : 0, labelWidth = label_ ? label_->width() : 0;
    double x = (width_ - icon_->width() - gap - labelWidth) / 2;
    addChild(icon_);
    SpriteHelper::centerUsingImageBounds(*icon_, int(x + icon_->width() / 2), height_ / 2);
    if (!label_) return;
    label_->setX(x + icon_->width() + gap);
    Layr::alignY(Layr::Center, height_ / 2, {label_}, this);
}

}  // namespace zantalia
