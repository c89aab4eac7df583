#include "client/payment/center/ProductOption.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/text/StringUtils.h"
#include "client/diag/Output.h"
#include "client/payment/center/Mediator.h"
#include "client/payment/center/ProductBadges.h"
#include "client/payment/center/UIButton.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

namespace {

class ProductOptionMediator : public Mediator<ProductOption> {
public:
    using Mediator::Mediator;
    void onRegister() {
        if (view_.id() < 0) throw std::logic_error("ProductOptionMediator.init()... view has not been set!!");
        context_.listen(ProductCampaignEvent::EXPIRED, this, [this] { view_.removeOffer(); });
        context_.listen(ProductCampaignEvent::TIME_UPDATED, this, [this](PayloadEvent& event) {
            const auto time = event.payload->object<TimeData>("timeData");
            view_.updateCampaignExpiration(time->left);
        });
        view_.listen(ProductEvent::SELECTED, this, &ProductOptionMediator::onSelected);
        if (const auto offer = context_.campaign->getOfferForProductId(view_.id())) view_.setOffer(*offer);
    }

private:
    // The device's store needs no more: it asks for the money itself.
    void onSelected() {
        context_.choice.selectedProductId = view_.id();
        context_.raise(Plat::fSupportsAppStorePayment() ? ProductEvent::PURCHASE : ProductEvent::SELECTED);
    }
};

}  // namespace

ProductOption::ProductOption(const Ref<Prod>& prod, PaymentCenterContext& context)
    : prod_(prod), art_(ArtLibrary::create<Clip>("ProductCardAsset")), button_(make<PaymentButton>()) {
    addChild(art_);
    setButtonMode(true);
    fValid_ = build();
    listen("click", this, &ProductOption::select);
    mediate<ProductOptionMediator>(*this, context);
}

template <class T>
T* ProductOption::part(const std::string& name) const {
    return dynamic_cast<T*>(art_->childByName(name));
}

bool ProductOption::setText(const std::string& name, const std::string& text) {
    auto* field = part<TextField>(name);
    if (!field) return false;
    field->setTouchable(false);
    TextHelper::setFieldText(field, text, 0, true);
    return true;
}

double ProductOption::cardWidth() const {
    constexpr double kGap = 10;
    return part<DisplayObject>("background")->width() + kGap;
}

// --- building: false as soon as the drawing lacks something ---

bool ProductOption::build() {
    const std::string label = PRODUCT_LABEL_TOKEN + std::to_string(id());
    if (!art_->labelFrame(label)) {
        Output::warn("Missing product asset for product id: " + std::to_string(id()));
        art_->stop();
        return false;
    }
    const bool fOwnLook = !prod_->isMembership() && !Plat::fSupportsAppStorePayment() && Kworld::current().fZantalia();
    art_->gotoAndStop(fOwnLook ? label + "_zt" : label);
    auto* place = part<Container>("button_container");
    auto* background = part<DisplayObject>("background");
    auto* title = part<TextField>("title_tf");
    auto* corner = part<DisplayObject>("offer_sticker_container");
    line_ = part<Container>("payment_or_offer_container");
    if (!place || !background || !title || !corner || !line_) return false;
    place->removeChildren();
    place->addChild(button_);
    button_->setLabel(prod_->localizedPrice);
    if (!prod_->secondaryProductMessage.empty()) {
        sticker_ = addChild(make<OfferSticker>(prod_->secondaryProductMessage));
        sticker_->setPosition(corner->x(), corner->y());
    }
    setTitle(*title, (sticker_ ? corner->x() : background->width() - 10) - title->x());
    line_->setTouchable(false);
    if (!(prod_->isMembership() ? buildMembership() : buildGems())) return false;
    if (!prod_->productMessage.empty()) {
        highlight_ = addChild(make<ProductHighlight>(LS(prod_->productMessage)));
        centre(*highlight_);
    }
    return true;
}

void ProductOption::setTitle(TextField& title, double width) {
    title.setTouchable(false);
    title.setWordWrap(false);
    title.setWidth(width);
    TextHelper::setFieldText(&title, prod_->productTitle, 0, true);
    if (title.textWidth() <= width) return;
    TextFormat format = title.textFormat();
    format.size = int(*format.size) * width / title.textWidth();
    title.setTextFormat(format);
}

bool ProductOption::buildMembership() {
    constexpr int kBenefits = 4;
    const std::string keys = std::string("paymentcenter.") + (Kworld::current().fZantalia() ? "zt." : "qv.") +
                             (prod_->kprod == Kprod::Platinum ? "elite" : "vip") + ".benefit.";
    const bool fMonthly = prod_->isSubscription;
    const LString unit = LS(fMonthly ? "paymentcenter.vip.elite.gems_monthly" : "paymentcenter.vip.elite.gems_now");
    bool fAll = setText("payment_model_tf", prod_->paymentModelLabel);
    for (int i = 0; i < kBenefits; ++i) {
        const LString text =
            i ? LS(keys + std::to_string(i))
              : LS(keys + "0", StringUtils::formatInteger(fMonthly ? prod_->gemsMonthly : prod_->gemsNow), unit);
        fAll = setText("benefit_tf_" + std::to_string(i), text.toString()) && fAll;
    }
    removeOffer();
    return fAll;
}

bool ProductOption::buildGems() {
    removeOffer();
    return setText("quantity_tf", StringUtils::formatInteger(prod_->gemsNow)) &&
           setText("currency_tf", LS("paymentcenter.tab.gems_label").toString());
}

void ProductOption::centre(DisplayObject& badge) {
    constexpr double kAboveTitle = -19;
    badge.setPosition(int(part<DisplayObject>("background")->width() / 2) - int(badge.width() / 2), kAboveTitle);
}

// --- choosing ---

void ProductOption::select() {
    if (onClick) return onClick();
    if (std::exchange(fChosen_, true)) return;
    button_->disable();
    setTouchable(false);
    dispatchEvent(PayloadEvent(ProductEvent::SELECTED));
}

void ProductOption::reset() {
    if (!std::exchange(fChosen_, false)) return;
    button_->enable();
    setTouchable(true);
}

// --- the gems' bonus ---

void ProductOption::setOffer(const CampaignModel::Offer& offer) {
    if (highlight_) highlight_->setVisible(false);
    if (!offer_) offer_ = addChild(make<ProductOffer>());
    offer_->setOffer(offer.offerData, prod_->gemsNow);
    centre(*offer_);
    updateCampaignExpiration(offer.expireDate);
}

static std::string timeWords(const TimeLeft& left) {
    const auto two = [](int number) { return StringUtils::addLeadingZeros(number, 2); };
    const auto with = [&](const char* key) {
        return LS(key, "-", "-", left.years, left.months, left.days, left.hours, two(left.minutes), two(left.seconds))
            .toString();
    };
    if (left.days) return with("paymentcenter_offer_days") + " " + with("paymentcenter_days_label");
    if (left.hours) {
        return with("paymentcenter_offer_hours") + ":" + with("paymentcenter_offer_minutes") + " " +
               with("paymentcenter_hours_label");
    }
    if (left.minutes) return with("paymentcenter_offer_minutes") + " " + LS("paymentcenter_minutes_label").toString();
    return with("paymentcenter_offer_seconds") + " " + LS("paymentcenter_seconds_label").toString();
}

void ProductOption::updateCampaignExpiration(const std::optional<TimeLeft>& left) {
    constexpr int kTooFar = 365;
    if (!offer_ || !left || left->days > kTooFar) return;
    line_->setVisible(true);
    TextHelper::setFieldText(dynamic_cast<TextField*>(line_->childByName("label_tf")),
                             LS("paymentcenter.offer_expires").toString() + " " + timeWords(*left), 0, true);
}

void ProductOption::removeOffer() {
    if (const Ref<ProductOffer> offer = std::exchange(offer_, nullptr)) offer->removeFromParent();
    if (highlight_) highlight_->setVisible(true);
    if (!line_) return;
    line_->setVisible(prod_->isMembership());
    TextHelper::setFieldText(
        dynamic_cast<TextField*>(line_->childByName("label_tf")), prod_->paymentModelDescriptionLabel, 0, true);
}

}  // namespace zantalia
