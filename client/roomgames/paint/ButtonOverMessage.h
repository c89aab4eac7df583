#pragma once
#include "client/core/localization/LString.h"
#include "client/core/time/Delayer.h"
#include "runtime/Sprite.h"

namespace zantalia {

// Says beside the pointer why a button does nothing, for a while.
class ButtonOverMessage : public runtime::Sprite {
public:
    static constexpr double LIFETIME = 3500;
    explicit ButtonOverMessage(const FString& text);
    void showAt(runtime::Point point);  // its lower edge; stays where it is while it shows

private:
    runtime::Ref<Cancellable> timer_;
};

}  // namespace zantalia
