#pragma once
#include "runtime/Event.h"

namespace zantalia {

// What a screen of quests wants: the quest, and for a reward the chosen one.
class QuestEvent : public runtime::Event {
public:
    static constexpr char QUEST[] = "quest", REWARD[] = "reward", START[] = "start", HINT[] = "event",
                          ACTIVATE[] = "active", DELETE_[] = "delete";

    QuestEvent(runtime::EventType type, int param, int questID) : Event(type), param_(param), questID_(questID) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<QuestEvent>(type(), param_, questID_); }

    int getQuestID() const { return questID_; }
    int getParam() const { return param_; }

private:
    int param_, questID_;
};

}  // namespace zantalia
