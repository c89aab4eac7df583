/*
 * Asks the server for a present of coins when the player has run out, and shows it in a modal
 * panel. The question goes through a switch in Props, then the request, and ends in end(), which
 * either calls onNotShown or opens the dialog. If the reply is lost, the purse before and after is
 * compared instead. Kmoneylock::FirstOutOfCoins is locked from just before the request until
 * nothing came of it or the player goes on; only then do the coins fly to the meter.
 */
#include "client/catalog/SpriteFirstOutOfCoins.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/PlayerReset.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/Delayer.h"
#include "client/model/Pcache.h"
#include "client/model/PlayerRequests.h"
#include "client/model/Props.h"
#include "client/model/UIFlag.h"
#include "client/ui/Kmascot.h"
#include "client/ui/Kmoneylock.h"
#include "client/ui/ShellAddCoinsAnimation.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

namespace {

// Whoever asks meanwhile joins it: there is one present, and one word about it.
class BoostQuestion : public Shared {
public:
    using Function = SpriteFirstOutOfCoins::Function;

    // The latest onNotShown replaces the one before it, while a missing onShow leaves an earlier
    // one in place. Both are stored before begin(), because end() needs them and takes the
    // question out of asked().
    static void ask(const Function& onNotShown, const Function& onShow) {
        const bool fFirst = !asked();
        if (fFirst) asked() = make<BoostQuestion>();
        asked()->onNotShown_ = onNotShown;
        if (onShow) asked()->onShow_ = onShow;
        if (fFirst) asked()->begin();
    }
    static void forget() { asked() = nullptr; }

private:
    // Made with new and not destroyed, so the reference can be used at program start and exit,
    // whatever the order of other statics.
    static Ref<BoostQuestion>& asked() {
        static auto& question = *new Ref<BoostQuestion>;
        return question;
    }

    void begin() {
        Props::Shell::getfBonusCoinsRunOutEnabled({this, [this](bool fEnabled) {
                                                       if (!fEnabled) return end(0);
                                                       Delayer::nextFrame({this, &BoostQuestion::askServer});
                                                   }});
    }

    // By now the meter shows what he has left. So it stays until he has taken the new coins.
    void askServer() {
        // The purse is read before the request leaves, as lookIntoPurse() needs the amount without
        // the present.
        Kmoneylock::FirstOutOfCoins.lock();
        before_ = coins();
        make<SreqOutOfCoinsBoost>()->send({this, [this](SretvalOutOfCoinsBoost* reply) {
                                               // No reply at all leaves the outcome open, so the
                                               // purse decides. A reply that reports an error
                                               // counts as no present.
                                               if (!reply) return lookIntoPurse();
                                               end(reply->kserror.fSuccess() ? reply->coins.to64() : 0);
                                           }});
    }

    // The answer was lost, and perhaps the coins are there.
    void lookIntoPurse() {
        // With 40 coins before and 1040 now, the present was 1000. If the purse is unchanged, the
        // difference is 0 and no dialog comes.
        const auto look = [this] { end(coins() - before_); };
        Pcache::ensurePlayer({Pcache::useridMe()}, {this, look}, true);
    }

    static std::int64_t coins() {
        const Player* me = Pcache::playerMe();
        return me ? me->money.to64() : 0;
    }

    void end(std::int64_t present) {
        // Taken out of asked() first, so that a callback which asks again starts a new question.
        // The local reference keeps this object alive until the function returns.
        const Ref<BoostQuestion> keep = std::move(asked());
        // A purse that shrank meanwhile gives a negative number, which counts as no present too.
        if (present <= 0) {
            Kmoneylock::FirstOutOfCoins.unlock();
            return onNotShown_();
        }
        UIFlag::fDazmoraRanOutOfCoins.setFEnabled(true);
        // The lock is not released on this path: onContinue() of the dialog does that.
        make<SpriteFirstOutOfCoins>(int(present), onShow_)->showModal();
    }

    std::int64_t before_ = 0;
    Function onNotShown_, onShow_;
};

const PlayerReset::Entry kForgetQuestion(&BoostQuestion::forget);

}  // namespace

void SpriteFirstOutOfCoins::show(const Function& onNotShown, const Function& onShow) {
    BoostQuestion::ask(onNotShown, onShow);
}

SpriteFirstOutOfCoins::SpriteFirstOutOfCoins(int coin, Function callback)
    : coin_(coin), onContinue_(std::move(callback)) {
    const auto background = addChild(ArtLibrary::create("MC_FirstOutOfCoinsDialog"));
    const double width = background->width(), height = background->height();
    const auto label = [&](double size, const char* font, std::uint32_t color, const FString& text, const char* place) {
        // The artwork holds named places for the texts. Their bounds are taken in the dialog's own
        // coordinates, so the background must already be its child.
        const Rect box = SpriteHelper::getByName(background.get(), place)->bounds(this);
        auto line = TextHelper::buildCenteredLabel(TextHelper::setFormat(size, font, color), text, box.width);
        addChild(line)->setPosition(box.x, box.center().y - line->height() / 2);
    };
    label(18, Klocalefont::NORMAL, Colors::Cream, LS("shell.dialog_outofcoins.text"), "text");
    label(48, Klocalefont::BOLD, Colors::Gold, FS(StringUtils::formatInteger(coin)), "amount");
    button_ = make<SpriteButtonText>(
        Kbutton::BigOrange(), LS("Continue"), Btncontrol::Function(this, [this] { onContinue(); }));
    button_->setPosition((width - button_->width()) / 2, height - button_->height() - 24);
    addChild(button_);
}

void SpriteFirstOutOfCoins::showModal(Container* dobcParent, std::uint32_t colorOverlay, double alphaOverlay,
                                      int widthModal, int heightModal) {
    // The base class goes first, because coverAllButCoins() looks for the parent overlay.
    SpriteModal::showModal(dobcParent, colorOverlay, alphaOverlay, widthModal, heightModal);
    coverAllButCoins();
    Kmoneylock::FirstOutOfCoins.lock(this);
    Kmascot::style2.load(
        {this, [this](QloaderAsset& loaded) {
             const Ref<DisplayObject> mascot = loaded.loader()->content();
             // Without a drawing the dialog works on, just without the guide.
             if (!mascot) return;
             // The guide stands beside the panel, and looks over its edge.
             constexpr double kAbove = 60, kFreeAtRight = 92;  // the latter in her drawing
             const Rect drawn = mascot->localBounds();
             // A dialog 300 high and a drawing 720 high give a scale of (300 + 60) / 720 = 0.5.
             // Her lower edge meets the dialog's, and her right edge lies 92 * 0.5 = 46 inside it.
             // The height is read before she is added, so that she does not count in it.
             const double bottom = height(), scale = (bottom + kAbove) / drawn.height;
             mascot->setScale(scale);
             mascot->setPosition((kFreeAtRight - drawn.right()) * scale, bottom - drawn.bottom() * scale);
             // Index 0 puts her behind the panel, though she arrives after it.
             addChildAt(mascot, 0);
         }});
}

// The coins of the top bar stay in sight, with stars below both of their ends.
void SpriteFirstOutOfCoins::coverAllButCoins() {
    Container* overlay = spriteParentOverlay();
    const DisplayObject* button = SpriteHelper::getByName(stage2d(), "coinsButton");
    if (!overlay || !button) return;
    // With whole edges no light comes through between the pieces around it.
    const Rect drawn = button->bounds(overlay);
    // Rounded outwards, so the button is not cut: edges at 10.4 and 90.2 become 10 and 91.
    const Rect meter =
        Rect::fromEdges(std::floor(drawn.x), std::floor(drawn.y), std::ceil(drawn.right()), std::ceil(drawn.bottom()));
    // The cover lies at the bottom of the overlay, and the stars go in right above it.
    overlay->addChildAt(SpriteHelper::buildCoverupSprite(SpriteStage2d::window(), meter, false, 0, 0.5), 0);
    const auto left = overlay->addChildAt(ArtLibrary::create("MC_staranim_left"), 1);
    left->setPosition(meter.x - left->width(), meter.bottom());
    const auto right = overlay->addChildAt(ArtLibrary::create("MC_staranim_right"), 1);
    right->setPosition(meter.right(), meter.bottom());
}

void SpriteFirstOutOfCoins::onContinue() {
    constexpr double kCoinsFly = 3000, kStays = 1500;
    // The button and onEscape() both lead here. Once disabled, the button also marks that this has
    // run, so a second call neither starts the coins nor calls back again.
    if (!button_->fEnabled()) return;
    Kmoneylock::FirstOutOfCoins.unlock();
    button_->setFEnabled(false);
    const Point middle{SpriteModal::dxStage() / 2.0, SpriteModal::dyStage() / 2.0};
    ShellAddCoinsAnimation::start(
        {middle.x + 100, middle.y - 100}, coin_, kCoinsFly, ShellAddCoinsAnimation::kPathSineRandom);
    // The wait is half of kCoinsFly. The callback runs before the dialog closes.
    Delayer::call(kStays, {this, [this] {
                               onContinue_();
                               close();
                           }});
}

}  // namespace zantalia
