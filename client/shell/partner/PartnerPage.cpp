#include "client/shell/partner/PartnerPage.h"

#include <map>

#include "client/diag/Output.h"

namespace zantalia {

using runtime::Json;

static PartnerPage::Page& presentPage() {
    static auto& page = *new PartnerPage::Page;
    return page;
}

static std::map<std::string, PartnerPage::Function>& pageCallbacks() {
    static auto& callbacks = *new std::map<std::string, PartnerPage::Function>;
    return callbacks;
}

void PartnerPage::play(Page page) {
    presentPage() = std::move(page);
    if (!presentPage()) pageCallbacks().clear();
}

bool PartnerPage::fThere() { return bool(presentPage()); }

void PartnerPage::call(const std::string& function, const Json& argument) {
    if (presentPage()) presentPage()(function, argument);
}

void PartnerPage::registerCallback(const std::string& name, Function function) {
    pageCallbacks()[name] = std::move(function);
}

void PartnerPage::answer(const std::string& name, const Json& argument) {
    const auto callback = pageCallbacks().find(name);
    if (callback == pageCallbacks().end()) return Output::warn("The page calls " + name + ", which nobody hears");
    const PartnerPage::Function function = callback->second;
    function(argument);
}

}  // namespace zantalia
