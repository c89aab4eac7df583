#pragma once
#include <optional>

#include "runtime/EventDispatcher.h"
#include "runtime/Geometry.h"
#include "runtime/Pixels.h"

namespace runtime {

// A picture for the GPU tree. Its pixels may come later: then "change" is raised, and whoever shows it shows them.
// Sizes are in units: pixels divided by the scale.
class Texture : public EventDispatcher {
public:
    explicit Texture(PixelsPtr pixels = nullptr, double scale = 1) : pixels_(std::move(pixels)), scale_(scale) {}

    virtual double width() const { return pixels_ ? pixels_->width() / scale_ : 0; }
    virtual double height() const { return pixels_ ? pixels_->height() / scale_ : 0; }
    virtual double scale() const { return scale_; }
    virtual PixelsPtr pixels() const { return pixels_; }
    void setPixels(PixelsPtr pixels, double scale = 1);

    // The part that is drawn, in units inside width() and height(): a texture with a frame leaves the rest empty.
    virtual Rect drawnBox() const { return {0, 0, width(), height()}; }
    // Pixels under the drawn part, whose corners are (0, 0) and (1, 1).
    virtual Matrix toPixels() const;

    // Gives the pixels back.
    virtual void dispose() { setPixels(nullptr, scale_); }

private:
    PixelsPtr pixels_;
    double scale_;
};

// A part of another texture; it shares the pixels.
class SubTexture : public Texture {
public:
    struct Cut {
        std::optional<Rect> region;  // in the parent's units; none: all of it
        std::optional<Rect> frame;   // the whole texture, seen from the region's corner; none: the region is all
        bool fRotated = false;       // the region lies in the parent turned by a quarter, clockwise
        double scale = 1;            // makes the texture so much smaller than its parent
    };
    SubTexture(Ref<Texture> parent, Cut cut);

    const Ref<Texture>& parent() const { return parent_; }
    const Cut& cut() const { return cut_; }

    double width() const override;
    double height() const override;
    double scale() const override { return parent_->scale() * cut_.scale; }
    PixelsPtr pixels() const override { return parent_->pixels(); }
    Rect drawnBox() const override;
    Matrix toPixels() const override;
    void dispose() override {}  // the pixels are the parent's

private:
    Rect region() const;
    Point drawnSize() const;

    Ref<Texture> parent_;
    Cut cut_;
};

}  // namespace runtime
