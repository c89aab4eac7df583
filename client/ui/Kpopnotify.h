#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/model/ItemEvents.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

// The kinds of notice that come over the screen by themselves. Whoever shows one asks its kind first, and may listen
// for a change of the answer.
class Kpopnotify {
public:
    static Kpopnotify Toast, LevelUpButton, LevelUpFlag, GiftSpins, FoodReceived, HotelFloorUnlocked, ActionPrompt;
    static const std::vector<Kpopnotify*>& rgkpopnotify();

    // While a game needs the whole screen.
    static bool fSuppress();
    static void setFSuppress(bool fSuppress);
    static void notifyRoomLoad() { notifyAllChanged(); }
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

class Tutorial {
public:
    static inline bool fTutorialInProgress = false;
};

}  // namespace zantalia
