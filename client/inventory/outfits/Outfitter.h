#pragma once
#include "client/avatar/OutfitRequests.h"
#include "client/core/localization/LString.h"
#include "client/inventory/outfits/SpriteSlots.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class ClothingManager;
class Person;

// Who puts an outfit on: a figure its clothes, a room its furniture.
class Outfitter : public runtime::Shared {
public:
    virtual bool isOutfitEmpty() const = 0;
    virtual void wearOutfit(const std::vector<OutfitEntry>& items) = 0;
    // What is there now. The function is called once the server knows.
    virtual void tellServer(const Callback<void()>& onTold) = 0;
    virtual void whenShown(const Callback<void()>& onShown) { onShown(); }  // what was put on
};

class ClothesOutfitter : public Outfitter {
public:
    ClothesOutfitter(Ref<ClothingManager> clothes, int userid) : clothes_(std::move(clothes)), userid_(userid) {}
    bool isOutfitEmpty() const override;
    void wearOutfit(const std::vector<OutfitEntry>& items) override;
    void tellServer(const Callback<void()>& onTold) override;
    void whenShown(const Callback<void()>& onShown) override;

private:
    const Ref<ClothingManager> clothes_;
    const int userid_;
};

// The words and pictures of each kind.
struct OutfitWords {
    explicit OutfitWords(Koutfit koutfit);
    FString save, remove, empty, wearTitle, wearMessage;
    Kslot kslot;
    std::string icon;

    // Its own picture, or an icon called "default".
    Ref<runtime::DisplayObject> picture(const SavedOutfit& outfit, int size) const;
    bool fMaySave(const Outfitter& outfitter) const;  // says why not
    void askToWear(const Callback<void()>& onYes) const;
};

// Players who are connected to the social network may show a new outfit there.
void offerToShareOutfit(const std::string& name);
// Says why an outfit was not kept. For bad words it offers others, and calls with them.
void tellOutfitNotSaved(const SretvalSaveOutfit& reply, const Callback<void(const std::string& name)>& onAgain);

}  // namespace zantalia
