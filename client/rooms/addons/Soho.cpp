#include "client/rooms/addons/Soho.h"

#include "client/boot/ComponentFactory.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomWorld.h"
#include "client/rooms/fountain/DialogWishingFountain.h"
#include "client/rooms/fountain/SpriteLotteryInfo.h"
#include "client/world/RoomObject3D.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::make;

Ref<runtime::Sprite> Soho::makeArrow() { return make<BouncingArrow>(); }

void Soho::onReveal() {
    if (RoomObject* splash = world().getItemInRoom("coin_splash")) {
        splash->setVisible(false);
        splash->stopAnimation();
    }
    look();
}

void Soho::look() {
    if (isHere()) SMessengerKV::requestLotteryStatus(Klotto::WishFountain, {this, &Soho::onStatus});
}

void Soho::onStatus(ParamsLotteryStatus* status) {
    constexpr double kDrawn = 5000;
    if (!status || !isHere()) return;
    const Ref<ParamsLotteryStatus> before = std::exchange(status_, Ref<ParamsLotteryStatus>(status));
    read_ = runtime::Clock::date();
    if (before && before->dateEnd == status->dateEnd) {
        panel_->add(status->coinTotal - before->coinTotal);
    } else {
        showPanel();
    }
    if (drawn_) drawn_->cancel();
    drawn_ = Delayer::call(std::max(0.0, status->getMillisecondsLeft()) + kDrawn, {this, &Soho::look});
    if (std::exchange(fWishes_, false)) openDialog();
}

void Soho::showPanel() {
    constexpr int kAcross = 230, kAboveRim = 225, kDepth = 2000;
    constexpr double kScale = 0.8;
    if (holder_) holder_->removeFromParent();
    const auto panel = panel_ = make<SpriteLotteryInfo>(*status_);
    panel->setScale(kScale);
    panel->listen("click", this, [this](runtime::Event& event) {
        event.stopPropagation();
        openDialog();
    });
    auto holder = make<runtime::Sprite>();
    holder->addChild(panel);
    const RoomObject* rim = world().getItemInRoom("mask_fountain");
    holder_ = world().addItemToRoomXY(holder, kAcross, (rim ? int(rim->y()) : 444) - kAboveRim, kDepth);
}

void Soho::onAction(const std::string& target) {
    if (target == "wish_dialog") openDialog();
}

void Soho::openDialog() {
    fWishes_ = !status_;
    if (fWishes_ || !isHere()) return;
    const std::int64_t now = runtime::Clock::date();
    status_->dateNow += now - std::exchange(read_, now);
    world().walkTo(myId(), world().getRoom()->getWorld()->freePlace(spot("fountain", {{1365, 1773}})));
    const auto dialog = make<DialogWishingFountain>(
        status_, Ref<RoomObject>(world().getItemInRoom("coin_splash")), Ref<WorldClientInterface>(&world()));
    dialog->onThrown = {this, [this](int coins) {
                            status_->coinTotal += coins;
                            panel_->add(coins);
                        }};
    dialog->onUnheard = {this, &Soho::look};
    dialog->onAgain = {this, &Soho::openDialog};
    dialog->showFor(*this);
}

static const Components::Entry<Soho> kSohoModule("soho");

}  // namespace zantalia
