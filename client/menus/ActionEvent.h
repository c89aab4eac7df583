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
        : Event(type), action_(std::move(action)), itemID_(itemID), dest_(dest) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<ActionEvent>(*this); }

    const std::string& getAction() const { return action_; }  // the item's address
    int getItemID() const { return itemID_; }
    runtime::Point getDest() const { return dest_; }  // on stage2d, of a throw

private:
    std::string action_;
    int itemID_;
    runtime::Point dest_;
};

}  // namespace zantalia
