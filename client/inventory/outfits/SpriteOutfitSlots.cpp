#include "client/inventory/outfits/SpriteOutfitSlots.h"

#include "client/avatar/Person.h"
#include "client/model/Player.h"
#include "client/ui/DrawUtils.h"

namespace zantalia {

using namespace runtime;

SpriteOutfitSlots::SpriteOutfitSlots(Options options)
    : options_(std::move(options)),
      words_(options_.koutfit),
      kept_(&KeptOutfits::of(options_.koutfit, options_.player->getUserID())) {
    DrawUtils::fillRect(graphics(), 0, 0, options_.width, options_.height, 0, 0);
    if (options_.person) options_.person->saveImageToServer();
    kept_->listen("change", this, &SpriteOutfitSlots::showOutfits);
    kept_->refresh();
}

void SpriteOutfitSlots::build() {
    slots_ = addChild(make<SpriteSlots>(SpriteSlots::Options{
        .width = options_.width - 10,
        .cslotAvailable = options_.cslotAvailable,
        .cslotLocked = options_.cslotLocked,
        .saveText = [this](int) { return words_.save; },
        .deleteText = [this](int) { return words_.remove; },
        .canSave = [this] { return words_.fMaySave(*options_.outfitter); }}));
    slots_->setScale(std::min(1.0, (options_.height - 10) / slots_->height()));
    slots_->setPosition((options_.width - slots_->width()) / 2, 5);
    const KeptOutfits::Wearer wearer{options_.outfitter, options_.person};
    slots_->listen(EventSlotAction::SAVE, this, [this, wearer](EventSlotAction& event) {
        kept_->save(event.name, wearer, event.islot);
    });
    slots_->listen(EventSlotAction::USE, this, [this, wearer](EventSlotAction& event) {
        words_.askToWear(
            {this, [this, wearer, islot = event.islot] { kept_->wear(islot, wearer, slots_->isDefaultImage(islot)); }});
    });
    slots_->listen(EventSlotAction::DELETE, this, [this](EventSlotAction& event) { kept_->remove(event.islot); });
}

void SpriteOutfitSlots::showOutfits() {
    if (slots_ && shown_ == kept_->outfits()) return;
    shown_ = kept_->outfits();
    if (!slots_) build();
    for (int islot = 0; islot < slots_->cslot(); ++islot) {
        slots_->setSlot(islot, {islot < options_.cslotAvailable ? Kslot::Empty : Kslot::Locked});
    }
    for (const SavedOutfit& outfit : kept_->outfits()) {
        if (outfit.islot() >= slots_->cslot()) continue;  // the outfits page has more of them
        slots_->setSlot(outfit.islot(), {words_.kslot, words_.picture(outfit, slots_->pictureSize()), outfit.name});
    }
}

int SpriteOutfitSlots::saveOutfit() {
    for (int i = 0; slots_ && i < options_.cslotAvailable; ++i) {
        if (!slots_->isEmpty(i)) continue;
        slots_->saveSlot(i);
        return i;
    }
    return -1;
}

}  // namespace zantalia
