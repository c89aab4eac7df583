/*
 * Keeps the questions now on the screen, each with the callback that takes it away. over() ends
 * those of one matter, and gone() and blocked() apply it to several matters for one user.
 */
#include "client/model/OpenQuestions.h"

#include <algorithm>
#include <vector>

#include "client/core/PlayerReset.h"

namespace zantalia {

namespace {

struct Shown {
    OpenQuestions::Matter matter;
    int userID;
    OpenQuestions::Close close;
};
std::vector<Shown>& all() {
    static auto& shown = *new std::vector<Shown>;
    return shown;
}
const PlayerReset::Entry kForgetQuestions([] { all().clear(); });

}  // namespace

void OpenQuestions::add(Matter matter, int userid, Close close) {
    // Entries whose callback is empty are cleared out here; until then isOpen passes over them.
    std::erase_if(all(), [](const Shown& one) { return !one.close; });
    all().push_back({matter, userid, std::move(close)});
}

bool OpenQuestions::isOpen(Matter matter, int userid) {
    return std::ranges::any_of(
        all(), [=](const Shown& one) { return one.matter == matter && one.userID == userid && one.close; });
}

void OpenQuestions::over(Matter matter, int userid) {
    const auto rest = std::stable_partition(all().begin(), all().end(), [=](const Shown& one) {
        return one.matter != matter || (userid && one.userID != userid);
    });
    // Copied out and erased before the first close() runs, because such a callback may itself call
    // add() or over() and change the list.
    const std::vector<Shown> ended(rest, all().end());
    all().erase(rest, all().end());
    for (const Shown& one : ended) one.close();
}

void OpenQuestions::gone(int userid) {
    for (const Matter matter : {Friend, Group, Date, Duel, Help}) over(matter, userid);
}

void OpenQuestions::blocked(int userid) {
    gone(userid);
    over(Crew, userid);
}

}  // namespace zantalia
