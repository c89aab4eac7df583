#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// The player has just found his key: it is shown large. Who takes it gets its picture, which goes to the action bar.
class DialogGoldenKey : public DialogBase2 {
public:
    using Taken = runtime::Callback<void(const Ref<runtime::DisplayObject>& picture)>;

    explicit DialogGoldenKey(const Taken& taken);
};

}  // namespace zantalia
