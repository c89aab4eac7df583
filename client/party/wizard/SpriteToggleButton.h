#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Callback;

// A choice that is on or off. A press turns it on.
class SpriteToggleButtonText : public runtime::Sprite {
public:
    using Pressed = Callback<void()>;

    SpriteToggleButtonText(const char* name, const FString& label, int width, Pressed onPressed);

    bool fChecked() const { return fChecked_; }
    virtual void setFChecked(bool fChecked);
    bool fEnabled() const { return fEnabled_; }
    void setFEnabled(bool fEnabled);

protected:
    virtual void onPress() { setFChecked(true); }

private:
    void showState();

    Ref<runtime::Sprite> button_;
    Ref<LocaleTextField> label_;
    int dxWidth_;
    bool fChecked_ = false, fEnabled_ = true;
};

// With a number of three digits beside it. Each press changes it.
class SpriteToggleButtonNumber : public SpriteToggleButtonText {
public:
    SpriteToggleButtonNumber(const char* name, const FString& label, int width, Pressed onPressed);

    int value() const;  // 0 without one
    void clearValue() { number_->setText(""); }
    void setFChecked(bool fChecked) override;

private:
    void onPress() override { setFChecked(!fChecked()); }

    Ref<LocaleTextField> number_;
};

}  // namespace zantalia
