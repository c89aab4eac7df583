/*
 * Builds a framed dialog around any content and carries it from showing to disposal. The
 * constructor adds margins and frame thickness to the content size, then makes the frame, the
 * container and, if the style has one, the close button. Bottom buttons and top right items are
 * kept in vectors and laid out anew on each change. Closing fires trig_close and then, by default,
 * removes the dialog with disposal. Listeners and removal can drop the last reference, so
 * remove(), close() and dispose() each hold one.
 */
#include "client/gpu/ui/Dialog.h"

#include <stdexcept>

#include "client/core/helpers/Assert.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/gpu/assets/TxShared.h"
#include "client/gpu/assets/Txman.h"
#include "client/gpu/ui/ButtonText.h"
#include "client/gpu/ui/Kmodal.h"
#include "client/gpu/ui/SpriteDialogFrame.h"
#include "client/ui/Layr.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

Dialog::Dialog(Autocleaner* autocleanerParent, const Ref<const StyleDialog>& style, const Dob& dobContent,
               double widthContent, double heightContent, const std::optional<FString>& title, bool fBottomButtons,
               bool fHeader)
    : style_(style),
      fHeader_(fHeader),
      fBottomButtons_(fBottomButtons),
      autoclean_(make<Autoclean>(autocleanerParent, this)),
      txman_(make<Txman>(*this)) {
    // Escape does the same as the close button, so a dialog whose style has none ignores the key.
    listen("escape", this, [this] {
        if (buttonClose_) onButtonClose();
    });
    if (!style->txnameAtlas.empty()) txman_->useAtlas(style->txnameAtlas);
    Assert::check(fHeader || !title, "Does not make sense to have a title without a header");
    // A missing size is read from dobContent below, so null content needs both sizes given. The
    // throw keeps the null from being dereferenced even if the check returns.
    if (!dobContent && (widthContent < 0 || heightContent < 0)) {
        constexpr char kFault[] = "Cannot autosize to content when dobContent == null";
        Assert::check(false, kFault);
        throw std::invalid_argument(kFault);
    }
    if (widthContent < 0) widthContent = dobContent->width();
    if (heightContent < 0) heightContent = dobContent->height();
    // The frame encloses the content plus margin and frame thickness on each side. With 800 of
    // content, side margins of 40 and a thickness of 10, left and right are 50 each and widthFrame
    // is 900.
    const double left = style->marginLeft + style->dxFrameThickness;
    const double right = style->marginRight + style->dxFrameThickness;
    const double top = marginTop() + style->dyFrameThickness, bottom = marginBottom() + style->dyFrameThickness;
    const double widthFrame = left + widthContent + right, heightFrame = top + heightContent + bottom;

    frame_ = make<SpriteDialogFrame>(this, style, *txman_, widthFrame, heightFrame, title, fHeader);
    container_ = addChild(make<SpriteContentContainer>(
        frame_, dobContent, widthFrame, heightFrame, SpriteContentContainer::Margins{left, top, right, bottom}));
    if (style->styleButtonClose) {
        buttonClose_ = mkButton(style->styleButtonClose, nullptr, -1, -1, {this, &Dialog::onButtonClose});
        buttonClose_->setName("close");
        // Aligned with the frame's top right corner first, then moved by the style's offsets. In a
        // frame 900 wide, a button 80 wide goes to x 820, and a dxCloseButton of 20 makes it stick
        // out by 20.
        Layr::alignX(Layr::Right, widthFrame, buttonClose_, this);
        Layr::alignY(Layr::Top, 0, buttonClose_);
        buttonClose_->setPosition(buttonClose_->x() + style->dxCloseButton, buttonClose_->y() + style->dyCloseButton);
    }
}

Dialog::~Dialog() = default;

// --- sizes ---

double Dialog::computeContentWidth(double width, const StyleDialog& style) {
    return width - style.marginLeft - style.marginRight - style.dxFrameThicknessTotal();
}

double Dialog::computeContentHeight(double height, const StyleDialog& style, bool fHeader, bool fBottomButtons) {
    return height - (fHeader ? style.marginTop : style.marginTopNoHeader) -
           (fBottomButtons ? style.marginBottomButtons : style.marginBottom) - style.dyFrameThicknessTotal();
}

static constexpr double kdxFullscreen = 2880, kdyFullscreen = 2160, kduScreenEdge = 40;

double Dialog::computeFullscreenContentWidth(const StyleDialog& style) {
    return computeContentWidth(kdxFullscreen - 2 * std::max(kduScreenEdge, style.dxCloseButton), style);
}

double Dialog::computeFullscreenContentHeight(const StyleDialog& style, bool fHeader, bool fBottomButtons) {
    // The top gives way to a close button that rises more than 40 above the frame, while the
    // bottom keeps 40. A dyCloseButton of -60 leaves 2160 - 60 - 40 = 2060, one of -10 leaves
    // 2080.
    const double height = kdyFullscreen + std::min(-kduScreenEdge, style.dyCloseButton) - kduScreenEdge;
    return computeContentHeight(height, style, fHeader, fBottomButtons);
}

const Dialog::Dob& Dialog::dobContent() const { return container_->dobContent(); }

GpuSprite* Dialog::spriteContent() const { return dynamic_cast<GpuSprite*>(dobContent().get()); }

void Dialog::setSpriteContent(const Ref<GpuSprite>& content) { container_->setDobContent(content); }

std::uint32_t Dialog::colorBackground() const { return frame_->colorBackground(); }

void Dialog::setColorBackground(std::uint32_t color) { frame_->setColorBackground(color); }

double Dialog::widthContent() const { return container_->widthContent(); }

double Dialog::heightContent() const { return container_->heightContent(); }

// Scaled, unlike the sizes that the layout code takes from the container and the frame, since that
// code places children in the dialog's own coordinates.
double Dialog::width() const { return container_->width() * scaleX(); }

double Dialog::height() const { return container_->height() * scaleY(); }

void Dialog::setStTitle(const std::optional<FString>& title) { frame_->setStTitle(title); }

// --- from showing to disposal ---

void Dialog::showModal(const Ref<Kmodal>& kmodal) {
    if (stageGlobal()) stageGlobal()->endPress();
    // Set before add(), so that a remove() during it already goes through the Kmodal.
    kmodal_ = kmodal;
    kmodal_->add(*this);
    // The close button rises above the frame.
    if (style_->dyCloseButton < 0) setY(y() - style_->dyCloseButton / 2);
}

void Dialog::remove(bool fDispose) {
    const Ref<Dialog> keep(this);
    // kmodal_ is cleared before the call, so a remove() that comes back from it, for instance out
    // of dispose(), does not enter the Kmodal a second time.
    if (const Ref<Kmodal> kmodal = std::exchange(kmodal_, nullptr)) return kmodal->remove(*this, fDispose);
    if (parent()) removeFromParent(fDispose);
}

void Dialog::close() {
    const Ref<Dialog> keep(this);
    triggers_.fire(trig_close);
    // Read after the listeners have run, so one of them can still set it to false and keep the
    // dialog.
    if (fAutoRemoveAndDisposeOnClose) remove(true);
}

void Dialog::onButtonClose() {
    triggers_.fire(trig_buttonClose);
    close();
}

void Dialog::dispose() {
    const Ref<Dialog> keep(this);
    SpriteXAbstract::dispose();
    // Passes false because disposal is already under way; this only takes the dialog off the
    // Kmodal or its parent.
    remove(false);
    // The member is emptied first, so a repeated dispose() does not clean the scope twice. The
    // texture manager is let go only after the scope has been disposed.
    if (autoclean_) std::exchange(autoclean_, nullptr)->dispose(this);
    triggers_.dispose();
    txman_ = nullptr;
}

// --- header ---

void Dialog::addHelpButton(const Button::Function& onClick) {
    Assert::check(bool(style_->styleButtonHelp), "You must specify a styleButtonHelp if you want a help button");
    Assert::check(bool(onClick), "Callback for help button must be specified");
    if (style_->styleButtonHelp) frame_->addHelpButton(style_->styleButtonHelp, onClick);
}

void Dialog::addBackButton(const Button::Function& onClick) {
    const Ref<const StyleButton>& style = style_->styleButtonBack;
    Assert::check(bool(style), "You must specify a styleButtonBack if you want a back button");
    Assert::check(bool(onClick), "Callback for back button must be specified");
    if (style) addCustomBackButton(mkButton(style, nullptr, style->widthDefault, style->heightDefault, onClick));
}

void Dialog::addCustomBackButton(const Ref<Button>& button) { frame_->addBackButton(button); }

void Dialog::removeBackButton() { frame_->removeBackButton(); }

void Dialog::addTopRightDob(const Dob& dob) {
    // The newest item goes to the left end and the whole row is placed again. With the close
    // button at x 840 the row ends at 800, and items 100 and 60 wide, added in that order, start
    // at 700 and 620.
    constexpr double kGap = 20, kGapToClose = 40;
    rgdobTopRight_.insert(rgdobTopRight_.begin(), dob);
    Layr::List row;
    for (const Dob& one : rgdobTopRight_) {
        if (!row.empty()) row.push_back(kGap);
        row.push_back(one);
    }
    const double right = buttonClose_ ? buttonClose_->x() - kGapToClose : container_->width() - style_->marginRight;
    Layr::listH(Layr::Right, right, row, this);
    Layr::centerY(style_->marginTop / 2, row);
}

// --- the row below ---

void Dialog::setClosing(Button& button, bool fCloseWhenClicked) {
    if (fCloseWhenClicked) {
        button.triggers()->add(button.trig_clicked, this, &Dialog::close);
    } else {
        button.triggers()->remove(button.trig_clicked, this, &Dialog::close);
    }
}

// The constructor fixes the bottom margin, so fBottomButtons must have been set there. With the
// default side, adding confirm and then cancel puts cancel on the left. A button already in the
// row comes back as it is, and fCloseWhenClicked is then ignored.
Ref<Button> Dialog::addBottomButton(const Ref<Button>& button, bool fCloseWhenClicked, bool fAddToLeft) {
    Assert::check(fBottomButtons_, "fBottomButtons should be set to true in the dialog constructor");
    const bool fThere = std::find(rgbuttonBottom_.begin(), rgbuttonBottom_.end(), button) != rgbuttonBottom_.end();
    Assert::check(
        !fThere, "Cannot add the same button more than once.  Was it removed without using removeBottomButton?");
    if (fThere) return button;
    rgbuttonBottom_.insert(fAddToLeft ? rgbuttonBottom_.begin() : rgbuttonBottom_.end(), button);
    layoutBottomButtons();
    setClosing(*button, fCloseWhenClicked);
    return button;
}

void Dialog::removeBottomButton(const Ref<Button>& button) {
    const auto found = std::find(rgbuttonBottom_.begin(), rgbuttonBottom_.end(), button);
    Assert::check(found != rgbuttonBottom_.end(), "Cannot find button to remove");
    if (found == rgbuttonBottom_.end()) return;
    // Holds the button, because the iterator is no longer valid after erase() and the steps below
    // still need it.
    const Ref<Button> removed = *found;
    rgbuttonBottom_.erase(found);
    removeChild(removed);
    setClosing(*removed, false);
    layoutBottomButtons();
}

void Dialog::replaceBottomButton(const Ref<Button>& buttonOld, const Ref<Button>& buttonNew, bool fCloseWhenClicked) {
    const auto found = std::find(rgbuttonBottom_.begin(), rgbuttonBottom_.end(), buttonOld);
    Assert::check(found != rgbuttonBottom_.end(), "Cannot find button to replace");
    if (found == rgbuttonBottom_.end()) return;
    // The new button takes the old one's place in the row and must not be null. The row is laid
    // out again because the widths may differ.
    const Ref<Button> replaced = std::exchange(*found, buttonNew);
    removeChild(replaced);
    setClosing(*replaced, false);
    layoutBottomButtons();
    setClosing(*buttonNew, fCloseWhenClicked);
}

void Dialog::layoutBottomButtons() {
    Layr::List row;
    for (const Ref<Button>& button : rgbuttonBottom_) {
        if (!row.empty()) row.push_back(style_->dxBottomButtonSpacing);
        row.push_back(button);
    }
    // The row ends at the right margin. In a frame 900 wide with marginRight 40 and a spacing of
    // 20, buttons 200 and 240 wide start at 400 and 620.
    Layr::listH(Layr::Right, frame_->width() - style_->marginRight, row, this);
    Layr::centerY(frame_->height() - marginBottom() / 2, row);
}

Ref<Button> Dialog::addConfirmButton(const std::optional<FString>& st, bool fCloseWhenClicked,
                                     const Button::Function& onClick) {
    // Only an absent text gives the default; an empty one is kept.
    const FString text = st ? *st : FString(LS("fx.button.ok"));
    return addBottomButton(mkButtonText(style_->styleButtonConfirm, text, -1, -1, onClick), fCloseWhenClicked);
}

Ref<Button> Dialog::addCancelButton(const std::optional<FString>& st, bool fCloseWhenClicked,
                                    const Button::Function& onClick) {
    const FString text = st ? *st : FString(LS("fx.button.cancel"));
    return addBottomButton(mkButtonText(style_->styleButtonCancel, text, -1, -1, onClick), fCloseWhenClicked);
}

Ref<Button> Dialog::addBuyButtonCoins(double coin, bool fCloseWhenClicked, const Button::Function& onClick) {
    return addBottomButton(
        mkButtonIconNumber(style_->styleButtonBuy, TxShared::Icons.coin_medium, coin, -1, -1, onClick),
        fCloseWhenClicked);
}

Ref<Button> Dialog::addBuyButtonGems(int gem, bool fCloseWhenClicked, const Button::Function& onClick) {
    return addBottomButton(mkButtonIconNumber(style_->styleButtonBuy, TxShared::Icons.gem_medium, gem, -1, -1, onClick),
                           fCloseWhenClicked);
}

}  // namespace zantalia
