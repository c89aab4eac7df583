/*
 * Lets the player choose one photo from a user's album. The constructor builds the view, attaches
 * its listeners and only then asks for the album; the reply fills the view, and a click closes the
 * dialog and hands the photo to the callback.
 */
#include "client/mail/album/PhotoPicker.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kPickerWidth = 556, kPickerHeight = 440;

PhotoPicker::PhotoPicker(Picked onPicked, int userid)
    : DialogBase2(kPickerWidth, kPickerHeight, {createDlbCancel()}, LS("contests.selpho")),
      picked_(std::move(onPicked)),
      userid_(userid),
      handler_(make<MessageHandlerAlbum>()) {
    layout();
    setName("photoPicker");
    photos_ = addChild(make<SpritePhtos>(dxWidthInner(), dyHeightInner() - 14, SpritePhtos::kPlain));
    photos_->setPosition(xLeft(), yTop() + 10);
    photos_->listen(EventPhtoClick::PHTO_CLICK, this, [this](EventPhtoClick& event) {
        // close() may drop the last other reference to the dialog, and picked_ is a member needed
        // after it, so this one holds the object until the callback returns.
        const Ref<PhotoPicker> keep(this);
        close();
        picked_(make<ParamOnPicked>(event.phto));
    });
    handler_->listen(EventReceivedAlbum::RECEIVED_ALBUM, this, &PhotoPicker::onAlbum);
    listen("close", this, [this] { handler_->close(); });
    handler_->requestAlbum(userid);
}

void PhotoPicker::onAlbum(EventReceivedAlbum& event) {
    if (event.userid != userid_) return;
    photos_->showPhotos(event.rgphto, Phto::kPhoto);
    hangFrames();
    if (!photos_->fEmpty() || empty_) return;
    empty_ = addChild(TextHelper::buildCenteredLabel(
        Styles::textformatAccountCenterDialogText, LS("contests.nophotos"), dxWidthInner() - 60));
    empty_->setPosition(xLeft() + 30, yTop() + 50);
}

// Where few pictures lie, there is room for more of them.
void PhotoPicker::hangFrames() {
    constexpr double kHeight = 160, kMargin = 16;
    if (!frames_) {
        // Put in at the index of the photos, so the frames lie beneath them.
        frames_ = addChildAt(ArtLibrary::create("Album_Empty"), childIndex(photos_.get()));
        frames_->setScale(kHeight / frames_->height());
        frames_->setPosition(
            xCenter() - frames_->width() / 2, photos_->y() + photos_->dyHeight() - kHeight - kMargin / 2);
    }
    // More than 176 pixels must be free: in a view 380 high, content of 203 still shows the frames
    // and 204 hides them.
    frames_->setVisible(photos_->dyHeight() - photos_->duContent() > kHeight + kMargin);
}

}  // namespace zantalia
