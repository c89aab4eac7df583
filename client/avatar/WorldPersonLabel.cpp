#include "client/avatar/WorldPersonLabel.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/ui/Colors.h"

namespace zantalia {

using namespace runtime;

static constexpr double kOnPhones = 1.3;

WorldPersonLabel::WorldPersonLabel(Ref<Player> player, bool fMe, bool fNPC)
    : player_(std::move(player)), fMe_(fMe), fNPC_(fNPC) {
    setMouseEnabled(false);
    setMouseChildren(false);
    if (Plat::current().fSupportsTouchInput()) setScale(kOnPhones);
    build();
}

void WorldPersonLabel::refresh(const Ref<Player>& player, const std::string& name) {
    player_ = player;
    if (!name.empty()) name_ = name;
    build();
}

void WorldPersonLabel::showHelperIcon(bool fVisible) {
    if (std::exchange(fHelper_, fVisible) != fVisible) build();
}
void WorldPersonLabel::showBetAccuracy(bool fVisible) {
    if (std::exchange(fBetAccuracy_, fVisible) != fVisible) build();
}

void WorldPersonLabel::build() {
    constexpr double kTop = 5, kIcon = 15, kGap = 3, kHigh = 19;  // below toes and shadow
    removeChildren();
    graphics().clear();
    std::vector<const char*> icons;
    if (fHelper_) icons.push_back("Icon_HelperMark");
    if (player_->isPlatinum) {
        icons.push_back("Icon_Platinum");
    } else if (player_->isMember) {
        icons.push_back("Icon_Member");
    }
    std::string text = name_.empty() ? player_->getName() : name_;
    if (fBetAccuracy_) text += " " + player_->getRozUzirAccuracy();
    auto name = make<LocaleTextField>();
    name->setDefaultTextFormat({.font = "FFF_LT75Black",
                                .size = 12,
                                .color = fMe_    ? Colors::Gold
                                         : fNPC_ ? Colors::LilacLight
                                                 : Colors::Paper});
    name->setText(FString(text));
    name->setAutoSize(TextField::AutoSize::Left);
    const double width = name->width() + double(icons.size()) * (kIcon + kGap);
    double x = -width / 2;
    graphics().beginFill(Colors::Ink, 0.62);
    graphics().drawRoundRect(x - 6, kTop, width + 12, kHigh, kHigh, kHigh);
    graphics().endFill();
    for (const char* icon : icons) {
        auto mark = addChild(ArtLibrary::create(icon));
        mark->setHeight(kIcon);
        mark->setScaleX(mark->scaleY());
        mark->setPosition(x, kTop + (kHigh - kIcon) / 2);
        x += kIcon + kGap;
    }
    name->setPosition(x, kTop + (kHigh - name->height()) / 2);
    addChild(name);
}

}  // namespace zantalia
