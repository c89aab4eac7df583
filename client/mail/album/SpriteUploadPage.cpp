#include "client/mail/album/SpriteUploadPage.h"

#include "client/model/Pcache.h"
#include "client/model/PhotoCache.h"
#include "client/shell/IShell.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr int kTitles = 58, kBuyArea = 50;

static void tell(const FString& title, const FString& text) {
    make<DialogMessageBox>(title, text, std::nullopt, 350)->showModal();
}

SpriteUploadPage::SpriteUploadPage(int width, int height, const Ref<MessageHandlerAlbum>& handler)
    : handler_(handler),
      photos_(addChild(make<SpritePhtos>(width, height - kTitles - kBuyArea))),
      price_(addChild(make<Sprite>())),
      width_(width),
      height_(height) {
    const auto line = [this](const char* key, double size, const char* font, std::uint32_t color, double y) {
        addChild(TextHelper::buildDialogText(LS(key, ccoinPerPhoto), TextHelper::setFormat(size, font, color)))
            ->setPosition(14, y);
    };
    line("profile.album.upload.title1", 18, Klocalefont::BOLD, Colors::Gold, 8);
    line("profile.album.upload.title2", 14, Klocalefont::NORMAL, Colors::Cream, 32);
    photos_->setPosition(0, kTitles);
    photos_->listen(SpritePhtos::PHTO_CHECK, this, &SpriteUploadPage::updateTotalPrice);
    handler_->listen(EventPhotosSaved::PHOTOS_SAVED, this, &SpriteUploadPage::onSaved);
}

void SpriteUploadPage::showCamera() {
    Phto::List waiting;
    for (const Ref<Bitmap>& picture : PhotoCache::instance().pictures()) {
        const auto known = std::ranges::find(photos_->rgphto(), picture, &Phto::dobOriginal);
        if (known != photos_->rgphto().end()) {
            waiting.push_back(*known);
            continue;
        }
        auto photo = make<Phto>();
        photo->dobOriginal = picture;
        photo->fSelected = true;
        waiting.push_back(photo);
    }
    photos_->showPhotos(waiting);
    updateTotalPrice();
}

void SpriteUploadPage::remove(const Phto::List& photos) {
    std::vector<Ref<Bitmap>> pictures;
    for (const Ref<Phto>& photo : photos) pictures.push_back(photo->dobOriginal);
    PhotoCache::instance().remove(pictures);  // the album shows what is left
    if (IShell* shell = ShellSingleton::instance()) shell->updateAlbum();
}

void SpriteUploadPage::updateTotalPrice() {
    const int total = int(photos_->rgphtoSelected().size()) * ccoinPerPhoto;
    price_->removeChildren();
    double x = 0;
    const auto add = [&](const Ref<DisplayObject>& part, double gap) {
        price_->addChild(part)->setPosition(x, (36 - part->height()) / 2);
        x += part->width() + gap;
    };
    const auto format = TextHelper::setFormat(16, Klocalefont::BOLD, Colors::Cream);
    add(TextHelper::buildDialogText(LS("profile.album.upload.message.total_price"), format), 6);
    add(Asset::createIconCoin(), 4);
    add(TextHelper::buildDialogText(FS(std::to_string(total)), format), 12);
    auto button = make<SpriteButtonText>(
        Kbutton::Standard(), LS("profile.album.upload.button.buy_photos"),
        Btncontrol::Function(this, &SpriteUploadPage::buy), 120);
    button->setName("savePhotos");
    add(button, 0);
    price_->setPosition(width_ - x - 14, height_ - kBuyArea + 7);
}

// --- saving ---

void SpriteUploadPage::setPhotoSlots(int free) {
    const int before = std::exchange(free_, std::max(free, 0));
    if (unsure_ && free_ < before) hasCome();
    if (fBuysThen_ && stage()) buy();
}

void SpriteUploadPage::buy() {
    const int count = int(photos_->rgphtoSelected().size());
    fBuysThen_ = free_ < 0;
    if (fBuysThen_) return;
    const auto text = [](const std::string& key, int number) {
        return LS("profile.album.upload.message." + key, number).toString();
    };
    const FString oops = LS("profile.album.upload.message.oops");
    if (count > free_) {
        return tell(
            oops, FS(text(count == 1 ? "trying_to_upload.singular" : "trying_to_upload.plural", count) + " " +
                     text(free_ == 0   ? "out_of_space"
                          : free_ == 1 ? "not_enough_space.singular"
                                       : "not_enough_space.plural",
                          free_) +
                     " " + text("remove_photos", 0)));
    }
    if (Pcache::playerMe()->money.to64() < count * ccoinPerPhoto) {
        return tell(oops, LS("profile.album.upload.message.not_enough_coins", ccoinPerPhoto));
    }
    if (count == 0) {
        return tell(LS("profile.ablum.dialog.email_no_selection.title"),
                    LS("profile.ablum.dialog.email_no_selection_buy.message"));
    }
    askToBuy(count);
}

void SpriteUploadPage::askToBuy(int count) {
    const std::string key = "profile.album.upload.message.buy_photo";
    const auto part = [](const FString& text) -> DialogRows::Row {
        return Ref<DisplayObject>(
            TextHelper::buildDialogText(text, TextHelper::setFormat(18, Klocalefont::BOLD, Colors::White)));
    };
    const DialogRows title = {
        part(LS(key + (count == 1 ? ".singular" : ".plural"), count)), 6, Ref<DisplayObject>(Asset::createIconCoin()),
        4, part(FS(std::to_string(count * ccoinPerPhoto) + LS(key + ".question_mark").toString()))};
    const DialogBase2::Dlbs buttons = {
        DialogBase2::createDlbOkay({this, &SpriteUploadPage::save}), DialogBase2::createDlbCancel()};
    make<DialogMessageBox>(title, LS(key + "_warning"), buttons, 350)->showModal();
}

void SpriteUploadPage::save() {
    unsure_ = nullptr;
    saving_ = photos_->rgphtoSelected();
    saved_ = 0;
    if (!saving_.empty()) sendNext();
}

void SpriteUploadPage::sendNext() {
    progress_ = WaitBox::open(
        {.text = LS("profile.album.upload.dialog.uploading.message", saved_ + 1, saved_ + int(saving_.size())),
         .failed = {this, [this](WaitBox::End) {
                        progress_ = nullptr;
                        unsure_ = saving_.front();
                        saving_.clear();
                    }}});
    const bool fSent = handler_->sendPhoto(*saving_.front()->dobOriginal->pixels());
    if (!fSent) progress_->end(WaitBox::End::ConnectionLost);
}

// The photo is paid, and lies in the album.
void SpriteUploadPage::hasCome() {
    remove({std::exchange(unsure_, nullptr)});
    dispatchEvent(EventPhotosSaved(true, ""));
}

void SpriteUploadPage::onSaved(EventPhotosSaved& event) {
    if (!progress_) {
        if (event.fSuccess) unsure_ ? hasCome() : (void)dispatchEvent(event);  // else a picture came from elsewhere
        return;
    }
    std::exchange(progress_, nullptr)->end(WaitBox::End::Answered);
    if (!event.fSuccess) {
        saving_.clear();
        tell(LS("profile.album.upload.dialog.error.title"), FS(event.error));
        dispatchEvent(event);  // those before it are there
        return;
    }
    remove({saving_.front()});
    saving_.erase(saving_.begin());
    ++saved_;
    --free_;
    if (!saving_.empty()) return sendNext();
    tell(saved_ == 1 ? LS("profile.album.upload.dialog.uploaded.title.singular")
                     : LS("profile.album.upload.dialog.uploaded.title.plural", saved_),
         LS("profile.album.upload.dialog.uploaded.message"));
    dispatchEvent(event);
}

}  // namespace zantalia
