/*
 * Holds what StyleDialog needs the full style types or the texture manifest for, and the one
 * setter of its builder that fills several fields.
 */
#include "client/gpu/ui/StyleDialog.h"

#include "client/gpu/assets/ManifestTexture.h"
#include "client/gpu/ui/Slice.h"
#include "client/gpu/ui/StyleButton.h"
#include "client/gpu/ui/StyleDropdown.h"
#include "client/gpu/ui/StyleScrollbar.h"
#include "client/gpu/ui/StyleText.h"
#include "client/gpu/ui/StyleTextinput.h"

namespace zantalia {

// The header only names the styles that the Refs point to; here they are included in full, so
// making, copying and destroying the Refs stands here.
StyleDialog::StyleDialog() = default;
StyleDialog::StyleDialog(const StyleDialog&) = default;
StyleDialog::~StyleDialog() = default;

double StyleDialog::widthBackground() const { return ManifestTexture::getWidth(txnameBackground); }

double StyleDialog::heightBackground() const { return ManifestTexture::getHeight(txnameBackground); }

BuilderStyleDialog StyleDialog::build() { return BuilderStyleDialog(StyleDialog()); }

BuilderStyleDialog StyleDialog::clone() const { return BuilderStyleDialog(*this); }

// Replaces all six values, so a 0 clears a margin that the cloned style had.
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
