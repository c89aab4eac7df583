#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/core/time/Time.h"
#include "client/model/FriendMessages.h"
#include "runtime/Ref.h"

namespace runtime {
class DisplayObject;
}

namespace zantalia {

class Player;
using runtime::Ref;

// An entry of a friend list or of a crew's member list.
class Friend : public runtime::Shared, private FriendRecord {
public:
    using List = std::vector<Ref<Friend>>;

    explicit Friend(FriendRecord record = {}) : FriendRecord(std::move(record)) {}
    static List listOf(std::vector<FriendRecord> records);
    static void sortByDate(List& rgfriend, bool fMostRecentFirst);  // by the last sign-in

    void updateFromPlayer(const Player* player);
    // A small record of its own, not the cache's.
    Ref<Player> toPlayer() const;
    std::string toString() const;
    const FriendRecord& record() const { return *this; }  // as it stands now: news change it

    int getUserID() const { return userid; }
    const std::string& getName() const;
    const std::string& getLongName() const { return name; }
    void setName(std::string changed);
    bool isMe() const;
    bool isOnline() const { return fOnline && !shouldHide(); }  // as his friends see it
    void setOnline(bool fNow) { fOnline = fNow; }
    int getLevel() const { return level; }
    Long getFlags() const { return flags; }
    void setFlags(Long changed) { flags = changed; }
    bool shouldHide() const { return flags.extractBits(0, 1); }
    Long getTotalPopularity() const { return popularity; }
    std::optional<Date> getDateLastLogin() const { return lastSignIn; }
    std::string getImageUrl(bool fAllowSocialPicture = false) const;
    std::string getBodyUrl() const;
    Long getFBID() const { return socialID; }
    const std::string& getFBPicUrl() const { return socialPicture; }
    const std::string& getFBFirstName() const { return firstName; }
    const std::string& getFBLastName() const { return lastName; }
    int getCrewID() const { return crew; }
    int getCrewRank() const { return rank; }
    void setCrewRank(int changed) { rank = changed; }
    int getCrewGemsPerMonth() const { return gemsForCrew(); }
    bool isMember() const { return fMember; }
    bool isPlatinum() const { return fPlatinum; }
    std::uint32_t getNameIconId() const { return nameIcon; }

    // What display parts keep with the entry.
    const Ref<runtime::DisplayObject>& getFBImage() const { return fbImage_; }
    void setFBImage(Ref<runtime::DisplayObject> image) { fbImage_ = std::move(image); }
    const Ref<runtime::DisplayObject>& getBodyImage() const { return bodyImage_; }
    void setBodyImage(Ref<runtime::DisplayObject> image) { bodyImage_ = std::move(image); }
    const Ref<runtime::DisplayObject>& getPlayerPanel() const { return spPlayerPanel_; }
    void setPlayerPanel(Ref<runtime::DisplayObject> panel) { spPlayerPanel_ = std::move(panel); }
    const Ref<runtime::DisplayObject>& getImage() const { return image_; }
    void setImage(Ref<runtime::DisplayObject> image) { image_ = std::move(image); }

private:
    mutable std::string displayName_;
    Ref<runtime::DisplayObject> spPlayerPanel_, fbImage_, bodyImage_, image_;
};

}  // namespace zantalia
