/*
 * Holds the interface switches of one room, which start as on, can be replaced from the room's
 * description and are then asked for one by one.
 */
#pragma once
#include <string>

#include "runtime/Geometry.h"
#include "runtime/Ref.h"
#include "runtime/Xml.h"

namespace zantalia {

using runtime::Ref;

// What the shell offers in a room.
class RoomUISettings : public runtime::Shared {
public:
    // Sets the switches anew, so a call to disableAll or enableDigging has to come after it to
    // last.
    void readFromXML(const runtime::Xml& room);
    void disableAll();

    bool isQuestHeadsEnabled() const { return fQuestHeads_; }
    bool isDiggingEnabled() const { return fDigging_; }
    void enableDigging(bool fEnabled) { fDigging_ = fEnabled; }
    bool isMovesEnabled() const { return fMoves_; }
    bool isThrowingEnabled() const { return fThrowing_; }
    bool isNavigationEnabled() const { return fNavigation_; }
    bool isPhotosEnabled() const { return fPhotos_; }
    bool isDanceOffEnabled() const { return fDanceOff_; }
    bool isVeskMeterPromptEnabled() const { return fVeskMeterPrompt_; }
    bool isLargeBarEnabled() const { return fLargeBar_; }                 // the bottom one, on phones
    const std::string& getChatLogStyle() const { return chatLogStyle_; }  // empty: the usual one
    runtime::Point getEffectsClockLocation() const { return effectsClock_; }

private:
    // These hold for a room whose description was not read, and agree with what reading gives for
    // a missing entry.
    bool fQuestHeads_ = true, fDigging_ = true, fMoves_ = true, fThrowing_ = true, fNavigation_ = true, fPhotos_ = true,
         fDanceOff_ = true, fVeskMeterPrompt_ = true, fLargeBar_ = true;
    std::string chatLogStyle_;
    // Used until a description brings an EffectsClock of its own.
    runtime::Point effectsClock_ = {70, 90};
};

}  // namespace zantalia
