#include "client/party/wizard/SpriteToggleButton.h"

#include "client/core/text/HelperString.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TouchButtonHelper.h"
#include "client/ui/textFields.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

static constexpr int kToggleHeight = 34, kNumberWidth = 44;

SpriteToggleButtonText::SpriteToggleButtonText(const char* name, const FString& label, int width, Pressed onPressed)
    : button_(addChild(make<Sprite>())), dxWidth_(width) {
    setName(name);
    label_ = button_->addChild(TextHelper::buildDialogText(label, TextHelper::setFormat(13, Klocalefont::BOLD, 0)));
    TextHelper::scaleToSize(*label_, width - 10);
    Layr::centerX(width / 2, {label_});
    Layr::centerY(kToggleHeight / 2, {label_});
    button_->setButtonMode(true);
    button_->setMouseChildren(false);
    TouchButtonHelper::addClickSound(button_.get());
    button_->listen("click", this, [this, onPressed] {
        onPress();
        onPressed();
    });
    showState();
}

void SpriteToggleButtonText::showState() {
    Graphics& g = button_->graphics();
    g.clear();
    DrawUtils::fillRoundRect(g, 0, 0, dxWidth_, kToggleHeight, fChecked_ ? Colors::Violet : Colors::PaperShade, 16, 1);
    DrawUtils::drawRoundRect(g, 0, 0, dxWidth_, kToggleHeight, fChecked_ ? Colors::Gold : Colors::PaperEdge, 16, 1, 2);
    label_->setTextColor(fChecked_ ? Colors::White : Colors::Ink);
}

void SpriteToggleButtonText::setFChecked(bool fChecked) {
    fChecked_ = fChecked;
    showState();
}

void SpriteToggleButtonText::setFEnabled(bool fEnabled) {
    fEnabled_ = fEnabled;
    setAlpha(fEnabled ? 1 : 0.45);
    setMeant(*this, Meant::Pale, !fEnabled);
    setMouseChildren(fEnabled);
}

SpriteToggleButtonNumber::SpriteToggleButtonNumber(const char* name, const FString& label, int width, Pressed onPressed)
    : SpriteToggleButtonText(name, label, width - kNumberWidth - 4, std::move(onPressed)) {
    constexpr int kDigits = 3, kFieldHeight = 26;
    number_ = addChild(DialogBase2::buildTextEntry(
        kNumberWidth, kFieldHeight, false, false, std::nullopt,
        TextHelper::setFormat(15, Klocalefont::NORMAL, Colors::Ink)));
    number_->setName("number");
    number_->setMaxChars(kDigits);
    number_->setRestrict("0-9");
    selectOnEntry(*number_);
    number_->setPosition(width - kNumberWidth, (kToggleHeight - kFieldHeight) / 2);
    setFChecked(false);
}

int SpriteToggleButtonNumber::value() const { return int(HelperString::toWholeNumber(number_->text()).value_or(0)); }

void SpriteToggleButtonNumber::setFChecked(bool fChecked) {
    SpriteToggleButtonText::setFChecked(fChecked);
    number_->setVisible(fChecked);
}

}  // namespace zantalia
