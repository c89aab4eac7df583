#include "client/account/center/AcsettingActionNameIcon.h"

#include "client/account/center/DialogIconChooser.h"
#include "client/model/Player.h"
#include "client/ui/PlayerNameIconFactory.h"

namespace zantalia {

using namespace runtime;

AcsettingActionNameIcon::AcsettingActionNameIcon(Ref<Player> player)
    : AcsettingAction(
          LS("account.cicon"), {LS("account.costs", DialogIconChooser::cgemChangeIconCost), LS("account.icon_help")}),
      player_(std::move(player)) {
    onClick_ = {this, &AcsettingActionNameIcon::onClick};
    buildIcon();
}

void AcsettingActionNameIcon::buildIcon() {
    constexpr double kGap = 4, kScale = 0.9;
    if (player_->nameIconId == 0) return;
    if (icon_) removeChild(icon_.get());
    icon_ = PlayerNameIconFactory::createIconFromId(player_->nameIconId, player_->isPlatinum);
    if (!icon_) return;
    icon_->setScale(kScale * icon_->scaleX());
    addChild(icon_)->setPosition(-kGap - icon_->width() / 2, button->height() / 2);
}

void AcsettingActionNameIcon::onClick() {
    if (int(player_->getGems()) >= DialogIconChooser::cgemChangeIconCost) {
        make<DialogIconChooser>(player_, Callback<void()>(this, &AcsettingActionNameIcon::buildIcon))->showModal();
    } else {
        make<DialogMessageBox>(
            LS("dialog.title_error"), LS("account.icon_nogems", DialogIconChooser::cgemChangeIconCost),
            DialogBase2::Dlbs{DialogBase2::createDlbOkay()})
            ->showModal();
    }
}

}  // namespace zantalia
