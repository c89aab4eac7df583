#pragma once
#include "client/avatar/OutfitMessages.h"
#include "client/avatar/SavedOutfit.h"
#include "client/model/ItemRecord.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

class ClothingManager;

// Of the signed-in player; empty without one.
std::string pictureURL(const SavedOutfit& outfit);

using SretvalGetOutfitNames = SretvalOf<OutfitNames>;

class SreqGetOutfitNames : public SreqFor<SretvalGetOutfitNames> {
public:
    SreqGetOutfitNames(Koutfit koutfit, int userid);
};

using SretvalGetOutfit = SretvalOf<OutfitMessage>;

class SreqGetOutfit : public SreqFor<SretvalGetOutfit> {
public:
    SreqGetOutfit(int islot, int userid, Koutfit koutfit = Koutfit::Clothing);
};

using SretvalSaveOutfit = SretvalOf<SaveOutfitReply>;

// Into the first free slot, or into one that the player has chosen.
class SreqSaveOutfit : public SreqFor<SretvalSaveOutfit> {
public:
    SreqSaveOutfit(const std::string& name, Koutfit koutfit, int userid, bool fSaveImage = true, int islot = -1);
};

using SretvalOutfitStatus = SretvalOf<StatusReply>;

class SreqDeleteOutfit : public SreqFor<SretvalOutfitStatus> {
public:
    SreqDeleteOutfit(int islot, int userid, Koutfit koutfit = Koutfit::Clothing);
};

// The player's last picture becomes that of the outfit.
class SreqUpdateOutfitImage : public SreqFor<SretvalOutfitStatus> {
public:
    explicit SreqUpdateOutfitImage(int islot);
};

// Before the server hears of another shape, it keeps what he wears below, for when that comes off.
void saveCovered(const ClothingManager& clothes);
// All that he has changed, to be sent at once: the server hears of what is below first, and knows both from then on.
UpdateClothes changesToSave(ClothingManager& clothes, int userid);

using SretvalUpdateClothes = SretvalOf<InvcapReply>;

// Tells the server what is worn now, and what lies in the wardrobe.
class SreqUpdateClothes : public SreqFor<SretvalUpdateClothes> {
public:
    explicit SreqUpdateClothes(const UpdateClothes& changes)
        : SreqFor(MsgTag::kTagMessageUpdateClothes, Ksocket::Info, Repeat::UntilSent) {
        write(changes);
    }
};

}  // namespace zantalia
