/*
 * Cuts a texture into three pieces for a bar or nine for a panel, so that a sprite can resize the
 * middle apart from the ends or corners. A slice holds the margins, buildTextures() applies them
 * to one texture, and buildSprite() passes the finished pieces on with the wanted size. The
 * cutting happens once, in the constructors of the pieces, so a further sprite costs no new cut.
 */
#include "client/gpu/ui/Slice.h"

#include <algorithm>

#include "client/gpu/ui/SpriteSlice.h"

namespace zantalia {

using namespace runtime;

// The pieces hold a Ref to this slice, so a caller may let go of its own, as SpriteDialogFrame
// does with the one for its highlight.
Ref<TexturesSlice> Slice3::buildTextures(const Ref<Texture>& texture) const {
    return make<TexturesSlice3>(texture, Ref<const Slice3>(this));
}

Ref<TexturesSlice> Slice9::buildTextures(const Ref<Texture>& texture) const {
    return make<TexturesSlice9>(texture, Ref<const Slice9>(this));
}

Ref<Texture> TexturesSlice::cut(double x, double y, double width, double height) const {
    SubTexture::Cut cut;
    cut.region = Rect{x, y, width, height};
    return make<SubTexture>(texture, cut);
}

TexturesSlice3::TexturesSlice3(const Ref<Texture>& texture, const Ref<const Slice3>& slice)
    : TexturesSlice(texture, slice), fHorizontal(slice->fHorizontal) {
    // An end is at least 1 long, so a margin of 0 still gives a piece with some size. A length of
    // 100 with margins 0 and 30 gives pieces of 1, 69 and 30.
    const double leading = std::max(1.0, slice->marginLeadingEdge), trailing = std::max(1.0, slice->marginTrailingEdge);
    const double inset = slice->duInsetStretchEdges;
    // Measures along the bar, whichever way it lies. The inset comes off both long sides: with 2,
    // a horizontal bar 50 high is cut from y = 2 and 46 high.
    const auto piece = [&](double from, double length) {
        return fHorizontal ? cut(from, inset, length, heightTotal - 2 * inset)
                           : cut(inset, from, widthTotal - 2 * inset, length);
    };
    const double length = fHorizontal ? widthTotal : heightTotal;
    textureLeadingEdge = piece(0, leading);
    textureMiddle = piece(leading, length - trailing - leading);
    textureTrailingEdge = piece(length - trailing, trailing);
}

Ref<SpriteSlice> TexturesSlice3::buildSprite(double width, double height, bool fFlipHorizontal, bool fFlipVertical) {
    return make<SpriteSlice3>(Ref<TexturesSlice3>(this), width, height, fFlipHorizontal, fFlipVertical);
}

TexturesSlice9::TexturesSlice9(const Ref<Texture>& texture, const Ref<const Slice9>& slice)
    : TexturesSlice(texture, slice) {
    const double left = std::max(1.0, slice->marginLeft), top = std::max(1.0, slice->marginTop);
    // Unlike left and top, right and bottom are positions and not lengths: 100 wide with a right
    // margin of 30 gives right = 70, and the right column is 100 - 70 = 30 wide.
    const double right = widthTotal - std::max(1.0, slice->marginRight);
    const double bottom = heightTotal - std::max(1.0, slice->marginBottom);
    textureTopLeft = cut(0, 0, left, top);
    textureTopMiddle = cut(left, 0, right - left, top);
    textureTopRight = cut(right, 0, widthTotal - right, top);
    textureMiddleLeft = cut(0, top, left, bottom - top);
    textureMiddle = cut(left, top, right - left, bottom - top);
    textureMiddleRight = cut(right, top, widthTotal - right, bottom - top);
    textureBottomLeft = cut(0, bottom, left, heightTotal - bottom);
    textureBottomMiddle = cut(left, bottom, right - left, heightTotal - bottom);
    textureBottomRight = cut(right, bottom, widthTotal - right, heightTotal - bottom);
}

Ref<SpriteSlice> TexturesSlice9::buildSprite(double width, double height, bool fFlipHorizontal, bool fFlipVertical) {
    return make<SpriteSlice9>(Ref<TexturesSlice9>(this), width, height, fFlipHorizontal, fFlipVertical);
}

}  // namespace zantalia
