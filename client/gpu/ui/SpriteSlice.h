#pragma once
#include "client/gpu/ui/Slice.h"
#include "runtime/GpuSprite.h"

namespace zantalia {

// Lays itself out late, once for many changes.
class Validating {
public:
    virtual ~Validating() = default;
    virtual bool fValid() const = 0;
    virtual void validate() = 0;
};

class Colorable {
public:
    virtual ~Colorable() = default;
    virtual void setColor(std::uint32_t rgb) = 0;
};

class SpriteTiled {
public:
    // Covers the rectangle with copies of the image's texture, from its top left corner; the last ones are cut. The
    // image's texture coordinates are changed afterwards.
    static void renderTiles(double x, double y, double width, double height, double pctScale,
                            runtime::QuadBatch& quadbatch, runtime::GpuImage& image);
};

// A cut texture drawn at a size: its width and height lay the pieces out anew and never scale them as a whole.
class SpriteSlice : public runtime::GpuSprite, public Validating, public Colorable {
public:
    double width() const override { return width_ * std::abs(scaleX()); }
    double height() const override { return height_ * std::abs(scaleY()); }
    void setWidth(double width) override;
    void setHeight(double height) override;

    const Ref<TexturesSlice>& texturesSlice() const { return texturesSlice_; }
    std::uint32_t color() const { return stamp_->color(); }
    void setColor(std::uint32_t rgb) override;

    bool fValid() const override { return fValid_; }
    void validate() override;

protected:
    SpriteSlice(const Ref<TexturesSlice>& textures, const Ref<runtime::Texture>& first, double width, double height,
                bool fFlipHorizontal, bool fFlipVertical);

    void setTexturesSlice(const Ref<TexturesSlice>& textures);
    virtual void layPieces() = 0;
    void addCornerPiece(const Ref<runtime::Texture>& texture, double x, double y, double pctScaleWidth,
                        double pctScaleHeight);
    void addSizingPiece(const Ref<runtime::Texture>& texture, double x, double y, double width, double height,
                        bool fTile);
    void beforeDraw() override { validate(); }

    double width_, height_;             // as it is laid out
    const Ref<const SliceBase> slice_;  // gives scale and tiling also after the textures were replaced

private:
    void invalidate();
    void listenToTexture(bool fListen);

    Ref<TexturesSlice> texturesSlice_;
    const bool fFlipHorizontal_, fFlipVertical_;
    bool fValid_ = false;
    Ref<runtime::QuadBatch> batch_;
    Ref<runtime::GpuImage> stamp_;  // is given each piece in turn and copied into the batch
};

class SpriteSlice3 : public SpriteSlice {
public:
    explicit SpriteSlice3(const Ref<TexturesSlice3>& textures, double width = -1, double height = -1,
                          bool fFlipHorizontal = false, bool fFlipVertical = false);
    TexturesSlice3& textures() const { return static_cast<TexturesSlice3&>(*texturesSlice()); }
    void setTextures(const Ref<TexturesSlice3>& textures) { setTexturesSlice(textures); }

protected:
    void layPieces() override;
};

class SpriteSlice9 : public SpriteSlice {
public:
    explicit SpriteSlice9(const Ref<TexturesSlice9>& textures, double width = -1, double height = -1,
                          bool fFlipHorizontal = false, bool fFlipVertical = false);
    TexturesSlice9& textures() const { return static_cast<TexturesSlice9&>(*texturesSlice()); }
    void setTextures(const Ref<TexturesSlice9>& textures) { setTexturesSlice(textures); }

protected:
    void layPieces() override;
};

}  // namespace zantalia
