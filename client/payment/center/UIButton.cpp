#include "client/payment/center/UIButton.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

UIButton::UIButton(const char* art, const Callback<void()>& onClick) : clip_(ArtLibrary::create<Clip>(art)) {
    addChild(clip_);
    clip_->stop();
    clip_->setMouseChildren(false);
    control_ = Btncontrol::attach(make<KbuttonTimeline>(clip_), Btncontrol::Function(this, [onClick] { onClick(); }));
}

void UIButton::setLabel(const FString& label) {
    TextHelper::setFieldText(dynamic_cast<TextField*>(clip_->childByName("label_tf")), label.toString(), 0, true);
}

void UIButton::flipX() {
    clip_->setScaleX(-1);
    clip_->setX(clip_->width());
}

void PaymentButton::disable() {
    control().setFEnabled(false);
    control().setStateDisabled();
}

void PaymentButton::enable() {
    control().setFEnabled(true);
    control().setStateUp();
}

}  // namespace zantalia
