#include "client/contests/runway/Contest.h"

#include "runtime/Clock.h"

namespace zantalia {

bool Contest::readFromMessage(const ContestNews& news) {
    if (news.contests.empty()) return false;
    record_ = news.contests[0];
    endTime_ = double(record_.dbVotingEnd + runtime::Clock::date() - news.now);
    return true;
}

int Contest::getTimePerRound() const {
    return int((record_.dbVotingEnd - record_.dbVotingStart) / 1000 / ContestRecord::kVotingRounds);
}

int Contest::getTimeLeftInRound() const {
    const int after = (ContestRecord::kVotingRounds - record_.dbRound) * getTimePerRound();
    return int((endTime_ - double(runtime::Clock::date())) / 1000 - after);
}

}  // namespace zantalia
