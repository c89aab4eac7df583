#include "client/quests/QuestLeg.h"

#include "client/core/helpers/HelperString.h"
#include "client/core/helpers/Parsing.h"
#include "client/core/helpers/StringUtils.h"
#include "client/model/Pcache.h"
#include "client/quests/Quest.h"
#include "client/quests/QuestMessages.h"
#include "client/quests/QuestReward.h"

namespace zantalia {

void QuestLeg::readFromMessage(const QuestLegRecord& told) {
    static_cast<QuestLegRecord&>(*this) = told;
    m_coinReward = HelperCoinReward::parseCoinRewardFromActionField(m_action);
}

int QuestLeg::getTalkPartner() const {
    std::string objective = m_objective;
    std::erase_if(objective, [](char c) { return HelperString::isWhitespaceChar(c); });
    const std::size_t end = objective.find_first_not_of("0123456789", 4);
    if (!objective.starts_with("npc(") || end == objective.npos || !objective.substr(end).starts_with(",talk)"))
        return 0;
    return Parsing::leadingInteger(objective.substr(4));
}

std::string QuestLeg::getDescription() const {
    return Quest::customizeString(m_summary, Pcache::playerMe(), {StringUtils::formatInteger(m_times)});
}
std::string QuestLeg::getProgress() const { return Quest::customizeString(m_progress, Pcache::playerMe()); }

void QuestLeg::setDone(bool fDone) { m_status = fDone ? QuestStatus::kCompleted : QuestStatus::kReceived; }
bool QuestLeg::isDone() const { return m_status >= QuestStatus::kAchieved; }

std::string QuestLeg::toString() const {
    return "[QuestLeg " + std::to_string(m_id) + " " + m_summary + " status " + std::to_string(m_status) + " hint " +
           m_hint + "]";
}

}  // namespace zantalia
