#include "client/signin/SuperShellMobile.h"

#include "client/assets/KeptFiles.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/boot/Version.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/core/time/Delayer.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/SpriteOutput.h"
#include "client/diag/Tracking.h"
#include "client/model/NativeProperties.h"
#include "client/model/Props.h"
#include "client/protocol/Deeds.h"
#include "client/shell/GoesOn.h"
#include "client/shell/IShell.h"
#include "client/shell/ShellDialogs.h"
#include "client/signin/HelperLoginData.h"
#include "client/signin/MobileLocalCacheImpl.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/Palette.h"
#include "runtime/DeviceServices.h"
#include "runtime/GpuStage.h"
#include "runtime/Sound.h"
#include "runtime/StoredValues.h"

namespace zantalia {

using namespace runtime;

SuperShellMobile::SuperShellMobile(Stage* stage, bool fAskWho) : stage_(stage) {
    setName("superShell");
    const Ref<NamedValues>& parameters = LaunchParameters::current();
    if (auto env = parameters->text("env")) Kenv::set(*env);
    Kworld::set(Kworld::fromName(parameters->text("world").value_or("")));
    Plat::current().setParameters(*parameters);
    Interface::init(*parameters);
    Version::init(*parameters);
    LocalCache::setImpl(make<MobileLocalCacheImpl>());
    const auto keptSound = [](const std::string& url) {
        auto kept = KeptFiles::fetch(url);
        if (kept) KeptFiles::check(url, nullptr);  // the next one who plays it has what is new
        return kept;
    };
    Sound::keepFiles(keptSound, &KeptFiles::store);

    stage->setColor(Palette::here(Colors::Ink));  // around screens that don't fill it
    bool fLetterboxed = !(Kenv::current() == Kenv::TollimarMobile);
    SpriteStage2d::init(stage, fLetterboxed);
    stage2d()->addChild(this);
    if (SpriteOutput::enabled()) stage->addChild(make<SpriteOutput>());
    SpriteStage2d::lockStage();
    stage2d()->listen("showIAP", this, &SuperShellMobile::onShowIAP);
    stage->listen("logout", this, &SuperShellMobile::onLogout);
    stage->listen("foreground", this, &SuperShellMobile::onForeground);
    constexpr int kAfterAllPages = -1;  // which save there
    stage->addEventListener("background", {this, &SuperShellMobile::onBackground}, false, kAfterAllPages);
    stage->addEventListener("quit", {this, &SuperShellMobile::putAside}, false, kAfterAllPages);
    for (const char* event : {"softKeyboardActivate", "softKeyboardDeactivate", "focusIn"}) {
        stage->listen(event, this, &SuperShellMobile::onSoftKeyboard);
    }

    std::string locale = SharedObjectHelper::readString("locale");
    ResourceBundle::setLocale(locale.empty() ? DeviceServices::facts().language : locale);
    GlobalStringResources::init();
    const std::optional<int> last = GoesOn::player();
    const bool fSignedOut = last == 0 && !LaunchParameters::current()->has("open");
    last.value_or(0) ? goOn(*last) : fAskWho || fSignedOut ? showFrontPage() : signIn();
}

// As who he was. Whoever isn't remembered here says so himself.
void SuperShellMobile::goOn(int player) {
    signIn_ = make<SignIn>(SignIn::Done(this, &SuperShellMobile::onGuestAnswer));
    if (HelperLoginData::isGuestHere(player)) {
        signIn_->asGuest(player);
    } else if (HelperLoginData::recall(player)) {
        signIn_->asPlayer(HelperLoginData::email(), HelperLoginData::passAsterisks(), true);
    } else {
        showFrontPage();
    }
}

// A link leads in who was here last, or somebody new. Whoever isn't remembered says first who he is.
void SuperShellMobile::signIn() {
    const int guest = HelperLoginData::guestUserID(), last = HelperLoginData::lastUserID();
    const bool fLastWasGuest = guest != 0 && (last == 0 || last == guest);
    const bool fByLink = LaunchParameters::current()->has("open");
    const bool fRemembered = HelperLoginData::isRemembered();
    if (!fLastWasGuest && !(fByLink && (fRemembered || last == 0))) return showFrontPage();
    signIn_ = make<SignIn>(SignIn::Done(this, &SuperShellMobile::onGuestAnswer));
    if (fLastWasGuest) {
        signIn_->asGuest(guest);
    } else if (fRemembered) {
        signIn_->asPlayer(HelperLoginData::email(), HelperLoginData::passAsterisks(), true);
    } else {
        signIn_->asNewGuest(SignIn::Figure::Female);
    }
}

void SuperShellMobile::onGuestAnswer(const std::string& message) {
    if (message.empty()) {
        onSignedIn();
    } else {
        showFrontPage();
    }
}

// One partner has players sign in on his own page of the game.
void SuperShellMobile::showFrontPage() {
    const std::string& partners = NativeProperties::kSallowmereGameURL;
    if (Kenv::current() == Kenv::TollimarSallowmere && !partners.empty()) URLHelper::openWindow(partners, "_self");
    frontPage_ = make<FrontPage>();
    frontPage_->listen("signedIn", this, &SuperShellMobile::onSignedIn);
    addChild(frontPage_);
    // What the last player had begun, such as a purchase, ends here: it would ask the next one.
    stage2d()->listen("added", frontPage_, [](Event& event) {
        const auto window = event.targetAs<SpriteModal>();
        if (window && window->parent() == stage2d()) Delayer::nextFrame({window, &SpriteModal::closeSurely});
    });
}

void SuperShellMobile::onSignedIn() {
    if (frontPage_) frontPage_->removeFromParent();
    frontPage_ = nullptr;
    signIn_ = nullptr;
    dispatchEvent(Event("signedIn"));
    GlobalStringResources::ensureStringsAndFontsLoaded({this, &SuperShellMobile::onTexts});
}

void SuperShellMobile::onTexts() {
    if (shell_) {
        // The next player gets a new shell in the same module.
        stage2d()->addChild(shell_);
        if (auto preloader = dynamic_cast<IShellPreloader*>(shell_.get())) preloader->restart();
        return;
    }
    ComponentFactory::createComponent(Interface::cdnPathOffset() + "games/info/shell", LaunchParameters::current(),
                                      ComponentFactory::Complete(this, &SuperShellMobile::onShellMade));
}

void SuperShellMobile::onShellMade(const Ref<DisplayObject>& module) {
    shell_ = module;
    stage2d()->addChild(shell_);
}

void SuperShellMobile::onLogout() {
    Ref<SuperShellMobile> keep(this);
    SignIn::signOut();
    GoesOn::takeBack();
    stage2d()->removeChildren();
    stage2d()->addChild(this);
    removeChildren();
    showFrontPage();
}

void SuperShellMobile::onForeground() {
    SoundMixer::setMuted(false);
    if (GpuStage* gpu = stage_->gpuStage()) gpu->start();
    Deeds::takeBack();
    GoesOn::takeBack();
}

void SuperShellMobile::onBackground() {
    SoundMixer::setMuted(true);
    if (GpuStage* gpu = stage_->gpuStage()) gpu->stop();
    putAside();  // a phone may end the program there
}

void SuperShellMobile::putAside() {
    StoredValues::flushAll();
    Deeds::putAside();
    GoesOn::putAside();
}

// Asked for where the device's store takes the money.
void SuperShellMobile::onShowIAP() {
    Shell* shell = ShellSingleton::shell();
    const char* dialog = Props::Payment::universalPaymentCenter() ? "buygems" : "storegems";
    if (ShellDialogs::Maker buyGems = ShellDialogs::find(dialog); shell && buyGems) buyGems(*shell, 0);
}

void SuperShellMobile::onSoftKeyboard() {
    const double free = stage_->softKeyboard() ? stage_->softKeyboard()->y : 0;  // above the keyboard
    const bool fWrites = stage2d()->contains(stage_->focus());
    Rect field = fWrites ? stage_->focus()->bounds(nullptr) : Rect();
    // From field to field nothing moves that needn't.
    if (free > 0 && fWrites && keyboardShift_ > 0 && field.y >= 0 && field.bottom() <= free) return;
    // What the keyboard would cover moves up with everything else. Fields of the GPU side lie beside stage2d and see to
    // that themselves.
    field.y += keyboardShift_;
    double shift = 0;
    if (free > 0 && fWrites) shift = std::clamp(field.bottom() + 10 - free, 0.0, std::max(field.y - 10, 0.0));
    keyboardShift_ = shift;
    SpriteStage2d::lift(shift);
    if (GpuStage* gpu = stage_->gpuStage()) gpu->setY(gpu->viewPort().y - shift);
}

}  // namespace zantalia
