#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/core/helpers/Time.h"
#include "client/protocol/Long.h"
#include "runtime/Ref.h"

namespace runtime {
class DisplayObject;
}

namespace zantalia {

class Hotelfloor;
class MessageBody;
class Player;
using runtime::Ref;

// An entry of a friend list or of a crew's member list.
class Friend : public runtime::Shared {
public:
    using List = std::vector<Ref<Friend>>;

    static void sortByDate(List& rgfriend, bool fMostRecentFirst);  // by the last sign-in

    void readFromMessage(const MessageBody& body, bool fCrew = false);
    void updateFromPlayer(const Player* player);
    // A small record of its own, not the cache's.
    Ref<Player> toPlayer() const;
    std::string toString() const;

    int getUserID() const { return m_userID; }
    const std::string& getName() const;
    const std::string& getLongName() const { return m_name; }
    void setName(std::string name);
    bool isMe() const;
    bool isOnline() const { return m_isOnline && !shouldHide(); }  // as his friends see it
    void setOnline(bool fOnline) { m_isOnline = fOnline; }
    int getLevel() const { return m_level; }
    Long getFlags() const { return m_flags; }
    void setFlags(Long flags) { m_flags = flags; }
    bool shouldHide() const { return m_flags.extractBits(0, 1); }
    Long getTotalPopularity() const { return m_popularityTotal; }
    std::optional<Date> getDateLastLogin() const { return m_dateLastLogin; }
    Hotelfloor* getHotelfloorMax() const { return m_hotelfloorMax; }
    bool isHiddenFromHotelList() const { return m_hideFromHotelList; }
    std::string getImageUrl(bool fAllowSocialPicture = false) const;
    std::string getBodyUrl() const;
    Long getFBID() const { return m_facebookID; }
    const std::string& getFBPicUrl() const { return m_facebookPicUrl; }
    const std::string& getFBFirstName() const { return m_facebookFirstName; }
    const std::string& getFBLastName() const { return m_facebookLastName; }
    int getCrewID() const { return m_crewID; }
    int getCrewRank() const { return m_crewRank; }
    void setCrewRank(int rank) { m_crewRank = rank; }
    int getCrewGemsPerMonth() const { return m_crewGemsPerMonth; }
    bool isMember() const { return m_isMember; }
    bool isPlatinum() const { return m_isPlatinum; }
    std::uint32_t getNameIconId() const { return m_nameIconId; }

    // What display parts keep with the entry.
    const Ref<runtime::DisplayObject>& getFBImage() const { return m_fbImage; }
    void setFBImage(Ref<runtime::DisplayObject> image) { m_fbImage = std::move(image); }
    const Ref<runtime::DisplayObject>& getBodyImage() const { return m_bodyImage; }
    void setBodyImage(Ref<runtime::DisplayObject> image) { m_bodyImage = std::move(image); }
    const Ref<runtime::DisplayObject>& getPlayerPanel() const { return m_spPlayerPanel; }
    void setPlayerPanel(Ref<runtime::DisplayObject> panel) { m_spPlayerPanel = std::move(panel); }
    const Ref<runtime::DisplayObject>& getImage() const { return m_image; }
    void setImage(Ref<runtime::DisplayObject> image) { m_image = std::move(image); }

private:
    std::int32_t m_userID = 0;
    std::string m_name;
    mutable std::string m_displayName;
    std::int32_t m_imageVersion = 0;
    bool m_isOnline = false;
    std::string m_url;
    Long m_flags;
    std::int32_t m_level = 0;
    bool m_isMember = false, m_isPlatinum = false;
    std::uint32_t m_nameIconId = 0;
    std::optional<Date> m_dateLastLogin;
    Long m_popularityTotal;
    Hotelfloor* m_hotelfloorMax = nullptr;
    bool m_hideFromHotelList = false;
    Long m_facebookID;
    std::string m_facebookPicUrl, m_facebookFirstName, m_facebookLastName;
    std::int32_t m_crewGemsPerMonth = 0, m_crewRank = 0, m_crewID = 0;
    Ref<runtime::DisplayObject> m_spPlayerPanel, m_fbImage, m_bodyImage, m_image;
};

}  // namespace zantalia
