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

void OpenQuestions::add(Matter matter, int userID, Close close) {
    std::erase_if(all(), [](const Shown& one) { return !one.close; });
    all().push_back({matter, userID, std::move(close)});
}

bool OpenQuestions::isOpen(Matter matter, int userID) {
    return std::ranges::any_of(
        all(), [=](const Shown& one) { return one.matter == matter && one.userID == userID && one.close; });
}

void OpenQuestions::over(Matter matter, int userID) {
    const auto rest = std::stable_partition(all().begin(), all().end(), [=](const Shown& one) {
        return one.matter != matter || (userID && one.userID != userID);
    });
    const std::vector<Shown> ended(rest, all().end());
    all().erase(rest, all().end());
    for (const Shown& one : ended) one.close();
}

void OpenQuestions::gone(int userID) {
    for (const Matter matter : {Friend, Group, Date, Duel, Help}) over(matter, userID);
}

void OpenQuestions::blocked(int userID) {
    gone(userID);
    over(Crew, userID);
}

}  // namespace zantalia
