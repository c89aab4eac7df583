#pragma once
#include <stdexcept>

#include "client/protocol/Fields.h"

namespace zantalia {

// What players keep under a name: clothes, or the furniture of a room.
enum class Koutfit { Clothing = 1, Condo = 2 };

// Here slots count from 0, on the server from 1 for clothes and from 101 for rooms. Throw for any other kind.
inline int denormalizeSlot(int islot, Koutfit koutfit) {
    if (koutfit == Koutfit::Clothing) return islot + 1;
    if (koutfit == Koutfit::Condo) return islot + 101;
    throw std::runtime_error("Uknown koutfit");
}
inline int normalizeSlot(int serverSlot, Koutfit koutfit) { return serverSlot - denormalizeSlot(0, koutfit); }

// How the server lists a kept outfit.
struct SavedOutfit {
    std::string name;
    int type = 0, slot = 0;  // as the server counts them
    std::int64_t id = 0;     // newer ones have larger ones
    std::optional<std::string> picture;
    std::string version = "0";  // of the picture

    void fields(const auto& field) {
        field(Tag::kDBName, name, Tag::kDBType, type, Tag::kDBSlot, slot, Tag::kDBID, id, Tag::kDBURL, picture);
        field(Tag::kDBImageVersion, version);
    }
    Koutfit koutfit() const { return Koutfit(type); }
    int islot() const { return normalizeSlot(slot, koutfit()); }
    bool operator==(const SavedOutfit&) const = default;
};

struct OutfitNames {
    struct Group {
        std::vector<SavedOutfit> outfits;
        void fields(const auto& field) { field.anyTag(Tag::kTagItems, outfits); }
    };
    Group group;
    void fields(const auto& field) { field(Tag::kTagGroup, group); }
};

constexpr int kMostOutfits = 75, kMostArrangements = 10, kLongestOutfitName = 32;
constexpr int kOutfitsOnProfile = 10;  // the first ones
// The server takes the first free slot, unless the player has chosen one.
RECORD(SaveOutfit, (bool, fSaveImage, kTagImage), (std::string, name, kTagName), (int, type, kTagType),
       (int, userid, kTagUser), (bool, fAnySlot, kTagAutoSlots), (std::optional<int>, slot, kTagSlot))

// In place of bad words the server offers another name.
RECORD(SaveOutfitReply, (Kserror, kserror, kTagStatus), (int, slot, kTagSlot), (std::string, name, kTagName))

}  // namespace zantalia
