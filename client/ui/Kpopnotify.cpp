/*
 * Decides for each kind of notice whether it may show now, and tells listeners when that answer
 * changes. The answer is worked out on each call from the suppress flag, the environment, the room
 * and the player; each kind remembers only the last answer it sent. A change of the suppress flag
 * or a room load asks all kinds again, while a change of level or crack setting reaches listeners
 * only at the next notify call.
 */
#include "client/ui/Kpopnotify.h"

#include "client/boot/Kenv.h"
#include "client/core/PlayerReset.h"
#include "client/model/Pcache.h"
#include "client/model/Props.h"

namespace zantalia {

Kpopnotify Kpopnotify::Toast("Toast"), Kpopnotify::LevelUpButton("Levle Up Button"),
    Kpopnotify::LevelUpFlag("Level Up Flag"), Kpopnotify::GiftSpins("Gift Spins"),
    Kpopnotify::FoodReceived("Food Received"), Kpopnotify::HotelFloorUnlocked("Hotel Floor Locked"),
    Kpopnotify::ActionPrompt("Action Prompt");

const std::vector<Kpopnotify*>& Kpopnotify::rgkpopnotify() {
    static const std::vector<Kpopnotify*> all = {
        &Toast, &LevelUpButton, &LevelUpFlag, &GiftSpins, &FoodReceived, &HotelFloorUnlocked, &ActionPrompt};
    return all;
}

namespace {
struct PopnotifyState {
    bool fSuppress = false;
    bool fRoomAllowsPrompts = true;
};
PopnotifyState popnotify;
const PlayerReset::Entry kForgetPopnotify(&Kpopnotify::reset);
}  // namespace

// Forgets the answers already sent but keeps the listeners, so the next notify call reaches them
// even if the answer is the same.
void Kpopnotify::reset() {
    popnotify = {};
    for (Kpopnotify* kind : rgkpopnotify()) kind->told_.reset();
}

bool Kpopnotify::fSuppress() { return popnotify.fSuppress; }

void Kpopnotify::setFSuppress(bool fSuppress) {
    if (std::exchange(popnotify.fSuppress, fSuppress) != fSuppress) notifyAllChanged();
}

void Kpopnotify::notifyRoomLoad(const runtime::Xml& room) {
    // Only the exact text "false" forbids prompts; other values allow them.
    popnotify.fRoomAllowsPrompts = room.child("UI").child("AllowActionPrompt")["enable"] != "false";
    notifyAllChanged();
}

void Kpopnotify::notifyAllChanged() {
    for (Kpopnotify* kind : rgkpopnotify()) kind->notifyChanged();
}

bool Kpopnotify::fEnabled() const {
    // Suppression and the environment's block come before the rules of the single kinds.
    if (popnotify.fSuppress || Kenv::current().fBlockAllKpopnotify()) return false;
    if (this == &HotelFloorUnlocked) {
        const Player* me = Pcache::playerMe();
        // While no player is known, the notice is allowed.
        return !me || me->level >= Props::Shell::levelMinimumShowHotelNotification;
    }
    if (this == &LevelUpFlag || this == &GiftSpins) return SettingsTotemBar::fFullscreenCrackAnimation;
    return this != &ActionPrompt || popnotify.fRoomAllowsPrompts;
}

void Kpopnotify::notifyChanged() {
    const bool fNow = fEnabled();
    // An empty told_ differs from both answers, so the first call with a dispatcher sends an
    // event. The answer is stored before the dispatch, so a listener that causes another notify
    // does not get it twice.
    if (!dispatcher_ || told_ == fNow) return;
    told_ = fNow;
    dispatcher_->dispatchEvent(EventPopnotify(*this));
}

void Kpopnotify::listen(const runtime::Listener& function) {
    if (!dispatcher_) dispatcher_ = runtime::make<runtime::EventDispatcher>();
    dispatcher_->addEventListener(EventPopnotify::TYPE, function);
}

void Kpopnotify::removeListener(const runtime::Listener& function) {
    if (dispatcher_) dispatcher_->removeEventListener(EventPopnotify::TYPE, function);
}

}  // namespace zantalia
