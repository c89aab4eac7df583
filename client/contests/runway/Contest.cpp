#include "client/contests/runway/Contest.h"

#include "runtime/Clock.h"

namespace zantalia {

bool Contest::readFromMessage(const Message& message) {
    const MessageBody* body = message.getBody().getChild(0);
    if (!body) return false;
    m_record = readRecord<ContestRecord>(*body);
    const auto ahead = runtime::Clock::date() - message.getLong(Tag::kTagTime).to64();
    m_endTime = double(m_record.dbVotingEnd + ahead);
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
