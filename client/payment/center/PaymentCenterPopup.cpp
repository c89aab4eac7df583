/*
 * Shows the payment window and moves it between two states: the strip of products, and the ways to
 * pay for the chosen one. The mediator turns events of the context into calls on the window and
 * carries the window's wish to close back to the context. init() has to run first, because it
 * creates the frame and tabs by which the rest is placed. After that a chosen tab brings a new
 * strip, and a chosen product fills and shows the payment list. Where the device's store takes the
 * money there is no such list, and the methods that handle it return at once.
 */
#include "client/payment/center/PaymentCenterPopup.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Future.h"
#include "client/boot/Plat.h"
#include "client/model/Pcache.h"
#include "client/payment/center/Mediator.h"
#include "client/payment/center/PaymentsContainer.h"
#include "client/payment/center/ProductTab.h"
#include "client/payment/center/ProductsContainer.h"
#include "client/payment/center/UIButton.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

namespace {

class PaymentCenterPopupMediator : public Mediator<PaymentCenterPopup> {
public:
    using Mediator::Mediator;
    // The listeners are set before start(), so that onTab() can already answer for the tab that
    // start() selects. start() itself waits until Pcache has the player.
    void onRegister() {
        context_.listen(TabEvents::SELECTED, this, &PaymentCenterPopupMediator::onTab);
        context_.listen(ProductEvent::SELECTED, this, &PaymentCenterPopupMediator::onProduct);
        context_.listen(ProductEvent::PRODUCTS_LOADED, this, [this] { view_.resetProducts(); });
        context_.listen(ProductEvent::PURCHASE, this, &PaymentCenterPopupMediator::close);
        forward(ProductEvent::UNSELECTED);
        view_.listen("close", this, &PaymentCenterPopupMediator::close);
        Pcache::playerMe() ? start() : Pcache::waitForPlayerMe({this, &PaymentCenterPopupMediator::start});
    }

private:
    // init() must precede hasTab(), which searches the tabs that init() builds. A remembered
    // membership tab that is not built this time falls back to gems, as does the -1 of a first
    // opening.
    void start() {
        view_.init(context_.payments->showMembershipProducts(), context_.payments->giftPaymentUserId > 0);
        const int tab = context_.choice.selectedTab;
        view_.setInitTab(view_.hasTab(tab) ? tab : ProductTabEnum::GEMS.id);
    }
    void onTab(PayloadEvent& event) {
        if (const auto id = event.payload->number("id")) context_.choice.selectedTab = int(*id);
        view_.hidePayments();
        view_.addProducts();
    }
    void onProduct() {
        view_.productSelected();
        // The product id comes from the shared choice, not from the event, so it must be stored
        // there before SELECTED reaches this mediator.
        view_.setPayments(context_.payments->paymentDatasForProduct(context_.choice.selectedProductId));
        view_.showPayments();
    }
    void close() {
        // Taken before the view leaves its parent, so that the last line needs nothing of this
        // mediator, should it go together with the view.
        PaymentCenterContext& context = context_;
        view_.hidePayments();
        view_.removeFromParent();
        context.dispatchEvent(Event("close"));
    }
};

}  // namespace

PaymentCenterPopup::PaymentCenterPopup(PaymentCenterContext& context) : context_(context) {
    setVisible(false);
    mediate<PaymentCenterPopupMediator>(*this, context);
}

// Defined here because releasing the Ref members needs the complete classes, which the header only
// declares.
PaymentCenterPopup::~PaymentCenterPopup() = default;

// May run again on the same window: the frame is built once, while tabs, note and receiver are
// replaced. The tabs come before the receiver, whose name is placed after the last of them.
void PaymentCenterPopup::init(bool fShowMembershipTab, bool fGift) {
    if (!frame_) build();
    const bool fSold = !Plat::fSupportsAppStorePayment() || Future::fEnabled();
    // A gift asks for the membership tab even when no membership product is loaded, but neither
    // reason counts where fSold is false.
    buildTabs((fShowMembershipTab || fGift) && fSold);
    showNote();
    showReceiver();
    setVisible(true);
}

void PaymentCenterPopup::build() {
    frame_ = addChild(ArtLibrary::create<Container>("PaymentCenterBackgroundAsset"));
    if (!Plat::fSupportsAppStorePayment()) {
        payments_ = addChild(make<PaymentsContainer>(context_));
        payments_->setVisible(false);
    }
    constexpr double kCloseMargin = 12;
    const Callback<void()> leave(this, [this] { dispatchEvent(Event("close")); });
    listen("escape", this, [leave] { leave(); });
    auto close = addChild(make<PurpleCloseButton>(leave));
    close->setName("closeDialog");
    close->setPosition(frame_->width() - close->width() - kCloseMargin, kCloseMargin);
    back_ = addChild(make<UIButton>("BackButtonAsset", Callback<void()>(this, &PaymentCenterPopup::onBack)));
    back_->setLabel(LS("paymentcenter.back_button"));
    back_->setVisible(false);
}

Point PaymentCenterPopup::place(const char* name) const {
    const DisplayObject* mark = frame_->childByName(name);
    return {mark->x(), mark->y()};
}

void PaymentCenterPopup::showNote() {
    constexpr double kMiddle = 98;
    if (note_) note_->removeFromParent();
    note_ =
        TextHelper::buildDialogText(context_.payments->note(), Styles::textformatDialogTextLarge, Colors::GoldLight);
    note_->setPosition((frame_->width() - note_->width()) / 2, kMiddle - note_->height() / 2);
    addChild(note_);
}

// The receiver's name stands beside the tabs, for as long as one chooses and pays.
void PaymentCenterPopup::showReceiver() {
    constexpr double kGap = 20, kMiddle = 34, kCloseButton = 70;
    const std::string& name = context_.payments->giftpaymentUsername;
    // The member is cleared along with the removal, so the early return for an empty name leaves
    // no stale receiver_ behind.
    if (receiver_) std::exchange(receiver_, nullptr)->removeFromParent();
    if (name.empty()) return;
    const double left = tabs_.back()->x() + tabs_.back()->width() + kGap;
    receiver_ = addChild(TextHelper::buildDialogText(
        LS("paymentcenter.receiver", name), TextHelper::setFormat(22, Klocalefont::BOLD, Colors::Cream)));
    // Scaled before it is placed, since the centring uses the final height. With a frame 760 wide
    // and tabs ending at 300, left is 320 and 760 - 320 - 70 = 370 remains for the name.
    TextHelper::scaleToSize(*receiver_, frame_->width() - left - kCloseButton);
    receiver_->setPosition(left, kMiddle - receiver_->height() / 2);
}

// --- tabs ---

void PaymentCenterPopup::buildTabs(bool fMembership) {
    constexpr double kGap = 5;
    for (const Ref<ProductTab>& tab : std::exchange(tabs_, {})) tab->removeFromParent();
    Point at = place("container_clip");
    for (const ProductTabEnum* kind : {&ProductTabEnum::MEMBERSHIP, &ProductTabEnum::GEMS}) {
        // A skipped membership tab leaves no gap, as x advances only after a tab is placed. The
        // gems tab is never skipped, so tabs_ has a last element for showReceiver().
        if (kind == &ProductTabEnum::MEMBERSHIP && !fMembership) continue;
        auto tab = make<ProductTab>(*kind, context_);
        tab->setPosition(at.x, at.y);
        at.x += tab->width() + kGap;
        tabs_.push_back(frame_->addChild(tab));
    }
}

bool PaymentCenterPopup::hasTab(int id) const {
    return std::any_of(tabs_.begin(), tabs_.end(), [id](const Ref<ProductTab>& tab) { return tab->id() == id; });
}

void PaymentCenterPopup::setInitTab(int id) {
    // Walks a copy, so that a listener which rebuilds tabs_ while a tab is being selected cannot
    // upset the loop.
    for (const Ref<ProductTab>& tab : std::vector(tabs_)) {
        if (tab->id() == id) return tab->setSelected(true);
    }
}

// --- products ---

void PaymentCenterPopup::addProducts() {
    if (!frame_) return;
    if (products_) products_->removeFromParent();
    products_ = make<ProductsContainer>(context_);
    // Directly above the frame, hence beneath the payment list and the buttons.
    addChildAt(products_, childIndex(frame_.get()) + 1);
}

void PaymentCenterPopup::resetProducts() {
    constexpr double kStickerStandsOut = 5;
    if (!products_) return;
    const Point at = place("product_placement");
    const auto& cards = products_->products();
    // A sticker on the last card moves the strip: with the marker at x = 40 it starts at 45.
    // productSelected() takes this shift back.
    products_->setPosition(at.x + (!cards.empty() && cards.back()->hasOfferSticker() ? kStickerStandsOut : 0), at.y);
}

void PaymentCenterPopup::productSelected() { products_->setX(place("product_placement").x); }

// --- ways to pay ---

void PaymentCenterPopup::setPayments(const std::vector<PaymentData>& payments) {
    if (!payments_) return;
    payments_->setPaymentOptions(payments);
    const Point at = place("payment_placement");
    payments_->setPosition(at.x, at.y);
    // Comes last, because the button is placed by the bounds of the filled and positioned list.
    setShowBackButton(true);
}

void PaymentCenterPopup::showPayments() {
    if (payments_) payments_->setVisible(true);
}

void PaymentCenterPopup::hidePayments() {
    if (!payments_) return;
    payments_->setVisible(false);
    setShowBackButton(false);
}

void PaymentCenterPopup::setShowBackButton(bool fShow) {
    constexpr double kBelow = 10, kMargin = 20;
    back_->setVisible(fShow);
    if (!fShow) return;
    const Rect list = payments_->bounds(this);
    // Below the list, but not past the frame's lower margin. With a frame 500 high and a button 40
    // high the limit is 440: a list ending at 400 gives 410, one ending at 450 gives 440. The
    // button then overlaps the list, so it is raised to the top.
    back_->setPosition(payments_->x(), std::min(list.bottom() + kBelow, frame_->height() - kMargin - back_->height()));
    setChildIndex(back_.get(), numChildren() - 1);
}

void PaymentCenterPopup::onBack() {
    dispatchEvent(PayloadEvent(ProductEvent::UNSELECTED));
    hidePayments();
    addProducts();
}

}  // namespace zantalia
