#pragma once
#include <string>

#include "runtime/Ref.h"

namespace zantalia {

// Points at what the running quest asks for next.
class QuestHintDisplay : public runtime::Shared {
public:
    void show(const std::string& text) { hint_ = text; }  // an empty text takes the pointer away
    void update() {}
    void enable(bool /*fGameRoom*/ = false) { fEnabled_ = true; }
    void disable() { fEnabled_ = false; }
    bool isEnabled() const { return fEnabled_; }
    const std::string& getCurrentHint() const { return hint_; }

private:
    std::string hint_;
    bool fEnabled_ = true;
};

}  // namespace zantalia
