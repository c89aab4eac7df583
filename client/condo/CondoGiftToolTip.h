#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"
#include "runtime/Timer.h"

namespace zantalia {

class Popover;

// Says who gave a piece of furniture. A tap on it leads to him. There is one.
class CondoGiftToolTip : public runtime::Sprite {
public:
    static constexpr double kHoverTime = 1500;

    static Ref<CondoGiftToolTip> show(const FString& text, runtime::DisplayObject* object, int userid,
                                      bool fNoDelay = false);
    static void hide();
    void close() { removeFromParent(); }
    // It closes when the mouse has left the piece, too; a finger taps beside it.
    void closeOnMouseOut();

    CondoGiftToolTip();
    ~CondoGiftToolTip() override;

private:
    void appear();
    void onRollOut(runtime::MouseEvent& event);
    void onClick(runtime::MouseEvent& event);
    void onRemoved();

    Ref<LocaleTextField> text_;
    Ref<runtime::Timer> timer_;
    runtime::Weak<runtime::DisplayObject> object_;
    Ref<Popover> open_;
    int userID_ = 0;
};

}  // namespace zantalia
