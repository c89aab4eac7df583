/*
 * Turns an address into a started feature module. A key cut from the address picks a maker out of
 * two tables, one filled by modules that enter themselves and one of replacements, which is asked
 * first. createComponent checks the key, adds the version to the parameters and posts the work in
 * two steps; finishComponent then makes the module, announces it to LoadedComponents, starts it
 * and reports the outcome.
 */
#include "client/boot/ComponentFactory.h"

#include <map>
#include <stdexcept>

#include "client/boot/LoadedComponents.h"
#include "client/boot/Version.h"
#include "client/diag/Output.h"
#include "runtime/Loop.h"

namespace zantalia {

using runtime::DisplayObject;
using runtime::Loop;

using Makers = std::map<std::string, Components::Maker, std::less<>>;
// The table is created on first use, so a module in another source file can enter itself during
// static initialization, whichever file comes first.
static Makers& enteredModules() {
    static Makers makers;
    return makers;
}
static Makers replacedModules;

void Components::enter(const std::string& key, Maker maker) { enteredModules()[key] = std::move(maker); }

void Components::register_(const std::string& key, Maker maker) { replacedModules[key] = std::move(maker); }

// A replacement with an empty maker ends the search with null and so hides the entered module of
// that key. The pointer leads into the table, so one to a replacement is dead after reset.
const Components::Maker* Components::find(std::string_view key) {
    for (const Makers* makers : {&replacedModules, &enteredModules()}) {
        if (auto found = makers->find(key); found != makers->end()) return found->second ? &found->second : nullptr;
    }
    return nullptr;
}

void Components::reset() { replacedModules.clear(); }

std::string ComponentFactory::moduleKey(std::string_view address) {
    // The query is cut first because it may hold slashes and dots itself: "games/shell.x?a=1/2.0"
    // becomes "games/shell.x", then "shell.x", then "shell".
    address = address.substr(0, address.find_first_of("?#"));
    std::size_t slash = address.rfind('/');
    if (slash != std::string_view::npos) address.remove_prefix(slash + 1);
    return std::string(address.substr(0, address.find('.')));
}

bool ComponentFactory::isRegistered(std::string_view address) { return Components::find(moduleKey(address)); }

static void finishComponent(const std::string& address, const Ref<NamedValues>& params,
                            const ComponentFactory::Complete& onComplete, const ComponentFactory::Error& onError) {
    Ref<DisplayObject> module = (*Components::find(ComponentFactory::moduleKey(address)))();
    LoadedComponents::componentLoaded(*module, true);
    bool fStarted = true;
    // A module with both interfaces is started only through this one; a module with neither counts
    // as started.
    if (auto withParams = dynamic_cast<IComponentParams*>(module.get())) {
        fStarted = withParams->initComponent(params);
    } else if (auto plain = dynamic_cast<IComponent*>(module.get())) {
        fStarted = plain->initComponent();
    }
    if (fStarted) {
        onComplete(module);
    } else if (onError) {
        onError(".initComponent() failed");
    } else {
        Output::error(address + ".initComponent() failed");
    }
}

void ComponentFactory::createComponent(const std::string& address, const Ref<NamedValues>& params, Complete onComplete,
                                       Progress onProgress, Error onError) {
    if (!isRegistered(address)) throw std::invalid_argument("Could not find registered class for url: " + address);
    // This writes into the caller's own object, and a "v" that is already there stays.
    if (params && !params->has("v")) {
        bool fCore = address.find("games/info") != std::string::npos;
        params->set("v", fCore ? Version::getCoreVersion() : Version::getVersion());
    }
    // Noted before posting, because later an empty callback could mean either no caller or one
    // that has gone.
    bool fOrphan = !onComplete;  // nobody waits for it: it lives by what it does itself
    // Modules don't wait for frames: the way into the world is a row of them.
    Loop::get().post([=] {
        onProgress(0, 100);
        Loop::get().post([=] {
            if (!fOrphan && !onComplete) return;  // the caller has gone
            onProgress(100, 100);
            finishComponent(address, params, onComplete, onError);
        });
    });
}

}  // namespace zantalia
