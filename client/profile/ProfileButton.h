#pragma once
#include "client/core/tweening/TweenerZoom.h"
#include "client/ui/TextHelper.h"
#include "runtime/InputEvents.h"

namespace zantalia {

class ToolTip;

// A small button of the profile: an icon and a word on a tab that stretches.
class ProfileButton : public runtime::Sprite {
public:
    using Function = runtime::Callback<void(runtime::MouseEvent&)>;
    ProfileButton(const char* icon, const FString& label, Function onClick, double iconScale = 1);

    std::string text() const { return label_->text(); }
    void hideLabel(bool fHide);  // where the row has no room for all words
    double width() const override;
    double height() const override;

private:
    void layout();
    void showTip();

    Ref<runtime::DisplayObject> tab_;
    Ref<runtime::Sprite> icon_;  // its drawing zooms around the middle
    Ref<LocaleTextField> label_;
    Ref<TweenerZoom> zoom_;
    Ref<ToolTip> tip_;
};

}  // namespace zantalia
