#include "runtime/FileChooser.h"

#include <emscripten.h>

#include "runtime/Loop.h"

EM_JS(void, web_choose, (const char* kinds), { Chooser.open(UTF8ToString(kinds)); });

namespace runtime {

static Callback<void(const ChosenFile*)> chosenFor;  // one at a time

void FileChooser::ask(const std::string&, const std::vector<std::string>& patterns,
                      Callback<void(const ChosenFile*)> done) {
    chosenFor = std::move(done);
    std::string kinds;
    for (const std::string& pattern : patterns) kinds += pattern.substr(pattern.find('.')) + ",";
    web_choose(kinds.c_str());
}

// No name: he picked none.
extern "C" EMSCRIPTEN_KEEPALIVE void web_chosen(const char* name, const char* bytes, int size) {
    std::optional<ChosenFile> file;
    if (name) file = {name, std::string(bytes, std::size_t(size))};
    Loop::get().post([file = std::move(file)] { chosenFor(file ? &*file : nullptr); });
}

}  // namespace runtime
