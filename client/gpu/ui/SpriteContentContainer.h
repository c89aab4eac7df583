/*
 * Declares a display object that pairs a resizable frame with content aligned inside margins. Two
 * measures run side by side: width() and height() include the container's scale, while
 * widthContent() and heightContent() are in its own units, in which the children are placed.
 */
#pragma once
#include "client/gpu/ui/Kalign.h"
#include "runtime/GpuSprite.h"

namespace zantalia {

// A frame as large as the whole, and content inside its margins.
class SpriteContentContainer : public runtime::GpuSprite {
public:
    using Dob = Ref<runtime::DisplayObject>;

    struct Margins {
        double left = 0, top = 0, right = 0, bottom = 0;
        bool operator==(const Margins&) const = default;
    };
    // A width or height below 0 is the frame's. Without a frame both must be given.
    explicit SpriteContentContainer(
        const Dob& dobFrame, const Dob& dobContent = nullptr, double width = -1, double height = -1,
        const Margins& margins = {0, 0, 0, 0}, bool fScaleContentToFit = false, const Kalign& kalignX = Kalign::Left,
        const Kalign& kalignY = Kalign::Top);

    // Read in dispose(), so they have to be set before that call.
    bool fDisposeFrame = true, fDisposeContent = true;  // with the container

    // The scale counts without its sign, so a mirrored container still has a positive width.
    double width() const override { return width_ * std::abs(scaleX()); }
    double height() const override { return height_ * std::abs(scaleY()); }
    void setWidth(double width) override;
    void setHeight(double height) override;

    double marginLeft() const { return margins_.left; }
    double marginTop() const { return margins_.top; }
    double marginRight() const { return margins_.right; }
    double marginBottom() const { return margins_.bottom; }
    void setMargins(const Margins& margins);
    // Falls below 0 when the margins together are wider than the container: 50 wide with margins
    // of 30 and 30 gives -10.
    double widthContent() const { return width_ - margins_.left - margins_.right; }
    double heightContent() const { return height_ - margins_.top - margins_.bottom; }

    const Kalign& kalignX() const { return kalignX_; }
    const Kalign& kalignY() const { return kalignY_; }
    void setKalignX(const Kalign& kalign);
    void setKalignY(const Kalign& kalign);

    // What is replaced leaves the container and stays usable.
    const Dob& dobFrame() const { return frame_; }
    void setDobFrame(const Dob& dobFrame);
    const Dob& dobContent() const { return content_; }
    void setDobContent(const Dob& dobContent);

    void dispose() override;

protected:
    // To be called after a change to the size, the margins or the alignment. Does nothing without
    // content.
    void placeContent();
    double widthFrame() const { return width_; }
    double heightFrame() const { return height_; }

private:
    const bool fScaleContentToFit_;
    // Before the container's scale.
    double width_, height_;
    Margins margins_;
    Kalign kalignX_, kalignY_;
    // The frame is never null once constructed, as an empty sprite stands in for a missing one.
    // The content may be null.
    Dob frame_, content_;
};

}  // namespace zantalia
