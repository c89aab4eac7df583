#include "client/prizes/wheel/Prize.h"

#include <cmath>
#include <numbers>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Version.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/diag/Output.h"
#include "client/ui/Colors.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using namespace runtime;

static constexpr double kPaneWidth = 70, kPaneHeight = 88, kHanger = 55;
static constexpr double kFaceX = kPaneWidth / 2, kFaceY = kHanger + 42;
static constexpr double kSharpness = 2;  // pixels of the picture for one of the card
static constexpr int kCardPicture = 56, kWonPicture = 90;

Prize::Prize(int index) : index_(index), card_(make<Sprite>()), shown_(addChild(make<Bitmap>())) {
    setName("card" + std::to_string(index));
    setTouchable(false);
    shown_->setScale(1 / kSharpness);
}

// --- its place ---

void Prize::setAngle(double degrees) {
    if (!std::isnan(degrees)) angle_ = degrees;
}

// Cards in front hang wide apart, those at the sides close together.
double Prize::toRadians(int, double degrees) {
    const double side = std::abs(degrees);
    if (side < 45)
        degrees *= 2;
    else if (side < 135)
        degrees = std::copysign(90 + (side - 45) / 2, degrees);
    return degrees * std::numbers::pi / 180;
}

void Prize::move(double wheelAngle, double radius1, double radius2, double verticalRange) {
    double degrees = std::fmod(angle_ + wheelAngle, 360);
    if (degrees > 180) degrees -= 360;
    const double angle = toRadians(index_, degrees);
    z_ = std::cos(angle) * radius1;
    setPosition(radius2 - std::sin(angle) * radius2, z_ / radius1 * verticalRange - 5);
    setScale((3 + z_ / radius1) / 4);
}

// --- how it looks ---

void Prize::setCategory(const std::string& category) {
    if (category == category_) return;
    category_ = category;
    const bool fMoney = Item::isMoneyCategory(category), fHome = category == Item::kCategoryFurniture;
    card_->removeChildren();
    card_->addChild(ArtLibrary::create("PrizeWheel_hanger"));
    panel_ = ArtLibrary::create<Clip>(
        fMoney  ? "PrizeWheel_whitepanel"
        : fHome ? "PrizeWheel_brownpanel"
                : "PrizeWheel_greenpanel");
    panel_->setY(kHanger);
    card_->addChild(panel_);
    if (picture_) card_->addChild(picture_);
    showFrame(1);
}

// The words stand on each frame anew.
void Prize::showFrame(int frame) {
    constexpr double kWidths[] = {0.3, 0.5, 0.8, 0.9, 1};
    constexpr int kFirstWithPicture = 7;
    panel_->gotoAndStop(frame);
    if (auto* field = SpriteHelper::getByName<TextField>(panel_.get(), "text")) {
        const bool fMoney = Item::isMoneyCategory(category_), fHome = category_ == Item::kCategoryFurniture;
        const FString label = LS(fMoney ? "prizewheel.coins" : fHome ? "prizewheel.condo" : "prizewheel.gear");
        TextFormat format = field->defaultTextFormat();
        format.font = Klocalefont::BOLD;
        if (label.length() > 5) format.size = 12;
        field->setDefaultTextFormat(format);
        field->setText(label.toString());
    }
    if (picture_) {
        const int step = frame - kFirstWithPicture;
        picture_->setVisible(step >= 0 && state_ != kStateRevealOnSpin);
        if (step >= 0) picture_->setScaleX(kWidths[std::min<std::size_t>(std::size_t(step), std::size(kWidths) - 1)]);
    }
    redraw();
}

void Prize::redraw() {
    constexpr double kMargin = 2;
    auto pixels = std::make_shared<Pixels>(
        int((kPaneWidth + 2 * kMargin) * kSharpness), int((kHanger + kPaneHeight + 2 * kMargin) * kSharpness));
    PixelTools::draw(*pixels, *card_, Matrix::scaling(kSharpness, kSharpness) * Matrix::translation(kMargin, kMargin));
    shown_->setPixels(pixels);
    shown_->setPosition(-kMargin, -kMargin);
}

// --- the prize ---

static void addText(Sprite& image, const std::string& text, double size, double x, double y, std::uint32_t color) {
    auto field =
        TextHelper::buildDialogText(FS(text), TextFormat{.font = Klocalefont::BOLD, .size = size, .color = color});
    field->setPosition(x, y - field->height() / 2);
    image.addChild(field);
}

Ref<Sprite> Prize::makeMoneyWheelImage(int amount) {
    auto image = make<Sprite>(), row = make<Sprite>();
    auto coin = row->addChild(ArtLibrary::create("Coin_Med"));
    coin->setScale(1.5);
    const Rect drawn = coin->bounds(row.get());
    addText(*row, "x", 18, drawn.right(), drawn.center().y, Colors::Ink);
    const Rect all = row->localBounds();
    row->setPosition(-all.center().x, -14 - all.center().y);
    image->addChild(row);
    auto count = TextHelper::buildDialogText(
        FS(std::to_string(amount)), TextFormat{.font = Klocalefont::BOLD, .size = 26, .color = Colors::Ink});
    count->setPosition(-count->width() / 2, 0);
    image->addChild(count);
    return image;
}

Ref<Sprite> Prize::makeMoneyPrizeImage(int amount) {
    constexpr double kGap = 6, kMiddle = 40, kWidest = 130;  // "You won" stands beside it
    auto image = make<Sprite>(), row = make<Sprite>();
    auto coin = row->addChild(ArtLibrary::create("Coin_Big"));
    const Rect drawn = coin->bounds(row.get());
    addText(*row, "x", 26, drawn.right() + kGap, drawn.center().y, Colors::Cream);
    addText(*row, StringUtils::formatInteger(amount), 32, row->localBounds().right() + kGap, drawn.center().y,
            Colors::Gold);
    const Rect all = row->localBounds();
    const double scale = std::min(1.0, kWidest / all.width);
    row->setScale(scale);
    row->setPosition(kMiddle - scale * all.center().x, all.height / 2 - scale * all.center().y);
    image->addChild(row);
    return image;
}

static std::string withVersion(const std::string& url) {
    return url + (url.find('?') == url.npos ? "?v=" : "&v=") + Version::getVersion();
}

void Prize::makePictures(Item& item, bool isWinPrize) {
    if (item.getImage()) {
        winPicture_ = as<Sprite>(item.getImage());
    } else if (isWinPrize && item.isMoney()) {
        winPicture_ = makeMoneyPrizeImage(item.amount_);
    } else if (isWinPrize) {
        winPicture_ = make<Sprite>();
        loads_.push_back({withVersion(item.getPrizeImageURL()), winPicture_, kWonPicture});
    }
    if (picture_) return;
    picture_ = item.isMoney() ? makeMoneyWheelImage(item.amount_) : make<Sprite>();
    picture_->setPosition(kFaceX, kFaceY);
    if (!item.isMoney()) loads_.push_back({withVersion(item.getWheelImageURL()), picture_, kCardPicture});
}

void Prize::setItem(const Ref<Item>& item, State state, bool isWinPrize) {
    state_ = state;
    setTurning(false);
    if (!item) {
        dropPrize();
        if (panel_) showFrame(1);
        return;
    }
    if (item_ && item_->getItemID() != item->getItemID()) dropPrize();
    loads_.clear();
    makePictures(*item, isWinPrize);
    setCategory(item->getCategory());
    card_->addChild(picture_);
    item->setImage(winPicture_);
    item_ = item;
    showFrame(state == kStateShowingItem ? panel_->totalFrames() : 1);
    loadPictures();
}

void Prize::loadPictures() {
    fLoaded_ = loads_.empty();
    if (fLoaded_) return;
    std::vector<std::string> urls;
    for (const Load& load : loads_) urls.push_back(load.url);
    loader_ = make<ImageLoadHelper>(
        urls, ImageLoadHelper::Loaded(this, &Prize::onPicture),
        ImageLoadHelper::Complete(this, [this](ImageLoadHelper& loader, bool fNoErrors) {
            fLoaded_ = true;
            if (!fNoErrors) Output::error("error loading prize image " + loader.getLastError());
        }));
    loader_->load();
}

void Prize::onPicture(ImageLoadHelper& loader, int index) {
    const Ref<DisplayObject> content = loader.getContent(index);
    if (!content) return;
    const Load& load = loads_[std::size_t(index)];
    auto clip = dynamic_cast<Clip*>(content.get());
    if (clip) clip->gotoAndStop(1);
    load.into->addChild(content);
    SpriteHelper::scaleToFit(*content, load.size, load.size);
    const bool fCard = load.into == picture_;
    SpriteHelper::centerUsingImageBounds(*content, fCard ? 0 : load.size / 2, fCard ? 0 : load.size / 2);
    if (!fCard) return;
    FilterHelper::setFiltersFor(content.get(), {Filter::glow(Colors::PaperEdge, 1, 6, 6, 4)});
    redraw();
}

void Prize::dropPrize() {
    if (picture_) picture_->removeFromParent();
    if (loader_) loader_->stop();
    item_ = nullptr;
    picture_ = winPicture_ = nullptr;
    loader_ = nullptr;
}

// --- turning over ---

void Prize::setTurning(bool fTurning) {
    if (std::exchange(fTurning_, fTurning) == fTurning) return;
    if (fTurning) {
        EnterFrameHelper::addListener({this, &Prize::turn});
    } else {
        EnterFrameHelper::removeListener({this, &Prize::turn});
    }
}

void Prize::turnCardToRevealPrize(bool fAnimate) {
    state_ = kStateShowingItem;
    if (!panel_) return;
    setTurning(fAnimate);
    if (!fAnimate) showFrame(panel_->totalFrames());
}

void Prize::turnCardToShowBack(bool fAnimate) {
    state_ = kStateShowingBack;
    if (!panel_) return;
    setTurning(fAnimate);
    if (fAnimate) return;
    dropPrize();
    showFrame(1);
}

void Prize::turn() {
    const bool fReveal = state_ == kStateShowingItem;
    const int last = fReveal ? panel_->totalFrames() : 1;
    if (panel_->currentFrame() != last) showFrame(panel_->currentFrame() + (fReveal ? 1 : -1));
    if (panel_->currentFrame() != last) return;
    setTurning(false);
    if (!fReveal) dropPrize();
}

}  // namespace zantalia
