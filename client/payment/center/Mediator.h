#pragma once
#include "client/payment/center/PaymentCenterContext.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

// Ties a view to its payment center while the view is on the stage: hears both, and tells each what it must know.
template <class View>
class Mediator : public runtime::Shared {
public:
    Mediator(View& view, PaymentCenterContext& context) : view_(view), context_(context) {}

protected:
    // What the view raises, everybody hears.
    void forward(const char* event) {
        view_.listen(event, this, [this](runtime::Event& raised) { context_.dispatchEvent(*raised.clone()); });
    }

    View& view_;
    PaymentCenterContext& context_;
};

// Makes the mediator when the view comes to the stage, and lets it go with it.
template <class M, class View>
void mediate(View& view, PaymentCenterContext& context) {
    auto mediator = std::make_shared<Ref<M>>();
    view.listen("addedToStage", &view, [&view, &context, mediator] {
        *mediator = runtime::make<M>(view, context);
        (*mediator)->onRegister();
    });
    view.listen("removedFromStage", &view, [mediator] { *mediator = nullptr; });
}

}  // namespace zantalia
