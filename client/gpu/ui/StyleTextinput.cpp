/*
 * Completes a text input's style after checking that word wrap and vertical alignment agree with
 * fMultiline.
 */
#include "client/gpu/ui/StyleTextinput.h"

#include "client/core/helpers/Assert.h"

namespace zantalia {

Ref<const StyleTextinput> BuilderStyleTextinput::finish() const {
    // Without a text style there is nothing to compare, and Textinput rejects such a style itself.
    if (style_.styleText) {
        const bool fWordWrap = style_.styleText->ktextfit.fWordWrap, fTop = style_.styleText->kalignY == Kalign::Top;
        Assert::check(!fWordWrap || style_.fMultiline,
                      "We do not support word wrapping unless the Textinput has multi-line enabled.");
        Assert::check(!style_.fMultiline || fTop, "If we are multiline then we must use Kalign.Top.");
    }
    return StyleBuilder::finish();
}

}  // namespace zantalia
