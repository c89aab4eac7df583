#pragma once
#include "client/profile/SpriteProfileContent.h"
#include "client/profile/crew/GemLift.h"
#include "client/ui/RecordList.h"
#include "client/ui/StaysTrue.h"

namespace zantalia {

class Profile;
class SpriteMember;
struct ParamsCrewRanks;

// The gem lift: what a crew, or one's friends, bring together in a month, and the prize on each floor. Beside it stands
// who brought how much.
class SpriteGemAwards : public SpriteProfileContent {
public:
    explicit SpriteGemAwards(Profile& profile);

    void updateMembers(Friend::List rgfriend);

    bool fResizeable() const override { return false; }
    std::vector<TabItem> getTabMap() override;
    void visit(const Ref<Npath>& npath, const Npath* from) override;

private:
    // A row, with what the player may do there.
    struct Member {
        FriendRecord who;
        bool fStriped = false, fMayBoot = false, fMayChangeRank = false;
        bool operator==(const Member&) const = default;
    };
    void load();
    void onLift(SretvalOf<GemLift>* lift);
    void buildBars();
    void buildLift();
    void buildList();
    Ref<runtime::DisplayObject> makeFloor(const Crewprize& floor) const;
    Ref<runtime::DisplayObject> makeRow(const Member& member, int width);
    void showRows(ParamsCrewRanks* own);
    void showAlone();
    void onBootPlayer(const Friend& member);
    void onEditRank(const Friend& member);
    void showHelp();
    void inviteFriends();

    Profile& profile_;
    const bool fCrew_;
    GemLift lift_;
    Ref<runtime::Sprite> frame_;  // the lift; none until it has come
    Ref<runtime::Sprite> alone_;  // while there are no friends to lift one
    Ref<RecordList<Member>> list_;
    Friend::List members_;
    StaysTrue true_{*this, {this, &SpriteGemAwards::load}};
};

}  // namespace zantalia
