#include "client/rooms/addons/Soho.h"

#include "client/boot/ComponentFactory.h"
#include "client/rooms/fountain/DialogWishingFountain.h"
#include "client/rooms/fountain/SpriteLotteryInfo.h"
#include "client/world/RoomObject3D.h"

namespace zantalia {

using runtime::make;

Ref<runtime::Sprite> Soho::makeArrow() {
    return make<BouncingArrow>();
}

void Soho::onReveal() {
    if (RoomObject* splash = world().getItemInRoom("coin_splash")) {
        splash->setVisible(false);
        splash->stopAnimation();
    }
    SMessengerKV::requestLotteryStatus(Klotto::WishFountain, {this, &Soho::onStatus});
}

void Soho::onStatus(ParamsLotteryStatus* status) {
    if (!status || status_ || !isHere()) return;
    status_ = Ref<ParamsLotteryStatus>(status);
    constexpr int kAcross = 230, kAboveRim = 225, kDepth = 2000;
    constexpr double kScale = 0.8;
    const auto panel = panel_ = make<SpriteLotteryInfo>(*status);
    panel->setScale(kScale);
    panel->listen("click", this, [this](runtime::Event& event) {
        event.stopPropagation();
        openDialog();
    });
    auto holder = make<runtime::Sprite>();
    holder->addChild(panel);
    const RoomObject* rim = world().getItemInRoom("mask_fountain");
    world().addItemToRoomXY(holder, kAcross, (rim ? int(rim->y()) : 444) - kAboveRim, kDepth);
    if (std::exchange(fWishes_, false)) openDialog();
}

void Soho::onAction(const std::string& target) {
    if (target == "wish_dialog") openDialog();
}

void Soho::openDialog() {
    fWishes_ = !status_;
    if (fWishes_) return;
    world().walkTo(myId(), spot("fountain", {{1365, 1773}}));
    const auto dialog = make<DialogWishingFountain>(status_, Ref<RoomObject>(world().getItemInRoom("coin_splash")),
                                                    Ref<WorldClientInterface>(&world()));
    dialog->onThrown = {panel_, &SpriteLotteryInfo::add};
    dialog->showFor(*this);
}

static const Components::Entry<Soho> kSohoModule("soho");

}  // namespace zantalia
