#pragma once
#include "client/ui/Btncontrol.h"

namespace zantalia {

class FString;

// A drawn button, with a label if the drawing has a field for one.
class UIButton : public runtime::Sprite {
public:
    explicit UIButton(const char* art, const runtime::Callback<void()>& onClick = nullptr);

    void setLabel(const FString& label);
    void flipX();  // mirrored, on the same place

protected:
    const Ref<runtime::Clip>& clip() const { return clip_; }
    Btncontrol& control() { return *control_; }

private:
    Ref<runtime::Clip> clip_;
    Ref<Btncontrol> control_;
};

struct PurpleCloseButton : UIButton {
    explicit PurpleCloseButton(const runtime::Callback<void()>& onClick)
        : UIButton("PurpleCloseButtonAsset", onClick) {}
};

// Chooses or buys. Whatever it stands on hears the click, too, and does that.
class PaymentButton : public UIButton {
public:
    explicit PaymentButton(const runtime::Callback<void()>& onClick = nullptr) : UIButton("BuyButtonAsset", onClick) {}
    void disable();
    void enable();
};

}  // namespace zantalia
