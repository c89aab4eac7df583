/*
 * Fills the wait between rooms with either a text tip or one animated picture, usually drawn by
 * weight from a list in a config file. Each object decides in its constructor which of the two it
 * shows. A tip counts as finished from the start, while a picture is loaded first and then
 * followed by a frame listener that advances pctComplete_ until finish() raises the closing event.
 * The list and the first-ad flag are shared by all ads, and until the list has been read a request
 * for a listed picture ends in a tip.
 */
#include "client/ads/ZantaliaAd.h"

#include <algorithm>

#include "client/ads/AdProviders.h"
#include "client/assets/ArtLibrary.h"
#include "client/assets/HelperQload.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/core/tweening/ValueTween.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static bool fFirstAd = true;

// --- the list ---

static std::vector<InternalAd>& internalAds() {
    // Allocated and not freed, so the list still exists while other statics are torn down at exit.
    static auto& ads = *new std::vector<InternalAd>;
    return ads;
}

// The list is filled later, when the file arrives, so whoever needs it must wait for onReady. The
// static Reader serves as the callback's owner, which keeps the load independent of the ad that
// started it.
void InternalAd::init(const Callback<void()>& onReady) {
    struct Reader : Shared {};
    static const auto& reader = *new Ref<Reader>(make<Reader>());
    HelperQload::loadFile(
        Interface::cdnPathOffset() + "config/ads.xml",
        {reader, [onReady](const LoadedFile& file) {
             read(file.xml);
             if (onReady) onReady();
         }});
}

std::string InternalAd::address() const { return Interface::getPathGameImages() + "dialog/internal_ads/" + file; }

void InternalAd::read(const Xml& xml) {
    // Emptied first, so that a second load replaces the list instead of doubling it.
    internalAds().clear();
    for (const Xml& ad : xml.children("ad")) {
        internalAds().push_back(
            {.file = ad["file"],
             .playToCompletion = ad.flag("playToCompletion"),
             .small = ad.flag("small"),
             .upsell = ad.flag("upsell"),
             .weight = ad["weight"].empty() ? 1 : std::max(0, ad.integer("weight"))});
    }
}

InternalAd InternalAd::getRandomAd(bool fWithoutUpsell, bool fSmall) {
    std::vector<const InternalAd*> fitting;
    int total = 0;
    for (const InternalAd& ad : internalAds()) {
        if (ad.small != fSmall || (fWithoutUpsell && ad.upsell)) continue;
        fitting.push_back(&ad);
        total += ad.weight;
    }
    // With weights 1 and 3 the total is 4. A random part of 0.5 makes wanted 2, the first ad
    // leaves 1, the second brings it to -2 and is chosen. A weight of 0 can't take wanted below
    // zero, so such an ad isn't drawn.
    int wanted = int(AdProviders::randomPart() * total);
    for (const InternalAd* ad : fitting) {
        if ((wanted -= ad->weight) < 0) return *ad;
    }
    // Nothing fitted, or all weights were 0. The empty file name makes begin() show a tip.
    return {};
}

// --- on the screen ---

ZantaliaAd::ZantaliaAd(double x, double y, int type) : x_(x), y_(y), type_(type) {
    setName("houseAd");
    setTouchable(false);
    begin();
}

void ZantaliaAd::begin() {
    if (Kenv::current().fHideInternalAds()) return showTip();
    // Asked after the hide check, so a hidden ad doesn't use up the first turn. The first ad
    // starts the loading of the list and shows a tip whatever its type.
    if (std::exchange(fFirstAd, false)) {
        InternalAd::init();
        return showTip();
    }
    const bool fSmall = type_ == AdType::kGemCentral;
    ad_ = type_ == AdType::kHelper ? InternalAd{.file = "outro_1.svg"}
                                   : InternalAd::getRandomAd(type_ == AdType::kInternalNoUpsell, fSmall);
    if (ad_.file.empty()) return showTip();
    ad_.small = fSmall;
    setVisible(false);
    HelperQload::loadFile(ad_.address(), {this, &ZantaliaAd::onPicture});
}

ZantaliaAd::~ZantaliaAd() = default;

void ZantaliaAd::reset() {
    fFirstAd = true;
    internalAds().clear();
}

// The ad fades in from when it can be seen.
void ZantaliaAd::fadeIn() {
    constexpr double kFadeTime = 1000;
    // Off the stage the parts stay at alpha 0, and the "addedToStage" listener from addTip starts
    // the fade later.
    onTweenUpdate(0);
    if (!stage()) return;
    fade_ = make<ValueTween>(this, 0, 1, kFadeTime);
    fade_->setEasing(Easing::linear);
}

void ZantaliaAd::onTweenUpdate(double value) {
    for (DisplayObject* part : {static_cast<DisplayObject*>(text_.get()), logo_.get()}) {
        if (part) part->setAlpha(value);
    }
}

void ZantaliaAd::showTip() {
    constexpr double kLogoX = 210, kTipY = 190;
    setPosition(x_ - kWidth / 2, y_ - kHeight / 2);
    if (Kworld::current().fZantalia()) {
        logo_ = addChild(ArtLibrary::create("Loader_ZT"));
        if (auto* clip = dynamic_cast<Clip*>(logo_.get())) clip->gotoAndStop(1);
        logo_->setX(kLogoX);
    }
    addTip(kTipY, kWidth);
    // Neither event is raised on this path. It runs inside the constructor, before anyone could
    // listen, so the owner has to ask isFinished().
    pctComplete_ = 1;
}

void ZantaliaAd::addTip(double y, double width) {
    TextFormat format = TextHelper::setFormat(16, Klocalefont::NORMAL, 0xEEEEEE);
    format.align = TextAlign::Center;
    if (type_ == AdType::kHelper) {
        // Hints are numbered from 0 in their keys but from 1 for the reader: tip 0 shows
        // "helper.hint0" under the number 1.
        const int tip = Chance::below(GlobalStringResources::countStrings("helper.hint", "helper.hint.count", 0));
        text_ = TextHelper::buildWrappedText(
            format,
            FS(LS("loader.helpertip", tip + 1).toString() + "\n\n" +
               LS("helper.hint" + std::to_string(tip)).toString()),
            width);
    } else {
        const int tip = 1 + Chance::below(GlobalStringResources::countStrings("loader.msg", "loader.msgmax"));
        text_ = TextHelper::buildWrappedText(format, LS("loader.msg" + std::to_string(tip)), width);
        text_->setFilters({Filter::glow(Colors::Ink, 0.9, 6, 6, 3, 1)});  // the picture behind is bright
    }
    text_->setName("tip");
    text_->setY(y);
    addChild(text_);
    listen("addedToStage", this, &ZantaliaAd::fadeIn);
    fadeIn();
}

void ZantaliaAd::onPicture(const LoadedFile& file) {
    constexpr double kUp = 220, kMargin = 20;
    picture_ = dynamic_cast<Clip*>(file.asset.get());
    // The picture didn't load or isn't a clip: the end is raised without a start, so that the
    // owner doesn't wait forever.
    if (!picture_) return finish();
    const Point size{picture_->width(), picture_->height()};
    const double height = ad_.small ? kSmallHeight : kHeight;
    // The height is fixed and the width follows: a 400 by 150 picture in the 300 high slot gets
    // scale 2 and width 800.
    const double scale = size.y > 0 ? height / size.y : 1, width = size.x * scale;
    constexpr double kFrame = 1.25;
    DrawUtils::fillRect(graphics(), -kFrame, -kFrame, width + 2 * kFrame, height + 2 * kFrame, 0x4F96FF, 1);
    DrawUtils::fillRect(graphics(), 0, 0, width, height, 0x35383E, 1);
    picture_->setScale(scale);
    addChild(picture_);
    // Centred across on x_, but the top edge lies 220 above y_ whatever the height.
    setPosition(x_ - width / 2, y_ - kUp);
    setVisible(true);
    if (type_ == AdType::kHelper) {
        // The helper picture stays unseen and just the tip shows on the box.
        picture_->setAlpha(0);
        addTip(0, width - 2 * kMargin);
        text_->setPosition(kMargin, (height - text_->height()) / 2);
    }
    started_ = Clock::now();
    picture_->gotoAndPlay(1);
    EnterFrameHelper::addListener({this, &ZantaliaAd::onTick});
    // Taking the ad off the stage early, as hide() does, also ends it and releases the frame
    // listener.
    listen("removedFromStage", this, [this] { finish(); });
    dispatchEvent(Event(AD_STARTED));
}

void ZantaliaAd::onTick() {
    // The last frames empty the picture again: it waits for the room while all is there.
    if (!ad_.playToCompletion && picture_->currentFrame() >= picture_->totalFrames() * 5 / 6) picture_->stop();
    // Either the share of frames played or the share of the minimum time: 1500 of 3000 ms gives
    // 0.5.
    pctComplete_ = ad_.playToCompletion ? double(picture_->currentFrame()) / std::max(1, picture_->totalFrames())
                                        : std::min(1.0, (Clock::now() - started_) / kMinPlayTime);
    if (isFinished()) finish();
}

void ZantaliaAd::finish() {
    // onTick arrives here with pctComplete_ already at 1, so the held picture is what marks an
    // unfinished run. It is dropped before the event is raised, and a listener that removes the ad
    // then causes no second "adFinished".
    if (std::exchange(pctComplete_, 1.0) >= 1 && !picture_) return;
    EnterFrameHelper::removeListener({this, &ZantaliaAd::onTick}, false);
    if (picture_) ClipHelper::stopRecursive(picture_.get());
    picture_ = nullptr;
    dispatchEvent(Event(AD_FINISHED));
}

void ZantaliaAd::hide() {
    if (text_) text_->setText("");
    removeFromParent();
}

}  // namespace zantalia
