#pragma once
#include "client/payment/center/ProductTabEnum.h"
#include "runtime/Clip.h"

namespace zantalia {

using runtime::Ref;

class PaymentCenterContext;

// Raises TabEvents::SELECTED.
class ProductTab : public runtime::Sprite {
public:
    static constexpr char TAB_STATE_UNSELECTED[] = "unselected", TAB_STATE_OVER[] = "over",
                          TAB_STATE_SELECTED[] = "selected";

    ProductTab(const ProductTabEnum& tab, PaymentCenterContext& context);

    int id() const { return tab_.id; }
    bool selected() const { return state_ == TAB_STATE_SELECTED; }
    void setSelected(bool fSelected);
    void setEnabled(bool fEnabled) { fEnabled_ = fEnabled; }

private:
    void setState(const std::string& state);

    const ProductTabEnum& tab_;
    Ref<runtime::Clip> art_;
    std::string state_;
    bool fEnabled_ = true;
};

}  // namespace zantalia
