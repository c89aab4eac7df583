#include "client/shell/social/GraphAlbum.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr char kUploadFailed[] = "uploadfailed";

void GraphAlbum::prepareForUpload(const Progress& callback, Pictures photos, Pictures thumbs,
                                  std::vector<std::string> captions) {
    callback_ = callback;
    uploadPhotos_ = std::move(photos);
    uploadThumbs_ = std::move(thumbs);
    uploadCaptions_ = std::move(captions);
    if (!album_.isNull()) return onAlbum(album_);
    ZTFacebook::getInstance().ensurePermission({"user_photos", "publish_actions"}, {this, &GraphAlbum::ensureAlbum});
}

void GraphAlbum::ensureAlbum() {
    for (const Json& album : getData()["data"]) {
        if (album["name"].text() == ZTFacebook::ALBUM_NAME()) return onAlbum(album);
    }
    creation_ = make<SpriteFBGraph>(
        Me, Albums, this,
        FormVariables{{"name", ZTFacebook::ALBUM_NAME()}, {"message", ZTFacebook::ALBUM_DESCRIPTION()}});
    creation_->fetchData({this, &GraphAlbum::onAlbum});
}

void GraphAlbum::onAlbum(const Json& album) {
    if (album["id"].text().empty()) return callback_({kUploadFailed, {}, this});
    album_ = album;
    callback_({ZTFacebook::UPLOAD_PENDING, uploadThumbs_, this});
}

void GraphAlbum::uploadPhotos() {
    if (!SocialSdk::installed()) return;
    std::vector<SocialSdk::Photo> photos;
    for (std::size_t i = 0; i < uploadPhotos_.size(); ++i) {
        photos.push_back({uploadPhotos_[i], i < uploadCaptions_.size() ? uploadCaptions_[i] : ""});
    }
    showProgress();
    const auto onEnd = [this](bool fAll) {
        progress_->close();
        callback_({fAll ? ZTFacebook::UPLOAD_COMPLETE : kUploadFailed, {}, this});
    };
    SocialSdk::installed()->upload(album_["id"].text(), photos, {this, onEnd});
}

void GraphAlbum::showProgress() {
    constexpr int kWidth = 430, kHeight = 150;
    progress_ = make<DialogBase2>(kWidth, kHeight);
    const auto bar = progress_->addChild(ArtLibrary::create("Load_Bar"));
    bar->setPosition((kWidth - bar->width()) / 2, 50);
    const auto format = TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::Ink);
    progress_->addChild(TextHelper::buildCenteredLabel(format, LS("profile.album.fbuploading"), kWidth))->setY(90);
    progress_->showModal();
}

Ref<DisplayObject> GraphAlbum::spriteFactory(int, const Json* data) {
    if (!data) return label("finding album", 0, 300);
    const auto sprite = make<Sprite>();
    if (album_.isNull()) return sprite;
    sprite->addChild(nested(album_["cover_photo"].text(), KPhoto120x100));
    sprite->addChild(label(album_["name"].text(), 0, 300))->setPosition(0, 100);
    return sprite;
}

}  // namespace zantalia
