#include "client/roomgames/jobs/booth/BackgroundPreview.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/ClipHelper.h"
#include "runtime/LastTap.h"

namespace zantalia {

using runtime::make;
using runtime::Sprite;

static constexpr double kPreviewWidth = 65, kPreviewHeight = 52, kBetweenPreviews = 72, kFirstPreview = 28, kFrame = 7;
static constexpr int kPreviewsAtOnce = 5;

BackgroundPreview::BackgroundPreview(JobRoom& room, const std::vector<std::string>& urls,
                                     const runtime::Callback<void(int)>& onChosen)
    : onChosen_(onChosen) {
    for (const std::string& url : urls) {
        const int index = int(pictures_.size());
        auto picture = pictures_.emplace_back(
            addChild(JobRoom::tapArea("bg" + std::to_string(index), kPreviewWidth, kPreviewHeight)));
        picture->setMouseChildren(false);
        picture->listen("click", this, [this, index] { choose(index); });
        picture->listen("rollOver", this, [this, picture = picture.get()] {
            hover_->setVisible(true);
            hover_->setPosition(picture->x() - kFrame, -8);
        });
        picture->listen("rollOut", this, [this] { hover_->setVisible(false); });
        room.loadPicture("/" + url, {this, [picture](const Ref<DisplayObject>& art) {
                                         const double width = art->width(), height = art->height();
                                         picture->addChild(art);
                                         if (width > 0) art->setScale(kPreviewWidth / width, kPreviewHeight / height);
                                     }});
    }
    hover_ = addChild(ArtLibrary::create("BackgroundTab_MouseOver"));
    hover_->setTouchable(false);
    hover_->setVisible(false);
    frame_ = addChild(ArtLibrary::create("SelectedBackground"));
    frame_->setTouchable(false);
    left_ = addArrow(-1);
    right_ = addArrow(1);
    layout();
}

Ref<Sprite> BackgroundPreview::addArrow(int by) {
    constexpr double kFinger = 26, kRight = 390;
    auto arrow = addChild(JobRoom::tapArea(by < 0 ? "previewsLeft" : "previewsRight", kFinger, kPreviewHeight));
    auto picture = arrow->addChild(ArtLibrary::create("ChangeBG_scrollarrow"));
    ClipHelper::stopRecursive(picture.get(), 1);  // its other frames are looks of a button
    picture->setRotation(by < 0 ? 0 : 180);
    picture->setPosition(by < 0 ? 4 : 22, by < 0 ? 17 : 35);
    arrow->setPosition(by < 0 ? 0 : kRight, 0);
    arrow->setMouseChildren(false);
    countEachTap(*arrow);
    arrow->listen("click", this, [this, by] { scroll(by); });
    return arrow;
}

void BackgroundPreview::choose(int index) {
    selection_ = index;
    layout();
    onChosen_(index);
}

void BackgroundPreview::scroll(int by) {
    first_ = std::clamp(first_ + by, 0, std::max(0, int(pictures_.size()) - kPreviewsAtOnce));
    layout();
}

void BackgroundPreview::layout() {
    const auto isShown = [this](int i) { return i >= first_ && i < first_ + kPreviewsAtOnce; };
    for (int i = 0; i < int(pictures_.size()); ++i) {
        pictures_[std::size_t(i)]->setVisible(isShown(i));
        pictures_[std::size_t(i)]->setPosition(kFirstPreview + kBetweenPreviews * (i - first_), 0);
    }
    frame_->setVisible(isShown(selection_));
    frame_->setPosition(kFirstPreview + kBetweenPreviews * (selection_ - first_) - kFrame, -8);
    left_->setVisible(first_ > 0);
    right_->setVisible(first_ + kPreviewsAtOnce < int(pictures_.size()));
}

}  // namespace zantalia
