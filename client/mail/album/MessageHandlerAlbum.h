/*
 * Defines the events that carry album replies to the interface, and the handler that sends the
 * requests. What the server makes of a request comes later, as an event dispatched on the handler,
 * so a listener has to be attached before asking. The fields of the events are const, and clone()
 * makes a new event with the same values.
 */
#pragma once
#include "client/mail/album/AlbumMessages.h"
#include "client/mail/album/Phto.h"
#include "client/protocol/Kserror.h"
#include "client/protocol/MessageHandler.h"

namespace zantalia {

// The answer to sendPhoto; error holds the server's text after a failure and is empty after a
// success.
class EventPhotosSaved : public runtime::Event {
public:
    static constexpr char PHOTOS_SAVED[] = "event_photos_saved";
    EventPhotosSaved(bool success, std::string error) : Event(PHOTOS_SAVED), fSuccess(success), error(error) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventPhotosSaved>(fSuccess, error); }
    const bool fSuccess;
    const std::string error;
};

// One whole album. A listener that wants a certain one compares userid with the one it asked for,
// as PhotoPicker does.
class EventReceivedAlbum : public runtime::Event {
public:
    static constexpr char RECEIVED_ALBUM[] = "event_received_album";
    EventReceivedAlbum(int userid, Phto::List photos, int count, int most)
        : Event(RECEIVED_ALBUM),
          userid(userid),
          rgphto(std::move(photos)),
          cphotoCurrent(count),
          cphotoMaxCapacity(most) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventReceivedAlbum>(*this); }
    const int userid;
    const Phto::List rgphto;
    const int cphotoCurrent, cphotoMaxCapacity;
};

// Photos were deleted, named or given to the crew.
class EventManageAlbum : public runtime::Event {
public:
    static constexpr char PHOTOS_NAMED[] = "photosnamed";  // or deleted
    static constexpr char PHOTOS_CREW_MOVED[] = "photoscrewmoved";
    EventManageAlbum(const char* type, Kserror status) : Event(type), status(status) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventManageAlbum>(*this); }
    const Kserror status;
};

// What albums say to the game server.
class MessageHandlerAlbum : public MessageHandler {
public:
    MessageHandlerAlbum();
    bool receivedMessage(Message& message) override;
    // A picker stands in front of an album.
    bool fSeveral() const override { return true; }

    // A painting brings the document from which it can go on.
    [[nodiscard]] bool sendPhoto(const runtime::Pixels& pixels, const std::string& document = {});
    void requestAlbum(int userid);
    // This and namePhoto both end in PHOTOS_NAMED, so the event alone does not tell which of the
    // two was answered.
    void deletePhotos(const Phto::List& photos, int userid);
    void namePhoto(const Ref<Phto>& photo, int userid);
    [[nodiscard]] bool moveToCrew(const Phto::List& photos, int crewID);  // out of one's own album

private:
    // The numbers travel to the server and come back in its reply, so 1, 2 and 3 must keep their
    // meaning; a new action belongs at the end.
    enum Action { kDelete = 1, kName, kMoveToCrew };
    static Ref<Message> order(const Phto::List& photos, Action action, int userid);
    void receivedAlbum(const AlbumReply& album);
};

}  // namespace zantalia
