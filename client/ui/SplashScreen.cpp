#include "client/ui/SplashScreen.h"

#include "client/assets/ArtLibrary.h"
#include "client/assets/Qloadmgr.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/model/Props.h"
#include "client/ui/Colors.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ZantaliaLoader2.h"
#include "runtime/Chance.h"
#include "runtime/Clip.h"

namespace zantalia {

using namespace runtime;

const KlogoWorld KlogoWorld::logo400x120("logo_400x120"), KlogoWorld::logo800x240("logo_800x240"),
    KlogoWorld::watermark("logo_watermark"), KlogoWorld::logoModule("logo_shell");

void KlogoWorld::load(const Callback<void(Ref<DisplayObject>)>& onComplete, const Callback<void()>& onError) const {
    const std::string folder = Props::Shell::urlLogoPathForWorld();
    if (folder.ends_with("/t/logos/") || folder.ends_with("/dazmora/")) return create(onComplete, onError);
    // Who has none wears the world's.
    const Ref<Qloadmgr> queue = make<Qloadmgr>(1);
    queue->add(make<QloaderAsset>(folder + art_ + ".png", true, false),
               {queue, [onComplete](QloaderAsset& file) { onComplete(file.loader()); }}, nullptr,
               {queue, [this, onComplete, onError] { create(onComplete, onError); }});
}

void KlogoWorld::create(const Callback<void(Ref<DisplayObject>)>& onComplete, const Callback<void()>& onError) const {
    const std::string art = this->art();
    if (!ArtLibrary::has(art)) return Delayer::nextFrame(onError);
    Delayer::queue([onComplete, art] { onComplete(ArtLibrary::create(art)); });
}

constexpr double kSplashSpacing = 20;

SplashScreen::SplashScreen() {
    auto ground = addChild(ArtLibrary::create<Container>("Loader_Background"));
    comet_ = Ref<Clip>(dynamic_cast<Clip*>(ground->childByName("comet")));
    if (comet_) comet_->stop();
    KlogoWorld::logo800x240.load(
        {this,
         [this](Ref<DisplayObject> logo) {
             logo_ = std::move(logo);
             layout();
             addChild(logo_);
         }},
        {this, [] { Output::warn("The SplashScreen logo failed to load."); }});
    bar_ = addChild(make<ZantaliaLoader2>());
    layout();
    GlobalStringResources::ensureStringsAndFontsLoaded({this, &SplashScreen::addTip});
}

void SplashScreen::setProgress(double value) {
    bar_->setLevel(value, false);
    if (comet_) comet_->gotoAndStop(1 + int(value * (comet_->totalFrames() - 1)));
}

void SplashScreen::addTip() {
    tip_ = make<LocaleTextField>(600);
    TextFormat format = TextHelper::setFormat(16, Klocalefont::NORMAL, Colors::Cream);
    format.bold = format.italic = format.underline = false;
    format.align = TextAlign::Center;
    format.rightMargin = 10;
    tip_->setDefaultTextFormat(format);
    tip_->setMultiline(true);
    tip_->setWordWrap(true);
    tip_->setMouseEnabled(false);
    FilterHelper::setFiltersFor(tip_, {Filter::glow(Colors::Ink, 0.9, 6, 6, 3, 1)});  // the picture behind is bright
    const int count = GlobalStringResources::countStrings("loader.msg", "loader.msgmax");
    tip_->setText(LS("loader.msg" + std::to_string(1 + Chance::below(count))));
    layout();
    addChild(tip_);
}

void SplashScreen::layout() {
    double width = stage2d()->width(), height = stage2d()->height();
    bar_->setX(width / 2);
    if (logo_) {
        logo_->setPosition((width - logo_->width()) / 2, (height - logo_->height()) / 2);
        bar_->setY(logo_->y() + logo_->height() + kSplashSpacing);
    } else {
        bar_->setY((height - bar_->height()) / 2);
    }
    if (!tip_) return;
    tip_->setX((width - tip_->width()) / 2);
    if (logo_) {
        tip_->setY(logo_->y() + logo_->height() + 2 * kSplashSpacing);
        bar_->setY(tip_->y() + tip_->textHeight() + kSplashSpacing);
    } else {
        tip_->setY(bar_->y() - tip_->textHeight() - kSplashSpacing);
    }
}

}  // namespace zantalia
