#include "client/mail/album/MessageHandlerAlbum.h"

#include "client/boot/Interface.h"
#include "client/protocol/ClientSocket.h"
#include "runtime/Pictures.h"

namespace zantalia {

using namespace runtime;

MessageHandlerAlbum::MessageHandlerAlbum() {
    m_type = ClientSocket::kTypeInfo;
    setSocket(ClientSocket::cloneInfoSocket(*this));
}

void MessageHandlerAlbum::close() {
    if (getSocket()) getSocket()->quit();
}

bool MessageHandlerAlbum::sendPhoto(const Pixels& pixels, const std::string& document) {
    constexpr int kJpeg = 2;
    auto message = createMessage(MsgTag::kTagMessageSavePhotos);
    MessageBody& photo = message->createChild(Tag::kTagPhoto);
    photo.addInteger(Tag::kTagFormat, kJpeg);
    photo.addByteArray(Tag::kTagImage, encodeJpeg(pixels, 80));
    photo.addString(Tag::kTagDescription, "");
    photo.addInteger(Tag::kTagPlace, 0);
    if (!document.empty()) {
        message->addInteger(Tag::kTagUser, Interface().getUserID());
        photo.addString(Tag::kTagXML, document);
    }
    return sendMessage(*message);
}

void MessageHandlerAlbum::requestAlbum(int userid) {
    ask(MsgTag::kTagMessageGetAlbum, AboutUser(userid));
}

bool MessageHandlerAlbum::manage(const Phto::List& photos, Action action, int userid) {
    auto message = createMessage(MsgTag::kTagMessageManageAlbum);
    message->addInteger(Tag::kTagUser, userid);
    message->addInteger(Tag::kTagAction, int(action));
    for (const Ref<Phto>& photo : photos) {
        MessageBody& child = message->createChild(Tag::kTagPhoto);
        child.addLong(Tag::kTagID, photo->photoid);
        if (action == kName) child.addString(Tag::kTagDescription, photo->stDescription);
    }
    return sendMessage(*message);
}

bool MessageHandlerAlbum::deletePhotos(const Phto::List& photos, int userid) {
    return manage(photos, kDelete, userid);
}

bool MessageHandlerAlbum::namePhoto(const Ref<Phto>& photo, int userid) {
    return manage({photo}, kName, userid);
}

bool MessageHandlerAlbum::moveToCrew(const Phto::List& photos, int crewID) {
    return manage(photos, kMoveToCrew, crewID);
}

bool MessageHandlerAlbum::receivedMessage(Message& message) {
    if (message.getTag() == MsgTag::kTagMessageSavePhotos) {
        const bool fFailed = message.getBoolean(Tag::kTagInvalid);
        dispatchEvent(EventPhotosSaved(!fFailed, fFailed ? message.getString(Tag::kTagText) : ""));
    } else if (message.getTag() == MsgTag::kTagMessageGetAlbum) {
        receivedAlbum(message);
    } else if (message.getTag() == MsgTag::kTagMessageManageAlbum) {
        const bool fMoved = message.getInteger(Tag::kTagAction) == kMoveToCrew;
        dispatchEvent(EventManageAlbum(fMoved ? EventManageAlbum::PHOTOS_CREW_MOVED : EventManageAlbum::PHOTOS_NAMED,
                                       message.getBody().getKserror()));
    } else {
        return false;
    }
    return true;
}

void MessageHandlerAlbum::receivedAlbum(const Message& message) {
    const std::string folder = Interface::cdnDynamicPhotos() + message.getString(Tag::kDBThumbnailURL) + "/";
    Phto::List photos;
    int count = 0, most = 0;
    for (const MessageBody* child : message.children()) {
        if (child->getTag() == Tag::kTagPhotoCapacity) {
            count = child->getInteger(Tag::kTagValue);
            most = child->getInteger(Tag::kTagMax);
        } else if (child->getTag() == Tag::kDBPhotos) {
            auto photo = make<Phto>();
            photo->photoid = child->getLong(Tag::kDBPhotoID);
            photo->urlImage = folder + child->getString(Tag::kDBName);
            photo->stDescription = child->getString(Tag::kDBDescription);
            photo->date = child->getLong(Tag::kDBCreated).to64();
            photo->type = child->getInteger(Tag::kDBType);
            photo->ownerID = message.getInteger(Tag::kTagUser);
            photos.push_back(photo);
        }
    }
    dispatchEvent(EventReceivedAlbum(message.getInteger(Tag::kTagUser), std::move(photos), count, most));
}

}  // namespace zantalia
