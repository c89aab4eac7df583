#pragma once
#include "client/avatar/OutfitMessages.h"
#include "client/model/Friend.h"
#include "client/profile/ProfileEvents.h"
#include "client/profile/badges/BadgeMessages.h"
#include "client/protocol/InfoMessageHandler.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

struct Bditem;
class Player;
class Profile;

// What the profile says to the game server, and hears from it. Pages listen to its events: "received_gifts",
// "received_marks", "new_comments", "update_details", "event_leaving_crew", "countrylookup", "received_badges", and
// "error" for a comment with bad words.
class ProfileMessageHandler : public InfoMessageHandler {
public:
    enum { kMarkCrush = 1 };

    ProfileMessageHandler(Profile& profile, Accepted onAcceptedConnection);
    bool receivedMessage(Message& message) override;

    void requestFeatures(int userid);
    [[nodiscard]] bool requestAddFriend(int youUserID, const std::string& subject, const std::string& message);
    bool sendInboxMessage(int toUserID, const std::string& subject, const std::string& message, bool isPrivate,
                          int typeInput = -1);
    // Calls back once the server has answered; at once for a comment of one's own on somebody else's profile.
    void deleteComment(Long id, bool fMyComment, Callback<void(Kserror)> onDeleted);
    void requestCountryLookup() { ask(MsgTag::kTagMessageCountryLookup); }
    void requestComments(int userid, int start, int count);
    void findFriend(const std::string& name);
    void requestGifts(int userid);
    void sendUpdatedDetails(const Player& player, bool fIncludeDescription);
    void requestMark(int userid, bool fFrom, int mark);
    void disconnectUser(int userid);
    void requestBadges(int userid);
    void updateBadges(const std::vector<Bditem*>& badges);  // tells of those that lie in another way
    // Who of these plays already? "profile_received_address_book" tells.
    void sendAddressBook(const AddressBook& book);
    // A pass for so many new members: EventCrewInvitation.
    [[nodiscard]] bool requestCrewInvitation(int numInvites);
    void requestLeaveCrew() { keep(MsgTag::kTagMessageLeaveCrew); }
    void recordLastItemRank() { keep(MsgTag::kTagMessageRecordLastItemRank); }
    void requestGetLastItemRank() { ask(MsgTag::kTagMessageGetLastItemRank); }

private:
    void onLost(const std::string& connectionType);
    void receivedChangeGender();
    void receivedLevelUp(const LevelUp& news);
    void receivedAllFeatures(const Features& faces);
    void receivedChangedClothes(const ClothesMessage& worn);
    void receivedComments(const CommentsReply& reply);
    void receivedUnreadComments(const CountReply& unread);
    void receivedSendInboxMessage(const SendInboxMessageReply& news);
    void receivedFindFriend(const FoundPeople& found);
    void receivedGifts(const GiftsReply& reply);
    void receivedUpdateDetails(const UpdateDetailsReply& news);
    void receivedMarks(const MarksReply& marks);
    void receivedDeleted(const StatusReply& news);
    void receivedLeaveCrew(const CrewAdminReply& news);
    void receivedCountry(const AdProvidersReply& news);
    void receivedLastItemRank(const CountReply& news);
    void receivedBadges(const BadgeList& list);
    void receivedAddressBook(const KnownContacts& known);
    void receivedCrewInvitation(const RequestCrewInvitationReply& news);

    Profile& profile;
    std::vector<Callback<void(Kserror)>> deletions_;  // in the order in which they were asked for
};

}  // namespace zantalia
