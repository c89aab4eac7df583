#include "client/ui/Unfinished.h"

#include <map>

#include "client/boot/Interface.h"

namespace zantalia {

// By who wrote it: nobody else on this device reads it.
static std::map<std::pair<int, std::string>, std::string>& texts() {
    static auto& all = *new std::map<std::pair<int, std::string>, std::string>;
    return all;
}

void Unfinished::keep(const std::string& what, const std::string& text) {
    take(what);
    if (!text.empty()) texts()[{Interface::userID(), what}] = text;
}

std::string Unfinished::take(const std::string& what) {
    const auto kept = texts().extract({Interface::userID(), what});
    return kept.empty() ? "" : kept.mapped();
}

}  // namespace zantalia
