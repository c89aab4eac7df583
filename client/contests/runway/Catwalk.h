#pragma once
#include <map>

#include "client/contests/runway/Contestant.h"
#include "client/contests/runway/RunwaySigns.h"
#include "client/contests/runway/VoteButton.h"
#include "client/model/RoomMessages.h"
#include "client/rooms/addons/RoomAddOn.h"

namespace zantalia {

class CatwalkThrowing;

// The Runway, the room in which a contest is voted on: two entrants at a time, everybody's votes, and things to throw.
class Catwalk : public RoomAddOn {
public:
    Catwalk();
    ~Catwalk() override;
    const Contest& contest() const { return contest_; }

protected:
    void onStart() override;
    void onEntry(int userid) override;
    void onExit(int userid) override;
    void onReturn() override;
    void onMyExit() override;
    void onMessage(const Message& message) override;

private:
    enum Vote { kNoVote = 65535, kFail = -1, kLeft = 0, kRight = 1 };
    struct CatwalkPlayer {
        int userid = 0;
        Ref<Star> star;
        int vote = kNoVote;
    };
    // What stands on one side.
    struct Side {
        Ref<Contestant> contestant;
        Ref<VoteButton> vote;
        Ref<BuyOutfitButton> buy;
        Ref<SpriteButtonText> report;
    };

    void buildSide(int side);
    void buildControls();
    void receivedStatus(const ContestNews& news);
    void dressRoom();
    void buildSign();
    void showVoting();
    void receivedCandidates(const Candidates& news);
    void onContestantImageLoaded(int side);
    void onCounterEnd();
    void receivedVotes(const ContestVotes& news);
    void showVote(CatwalkPlayer& player, int vote);
    void testFlavor();
    void receivedRoster(const PeopleList& news);
    void receivedActivity(const RoomActivity& news);
    void receivedClothes(const EntrantClothes& clothes);

    void onVote(int side);
    void onFail();
    [[nodiscard]] bool sendVote(int vote);
    void onReport(int side);
    bool mayReport() const;
    void onBuyOutfit(int side);
    void onHelp();
    void colorLabel(int userid, std::uint32_t color);
    bool fits(int contest, const char* what) const;

    Contest contest_;
    Side sides_[2];
    Ref<runtime::Sprite> sign_;
    Ref<Counter> counter_;
    Ref<CatwalkProgressBar> progress_;
    Ref<Flavor> flavor_;
    Ref<SpriteButtonText> fail_;
    Ref<runtime::DisplayObject> help_;  // while it is open
    std::vector<CatwalkPlayer> roster_;
    std::map<int, Ref<runtime::Sprite>> labels_;  // of names, with what people bought
    Ref<CatwalkThrowing> throwing_;
    bool hasVoted_ = false;
    int score_ = 0;
    double clickFailTime_ = -1e9;
};

}  // namespace zantalia
