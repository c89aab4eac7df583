#include "client/payment/store/IAPDialog.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kmobilestore.h"
#include "client/boot/Plat.h"
#include "client/core/PlayerReset.h"
#include "client/core/text/HelperString.h"
#include "client/diag/Output.h"
#include "client/payment/IAPEvent.h"
#include "client/payment/store/StoreRoad.h"
#include "client/shell/ShellDialogs.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr int kButtonWidth = 164, kButtonHeight = 85;

// --- door ---

static Ref<IAPDialog>& gemDialog() {
    static auto& dialog = *new Ref<IAPDialog>;
    return dialog;
}

static const PlayerReset::Entry kForgetDialog([] { gemDialog() = nullptr; });

static Ref<DisplayObject> openStoreGems(Shell&, int) {
    if (Plat::current().mobileStore() == &Kmobilestore::DisableStore) {
        inform(LS("purchase_center.store.title"), LS("purchase_center.store.closed"));
        return nullptr;
    }
    if (!gemDialog()) gemDialog() = make<IAPDialog>();
    gemDialog()->showModal();
    return nullptr;
}
static const ShellDialogs::Entry kStoreGems("storegems", &openStoreGems);

// --- the dialog ---

IAPDialog::IAPDialog()
    : DialogBase2(545, 475, {}, LS("purchase_center.store.title"), {.fCloseX = true}),
      purchase_(make<InAppPurchase>()) {
    layout();
    purchase_->listen(IAPEvent::ON_PRODUCTS_LOADED, this, &IAPDialog::showProducts);
    purchase_->listen(IAPEvent::ON_PRODUCT_DETAILS_FAILED, this, &IAPDialog::onNoProducts);
    for (const char* end :
         {IAPEvent::ON_PURCHASE_SUCCESS, IAPEvent::ON_PURCHASE_FAILED, IAPEvent::ON_PURCHASE_USER_CANCELLED}) {
        purchase_->listen(end, this, &IAPDialog::onEnd);
    }
    purchase_->listen(IAPEvent::ON_FULFILLMENT_FAILED, this, &IAPDialog::onFulfillmentFailed);
    for (const char* unknown : {IAPEvent::ON_PURCHASE_FAILED, IAPEvent::ON_FULFILLMENT_FAILED}) {
        purchase_->listen(unknown, this, [] { StoreRoad::openAnew(); });
    }
    if (InAppPurchase::isSupported()) {
        showMessage(LS("purchase_center.store.loading"));
        purchase_->start();
    } else {
        purchase_->productInfo = IStore::knownProducts();
        showProducts();
    }
}

// The next dialog asks the store anew.
void IAPDialog::onNoProducts() {
    const Ref<IAPDialog> keep(this);
    if (gemDialog() == this) gemDialog() = nullptr;
    showMessage(LS("purchase_center.store.failed", purchase_->errorText));
}

void IAPDialog::showMessage(const FString& text) {
    if (message_) message_->removeFromParent();
    message_ = TextHelper::buildCenteredLabel(
        TextHelper::setFormat(
            18, *Styles::textformatDialogHeading.font, Styles::textformatDialogText.color.value_or(0)),
        text, dxWidthInner() - 40);
    message_->setPosition(xCenter() - message_->width() / 2, yCenter() - message_->height() / 2);
    addChild(message_);
}

void IAPDialog::showProducts() {
    std::vector<Ref<Prod>> products = purchase_->productInfo;
    const auto members =
        std::ranges::stable_partition(products, [](const Ref<Prod>& prod) { return !prod->isMembership(); });
    showMessage(LS(members.empty() ? "purchase_center.store.choose" : "purchase_center.store.choose_any"));
    message_->setY(yTop() + 14);
    const auto stall = addChild(ArtLibrary::create("Gem_Stall"));
    stall->setPosition(xCenter() - stall->width() / 2, yTop() + dyHeightInner() - stall->height());
    constexpr double kGap = 10;
    constexpr std::size_t kMostInTwo = 6;
    const int columns = products.size() > kMostInTwo ? 3 : 2;
    const double step = kButtonWidth + kGap, left = xCenter() - (columns * step - kGap) / 2, top = stall->y() + 12;
    for (const Ref<Prod>& prod : products) {
        const auto at = int(buttons_.size());
        buttons_.push_back(buttonFor(prod));
        buttons_.back()->setPosition(left + at % columns * step, top + at / columns * (kButtonHeight + kGap));
        addChild(buttons_.back());
    }
}

Ref<SpriteButton> IAPDialog::buttonFor(const Ref<Prod>& prod) {
    const auto buy = [this, prod] {
        if (!InAppPurchase::isSupported()) return Output::trace("IAP button pressed");
        purchase_->purchase(prod);
        setButtonsEnabled(false);
    };
    const auto skin = make<Kbutton>("MC_GamePanel_Default", "MC_GamePanel_MouseOver", "MC_GamePanel_MouseOver");
    auto button = make<SpriteButton>(skin, Btncontrol::Function(this, buy), kButtonWidth, kButtonHeight);
    button->setName("pack." + std::to_string(prod->idprod));
    const std::string& font = *Styles::textformatDialogHeading.font;
    auto price = TextHelper::buildDialogText(prod->price, TextHelper::setFormat(28, font, Colors::Gold));
    price->setPosition((kButtonWidth - price->width()) / 2, kButtonHeight - price->height() - 2);
    button->addChild(price);
    if (prod->isMembership()) {
        auto title = button->addChild(TextHelper::buildCenteredLabel(
            TextHelper::setFormat(16, font, Colors::Cream), prod->description, kButtonWidth - 16));
        title->setPosition(8, (price->y() - title->height()) / 2 + 2);
        return button;
    }
    auto amount = TextHelper::buildDialogText(
        HelperString::split(prod->description, ' ')[0], TextHelper::setFormat(36, font, Colors::Cream));
    constexpr double kGap = 6, kGemHeight = 30;
    auto gem = ArtLibrary::create<DisplayObject>("Gem");
    gem->setScale(kGemHeight / gem->height());
    amount->setPosition((kButtonWidth - amount->width() - kGap - gem->width()) / 2, 2);
    gem->setPosition(amount->x() + amount->width() + kGap, amount->y() + (amount->height() - gem->height()) / 2);
    button->addChild(amount);
    button->addChild(gem);
    return button;
}

void IAPDialog::setButtonsEnabled(bool fEnabled) {
    for (const Ref<SpriteButton>& button : buttons_) button->setFEnabled(fEnabled);
}

void IAPDialog::onEnd() {
    setButtonsEnabled(true);
    close();
}

// The store has the money: whoever buys again pays twice, so the buttons stay off. The next dialog hands the receipt
// in.
void IAPDialog::onFulfillmentFailed(IAPEvent& event) {
    if (gemDialog() == this) gemDialog() = nullptr;
    if (Plat::current().fSupressIAPFailureError()) return;
    auto cover = make<Sprite>();
    DrawUtils::fillRect(cover->graphics(), xLeft(), yTop(), dxWidthInner(), dyHeightInner(), Colors::Black);
    auto text = TextHelper::buildWrappedText(
        TextHelper::setFormat(24, *Styles::textformatDialogHeading.font, Colors::White),
        PaymentHelper::textNotFulfilled(event.idOrder), dxWidthInner() - 40);
    text->setPosition(xLeft() + 20, yTop() + 20);
    cover->addChild(text);
    addChild(cover);
}

}  // namespace zantalia
