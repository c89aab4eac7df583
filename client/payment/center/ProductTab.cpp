#include "client/payment/center/ProductTab.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/payment/center/Mediator.h"

namespace zantalia {

using namespace runtime;

namespace {

class ProductTabMediator : public Mediator<ProductTab> {
public:
    using Mediator::Mediator;
    void onRegister() {
        forward(TabEvents::SELECTED);
        context_.listen(TabEvents::SELECTED, this, [this](PayloadEvent& event) {
            if (event.payload->number("id") != view_.id()) {
                view_.setSelected(false);
            }
        });
        // A chosen product hides the others: every tab leads back to a list.
        context_.listen(ProductEvent::SELECTED, this, [this] { view_.setEnabled(true); });
        context_.listen(ProductEvent::UNSELECTED, this, [this] {
            if (view_.selected()) view_.setEnabled(false);
        });
    }
};

}  // namespace

ProductTab::ProductTab(const ProductTabEnum& tab, PaymentCenterContext& context)
    : tab_(tab), art_(ArtLibrary::create<Clip>("PaymentTabAsset")) {
    const bool fGems = &tab == &ProductTabEnum::GEMS;
    addChild(art_);
    art_->gotoAndStop(fGems ? "gems" : "membership");
    auto* label = dynamic_cast<TextField*>(art_->childByName(fGems ? "gems_tf" : "membership_tf"));
    LocaleTextField::replaceTextField(label, LS(tab.localeLabelToken));
    setMouseChildren(false);
    setButtonMode(true);
    setSelected(false);
    listen("mouseOver", this, [this] {
        if (!selected()) setState(TAB_STATE_OVER);
    });
    listen("mouseOut", this, [this] {
        if (!selected()) setState(TAB_STATE_UNSELECTED);
    });
    listen("click", this, [this] {
        if (!std::exchange(fEnabled_, false)) return;
        setSelected(true);
    });
    mediate<ProductTabMediator>(*this, context);
}

void ProductTab::setSelected(bool fSelected) {
    setState(fSelected ? TAB_STATE_SELECTED : TAB_STATE_UNSELECTED);
    if (!fSelected) {
        fEnabled_ = true;
        return;
    }
    dispatchEvent(PayloadEvent(TabEvents::SELECTED, make<NamedValues>(PaymentCenterContext::Payload{{"id", id()}})));
}

void ProductTab::setState(const std::string& state) {
    state_ = state;
    if (auto* ground = dynamic_cast<Clip*>(art_->childByName("tab_background"))) ground->gotoAndStop(state);
}

}  // namespace zantalia
