/*
 * Check boxes and radio buttons share one base that pairs a button with an optional label and
 * keeps the marked state in the button itself. A click calls the virtual toggle(), which goes
 * through the subclass's setter to mark(), and a change is fired only if mark() reports a real
 * one. Styles are immutable and come from a chainable builder.
 */
#include "client/gpu/ui/Checkbox.h"

#include "client/core/helpers/Assert.h"

namespace zantalia {

using namespace runtime;

// --- styles ---

StyleCheckbox::StyleCheckbox(const Ref<const StyleButton>& styleButton, const Ref<const StyleText>& styleText,
                             double dxSpacing)
    : styleButton(styleButton), styleText(styleText), dxSpacing(dxSpacing) {
    Assert::check(bool(styleButton), "You must specify styleButton");
}

BuilderStyleCheckbox StyleCheckbox::build() { return {}; }

BuilderStyleCheckbox StyleCheckbox::clone() const {
    return build().styleButton(styleButton).styleText(styleText).dxSpacing(dxSpacing);
}

BuilderStyleCheckbox& BuilderStyleCheckbox::styleButton(const Ref<const StyleButton>& style) {
    styleButton_ = style;
    return *this;
}

BuilderStyleCheckbox& BuilderStyleCheckbox::styleText(const Ref<const StyleText>& style) {
    styleText_ = style;
    return *this;
}

BuilderStyleCheckbox& BuilderStyleCheckbox::dxSpacing(double spacing) {
    dxSpacing_ = spacing;
    return *this;
}

// styleButton has no default, so leaving it out fails the check in the StyleCheckbox constructor.
Ref<const StyleCheckbox> BuilderStyleCheckbox::finish() const {
    return make<StyleCheckbox>(styleButton_, styleText_, dxSpacing_);
}

// --- mark and label ---

MarkButton::MarkButton(Autocleaner* autocleaner, const Ref<const StyleCheckbox>& style, const FString& label,
                       const Triggers::Function& onChanged)
    : place_(autocleaner, this) {
    // Takes the first trigger number, which trig_checkChanged and trig_selectedChanged both
    // assume, so no other trigger may be numbered before it.
    triggers_.trigNext();
    if (onChanged) triggers_.addFunction(Triggers::trigFirst, onChanged);
    button_ =
        make<Button>(autocleaner, style->styleButton, nullptr, -1, -1, Button::Function(this, [this] { toggle(); }));
    if (!label.toString().empty()) label_ = make<Label>(autocleaner, label, style->styleText);
    Layr::listH(Layr::Left, 0, {button_, style->dxSpacing, label_}, this);
    Layr::alignY(Layr::Center, button_, label_);
}

bool MarkButton::mark(bool fMarked) {
    if (fMarked == this->fMarked()) return false;
    button_->setFSelected(fMarked);
    return true;
}

void MarkButton::dispose() {
    GpuSprite::dispose();
    place_.leave();
    button_->dispose();
    if (label_) label_->dispose();
}

Checkbox::Checkbox(Autocleaner* autocleaner, const Ref<const StyleCheckbox>& style, const FString& label, bool fChecked,
                   const Triggers::Function& onCheckChanged)
    : MarkButton(autocleaner, style, label, onCheckChanged) {
    // Calls mark() and not setFChecked(), so the starting state fires no change.
    mark(fChecked);
}

void Checkbox::setFChecked(bool fChecked) {
    if (mark(fChecked)) fireChanged();
}

// A given label wins over the value's own name. A value with neither fails the check and gets an
// empty text.
static FString nameForRadio(const Value& value, const FString& label) {
    Assert::check(!value.isNone(), "Radio buttons represent values and valueInModel must be assigned");
    if (!label.toString().empty()) return label;
    const auto named = value.object<HasNameUI>();
    Assert::check(bool(named), "stLabel must be specified or valueInModel must implement HasNameUI");
    return named ? named->nameUI() : FString();
}

Radio::Radio(Autocleaner* autocleaner, const Ref<const StyleRadio>& style, const Value& valueInModel,
             const FString& label, const Triggers::Function& onSelectedChanged)
    : MarkButton(autocleaner, style, nameForRadio(valueInModel, label), onSelectedChanged), value_(valueInModel) {}

void Radio::setFSelected(bool fSelected) {
    if (!mark(fSelected)) return;
    fireChanged();
    // Reads the state again because a listener may have changed it during fireChanged(). A
    // selected radio button takes no touches, so a click cannot clear it.
    setTouchable(!this->fSelected());
}

void Radio::dispose() {
    MarkButton::dispose();
    value_ = nullptr;
}

}  // namespace zantalia
