#pragma once

namespace runtime {
class Stage;
}

namespace zantalia {

// The developer's harness: runs one module without the shell, in developer mode.
class HelperStandalone {
public:
    static void init(runtime::Stage* stage, bool fFuture = true);
    static void reset();
};

}  // namespace zantalia
