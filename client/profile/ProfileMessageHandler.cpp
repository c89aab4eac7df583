#include "client/profile/ProfileMessageHandler.h"

#include "client/boot/Interface.h"
#include "client/core/time/Delayer.h"
#include "client/model/Item.h"
#include "client/model/Pcache.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfileActions.h"
#include "client/profile/badges/Bditem.h"
#include "client/profile/crew/HelperCrews.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageTable.h"
#include "client/protocol/MsgSource.h"
#include "client/protocol/PlainMessages.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellWorld.h"
#include "client/ui/ask.h"
#include "client/world/WorldClient.h"

namespace zantalia {

using runtime::make;

EventReceivedGifts::EventReceivedGifts(int userid, std::vector<Itemgift> gifts)
    : Event(RECEIVED_GIFTS), userid(userid), rgitemgift(std::move(gifts)) {
    std::erase_if(rgitemgift, [](const Itemgift& gift) { return gift.useridFrom == 0; });
    std::ranges::stable_sort(rgitemgift, std::ranges::greater(), &Itemgift::dateAdded);
}

ProfileMessageHandler::ProfileMessageHandler(Profile& profile, Accepted onAcceptedConnection)
    : InfoMessageHandler(nullptr, std::move(onAcceptedConnection)), profile(profile) {
    ClientSocket::addLostListener({this, &ProfileMessageHandler::onLost});
}

// --- questions ---

void ProfileMessageHandler::requestFeatures(int userid) {
    ask(MsgTag::kTagMessageAllFeatures, UserFields(userid, "all"));
}

bool ProfileMessageHandler::requestAddFriend(int youUserID, const std::string& subject, const std::string& text) {
    return insist(MsgTag::kTagMessageFriendRequest, FriendRequest(Interface::userID(), youUserID, 1, subject, text));
}

bool ProfileMessageHandler::sendInboxMessage(int toUserID, const std::string& subject, const std::string& text,
                                             bool isPrivate, int typeInput) {
    WrittenLetter letter{toUserID, subject, text, isPrivate};
    if (typeInput >= 0) letter.type = typeInput;
    return send(MsgTag::kTagMessageSendInboxMessage, letter);
}

void ProfileMessageHandler::deleteComment(Long id, bool fMyComment, Callback<void(Kserror)> onDeleted) {
    const int userid = profile.getUserID();
    const bool fMayAll = profile.isMe(userid) || Pcache::playerMe()->isModeratorAdmin() ||
                         (!fMyComment && profile.playerProfilee->isCrew());
    LettersChange change{.letters = {id}};
    (fMayAll ? change.owner : change.userid) = userid;
    const bool fLater = !getSocket() || !getSocket()->hasWay();
    keep(fMayAll ? MsgTag::kTagMessageMessagesDeleted : MsgTag::kTagMessageMyCommentsDeleted, change);
    if (fMayAll) deletions_.push_back(fLater ? nullptr : onDeleted);
    if (!fMayAll || fLater) onDeleted(Kserror::Success);
}

void ProfileMessageHandler::requestComments(int userid, int start, int count) {
    if (count <= 0) return;
    ask(MsgTag::kTagMessageComments, CommentsWish(userid, start, count, MsgSource::kSourceProfile),
        MsgSource::kSourceProfile);
}

void ProfileMessageHandler::findFriend(const std::string& name) {
    ask(MsgTag::kTagMessageFindFriend, FindFriend(name));
}

void ProfileMessageHandler::requestGifts(int userid) { ask(MsgTag::kTagMessageGifts, AboutUser(userid)); }

void ProfileMessageHandler::sendUpdatedDetails(const Player& player, bool fIncludeDescription) {
    UpdateDetails update{
        .userid = player.getUserID(),
        .profileColor = player.profileColor,
        .country = player.country,
        .avatarZoom = player.avatarZoom,
        .profileBackground = player.profileBackground};
    if (fIncludeDescription) {
        update.description = player.description;
        update.privateDescription = player.descriptionPrivate;
    }
    keep(MsgTag::kTagMessageUpdateDetails, update);
}

void ProfileMessageHandler::requestMark(int userid, bool fFrom, int mark) {
    ask(MsgTag::kTagMessageGetMarks, GetMarks(userid, fFrom, mark));
}

void ProfileMessageHandler::disconnectUser(int userid) { keep(MsgTag::kTagMessageForceDisconnect, AboutUser(userid)); }

void ProfileMessageHandler::requestBadges(int userid) { ask(MsgTag::kTagMessageBadges, AboutUser(userid)); }

void ProfileMessageHandler::updateBadges(const std::vector<Bditem*>& badges) {
    BadgeLayouts changed;
    for (Bditem* badge : badges) {
        if (std::exchange(badge->fDirty, false)) changed.badges.push_back(badge->layout());
    }
    if (!changed.badges.empty()) keep(MsgTag::kTagMessageUpdateBadges, changed);
}

void ProfileMessageHandler::sendAddressBook(const AddressBook& book) { ask(MsgTag::kTagMessageAddressBook, book); }

bool ProfileMessageHandler::requestCrewInvitation(int numInvites) {
    return send(MsgTag::kTagMessageRequestCrewInvitation, RequestCrewInvitation(numInvites));
}

// --- answers ---

// The answers that are still to come would be taken for those of later deletions.
void ProfileMessageHandler::onLost(const std::string& connectionType) {
    if (connectionType != ClientSocket::kTypeInfo) return;
    for (const auto& deleted : std::exchange(deletions_, {})) deleted(Kserror::BadConnection);
}

bool ProfileMessageHandler::receivedMessage(Message& message) {
    using Handler = ProfileMessageHandler;
    static const MessageTable<Handler> table = {
        {MsgTag::kTagMessageChangeGender, &Handler::receivedChangeGender},
        {MsgTag::kTagMessageLevelUp, &Handler::receivedLevelUp},
        {MsgTag::kTagMessageAllFeatures, &Handler::receivedAllFeatures},
        {MsgTag::kTagMessageChangedClothes, &Handler::receivedChangedClothes},
        {MsgTag::kTagMessageComments, &Handler::receivedComments},
        {MsgTag::kTagMessageGetNumberUnreadComments, &Handler::receivedUnreadComments},
        {MsgTag::kTagMessageSendInboxMessage, &Handler::receivedSendInboxMessage},
        {MsgTag::kTagMessageFindFriend, &Handler::receivedFindFriend},
        {MsgTag::kTagMessageGifts, &Handler::receivedGifts},
        {MsgTag::kTagMessageUpdateDetails, &Handler::receivedUpdateDetails},
        {MsgTag::kTagMessageGetMarks, &Handler::receivedMarks},
        {MsgTag::kTagMessageMessagesDeleted, &Handler::receivedDeleted},
        {MsgTag::kTagMessageLeaveCrew, &Handler::receivedLeaveCrew},
        {MsgTag::kTagMessageCountryLookup, &Handler::receivedCountry},
        {MsgTag::kTagMessageGetLastItemRank, &Handler::receivedLastItemRank},
        {MsgTag::kTagMessageBadges, &Handler::receivedBadges},
        {MsgTag::kTagMessageAddressBook, &Handler::receivedAddressBook},
        {MsgTag::kTagMessageRequestCrewInvitation, &Handler::receivedCrewInvitation},
    };
    return InfoMessageHandler::receivedMessage(message) || table.hand(*this, message);
}

// This waits for the next frame: the avatar that is made anew holds this handler's profile.
void ProfileMessageHandler::receivedChangeGender() {
    Delayer::queue([] {
        Shell* shell = ShellSingleton::shell();
        if (Profile::instance) Profile::instance->renew();
        auto* world = shell ? dynamic_cast<WorldClient*>(shell->getWorld().worldClient()) : nullptr;
        if (world) world->reloadAvatar(Interface::userID());
    });
}

void ProfileMessageHandler::receivedLevelUp(const LevelUp& news) {
    if (news.level > 0) profile.onLevelUp(news.level);
}

void ProfileMessageHandler::receivedAllFeatures(const Features& faces) {
    if (!profile.isMe(faces.userid)) return;
    Item::List features;
    for (const OutfitEntry& one : faces.items) {
        auto item = make<Item>(one.id);
        item->setURL(Interface::imagePathOffset() + one.url);
        item->setLocation(one.location);
        item->setCategory(Item::kCategorySkin);
        features.push_back(item);
    }
    profile.onReceivedFeatures(features);
}

void ProfileMessageHandler::receivedChangedClothes(const ClothesMessage& worn) {
    if (worn.userid != profile.getUserID()) return;
    Item::List clothes;
    for (const OutfitEntry& one : worn.items) {
        auto item = make<Item>();
        item->setURL(Interface::imagePathOffset() + one.url);
        item->setRank(one.rank);
        item->setStatus(Item::kStatusWorn);
        item->setCategory(one.category);
        clothes.push_back(item);
    }
    profile.onChangedClothes(clothes);
}

void ProfileMessageHandler::receivedComments(const CommentsReply& reply) {
    if (reply.source != MsgSource::kSourceProfile) return;
    Comments comments;
    for (const Letter& one : reply.comments) {
        if (one.to != profile.getUserID()) continue;
        comments.push_back({one.id, one.text, one.fromName, one.from, one.picture, double(one.written), one.fHtml});
    }
    profile.onReceivedComments(comments, reply.total);
}

// A comment came on the profile that is shown, one's own included.
void ProfileMessageHandler::receivedUnreadComments(const CountReply& unread) {
    if (unread.count > 0) dispatchEvent(runtime::Event("new_comments"));
}

void ProfileMessageHandler::receivedSendInboxMessage(const SendInboxMessageReply& news) {
    const int userid = news.toPlayer;
    if (news.fEmail || userid != profile.getUserID()) return;
    if (!news.fInvalid) {
        profile.refresh();
        return requestComments(userid, 0, 1);
    }
    ProfileActions::tellNotSent(userid, "profile.submit_not_allowed", news.subject, news.message);
    dispatchEvent(runtime::Event("error"));
}

void ProfileMessageHandler::receivedFindFriend(const FoundPeople& found) {
    std::vector<int> users;
    for (const FoundPerson& one : found.people) users.push_back(one.userid);
    profile.onReceivedFindFriend(users);
}

void ProfileMessageHandler::receivedGifts(const GiftsReply& reply) {
    std::vector<Itemgift> gifts = reply.gifts;
    for (Itemgift& gift : gifts) {
        gift.name = LS(gift.name).toString();
        gift.urlInventoryImage = Item::s_getInventoryImageURL(Interface::imagePathOffset() + gift.urlInventoryImage);
    }
    dispatchEvent(EventReceivedGifts(reply.userid, std::move(gifts)));
}

void ProfileMessageHandler::receivedUpdateDetails(const UpdateDetailsReply& news) {
    dispatchEvent(EventReceivedUpdateDetails(news.kserror, news.description, news.privateDescription));
}

void ProfileMessageHandler::receivedMarks(const MarksReply& marks) {
    std::vector<int> users;
    for (const MarkedUser& one : marks.others) users.push_back(one.userid);
    dispatchEvent(EventReceivedMarks(marks.userid, marks.fFrom, marks.mark, std::move(users)));
}

void ProfileMessageHandler::receivedDeleted(const StatusReply& news) {
    if (deletions_.empty()) return;
    const auto deleted = deletions_.front();
    deletions_.erase(deletions_.begin());
    deleted(news.kserror);
}

void ProfileMessageHandler::receivedLeaveCrew(const CrewAdminReply& news) {
    dispatchEvent(EventLeavingCrew(news.kserror));
}
void ProfileMessageHandler::receivedCountry(const AdProvidersReply& news) {
    dispatchEvent(EventCountryLookup(news.country));
}
// The same message also brings news of new friends; those are the shell's.
void ProfileMessageHandler::receivedAddressBook(const KnownContacts& known) {
    if (!known.friendid) dispatchEvent(EventReceivedAddressBook(known.accounts));
}
void ProfileMessageHandler::receivedCrewInvitation(const RequestCrewInvitationReply& news) {
    constexpr int kNoRight = 2;
    const char* type =
        news.kserror.fSuccess() ? EventCrewInvitation::CREW_INVITATION_SUCCESS
        : news.action == kNoRight
            ? EventCrewInvitation::CREW_INVITATION_INSUFFICIENT_RIGHTS
            : EventCrewInvitation::CREW_INVITATION_ERROR;
    if (news.kserror == Kserror::InsufficientPrivilege) {
        HelperCrews::tellNoRight(profile);  // he had it as he began
    } else if (!news.kserror.fSuccess()) {
        inform(LS("profile.album.dialog_crew_move.unexpected.title"),
               LS("profile.album.dialog_crew_move.unexpected.message"), &profile);
    }
    dispatchEvent(EventCrewInvitation(type, news.id, news.crewid));
}
void ProfileMessageHandler::receivedLastItemRank(const CountReply& news) {
    profile.rankLastRecorded = std::max(profile.rankLastRecorded, news.count);
}
void ProfileMessageHandler::receivedBadges(const BadgeList& list) {
    Badges badges;
    for (const ItemRecord& badge : list.badges) badges.emplace_back(badge, Interface::imagePathOffset());
    dispatchEvent(EventReceivedBadges(list.userid, std::move(badges)));
}

}  // namespace zantalia
