/*
 * Reads from a room's description which parts of the interface are on, taking a part as on where
 * its "enable" is missing.
 */
#include "client/rooms/RoomUISettings.h"

namespace zantalia {

using runtime::Xml;

void RoomUISettings::readFromXML(const Xml& room) {
    const Xml ui = room.child("UI");
    const auto isOn = [&](const char* name) { return ui.child(name).flag("enable", true); };
    fQuestHeads_ = isOn("QuestHeads");
    fDigging_ = isOn("Digging");
    fMoves_ = isOn("Moves");
    fThrowing_ = isOn("Throwing");
    fNavigation_ = isOn("Navigation");
    fPhotos_ = isOn("Photos");
    fDanceOff_ = isOn("DanceOff");
    fVeskMeterPrompt_ = isOn("VeskMeterPrompt");
    fLargeBar_ = isOn("LargeBar");
    chatLogStyle_ = ui.child("ChatLog")["style"];
    // Without an EffectsClock the place set before stays; with one, a coordinate left out becomes
    // 0.
    if (const Xml clock = ui.child("EffectsClock")) effectsClock_ = {clock.number("x", 0), clock.number("y", 0)};
}

void RoomUISettings::disableAll() {
    // The large bar, the chat log's style and the clock's place keep their values.
    fQuestHeads_ = fDigging_ = fMoves_ = fThrowing_ = fNavigation_ = fPhotos_ = fDanceOff_ = fVeskMeterPrompt_ = false;
}

}  // namespace zantalia
