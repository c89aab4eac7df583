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
        m_slides.push_back(make<SpriteHelpSlide>(
            LS("qix.help." + std::to_string(i + 1)), folder + std::to_string(kPictures[i]) + ".jpg"));
    }
    m_bubble = addChild(make<NpcChatBubble>(FString(), int(kPictureWidth), 60));
    m_bubble->setPosition((kBoxWidth - kPictureWidth) / 2, yTop() + 4);
    m_guide->listen("complete", this, &DialogQixHelp::placeGuide);
    m_guide->load(Interface::imagePathOffset() + "i/quests/zor.png");
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, [this] { showSlide(m_index - 1); });
    rgdlb[1]->listen(EventDlbClick::DLB_CLICK, this, [this] { showSlide(m_index + 1); });
    showSlide(0);
}

// She stands beside the pictures, on the lower edge.
void DialogQixHelp::placeGuide() {
    constexpr double kGuideHeight = 380;
    m_guide->setScale(kGuideHeight / m_guide->height());
    m_guide->setPosition((kBoxWidth - kPictureWidth) / 2 - m_guide->width(), kBoxHeight - kGuideHeight);
    addChild(m_guide);
}

void DialogQixHelp::showSlide(int index) {
    const int last = int(m_slides.size()) - 1;
    if (index > last) return close();
    m_slides[std::size_t(m_index)]->getImage()->removeFromParent();
    m_index = std::max(0, index);
    const SpriteHelpSlide& slide = *m_slides[std::size_t(m_index)];
    m_bubble->setText(slide.getTitle());
    slide.getImage()->setPosition((kBoxWidth - kPictureWidth) / 2, yTop() + 100);
    addChild(slide.getImage());
    enableDlb(rgdlb[0].get(), m_index > 0);
    enableDlb(rgdlb[1].get(), m_index < last);
}

}  // namespace zantalia
