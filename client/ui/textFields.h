#pragma once
#include <memory>
#include <utility>

#include "client/core/helpers/stageGlobal.h"
#include "runtime/InputEvents.h"
#include "runtime/KeyCodes.h"
#include "runtime/TextField.h"

namespace zantalia {

// What stands there goes with the first letter that somebody types. A second tap finds its place in it.
inline void selectOnEntry(runtime::TextField& field) {
    const auto fEntered = std::make_shared<bool>(false);
    field.listen("focusIn", &field, [&field, fEntered] {
        *fEntered = true;
        field.selectAll();
    });
    field.listen("click", &field, [&field, fEntered] {
        if (std::exchange(*fEntered, false)) field.selectAll();
    });
}

// A phone's keyboard lies over the buttons: Enter puts it away.
inline void leaveOnEnter(runtime::TextField& field) {
    field.listen("keyDown", &field, [](runtime::KeyboardEvent& event) {
        const bool fDone = event.keyCode() == runtime::key::Enter && stageGlobal()->softKeyboard();
        if (fDone) stageGlobal()->setFocus(nullptr);
    });
}

}  // namespace zantalia
