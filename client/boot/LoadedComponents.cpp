#include "client/boot/LoadedComponents.h"

#include "client/boot/Future.h"
#include "client/diag/Output.h"

namespace zantalia {

using runtime::DisplayObject;
using runtime::Weak;

static std::vector<Weak<DisplayObject>>& loadedComponents() {
    static std::vector<Weak<DisplayObject>> components;
    return components;
}

void LoadedComponents::componentLoaded(DisplayObject& component, bool fStaticallyLinked) {
    if (!Future::fEnabled()) return;
    Output::trace("LoadedComponents: componentLoaded: " + component.className() +
                  " : Static Linked: " + (fStaticallyLinked ? "true" : "false"));
    loadedComponents().emplace_back(&component);
}

void LoadedComponents::printCurrentlyLoadedComponents() {
    std::erase_if(loadedComponents(), [](const auto& component) { return !component; });
    static constexpr char rule[] = "LoadedComponents: =============================";
    Output::trace(rule);
    for (const auto& component : loadedComponents()) {
        Output::trace("LoadedComponents: component: " + component->className());
    }
    Output::trace(rule);
}

}  // namespace zantalia
