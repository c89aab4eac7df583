#include "client/model/Friend.h"

#include "client/boot/Interface.h"
#include "client/model/Hotelfloor.h"
#include "client/model/Player.h"
#include "client/protocol/MessageBody.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

namespace {
// What a resident brings his crew in a month.
constexpr int kGemsOfMember = 150, kGemsOfPlatinum = 650;
}  // namespace

void Friend::sortByDate(List& rgfriend, bool fMostRecentFirst) {
    std::stable_sort(rgfriend.begin(), rgfriend.end(), [&](const Ref<Friend>& a, const Ref<Friend>& b) {
        const Date first = a->m_dateLastLogin.value_or(0), second = b->m_dateLastLogin.value_or(0);
        return fMostRecentFirst ? first > second : first < second;
    });
}

void Friend::readFromMessage(const MessageBody& body, bool fCrew) {
    m_userID = body.getInteger(fCrew ? Tag::kDBUserId : Tag::kDBFriendID);
    m_name = body.getString(Tag::kDBName);
    m_displayName.clear();
    m_imageVersion = body.getInteger(Tag::kDBImageVersion);
    m_isOnline = body.getBoolean(Tag::kDBOnline);
    m_url = body.getString(Tag::kDBThumbnailURL);
    m_flags = body.getLong(Tag::kDBFlags);
    m_level = body.getInteger(Tag::kDBLevel);
    m_isMember = body.getBoolean(Tag::kDBMemberIsCurrent);
    m_isPlatinum = body.getBoolean(Tag::kDBIsPlatinumResident);
    m_nameIconId = std::uint32_t(body.getInteger(Tag::kDBIcon));
    m_dateLastLogin = body.getDate(Tag::kDBLast);
    m_popularityTotal = body.getLong(Tag::kDBTotalPopularity);
    if (fCrew) {
        m_crewGemsPerMonth = body.getInteger(Tag::kDBGemsThisMonth);
        if (m_isMember) m_crewGemsPerMonth += m_isPlatinum ? kGemsOfPlatinum : kGemsOfMember;
        m_crewRank = body.getInteger(Tag::kDBRank);
        m_crewID = body.getInteger(Tag::kDBCrew);
    } else {
        m_facebookID = body.getLong(Tag::kDBFacebookID);
        if (m_facebookID != Long()) {
            m_facebookFirstName = body.getString(Tag::kDBFBFirstName);
            m_facebookLastName = body.getString(Tag::kDBFBLastName);
            m_facebookPicUrl = body.getString(Tag::kDBFBPicUrl);
        }
    }
    m_hotelfloorMax = &Hotelfloor::fromDbvalue(body.getInteger(Tag::kDBHotelMax));
    m_hideFromHotelList = body.getInteger(Tag::kDBHide) == 1;
}

void Friend::updateFromPlayer(const Player* player) {
    if (!player) return;
    m_level = std::int32_t(player->level);
    m_userID = player->getUserID();
    m_name = player->getName();
    m_displayName.clear();
    m_imageVersion = player->imageVersion;
    m_url = player->url;
    m_flags = Long::fromUint(player->flags);
    m_isMember = player->isMember;
    m_isPlatinum = player->isPlatinum;
    m_nameIconId = player->nameIconId;
    m_popularityTotal = player->getTotalPopularity();
    m_facebookPicUrl = player->fbPicUrl;
    m_facebookFirstName = player->fbFirstName;
    m_facebookLastName = player->fbLastName;
    m_crewGemsPerMonth = player->crewGemsPerMonth;
    m_crewRank = player->crewRank;
    m_crewID = player->crewID;
    m_hotelfloorMax = player->getHotelfloorMax();
}

Ref<Player> Friend::toPlayer() const {
    auto player = runtime::make<Player>(m_userID, m_name);
    player->imageVersion = m_imageVersion;
    player->isOnline = m_isOnline;
    player->level = std::uint32_t(m_level);
    player->url = m_url;
    player->fbPicUrl = m_facebookPicUrl;
    player->flags = m_flags.getLower();
    player->isMember = m_isMember;
    player->isPlatinum = m_isPlatinum;
    player->nameIconId = m_nameIconId;
    return player;
}

std::string Friend::toString() const {
    return "[Friend " + std::to_string(m_userID) + " " + m_name + "]";
}

const std::string& Friend::getName() const {
    if (m_displayName.empty()) m_displayName = toPlayer()->getName();
    return m_displayName;
}

void Friend::setName(std::string name) {
    m_name = std::move(name);
    m_displayName.clear();
}

bool Friend::isMe() const {
    return m_userID == Interface::userID();
}

std::string Friend::getImageUrl(bool fAllowSocialPicture) const {
    return toPlayer()->getImageUrl(fAllowSocialPicture);
}

std::string Friend::getBodyUrl() const {
    return toPlayer()->getBodyUrl();
}

}  // namespace zantalia
