#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

// A line to write on, or several, with a label above.
class SpritePartyTextbox : public runtime::Sprite {
public:
    SpritePartyTextbox(const FString& label, int width, int cchMax, int height = -1);

    std::string stValue() const { return field_->text(); }
    void setStValue(const std::string& value) { field_->setText(value); }
    void setLabel(const FString& label) { label_->setText(label); }

private:
    Ref<LocaleTextField> label_, field_;
};

}  // namespace zantalia
