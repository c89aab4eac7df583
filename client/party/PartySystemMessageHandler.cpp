#include "client/party/PartySystemMessageHandler.h"

#include "client/party/Partyinfo.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

PartySystemMessageHandler::PartySystemMessageHandler(Accepted onAccepted, Callback<void()> refreshPartyList)
    : InfoMessageHandler(nullptr, std::move(onAccepted)), refreshPartyList_(std::move(refreshPartyList)) {}

void PartySystemMessageHandler::close() {
    if (getSocket()) getSocket()->quit();
}

bool PartySystemMessageHandler::receivedMessage(Message& message) {
    if (InfoMessageHandler::receivedMessage(message)) return true;
    if (message.getTag() != MsgTag::kTagMessageUserEventManage) return false;
    static constexpr const char* kEvents[] = {EventManageParty::ADD_PARTY, EventManageParty::EDIT_PARTY,
                                              EventManageParty::DELETE_PARTY};
    const int action = message.getInteger(Tag::kTagAction);
    if (action >= SreqUserEventManage::kAdd && action <= SreqUserEventManage::kDelete) {
        dispatchEvent(EventManageParty(kEvents[action - SreqUserEventManage::kAdd], message.getLong(Tag::kDBEventID),
                                       message.getBody().getKserror()));
    }
    refreshPartyList_();
    return true;
}

static Ref<Message> manage(SreqUserEventManage::Action action) {
    auto message = Message::makeMessage(MsgTag::kTagMessageUserEventManage);
    message->addInteger(Tag::kTagAction, int(action));
    return message;
}

bool PartySystemMessageHandler::createEvent(const PartyWish& party) {
    const Ref<Message> message = manage(SreqUserEventManage::kAdd);
    writeRecord(message->getBody(), party);
    return sendMessage(*message);
}

bool PartySystemMessageHandler::updateEvent(Long partyid, const PartyWish& party) {
    const Ref<Message> message = manage(SreqUserEventManage::kEdit);
    message->addLong(Tag::kDBEventID, partyid);
    writeRecord(message->getBody(), party);
    return sendMessage(*message);
}

bool PartySystemMessageHandler::deleteEvent(Long partyid) {
    const Ref<Message> message = manage(SreqUserEventManage::kDelete);
    message->addLong(Tag::kDBEventID, partyid);
    return sendMessage(*message);
}

void PartySystemMessageHandler::reportNaughtyEvent(const Partyinfo& partyinfo) {
    constexpr int kParty = 1, kNaughty = 2;
    send(MsgTag::kTagMessageReportThis, ReportThis(kParty, partyinfo.useridHost, partyinfo.partyid, kNaughty));
}

}  // namespace zantalia
