#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {

// What a server tells of a quest, beside its legs and rewards; and of a leg. Texts are keys.
RECORD(QuestRecord, (int, m_id, kDBQuestID), (std::string, m_name, kDBName), (std::string, m_title, kDBTitle),
       (std::string, m_titleImage, kDBTitleImage), (std::string, m_description, kDBDescription),
       (std::string, m_intro, kDBStartDialogID), (int, m_minLevel, kDBMinLevel), (int, m_questidPreceding, kDBUnlocks),
       (bool, m_legsInOrder, kDBLegsInOrder), (int, m_giverUserID, kDBGiverID), (int, m_rewarderUserID, kDBRewarderID),
       (std::string, m_descriptionImage, kDBDescriptionImage, ifSet), (int, m_gameID, kDBGameID, ifSet),
       (bool, m_isMain, kDBMain, ifSet), (bool, m_isAutoStart, kDBAutoStart, ifSet))
RECORD(QuestLegRecord, (int, m_id, kDBLegID), (bool, m_reward, kDBReward), (std::string, m_objective, kDBObjective),
       (std::string, m_hint, kDBHint), (std::string, m_summary, kDBSummary),
       (std::string, m_progress, kDBProgressDialogID, ifSet), (std::string, m_imageURL, kDBImage, ifSet),
       (std::string, m_action, kDBAction, ifSet))
// How far a quest or a leg is.
RECORD(LegProgress, (int, id, kDBLegID), (int, status, kDBStatus))

}  // namespace zantalia
