#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "client/model/Mys.h"
#include "runtime/Xml.h"

namespace zantalia {

class Player;

// A rule of the mystery shop's schedule: what it sells, when, and to whom. Rules within it hold only while it does.
// The schedule's clock stands eight hours behind UTC, wherever the player is.
class Rsr {
public:
    static Rsr parse(const runtime::Xml& rule);
    static constexpr Date toScheduleClock(Date serverTime) { return serverTime - 8 * kHours; }

    // Whole minutes that it stays open; 0: closed. `outer` is that of the rule around it.
    int getDuration(Date now, const Player& player, int outer = Mys::kAlways) const;
    // What is sold now, was within the last half hour, or will be within the next.
    std::vector<runtime::Ref<Mys>> generateResults(Date now, const Player& player) const;

private:
    struct Window {
        int start = -1, end = -1;  // minutes of the day
    };
    void collect(Date now, const Player& player, int outer, const std::function<void(int itemid, int)>& found) const;

    std::vector<int> rgitemid;
    std::vector<Rsr> rgrsrChildren;
    int day = -1;
    std::optional<Date> dateStart, dateEnd;
    Window time;
    int cminuteFreqVisible = -1, cminuteFreqInvisible = -1, cminuteFreqOffset = 0;
    bool fResident = false, fGenderBoyOnly = false, fGenderGirlOnly = false;
    bool fUnreadable = false;  // a date or time that nobody understands: closed
};

}  // namespace zantalia
