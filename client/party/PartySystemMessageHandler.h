#pragma once
#include "client/party/PartyRecord.h"
#include "client/protocol/InfoMessageHandler.h"

namespace zantalia {

class Partyinfo;
class Startup;

// The server answered the wish to give, change or call off a party.
class EventManageParty : public runtime::Event {
public:
    static constexpr char ADD_PARTY[] = "addParty";
    static constexpr char EDIT_PARTY[] = "editParty";
    static constexpr char DELETE_PARTY[] = "deleteParty";

    EventManageParty(const char* type, Long partyID, Kserror status) : Event(type), partyID(partyID), status(status) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventManageParty>(*this); }

    const Long partyID;
    const Kserror status;
};

// What the screen of events says to the game server. Raises EventManageParty, and has the list fetched anew.
class PartySystemMessageHandler : public InfoMessageHandler {
public:
    PartySystemMessageHandler(Accepted onAccepted, Callback<void()> refreshPartyList);
    ~PartySystemMessageHandler() override;
    bool receivedMessage(Message& message) override;
    bool fSeveral() const override { return true; }  // who plans a party keeps his when the screen is made anew

    // False when there is no connection to send it on.
    [[nodiscard]] bool createEvent(const PartyWish& party);
    [[nodiscard]] bool updateEvent(Long partyid, PartyWish party);
    [[nodiscard]] bool deleteEvent(Long partyid);
    void reportNaughtyEvent(const Partyinfo& partyinfo);

private:
    Callback<void()> refreshPartyList_;
    Ref<Startup> startup_;
};

}  // namespace zantalia
