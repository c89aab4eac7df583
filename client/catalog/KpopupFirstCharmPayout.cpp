/*
 * Ties each kind of game to its own tutorial and label, and opens the dialog while that tutorial
 * is still open.
 */
#include "client/catalog/KpopupFirstCharmPayout.h"

#include "client/core/web/SystemLink.h"
#include "client/model/Props.h"
#include "client/shell/ShellDialogs.h"

namespace zantalia {

// The row name is pasted into the tutorial's name as well: Slots needs a
// Ktutorial::FirstCharmPayoutSlots.
#define POPUP(row, label) \
    constinit const KpopupFirstCharmPayout KpopupFirstCharmPayout::row{Ktutorial::FirstCharmPayout##row, label};
POPUP(Slots, "slots")
POPUP(Poker, "poker")
POPUP(Video, "video")
POPUP(Solitaire, "solitaire")
POPUP(Klondike, "klondike")
POPUP(Blackjack, "blackjack")
POPUP(Bingo, "bingo")
POPUP(Tollimar, "tollimar")
#undef POPUP

void KpopupFirstCharmPayout::trigger() const {
    // Nothing here completes the tutorial.
    if (ktutorial_.fComplete() || !Props::Totem::fShowKpopupFirstCharmPayout()) return;
    if (ShellDialogs::find("charmpayout")) SystemLink::navigateTo("dialog/charmpayout");
}

}  // namespace zantalia
