#pragma once
#include "client/payment/PayloadEvent.h"
#include "client/payment/center/CampaignModel.h"
#include "client/payment/center/PaymentCenterViewModel.h"
#include "client/payment/center/PaymentModel.h"

namespace zantalia {

class PaymentCenter;

struct PaymentCenterEvent {
    static constexpr char COMPONENT_INITIALIZED[] = "PaymentCenterEvent.COMPONENT_INITIALIZED",
                          LOAD_STRING_RESOURCES[] = "PaymentCenterEvent.LOAD_STRING_RESOURCES",
                          STRING_RESOURCES_LOADED[] = "PaymentCenterEvent.STRING_RESOURCES_LOADED",
                          PRODUCTS_AND_PAYMENTS_LOADED[] = "PaymentCenterEvent.PRODUCTS_AND_PAYMENTS_LOADED",
                          NO_PRODUCTS_RESPONSE[] = "PaymentCenterEvent.NO_PRODUCTS_RESPONSE",
                          EMPTY_PRODUCTS_RESPONSE[] = "PaymentCenterEvent.EMPTY_PRODUCTS_RESPONSE",
                          SHOW_POPUP[] = "PaymentCenterEvent.SHOW_POPUP";
};

struct ProductCampaignEvent {
    static constexpr char UPDATE_DATA[] = "ProductCampaignEvent.UPDATE_DATA",
                          TIME_UPDATED[] = "ProductCampaignEvent.TIME_UPDATED",
                          EXPIRED[] = "ProductCampaignEvent.EXPIRED";
};

struct TabEvents {
    static constexpr char SELECTED[] = "TabEvents.SELECTED";
};

// What the parts of one payment center share: the models, and the events by which they talk. Commands
// (PaymentCenterCommands.cpp) hear each event first, then the mediators of the views that are on the stage.
class PaymentCenterContext : public runtime::EventDispatcher {
public:
    PaymentCenterContext();

    using Payload = std::initializer_list<std::pair<const std::string, Value>>;
    void raise(const char* type, Payload payload = {}) {
        dispatchEvent(PayloadEvent(type, runtime::make<NamedValues>(payload)));
    }

    const Ref<PaymentModel> payments;
    PaymentCenterViewModel choice;
    const Ref<CampaignModel> campaign;
};

}  // namespace zantalia
