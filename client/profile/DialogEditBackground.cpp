#include "client/profile/DialogEditBackground.h"

#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/model/Pcache.h"
#include "client/profile/ProfileDisplay.h"
#include "client/profile/offerPremiumColors.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static const std::vector<int>
    kBasic = {0x513029, 0x5D6279, 0x505055, 0x284277, 0x636D68, 0x846C73},
    kResidents = {0x1C326A, 0x212BBB, 0x328DFF, 0x77B8FF, 0x4458FF, 0x8358FF, 0xCA58FF, 0xFB728B, 0xDE7CBD, 0xDE1E79,
                  0x920548, 0xB11414, 0xC06200, 0x390101, 0x7E5949, 0xD2AE17, 0xAE921E, 0x2B8314, 0x054629, 0x6D9F14,
                  0x6D8B49, 0x010101, 0x313138, 0x99A2A0, 0x657C6F, 0xAAA57F, 0x54767E, 0x31606D};
static constexpr int kColumns = 7, kSwatch = 30, kStep = 36;

DialogEditBackground::DialogEditBackground(bool fResident, int color, Callback<void(int color)> save)
    : DialogBase2(285, 360, {make<Dlb>(LS("profile.button.save")), createDlbCancel()}, LS("profile.customize.title"),
                  {.fEnableAutoDialogScaling = true}),
      fResident_(fResident),
      colorSelected_(color > 0 ? color : ProfileDisplay::usualColor()),
      swatches_(addChild(make<Sprite>())) {
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, [this, save] { save(colorSelected_); });
    layout();
    auto title = TextHelper::buildDialogText(
        LS("profile.background.title"),
        TextHelper::setFormat(14, Klocalefont::NORMAL, *Styles::textformatDialogText.color));
    Layr::centerX(xCenter(), title, this);
    title->setY(yTop() + 14);
    swatches_->setPosition(xCenter() - (kColumns * kStep - 6) / 2, title->y() + title->height() + 6);
    int index = 0;
    std::vector<int> basic = kBasic;
    basic.insert(basic.begin(), ProfileDisplay::usualColor());  // the way back
    addSwatches(basic, index, 0);
    if (!Kworld::current().hasResidency()) return;
    double line = 0;
    if (!fResident) {
        auto note = TextHelper::buildDialogText(
            LS("profile.background.residents_only"),
            TextHelper::setFormat(16, Klocalefont::BOLD, *Styles::textformatDialogText.color));
        note->setMouseEnabled(false);
        Layr::centerX(xCenter(), note, this);
        note->setY(swatches_->y() + kStep);
        line = note->height() + 4;
    }
    addSwatches(kResidents, index, line);
    showOffered();
    // The player may become a resident here.
    Pcache::changed().registerObserver({this, [this] {
                                            if (const Player* me = Pcache::playerMe()) fResident_ = me->isMember;
                                            showOffered();
                                        }});
}

bool DialogEditBackground::fOffered(int index) const { return index < kColumns || fResident_; }

void DialogEditBackground::showOffered() {
    for (int i = 0; i < swatches_->numChildren(); ++i) swatches_->childAt(i)->setAlpha(fOffered(i) ? 1 : 0.3);
}

void DialogEditBackground::addSwatches(const std::vector<int>& colors, int& index, double below) {
    for (int color : colors) {
        auto swatch = swatches_->addChild(make<Sprite>());
        DrawUtils::fillRoundRect(swatch->graphics(), 0, 0, kSwatch, kSwatch, std::uint32_t(color), 7);
        swatch->setPosition(index % kColumns * kStep, index / kColumns * kStep + below);
        swatch->setName("color" + std::to_string(index));
        swatch->setButtonMode(true);
        swatch->listen("click", this, [this, color, index, swatch = swatch.get()] {
            if (fOffered(index)) return choose(color, *swatch);
            if (Plat::current().fSupportsResidencyPurchase()) offerPremiumColors();
        });
        if (color == colorSelected_ && fOffered(index)) choose(color, *swatch);
        ++index;
    }
}

void DialogEditBackground::choose(int color, const Sprite& swatch) {
    colorSelected_ = color;
    if (ring_) ring_->removeFromParent();
    ring_ = addChild(make<Sprite>());
    DrawUtils::drawRoundRect(ring_->graphics(), -2, -2, kSwatch + 4, kSwatch + 4, Colors::Teal, 9, 1, 3);
    ring_->setPosition(swatches_->x() + swatch.x(), swatches_->y() + swatch.y());
    ring_->setTouchable(false);
}

}  // namespace zantalia
