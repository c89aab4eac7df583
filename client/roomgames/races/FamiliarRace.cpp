#include "client/roomgames/races/FamiliarRace.h"

#include <algorithm>

#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/core/localization/LString.h"
#include "client/core/time/Delayer.h"
#include "client/core/web/SystemLink.h"
#include "client/model/RoomMessages.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/roomgames/races/IceCube.h"
#include "client/roomgames/races/RaceControl.h"
#include "client/roomgames/races/RaceDialogs.h"
#include "client/roomgames/races/RaceDisplay.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteButton.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldCharacter.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Clock;
using runtime::make;

FamiliarRace::FamiliarRace() = default;
FamiliarRace::~FamiliarRace() = default;

void FamiliarRace::onStart() {
    display_ = addChild(make<RaceDisplay>(Ref<WorldClientInterface>(&world())));
    ice_ = addChild(make<IceCube>(*this));
    control_ = make<RaceControl>(*this);
    dialogs_ = make<runtime::Sprite>();
    const Ref<RoomObject> holder = world().addItemToRoomXY(dialogs_, 0, 0, 0, WorldClientInterface::UI_LAYER);
    if (holder) holder->setPosition(495, 300);

    const auto more = make<SpriteButtonText>(
        Kbutton::Standard(), LS("races.more"), Btncontrol::Function(this, &FamiliarRace::showMoreRooms));
    more->setName("moreRaces");
    more->setPosition(301, 45);
    addChild(more);
}

// The room has sounds from now on, also for who comes while they run.
void FamiliarRace::onReveal() {
    askForStatus();
    if (control_->state() == RaceState::Started) startMusic();
}

void FamiliarRace::onReturn() { control_->awaitStatus(); }

void FamiliarRace::onMyExit() {
    fInRoom_ = false;
    control_->cleanup();
}

// --- messages ---

void FamiliarRace::send(MsgTag kind) {
    if (isHere()) world().report(kind);
}

void FamiliarRace::askForStatus() {
    if (fInRoom_) return;
    fInRoom_ = true;
    send(kCustomMessageRaceStatus);
}

void FamiliarRace::sendPlaceFlag(int lane, int itemidFlag) {
    (void)world().insist(kCustomMessagePlaceFlag, RaceWish{lane, itemidFlag});
}

void FamiliarRace::onMessage(const Message& message) {
    const MsgTag kind = message.getTag();
    if (kind == MsgTag::kTagMessageTownStatus) {
        fInRoom_ = false;  // he may come back after the connection was lost
        return askForStatus();
    }
    if (!fInRoom_) return;
    if (kind == kCustomMessageRaceStatus) {
        const auto status = readRecord<RaceStatus>(message);
        // Who went on as his connection broke hears first of the track that he had left.
        if (std::exchange(itemidFlag_, status.flag) != status.flag) control_->beginAnew();
        control_->readStatusFromMessage(status);
        if (control_->state() == RaceState::Finished) throwTimes_.clear();
    } else if (kind == kCustomMessagePlaceFlag) {
        control_->readPlaceFlagFromMessage(readRecord<FlagPlaced>(message));
    } else if (kind == kCustomMessageFreeze) {
        onFreeze(readRecord<IceThrown>(message));
    } else if (kind == MsgTag::kTagMessageEcho) {
        onThrow(readRecord<Echo>(message));
    }
}

void FamiliarRace::updatePlayerEmoticons() { ClientSocket::info().keep(MsgTag::kTagMessageGetStackables); }
void FamiliarRace::updatePlayerInventory() { SystemLink::navigateTo("invalidateinventory"); }

// --- ice ---

void FamiliarRace::enableIce(bool fEnable) { ice_->setEnabled(fEnable); }
void FamiliarRace::showIce(bool fShow) { fShow ? ice_->show() : ice_->hide(); }

void FamiliarRace::throwIceCube(runtime::Point destination) {
    if (!world().canSend()) return enableIce(true);
    const int lane = display_->getSlotAtPoint(destination);
    if (const Ref<WorldCharacter> me = world().getCharacter(myId()))
        me->throwItem(Interface::imagePathOffset() + kIceItem, destination);
    throwTimes_[myId()] = Clock::now();
    fThrown_ = lane >= 0;
    if (lane < 0) {
        if (control_->state() == RaceState::Started) enableIce(true);
        return ice_->showError(LS("races.ice.missed"));
    }
    (void)world().insist(kCustomMessageFreeze, RaceWish{lane});
}

void FamiliarRace::onThrow(const Echo& echo) {
    const bool fIce = echo.url.find(kIceItem) != std::string::npos;
    if (!isMe(echo.userid) && fIce && echo.text == "throw") throwTimes_[echo.userid] = Clock::now();
}

// The crab freezes when the ice lands: on each screen that is a moment of its own.
void FamiliarRace::onFreeze(const IceThrown& news) {
    constexpr int kUsualLength = 1000;
    const auto& [status, thrower, lane, time] = news;
    const int length = time > 0 ? time : kUsualLength;
    const bool fFrozen = status == Kserror::Success;
    if (isMe(thrower)) fThrown_ = false;
    if ((fFrozen || status == Kserror::TooSoon || status == Kserror::TooLate) && lane >= 0 && lane < kLanes) {
        double delay = 1;
        if (const auto thrown = throwTimes_.find(thrower); thrown != throwTimes_.end()) {
            delay = std::max(1.0, thrown->second + IceCube::kIceThrowTime - Clock::now());
            throwTimes_.erase(thrown);
        }
        Delayer::call(delay, {this, [this, fFrozen, lane = lane, length] {
                                  if (!isHere()) return;
                                  fFrozen ? control_->freeze(lane, length) : ice_->showError(LS("races.ice.late"));
                                  display_->addIceToLane(lane, length);
                              }});
    }
    if (status == Kserror::InUse) ice_->showError(LS("races.ice.illegal"));
    if (status == Kserror::UnexpectedError) ice_->showError(LS("races.ice.fail"));
    if (fFrozen) {
        if (isMe(thrower)) showIce(false);
    } else if (control_->state() == RaceState::Started) {
        enableIce(true);
    }
}

// --- dialogs ---

void FamiliarRace::showDialog(const Ref<DisplayObject>& dialog) {
    dialogs_->removeChildren();
    if (const auto framed = runtime::as<DialogBase2>(dialog)) {
        framed->show(dialogs_.get(), 0, 0);
    } else {
        dialogs_->addChild(dialog);
    }
}

void FamiliarRace::showMoreRooms() {
    if (itemidFlag_ == 0) return;
    const auto rooms = make<RaceRoomSelectDialog>(itemidFlag_, control_->isFree());
    rooms->setPosition(-340, -210);
    showDialog(rooms);
}

static const Components::Entry<FamiliarRace> kFamiliarRaceModule("race");

}  // namespace zantalia
