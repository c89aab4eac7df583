#pragma once
#include "client/avatar/OutfitMessages.h"
#include "client/avatar/SavedOutfit.h"
#include "client/model/Item.h"
#include "client/model/Kinventory.h"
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

class SretvalGetOutfit : public Sretval {
public:
    SretvalGetOutfit(Sreq& sreq, const MessageBody& body);
    Koutfit koutfit;
    int islot;
    std::vector<OutfitEntry> items;
};

class SreqGetOutfit : public SreqFor<SretvalGetOutfit> {
public:
    SreqGetOutfit(int islot, int userid, Koutfit koutfit = Koutfit::Clothing);
};

class SretvalSaveOutfit : public Sretval {
public:
    SretvalSaveOutfit(Sreq& sreq, const MessageBody& body);
    Kserror kserror;
    bool fFull, fBadWords;
    std::string stNameModified;  // that the server offers in place of bad words
    int islot;                   // -1 without one
    SavedOutfit saved;           // with its picture
};

// Into the first free slot, or into one that the player has chosen.
class SreqSaveOutfit : public SreqFor<SretvalSaveOutfit> {
public:
    SreqSaveOutfit(const std::string& stName, Koutfit koutfit, int userid, bool fSaveImage = true, int islot = -1);
    const Koutfit koutfit;
};

class SretvalOutfitStatus : public Sretval {
public:
    SretvalOutfitStatus(Sreq& sreq, const MessageBody& body) : Sretval(sreq), kserror(body.getKserror()) {}
    bool fSuccess() const { return kserror.fSuccess(); }
    const Kserror kserror;
};

class SreqDeleteOutfit : public SreqFor<SretvalOutfitStatus> {
public:
    SreqDeleteOutfit(int islot, int userid, Koutfit koutfit = Koutfit::Clothing);
};

// The player's last picture becomes that of the outfit.
class SreqUpdateOutfitImage : public SreqFor<SretvalOutfitStatus> {
public:
    explicit SreqUpdateOutfitImage(int islot);
};

using SretvalUpdateClothes = SretvalOf<InvcapReply>;

// Tells the server what is worn now, and what lies in the wardrobe.
class SreqUpdateClothes : public SreqFor<SretvalUpdateClothes> {
public:
    static Ref<SreqUpdateClothes> fromClothingManager(int userid, ClothingManager& cm);
    static Ref<SreqUpdateClothes> fromItems(int userid, const Item::List& rgitem, bool fUsePos,
                                            bool fBroadcastToRoom = false);
    SreqUpdateClothes() : SreqFor(MsgTag::kTagMessageUpdateClothes, Ksocket::Info) {}
};

}  // namespace zantalia
