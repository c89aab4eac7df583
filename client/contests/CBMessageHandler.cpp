#include "client/contests/CBMessageHandler.h"

#include "client/contests/ContestBrowser.h"
#include "client/protocol/MessageTable.h"
#include "client/protocol/PlainMessages.h"
#include "client/signin/Startup.h"

namespace zantalia {

CBMessageHandler::CBMessageHandler(ContestBrowser& browser)
    : InfoMessageHandler(nullptr, {&browser, [&browser] { browser.onAccepted(); }}),
      browser_(browser),
      startup_(runtime::make<Startup>(this)) {}

CBMessageHandler::~CBMessageHandler() = default;

void CBMessageHandler::getDetails() { ask(MsgTag::kTagMessageMyDetails); }

void CBMessageHandler::getContestData() {
    constexpr int kAll = 3;
    ask(MsgTag::kTagMessageGetContests, GetContests(kAll));
}

bool CBMessageHandler::enterContest(const ContestNode& contest) {
    const ContestRecord& record = contest.record();
    EnterContest entry{record.dbContestID, record.dbKind};
    if (const auto& pick = contest.photoPick) {
        const bool fUntitled = pick->title.empty() || pick->title == LS("contests.enterdesc").toString();
        entry.caption = fUntitled ? " " : pick->title;
        if (record.dbKind == ContestRecord::PHOTOTYPE) entry.photo = pick->phto->photoid;
    }
    return send(MsgTag::kTagMessageEnterContest, entry);
}

void CBMessageHandler::getCandidates(int contest, int pairs) {
    ask(MsgTag::kTagMessageGetCandidates, GetCandidates(contest, pairs));
}

bool CBMessageHandler::sendVote(int voter, int contest, Long chosen, Long other) {
    return send(MsgTag::kTagMessageVoteInContest,
                ContestVotes{.contest = contest, .votes = {{voter, VotedEntry{chosen}, VotedEntry{other}}}});
}

void CBMessageHandler::getHotPlayers(int contest, int start) {
    constexpr int kQuerySize = 90;
    ListQuery query{
        .filter = {{{Tag::kDBContestID.getValue(), contest, ValuesEnum::kEqual}}},
        .start = start,
        .size = kQuerySize,
        .sort = int(ValuesEnum::kByValue)};
    ask(MsgTag::kTagMessageGetHotPlayers, query);
}

void CBMessageHandler::requestContestClothes(int contest, Long entry) {
    ask(MsgTag::kTagMessageContestClothes, ContestClothes(contest, entry));
}

bool CBMessageHandler::receivedMessage(Message& message) {
    using B = ContestBrowser;
    static const MessageTable<B> table = {
        {MsgTag::kTagMessageMyDetails, &B::onDetails},
        {MsgTag::kTagMessageGetContests, &B::onRefreshContests},
        {MsgTag::kTagMessageVotingContestStatus, &B::refreshContests},
        {MsgTag::kTagMessageGetHotPlayers, &B::onHotPlayerData},
        {MsgTag::kTagMessageGetCandidates, &B::onCandidates},
        {MsgTag::kTagMessageContestClothes, &B::onReceivedContestClothes},
        {MsgTag::kTagMessageEnterContest, &B::onReceivedEntry},
    };
    return InfoMessageHandler::receivedMessage(message) || table.hand(browser_, message);
}

}  // namespace zantalia
