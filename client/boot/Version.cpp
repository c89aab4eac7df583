#include "client/boot/Version.h"

#include "client/core/helpers/NamedValues.h"
#include "runtime/Clock.h"

namespace zantalia {

static const std::string builtInVersion = "215.5050.22.2016-05-12";
static std::string mainVersion, coreVersion;

void Version::init(const NamedValues& parameters) {
    auto take = [&](std::string& version, std::string_view name) {
        if (version.empty()) version = parameters.text(name).value_or("");
    };
    take(mainVersion, "version");
    take(coreVersion, "version");
    if (mainVersion.empty() && parameters.text("vrandom") == "1") {
        mainVersion = std::to_string(runtime::Clock::date());
        coreVersion = mainVersion + "1";
    }
    take(mainVersion, "v");
    take(coreVersion, "vc");
}

std::string Version::getVersion() { return mainVersion.empty() ? builtInVersion : mainVersion; }

std::string Version::getCoreVersion() { return coreVersion.empty() ? builtInVersion : coreVersion; }

void Version::reset() {
    mainVersion.clear();
    coreVersion.clear();
}

}  // namespace zantalia
