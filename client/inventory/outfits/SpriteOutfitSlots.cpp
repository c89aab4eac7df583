#include "client/inventory/outfits/SpriteOutfitSlots.h"

#include "client/avatar/Person.h"
#include "client/model/Player.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

using namespace runtime;

SpriteOutfitSlots::SpriteOutfitSlots(Options options) : options_(std::move(options)), words_(options_.koutfit) {
    DrawUtils::fillRect(graphics(), 0, 0, options_.dxWidth, options_.dyHeight, 0, 0);
    if (options_.person) options_.person->saveImageToServer();
    refresh();
}

void SpriteOutfitSlots::refresh() {
    term();
    asked_ = make<SreqGetOutfitNames>(options_.koutfit, options_.player->getUserID())
                 ->send({this, &SpriteOutfitSlots::showOutfits});
}

void SpriteOutfitSlots::term() {
    if (asked_) asked_->cancel();
}

void SpriteOutfitSlots::showOutfits(SretvalGetOutfitNames* names) {
    if (slots_ && !names) return;
    if (slots_) slots_->removeFromParent();
    slots_ = addChild(make<SpriteSlots>(
        SpriteSlots::Options{.dxWidth = options_.dxWidth - 10,
                             .cslotAvailable = options_.cslotAvailable,
                             .cslotLocked = options_.cslotLocked,
                             .functionSaveText = [this](int) { return words_.save; },
                             .functionDeleteText = [this](int) { return words_.remove; },
                             .functionCanSave = [this] { return words_.fMaySave(*options_.outfitter); }}));
    slots_->setPosition(5, 5);
    slots_->addEventListener(EventSlotAction::SAVE,
                             {this, [this](EventSlotAction& event) { save(event.islot, event.stName); }});
    slots_->addEventListener(EventSlotAction::USE,
                             {this, [this](EventSlotAction& event) {
                                  words_.askToWear({this, [this, islot = event.islot] { wear(islot); }});
                              }});
    slots_->addEventListener(
        EventSlotAction::DELETE,
        {this, [this](EventSlotAction& event) {
             --cOutfits;
             make<SreqDeleteOutfit>(event.islot, options_.player->getUserID(), options_.koutfit)->send();
         }});
    cOutfits = 0;
    if (!names) return;
    for (const SavedOutfit& outfit : names->group.outfits) showOutfit(outfit);
}

void SpriteOutfitSlots::showOutfit(const SavedOutfit& outfit) {
    if (outfit.koutfit() != options_.koutfit) return;
    const int islot = outfit.islot();
    if (islot < 0 || islot >= slots_->cslot()) return;  // the outfits page has more of them
    cOutfits += outfit.picture.has_value();
    slots_->setSlot(islot, {words_.kslot, words_.picture(outfit, (options_.dxWidth - 80) / 2), outfit.name});
}

int SpriteOutfitSlots::saveOutfit() {
    for (int i = 0; slots_ && i < options_.cslotAvailable; ++i) {
        if (!slots_->isEmpty(i)) continue;
        slots_->saveSlot(i);
        return i;
    }
    return -1;
}

// The server keeps what it knows of, so it hears first what is worn, and gets a picture of it.
void SpriteOutfitSlots::save(int islot, const std::string& name) {
    options_.outfitter->tellServer(
        {this, [this, islot, name] {
             photograph(options_.person.get(),
                        {this, [this, islot, name] {
                             auto request = make<SreqSaveOutfit>(name, options_.koutfit, options_.player->getUserID(),
                                                                 true, islot);
                             WaitBox::send(
                                 request,
                                 {this, [this, islot, name](SretvalSaveOutfit& reply) { onSaved(islot, reply, name); }},
                                 {.text = LS("savedialog.dialog.saving")});
                         }});
         }});
}

void SpriteOutfitSlots::onSaved(int islot, SretvalSaveOutfit& reply, const std::string& name) {
    if (!reply.kserror.fSuccess()) {
        return tellOutfitNotSaved(reply, {this, [this, islot](const std::string& other) { save(islot, other); }});
    }
    if (options_.koutfit == Koutfit::Clothing) offerToShareOutfit(name);
    SavedOutfit outfit = reply.saved;
    outfit.name = name;
    outfit.type = int(options_.koutfit);
    outfit.slot = denormalizeSlot(islot, options_.koutfit);
    showOutfit(outfit);
}

void SpriteOutfitSlots::wear(int islot) {
    WaitBox::send(make<SreqGetOutfit>(islot, options_.player->getUserID(), options_.koutfit),
                  {this, [this](SretvalGetOutfit& outfit) {
                       options_.outfitter->wearOutfit(outfit.items);
                       if (options_.person) options_.person->saveImageToServer();
                   }});
}

}  // namespace zantalia
