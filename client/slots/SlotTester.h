#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/slots/SlotMessages.h"
#include "runtime/Sprite.h"

namespace zantalia {

// For developers: what the last play brought, or what the server answered in its place. A tap on the cabinet opens it.
class SlotTester : public runtime::Sprite {
public:
    static constexpr int kPulls = 1;  // of a play

    SlotTester();
    void setPlay(const SlotMachinePlay& play, double stake);
    void setText(const std::string& text);
    void reset() { setText("-"); }

private:
    Ref<LocaleTextField> text_;
    double staked_ = 0, won_ = 0;
    int plays_ = 0;
};

}  // namespace zantalia
