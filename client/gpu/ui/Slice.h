#pragma once
#include "runtime/Texture.h"

namespace zantalia {

using runtime::Ref;

class SpriteSlice;
class TexturesSlice;

// How a texture is cut so that it can be drawn at any size while its ends or corners keep their look. Lengths are in
// the texture's units.
class SliceBase : public runtime::Shared {
public:
    const double pctScale;  // of the pieces that keep their size, and of tiles
    const bool fTileMiddle, fTileEdges;

    virtual Ref<TexturesSlice> buildTextures(const Ref<runtime::Texture>& texture) const = 0;

protected:
    SliceBase(double pctScale, bool fTileMiddle, bool fTileEdges)
        : pctScale(pctScale), fTileMiddle(fTileMiddle), fTileEdges(fTileEdges) {}
};

// A bar: it stretches between its two ends.
class Slice3 : public SliceBase {
public:
    explicit Slice3(double marginLeadingEdge, double marginTrailingEdge, bool fHorizontal = true, double pctScale = 1,
                    bool fTileMiddle = false, bool fTileEdges = false, double duInsetStretchEdges = 0)
        : SliceBase(pctScale, fTileMiddle, fTileEdges),
          marginLeadingEdge(marginLeadingEdge),
          marginTrailingEdge(marginTrailingEdge),
          fHorizontal(fHorizontal),
          duInsetStretchEdges(duInsetStretchEdges) {}

    const double marginLeadingEdge, marginTrailingEdge;
    const bool fHorizontal;
    const double duInsetStretchEdges;  // left out along both long sides

    Ref<TexturesSlice> buildTextures(const Ref<runtime::Texture>& texture) const override;
};

// A panel: it stretches between its four corners.
class Slice9 : public SliceBase {
public:
    Slice9(double marginLeft, double marginTop, double marginRight, double marginBottom, double pctScale = 1,
           bool fTileMiddle = false, bool fTileEdges = false)
        : SliceBase(pctScale, fTileMiddle, fTileEdges),
          marginLeft(marginLeft),
          marginTop(marginTop),
          marginRight(marginRight),
          marginBottom(marginBottom) {}

    const double marginLeft, marginTop, marginRight, marginBottom;

    Ref<TexturesSlice> buildTextures(const Ref<runtime::Texture>& texture) const override;
};

// The pieces of one texture, for any number of sprites. They share its pixels, which stay the texture's.
class TexturesSlice : public runtime::Shared {
public:
    const double widthTotal, heightTotal;
    const Ref<runtime::Texture> texture;
    const Ref<const SliceBase> slice;

    // A width or height below 0 is the texture's.
    virtual Ref<SpriteSlice> buildSprite(double width = -1, double height = -1, bool fFlipHorizontal = false,
                                         bool fFlipVertical = false) = 0;

protected:
    TexturesSlice(const Ref<runtime::Texture>& texture, const Ref<const SliceBase>& slice)
        : widthTotal(texture->width()), heightTotal(texture->height()), texture(texture), slice(slice) {}
    Ref<runtime::Texture> cut(double x, double y, double width, double height) const;
};

class TexturesSlice3 : public TexturesSlice {
public:
    TexturesSlice3(const Ref<runtime::Texture>& texture, const Ref<const Slice3>& slice);
    Ref<SpriteSlice> buildSprite(double width = -1, double height = -1, bool fFlipHorizontal = false,
                                 bool fFlipVertical = false) override;

    const bool fHorizontal;
    Ref<runtime::Texture> textureLeadingEdge, textureMiddle, textureTrailingEdge;
};

class TexturesSlice9 : public TexturesSlice {
public:
    TexturesSlice9(const Ref<runtime::Texture>& texture, const Ref<const Slice9>& slice);
    Ref<SpriteSlice> buildSprite(double width = -1, double height = -1, bool fFlipHorizontal = false,
                                 bool fFlipVertical = false) override;

    Ref<runtime::Texture> textureTopLeft, textureTopMiddle, textureTopRight;
    Ref<runtime::Texture> textureMiddleLeft, textureMiddle, textureMiddleRight;
    Ref<runtime::Texture> textureBottomLeft, textureBottomMiddle, textureBottomRight;
};

}  // namespace zantalia
