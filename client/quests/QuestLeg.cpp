/*
 * Takes in a received quest step and derives from it whom the player must talk to, the texts to
 * display and whether the step is done.
 */
#include "client/quests/QuestLeg.h"

#include "client/core/text/HelperString.h"
#include "client/core/text/Parsing.h"
#include "client/core/text/StringUtils.h"
#include "client/model/Pcache.h"
#include "client/quests/Quest.h"
#include "client/quests/QuestMessages.h"
#include "client/quests/QuestReward.h"

namespace zantalia {

void QuestLeg::readFromMessage(const QuestLegRecord& told) {
    // Replaces only the record part, so status_ survives a second reading; the coins are parsed
    // afterwards, from the new action_.
    static_cast<QuestLegRecord&>(*this) = told;
    coinReward_ = HelperCoinReward::parseCoinRewardFromActionField(action_);
}

int QuestLeg::getTalkPartner() const {
    std::string objective = objective_;
    std::erase_if(objective, [](char c) { return HelperString::isWhitespaceChar(c); });
    // For "npc(96001,talk)" the search starts behind "npc(" and stops at index 9, where ",talk)"
    // must follow; the result is 96001. A text that ends before that start gives npos, and so 0.
    const std::size_t end = objective.find_first_not_of("0123456789", 4);
    if (!objective.starts_with("npc(") || end == objective.npos || !objective.substr(end).starts_with(",talk)"))
        return 0;
    return Parsing::leadingInteger(objective.substr(4));
}

std::string QuestLeg::getDescription() const {
    return Quest::customizeString(summary_, Pcache::playerMe(), {StringUtils::formatInteger(times_)});
}
std::string QuestLeg::getProgress() const { return Quest::customizeString(progress_, Pcache::playerMe()); }

void QuestLeg::setDone(bool fDone) { status_ = fDone ? QuestStatus::kCompleted : QuestStatus::kReceived; }
// Counts from kAchieved (3) on, not just kCompleted (10).
bool QuestLeg::isDone() const { return status_ >= QuestStatus::kAchieved; }

std::string QuestLeg::toString() const {
    return "[QuestLeg " + std::to_string(id_) + " " + summary_ + " status " + std::to_string(status_) + " hint " +
           hint_ + "]";
}

}  // namespace zantalia
