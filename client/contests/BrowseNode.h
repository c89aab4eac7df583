#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

class ContestNode;

// What the contest browser shows at the moment. Its parts hear of every change, and each does what it has to.
struct StateChange {
    enum Name {
        BASE,        // three columns of contests
        ACTIVE,      // a ranking is on its way in
        ACTIVEDONE,  // and is there
        OFFSCREEN,   // the same for the entry panel
        OFFSCREENDONE,
        PREENTER,  // the player votes after his entry
        ENTERED,
        ENTERFAILED,
    };
    Name stateName = BASE;
    Ref<ContestNode> targetNode = nullptr;  // the contest that it is about

    // Where people vote stands beside the news of one's entry, too.
    bool fListShown() const { return stateName == BASE || stateName == ENTERED || stateName == ENTERFAILED; }
};

// A part of the browser. What the player does there is an event that goes up to the browser.
class BrowseNode : public runtime::Sprite {
public:
    virtual void renderState(const StateChange& state) = 0;

protected:
    void raise(std::string code);
};

class EventBrowseNode : public runtime::Event {
public:
    static constexpr char BROWSE_EVENT[] = "browserevent";
    EventBrowseNode(std::string code, BrowseNode& from)
        : Event(BROWSE_EVENT, true, true), eventCode(std::move(code)), node(&from) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventBrowseNode>(eventCode, *node); }
    const std::string eventCode;
    const Ref<BrowseNode> node;
};

inline void BrowseNode::raise(std::string code) { dispatchEvent(EventBrowseNode(std::move(code), *this)); }

}  // namespace zantalia
