/*
 * Holds the parts of a dialog's style that need other headers: its special members, the size of
 * its background, and the margins of its builder. A style starts from build() or clone() and is
 * then changed through the builder.
 */
#include "client/gpuui/StyleDialog.h"

#include "client/assets/gpu/ManifestTexture.h"
#include "client/gpuui/Slice.h"
#include "client/gpuui/StyleButton.h"
#include "client/gpuui/StyleDropdown.h"
#include "client/gpuui/StyleScrollbar.h"
#include "client/gpuui/StyleText.h"
#include "client/gpuui/StyleTextinput.h"

namespace zantalia {

StyleDialog::StyleDialog() = default;
StyleDialog::StyleDialog(const StyleDialog&) = default;
StyleDialog::~StyleDialog() = default;

// Looked up by name at each call and not stored, so the answer depends on the manifest at that
// moment.
double StyleDialog::widthBackground() const {
    return ManifestTexture::getWidth(txnameBackground);
}

double StyleDialog::heightBackground() const {
    return ManifestTexture::getHeight(txnameBackground);
}

BuilderStyleDialog StyleDialog::build() {
    return BuilderStyleDialog(StyleDialog());
}

BuilderStyleDialog StyleDialog::clone() const {
    return BuilderStyleDialog(*this);
}

// Six plain numbers are easily swapped: the top margin without a header comes third, before the
// right one.
BuilderStyleDialog& BuilderStyleDialog::margins(double marginLeft, double marginTop, double marginTopNoHeader,
                                                double marginRight, double marginBottom, double marginBottomButtons) {
    style_.marginLeft = marginLeft;
    style_.marginTop = marginTop;
    style_.marginTopNoHeader = marginTopNoHeader;
    style_.marginRight = marginRight;
    style_.marginBottom = marginBottom;
    style_.marginBottomButtons = marginBottomButtons;
    return *this;
}

}  // namespace zantalia
