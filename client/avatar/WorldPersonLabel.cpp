#include "client/avatar/WorldPersonLabel.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/ui/Colors.h"
#include "client/ui/Palette.h"
#include "client/ui/PlayerNameIconFactory.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kForFingers = 1.3, kSize = 12;

WorldPersonLabel::WorldPersonLabel(Ref<Player> player, bool fMe, bool fNPC)
    : player_(std::move(player)), fMe_(fMe), fNPC_(fNPC) {
    setMouseEnabled(false);
    setMouseChildren(false);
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
    constexpr double kIcon = 15, kGap = 3, kHigh = kBottom - kTop;
    setScale(std::max(Plat::current().fSupportsTouchInput() ? kForFingers : 1, TextHelper::legible(kSize) / kSize));
    removeChildren();
    graphics().clear();
    std::vector<Ref<DisplayObject>> icons;
    if (fHelper_) icons.push_back(ArtLibrary::create("Icon_HelperMark"));
    const bool fMember = player_->isMember || player_->isPlatinum;
    auto own = fMember ? PlayerNameIconFactory::createIconFromId(player_->nameIconId, player_->isPlatinum) : nullptr;
    if (!own && fMember) own = ArtLibrary::create(player_->isPlatinum ? "Icon_Platinum" : "Icon_Member");
    if (own) icons.push_back(own);
    std::string text = name_.empty() ? player_->getName() : name_;
    if (fBetAccuracy_) text += " " + player_->getRozUzirAccuracy();
    auto name = make<LocaleTextField>();
    name->setDefaultTextFormat(
        {.font = Klocalefont::BLACK,
         .size = kSize,
         .color = fMe_    ? Colors::Gold
                  : fNPC_ ? Palette::here(Colors::LilacLight)
                          : Colors::Paper});
    name->setText(FString(text));
    name->setAutoSize(TextField::AutoSize::Left);
    const double width = name->width() + double(icons.size()) * (kIcon + kGap);
    double x = -width / 2;
    graphics().beginFill(Palette::here(Colors::Ink), 0.62);
    graphics().drawRoundRect(x - 6, kTop, width + 12, kHigh, kHigh, kHigh);
    graphics().endFill();
    for (const Ref<DisplayObject>& icon : icons) {
        addChild(icon);
        icon->setHeight(kIcon);
        icon->setScaleX(icon->scaleY());
        SpriteHelper::centerUsingImageBounds(*icon, int(x + kIcon / 2), int(kTop + kHigh / 2));
        x += kIcon + kGap;
    }
    name->setPosition(x, kTop + (kHigh - name->height()) / 2);
    addChild(name);
}

}  // namespace zantalia
