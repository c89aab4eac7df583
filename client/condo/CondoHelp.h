#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// The question mark below the tool bar: how furniture is moved.
class CondoHelp : public runtime::Sprite {
public:
    CondoHelp();

private:
    void onClick();
    static Ref<runtime::DisplayObject> keys();

    Ref<DialogMessageBox> dialog_;  // after the first tap
};

}  // namespace zantalia
