/*
 * Settles the sizes of button styles when their builder finishes them, and makes from a finished
 * style the frame that one button shows in its four states. The builder's finish() copies its
 * style and calls complete() on the copy before sharing it as const, so limits are checked once
 * and not for each button. createState() can then serve many buttons from one style: it fills gaps
 * in colours or textures from other states and leaves the size to setFrameSize().
 */
#include "client/gpu/ui/StyleButton.h"

#include "client/core/helpers/Assert.h"
#include "client/gpu/assets/ManifestTexture.h"
#include "client/ui/Kbutton.h"

namespace zantalia {

using namespace runtime;

// Copies do not pass through here, so a clone keeps the sound of its source, also when that is
// none.
StyleButton::StyleButton() : ksoundClick(KsoundButton::STANDARD()) {}

// A limit of 0 counts as set. With a minimum of 50, a length of 30 becomes 50, and so does an
// unset length of -1.
static double enforceMinMax(double length, double min, double max) {
    if (min >= 0 && length < min) return min;
    return max >= 0 && length > max ? max : length;
}

double StyleButton::enforceWidthMinMax(double width) const { return enforceMinMax(width, widthMin, widthMax); }

double StyleButton::enforceHeightMinMax(double height) const { return enforceMinMax(height, heightMin, heightMax); }

// A pair with an unset side passes. A colour style whose default is out of range fails here, while
// a texture style has moved its default into the limits before.
void StyleButton::checkSizes() const {
    const auto inOrder = [](double less, double more) { return less < 0 || more < 0 || less <= more; };
    Assert::check(inOrder(widthMin, widthMax), "Minimum width cannot exceed maximum width");
    Assert::check(inOrder(heightMin, heightMax), "Minimum height cannot exceed maximum height");
    Assert::check(inOrder(widthMin, widthDefault), "Default width cannot be less than the minimum width");
    Assert::check(inOrder(widthDefault, widthMax), "Default width cannot be larger than the maximum width");
    Assert::check(inOrder(heightMin, heightDefault), "Default height cannot be less than the minimum height");
    Assert::check(inOrder(heightDefault, heightMax), "Default height cannot be larger than the maximum height");
}

// Limits apply only to sizes that come from content: 200 wide with margins of 40 on both sides
// gives 280, or 250 if widthMax is 250, but a given width of 300 stays 300.
void StyleButton::setFrameSize(gpu::Buttonstate& frame, double width, double height,
                               const DisplayObject* dobContent) const {
    if (width < 0) {
        width = dobContent ? enforceWidthMinMax(dobContent->width() + marginLeft + marginRight) : widthDefault;
    }
    if (height < 0) {
        height = dobContent ? enforceHeightMinMax(dobContent->height() + marginTop + marginBottom) : heightDefault;
    }
    // Still below 0 without a given size, content or default; the frame then keeps the size that
    // it was made with.
    if (width >= 0) frame.setWidth(width);
    if (height >= 0) frame.setHeight(height);
}

// --- colours ---

BuilderStyleButtonColors StyleButtonColors::build() {
    // Only new colour styles begin in lilac; clones keep their colour, and texture styles begin
    // with the field's white.
    constexpr std::uint32_t kLilac = 0xDDD0F4;
    return BuilderStyleButtonColors(StyleButtonColors()).colorUp(kLilac);
}

BuilderStyleButtonColors StyleButtonColors::clone(const StyleButtonColors& style) {
    return BuilderStyleButtonColors(style);
}

gpu::Buttonstate::PerState<gpu::Buttonstate::Color> StyleButtonColors::colors() const {
    // Over is settled first because Down falls back to it. alphaOver is a plain number and does
    // not follow alphaUp: with only alphaUp set to 0.5, Over and Down stay at 1 and Disabled gets
    // 0.5.
    const std::uint32_t over = colorOver.value_or(colorUp);
    return {{{colorUp, alphaUp},
             {colorDown.value_or(over), alphaDown.value_or(alphaOver)},
             {over, alphaOver},
             {colorDisabled.value_or(colorUp), alphaDisabled.value_or(alphaUp)}}};
}

Ref<gpu::Buttonstate> StyleButtonColors::createState(Autocleaner*, double width, double height,
                                                     const DisplayObject* dobContent) const {
    Assert::check(width > 0 || widthDefault > 0 || dobContent,
                  "Specified width and widthDefault cannot both be < 0 and dobContent == null");
    Assert::check(height > 0 || heightDefault > 0 || dobContent,
                  "Specified height and heightDefault cannot both be < 0 and dobContent == null");
    auto frame = make<gpu::ButtonstateQuad>(colors());
    setFrameSize(*frame, width, height, dobContent);
    return frame;
}

// --- textures ---

BuilderStyleButtonTx StyleButtonTx::build() { return BuilderStyleButtonTx(StyleButtonTx()); }

BuilderStyleButtonTx StyleButtonTx::clone(const StyleButtonTx& style) { return BuilderStyleButtonTx(style); }

// Puts back the sizes from before complete(). If a style took 300 from its texture, its clone
// begins at -1 again, and so takes the width of a new txnameUp instead of keeping 300.
BuilderStyleButtonTx::BuilderStyleButtonTx(const StyleButtonTx& style) : BuilderStyleButton(style) {
    const Point given = style.sizeGiven_.value_or(Point{style.widthDefault, style.heightDefault});
    style_.widthDefault = given.x;
    style_.heightDefault = given.y;
}

double StyleButtonTx::widthTx() const { return ManifestTexture::getWidth(txnameUp); }

double StyleButtonTx::heightTx() const { return ManifestTexture::getHeight(txnameUp); }

void StyleButtonTx::complete() {
    // Has to come first, as the next lines overwrite the defaults.
    sizeGiven_ = Point{widthDefault, heightDefault};
    // Here 0 counts as unset too. The manifest is asked only for a side that is missing.
    if (widthDefault <= 0 && !txnameUp.empty()) widthDefault = widthTx();
    if (heightDefault <= 0 && !txnameUp.empty()) heightDefault = heightTx();
    // A texture 300 wide under a widthMax of 200 gives 200, so checkSizes() accepts it.
    widthDefault = enforceWidthMinMax(widthDefault);
    heightDefault = enforceHeightMinMax(heightDefault);
    checkSizes();
}

Ref<gpu::Buttonstate> StyleButtonTx::createState(Autocleaner* autocleaner, double width, double height,
                                                 const DisplayObject* dobContent) const {
    // finish() lets a style without a texture through, so this stops it when a button needs its
    // frame.
    Assert::check(!txnameUp.empty(), "txnameUp is not specified");
    const auto or_ = [](const std::string& txname, const std::string& other) {
        return txname.empty() ? other : txname;
    };
    const std::string over = or_(txnameOver, txnameUp);
    auto frame = make<gpu::ButtonstateTx>(
        autocleaner,
        gpu::ButtonstateTx::Look{
            .txnames = {txnameUp, or_(txnameDown, over), over, or_(txnameDisabled, txnameUp)},
            .colors = colors(),
            .slice = slice,
            .fFlipHorizontal = fFlipHorizontal,
            .fFlipVertical = fFlipVertical});
    setFrameSize(*frame, width, height, dobContent);
    return frame;
}

}  // namespace zantalia
