#include "client/contests/runway/Contestant.h"

#include "client/assets/ImageLoadHelper.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/SystemLink.h"
#include "client/core/tweening/Tweener.h"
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
    : m_text(addChild(TextHelper::buildDialogText(
          text,
          TextFormat{
              .font = "FFF_LT65Bold", .size = std::min(TextHelper::legible(14), kLargest), .color = Colors::White}))) {
    setButtonMode(true);
    setMouseChildren(false);
    listen("rollOver", this, [this] { underline(true); });
    listen("rollOut", this, [this] { underline(false); });
    setText(text);
}

void TextButton::setText(const FString& text) {
    m_text->setText(text);
    m_text->setX(-m_text->width() / 2);
    setVisible(!text.toString().empty());  // else a finger close by would open a profile
}

void TextButton::underline(bool fUnder) { m_text->setTextFormat({.underline = fUnder}); }

Contestant::Contestant(const Contest& contest) : m_contest(contest), m_nameLabel(make<TextButton>()) {
    m_entrant.userid = -1;
    TextFormat format = TextHelper::setFormat(13, "FFF_LT55", Colors::White);
    format.size = std::min(*format.size, kLargest);
    m_descriptionLabel = TextHelper::buildDialogText(FString::Empty, format);
    m_nameLabel->listen(
        "click", this, [this] { SystemLink::navigateTo("profile?userid=" + std::to_string(m_entrant.userid)); });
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
    if (m_contest.isClothingContest()) {
        m_maskLower = mask(0, 418);
        m_maskUpper = mask(98, 500);
    } else {
        m_maskLower = m_maskUpper = mask(34, 346);
    }
}

void Contestant::addImage(const Entrant& entrant, Container& parent, const Ref<Sprite>& container,
                          const Loaded& onLoaded) {
    remove();
    m_entrant = entrant;
    m_loaded = onLoaded;
    if (!m_maskLower) makeMasks(parent);
    m_image = container->addChild(make<Sprite>());
    m_image->setTouchable(false);
    m_image->setY(kAbove);
    if (m_contest.isClothingContest()) {
        m_image->setMask(m_maskLower);
    } else {
        container->setMask(m_maskLower);
    }
    const std::string url = Interface::cdnDynamicContests() + entrant.entryURL + "/" + m_contest.getImageFilename();
    m_loading = make<ImageLoadHelper>(
        std::vector{url}, ImageLoadHelper::Loaded(this, [this](ImageLoadHelper& from, int) {
            if (&from == m_loading.get() && from.getContent(0)) onPicture(from.getContent(0));
        }));
    m_loading->load();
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
    const Ref<Sprite> image = m_image;
    if (m_contest.isPhotoContest()) {
        const double scale = std::min(kPhotoWidthMax / picture->width(), kPhotoHeightMax / picture->height());
        picture->setScale(scale);
        DrawUtils::fillRect(image->graphics(), 0, 0, picture->width() + 4, picture->height() + 4, Colors::White);
        picture->setPosition(2, 2);
        image->addChild(picture);
        // One line, however long: below his name the footlights begin.
        m_descriptionLabel->setScale(1);
        m_descriptionLabel->setText(m_entrant.caption);
        TextHelper::scaleToSize(*m_descriptionLabel, kCaptionWidthMax);
        m_nameLabel->setText(LS("catwalk.photocaption", m_entrant.entryName));
        move(image, kPhotoLine - image->height(), nullptr);
    } else {
        int feet = 0;
        if (const auto bitmap = as<Bitmap>(picture)) {
            feet = readFeet(*bitmap);
            hideMark(bitmap);
        }
        image->addChild(picture);
        m_nameLabel->setText(m_entrant.entryName);
        image->setY(kBelow);
        move(image, kFeetLine - image->height() + feet, {image, [one = image.get()] { one->setMask(nullptr); }});
    }
    m_loaded(*this);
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
    if (m_loading) std::exchange(m_loading, nullptr)->stop();
    m_nameLabel->setText(FString::Empty);
    m_descriptionLabel->setText(FString::Empty);
    const Ref<Sprite> image = std::exchange(m_image, nullptr);
    if (!image) return;
    if (image->numChildren() == 0) return image->removeFromParent();
    if (m_contest.isClothingContest()) image->setMask(m_maskUpper);
    move(image, kAbove - image->height(), {image, [one = image.get()] { one->removeFromParent(); }});
}

void Contestant::sendReportToServer(const Entrant& reported) const {
    constexpr int kOfContest = 2;
    ClientSocket::info().keep(
        MsgTag::kTagMessageReportThis,
        ReportEntry{kOfContest, reported.userid, m_contest.getID(), reported.entryID, kOfContest});
}

}  // namespace zantalia
