#pragma once
#include "client/roomgames/jobs/OrderBubble.h"

namespace zantalia {

// A cake that somebody waits for. The customer's own program counts the time: it reports to the baker, and gives up.
struct CakeOrder {
    std::string ShapeName, FrostingColor;
    Ref<OrderBubble> bubble;
    Ref<runtime::Timer> reports = nullptr;
    Ref<Cancellable> lapse = nullptr;

    bool isFor(const std::string& shape, const std::string& color) const {
        return ShapeName == shape && FrostingColor == color;
    }
    void destroy() const {
        bubble->remove();
        if (reports) reports->stop();
        if (lapse) lapse->cancel();
    }
};

}  // namespace zantalia
