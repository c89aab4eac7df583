#pragma once
#include "client/mail/album/AlbumMessages.h"
#include "client/mail/album/MessageHandlerAlbum.h"
#include "client/mail/album/SpritePhtos.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

class WaitBox;

// The camera's pictures, and what it costs to keep them. They are sent one after the other; what is saved leaves the
// page at once, so that nobody pays twice. Raises "event_photos_saved" at the end.
class SpriteUploadPage : public runtime::Sprite {
public:
    static constexpr int ccoinPerPhoto = kCoinsForPhoto;

    SpriteUploadPage(int width, int height, const Ref<MessageHandlerAlbum>& handler);
    void showCamera();  // all that waits; what is new is chosen
    void remove(const Phto::List& photos);
    void setPhotoSlots(int free);
    const Ref<SpritePhtos>& photos() const { return photos_; }

private:
    void updateTotalPrice();
    void buy();
    void askToBuy(int count);
    void save();
    void sendNext();
    void onSaved(EventPhotosSaved& event);
    void hasCome();

    Ref<MessageHandlerAlbum> handler_;
    Ref<SpritePhtos> photos_;
    Ref<runtime::Sprite> price_;
    Ref<WaitBox> progress_;
    Phto::List saving_;
    Ref<Phto> unsure_;  // sent, and its answer got lost
    int width_, height_, free_ = -1, saved_ = 0;
    bool fBuysThen_ = false;  // once it is known how many have room
};

}  // namespace zantalia
