/*
 * Shows the selected value on a button and opens a list of choices from it. The choices sit in
 * rgdropvalue_, filled by addValue() or, while syncing, by onVectorChanged(), and a change to them
 * rebuilds the list if it is open. Selection changes go through choose(), which updates the
 * button, closes the list and informs the listeners. The open list is moved to the GPU stage, so
 * the dropdown has to take it down itself in closeList().
 */
#include "client/gpu/ui/Dropdown.h"

#include "client/core/helpers/Assert.h"
#include "client/gpu/core/Mvector.h"
#include "client/gpu/core/Output.h"
#include "client/gpu/ui/Button.h"
#include "client/gpu/ui/Checkbox.h"
#include "client/gpu/ui/HelperDob.h"
#include "client/gpu/ui/SpriteDroplist.h"
#include "runtime/GpuStage.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

Dropdown::Dropdown(Autocleaner* autocleaner, Txman& txman, const Ref<const StyleDropdown>& styleDropdown,
                   double widthButton, double heightButton)
    : SpriteX(autocleaner, txman), style_(styleDropdown) {
    // Must come first, since the lines below read the button style.
    checkStyle(widthButton, heightButton);
    if (widthButton == -1) widthButton = style_->styleButton->widthDefault;
    if (heightButton == -1) heightButton = style_->styleButton->heightDefault;
    button_ = mkButtonText(style_->styleButton, "", widthButton, heightButton, {this, &Dropdown::toggleList});
    addChild(button_);
}

Dropdown::~Dropdown() = default;

void Dropdown::checkStyle(double widthButton, double heightButton) const {
    const Ref<const StyleButton>&button = style_->styleButton, &value = style_->styleValue;
    Assert::check(bool(button), "styleButton must be non-null");
    Assert::check(bool(button->styleText), "styleButton.styleText must be non-null");
    Assert::check(bool(value), "styleValue must be non-null");
    Assert::check(bool(value->styleText), "styleValue.styleText must be non-null");
    Assert::check(widthButton > 0 || button->widthDefault > 0 || button->widthMin > 0, "Cannot determine width");
    Assert::check(heightButton > 0 || button->heightDefault > 0 || button->heightMin > 0, "Cannot determine height");
}

double Dropdown::widthButton() const { return button_->width(); }

double Dropdown::heightButton() const { return button_->height(); }

// --- values ---

const Dropvalue* Dropdown::find(const Value& value) const {
    // The pointer leads into rgdropvalue_ and holds only until that vector changes.
    auto found = std::find_if(
        rgdropvalue_.begin(), rgdropvalue_.end(), [&](const Dropvalue& dropvalue) { return dropvalue.value == value; });
    return found == rgdropvalue_.end() ? nullptr : &*found;
}

// The function given to syncChoices() comes first, then the value's own name, then its plain text,
// which may be empty.
FString Dropdown::nameOf(const Value& value) const {
    if (toFString_) return toFString_(value);
    if (const auto named = value.object<HasNameUI>()) return named->nameUI();
    return FS(value.text().value_or(""));
}

void Dropdown::setValueSelected(const Value& value) {
    // None clears the selection, unless the list has an entry for None, which is then chosen like
    // the others.
    if (value.isNone() && !find(value)) return choose(std::nullopt);
    if (const Dropvalue* dropvalue = find(value)) return choose(*dropvalue);
    gpu::Output::error(this, "Cannot find value from our list of choices: " + value.text().value_or("object"));
}

// The argument is a copy, so the selection outlives changes to the list. Listeners run here and
// may drop the last reference, hence keep. Choosing the same value again still closes the list and
// calls fireChange(), but dispatches no event.
void Dropdown::choose(std::optional<Dropvalue> dropvalue) {
    const Ref<Dropdown> keep(this);
    const Value before = valueSelected();
    dropvalueSelected_ = std::move(dropvalue);
    const Value now = valueSelected();
    button_->setSt(now.isNone() ? FString::Empty : dropvalueSelected_->text);
    closeList();
    listeners_.fireChange(prop_valueSelected, before, now);
    if (!(before == now)) dispatchEvent(Event(SELECTION_CHANGED));
}

int Dropdown::addValue(const Value& value, const std::optional<FString>& text) {
    Assert::check(value.isNone() || !find(value), "Cannot add more than one element with the same value");
    Assert::check(text || value.object<HasNameUI>(), "stValue must be set or value must implement HasNameUI");
    // A value added during syncing would be lost at the next change of the vector, which refills
    // the list.
    Assert::check(!rgvalueSync_, "addValue should not be called if we are currently using syncChoices.");
    rgdropvalue_.push_back({value, text ? *text : nameOf(value)});
    rebuildList();
    return cvalue() - 1;
}

void Dropdown::removeValue(const Value& value) {
    Assert::check(!dropvalueSelected_ || !(dropvalueSelected_->value == value), "Cannot remove selected value");
    const Dropvalue* dropvalue = find(value);
    if (!dropvalue) return;
    rgdropvalue_.erase(rgdropvalue_.begin() + (dropvalue - rgdropvalue_.data()));
    rebuildList();
}

void Dropdown::removeAllValues() {
    Assert::check(!rgvalueSync_, "removeAllValues should not be called if we are currently using syncChoices.");
    if (rgdropvalue_.empty()) return;
    rgdropvalue_.clear();
    rebuildList();
}

void Dropdown::syncChoices(const Ref<Mvector>& rgvalueChoices, const FunctionValueToFString& toFString) {
    Assert::check(bool(rgvalueChoices), "Cannot sync to null Mvector");
    if (!rgvalueChoices || rgvalueChoices == rgvalueSync_) return;
    Assert::check(rgvalueChoices->fOrderedSet(), "Can only sync with ordered sets");
    // Ends an earlier sync first, as that also clears toFString_, which must be set before
    // onVectorChanged() names the new values.
    stopSyncChoices();
    rgvalueSync_ = rgvalueChoices;
    toFString_ = toFString;
    rgvalueSync_->subscribe(this, {this, &Dropdown::onVectorChanged}, true);
}

void Dropdown::stopSyncChoices() {
    if (!rgvalueSync_) return;
    std::exchange(rgvalueSync_, nullptr)->removeOwner(this);
    toFString_ = nullptr;
}

void Dropdown::onVectorChanged(Mvector& rgvalue) {
    rgdropvalue_.clear();
    for (int i = 0; i < rgvalue.length(); ++i) {
        const Value& value = rgvalue.getAtGeneric(i);
        rgdropvalue_.push_back({value, nameOf(value)});
    }
    rebuildList();
    // If b is selected and [a, b, c] becomes [a, c], the selection is cleared; with [b, c] it
    // stays.
    if (dropvalueSelected_ && !find(dropvalueSelected_->value)) choose(std::nullopt);
}

void Dropdown::rebuildList() {
    if (spriteDroplist_) spriteDroplist_->rebuild();
}

// --- the list ---

void Dropdown::toggleList() {
    if (spriteDroplist_) {
        closeList();
    } else if (!rgdropvalue_.empty()) {
        openList();
    }
}

// The list lies on the GPU stage, above everything.
void Dropdown::openList() {
    GpuStage* gpuStage = stage() ? stage()->gpuStage() : nullptr;
    if (!gpuStage) return;
    spriteDroplist_ = make<SpriteDroplist>(autocleaner(), txman(), *this);
    // The list gets its place as a child of the dropdown before it moves to the stage, so y counts
    // from the dropdown's top: 0 when it drops up, or 80 under a button 80 high.
    spriteDroplist_->setY(style_->fDropUp ? 0 : heightButton());
    addChild(spriteDroplist_);
    HelperDob::moveToParent(*spriteDroplist_, *gpuStage);
    button_->setFSelected(true);
    gpuStage->listen("touch", this, &Dropdown::onStageTouch);
    // Remembers this stage, so closeList() can stop listening there even after the dropdown has
    // left it.
    stageListenerAdded_ = gpuStage;
}

void Dropdown::closeList() {
    if (stageListenerAdded_) stageListenerAdded_->removeEventListener("touch", {this, &Dropdown::onStageTouch});
    stageListenerAdded_ = nullptr;
    if (spriteDroplist_) std::exchange(spriteDroplist_, nullptr)->removeFromParent(true);
    if (button_) button_->setFSelected(false);
}

void Dropdown::onStageTouch(GpuTouchEvent& event) {
    for (const GpuTouch& touch : event.touches()) {
        if (touch.phase != GpuTouch::Phase::Began) continue;
        // A touch on the dropdown itself is left to toggleList(); closing here would let the same
        // click open the list again. The list is asked for separately because it is no longer a
        // child.
        if (!event.touch(this) && !event.touch(spriteDroplist_.get())) return closeList();
    }
}

void Dropdown::dispose() {
    const Ref<Shared> keep(this);
    // The vector is left first so that it cannot call back during disposal, and the list is closed
    // while button_ is still set.
    stopSyncChoices();
    closeList();
    SpriteX::dispose();
    button_ = nullptr;
    listeners_.dispose();
}

}  // namespace zantalia
