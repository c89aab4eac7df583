#pragma once
#include <memory>
#include <utility>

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

}  // namespace zantalia
