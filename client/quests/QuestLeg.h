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

    int getID() const { return id_; }
    bool isReward() const { return reward_; }                       // going to collect it
    const std::string& getObjective() const { return objective_; }  // "npc(96001,talk)"
    const std::string& getHint() const { return hint_; }            // "place(104)"; "NULL": nowhere
    int getTalkPartner() const;  // whom it sends the player to, 0: it asks for something else
    bool hasHint() const { return !hint_.empty() && hint_ != "NULL"; }
    const std::string& getImageURL() const { return imageURL_; }
    double getCoinReward() const { return coinReward_; }
    std::string getDescription() const;
    std::string getProgress() const;  // what the giver says while it is open

    int getStatus() const { return status_; }
    void setStatus(int status) { status_ = status; }
    void setDone(bool fDone = true);
    bool isDone() const;
    std::string toString() const;

private:
    double coinReward_ = 0;
    int status_ = 1;
};

}  // namespace zantalia
