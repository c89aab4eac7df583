#include "client/contests/CBMessageHandler.h"

#include "client/contests/ContestBrowser.h"
#include "client/protocol/ListQuery.h"
#include "client/protocol/PlainMessages.h"
#include "client/signin/Startup.h"

namespace zantalia {

CBMessageHandler::CBMessageHandler(ContestBrowser& browser)
    : InfoMessageHandler(nullptr, {&browser, [&browser] { browser.onAccepted(); }}),
      browser_(browser),
      startup_(runtime::make<Startup>(this)) {}

CBMessageHandler::~CBMessageHandler() = default;

void CBMessageHandler::getDetails() {
    ask(MsgTag::kTagMessageMyDetails);
}

void CBMessageHandler::getContestData() {
    constexpr int kAll = 3;
    ask(MsgTag::kTagMessageGetContests, GetContests(kAll));
}

bool CBMessageHandler::enterContest(const ContestNode& contest) {
    auto message = createMessage(MsgTag::kTagMessageEnterContest);
    message->addInteger(Tag::kDBContestID, contest.record().dbContestID);
    message->addInteger(Tag::kDBKind, contest.record().dbKind);
    if (const auto& pick = contest.photoPick) {
        const bool fUntitled = pick->title.empty() || pick->title == LS("contests.enterdesc").toString();
        message->addString(Tag::kDBDescription, fUntitled ? " " : pick->title);
        if (contest.record().dbKind == ContestRecord::PHOTOTYPE) message->addLong(Tag::kDBPhotoID, pick->phto->photoid);
    }
    return sendMessage(*message);
}

void CBMessageHandler::getCandidates(int contest, int pairs) {
    ask(MsgTag::kTagMessageGetCandidates, GetCandidates(contest, pairs));
}

void CBMessageHandler::sendVote(int voter, int contest, Long chosen, Long other) {
    auto message = createMessage(MsgTag::kTagMessageVoteInContest);
    message->addInteger(Tag::kDBContestID, contest);
    writeRecord(message->createChild(Tag::kTagVote),
                ContestVote{voter, ContestVote::Entry{chosen}, ContestVote::Entry{other}});
    sendMessage(*message);
}

void CBMessageHandler::getHotPlayers(int contest, int start) {
    constexpr int kQuerySize = 90;
    ListQuery query{.filter = {{{Tag::kDBContestID.getValue(), contest, ValuesEnum::kEqual}}},
                    .start = start,
                    .size = kQuerySize,
                    .sort = int(ValuesEnum::kByValue)};
    auto message = createMessage(MsgTag::kTagMessageGetHotPlayers);
    writeRecord(message->getBody(), query);
    ask(*message);
}

void CBMessageHandler::requestContestClothes(int contest, Long entry) {
    ask(MsgTag::kTagMessageContestClothes, ContestClothes(contest, entry));
}

bool CBMessageHandler::receivedMessage(Message& message) {
    if (InfoMessageHandler::receivedMessage(message)) return true;
    const MsgTag kind = message.getTag();
    if (kind == MsgTag::kTagMessageMyDetails) {
        browser_.onDetails(message);
    } else if (kind == MsgTag::kTagMessageGetContests) {
        browser_.onRefreshContests(message);
    } else if (kind == MsgTag::kTagMessageVotingContestStatus) {
        browser_.refreshContests();
    } else if (kind == MsgTag::kTagMessageGetHotPlayers) {
        browser_.onHotPlayerData(message);
    } else if (kind == MsgTag::kTagMessageGetCandidates) {
        browser_.onCandidates(message);
    } else if (kind == MsgTag::kTagMessageContestClothes) {
        browser_.onReceivedContestClothes(message);
    } else if (kind == MsgTag::kTagMessageEnterContest) {
        browser_.onReceivedEntry(message);
    } else {
        return false;
    }
    return true;
}

}  // namespace zantalia
