#pragma once
#include "client/contests/CBMessageHandler.h"
#include "client/contests/ContestGroupNode.h"
#include "runtime/Timer.h"

namespace zantalia {

class PlayerDisplayNode;
class SpriteEnterContest;
class WaitBox;

// The screen with all contests: to enter one, to go and vote in one, to look back at one. Its parts say what the player
// does, and it asks the server.
class ContestBrowser : public runtime::Sprite {
public:
    ContestBrowser();
    ~ContestBrowser() override;

    // --- what the server says ---
    void onAccepted();
    void refreshContests();
    void onRefreshContests(const ContestList& list);
    void onCandidates(const Candidates& news);
    void onReceivedEntry(const ContestEntered& reply);
    void onReceivedContestClothes(const EntrantClothes& clothes);
    void onDetails(const MessageBody& body);
    void onHotPlayerData(const Ranking& ranking);

    static FString buildDateString(std::int64_t now, std::int64_t then);

private:
    void handleBrowseEvent(EventBrowseNode& event);
    void handleOpenContest(const Ref<ContestNode>& contest, const std::string& code);
    void setState(StateChange::Name name, Ref<ContestNode> target = nullptr);
    void ensureContest(const ContestRecord& record, std::int64_t now);
    void followClock();
    Ref<ContestNode> findContest(int id) const;
    void vote(bool fFirst);

    Ref<CBMessageHandler> msghandler_;
    bool fAccepted_ = false;
    bool fNews_ = false;      // the list has changed behind an open contest
    std::int64_t ahead_ = 0;  // how far the contests' clock is before the world's
    Ref<runtime::Timer> clock_;
    Ref<WaitBox> entering_;
    int asksFor_ = 0;  // the contest that he asked for last
    std::vector<Ref<ContestGroupNode>> groups_;
    Ref<SpriteEnterContest> enterContest_;
    Ref<PlayerDisplayNode> playerDisplay_;
    StateChange state_;
};

}  // namespace zantalia
