#include "client/core/web/SystemLink.h"

#include <vector>

#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/core/time/FrameTick.h"
#include "client/core/web/URLHelper.h"

namespace zantalia {

static std::vector<SystemLink::Handler>& linkHandlers() {
    static std::vector<SystemLink::Handler> handlers;
    return handlers;
}

void SystemLink::addHandler(const Handler& handler) {
    removeHandler(nullptr);  // and those whose object has gone
    auto& handlers = linkHandlers();
    if (handler && std::find(handlers.begin(), handlers.end(), handler) == handlers.end()) handlers.push_back(handler);
}

void SystemLink::removeHandler(const Handler& handler) {
    std::erase_if(linkHandlers(), [&](const Handler& h) { return !h || h == handler; });
}

bool SystemLink::navigateTo(const std::string& link, const Parameter& parameter) {
    if (link == "menu/casino?submenu=cat,1") {
        auto params = runtime::make<NamedValues>();
        params->set("fShowMenu", false);
        std::string address = Interface::cdnPathOffset() + "games/info/pokerdialog";
        if (!ComponentFactory::isRegistered(address)) return false;
        ComponentFactory::createComponent(address, params);
        return true;
    }
    for (const Handler& handler : std::vector(linkHandlers())) {
        bool fTaken = false;
        FrameTick::callSafely([&] { fTaken = handler(link, parameter); });
        if (fTaken) return true;
    }
    return false;
}

void SystemLink::questEvent(std::string_view action) { navigateTo("questevent/" + std::string(action)); }

// The text's last appended pair ("&icon=star"), when it is one that a toast knows and has not had.
static std::size_t appendedPair(std::string_view text, std::vector<std::string>& names) {
    std::size_t mark = text.rfind('&');
    if (mark == std::string_view::npos) return mark;
    std::string_view pair = text.substr(mark + 1);
    std::string name(pair.substr(0, pair.find('=')));
    bool fKnown = name == "icon" || name == "link" || name == "color" || name == "button" || name == "until";
    bool fSeen = std::find(names.begin(), names.end(), name) != names.end();
    if (!fKnown || fSeen || name.size() == pair.size() || pair.find(' ') != std::string_view::npos) {
        return std::string_view::npos;
    }
    names.push_back(name);
    return mark;
}

void SystemLink::toast(std::string_view text) {
    std::string appended;
    std::vector<std::string> names;
    for (std::size_t mark; (mark = appendedPair(text, names)) != std::string_view::npos;) {
        std::string pair(text.substr(mark));
        for (std::size_t at; (at = pair.find('?')) != std::string::npos;) pair.replace(at, 1, "%3F");
        appended.insert(0, pair);
        text = text.substr(0, mark);
    }
    navigateTo("toaster?text=" + URLHelper::encode(text) + appended);
}

void SystemLink::worldEvent(runtime::Event& event) { navigateTo("worldevent", event); }

void SystemLink::reset() { linkHandlers().clear(); }

}  // namespace zantalia
