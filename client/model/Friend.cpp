#include "client/model/Friend.h"

#include "client/boot/Interface.h"
#include "client/model/Hotelfloor.h"
#include "client/model/Player.h"
#include "client/protocol/MessageBody.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

void Friend::sortByDate(List& rgfriend, bool fMostRecentFirst) {
    std::stable_sort(rgfriend.begin(), rgfriend.end(), [&](const Ref<Friend>& a, const Ref<Friend>& b) {
        const Date first = a->lastSignIn.value_or(0), second = b->lastSignIn.value_or(0);
        return fMostRecentFirst ? first > second : first < second;
    });
}

Friend::List Friend::listOf(std::vector<FriendRecord> records) {
    List friends;
    for (FriendRecord& record : records) friends.push_back(runtime::make<Friend>(std::move(record)));
    return friends;
}

void Friend::updateFromPlayer(const Player* player) {
    if (!player) return;
    level = int(player->level);
    userid = player->getUserID();
    name = player->getName();
    displayName_.clear();
    imageVersion = player->imageVersion;
    url = player->url;
    flags = Long::fromUint(player->flags);
    fMember = player->isMember;
    fPlatinum = player->isPlatinum;
    nameIcon = player->nameIconId;
    popularity = player->getTotalPopularity();
    socialPicture = player->fbPicUrl;
    firstName = player->fbFirstName;
    lastName = player->fbLastName;
    gemsThisMonth = player->crewGemsPerMonth;
    rank = player->crewRank;
    crew = player->crewID;
}

Ref<Player> Friend::toPlayer() const {
    auto player = runtime::make<Player>(userid, name);
    player->imageVersion = imageVersion;
    player->isOnline = fOnline;
    player->level = std::uint32_t(level);
    player->url = url;
    player->fbPicUrl = socialPicture;
    player->flags = flags.getLower();
    player->isMember = fMember;
    player->isPlatinum = fPlatinum;
    player->nameIconId = nameIcon;
    return player;
}

std::string Friend::toString() const { return "[Friend " + std::to_string(userid) + " " + name + "]"; }

const std::string& Friend::getName() const {
    if (displayName_.empty()) displayName_ = toPlayer()->getName();
    return displayName_;
}

void Friend::setName(std::string changed) {
    name = std::move(changed);
    displayName_.clear();
}

bool Friend::isMe() const { return userid == Interface::userID(); }

std::string Friend::getImageUrl(bool fAllowSocialPicture) const { return toPlayer()->getImageUrl(fAllowSocialPicture); }

std::string Friend::getBodyUrl() const { return toPlayer()->getBodyUrl(); }

}  // namespace zantalia
