#include "runtime/Capitals.h"

#include <glib.h>

#include <memory>

namespace runtime {

std::string capitals(std::string_view text) {
    std::unique_ptr<char, void (*)(void*)> valid(g_utf8_make_valid(text.data(), gssize(text.size())), g_free);
    std::unique_ptr<char, void (*)(void*)> upper(g_utf8_strup(valid.get(), -1), g_free);
    return upper.get();
}

}  // namespace runtime
