#include "client/garden/DialogHatchedRare.h"

#include "client/garden/CritterPicture.h"
#include "client/garden/Hatchling.h"
#include "client/garden/Tutorial.h"
#include "client/shell/social/SocialHelper.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kRight = 545, kNameWidth = 320, kPictureSize = 280;
static constexpr int kButton = 195;

DialogHatchedRare::DialogHatchedRare(const Ref<Hatchling>& critter)
    : NpcDialogBig(
          LS("condo.hatch.hatched"), garden::Tutorial::kGuide, LS("condo.hatch.hatched_rare", critter->getName())),
      critter_(critter) {
    auto name =
        TextHelper::buildDialogText(critter->getName(), TextHelper::setFormat(30, Klocalefont::BOLD, Colors::White));
    TextHelper::scaleToSize(*name, kNameWidth);
    name->setPosition(kRight - name->width() / 2, 60);
    addChild(name);
    auto picture = addChild(make<CritterPicture>(*critter, kPictureSize, kPictureSize));
    picture->setPosition(kRight, 110 + kPictureSize / 2);
    const bool fShares = SocialHelper::isConnected();
    auto close = addChild(make<SpriteButtonText>(
        Kbutton::Clear(), fShares ? FString(LS("share.facebook.nothanks")) : DialogBase2::stCloseLabel(),
        Btncontrol::Function(this, [this] { onClickClose(); }), kButton));
    close->setPosition(kRight - kButton / 2.0, height_ - close->height() - 30);
    if (!fShares) return;
    auto share = addChild(make<SpriteButtonText>(Kbutton::Clear(), LS("profile.button.fbshare"),
                                                 Btncontrol::Function(this, &DialogHatchedRare::share), kButton));
    share->setPosition(kRight - kButton - 6, close->y());
    close->setX(kRight + 6);
}

void DialogHatchedRare::share() {
    SocialHelper::publishTouch(
        {.trackingTag = "hatchedRare",
         .title = LS("share.facebook.rarecritter.title", critter_->getName()).toString(),
         .description = LS("share.facebook.rarecritter.body", critter_->getName()).toString(),
         .linkArgs = "?act=garden&landing=1004",
         .imgUrl = critter_->getImageURL()});
    onClickClose();
}

}  // namespace zantalia
