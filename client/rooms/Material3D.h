#pragma once
#include "runtime/Clip.h"
#include "runtime/Pixels.h"

namespace zantalia {

using runtime::Ref;

// What a surface in a room shows: a colour.
class Material3D : public runtime::Shared {
public:
    explicit Material3D(std::uint32_t color = 0xAAAAAA);
    virtual const runtime::PixelsPtr& pixels() { return pixels_; }

protected:
    runtime::PixelsPtr pixels_;
};

// A picture. Drawings become sharper ones than they are large.
class BitmapMaterial3D : public Material3D {
public:
    explicit BitmapMaterial3D(runtime::PixelsPtr picture);
    explicit BitmapMaterial3D(const runtime::DisplayObject& drawing) { drawBitmap(drawing); }

protected:
    void drawBitmap(const runtime::DisplayObject& drawing);
};

// A clip, drawn anew when it shows another frame.
class MovieMaterial : public BitmapMaterial3D {
public:
    explicit MovieMaterial(Ref<runtime::Clip> movie)
        : BitmapMaterial3D(*movie), movie_(std::move(movie)), frame_(movie_->currentFrame()) {}
    const Ref<runtime::Clip>& movie() const { return movie_; }
    const runtime::PixelsPtr& pixels() override;

private:
    Ref<runtime::Clip> movie_;
    int frame_;
};

}  // namespace zantalia
