#pragma once
#include <array>

#include "runtime/DisplayObject.h"
#include "runtime/Texture.h"

namespace runtime {

// The second tree of the program: screens of textures and quads, below the classic one. Its objects are display objects
// like all others; they hear "touch" in the place of mouse events.

class GpuSprite : public Container {
public:
    // On: this object takes its children's touches as its own.
    bool touchGroup() const { return !mouseChildren(); }
    void setTouchGroup(bool fGroup) { setMouseChildren(!fGroup); }

    // With all children, the last first.
    void dispose() override;
};

// A rectangle of one colour.
class GpuQuad : public DisplayObject {
public:
    GpuQuad(double width, double height, std::uint32_t color = 0xFFFFFF);

    std::uint32_t color() const { return color_; }
    void setColor(std::uint32_t rgb);
    // Of the rectangle itself, before it is scaled.
    Point size() const { return size_; }
    void setSize(double width, double height);

protected:
    void draw(Recorder& recorder) const override;
    Rect ownBounds(const Matrix& to) const override;
    bool ownHit(Point local) const override;
    bool isInteractive() const override { return true; }

private:
    Point size_;
    std::uint32_t color_;
};

// Shows a texture, or any four points of one.
class GpuImage : public GpuQuad {
public:
    explicit GpuImage(Ref<Texture> texture);

    const Ref<Texture>& texture() const { return texture_; }
    void setTexture(Ref<Texture> texture);  // the size stays
    void readjustSize();                    // to the texture's

    // Where in the texture the corners lie: top left, top right, bottom left, bottom right, from (0, 0) to (1, 1).
    using Corners = std::array<Point, 4>;
    static constexpr Corners kWhole = {Point{0, 0}, Point{1, 0}, Point{0, 1}, Point{1, 1}};
    const Corners& texCoords() const { return corners_; }
    void setTexCoords(const Corners& corners);
    bool smoothing() const { return fSmooth_; }
    void setSmoothing(bool fSmooth);

    // Before the texture has a size, these are kept for then.
    void setWidth(double width) override;
    void setHeight(double height) override;

protected:
    void draw(Recorder& recorder) const override;

private:
    void textureChanged();

    Ref<Texture> texture_;
    Corners corners_ = kWhole;
    bool fSmooth_ = true;
    std::optional<double> wantedWidth_;
    std::optional<double> wantedHeight_;
};

// Many quads drawn as one object.
class QuadBatch : public DisplayObject {
public:
    // Copies the picture, its colour, alpha and place as they are now.
    void addImage(const GpuImage& image);
    void addQuad(const GpuQuad& quad);
    void reset();
    // On: edges lie on whole pixels of the screen, so that neighbours meet without a seam.
    void setWholePixels(bool fWhole) { fWholePixels_ = fWhole; }

protected:
    void draw(Recorder& recorder) const override;
    Rect ownBounds(const Matrix& to) const override;
    bool ownHit(Point local) const override;
    bool isInteractive() const override { return true; }

private:
    struct Quad {
        Ref<Texture> texture;  // none: a plain rectangle
        GpuImage::Corners corners;
        Point size;
        Matrix matrix;
        std::uint32_t color;
        double alpha;
        bool fSmooth;
    };
    std::vector<Quad> quads_;
    bool fWholePixels_ = false;
};

}  // namespace runtime
