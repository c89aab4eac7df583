/*
 * Draws a cut texture at a chosen size by copying its pieces, through one reused stamp image, into
 * a quad batch. A change of size, colour or textures just marks the layout as stale; validate(),
 * run before drawing and at the end of the subclass constructors, empties the batch and lets
 * layPieces() fill it again. layPieces() works in unflipped coordinates from 0 to width_ and
 * height_, and the batch's own scale and position do the mirroring.
 */
#include "client/gpu/ui/SpriteSlice.h"

#include <algorithm>

namespace zantalia {

using namespace runtime;

// A texture 100 wide at pctScale 0.5 gives tiles of 50; a width of 120 then takes two whole tiles
// and a third with across = 0.4, which is 20 wide.
void SpriteTiled::renderTiles(double x, double y, double width, double height, double pctScale, QuadBatch& quadbatch,
                              GpuImage& image) {
    const double tileWidth = image.texture()->width() * pctScale, tileHeight = image.texture()->height() * pctScale;
    // With a tile size of zero the loops below would never advance.
    if (tileWidth <= 0 || tileHeight <= 0) return;
    for (double top = 0; top < height; top += tileHeight) {
        const double down = std::min(1.0, (height - top) / tileHeight);
        for (double left = 0; left < width; left += tileWidth) {
            const double across = std::min(1.0, (width - left) / tileWidth);
            // The corners go top left, top right, bottom left, bottom right. The same across and
            // down also shorten the size below, so a last tile is cropped and not squeezed.
            image.setTexCoords({Point{0, 0}, Point{across, 0}, Point{0, down}, Point{across, down}});
            image.setPosition(x + left, y + top);
            image.setSize(tileWidth * across, tileHeight * down);
            quadbatch.addImage(image);
        }
    }
}

SpriteSlice::SpriteSlice(const Ref<TexturesSlice>& textures, const Ref<Texture>& first, double width, double height,
                         bool fFlipHorizontal, bool fFlipVertical)
    : width_(width < 0 ? textures->widthTotal : width),
      height_(height < 0 ? textures->heightTotal : height),
      slice_(textures->slice),
      texturesSlice_(textures),
      fFlipHorizontal_(fFlipHorizontal),
      fFlipVertical_(fFlipVertical),
      batch_(addChild(make<QuadBatch>())),
      stamp_(make<GpuImage>(first)) {
    batch_->setWholePixels(true);
    // A negative scale mirrors about the batch's origin, so validate() has to move that origin to
    // the far edge.
    batch_->setScale(fFlipHorizontal ? -1 : 1, fFlipVertical ? -1 : 1);
    listenToTexture(true);
}

// The batch doesn't hear when the file of its texture has come.
void SpriteSlice::listenToTexture(bool fListen) {
    const Listener onChange(this, &SpriteSlice::invalidate);
    if (fListen) {
        texturesSlice_->texture->addEventListener("change", onChange);
    } else {
        texturesSlice_->texture->removeEventListener("change", onChange);
    }
}

void SpriteSlice::invalidate() {
    fValid_ = false;
    changed();
}

void SpriteSlice::setWidth(double width) {
    // At scale 0 no layout width could give the wanted one, and the division below would fail, so
    // the call is ignored.
    if (width == this->width() || scaleX() == 0) return;
    // The width asked for is the one on screen: 300 at a scaleX of 2 or -2 is stored as 150, and
    // width() gives 300 back.
    width_ = width / std::abs(scaleX());
    invalidate();
}

void SpriteSlice::setHeight(double height) {
    if (height == this->height() || scaleY() == 0) return;
    height_ = height / std::abs(scaleY());
    invalidate();
}

void SpriteSlice::setTexturesSlice(const Ref<TexturesSlice>& textures) {
    if (textures == texturesSlice_) return;
    // Must come before the assignment, while texturesSlice_ still leads to the old texture.
    listenToTexture(false);
    texturesSlice_ = textures;
    listenToTexture(true);
    invalidate();
}

void SpriteSlice::setColor(std::uint32_t rgb) {
    // Pieces already in the batch are copies with the old colour, so they have to be laid again.
    stamp_->setColor(rgb);
    invalidate();
}

void SpriteSlice::validate() {
    if (fValid_) return;
    batch_->reset();
    // When flipped, a piece's x of 0 lands at width_ and an x of width_ lands at 0, so the picture
    // stays within the same rectangle.
    batch_->setPosition(fFlipHorizontal_ ? width_ : 0, fFlipVertical_ ? height_ : 0);
    layPieces();
    fValid_ = true;
}

void SpriteSlice::addCornerPiece(const Ref<Texture>& texture, double x, double y, double pctScaleWidth,
                                 double pctScaleHeight) {
    addSizingPiece(texture, x, y, texture->width() * pctScaleWidth, texture->height() * pctScaleHeight, false);
}

void SpriteSlice::addSizingPiece(const Ref<Texture>& texture, double x, double y, double width, double height,
                                 bool fTile) {
    // Middles without room end here. The negated test also turns away NaN.
    if (!(width > 0 && height > 0)) return;
    stamp_->setTexture(texture);
    if (fTile) {
        SpriteTiled::renderTiles(x, y, width, height, slice_->pctScale, *batch_, *stamp_);
        // The last tile may have left cut coordinates on the stamp, and the next stretched piece
        // would show just that part of its texture.
        stamp_->setTexCoords(GpuImage::kWhole);
        return;
    }
    stamp_->setPosition(x, y);
    stamp_->setSize(width, height);
    batch_->addImage(*stamp_);
}

SpriteSlice3::SpriteSlice3(const Ref<TexturesSlice3>& textures, double width, double height, bool fFlipHorizontal,
                           bool fFlipVertical)
    : SpriteSlice(textures, textures->textureLeadingEdge, width, height, fFlipHorizontal, fFlipVertical) {
    // Can't move to the base constructor, where layPieces() is still pure virtual.
    validate();
}

void SpriteSlice3::layPieces() {
    const TexturesSlice3& t = textures();
    const Texture &leading = *t.textureLeadingEdge, &trailing = *t.textureTrailingEdge;
    const double w = width_, h = height_;
    if (t.fHorizontal) {
        // The edges shrink together when they don't fit. Edges of 30 and 20 at pctScale 1 in a
        // width of 40 give s = 0.8, so x1 and x2 are both 24 and the middle is skipped; in a width
        // of 200 the middle gets 150.
        const double s = std::min(slice_->pctScale, w / (leading.width() + trailing.width()));
        // across comes from the leading edge but serves both, so the trailing edge fills the
        // height only if its texture is equally high.
        const double x1 = leading.width() * s, x2 = w - trailing.width() * s, across = h / leading.height();
        addCornerPiece(t.textureLeadingEdge, 0, 0, s, across);
        addCornerPiece(t.textureTrailingEdge, x2, 0, s, across);
        addSizingPiece(t.textureMiddle, x1, 0, x2 - x1, h, slice_->fTileMiddle);
    } else {
        const double s = std::min(slice_->pctScale, h / (leading.height() + trailing.height()));
        const double y1 = leading.height() * s, y2 = h - trailing.height() * s, across = w / leading.width();
        addCornerPiece(t.textureLeadingEdge, 0, 0, across, s);
        addCornerPiece(t.textureTrailingEdge, 0, y2, across, s);
        addSizingPiece(t.textureMiddle, 0, y1, w, y2 - y1, slice_->fTileMiddle);
    }
}

SpriteSlice9::SpriteSlice9(const Ref<TexturesSlice9>& textures, double width, double height, bool fFlipHorizontal,
                           bool fFlipVertical)
    : SpriteSlice(textures, textures->textureTopLeft, width, height, fFlipHorizontal, fFlipVertical) {
    validate();
}

void SpriteSlice9::layPieces() {
    const TexturesSlice9& t = textures();
    const double left = t.textureTopLeft->width(), right = t.textureTopRight->width();
    const double top = t.textureTopLeft->height(), bottom = t.textureBottomLeft->height();
    const double w = width_, h = height_;
    // One scale for both axes keeps the corners in proportion. Corners of 20 by 20 at pctScale 1
    // in 100 by 30 give s = 0.75: x1 = 15, x2 = 85, and y1 = y2 = 15, so the middle row vanishes.
    const double s = std::min({slice_->pctScale, w / (left + right), h / (top + bottom)});
    const double x1 = left * s, x2 = w - right * s, y1 = top * s, y2 = h - bottom * s;
    addCornerPiece(t.textureTopLeft, 0, 0, s, s);
    addCornerPiece(t.textureTopRight, x2, 0, s, s);
    addCornerPiece(t.textureBottomLeft, 0, y2, s, s);
    addCornerPiece(t.textureBottomRight, x2, y2, s, s);
    addSizingPiece(t.textureTopMiddle, x1, 0, x2 - x1, y1, slice_->fTileEdges);
    addSizingPiece(t.textureBottomMiddle, x1, y2, x2 - x1, h - y2, slice_->fTileEdges);
    addSizingPiece(t.textureMiddleLeft, 0, y1, x1, y2 - y1, slice_->fTileEdges);
    addSizingPiece(t.textureMiddleRight, x2, y1, w - x2, y2 - y1, slice_->fTileEdges);
    addSizingPiece(t.textureMiddle, x1, y1, x2 - x1, y2 - y1, slice_->fTileMiddle);
}

}  // namespace zantalia
