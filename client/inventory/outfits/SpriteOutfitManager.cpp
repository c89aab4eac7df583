#include "client/inventory/outfits/SpriteOutfitManager.h"

#include "client/avatar/ClothingManager.h"
#include "client/avatar/Person.h"
#include "client/inventory/SpriteInventory2.h"
#include "client/inventory/outfits/DialogSave.h"
#include "client/model/Player.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

using namespace runtime;

static constexpr int kColumns = 3, kMostOutfits = 75, kGridTop = 46;

SpriteOutfitManager::SpriteOutfitManager(int dxWidth, int dyHeight, Ref<Player> player, SpriteInventory2& browser)
    : ScrollableTabPane(dxWidth, dyHeight,
                        {.fScroll = true,
                         .topMargin = 0,
                         .bottomMargin = 0,
                         .alpha = 0,
                         .styScroll = StyScrollBar::Profile3ScrollBar()}),
      player_(std::move(player)),
      browser_(browser),
      words_(Koutfit::Clothing) {
    auto save = make<SpriteButtonText>(Kbutton::Positive(), LS("profile.outfit.save_this"),
                                       Btncontrol::Function(this, &SpriteOutfitManager::saveCurrentOutfit), 170, 34);
    save->setName("saveOutfit");
    save->setPosition(2, 4);
    insert(save);
    spriteSlots_ =
        make<SpriteActiveSlots>(SpriteSlots::Options{.dxWidth = dxWidth - 20,
                                                     .ccolumn = kColumns,
                                                     .cslotAvailable = kMostOutfits,
                                                     .functionSaveText = [this](int) { return words_.save; },
                                                     .functionDeleteText = [this](int) { return words_.remove; }});
    spriteSlots_->purge();
    spriteSlots_->setY(kGridTop);
    insert(spriteSlots_);
    spriteSlots_->addEventListener(EventSlotAction::USE,
                                   {this, [this](EventSlotAction& event) {
                                        words_.askToWear({this, [this, islot = event.islot] { wear(islot); }});
                                    }});
    spriteSlots_->addEventListener(EventSlotAction::DELETE,
                                   {this, [this](EventSlotAction& event) { onDelete(event.islot); }});
}

void SpriteOutfitManager::setPersonAndClothingManager(const Ref<Person>& person,
                                                      const Ref<ClothingManager>& clothingmanager) {
    person_ = person;
    clothes_ = clothingmanager;
    if (!clothes_) return;
    outfitter_ = make<ClothesOutfitter>(clothes_, player_->getUserID());
    clothes_->addEventListener(ClothingManager::CLOTHING_CHANGE_COMPLETE,
                               {this, &SpriteOutfitManager::onClothesComplete});
}

// --- the grid ---

void SpriteOutfitManager::refresh() {
    if (std::exchange(fRefreshing_, true)) return;
    make<SreqGetOutfitNames>(Koutfit::Clothing, player_->getUserID())->send({this, &SpriteOutfitManager::showOutfits});
}

void SpriteOutfitManager::showOutfits(SretvalGetOutfitNames* names) {
    fRefreshing_ = false;
    if (!names) return;
    spriteSlots_->purge();
    const int picture = (getWidth() - 130) / kColumns;
    for (const SavedOutfit& outfit : names->group.outfits) {
        if (outfit.koutfit() != Koutfit::Clothing || outfit.islot() < 0) continue;
        spriteSlots_->setRankedSlot(double(outfit.id), outfit.islot(),
                                    {words_.kslot, words_.picture(outfit, picture), outfit.name});
    }
    spriteSlots_->layoutSlots();
    updateScrollBar(kGridTop + int(spriteSlots_->height()));
}

void SpriteOutfitManager::onDelete(int islot) {
    browser_.updateOutfitCount(false);
    make<SreqDeleteOutfit>(islot, player_->getUserID())->send({this, [this](SretvalOutfitStatus*) {
                                                                   fRefreshing_ = false;
                                                                   refresh();
                                                               }});
}

// --- saving ---

void SpriteOutfitManager::saveCurrentOutfit() {
    if (!outfitter_ || !words_.fMaySave(*outfitter_)) return;
    make<DialogSave>(DialogSave::Words{.title = LS("profile.outfit.name_this"),
                                       .label = LS("profile.outfit.outfit_name"),
                                       .initial = LS("profile.outfit.my_outfit"),
                                       .longest = 32},
                     DialogSave::Named(this, &SpriteOutfitManager::save))
        ->showModal();
}

void SpriteOutfitManager::save(const std::string& name) {
    outfitter_->tellServer({this, [this, name] {
                                WaitBox::send(
                                    make<SreqSaveOutfit>(name, Koutfit::Clothing, player_->getUserID(), false),
                                    {this, [this, name](SretvalSaveOutfit& reply) { onSaved(reply, name); }});
                            }});
}

void SpriteOutfitManager::onSaved(SretvalSaveOutfit& reply, const std::string& name) {
    if (!reply.kserror.fSuccess()) return tellOutfitNotSaved(reply, {this, &SpriteOutfitManager::save});
    offerToShareOutfit(name);
    browser_.updateOutfitCount(true);
    refresh();  // its picture follows
    if (reply.islot >= 0) takePicture(reply.islot);
}

void SpriteOutfitManager::takePicture(int islot) {
    photograph(person_.get(), {this, [this, islot] {
                                   make<SreqUpdateOutfitImage>(islot)->send({this, [this] { refresh(); }});
                               }});
}

// --- wearing ---

void SpriteOutfitManager::wear(int islot) {
    WaitBox::send(make<SreqGetOutfit>(islot, player_->getUserID()),
                  {this, [this, islot](SretvalGetOutfit& outfit) { onWorn(islot, outfit.items); }});
}

// An outfit without a picture gets one when its clothes are on.
void SpriteOutfitManager::onWorn(int islot, const std::vector<OutfitEntry>& items) {
    if (!outfitter_) return;
    outfitter_->wearOutfit(items);
    if (!spriteSlots_->isDefaultImage(islot) || player_->isGuest) return photograph(person_.get(), nullptr);
    islotToPhotograph_ = islot;
}

void SpriteOutfitManager::onClothesComplete() {
    const int islot = std::exchange(islotToPhotograph_, -1);
    if (islot >= 0) outfitter_->tellServer({this, [this, islot] { takePicture(islot); }});
}

}  // namespace zantalia
