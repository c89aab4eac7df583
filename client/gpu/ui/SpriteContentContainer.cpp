/*
 * Keeps a frame and a content together as the container's size, margins or alignment change. The
 * size is stored without the container's own scale. The setters for size, margins and alignment
 * store the new value and end in placeContent(), which fits and aligns the content anew. The frame
 * is the lowest child, so the content is drawn over it.
 */
#include "client/gpu/ui/SpriteContentContainer.h"

#include <stdexcept>

#include "client/gpu/ui/HelperDob.h"

namespace zantalia {

using namespace runtime;

SpriteContentContainer::SpriteContentContainer(
    const Dob& dobFrame, const Dob& dobContent, double width, double height, const Margins& margins,
    bool fScaleContentToFit, const Kalign& kalignX, const Kalign& kalignY)
    : fScaleContentToFit_(fScaleContentToFit),
      margins_(margins),
      kalignX_(kalignX),
      kalignY_(kalignY),
      frame_(dobFrame ? dobFrame : Dob(make<GpuSprite>())) {
    if (margins.left < 0 || margins.top < 0 || margins.right < 0 || margins.bottom < 0) {
        throw std::invalid_argument("Margins must be >= 0");
    }
    if (!dobFrame && (width < 0 || height < 0)) {
        throw std::invalid_argument("Width and height must be specified if the input frame is null");
    }
    // Has to come before the frame is resized, since a size below 0 is read from the frame as it
    // was handed in.
    width_ = width < 0 ? frame_->width() : width;
    height_ = height < 0 ? frame_->height() : height;
    frame_->setWidth(width_);
    frame_->setHeight(height_);
    addChild(frame_);
    setDobContent(dobContent);
}

void SpriteContentContainer::setWidth(double width) {
    // The width asked for includes the container's scale, while width_ doesn't: at scaleX -2, 300
    // is stored as 150 and width() gives 300 again. A scale of 0 would divide by zero, so nothing
    // changes then.
    if (width == this->width() || scaleX() == 0) return;
    width_ = width / std::abs(scaleX());
    frame_->setWidth(width_);
    placeContent();
}

void SpriteContentContainer::setHeight(double height) {
    if (height == this->height() || scaleY() == 0) return;
    height_ = height / std::abs(scaleY());
    frame_->setHeight(height_);
    placeContent();
}

void SpriteContentContainer::setMargins(const Margins& margins) {
    margins_ = margins;
    placeContent();
}

void SpriteContentContainer::setKalignX(const Kalign& kalign) {
    if (kalign == kalignX_) return;
    kalignX_ = kalign;
    placeContent();
}

void SpriteContentContainer::setKalignY(const Kalign& kalign) {
    if (kalign == kalignY_) return;
    kalignY_ = kalign;
    placeContent();
}

void SpriteContentContainer::setDobFrame(const Dob& dobFrame) {
    // Null gets past this test and puts an empty sprite in the frame's place, so frame_ can be
    // used without a check.
    if (dobFrame == frame_ && frame_) return;
    const Dob before = std::exchange(frame_, dobFrame ? dobFrame : Dob(make<GpuSprite>()));
    // The new frame takes over the old one's size, so the content can stay where it is. Index 0
    // below keeps the frame under the content.
    frame_->setWidth(before->width());
    frame_->setHeight(before->height());
    removeChild(before);
    addChildAt(frame_, 0);
}

void SpriteContentContainer::setDobContent(const Dob& dobContent) {
    // The same content passed again is not removed first, but it is placed anew. Null leaves just
    // the frame.
    if (content_ && content_ != dobContent) removeChild(content_);
    content_ = dobContent;
    placeContent();
    if (content_) addChild(content_);
}

void SpriteContentContainer::placeContent() {
    if (!content_) return;
    // Scaling comes before aligning, because the alignment depends on the content's final size.
    if (fScaleContentToFit_) HelperDob::scaleToFit(*content_, widthContent(), heightContent());
    // Finds the point inside the margins to align to. With a width of 200 and margins of 10 left
    // and 30 right, 160 remain: left gives 10, center 10 + 80 = 90 and right 10 + 160 = 170.
    const auto anchor = [](const Kalign& kalign, double margin, double length) {
        if (kalign == Kalign::Center) return margin + length / 2;
        return kalign == Kalign::Right || kalign == Kalign::Bottom ? margin + length : margin;
    };
    Layr::alignX(kalignX_.krefpt, anchor(kalignX_, margins_.left, widthContent()), content_);
    Layr::alignY(kalignY_.krefpt, anchor(kalignY_, margins_.top, heightContent()), content_);
}

void SpriteContentContainer::dispose() {
    // What is to outlive the container has to leave before the base class disposes of the
    // children. Content that is kept can still be had from dobContent() afterwards.
    if (!fDisposeFrame) removeChild(frame_);
    if (!fDisposeContent && content_) removeChild(content_);
    GpuSprite::dispose();
    if (fDisposeContent) content_ = nullptr;
}

}  // namespace zantalia
