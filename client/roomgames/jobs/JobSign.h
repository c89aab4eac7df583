#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

// A board with lamps that offers something to do: "Help wanted".
class JobSign : public runtime::Sprite {
public:
    JobSign(const FString& text, const runtime::Callback<void()>& onClick);
    void setText(const FString& text) { text_->setText(text); }

private:
    Ref<LocaleTextField> text_;
};

}  // namespace zantalia
