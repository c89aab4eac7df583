#include "client/contests/runway/Contest.h"

#include "runtime/Clock.h"

namespace zantalia {

bool Contest::readFromMessage(const ContestNews& news) {
    if (news.contests.empty()) return false;
    m_record = news.contests[0];
    m_endTime = double(m_record.dbVotingEnd + runtime::Clock::date() - news.now);
    return true;
}

int Contest::getTimePerRound() const {
    return int((m_record.dbVotingEnd - m_record.dbVotingStart) / 1000 / ContestRecord::kVotingRounds);
}

int Contest::getTimeLeftInRound() const {
    const int after = (ContestRecord::kVotingRounds - m_record.dbRound) * getTimePerRound();
    return int((m_endTime - double(runtime::Clock::date())) / 1000 - after);
}

}  // namespace zantalia
