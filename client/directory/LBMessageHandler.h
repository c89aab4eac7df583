#pragma once
#include "client/directory/DirectoryEntry.h"
#include "client/protocol/InfoMessageHandler.h"

namespace zantalia {

class Startup;

// What the directory says to the game server. Raises EventListDataRecieved.
class LBMessageHandler : public InfoMessageHandler {
public:
    static constexpr int kQuerySize = 40;

    explicit LBMessageHandler(Accepted onAccepted);
    ~LBMessageHandler() override;

    // Asks for a part of that list. False when there is no connection to ask on.
    bool requestCommonListFragment(const std::string& query, bool friendFilter, int start);
    bool receivedMessage(Message& message) override;

private:
    Ref<Startup> startup_;
};

class EventListDataRecieved : public runtime::Event {
public:
    static constexpr char LIST_DATA[] = "listdata";

    EventListDataRecieved(const char* dataType, DirectoryReply list)
        : Event(LIST_DATA), dataType(dataType), list(std::move(list)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventListDataRecieved>(*this); }

    const std::string dataType;  // "condo", "crew" or "players"
    const DirectoryReply list;
};

}  // namespace zantalia
