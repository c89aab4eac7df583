#include "client/contests/ContestBrowser.h"

#include <set>

#include "client/account/PlayerSave.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/contests/PlayerDisplayNode.h"
#include "client/contests/SpriteEnterContest.h"
#include "client/core/PlayerReset.h"
#include "client/core/web/SystemLink.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/Pcache.h"
#include "client/model/PlayerDetails.h"
#include "client/shopping/DialogBuyItemsBase.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

using namespace runtime;

// Those that he has entered.
static std::set<int>& enteredContests() {
    static auto& contests = *new std::set<int>;
    return contests;
}
static const PlayerReset::Entry kForgetEntries([] { enteredContests().clear(); });

ContestBrowser::ContestBrowser() {
    setName("contestbrowser");
    setX(34);  // in the middle of its menu
    setClipRect(Rect{0, 40, 910, 530});
    enterContest_ = addChild(make<SpriteEnterContest>());
    playerDisplay_ = addChild(make<PlayerDisplayNode>());
    for (auto kind :
         {ContestGroupNode::kOpenContests, ContestGroupNode::kVotingContests, ContestGroupNode::kResultContests}) {
        groups_.push_back(addChild(make<ContestGroupNode>(kind)));
    }
    DialogBase2::addLoadingText(*this, 455, 290, Colors::Cream);
    listen(EventBrowseNode::BROWSE_EVENT, this, &ContestBrowser::handleBrowseEvent);
    listen("addedToStage", this, [this](Event& event) {
        if (event.target() != this) return;
        if (state_.stateName != StateChange::BASE) setState(StateChange::BASE);
        refreshContests();
    });
    msghandler_ = make<CBMessageHandler>(*this);
    clock_ = make<Timer>(kMinutes, 0, Listener(this, &ContestBrowser::followClock));
    clock_->start();
}

ContestBrowser::~ContestBrowser() = default;

// What is shown was asked for when it appeared. After a lost connection it may have changed.
void ContestBrowser::onAccepted() {
    if (std::exchange(fAccepted_, true)) refreshContests();
}

void ContestBrowser::refreshContests() {
    if (msghandler_) msghandler_->getContestData();
}

// --- the list ---

FString ContestBrowser::buildDateString(std::int64_t now, std::int64_t then) {
    const double left = std::max(0.0, double(then - now));  // the page of one that is over may still be open
    const int minutes = int(std::ceil(left / kMinutes)), hours = int(std::ceil(left / kHours));
    if (minutes <= 90) return LS("contests.minsleft", minutes);
    if (hours <= 48) return LS("contests.hoursleft", hours);
    return LS("contests.daysleft", 2);
}

// While one can take part or vote.
static FString timeLeft(const ContestRecord& record, std::int64_t now) {
    return record.dbStatus == ContestRecord::kOpen ? ContestBrowser::buildDateString(now, record.dbEntryEnd)
           : record.dbStatus == ContestRecord::kVoting
               ? ContestBrowser::buildDateString(now, record.dbVotingEnd)
               : FString();
}

void ContestBrowser::followClock() {
    for (const auto& group : groups_) {
        for (const auto& contest : group->contests()) {
            contest->setTimeLeft(timeLeft(contest->record(), CacheSystemInfo::now() + ahead_));
        }
    }
}

void ContestBrowser::ensureContest(const ContestRecord& record, std::int64_t now) {
    const auto kind =
        record.dbStatus == ContestRecord::kOpen ? ContestGroupNode::kOpenContests
        : record.dbStatus == ContestRecord::kVoting
            ? ContestGroupNode::kVotingContests
            : ContestGroupNode::kResultContests;
    if (kind == ContestGroupNode::kResultContests && record.dbStatus != ContestRecord::kFinished) return;
    if (findContest(record.dbContestID)) return;
    if (record.fEntered) enteredContests().insert(record.dbContestID);
    ContestGroupNode& group = *groups_[kind];
    const auto contest = make<ContestNode>(record, timeLeft(record, now), group.itemWidth());
    if (kind == ContestGroupNode::kOpenContests && enteredContests().contains(record.dbContestID))
        contest->setEntered();
    group.addContest(contest);
}

// While somebody takes part in one or looks back at one, the others wait until he comes back to the list.
void ContestBrowser::onRefreshContests(const ContestList& list) {
    fNews_ = !state_.fListShown();
    if (fNews_) return;
    DialogBase2::removeLoadingText(*this);
    ahead_ = list.now - CacheSystemInfo::now();
    for (const auto& group : groups_) group->deleteChildren();
    for (const ContestRecord& one : list.open.contests) {
        if (one.dbStatus != ContestRecord::kFinished) ensureContest(one, list.now);
    }
    for (const ContestRecord& one : list.closed.contests) ensureContest(one, list.now);
    setState(state_.stateName, state_.targetNode);
}

Ref<ContestNode> ContestBrowser::findContest(int id) const {
    for (const auto& group : groups_) {
        for (const auto& contest : group->contests()) {
            if (contest->record().dbContestID == id) return contest;
        }
    }
    return nullptr;
}

void ContestBrowser::setState(StateChange::Name name, Ref<ContestNode> target) {
    const StateChange state = state_ = {name, std::move(target)};
    enterContest_->renderState(state);
    playerDisplay_->renderState(state);
    for (const auto& group : groups_) group->renderState(state);
    if (state.fListShown() && std::exchange(fNews_, false)) refreshContests();
}

// --- what the player does ---

void ContestBrowser::handleBrowseEvent(EventBrowseNode& event) {
    event.stopPropagation();
    const std::string& code = event.eventCode;
    if (code == "back") return setState(StateChange::BASE);
    // Every column tells when it has come to its place; the state may be another one by then.
    if (code == "odone" && state_.stateName == StateChange::OFFSCREEN) {
        const bool fIn = enteredContests().contains(state_.targetNode->record().dbContestID);
        return setState(fIn ? StateChange::ENTERED : StateChange::OFFSCREENDONE, state_.targetNode);
    }
    if (code == "adone" && state_.stateName == StateChange::ACTIVE) {
        return setState(StateChange::ACTIVEDONE, state_.targetNode);
    }
    const Ref<ContestNode> contest = as<ContestNode>(event.node);
    if (!contest) return;
    const ContestRecord& record = contest->record();
    if (code == "buyItems") {
        msghandler_->requestContestClothes(record.dbContestID, contest->wantedEntry);
    } else if (record.dbStatus == ContestRecord::kOpen) {
        handleOpenContest(contest, code);
    } else if (record.dbStatus == ContestRecord::kVoting) {
        if (code == "click") SystemLink::navigateTo("contest?id=" + std::to_string(record.dbContestID));
        if (code == "spotlightData") msghandler_->getCandidates(record.dbContestID, Candidates::kMostPairs);
    } else if (code == "click") {
        setState(StateChange::ACTIVE, contest);
        msghandler_->getHotPlayers(record.dbContestID, 0);
    } else if (code == "moredata") {
        msghandler_->getHotPlayers(record.dbContestID, contest->moreDataPosition);
    }
}

void ContestBrowser::handleOpenContest(const Ref<ContestNode>& contest, const std::string& code) {
    const Player* me = Pcache::playerMe();
    if (!me) return;
    if (me->isGuest) {
        PlayerSave::save();
    } else if (code == "enter") {
        asksFor_ = contest->record().dbContestID;
        entering_ = WaitBox::open({.failed = {enterContest_, &SpriteEnterContest::onAnswered}});
        if (!msghandler_->enterContest(*contest)) entering_->end(WaitBox::End::ConnectionLost);
    } else if (code == "vote1" || code == "vote2") {
        vote(code == "vote1");
    } else {
        setState(StateChange::OFFSCREEN, contest);
        msghandler_->getDetails();
    }
}

void ContestBrowser::vote(bool fFirst) {
    const Ref<ContestNode> contest = state_.targetNode;
    const EntrantPair& pair = contest->candidates.at(contest->candidateVoteRound);
    if (!msghandler_->sendVote(Pcache::playerMe()->getUserID(), contest->record().dbContestID,
                               pair.entrants[fFirst ? 0 : 1].entryID, pair.entrants[fFirst ? 1 : 0].entryID))
        return;
    if (++contest->candidateVoteRound < contest->candidates.size()) return enterContest_->refreshVoting();
    setState(StateChange::ENTERED, contest);
}

// --- what the server says ---

void ContestBrowser::onDetails(const MessageBody& body) {
    if (!body.hasChildren()) return;
    const auto me = readRecord<PlayerDetails>(*body.getChild(0));
    enterContest_->setPlayerImage(Interface::getPathDynamicPersonal() + me.url.value_or("") +
                                  "/body.png?v=" + std::to_string(me.imageVersion.value_or(0)));
}

void ContestBrowser::onReceivedEntry(const ContestEntered& reply) {
    if (reply.fIn) {
        enteredContests().insert(asksFor_);
        if (const Ref<ContestNode> contest = findContest(asksFor_)) contest->setEntered();
    }
    if (!entering_ || !std::exchange(entering_, nullptr)->end(WaitBox::End::Answered)) return;
    enterContest_->onAnswered();
    if (state_.stateName != StateChange::OFFSCREENDONE) return;
    if (!reply.fIn) return setState(StateChange::ENTERFAILED, state_.targetNode);
    msghandler_->getCandidates(state_.targetNode->record().dbContestID, Candidates::kMostPairs);
}

// Pairs to vote on for who has just entered, or some entries to look at.
void ContestBrowser::onCandidates(const Candidates& news) {
    const Ref<ContestNode> contest = findContest(news.contest);
    if (!contest) return;
    std::vector<EntrantPair> pairs = news.wholePairs();
    if (state_.stateName == StateChange::OFFSCREENDONE && contest == state_.targetNode) {
        contest->addCandidates(std::move(pairs));
        return setState(contest->candidates.empty() ? StateChange::ENTERED : StateChange::PREENTER, contest);
    }
    if (!state_.fListShown() || contest->record().dbStatus != ContestRecord::kVoting) return;
    std::vector<std::string> urls;
    for (const EntrantPair& pair : pairs) {
        for (const Entrant& one : pair.entrants) {
            if (!one.entryURL.empty())
                urls.push_back(contest->pictureOf(one.entryURL, Interface::getPathDynamicContests()));
        }
    }
    if (!urls.empty()) contest->onSpotlightData(urls);
    if (!urls.empty()) groups_[ContestGroupNode::kVotingContests]->repositionItems();
}

void ContestBrowser::onReceivedContestClothes(const EntrantClothes& clothes) {
    if (!clothes.items.empty() && stage()) make<DialogQuickShop>(*Pcache::playerMe(), clothes.items)->showModal();
}

void ContestBrowser::onHotPlayerData(const Ranking& ranking) {
    const auto& tests = ranking.filter.tests;
    const Ref<ContestNode> contest = tests.empty() ? nullptr : findContest(tests[0].value);
    if (!contest) return;
    const auto& [total, own, page] = ranking.result;
    contest->myPlace = own.places.empty() ? -1 : own.places[0].position;
    constexpr int kMostEntries = 100000;
    auto& all = contest->contestants;
    all.resize(std::size_t(std::clamp(total, 0, kMostEntries)));
    int position = ranking.start;
    for (const RankedEntry& entry : page.entries) {
        if (position < 0 || position >= int(all.size())) break;
        ContestantNode& node = all[std::size_t(position)];
        if (!entry.contestantName.empty() && !entry.entryURL.empty()) {
            static_cast<RankedEntry&>(node) = entry;
            node.thumbnailURL = contest->pictureOf(entry.entryURL, Interface::getPathDynamicPersonal());
        }
        node.position = position++;
    }
    const bool fWanted = state_.stateName == StateChange::ACTIVE || state_.stateName == StateChange::ACTIVEDONE;
    if (fWanted && contest == state_.targetNode) playerDisplay_->refreshData(contest);
}

static const Components::Entry<ContestBrowser> kContestBrowserModule("contestbrowser");

}  // namespace zantalia
