#include "client/contests/runway/Contestant.h"

#include "client/assets/ImageLoadHelper.h"
#include "client/boot/Interface.h"
#include "client/core/tweening/Tweener.h"
#include "client/core/web/SystemLink.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kPhotoWidthMax = 350, kPhotoHeightMax = 265, kCaptionWidthMax = 420;
static constexpr double kFeetLine = 412, kPhotoLine = 380, kAbove = -200, kBelow = 500, kMove = 500;
static constexpr double kLargest = 16;  // letters for which there is room above the lamps

TextButton::TextButton(const FString& text)
    : text_(addChild(TextHelper::buildDialogText(
          text, TextFormat{.font = Klocalefont::BOLD,
                           .size = std::min(TextHelper::legible(14), kLargest),
                           .color = Colors::White}))) {
    setButtonMode(true);
    setMouseChildren(false);
    listen("rollOver", this, [this] { underline(true); });
    listen("rollOut", this, [this] { underline(false); });
    setText(text);
}

void TextButton::setText(const FString& text) {
    text_->setText(text);
    text_->setX(-text_->width() / 2);
    setVisible(!text.toString().empty());  // else a finger close by would open a profile
}

void TextButton::underline(bool fUnder) { text_->setTextFormat({.underline = fUnder}); }

Contestant::Contestant(const Contest& contest) : contest_(contest), nameLabel_(make<TextButton>()) {
    entrant_.userid = -1;
    TextFormat format = TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::White);
    format.size = std::min(*format.size, kLargest);
    descriptionLabel_ = TextHelper::buildDialogText(FString::Empty, format);
    nameLabel_->listen(
        "click", this, [this] { SystemLink::navigateTo("profile?userid=" + std::to_string(entrant_.userid)); });
}

Contestant::~Contestant() = default;

// Where the floor is open, and from where people leave; photos hang before the wall only.
void Contestant::makeMasks(Container& parent) {
    const auto mask = [&](double top, double height) {
        auto made = parent.addChildAt(make<Sprite>(), 0);
        DrawUtils::fillRect(made->graphics(), -495, top, 990, height, 0, 0);  // only its outline counts
        made->setTouchable(false);
        return made;
    };
    if (contest_.isClothingContest()) {
        maskLower_ = mask(0, 418);
        maskUpper_ = mask(98, 500);
    } else {
        maskLower_ = maskUpper_ = mask(34, 346);
    }
}

void Contestant::addImage(const Entrant& entrant, Container& parent, const Ref<Sprite>& container,
                          const Loaded& onLoaded) {
    remove();
    entrant_ = entrant;
    loaded_ = onLoaded;
    if (!maskLower_) makeMasks(parent);
    image_ = container->addChild(make<Sprite>());
    image_->setTouchable(false);
    image_->setY(kAbove);
    if (contest_.isClothingContest()) {
        image_->setMask(maskLower_);
    } else {
        container->setMask(maskLower_);
    }
    const std::string url = Interface::cdnDynamicContests() + entrant.entryURL + "/" + contest_.getImageFilename();
    loading_ = make<ImageLoadHelper>(
        std::vector{url}, ImageLoadHelper::Loaded(this, [this](ImageLoadHelper& from, int) {
            if (&from == loading_.get() && from.getContent(0)) onPicture(from.getContent(0));
        }));
    loading_->load();
}

// How far the feet are above the lower edge: whoever took the picture wrote it into the second pixel of its first
// column, as twice the opacity of a grey.
static int readFeet(const Bitmap& picture) {
    const auto& pixels = picture.pixels();
    if (!pixels || pixels->height() < 2 || pixels->width() < 2) return 0;
    const std::uint32_t mark = pixels->row(1)[0], red = mark >> 16 & 255;
    const bool fGrey = red == (mark >> 8 & 255) && red == (mark & 255);
    const int feet = int(mark >> 24) * 2;
    constexpr int kMost = 31;
    return fGrey && feet <= kMost ? feet : 0;
}

// The mark is not to be seen.
static void hideMark(const Ref<Bitmap>& picture) {
    auto clean = std::make_shared<Pixels>(*picture->pixels());
    if (clean->height() < 2 || clean->width() < 2) return;
    for (int y : {0, 1}) clean->row(y)[0] = clean->row(y)[1];
    clean->touch();
    picture->setPixels(clean);
}

void Contestant::onPicture(const Ref<DisplayObject>& picture) {
    const Ref<Sprite> image = image_;
    if (contest_.isPhotoContest()) {
        const double scale = std::min(kPhotoWidthMax / picture->width(), kPhotoHeightMax / picture->height());
        picture->setScale(scale);
        DrawUtils::fillRect(image->graphics(), 0, 0, picture->width() + 4, picture->height() + 4, Colors::White);
        picture->setPosition(2, 2);
        image->addChild(picture);
        // One line, however long: below his name the footlights begin.
        descriptionLabel_->setScale(1);
        descriptionLabel_->setText(entrant_.caption);
        TextHelper::scaleToSize(*descriptionLabel_, kCaptionWidthMax);
        nameLabel_->setText(LS("catwalk.photocaption", entrant_.entryName));
        move(image, kPhotoLine - image->height(), nullptr);
    } else {
        int feet = 0;
        if (const auto bitmap = as<Bitmap>(picture)) {
            feet = readFeet(*bitmap);
            hideMark(bitmap);
        }
        image->addChild(picture);
        nameLabel_->setText(entrant_.entryName);
        image->setY(kBelow);
        move(image, kFeetLine - image->height() + feet, {image, [one = image.get()] { one->setMask(nullptr); }});
    }
    loaded_(*this);
}

// Whoever flies off is a blur.
void Contestant::move(const Ref<Sprite>& image, double y, const Callback<void()>& done) {
    auto tween = Tweener::mk(nullptr, image.get(), kMove)->tweenTo("y", y);
    if (y < 0) {
        tween->setUpdate({image, [one = image.get()](Tweener& now) {
                              FilterHelper::setFiltersFor(one, {Filter::blur(10 * now.pct(), 60 * now.pct())});
                          }});
    }
    tween->setComplete({image, [one = image.get(), done](Tweener&) {
                            FilterHelper::removeFiltersFor(one);
                            done();
                        }});
    tween->start();
}

void Contestant::remove() {
    if (loading_) std::exchange(loading_, nullptr)->stop();
    nameLabel_->setText(FString::Empty);
    descriptionLabel_->setText(FString::Empty);
    const Ref<Sprite> image = std::exchange(image_, nullptr);
    if (!image) return;
    if (image->numChildren() == 0) return image->removeFromParent();
    if (contest_.isClothingContest()) image->setMask(maskUpper_);
    move(image, kAbove - image->height(), {image, [one = image.get()] { one->removeFromParent(); }});
}

void Contestant::sendReportToServer(const Entrant& reported) const {
    constexpr int kOfContest = 2;
    ClientSocket::info().keep(MsgTag::kTagMessageReportThis,
                              ReportEntry{kOfContest, reported.userid, contest_.getID(), reported.entryID, kOfContest});
}

}  // namespace zantalia
