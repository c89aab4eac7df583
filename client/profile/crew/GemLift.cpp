#include "client/profile/crew/GemLift.h"

#include "client/protocol/PlainMessages.h"

#include <algorithm>

namespace zantalia {

SreqInvitedFriends::SreqInvitedFriends(int userid)
    : SreqFor(MsgTag::kTagMessageInvitedFriends, Ksocket::Info, Repeat::AfterReconnect) {
    write(InvitedFriends(userid, false));
}

SretvalInvitedFriends::SretvalInvitedFriends(Sreq& sreq, const MessageBody& body)
    : Sretval(sreq), rgfriend(Friend::listOf(readRecord<CrewMembers>(body).crew.members)) {}

int starsForGems(int gems) {
    constexpr int kMore[] = {20, 50, 100, 200, 300};
    return int(std::ranges::count_if(kMore, [gems](int one) { return gems > one; }));
}

int thermometerHeight(int cgemEarned, const std::vector<Crewprize>& floors) {
    constexpr int kBulb = 30, kMarks[kMostFloors + 1] = {0, 60, 145, 230, 315, 400};
    int before = 0;
    for (std::size_t i = 0; i < std::min(floors.size(), kMostFloors); ++i) {
        const int needed = floors[i].cgemRequired;
        if (cgemEarned <= needed) {
            const double part = needed > before ? double(cgemEarned - before) / (needed - before) : 1;
            return kBulb + int(kMarks[i] + part * (kMarks[i + 1] - kMarks[i]));
        }
        before = needed;
    }
    return kBulb + kMarks[std::min(floors.size(), kMostFloors)];
}

}  // namespace zantalia
