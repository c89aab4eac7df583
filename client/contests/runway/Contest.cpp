#include "client/contests/runway/Contest.h"

#include "runtime/Clock.h"

namespace zantalia {

bool Contest::readFromMessage(const Message& message) {
    const MessageBody* body = message.getBody().getChild(0);
    if (!body) return false;
    record_ = readRecord<ContestRecord>(*body);
    const auto ahead = runtime::Clock::date() - message.getLong(Tag::kTagTime).to64();
    endTime_ = double(record_.votingEnd + ahead);
    return true;
}

int Contest::getTimePerRound() const {
    return int((record_.votingEnd - record_.votingStart) / 1000 / ContestRecord::kVotingRounds);
}

int Contest::getTimeLeftInRound() const {
    const int after = (ContestRecord::kVotingRounds - record_.round) * getTimePerRound();
    return int((endTime_ - double(runtime::Clock::date())) / 1000 - after);
}

}  // namespace zantalia
