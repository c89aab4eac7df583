#pragma once
#include <string>

#include "client/quests/QuestMessages.h"
#include "runtime/Ref.h"

namespace zantalia {

using runtime::Ref;

// One step of a quest.
class QuestLeg : public runtime::Shared, private QuestLegRecord {
public:
    explicit QuestLeg(int id = 0) : QuestLegRecord{id} {}
    void readFromMessage(const QuestLegRecord& told);

    int getID() const { return m_id; }
    bool isReward() const { return m_reward; }                       // going to collect it
    const std::string& getObjective() const { return m_objective; }  // "npc(96001,talk)"
    const std::string& getHint() const { return m_hint; }            // "place(104)"; "NULL": nowhere
    int getTalkPartner() const;  // whom it sends the player to, 0: it asks for something else
    bool hasHint() const { return !m_hint.empty() && m_hint != "NULL"; }
    const std::string& getImageURL() const { return m_imageURL; }
    double getCoinReward() const { return m_coinReward; }
    std::string getDescription() const;
    std::string getProgress() const;  // what the giver says while it is open

    int getStatus() const { return m_status; }
    void setStatus(int status) { m_status = status; }
    void setDone(bool fDone = true);
    bool isDone() const;
    std::string toString() const;

private:
    double m_coinReward = 0;
    int m_status = 1;
};

}  // namespace zantalia
