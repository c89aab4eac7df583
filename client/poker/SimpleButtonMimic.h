#pragma once
#include "runtime/Clip.h"
#include "runtime/InputEvents.h"

namespace zantalia {

using runtime::Ref;

// Makes a clip of three frames a button: up, under the pointer, pressed. Whoever makes it holds it.
class SimpleButtonMimic : public runtime::Shared {
public:
    using Function = runtime::Callback<void(runtime::MouseEvent&)>;
    explicit SimpleButtonMimic(runtime::Clip* clip, const Function& clickFunction = nullptr);

private:
    enum Frame { kUp = 1, kOver, kPressed };
    void show(Frame frame);

    runtime::Weak<runtime::Clip> clip_;
    bool fOver_ = false;
};

}  // namespace zantalia
