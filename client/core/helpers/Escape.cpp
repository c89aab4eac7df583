#include "client/core/helpers/Escape.h"

#include <ranges>

#include "runtime/DeviceKeys.h"
#include "runtime/GpuStage.h"
#include "runtime/InputEvents.h"
#include "runtime/LastTap.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static void collect(DisplayObject& object, std::vector<DisplayObject*>& open) {
    if (!object.visible()) return;
    if (const auto* container = dynamic_cast<Container*>(&object)) {
        for (const Ref<DisplayObject>& child : std::views::reverse(container->children())) collect(*child, open);
    }
    // A layer that holds nothing is not open.
    if (object.hasEventListener("escape") && !object.localBounds().isEmpty()) open.push_back(&object);
}

std::vector<DisplayObject*> Escape::open(const Stage& stage) {
    std::vector<DisplayObject*> found;
    for (const Ref<DisplayObject>& child : std::views::reverse(stage.children())) collect(*child, found);
    if (stage.gpuStage()) collect(*stage.gpuStage(), found);  // below
    return found;
}

static void onKey(Event& event) {
    if (static_cast<KeyboardEvent&>(event).keyCode() != key::Escape) return;
    const Stage& stage = *static_cast<Stage*>(event.currentTarget());
    auto open = Escape::open(stage);
    std::erase_if(open, [&](const DisplayObject* one) { return LastTap::of(stage).isNew(one); });  // not seen yet
    if (!open.empty()) Ref<DisplayObject>(open.front())->dispatchEvent(Event("escape"));
}

void Escape::watch(Stage& stage) {
    stage.addEventListener("keyUp", Listener(onKey));
    countOpen = [](const Stage& shown) { return int(open(shown).size()); };
}

}  // namespace zantalia
