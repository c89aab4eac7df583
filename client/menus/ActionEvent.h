#pragma once
#include <string>

#include "runtime/Event.h"
#include "runtime/Geometry.h"

namespace zantalia {

// What the player does with an item of the action bar.
class ActionEvent : public runtime::Event {
public:
    static constexpr char MOVE[] = "move", THROW[] = "throw", EMOTE[] = "emote", BUY[] = "buy",
                          COUNT_CHANGED[] = "countChanged";

    explicit ActionEvent(runtime::EventType type, std::string action = {}, int itemID = 0, runtime::Point dest = {})
        : Event(type), m_action(std::move(action)), m_itemID(itemID), m_dest(dest) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<ActionEvent>(*this); }

    const std::string& getAction() const { return m_action; }  // the item's address
    int getItemID() const { return m_itemID; }
    runtime::Point getDest() const { return m_dest; }  // on stage2d, of a throw

private:
    std::string m_action;
    int m_itemID;
    runtime::Point m_dest;
};

}  // namespace zantalia
