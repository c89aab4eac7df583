#pragma once
#include "runtime/Stage.h"

namespace zantalia {

using runtime::Ref;

// Follows the pointer to its next release, whatever lies below; nothing else hears of it meanwhile. Points are in the
// space of stage2d. Whoever starts one holds it.
class PointerGrab : public runtime::Shared {
public:
    using Function = runtime::Callback<void(runtime::Point at)>;
    enum class Until {
        Release,    // of the press that is under way
        NextPress,  // a tap that begins later: the release of the present one does not count
    };

    PointerGrab(Until until, Function onMove, Function onRelease);
    ~PointerGrab() override;
    void stop();  // calls nothing
    bool isRunning() const { return bool(stage_); }

private:
    void listen(bool fOn);
    void onEvent(runtime::MouseEvent& event);

    Function move_, release_;
    runtime::Weak<runtime::Stage> stage_;
    bool fPressed_;
};

}  // namespace zantalia
