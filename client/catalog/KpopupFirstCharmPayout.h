#pragma once
#include <string>

#include "client/model/Ktutorial.h"

namespace zantalia {

// Told once for each kind of game: the first time that a charm pays there.
class KpopupFirstCharmPayout {
public:
    static const KpopupFirstCharmPayout Slots, Poker, Video, Solitaire, Klondike, Blackjack, Bingo, Tollimar;

    // Asks for the dialog "charmpayout". Where there is none, the next payout asks again.
    void trigger() const;
    const Ktutorial& ktutorial() const { return ktutorial_; }
    std::string stlabel() const { return std::string("charm_payout.") + label_; }

    constexpr KpopupFirstCharmPayout(const Ktutorial& ktutorial, const char* label)
        : ktutorial_(ktutorial), label_(label) {}
    KpopupFirstCharmPayout(const KpopupFirstCharmPayout&) = delete;

private:
    const Ktutorial& ktutorial_;
    const char* label_;
};

}  // namespace zantalia
