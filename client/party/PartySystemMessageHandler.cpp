#include "client/party/PartySystemMessageHandler.h"

#include "client/party/Partyinfo.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/PlainMessages.h"
#include "client/signin/Startup.h"

namespace zantalia {

PartySystemMessageHandler::PartySystemMessageHandler(Accepted onAccepted, Callback<void()> refreshPartyList)
    : InfoMessageHandler(nullptr, std::move(onAccepted)),
      refreshPartyList_(std::move(refreshPartyList)),
      startup_(runtime::make<Startup>(this)) {}

PartySystemMessageHandler::~PartySystemMessageHandler() = default;

bool PartySystemMessageHandler::receivedMessage(Message& message) {
    if (InfoMessageHandler::receivedMessage(message)) return true;
    if (message.getTag() != MsgTag::kTagMessageUserEventManage) return false;
    static constexpr const char* kEvents[] = {
        EventManageParty::ADD_PARTY, EventManageParty::EDIT_PARTY, EventManageParty::DELETE_PARTY};
    const auto answer = readRecord<UserEventReply>(message);
    if (answer.action >= SreqUserEventManage::kAdd && answer.action <= SreqUserEventManage::kDelete) {
        dispatchEvent(
            EventManageParty(kEvents[answer.action - SreqUserEventManage::kAdd], answer.eventid, answer.kserror));
    }
    refreshPartyList_();
    return true;
}

bool PartySystemMessageHandler::createEvent(const PartyWish& party) {
    return send(MsgTag::kTagMessageUserEventManage, party);
}

bool PartySystemMessageHandler::updateEvent(Long partyid, PartyWish party) {
    party.action = SreqUserEventManage::kEdit;
    party.partyid = partyid;
    return send(MsgTag::kTagMessageUserEventManage, party);
}

bool PartySystemMessageHandler::deleteEvent(Long partyid) {
    return send(MsgTag::kTagMessageUserEventManage, UserEventManage(partyid, int(SreqUserEventManage::kDelete)));
}

void PartySystemMessageHandler::reportNaughtyEvent(const Partyinfo& partyinfo) {
    constexpr int kParty = 1, kNaughty = 2;
    keep(MsgTag::kTagMessageReportThis, ReportThis(kParty, partyinfo.useridHost, partyinfo.partyid, kNaughty));
}

}  // namespace zantalia
