#pragma once
#include "client/payment/Prod.h"
#include "client/payment/center/CampaignModel.h"
#include "runtime/Clip.h"

namespace runtime {
class TextField;
}

namespace zantalia {

class OfferSticker;
class PaymentButton;
class PaymentCenterContext;
class ProductHighlight;
class ProductOffer;

// The card of one product. Raises ProductEvent::SELECTED.
class ProductOption : public runtime::Sprite {
public:
    static constexpr char PRODUCT_LABEL_TOKEN[] = "product_";

    ProductOption(const Ref<Prod>& prod, PaymentCenterContext& context);

    int id() const { return prod_->idprod; }
    // Whether there is a drawing for it.
    bool validProduct() const { return fValid_; }
    bool hasOfferSticker() const { return sticker_ != nullptr; }
    double cardWidth() const;  // from one card to the next
    void reset();              // can be chosen again
    // What a tap does instead of choosing: a card at the edge turns the page.
    runtime::Callback<void()> onClick;

    void setOffer(const CampaignModel::Offer& offer);
    void updateCampaignExpiration(const std::optional<TimeLeft>& left);
    void removeOffer();

private:
    bool build();
    bool buildMembership();
    bool buildGems();
    void setTitle(runtime::TextField& title, double width);
    template <class T>
    T* part(const std::string& name) const;
    bool setText(const std::string& name, const std::string& text);
    void centre(runtime::DisplayObject& badge);
    void select();

    Ref<Prod> prod_;
    Ref<runtime::Clip> art_;
    Ref<PaymentButton> button_;
    runtime::Container* line_ = nullptr;  // below the gems: how a membership is paid, or how long an offer lasts
    Ref<ProductHighlight> highlight_;
    Ref<OfferSticker> sticker_;
    Ref<ProductOffer> offer_;
    bool fValid_ = false, fChosen_ = false;
};

}  // namespace zantalia
