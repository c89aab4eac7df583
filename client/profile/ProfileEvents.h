#pragma once
#include <string>
#include <vector>

#include "client/mail/Letter.h"
#include "client/protocol/Fields.h"
#include "runtime/Event.h"

namespace zantalia {

// What somebody wrote on a profile. It is a letter that everybody may read.
struct Comment {
    static constexpr double kMinValidTime = 2007;  // milliseconds since 1970: less means that there is none

    bool isTimestampValid() const { return timestamp >= kMinValidTime; }

    Long id;
    std::string message, from;
    int fromUserID = 0;
    std::string thumbnailUrl;  // folder of the writer's pictures
    double timestamp = 0;
    bool fHtml = false;
    bool operator==(const Comment&) const = default;
};
using Comments = std::vector<Comment>;
RECORD(CommentsReply, (int, source, kTagSource, ifSet), (int, total, kTagTotal),
       (std::vector<Letter>, comments, kDBEmail))

// A present that somebody owns.
RECORD(Itemgift, (int, useridFrom, kDBGift), (std::string, nameFrom, kDBPlayerName), (int, itemid, kDBItemID),
       (std::string, name, kDBName), (int, rank, kDBRank), (double, dateAdded, kDBAdded, time),
       (std::string, urlInventoryImage, kDBItemURL))
RECORD(GiftsReply, (int, userid, kTagUser), (std::vector<Itemgift>, gifts, kDBItems))

// Hearts above all: those that he set, or that others set on him.
RECORD(MarkedUser, (int, userid, kDBOtherID))
RECORD(MarksReply, (int, userid, kTagUser), (bool, fFrom, kTagDirection), (int, mark, kTagMark),
       (std::vector<MarkedUser>, others, kDBMarkings))

// Whose name is like that; `userid`: who is clearly meant.
RECORD(FoundPerson, (std::string, name, kTagName), (int, userid, kTagUser))
RECORD(FoundPeople, (std::string, name, kTagName), (int, userid, kTagUser),
       (std::vector<FoundPerson>, people, kDBFriends))

// Somebody's mailbox, and who of it plays already.
RECORD(Contact, (std::string, email, kTagEmail), (std::string, name, kTagName))
RECORD(AddressBook, (std::string, owner, kTagName), (std::vector<Contact>, contacts, kDBSlot, anyTag))
RECORD(KnownContact, (std::string, avatarName, kDBName), (std::string, imageURL, kDBThumbnailURL),
       (int, userID, kDBUserId), (std::string, email, kDBEmail))
RECORD(KnownContacts, (std::optional<int>, friendid, kTagFriend), (std::vector<KnownContact>, accounts, kDBFriends))

// Raised by the profile's message handler.
class EventReceivedMarks : public runtime::Event {
public:
    static constexpr char RECEIVED_MARKS[] = "received_marks";
    EventReceivedMarks(int userid, bool fByHim, int kind, std::vector<int> others)
        : Event(RECEIVED_MARKS), userid(userid), fFrom(fByHim), mark(kind), rguserid(std::move(others)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventReceivedMarks>(*this); }

    int userid;
    bool fFrom;  // marks that he set, or that others set on him
    int mark;
    std::vector<int> rguserid;
};

class EventReceivedGifts : public runtime::Event {
public:
    static constexpr char RECEIVED_GIFTS[] = "received_gifts";
    EventReceivedGifts(int userid, std::vector<Itemgift> gifts);  // keeps those from people, the newest first
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventReceivedGifts>(*this); }

    int userid;
    std::vector<Itemgift> rgitemgift;
};

class EventReceivedUpdateDetails : public runtime::Event {
public:
    static constexpr char UPDATE_DETAILS[] = "update_details";
    EventReceivedUpdateDetails(Kserror status, std::string text, std::string textPrivate)
        : Event(UPDATE_DETAILS),
          kserror(status),
          description(std::move(text)),
          descriptionPrivate(std::move(textPrivate)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventReceivedUpdateDetails>(*this); }

    Kserror kserror;
    std::string description, descriptionPrivate;
};

class EventLeavingCrew : public runtime::Event {
public:
    static constexpr char TYPE[] = "event_leaving_crew";
    explicit EventLeavingCrew(Kserror status) : Event(TYPE), kserror(status) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventLeavingCrew>(*this); }

    Kserror kserror;
};

class EventCountryLookup : public runtime::Event {
public:
    static constexpr char COUNTRY_LOOKUP[] = "countrylookup";
    explicit EventCountryLookup(std::string code) : Event(COUNTRY_LOOKUP), countryCode(std::move(code)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventCountryLookup>(*this); }

    std::string countryCode;
};

// Which addresses of a mailbox belong to people who play: one account an address.
class EventReceivedAddressBook : public runtime::Event {
public:
    static constexpr char RECEIVED_ADDRESS_BOOK[] = "profile_received_address_book";
    explicit EventReceivedAddressBook(std::vector<KnownContact> found)
        : Event(RECEIVED_ADDRESS_BOOK), accounts(std::move(found)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventReceivedAddressBook>(*this); }

    const std::vector<KnownContact> accounts;
};

// The pass with which others may be invited into the player's crew, or that there is none.
class EventCrewInvitation : public runtime::Event {
public:
    static constexpr char CREW_INVITATION_SUCCESS[] = "crewinvitationsuccess";
    static constexpr char CREW_INVITATION_ERROR[] = "crewinvitationerror";
    static constexpr char CREW_INVITATION_INSUFFICIENT_RIGHTS[] = "crewinvitationinsufficientrights";
    EventCrewInvitation(const char* type, std::string id, int crew)
        : Event(type), invitationID(std::move(id)), crewID(crew) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventCrewInvitation>(*this); }

    const std::string invitationID;
    const int crewID;
};

}  // namespace zantalia
