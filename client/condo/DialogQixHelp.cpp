#include "client/condo/DialogQixHelp.h"

#include "client/boot/Interface.h"
#include "client/ui/NpcDialogBig.h"

namespace zantalia {

using namespace runtime;

static constexpr int kBoxWidth = 700, kBoxHeight = 500, kButtonWidth = 100;
static constexpr double kPictureWidth = 640;
// Pictures in the order in which they are told.
static constexpr int kPictures[] = {1, 4, 2, 3, 6, 5};

SpriteHelpSlide::SpriteHelpSlide(FString title, const std::string& picture)
    : title(std::move(title)), image(make<SADLoader>()) {
    image->load(picture);
}

static FString titleOfAll() {
    return LS("qix.help.title.1").toString() + " Zantalia " + LS("qix.help.title.2").toString();
}

DialogQixHelp::DialogQixHelp()
    : DialogBase2(
          kBoxWidth, kBoxHeight,
          {make<Dlb>(LS("qix.help.prev"), nullptr, false, kButtonWidth),
           make<Dlb>(LS("qix.help.next"), nullptr, false, kButtonWidth), createDlbNegative(LS("qix.help.close"))},
          titleOfAll()) {
    layout();
    const std::string folder = Interface::imagePathOffset() + "i/brackwell/qixhelp/tutorial";
    for (std::size_t i = 0; i < std::size(kPictures); ++i) {
        slides_.push_back(make<SpriteHelpSlide>(
            LS("qix.help." + std::to_string(i + 1)), folder + std::to_string(kPictures[i]) + ".jpg"));
    }
    bubble_ = addChild(make<NpcChatBubble>(FString(), int(kPictureWidth), 60));
    bubble_->setPosition((kBoxWidth - kPictureWidth) / 2, yTop() + 4);
    guide_->listen("complete", this, &DialogQixHelp::placeGuide);
    guide_->load(Interface::imagePathOffset() + "i/quests/zor.png");
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, [this] { showSlide(index_ - 1); });
    rgdlb[1]->listen(EventDlbClick::DLB_CLICK, this, [this] { showSlide(index_ + 1); });
    showSlide(0);
}

// She stands beside the pictures, on the lower edge.
void DialogQixHelp::placeGuide() {
    constexpr double kGuideHeight = 380;
    guide_->setScale(kGuideHeight / guide_->height());
    guide_->setPosition((kBoxWidth - kPictureWidth) / 2 - guide_->width(), kBoxHeight - kGuideHeight);
    addChild(guide_);
}

void DialogQixHelp::showSlide(int index) {
    const int last = int(slides_.size()) - 1;
    if (index > last) return close();
    slides_[std::size_t(index_)]->getImage()->removeFromParent();
    index_ = std::max(0, index);
    const SpriteHelpSlide& slide = *slides_[std::size_t(index_)];
    bubble_->setText(slide.getTitle());
    slide.getImage()->setPosition((kBoxWidth - kPictureWidth) / 2, yTop() + 100);
    addChild(slide.getImage());
    enableDlb(rgdlb[0].get(), index_ > 0);
    enableDlb(rgdlb[1].get(), index_ < last);
}

}  // namespace zantalia
