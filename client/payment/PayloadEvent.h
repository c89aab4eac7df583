#pragma once
#include "client/core/helpers/NamedValues.h"
#include "runtime/Event.h"

namespace zantalia {

// An event with named values of any kind.
class PayloadEvent : public runtime::Event {
public:
    explicit PayloadEvent(runtime::EventType type, Ref<NamedValues> payload = nullptr, bool fBubbles = false,
                          bool fCancelable = false)
        : Event(type, fBubbles, fCancelable), payload(payload ? std::move(payload) : runtime::make<NamedValues>()) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<PayloadEvent>(*this); }

    const Ref<NamedValues> payload;  // perhaps empty, never missing
};

struct ProductEvent {
    static constexpr char SELECTED[] = "ProductEvent.SELECTED", UNSELECTED[] = "ProductEvent.UNSELECTED",
                          PRODUCTS_LOADED[] = "ProductEvent.PRODUCTS_LOADED",
                          // On stage2d, too: the device's store is asked for its products, or to sell one ("prod").
        LOAD_PRODUCTS[] = "ProductEvent.LOAD_PRODUCTS", PURCHASE[] = "ProductEvent.PURCHASE";
};

}  // namespace zantalia
