#pragma once
#include <string>

#include "runtime/Event.h"

namespace zantalia {

// What happens to the items of a figure. The address is the item's; "loadComplete" has none.
class PersonEvent : public runtime::Event {
public:
    static constexpr char ITEM_LOADED[] = "itemLoaded";
    static constexpr char ITEM_REMOVED[] = "itemRemoved";
    static constexpr char LOAD_COMPLETE[] = "loadComplete";
    static constexpr char LOAD_FAILED[] = "loadFailed";
    static constexpr char RENDER[] = "render";

    explicit PersonEvent(runtime::EventType type, std::string url = {}, bool fBubbles = false, bool fCancelable = false)
        : Event(type, fBubbles, fCancelable), url_(std::move(url)) {}
    std::unique_ptr<Event> clone() const override { return std::unique_ptr<Event>(new PersonEvent(*this)); }

    const std::string& getUrl() const { return url_; }

protected:
    PersonEvent(const PersonEvent&) = default;

private:
    std::string url_;
};

}  // namespace zantalia
