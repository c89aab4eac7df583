#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/model/ItemEvents.h"
#include "runtime/EventDispatcher.h"
#include "runtime/Xml.h"

namespace zantalia {

// The kinds of notice that come over the screen by themselves. Whoever shows one asks its kind first, and may listen
// for a change of the answer.
class Kpopnotify {
public:
    static Kpopnotify Toast, LevelUpButton, LevelUpFlag, GiftSpins, FoodReceived, HotelFloorUnlocked, ActionPrompt;
    static const std::vector<Kpopnotify*>& rgkpopnotify();

    // While a game needs the whole screen.
    static bool fSuppress();
    static void reset();  // for the next player
    static void setFSuppress(bool fSuppress);
    // The player is in another room, with this description.
    static void notifyRoomLoad(const runtime::Xml& room);
    static void notifyAllChanged();

    const std::string& stDebug() const { return name_; }
    bool fEnabled() const;
    void notifyChanged();
    // For EventPopnotify.
    void listen(const runtime::Listener& function);
    void removeListener(const runtime::Listener& function);

private:
    explicit Kpopnotify(const char* name) : name_(name) {}
    std::string name_;
    runtime::Ref<runtime::EventDispatcher> dispatcher_;
    std::optional<bool> told_;
};

// Of the bar with the level: whether its crack plays over the whole screen.
class SettingsTotemBar {
public:
    static inline bool fFullscreenCrackAnimation = true;
};

class Tutorial {
public:
    static inline bool fTutorialInProgress = false;
    static inline bool fPoints = false;  // at something; small offers wait, they could lie on its words
};

}  // namespace zantalia
