/*
 * Lets the player buy in four panels: kind of product, product, way to pay, checkout. Once on the
 * stage it asks for the gem offer, then the currency, then the products, one after the other under
 * a single timer; onProducts() reads the reply and build() makes the panels. From then on each
 * choice fills the panels behind it anew and ends in onKpayid(), which brings the wizard and the
 * checkout up to date. The panels are null until build() has run, and tree_ tells whether it has.
 */
#include "client/payment/wizard/PaymentChoice2.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Kworld.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/payment/CheckoutDialogs.h"
#include "client/payment/HelperProductCheckout.h"
#include "client/payment/SpriteBonusOffer.h"
#include "client/payment/center/UIButton.h"
#include "client/payment/wizard/SpritePanelCheckout.h"
#include "client/payment/wizard/WizardPanels.h"
#include "client/protocol/JspPosts.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/Shade.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

// --- the steps ---

SpriteTreeWizard::SpriteTreeWizard(const std::vector<Ref<SpritePanel>>& panels) : panels_(panels) {
    // Panel number i stands i panel widths to the right, so the order of the list is the order on
    // the screen and that of the steps.
    for (std::size_t i = 0; i < panels_.size(); ++i) addChild(panels_[i])->setX(double(i) * SpritePanel::dxWidth);
}

// Walks from the front until a panel has no choice: that one is active, and the ones before it
// stay enabled so that a choice can be changed. With a kind but no product chosen, the product
// panel is active while ways to pay and checkout are disabled. If every panel has its choice, none
// is active.
void SpriteTreeWizard::updateActivePanel() {
    bool fPast = false;
    for (const Ref<SpritePanel>& panel : panels_) {
        panel->setFEnabled(!fPast);
        const bool fPresent = !fPast && !panel->spriteSelected();
        panel->setFActive(fPresent);
        fPast = fPast || fPresent;
    }
}

// --- loading ---

PaymentChoice2::PaymentChoice2() = default;
// Defined here, where the panel classes are complete; the header only declares them.
PaymentChoice2::~PaymentChoice2() = default;

bool PaymentChoice2::initComponent(const Ref<NamedValues>& params) {
    useridGiftPayment_ = int(params->number("useridGiftPayment").value_or(0));
    nameGiftPayment_ = params->text("stNameGiftPayment").value_or("");
    ignoreCountryOverride_ = params->text("ignoreCountryOverride") == "true";
    // Added a second time, it keeps its panels and the chosen kind and starts again from there,
    // without loading.
    listen("addedToStage", this, [this] { tree_ ? onKprod() : load(); });
    // For one that is already on the stage the event has passed, so it loads right away.
    if (stage()) load();
    return true;
}

void PaymentChoice2::setTab(const std::string& name) {
    const std::string tab = lowerCase(name);
    // A name that is neither of the two means membership.
    const int kprod = tab == "gems" ? Kprod::Gems : tab == "devuzavi" ? Kprod::Platinum : Kprod::Membership;
    if (tree_) {
        kprod_->setKprodSelected(kprod);
    } else {
        // Kept for build(), since there is no panel yet to select it in. While it is negative
        // nobody has asked for a tab, and onProducts() picks one.
        kprodInitial_ = kprod;
    }
}

// The gems' bonus first: the packs show it.
void PaymentChoice2::load() {
    constexpr double kPatience = 20000;
    // The 20 seconds cover all three requests together, not each of them.
    patience_ = make<Timer>(kPatience, 1, Listener(this, &PaymentChoice2::onNoAnswer));
    patience_->start();
    showWait();
    // Runs whether the gem offer came or failed: without a bonus the packs can still be sold.
    const auto goOn = [this] {
        PaymentHelper::getNetworkCurrency(
            {this, [this](const FormVariables& currency) {
                 // A currency that was found wins; the override is sent only when there is none.
                 const bool fIgnore = ignoreCountryOverride_ && currency.empty();
                 requestProducts(fIgnore ? FormVariables{{"ignoreCountryOverride", "true"}} : currency);
             }});
    };
    JspPosts::getGemOffer(
        {this,
         [goOn](Event& event) {
             PaymentHelper::parseGemOffers(event);
             goOn();
         }},
        {this, [goOn](Event& event) {
             PaymentHelper::onGetGemsOfferError(event);
             goOn();
         }});
}

// Whoever closes it doesn't want to pay any more.
void PaymentChoice2::showWait() {
    const Ref<DialogBase2> wait = noticeOfLoading();
    wait->listen("close", this, [this] {
        // patience_ is set only while the products are awaited. Once it is null the notice is
        // being closed by the code and not by the player, and the module stays.
        if (patience_) leave();
    });
    wait->showFor(*this);
    wait_ = wait;
}

void PaymentChoice2::leave() {
    // Cleared before the event goes out, so that a notice closed in its wake doesn't send "close"
    // a second time.
    patience_ = nullptr;
    dispatchEvent(Event("close"));
}

void PaymentChoice2::requestProducts(FormVariables more) {
    PaymentHelper::getProductsAndPaymentMethods(
        {this, &PaymentChoice2::onProducts}, useridGiftPayment_, std::move(more));
}

void PaymentChoice2::onNoAnswer() {
    make<DialogMessageBox>(LS("purchase_center.error.title"), LS("paymentchoice.no_product_refresh"), std::nullopt, 450)
        ->showModal();
    leave();
}

void PaymentChoice2::onProducts(const Xml& reply) {
    // Has to come before the notice is closed, as its listener would otherwise take that for the
    // player leaving.
    patience_ = nullptr;
    if (wait_) std::exchange(wait_, nullptr)->close();
    // A second reply would put another frame with another set of panels on top of the first.
    if (tree_) return;
    products_ = Prod::parse(reply);
    note_ = reply.child("note").text();
    readWays();
    // These values are static and thus shared beyond this object; they are left alone when the
    // reply has no membership to sell.
    if (!Prod::gatherProd(products_, Kprod::Membership).empty()) {
        SpriteSpecialOffer::gem = reply.child("bonusGems").integer();
        SpriteSpecialOffer::cdayRemaining = reply.child("bonusGemDaysLeft").integer();
        SpriteBonusOffer::setBonus(SpriteSpecialOffer::gem, SpriteSpecialOffer::cdayRemaining);
    }
    if (kprodInitial_ < 0) {
        // Only the exact word "false" leads to memberships; a missing field counts as a member and
        // opens the gems.
        kprodInitial_ = reply.child("userIsMember").text() == "false" ? Kprod::Membership : Kprod::Gems;
    }
    build();
}

// Gathers the ways of all products in the order they first appear, with the label they have there:
// products with 16, 22 and 22, 10 give 16, 22, 10. The list of labels runs parallel to the ids, so
// index i must exist in both.
void PaymentChoice2::readWays() {
    ways_.clear();
    for (const Ref<Prod>& prod : products_) {
        for (std::size_t i = 0; i < prod->rgkpayid.size(); ++i) {
            const int id = prod->rgkpayid[i];
            const auto fIt = [id](const auto& way) { return way.first == id; };
            if (std::ranges::none_of(ways_, fIt)) ways_.emplace_back(id, prod->rgstPayidLabel[i]);
        }
    }
}

void PaymentChoice2::build() {
    constexpr double kTitleMiddle = 31, kPanelsTop = 76, kCloseMargin = 12, kNoteMargin = 24;
    addChild(make<Shade>());
    auto frame = addChild(make<Sprite>());
    const auto ground =
        frame->addChild(ArtLibrary::create(Kworld::current().fDazmora() ? "MC_Payment_BG_QV" : "MC_Payment_BG_ZT"));
    const double width = ground->width();
    // Centred by the size of the artwork, which differs with the world; the frame has nothing else
    // in it yet.
    frame->setPosition((stage2d()->width() - width) / 2, (stage2d()->height() - ground->height()) / 2);
    auto title = TextHelper::buildDialogText(LS("purchase_center.title"), Styles::textformatPayment_Title);
    title->setPosition(kNoteMargin, kTitleMiddle - title->height() / 2);
    frame->addChild(title);
    // Shared by the escape key and the close button. It needn't touch patience_, which
    // onProducts() has cleared by now.
    const Callback<void()> leave(this, [this] { dispatchEvent(Event("close")); });
    listen("escape", this, [leave] { leave(); });
    auto close = make<PurpleCloseButton>(leave);
    close->setPosition(width - close->width() - kCloseMargin, kCloseMargin);
    auto note = TextHelper::buildDialogText(note_, Styles::textformatDialogTextLarge, Colors::GoldLight);
    // Stands to the left of the close button, so that one has to have its place first.
    note->setPosition(close->x() - note->width() - kNoteMargin, kTitleMiddle - note->height() / 2);
    frame->addChild(note);
    frame->addChild(close);

    kprod_ = make<SpritePanelKprod>(useridGiftPayment_ != 0, SpritePanel::Function(this, &PaymentChoice2::onKprod));
    prod_ = make<SpritePanelProd>(SpritePanel::Function(this, &PaymentChoice2::onProd));
    kpayid_ = make<SpritePanelKpayid>(SpritePanel::Function(this, &PaymentChoice2::onKpayid));
    checkout_ = make<SpritePanelCheckout>(
        nameGiftPayment_, SpritePanel::Function(this, [this] { checkout(false); }),
        SpritePanel::Function(this, [this] { checkout(true); }));
    tree_ = make<SpriteTreeWizard>(std::vector<Ref<SpritePanel>>{kprod_, prod_, kpayid_, checkout_});
    tree_->setPosition((width - 4 * SpritePanel::dxWidth) / 2, kPanelsTop);
    frame->addChild(tree_);
    // onKprod() uses all four panels and the tree, so a kind may be selected only after every one
    // of them has been made. The products come before the selection, too.
    kprod_->setupKprod(products_);
    tree_->updateActivePanel();
    kprod_->setKprodSelected(kprodInitial_);
}

// --- choosing ---

void PaymentChoice2::onKprod() {
    prod_->setupProd(kprod_->kprodSelected(), products_, useridGiftPayment_ != 0);
    // No product is chosen yet after a change of kind, so the empty list leaves no way to pay
    // open.
    kpayid_->setupKpayid(ways_, {});
    onKpayid();
}

// Whoever has chosen how to pay keeps it, if this can be paid so.
void PaymentChoice2::onProd() {
    // Read before the panel is filled anew, which would lose the choice.
    const int before = kpayid_->kpayidSelected();
    const Ref<Prod> prod = prod_->prodSelected();
    // Without a product nothing can be paid, so the panel gets an empty list instead of following
    // a null pointer.
    kpayid_->setupKpayid(ways_, prod ? prod->rgkpayid : std::vector<int>());
    kpayid_->setKpayidSelected(before);
    onKpayid();
}

void PaymentChoice2::onKpayid() {
    // Every change of a choice ends here, after the panels have been filled, because the tree
    // works out the active step from what is selected now. The product may still be null and the
    // way negative.
    tree_->updateActivePanel();
    checkout_->update(prod_->prodSelected(), kpayid_->kpayidSelected());
}

// --- buying ---

bool PaymentChoice2::fComplete() const {
    // Looks for the product first, so somebody who has chosen nothing sees one message, about the
    // earlier step.
    const char* missing =
        !prod_->prodSelected() ? "purchase_center.error.select_product"
        : kpayid_->kpayidSelected() < 0
            ? "purchase_center.error.select_payment"
            : nullptr;
    if (missing) {
        make<DialogMessageBox>(LS("purchase_center.error.title"), LS(missing), std::nullopt, 450)->showModal();
    }
    return !missing;
}

void PaymentChoice2::checkout(bool fStoredCard) {
    if (!fComplete()) return;
    // A stored card goes along as its id with the security code typed for it; otherwise the id is
    // -1 and the code is empty.
    HelperProductCheckout::Purchase purchase{
        .prod = prod_->prodSelected(),
        .kpayid = kpayid_->kpayidSelected(),
        .useridGiftPayment = useridGiftPayment_,
        .nameGiftPayment = nameGiftPayment_,
        .ignoreCountryOverride = ignoreCountryOverride_,
        .quickBuyID = fStoredCard ? checkout_->getQuickPayID() : -1,
        .cvv2 = fStoredCard ? checkout_->getCVV() : ""};
    make<HelperProductCheckout>(*this, std::move(purchase))->checkout();
    // Comes after the purchase has taken the code. It doesn't stay in the field, so another
    // attempt needs it typed again.
    checkout_->clearCVV();
}

static const Components::Entry<PaymentChoice2> kPaymentChoice2Module("paymentchoice2");

}  // namespace zantalia
