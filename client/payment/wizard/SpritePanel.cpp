/*
 * Draws one step of the wizard and runs the choice among its tiles. The choice is kept in the
 * tiles' own flags, so clicks and callers alike go through selectOption, which moves the flag,
 * lays out the column and then calls onSelection. Background and title are built anew whenever the
 * step becomes active or inactive.
 */
#include "client/payment/wizard/SpritePanel.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

SpritePanel::SpritePanel(const FString& titleActive, const FString& titleInactive, const Function& onSelection)
    : titleActive_(titleActive), titleInactive_(titleInactive), onSelection_(onSelection) {
    showBackground(false);
    showTitle();
}

void SpritePanel::setFActive(bool fActive) {
    if (fActive_ == fActive) return;
    fActive_ = fActive;
    showBackground(true);
    showTitle();
    for (const Ref<SpriteOption>& option : options_) option->setFActive(fActive);
}

void SpritePanel::showBackground(bool fFade) {
    constexpr double kFade = 600;
    if (background_) make<TweenHelper>(background_, "alpha", 1, 0, kFade)->start(0, true);
    background_ = ArtLibrary::create(fActive_ ? "MC_Payment_Panel_Active" : "MC_Payment_Panel_Inactive");
    // Index 0 puts the new background beneath the old one, which is still fading out, and beneath
    // title and tiles.
    addChildAt(background_, 0);
    if (fFade) make<TweenHelper>(background_, "alpha", 0, 1, kFade)->start();
}

void SpritePanel::showTitle() {
    constexpr double kMiddle = 28, kSize = 17;
    if (title_) title_->removeFromParent();
    TextFormat format =
        fActive_ ? Styles::textformatPayment_PanelTitle_Active : Styles::textformatPayment_PanelTitle_Inactive;
    format.size = kSize;
    title_ = addChild(TextHelper::buildDialogText(fActive_ ? titleActive_ : titleInactive_, format));
    TextHelper::scaleToSize(*title_, dxWidth - 20);
    title_->setPosition((dxWidth - title_->width()) / 2, kMiddle - title_->height() / 2);
}

void SpritePanel::setFEnabled(bool fEnabled) {
    setAlpha(fEnabled ? 1 : 0.6);
    setMouseEnabled(fEnabled);
    setMouseChildren(fEnabled);
}

SpriteOption* SpritePanel::spriteSelected() const {
    for (const Ref<SpriteOption>& option : options_) {
        if (option->fSelected()) return option.get();
    }
    return nullptr;
}

void SpritePanel::selectOption(SpriteOption* option) {
    SpriteOption* before = spriteSelected();
    // Choosing the chosen tile again ends here, so onSelection runs only on a real change.
    if (option == before) return;
    if (before) before->setFSelected(false);
    if (option) option->setFSelected(true);
    layout();
    onSelection();
}

void SpritePanel::setSpriteOptions(const std::vector<Ref<SpriteOption>>& options) {
    for (const Ref<SpriteOption>& old : options_) old->removeFromParent();
    // The old choice goes with the old tiles, and onSelection is not called for that.
    options_ = options;
    for (const Ref<SpriteOption>& option : options_) {
        option->setFActive(fActive_);
        option->listen("click", this, [this, tile = option.get()] {
            // Asked at the click, so a tile enabled later can be chosen without a new listener.
            if (tile->fEnabled()) selectOption(tile);
        });
        addChild(option);
    }
    layout();
}

void SpritePanel::layout() {
    // Two tiles 50 high in all stand at 52 and 107, as each takes its height plus the gap of 5.
    double y = kTilesTop;
    for (const Ref<SpriteOption>& option : options_) {
        option->setPosition(kTileLeft, y);
        y += option->dyHeightTotal() + kTileGap;
    }
}

double SpritePanel::yBelowTiles() const {
    // Relies on layout() having placed the last tile. With those two tiles it gives 107 + 50 + 5 =
    // 162.
    return options_.empty() ? kTilesTop : options_.back()->y() + options_.back()->dyHeightTotal() + kTileGap;
}

}  // namespace zantalia
