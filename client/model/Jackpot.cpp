/*
 * Keeps one set of jackpots for the whole program, which heard() updates from news and known()
 * hands out read-only.
 */
#include "client/model/Jackpot.h"

#include "client/boot/Interface.h"

namespace zantalia {

static Jackpots& knownJackpots() {
    static Jackpots jackpots;
    return jackpots;
}

std::string Jackpot::getWinnerThumbnailURL() const {
    return winnerThumbnail.empty() ? "" : Interface::cdnDynamicPersonal() + winnerThumbnail + "/head.png";
}

const Jackpots& Jackpots::known() { return knownJackpots(); }

void Jackpots::heard(const Jackpots& news) {
    Jackpots& all = knownJackpots();
    const auto isOne = [](const std::optional<Jackpot>& jackpot) { return jackpot && jackpot->fJackpot; };
    // The last win gives way only to a later one: when 500 is held, news timed 500 or 400 changes
    // nothing. The two below have no such test, so what was heard last stands.
    if (isOne(news.last) && (!all.last || news.last->timeWon > all.last->timeWon)) all.last = news.last;
    if (isOne(news.resident)) all.resident = news.resident;
    if (isOne(news.tourist)) all.tourist = news.tourist;
}

}  // namespace zantalia
