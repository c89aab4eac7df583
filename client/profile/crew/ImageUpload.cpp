#include "client/profile/crew/ImageUpload.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/core/PlayerReset.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/ui/Colors.h"
#include "client/ui/ProgressBar.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr int kUploadWidth = 420, kBarWidth = 268;

static Ref<ImageUpload>& currentUpload() {
    static auto& current = *new Ref<ImageUpload>;
    return current;
}
static const PlayerReset::Entry kForgetUpload([] { currentUpload() = nullptr; });

SreqUploadImage::SreqUploadImage(int leg, int type, int ownerID, int gems, Long id)
    : SreqFor(MsgTag::kTagMessageUploadImage, Ksocket::Info, repeatIf(leg == 1)) {
    write(UploadWish(leg, 1, type, ownerID, gems, id));
}

// --- choosing ---

SpriteFileLocation::SpriteFileLocation() : name_(DialogBase2::buildTextEntry(270, 24)) {
    constexpr int entryTop = 22;
    addChild(
        TextHelper::buildDialogText(LS("upload.file"), TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::Ink)));
    name_->setType(TextField::Type::Display);
    addChild(name_)->setPosition(0, entryTop);
    auto button = addChild(make<SpriteButtonText>(
        Kbutton::Small(), LS("upload.browse"), Btncontrol::Function(this, &SpriteFileLocation::browse), 100));
    button->setName("browse");
    button->setPosition(name_->width() + 12, entryTop);
}

void SpriteFileLocation::browse() {
    FileChooser::open("Images", {"*.jpg", "*.png"}, {this, [this](const ChosenFile* file) {
                                                         if (!file) return;
                                                         file_ = *file;
                                                         name_->setText(file->name);
                                                     }});
}

// The gem stands over a gap that the words leave.
static Ref<DisplayObject> priceOfUpload() {
    constexpr int gapInWords = 6;
    auto price = make<Sprite>();
    auto costs = price->addChild(TextHelper::buildDialogText(
        LS("upload.costs", ImageUpload::kGems), TextHelper::setFormat(14, Klocalefont::BOLD, Colors::Ink)));
    auto gem = price->addChild(ArtLibrary::create("Gem"));
    gem->setScale(0.33);
    SpriteHelper::centerUsingImageBounds(
        *gem, int(costs->charBounds(gapInWords).value_or(Rect()).x) + 12, int(costs->height() / 2));
    return price;
}

// --- the way of a picture ---

void ImageUpload::start(int type, int ownerID, const FString& title, const FString& text, Callback<void()> done) {
    if (ownerID == 0) throw std::invalid_argument("Invalid image owner ID 0");
    if (Pcache::playerMe() && int(Pcache::playerMe()->getGems()) < kGems) {
        inform(LS("upload.gems"), LS("upload.error_gems", kGems));
        return;
    }
    if (currentUpload()) return;
    currentUpload() = make<ImageUpload>(type, ownerID, std::move(done));
    currentUpload()->doUpload(title, text);
}

ImageUpload::ImageUpload(int type, int ownerID, Callback<void()> done)
    : type_(type), ownerID_(ownerID), done_(std::move(done)) {}

void ImageUpload::doUpload(const FString& title, const FString& text) {
    make<SreqUploadImage>(1, type_, ownerID_, kGems)->send({this, &ImageUpload::onStep});
    location_ = make<SpriteFileLocation>();
    auto upload = make<Dlb>(LS("upload.upload"), Dlb::Function(this, &ImageUpload::onFile), false);
    dialog_ = make<DialogMessageBox>(
        title, DialogRows{Ref<DisplayObject>(location_), 12, text, 8, priceOfUpload(), 8},
        DialogBase2::Dlbs{upload, DialogBase2::createDlbNegative(LS("upload.cancel"))}, kUploadWidth);
    dialog_->listen("close", this, [this] {
        dialog_.reset();
        if (!file_) terminate();
    });
    dialog_->showModal();
}

void ImageUpload::terminate() {
    const Ref<ImageUpload> self(this);
    if (request_) request_->cancel();
    request_.reset();
    file_.reset();
    if (auto box = std::exchange(progress_, nullptr)) box->close();
    if (auto dialog = std::exchange(dialog_, nullptr)) dialog->close();
    if (currentUpload() == this) currentUpload() = nullptr;
}

void ImageUpload::fail(const char* title, const FString& text) {
    terminate();
    inform(LS(title), text);
}

// A file that is chosen before its number has come waits for it, in the box that shows how far it is.
void ImageUpload::onFile() {
    if (!dialog_ || !location_->getFile()) return;
    file_ = location_->getFile();
    dialog_->close();
    if (file_->bytes.size() > kMaxFileSize) {
        return fail("upload.error", LS("upload.error_size", kMaxFileSize / 1000));
    }
    bar_ = make<ProgressBar>(kBarWidth, 20);
    progress_ = make<DialogMessageBox>(
        LS("upload.progress"), DialogRows{FS(file_->name), 8, Ref<DisplayObject>(bar_), 10},
        DialogBase2::Dlbs{
            DialogBase2::createDlbNegative(LS("upload.cancel"), Dlb::Function(this, &ImageUpload::terminate))});
    progress_->showModal();
    if (id_ != Long()) transfer();
}

void ImageUpload::transfer() {
    request_ = make<HttpRequest>(Interface::getHostPathOffset() + "ext/imageUpload", HttpMethod::Post);
    request_->setVariables(
        {{"sessionID", Interface::sessionID()},
         {"userID", std::to_string(Interface::userID())},
         {"ownerID", std::to_string(ownerID_)},
         {"imageID", std::to_string(id_.to64())}});
    request_->addFile(
        "Filedata", file_->name, file_->bytes, file_->bytes.starts_with("\x89PNG") ? "image/png" : "image/jpeg");
    request_->listen("progress", this, [this] {
        const double total = std::max(1.0, request_->bytesTotal());
        bar_->set(std::min(100, int(100 * request_->bytesLoaded() / total)));
    });
    request_->listen("complete", this, &ImageUpload::onSent);
    for (const char* failure : {"ioError", "securityError"}) {
        request_->listen(failure, this, &ImageUpload::failBroken);
    }
    request_->start();
}

// The picture is there and gets paid now: "Cancel" goes.
void ImageUpload::onSent() {
    if (auto box = std::exchange(progress_, nullptr)) box->close();
    WaitBox::send(make<SreqUploadImage>(2, type_, ownerID_, kGems, id_), {this, [this](Step& step) { onStep(&step); }},
                  {.failed = {this, [this](WaitBox::End) {  // he is told to look whether it is up
                                  const Callback<void()> done = done_;
                                  terminate();
                                  done();
                              }}});
}

void ImageUpload::onStep(Step* step) {
    if (currentUpload() != this) return;
    if (!step) return failBroken();
    if (step->kserror == Kserror::InsufficientMoney) return fail("upload.gems", LS("upload.error_gems", kGems));
    if (step->kserror == Kserror::InsufficientPrivilege) {
        return fail("upload.error", LS("profile.error.insufficient_privilege.message"));
    }
    if (!step->kserror.fSuccess()) return failBroken();
    if (step->leg == 1) {
        id_ = step->id;
        if (file_) transfer();
        return;
    }
    const Callback<void()> done = done_;
    fail("upload.complete1", LS("upload.complete2"));
    done();
}

}  // namespace zantalia
