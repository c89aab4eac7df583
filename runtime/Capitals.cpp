#include "runtime/Capitals.h"

#include <glib.h>

#include <memory>

namespace runtime {

std::string capitals(std::string_view text) {
    std::unique_ptr<char, void (*)(void*)> valid(g_utf8_make_valid(text.data(), gssize(text.size())), g_free);
    std::unique_ptr<char, void (*)(void*)> upper(g_utf8_strup(valid.get(), -1), g_free);
    return upper.get();
}

std::string capitalsOfMarkup(std::string_view markup) {
    std::string all;
    while (!markup.empty()) {
        std::size_t mark = markup.find_first_of("<&");
        all += capitals(markup.substr(0, mark));
        if (mark == markup.npos) break;
        std::size_t end = markup.find(markup[mark] == '<' ? '>' : ';', mark);
        end = end == markup.npos ? markup.size() : end + 1;
        all += markup.substr(mark, end - mark);
        markup.remove_prefix(end);
    }
    return all;
}

}  // namespace runtime
