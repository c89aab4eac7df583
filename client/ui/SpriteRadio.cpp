#include "client/ui/SpriteRadio.h"

#include "client/ui/DrawUtils.h"
#include "client/ui/Layr.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "runtime/FocusMark.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

const Kradio& Kradio::Standard() {
    static Kradio standard{Kbutton::RadioUnmarked(), Kbutton::RadioMarked(), {}};
    standard.textformatLabel = Styles::textformatDialogText;
    return standard;
}

SpriteRadio::SpriteRadio(const Kradio& kradio, const FString& label, std::optional<std::uint32_t> colorLabel,
                         bool fMarked, Btncontrol::Function onClick, Value oData)
    : oData(std::move(oData)),
      kradio_(kradio),
      label_(TextHelper::buildDialogText(label, kradio.textformatLabel, colorLabel)),
      click_(std::move(onClick)),
      fMarked_(fMarked) {
    listen("click", this, &SpriteRadio::onTap);
    setFMarked(fMarked);
}

void SpriteRadio::onTap(MouseEvent& event) {
    if (!fMarked_) setFMarked(true);
    click_(event);
}

// The mark, with its label beside it. All of it takes taps.
static void layOut(Sprite& whole, const Ref<SpriteButton>& mark, int gap, const Ref<LocaleTextField>& label) {
    const Layr::List row = {mark, gap, label};
    whole.graphics().clear();
    Layr::listH(Layr::Left, 0, row, &whole);
    Layr::alignY(Layr::Center, int(whole.height() / 2), row);
    DrawUtils::fillRect(whole.graphics(), 0, 0, whole.width(), whole.height(), 0, 0);
}

// The keys go on with the button that takes its place.
static bool takeAway(const Ref<SpriteButton>& button) {
    const bool fFocused = button && button->stage() && button->stage()->focus() == button.get();
    if (button) button->removeFromParent();
    return fFocused;
}
static void giveKeysTo(SpriteButton& button) {
    button.stage()->setFocus(&button);
    FocusMark::show(button);
}

void SpriteRadio::setFMarked(bool fMarked) {
    Ref<SpriteRadio> keep(this);
    const bool fFocused = takeAway(button_);
    button_ = make<SpriteButton>(fMarked ? kradio_.kbuttonMarked : kradio_.kbuttonUnmarked);
    layOut(*this, button_, 2, label_);
    if (fFocused) giveKeysTo(*button_);
    if (std::exchange(fMarked_, fMarked) != fMarked) dispatchEvent(Event(STATE_CHANGED));
}

// --- group ---

RadioGroup::RadioGroup(const std::vector<Ref<SpriteRadio>>& rgbuttonRadio) {
    for (const Ref<SpriteRadio>& radio : rgbuttonRadio) addToGroup(radio);
}

void RadioGroup::addToGroup(const Ref<SpriteRadio>& buttonRadio) {
    radios_.push_back(buttonRadio);
    buttonRadio->listen(SpriteRadio::STATE_CHANGED, this, &RadioGroup::onState);
}

void RadioGroup::onState(Event& event) {
    auto* changed = event.targetAs<SpriteRadio>();
    if (!changed->fMarked()) return;
    for (const Ref<SpriteRadio>& radio : radios_) {
        if (radio.get() != changed && radio->fMarked()) radio->setFMarked(false);
    }
    dispatchEvent(Event(SELECTION_CHANGED));
}

void RadioGroup::selectByData(const Value& oData) {
    auto found = std::find_if(radios_.begin(), radios_.end(), [&](const auto& radio) { return radio->oData == oData; });
    if (found != radios_.end()) (*found)->setFMarked(true);
}

void RadioGroup::clearSelection() {
    bool fAny = false;
    for (const Ref<SpriteRadio>& radio : radios_) {
        if (!radio->fMarked()) continue;
        radio->setFMarked(false);
        fAny = true;
    }
    if (fAny) dispatchEvent(Event(SELECTION_CHANGED));
}

int RadioGroup::getSelectedIndex() const {
    auto found = std::find_if(radios_.begin(), radios_.end(), [](const auto& radio) { return radio->fMarked(); });
    return found == radios_.end() ? -1 : int(found - radios_.begin());
}

SpriteRadio* RadioGroup::getSelectedButton() const {
    int index = getSelectedIndex();
    return index < 0 ? nullptr : radios_[index].get();
}

Value RadioGroup::getSelectedData() const {
    SpriteRadio* selected = getSelectedButton();
    return selected ? selected->oData : Value();
}

// --- check box ---

SpriteCheckbox::SpriteCheckbox(const FString& label, bool fChecked, const std::optional<TextFormat>& textformat,
                               std::optional<std::uint32_t> colorLabel)
    : label_(TextHelper::buildDialogText(label, textformat.value_or(Styles::textformatDialogText), colorLabel)),
      fChecked_(fChecked) {
    listen("click", this, &SpriteCheckbox::toggle);
    setFChecked(fChecked);
}

void SpriteCheckbox::setFChecked(bool fChecked) {
    fChecked_ = fChecked;
    const bool fFocused = takeAway(button_);
    button_ = make<SpriteButton>(fChecked ? Kbutton::CheckboxChecked() : Kbutton::CheckboxUnChecked());
    layOut(*this, button_, 4, label_);
    if (fFocused) giveKeysTo(*button_);
}

void SpriteCheckbox::setFEnabled(bool fEnabled) {
    fEnabled_ = fEnabled;
    setAlpha(fEnabled ? 1 : 0.5);
    setMouseChildren(fEnabled);
}

void SpriteCheckbox::toggle() {
    if (!fEnabled_) return;
    setFChecked(!fChecked_);
    dispatchEvent(Event(CHECK_STATE_CHANGED));
}

}  // namespace zantalia
