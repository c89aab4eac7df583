#include "client/roomgames/jobs/bakery/FrostingStation.h"

#include "client/roomgames/jobs/JobRoom.h"
#include "client/ui/SpriteHelper.h"

namespace zantalia {

static constexpr const char* kFrostings[] = {"Blue", "Red", "Pink", "Purple"};

FrostingStation::FrostingStation(runtime::DisplayObject* item,
                                 const runtime::Callback<void(const std::string&)>& onColor)
    : item_(item) {
    for (const char* color : kFrostings) {
        auto* bag = SpriteHelper::getByName<runtime::Container>(item, color);
        if (!bag) continue;
        bag->setMouseChildren(false);
        bag->listen("click", this, [this, onColor, color](runtime::Event& event) {
            if (!fEnabled_) return;
            event.stopPropagation();
            onColor(color);
        });
    }
    enable(false);
}

void FrostingStation::enable(bool fEnable) {
    fEnabled_ = fEnable;
    if (!item_) return;
    if (auto* item = dynamic_cast<runtime::Container*>(item_.get())) item->setMouseChildren(fEnable);
    for (const char* color : kFrostings) {
        runtime::DisplayObject* bag = SpriteHelper::getByName(item_.get(), color);
        if (!bag) continue;
        bag->setButtonMode(fEnable);
        JobRoom::glow(bag, fEnable);
    }
}

}  // namespace zantalia
