#include "client/party/charm/DialogPartyBouncer.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/catalog/Eqtotem.h"
#include "client/catalog/SpriteTotemSidebar.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Ktutorial.h"
#include "client/model/Pcache.h"
#include "client/party/charm/HelperTotemParty.h"
#include "client/quests/Quest.h"
#include "client/shell/Shell.h"
#include "client/shopping/SpriteButtonPrice.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/Kmascot.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/SpriteMoney.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

void SpriteBouncer::say(const FString& text) {
    constexpr int kTextWidth = 345, kTextHeight = 130;
    removeChildren();
    auto art = addChild(ArtLibrary::create("MC_Dialog_CharmParty_Bouncer"));
    if (const auto clip = as<Clip>(art); clip && clip->totalFrames() > 1) {
        ClipHelper::playRealtime(clip.get(), 1, clip->totalFrames());
    }
    auto words = addChild(
        TextHelper::buildWrappedText(TextHelper::setFormat(22, Klocalefont::NORMAL, Colors::Cream), text, kTextWidth));
    TextHelper::shrinkToHeightByChangingFont(*words, kTextHeight, 2);
    words->setPosition(kTextX, 48);
    words->setAlpha(0);
    make<TweenHelper>(words, "alpha", 0, 1, 250)->start(750);
}

// --- the fee ---

DialogPartyBouncer::DialogPartyBouncer(const SretvalPartyBouncer& offer, const Callback<void()>& onYes,
                                       const Callback<void()>& onNo) {
    const bool fPasses = offer.fCanPayWithPartyPasses();
    FString words =
        LS(fPasses ? "totem_party.bouncer.message.party_pass.no_host" : "totem_party.bouncer.message.gems.no_host",
           offer.fee->count, LS(offer.fee->name));
    const auto add = [&](const LString& more) { words = FS(words.toString() + " " + more.toString()); };
    if (Eqtotem::instance().isFull()) {
        add(LS("totem_party.bouncer.message.full", kCharmsWorn));
    } else if (offer.fee->count > kCharmsWorn) {
        add(LS("totem_party.bouncer.message.worn", kCharmsWorn));
    }
    if (const Player* me = Pcache::playerMe(); me && !me->canGamble()) add(LS("totem_party.bouncer.message.chips"));
    say(words);
    const Btncontrol::Function agree(this, [this, onYes] {
        no_->setFEnabled(false);
        onYes();
    });
    Ref<SpriteButton> yes;
    if (fPasses) {
        yes = make<SpriteButtonText>(Kbutton::BigOrange(), LS("totem_party.bouncer.button_use_passes"), agree, 150);
    } else {
        yes = make<SpriteButtonPrice>(Kcurrency::Gem, offer.gems, agree, 150);
    }
    yes->setName("agree");
    yes->setFDisableOnClick(true);
    addChild(yes)->setPosition(kTextX, kButtonY);
    refuse_ = {this, [this, onNo] {
                   if (!no_->fEnabled()) return;  // he is paying
                   const Ref<DialogPartyBouncer> keep(this);
                   close();
                   onNo();
               }};
    no_ = addChild(make<SpriteButtonText>(Kbutton::Negative(), LS("totem_party.bouncer.button_no_thanks"),
                                          Btncontrol::Function(this, [this] { refuse_(); }), 150));
    no_->setPosition(kTextX + 170, kButtonY);
    if (offer.gemPartyPasses <= 0) return;
    auto credit = addChild(ArtLibrary::create("MC_bg_partypass"));
    credit->setPosition(kTextX, kButtonY - 54);
    const auto text = TextHelper::setFormat(13, Klocalefont::BOLD, Colors::Ink);
    TextHelper::addDialogText(*this, LS("shell.events.party_pass_credit"), kTextX + 12, kButtonY - 42, text);
    addChild(make<SpriteMoney>(offer.gemPartyPasses, Kcurrency::Gem, 14, Colors::Ink, true))
        ->setPosition(kTextX + 106, kButtonY - 42);
}

// --- the first time ---

namespace {

struct TutStep {
    bool fVeviv;  // the guide speaks
    const char* st;
};
constexpr TutStep kSteps[] = {
    {false, "totem_party.bouncer.message.tutorial"},
    {true, "totem_party.veviv.tutorial"},
    {true, "totem_party.veviv.tutorial2"},
    {true, "totem_party.veviv.tutorial3"}};
constexpr int kCharmsBefore = 3;  // this step the player gets his charms

}  // namespace

DialogPartyBouncerTutorial::DialogPartyBouncerTutorial() { next(); }

void DialogPartyBouncerTutorial::next() {
    const TutStep& step = kSteps[step_++];
    if (step.fVeviv) {
        say(LS(step.st, Quest::nameToSay(*Pcache::playerMe())));
    } else if (Kenv::current().fPemberlit()) {
        say(LS("totem_party.bouncer.message.tutorial_host", LS("totem_party.host.pemberlit")));
    } else {
        say(LS(step.st, "Veviv"));
    }
    if (step.fVeviv) showGuide();
    addChild(make<SpriteButtonText>(
                 Kbutton::BigOrange(), LS("profile.button.ok"), Btncontrol::Function(this, [this] { onOkay(); }), 110))
        ->setPosition(kTextX, kButtonY);
}

void DialogPartyBouncerTutorial::onOkay() {
    constexpr double kReading = 1000, kPause = 2000;
    if (Clock::now() - answered_ < kReading) return;
    answered_ = Clock::now();
    const Ref<DialogPartyBouncerTutorial> keep(this);
    if (step_ == int(std::size(kSteps))) {
        SystemLink::navigateTo("menu/dazmora_map");
        close();
    } else if (step_ == kCharmsBefore) {
        close();
        Delayer::call(kPause, {this, &DialogPartyBouncerTutorial::complete});
    } else {
        next();
    }
}

// He stands where the bouncer stood.
void DialogPartyBouncerTutorial::showGuide() {
    if (auto* art = dynamic_cast<Container*>(childAt(0))) {
        if (DisplayObject* bouncer = art->childByName("MC_charmparty_bodyguard")) bouncer->setVisible(false);
    }
    auto place = addChild(make<Sprite>());
    place->setClipRect(Rect{0, 0, 360, 378});
    Kmascot::style5.load({place, [place = place.get()](QloaderAsset& loaded) {
                              if (!loaded.loader()) return;
                              loaded.loader()->setScale(Kenv::current().fPemberlit() ? 0.7 : 0.8);
                              place->addChild(loaded.loader());
                              make<TweenHelper>(Ref<DisplayObject>(place), "alpha", 0, 1, 2000)->start();
                          }});
}

// The server marks it, and the house gives the charms.
void DialogPartyBouncerTutorial::complete() {
    Ktutorial::IntroCharmParty.setComplete({this, &DialogPartyBouncerTutorial::showCharms});
}

static Ref<Sprite> firstCharms() {
    constexpr double kPicture = 64, kColumn = 88;
    auto row = make<Sprite>();
    double x = 0;
    for (const FirstCharms::Charm& charm : FirstCharms::kCharms) {
        const std::string picture = Interface::imagePathOffset() + "i/qv/totems/" + charm.name + "/item.svg";
        row->addChild(make<SpriteLoader>(int(kPicture), int(kPicture), picture))->setX(x);
        auto count = TextHelper::buildDialogText(
            std::to_string(FirstCharms::kOfEach), TextHelper::setFormat(16, Klocalefont::BLACK, Colors::Gold));
        row->addChild(count)->setPosition(x + (kPicture - count->width()) / 2, kPicture + 2);
        x += kColumn;
    }
    return row;
}

void DialogPartyBouncerTutorial::showCharms() {
    constexpr double kLookRound = 6000;
    auto box = make<DialogMessageBox>(
        LS("totem_party.dialog_title"),
        DialogRows{
            LS("totem_party.charms_received", HelperTotemParty::cCharmIntro), 10, Ref<DisplayObject>(firstCharms())});
    const auto goOn = [this] {
        if (Shell* shell = ShellSingleton::shell()) shell->triggerIntroCharmParty();
        Delayer::call(kLookRound, {this, [this] {
                                       next();
                                       showModal();
                                   }});
    };
    box->listen("close", this, [this, goOn] { SpriteTotemSidebar::showTutorial({this, goOn}); });
    box->showModal();
}

}  // namespace zantalia
