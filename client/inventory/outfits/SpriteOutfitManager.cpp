#include "client/inventory/outfits/SpriteOutfitManager.h"

#include "client/avatar/ClothingManager.h"
#include "client/avatar/Person.h"
#include "client/avatar/SavedOutfit.h"
#include "client/inventory/outfits/DialogSave.h"
#include "client/model/Pcache.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kColumns = 3, kGridTop = 46;

SpriteOutfitManager::SpriteOutfitManager(int width, int height, const Player& player)
    : ScrollableTabPane(
          width, height,
          {.fScroll = true,
           .topMargin = 0,
           .bottomMargin = 0,
           .alpha = 0,
           .styScroll = StyScrollBar::Profile3ScrollBar()}),
      words_(Koutfit::Clothing),
      kept_(&KeptOutfits::of(Koutfit::Clothing, player.getUserID())) {
    auto save = make<SpriteButtonText>(Kbutton::Positive(), LS("profile.outfit.save_this"),
                                       Btncontrol::Function(this, &SpriteOutfitManager::saveCurrentOutfit), 170, 34);
    save->setName("saveOutfit");
    save->setPosition(2, 4);
    insert(save);
    spriteSlots_ = make<SpriteActiveSlots>(SpriteSlots::Options{
        .width = width - 20,
        .ccolumn = kColumns,
        .cslotAvailable = kMostOutfits,
        .saveText = [this](int) { return words_.save; },
        .deleteText = [this](int) { return words_.remove; }});
    spriteSlots_->purge();
    spriteSlots_->setY(kGridTop);
    insert(spriteSlots_);
    spriteSlots_->listen(EventSlotAction::USE, this, [this](EventSlotAction& event) {
        words_.askToWear({this, [this, islot = event.islot] { wear(islot); }});
    });
    spriteSlots_->listen(EventSlotAction::DELETE, this, [this](EventSlotAction& event) { kept_->remove(event.islot); });
    kept_->listen("change", this, &SpriteOutfitManager::showOutfits);
}

void SpriteOutfitManager::setPersonAndClothingManager(
    const Ref<Person>& person, const Ref<ClothingManager>& clothingmanager) {
    const int userid = Pcache::useridMe();
    wearer_ = {clothingmanager ? make<ClothesOutfitter>(clothingmanager, userid) : nullptr, person};
}

void SpriteOutfitManager::showOutfits() {
    spriteSlots_->purge();
    for (const SavedOutfit& outfit : kept_->outfits()) {
        spriteSlots_->setRankedSlot(double(outfit.id), outfit.islot(),
                                    {words_.kslot, words_.picture(outfit, spriteSlots_->pictureSize()), outfit.name});
    }
    spriteSlots_->layoutSlots();
    updateScrollBar(kGridTop + int(spriteSlots_->height()));
}

void SpriteOutfitManager::saveCurrentOutfit() {
    if (!wearer_.outfitter || !words_.fMaySave(*wearer_.outfitter)) return;
    make<DialogSave>(
        DialogSave::Words{.title = LS("profile.outfit.name_this"),
                          .label = LS("profile.outfit.outfit_name"),
                          .initial = LS("profile.outfit.my_outfit")},
        DialogSave::Named(this, [this](const std::string& name) { kept_->save(name, wearer_); }))
        ->showModal();
}

void SpriteOutfitManager::wear(int islot) {
    if (wearer_.outfitter) kept_->wear(islot, wearer_, spriteSlots_->isDefaultImage(islot));
}

}  // namespace zantalia
