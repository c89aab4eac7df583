/*
 * Turns album wishes into messages for the game server, and its replies into events. Saving and
 * moving go through send and return its result, while deleting and naming go through keep and
 * return nothing. Replies come in at receivedMessage, which chooses the record to read by the
 * message's tag.
 */
#include "client/mail/album/MessageHandlerAlbum.h"

#include "client/boot/Interface.h"
#include "client/protocol/ClientSocket.h"
#include "runtime/Pictures.h"

namespace zantalia {

using namespace runtime;

MessageHandlerAlbum::MessageHandlerAlbum() { joinLine(); }

bool MessageHandlerAlbum::sendPhoto(const Pixels& pixels, const std::string& document) {
    constexpr int kJpeg = 2;
    const NewPhoto photo{.format = kJpeg, .image = encodeJpeg(pixels, 80), .document = document};
    // A plain photo goes with user id 0; only one that brings a document carries the player's own
    // id.
    return send(MsgTag::kTagMessageSavePhotos, SavePhotos{document.empty() ? 0 : Interface().getUserID(), photo});
}

void MessageHandlerAlbum::requestAlbum(int userid) { ask(MsgTag::kTagMessageGetAlbum, AboutUser(userid)); }

// For kMoveToCrew the userid holds the crew's id. Only naming fills in a caption, even an empty
// one; the other actions leave it unset.
Ref<Message> MessageHandlerAlbum::order(const Phto::List& photos, Action action, int userid) {
    ManageAlbum wish{userid, int(action)};
    for (const Ref<Phto>& photo : photos) {
        wish.photos.push_back({photo->photoid, action == kName ? std::optional(photo->description) : std::nullopt});
    }
    return messageWith(MsgTag::kTagMessageManageAlbum, wish);
}

void MessageHandlerAlbum::deletePhotos(const Phto::List& photos, int userid) { keep(*order(photos, kDelete, userid)); }

void MessageHandlerAlbum::namePhoto(const Ref<Phto>& photo, int userid) { keep(*order({photo}, kName, userid)); }

bool MessageHandlerAlbum::moveToCrew(const Phto::List& photos, int crewID) {
    return send(*order(photos, kMoveToCrew, crewID));
}

bool MessageHandlerAlbum::receivedMessage(Message& message) {
    if (message.getTag() == MsgTag::kTagMessageSavePhotos) {
        const auto reply = readRecord<SavePhotosReply>(message);
        dispatchEvent(EventPhotosSaved(!reply.fFailed, reply.fFailed ? reply.text : ""));
    } else if (message.getTag() == MsgTag::kTagMessageGetAlbum) {
        receivedAlbum(readRecord<AlbumReply>(message));
    } else if (message.getTag() == MsgTag::kTagMessageManageAlbum) {
        const auto [action, kserror] = readRecord<ManageAlbumReply>(message);
        const bool fMoved = action == kMoveToCrew;
        // The event is sent whatever kserror says, so listeners must look at the status before
        // they take the change as done.
        dispatchEvent(
            EventManageAlbum(fMoved ? EventManageAlbum::PHOTOS_CREW_MOVED : EventManageAlbum::PHOTOS_NAMED, kserror));
    } else {
        // Tells the caller that the tag is none of the three handled here.
        return false;
    }
    return true;
}

void MessageHandlerAlbum::receivedAlbum(const AlbumReply& album) {
    const std::string folder = Interface::cdnDynamicPhotos() + album.folder + "/";
    Phto::List photos;
    for (const PhotoRecord& record : album.photos) {
        auto photo = photos.emplace_back(make<Phto>());
        photo->photoid = record.photoid;
        photo->urlImage = folder + record.name;
        photo->description = record.caption;
        photo->date = record.created;
        photo->type = record.type;
        photo->ownerID = album.userid;
    }
    // The room used and allowed comes from the server's own numbers, not from the length of the
    // list.
    dispatchEvent(EventReceivedAlbum(album.userid, std::move(photos), album.room.used, album.room.most));
}

}  // namespace zantalia
