/*
 * Builds the backdrop of a dialog and keeps its header in order. The style decides what the
 * background is: a plain quad, an image or a sliced sprite. Title, help button and back button may
 * come and go separately, and the methods that add, change or remove one end in layoutHeader(),
 * which sets out the whole row again. Width and height are taken from the background, so the
 * header has no part in them.
 */
#include "client/gpu/ui/SpriteDialogFrame.h"

#include <stdexcept>

#include "client/core/helpers/Assert.h"
#include "client/gpu/assets/Txman.h"
#include "client/gpu/ui/Label.h"
#include "client/gpu/ui/SpriteSlice.h"
#include "client/ui/Layr.h"

namespace zantalia {

using namespace runtime;

// The background is built in the initializer list and reads style_ there, so style_ has to stay
// declared before background_.
SpriteDialogFrame::SpriteDialogFrame(
    Autocleaner* autocleaner, const Ref<const StyleDialog>& style, Txman& txman, double widthFrame, double heightFrame,
    const std::optional<FString>& title, bool fHeader)
    : autocleaner_(autocleaner), style_(style), background_(buildBackground(txman, widthFrame, heightFrame)) {
    // Added first, so that the highlight and the header are drawn over it.
    addChild(background_);
    setColorBackground(style->colorBackground);
    if (fHeader && !style->txnameHighlight.empty()) {  // as high as it is, from edge to edge
        // The ends of 40 keep their look while the middle takes up the rest of the width. No
        // height is passed, which means the texture's own.
        const auto slice = make<Slice3>(40, 40, true);
        highlight_ = addChild(slice->buildTextures(txman.create(style->txnameHighlight))->buildSprite(widthFrame));
    }
    setStTitle(title);
}

Ref<DisplayObject> SpriteDialogFrame::buildBackground(Txman& txman, double width, double height) const {
    // Without a texture name there is nothing to cut or load, so a quad carries the colour. A name
    // without a slice gives an image whose whole area stretches.
    if (style_->txnameBackground.empty()) return make<GpuQuad>(width, height);
    if (!style_->sliceBackground) return txman.createImage(style_->txnameBackground, width, height);
    return style_->sliceBackground->buildTextures(txman.create(style_->txnameBackground))->buildSprite(width, height);
}

void SpriteDialogFrame::setWidth(double width) {
    // The header isn't laid out again, as its row starts from the left margin and doesn't depend
    // on the width.
    background_->setWidth(width);
    if (highlight_) highlight_->setWidth(width);
}

std::uint32_t SpriteDialogFrame::colorBackground() const {
    if (auto slice = dynamic_cast<SpriteSlice*>(background_.get())) return slice->color();
    if (auto quad = dynamic_cast<GpuQuad*>(background_.get())) return quad->color();
    throw std::logic_error("Unknown background type");
}

void SpriteDialogFrame::setColorBackground(std::uint32_t color) {
    // The background is held as a plain DisplayObject, so its kind is found by casting. A new kind
    // in buildBackground() needs a branch here and in colorBackground(), or the constructor
    // throws.
    if (auto slice = dynamic_cast<SpriteSlice*>(background_.get())) return slice->setColor(color);
    if (auto quad = dynamic_cast<GpuQuad*>(background_.get())) return quad->setColor(color);
    throw std::logic_error("Unknown background type");
}

void SpriteDialogFrame::setStTitle(const std::optional<FString>& title) {
    // No title removes the label and disposes of it, while an empty text keeps one. A label that
    // exists is reused for the new text.
    if (!title) {
        if (labelTitle_) removeChild(std::exchange(labelTitle_, nullptr), true);
    } else if (labelTitle_) {
        labelTitle_->setSt(*title);
    } else {
        labelTitle_ = make<Label>(this, *title, style_->styleTitle);
        labelTitle_->setTouchable(false);
    }
    // Needed for a changed text too, since its width moves the help button behind it.
    layoutHeader();
}

void SpriteDialogFrame::setFEnabled(bool fEnabled) {
    if (buttonHelp_) buttonHelp_->setFEnabled(fEnabled);
    if (buttonBack_) buttonBack_->setFEnabled(fEnabled);
}

void SpriteDialogFrame::addHelpButton(const Ref<const StyleButton>& styleButton, const Button::Function& onClick) {
    Assert::check(!buttonHelp_, "Help button has already been added.  This should only be done one time.");
    // Keeps the first button if execution goes on after a failed check.
    if (buttonHelp_) return;
    buttonHelp_ =
        make<Button>(this, styleButton, nullptr, styleButton->widthDefault, styleButton->heightDefault, onClick);
    layoutHeader();
}

void SpriteDialogFrame::addBackButton(const Ref<Button>& button) {
    Assert::check(bool(button), "Cannot add null back button");
    Assert::check(!buttonBack_, "Back button has already been added.  This should only be done one time.");
    if (!button || buttonBack_) return;
    // From here on the frame decides over the caller's button: removeBackButton() disposes of it.
    buttonBack_ = button;
    layoutHeader();
}

void SpriteDialogFrame::removeBackButton() {
    if (!buttonBack_) return;
    // The member is cleared before the layout runs, so the row closes up and another back button
    // can be added.
    removeChild(std::exchange(buttonBack_, nullptr), true);
    layoutHeader();
}

void SpriteDialogFrame::layoutHeader() {
    // Objects and gaps stand in one list, in order from the left. With a left margin of 30, a back
    // button 60 wide and a gap of 20, the title starts at 110. The gap before the help button is
    // added just when there is a title to part it from.
    Layr::List header;
    if (buttonBack_) header.insert(header.end(), {buttonBack_, style_->dxBackButton});
    if (labelTitle_) header.push_back(labelTitle_);
    if (buttonHelp_ && labelTitle_) header.push_back(style_->dxHelpButton);
    if (buttonHelp_) header.push_back(buttonHelp_);
    // Centers the row within the top margin: a margin of 80 puts its middle at 40.
    Layr::centerY(style_->marginTop / 2, header, this);
    Layr::listH(Layr::Left, style_->marginLeft, header);
}

}  // namespace zantalia
