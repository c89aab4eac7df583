#pragma once
#include <array>

#include "client/gpu/assets/Txman.h"
#include "client/gpu/ui/Slice.h"

namespace zantalia {

enum class Kbuttonstate { Up, Down, Over, Disabled };

namespace gpu {

// The frame of a button: it has a look for each state.
class Buttonstate : public runtime::GpuSprite {
public:
    template <class T>
    using PerState = std::array<T, 4>;  // by Kbuttonstate
    struct Color {
        std::uint32_t rgb = 0xFFFFFF;
        double alpha = 1;
    };

    Kbuttonstate kbuttonstate() const { return state_; }
    void setKbuttonstate(Kbuttonstate kbuttonstate);

    double width() const override { return size_.x * std::abs(scaleX()); }
    double height() const override { return size_.y * std::abs(scaleY()); }
    void setWidth(double width) override;
    void setHeight(double height) override;

protected:
    explicit Buttonstate(runtime::Point size) : size_(size) {}
    virtual void show() = 0;  // the state in the size
    runtime::Point size_;

private:
    Kbuttonstate state_ = Kbuttonstate::Up;
};

// A rectangle.
class ButtonstateQuad : public Buttonstate {
public:
    explicit ButtonstateQuad(const PerState<Color>& colors);

protected:
    void show() override;

private:
    const PerState<Color> colors_;
    Ref<runtime::GpuQuad> quad_;
};

// A texture that is stretched, as a whole or between its edges.
class ButtonstateTx : public Buttonstate {
public:
    struct Look {
        PerState<std::string> txnames;
        PerState<Color> colors;
        Ref<const SliceBase> slice;  // none: as a whole
        bool fFlipHorizontal = false, fFlipVertical = false;
    };
    ButtonstateTx(Autocleaner* autocleaner, const Look& look);
    void dispose() override;

protected:
    void show() override;

private:
    Ref<runtime::DisplayObject> mkPicture(std::size_t state) const;
    void fit(runtime::DisplayObject& picture) const;

    const Look look_;
    Ref<Txman> txman_;
    PerState<Ref<runtime::Texture>> textures_;
    PerState<Ref<runtime::DisplayObject>> pictures_;  // made when they are first shown
};

}  // namespace gpu
}  // namespace zantalia
