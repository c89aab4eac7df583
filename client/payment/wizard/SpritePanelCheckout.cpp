/*
 * Shows the price of the chosen product and, below it, one of two parts: the plain checkout
 * button, or the form that buys with the stored card. Each update stores product and way to pay,
 * redraws the price and asks for the stored card; the answer decides which part is shown. The part
 * on display is also what getQuickPayID and getCVV go by, so both speak of the stored card only
 * while its form is up. A gift warning or the bonus offer hangs beneath the part.
 */
#include "client/payment/wizard/SpritePanelCheckout.h"

#include "client/assets/ArtLibrary.h"
#include "client/assets/ImageLoadHelper.h"
#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/boot/Version.h"
#include "client/payment/card/CardRules.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Palette.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static constexpr int kPartWidth = 232, kPartMargin = 14, kPriceWidth = 204, kPriceHeight = 34;

// Centred from side to side in a part.
template <class T>
static Ref<T> addCentred(Container& part, const Ref<T>& object, double y) {
    // The width is read here, so an object must be scaled before it is passed in. One 204 wide
    // lands at x = 14, which is just kPartMargin.
    object->setPosition((kPartWidth - object->width()) / 2, y);
    return part.addChild(object);
}

// --- the card that the player keeps ---

SpriteQuickBuyPanel::SpriteQuickBuyPanel(const SpritePanel::Function& onBuy, const SpritePanel::Function& onOtherCard) {
    constexpr int kBoxHeight = 262;
    DrawUtils::fillRoundRect(graphics(), 0, 0, kPartWidth, kBoxHeight, Colors::Paper, 13);
    auto title = addChild(TextHelper::buildDialogText(
        LS("purchase_center.quickbuy.title"),
        TextHelper::setFormat(16, *Styles::textformatDialogHeading.font, Colors::Ink)));
    title->setPosition(kPartMargin, 60);
    // Empty until show() names the card.
    cardLine_ = addChild(TextHelper::buildDialogText("", Styles::textformatDialogText, Colors::Ink));
    cardLine_->setPosition(kPartMargin, 86);
    auto prompt = addChild(TextHelper::buildDialogText(
        LS("purchase_center.quickbuy.entercvv"), Styles::textformatDialogText, Colors::Ink));
    prompt->setPosition(kPartMargin, 114);
    buildCode(136);
    // The code is read at the click. onBuy runs only when CardRules accepts it; otherwise the
    // player gets a message and stays where he is.
    const auto buy = [this, onBuy] {
        if (CardRules::isCode(code())) return onBuy();
        make<DialogMessageBox>(
            LS("purchase_center.error.title"), LS("purchase_center.error.enter_cvv"), std::nullopt, 450)
            ->showModal();
    };
    addCentred(*this,
               make<SpriteButtonText>(Kbutton::BigOrange(), LS("purchase_center.quickbuy.buy"),
                                      Btncontrol::Function(this, buy), kPartWidth - 2 * kPartMargin),
               190);
    auto other = addLink(LS("purchase_center.quickbuy.diffcard"), 0, kBoxHeight + 6);
    other->setTextColor(Colors::GoldLight);
    // The link can be centred only now, since its width is known once the text is built.
    other->setX((kPartWidth - other->width()) / 2);
    other->listen("click", this, [onOtherCard] { onOtherCard(); });
}

Ref<LocaleTextField> SpriteQuickBuyPanel::addLink(const FString& text, double x, double y) {
    auto link = addChild(TextHelper::buildDialogText(text, Styles::textformatPayment_TextLink));
    link->setPosition(x, y);
    link->setMouseEnabled(true);
    link->setButtonMode(true);
    return link;
}

// Whoever wonders what is meant sees the back of a card beside it.
void SpriteQuickBuyPanel::buildCode(double y) {
    constexpr int kCodeWidth = 64, kCodeHeight = 28;
    constexpr double kInset = 10;
    code_ = addChild(DialogBase2::buildTextEntry(kCodeWidth, kCodeHeight));
    code_->setPosition(kPartMargin, y);
    code_->setName("cvv");
    code_->setMaxChars(4);
    code_->setRestrict("0-9");
    // The hint stays off the display list until it is asked for. It takes no mouse events, so it
    // cannot draw the pointer away from the link.
    codeHelp_ = make<Sprite>();
    codeHelp_->setMouseEnabled(false);
    codeHelp_->setMouseChildren(false);
    cardBack_ = make<ImageLoadHelper>(
        std::vector{Interface::imagePathOffset() + "i/t/web2/ccv2.svg?v=" + Version::getVersion()},
        ImageLoadHelper::Loaded(this, [this, y](ImageLoadHelper& loader, int) {
            const Ref<DisplayObject>& picture = loader.getContent(0);
            // Without a picture the hint remains an empty sprite, and showing it does no harm to
            // the form.
            if (!picture) return;
            // A picture of 100 by 60 gives a box of 120 by 80, with a tip from (120, 30) over
            // (130, 40) to (120, 50). With y = 136 the box goes to (-120, 110), so the tip ends at
            // x = 10, just left of the field at 14, and level with the field's middle at 150.
            const double width = picture->width() + 2 * kInset, height = picture->height() + 2 * kInset;
            DrawUtils::fillRect(codeHelp_->graphics(), 0, 0, width, height, Colors::Black);
            Graphics& tip = codeHelp_->graphics();
            tip.beginFill(Colors::Black);
            tip.moveTo(width, height / 2 - kInset);
            tip.lineTo(width + kInset, height / 2);
            tip.lineTo(width, height / 2 + kInset);
            tip.endFill();
            picture->setPosition(kInset, kInset);
            codeHelp_->addChild(picture);
            codeHelp_->setPosition(-width, y + (kCodeHeight - height) / 2);
        }));
    cardBack_->load();
    auto what = addLink(LS("purchase_center.quickbuy.whatsthis"), kPartMargin + kCodeWidth + 10, y + 5);
    const auto highlight = [this, link = what.get()](bool fOver) {
        link->setTextColor(fOver ? Colors::Coral : Palette::here(Colors::VioletDeep));
        if (fOver) {
            addChild(codeHelp_);
        } else {
            codeHelp_->removeFromParent();
        }
    };
    if (Plat::current().fSupportsTouchInput()) {
        // A touch screen has no hovering, so each tap toggles: a hint that has a parent is on
        // display and gets removed.
        what->listen("click", this, [this, highlight] { highlight(!codeHelp_->parent()); });
        return;
    }
    what->listen("rollOver", this, [highlight] { highlight(true); });
    what->listen("rollOut", this, [highlight] { highlight(false); });
}

void SpriteQuickBuyPanel::show(const Ref<QuickBuyInfo>& card) {
    // Kept because getQuickPayID reads the payment's number from it later.
    card_ = card;
    cardLine_->setText(LS("purchase_center.quickbuy.use", card->cardType, card->last4Digits));
}

void SpriteQuickBuyPanel::focusCode() {
    // Off the stage there is nothing to give the focus to, and the call does nothing.
    if (stage()) stage()->setFocus(code_.get());
}

// --- the residents' bonus ---

int SpriteSpecialOffer::gem = 0;
// With either value at zero the checkout panel builds no offer, so none appears until both have
// been set.
int SpriteSpecialOffer::cdayRemaining = 0;

// Gems and days are read once, while building; a later change of the static values does not alter
// an offer already made.
SpriteSpecialOffer::SpriteSpecialOffer() {
    addChild(ArtLibrary::create("MC_Payment_SpecialOffer"));
    const auto addText = [this](const FString& text, const TextFormat& format, double y) {
        auto line = TextHelper::buildDialogText(text, format);
        TextHelper::scaleToSize(*line, kPartWidth - 2 * kPartMargin);
        addCentred(*this, line, y);
    };
    addText(LS("purchase_center.bonus_offer.title"), Styles::textformatPayment_SpecialOfferTitle, 4);
    auto gems = ArtLibrary::create("Gem");
    // Brings the gem to a height of 20 whatever the art measures: one 40 high is scaled by 0.5.
    gems->setScale(20 / gems->height());
    const Layr::List row = {
        TextHelper::buildDialogText(std::to_string(gem), Styles::textformatPayment_SpecialOfferGems), 3, gems, 5,
        TextHelper::buildDialogText(
            LS("purchase_center.bonus_offer.gems"), Styles::textformatPayment_SpecialOfferGems)};
    Layr::listH(Layr::Center, kPartWidth / 2, row, this);
    Layr::alignY(Layr::Center, 46, row);
    addText(LS("purchase_center.bonus_offer.upgrade_today"), Styles::textformatPayment_SpecialOfferUpgrade, 60);
    addText(LS("purchase_center.bonus_offer.days_left"), Styles::textformatPayment_SpecialOfferDaysLeft, 150);
    constexpr double kDigitMiddles[] = {87, 145}, kDigitTop = 94;
    // There is room for two digits only. 7 days show as 0 and 7, 120 days as 9 and 9.
    const int days = std::min(cdayRemaining, 99);
    for (int i : {0, 1}) {
        auto digit = addChild(TextHelper::buildDialogText(
            std::to_string(i == 0 ? days / 10 : days % 10), Styles::textformatPayment_SpecialOfferDays));
        digit->setPosition(kDigitMiddles[i] - digit->width() / 2, kDigitTop);
    }
}

// --- the panel ---

SpritePanelCheckout::SpritePanelCheckout(const std::string& nameGiftPayment, const Function& onCheckout,
                                         const Function& onQuickBuy)
    : SpritePanel(LS("purchase_center.cart_summary"), LS("purchase_center.cart_summary")),
      buy_(buildBuyPart(onCheckout)),
      quickBuy_(make<SpriteQuickBuyPanel>(onQuickBuy, onCheckout)) {
    // Gift warning and bonus offer exclude each other, which lets showPart use the same spot for
    // both. They get their position there, so they must exist before the first showPart.
    if (!nameGiftPayment.empty()) {
        giftWarning_ = addChild(TextHelper::buildCenteredLabel(
            TextHelper::setFormat(18, *Styles::textformatDialogHeading.font, Colors::Coral),
            LS("paymentchoice.gift_warning", nameGiftPayment), kPartWidth - 2 * kPartMargin));
    } else if (SpriteSpecialOffer::cdayRemaining > 0 && SpriteSpecialOffer::gem > 0) {
        offer_ = addChild(make<SpriteSpecialOffer>());
    }
    showPart(buy_);
    // Each time the panel comes onto the stage the stored card is asked for again, and the code
    // field can then take the focus.
    listen("addedToStage", this, &SpritePanelCheckout::refresh);
}

Ref<Sprite> SpritePanelCheckout::buildBuyPart(const Function& onCheckout) {
    auto part = make<Sprite>();
    part->addChild(ArtLibrary::create("MC_Payment_Panel_Checkout"));
    const auto checkout = [this, onCheckout] {
        // The stage returns to its normal display state before onCheckout runs. The stored card's
        // form calls onCheckout directly for another card, without this step.
        if (stage()) stage()->setDisplayState("normal");
        onCheckout();
    };
    auto button = make<SpriteButtonText>(
        Kbutton::BigOrange(), LS("purchase_center.button_checkout"), Btncontrol::Function(this, checkout),
        kPartWidth - 2 * kPartMargin);
    addCentred(*part, button, 96);
    return part;
}

void SpritePanelCheckout::update(const Ref<Prod>& prod, int kpayid) {
    // Both values must be stored before refresh(), which reads the product at once and the way to
    // pay when the answer comes.
    prod_ = prod;
    kpayid_ = kpayid;
    refresh();
}

void SpritePanelCheckout::refresh() {
    if (price_) price_->removeFromParent();
    // Without a product the cart reads 0.00.
    price_ = TextHelper::buildDialogText(prod_ ? prod_->price : "0.00", Styles::textformatPayment_CartPrice);
    TextHelper::scaleToSize(*price_, kPriceWidth, kPriceHeight);
    // Scaled first, then centred on y = 82, so a long price that had to shrink still sits in the
    // middle of its row.
    price_->setPosition((dxWidth - price_->width()) / 2, kTilesTop + 30 - price_->height() / 2);
    addChild(price_);
    // The answer may come late: what counts is the way to pay that is chosen then.
    QuickBuyInfo::getQuickBuyInfo({this, [this](const Ref<QuickBuyInfo>& card) {
                                       // A stored card counts only when it belongs to the chosen
                                       // way to pay; any other choice leads back to the plain
                                       // button.
                                       const bool fCard = card != QuickBuyInfo::None() && card->kpayid == kpayid_;
                                       if (!fCard) return showPart(buy_);
                                       // The order matters: the card line is filled before the
                                       // form appears, and the field can take the focus only after
                                       // showPart has put the form on display.
                                       quickBuy_->show(card);
                                       showPart(quickBuy_);
                                       quickBuy_->focusCode();
                                   }});
}

void SpritePanelCheckout::showPart(const Ref<Sprite>& part) {
    constexpr double kGap = 12;
    if (part_ != part) {
        if (part_) part_->removeFromParent();
        part_ = part;
        part_->setPosition(kTileLeft, kTilesTop);
        // Index 1 is just above the current background, so title and price stay on top of the
        // part.
        addChildAt(part_, 1);
    }
    // Worked out on every call, even for the same part, since its height may have changed. A part
    // 200 high puts the rest at 52 + 200 + 12 = 264.
    const double below = part_->y() + part_->height() + kGap;
    for (const Ref<DisplayObject>& more : {Ref<DisplayObject>(giftWarning_), Ref<DisplayObject>(offer_)}) {
        if (more) more->setPosition((dxWidth - more->width()) / 2, below);
    }
}

int SpritePanelCheckout::getQuickPayID() const { return part_ == quickBuy_ ? quickBuy_->card()->quickPayID : -1; }

std::string SpritePanelCheckout::getCVV() const { return part_ == quickBuy_ ? quickBuy_->code() : ""; }

void SpritePanelCheckout::setFActive(bool fActive) {
    SpritePanel::setFActive(fActive);
    if (giftWarning_) giftWarning_->setVisible(fActive);
}

void SpritePanelCheckout::setFEnabled(bool fEnabled) {
    SpritePanel::setFEnabled(fEnabled);
    // Must follow the base call, which has just switched the mouse off: the panel looks dimmed but
    // still takes clicks.
    setMouseEnabled(true);
    setMouseChildren(true);
}

}  // namespace zantalia
