#include "client/slots/SlotDialogs.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kworld.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/catalog/SpriteFirstOutOfCoins.h"
#include "client/core/text/StringUtils.h"
#include "client/core/web/SystemLink.h"
#include "client/core/web/URLHelper.h"
#include "client/model/Pcache.h"
#include "client/model/Props.h"
#include "client/signin/HelperLoginData.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"
#include "runtime/Chance.h"

namespace zantalia {

using namespace runtime;

// --- in the look of a machine ---

static constexpr double kThemedWidth = 430, kThemedMargin = 34, kTextTop = 76, kButtonHeight = 40;

DialogThemed::DialogThemed(const SlotTheme& theme, const FString& title, const FString& text) : width_(kThemedWidth) {
    auto words = TextHelper::buildWrappedText(
        TextHelper::setFormat(17, Klocalefont::BOLD, theme.colorText), text, width_ - 2 * kThemedMargin);
    height_ = kTextTop + words->height() + 22 + kButtonHeight + kThemedMargin;
    auto background = addChild(ArtLibrary::create(theme.classDialogBackground));
    background->setWidth(width_);
    background->setHeight(height_);
    auto heading =
        TextHelper::buildDialogText(title, TextHelper::setFormat(30, Klocalefont::BOLD, theme.colorDialogTitle));
    addChild(heading)->setPosition((width_ - heading->width()) / 2, 28);
    addChild(words)->setPosition(kThemedMargin, kTextTop);
    auto closeX =
        addChild(make<SpriteButton>(Kbutton::DialogCloseX(), Btncontrol::Function(this, [this] { close(); })));
    closeX->setName("closeDialog");
    closeX->setPosition(width_ - closeX->width() - 16, 16);
}

void DialogThemed::addButtons(const std::vector<Ref<SpriteButton>>& buttons) {
    double x = width_ - kThemedMargin;
    for (auto button = buttons.rbegin(); button != buttons.rend(); ++button) {
        x -= (*button)->width();
        addChild(*button)->setPosition(x, height_ - kThemedMargin - kButtonHeight);
        x -= 10;
    }
}

DialogWelcome::DialogWelcome(const SlotTheme& theme, bool fUseCoins)
    : DialogThemed(theme, LS("slotmachine.welcome.title"),
                   LS(fUseCoins ? "slotmachine.welcome.text" : "slotmachine.welcome.text.chips")) {
    addButtons({make<SpriteButtonText>(Kbutton::BigOrange(), LS("slotmachine.welcome.play"),
                                       Btncontrol::Function(this, [this] { close(); }), 180, int(kButtonHeight))});
}

DialogJackpotTokenUpsell::DialogJackpotTokenUpsell(const SlotTheme& theme, const Callback<void()>& buy, double jackpot,
                                                   int tokensPerGem)
    : DialogThemed(theme, LS("slotmachine.upsell.title"),
                   LS("slotmachine.upsell.text", StringUtils::formatInteger(jackpot), tokensPerGem)) {
    const FString label = LS("slotmachine.upsell.buy");
    const auto onBuy = [this, buy] {
        close();
        buy();
    };
    Ref<SpriteButton> yes = make<SpriteButtonIcon>(
        Kbutton::BigOrange(), ArtLibrary::create("Gem"), "", &label, true, Btncontrol::Function(this, onBuy), 120,
        int(kButtonHeight));
    Ref<SpriteButton> no = make<SpriteButtonText>(
        Kbutton::BigBlue(), LS("slotmachine.upsell.no"), Btncontrol::Function(this, [this] { close(); }), 120,
        int(kButtonHeight));
    if (Chance::below(2)) std::swap(yes, no);
    addButtons({no, yes});
}

// --- the usual look ---

static void askWith(DisplayObject& asker, const FString& title, const FString& text, const char* yes, const char* no,
                    const std::function<void()>& onYes) {
    auto button = make<Dlb>(LS(yes));
    button->listen(EventDlbClick::DLB_CLICK, button, [onYes](EventDlbClick&) { onYes(); });
    make<DialogMessageBox>(title, text, DialogBase2::Dlbs{button, DialogBase2::createDlbNegative(LS(no))}, 360)
        ->showFor(asker);
}

void SlotDialogs::confirmTokenBuy(DisplayObject& asker, int tokens, double jackpot, const Callback<void()>& buy) {
    const Player* me = Pcache::playerMe();
    if (!me || me->getGems() < 1) {
        return askWith(
            asker, LS("slotmachine.gems.title"), LS("slotmachine.gems.text", StringUtils::formatInteger(jackpot)),
            "slotmachine.gems.buy", "slotmachine.gems.cancel", [] { SystemLink::navigateTo("payment/buygems"); });
    }
    askWith(asker, LS("slotmachine.tokens.title"),
            LS(me->isAdult()                      ? "slotmachine.tokens.text"
               : HelperLoginData::canBeSaved(*me) ? "slotmachine.tokens.text.guest"
                                                  : "slotmachine.tokens.text.chips",
               tokens),
            "slotmachine.tokens.yes", "slotmachine.upsell.no", [buy] { buy(); });
}

void SlotDialogs::confirmChange(DisplayObject& asker, const Callback<void()>& change) {
    askWith(asker, LS("slotmachine.change.title"), LS("slotmachine.change.text"), "slotmachine.change.yes",
            "slotmachine.change.no", [change] { change(); });
}

void SlotDialogs::popUpNoCoins(DisplayObject& asker) {
    if (!Kworld::current().fDazmora()) {
        return inform(LS("slotmachine.broke.title"), LS("slotmachine.broke.text"), &asker);
    }
    const auto tell = [&asker] {
        askWith(asker, LS("slotmachine.broke.title"), LS("slotmachine.broke.coins"), "slotmachine.broke.more",
                "dialog.button_close", [] { SystemLink::navigateTo("menu/coin"); });
    };
    SpriteFirstOutOfCoins::show({&asker, tell});
}

void SlotDialogs::askForReview() {
    static constexpr char kSeen[] = "fSeenReviewPrompt";
    static Weak<DialogMessageBox> asking;  // the reels may go on behind it
    if (asking || !Props::Marketing::fPromptAppReview() || SharedObjectHelper::readBoolean(kSeen)) return;
    const auto choice = [](const char* label, bool fNegative, const std::function<void()>& chosen) {
        auto button = make<Dlb>(LS(label), nullptr, true, -1, fNegative);
        button->listen(EventDlbClick::DLB_CLICK, button, [chosen](EventDlbClick&) { chosen(); });
        return button;
    };
    const auto seen = [] { SharedObjectHelper::write(kSeen, true, true); };
    const Json keys = Props::AppStore::stReviewStringKeys();
    const auto review = [seen] {
        seen();
        URLHelper::openWindow(Props::AppStore::stReviewUrl());
    };
    const auto box = make<DialogMessageBox>(
        LS(keys["title"].text()), LS(keys["body"].text()),
        DialogBase2::Dlbs{
            choice("appstore.review.button.ok", false, review), choice("appstore.review.button.later", true, [] {}),
            choice("appstore.review.button.nothanks", true, seen)},
        448, true, false);
    asking = box;
    box->showModal();
}

}  // namespace zantalia
