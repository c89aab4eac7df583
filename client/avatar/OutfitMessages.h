#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/protocol/Fields.h"

namespace zantalia {

// The messages through which outfits travel.

// One item in any of them. Whatever is nothing doesn't travel.
struct OutfitEntry {
    std::string url;  // below the image path
    std::string location;
    int id = 0, rank = 0;
    std::string category = {};                                 // "c" clothes, "s" skin
    std::string status = {};                                   // "w" worn, "c" carried; empty counts as worn
    int duration = 0;                                          // seconds; 0: for good
    std::int64_t worn = 0;                                     // seconds that a timed item has been worn so far
    std::string move = {};                                     // that it teaches
    int a = 0, b = 0, c = 0, facing = 0, state = 0, room = 0;  // where furniture stands

    void fields(const auto& field) {
        field.ifSet(Tag::kDBItemURL, url, Tag::kDBLocation, location, Tag::kDBItemID, id, Tag::kDBRank, rank);
        field.ifSet(Tag::kDBCategory, category, Tag::kDBStatus, status, Tag::kDBDuration, duration, Tag::kDBWorn, worn);
        field.ifSet(Tag::kTagAnimation, move, Tag::kDBPosA, a, Tag::kDBPosB, b, Tag::kDBPosC, c);
        field.ifSet(Tag::kDBfacing, facing, Tag::kDBState, state, Tag::kDBRoom, room);
    }
    bool isWorn() const { return status.empty() || status == "w"; }
    bool operator==(const OutfitEntry&) const = default;
};

// A figure without its clothes: colours as 0xRRGGBB, sizes in thousandths, the place of the eyes in hundredths.
struct OutfitLooks {
    int skinColor = 0, hairColor = 0, eyeColor = 0, eyebrowColor = 0;
    int upperLeg = 1000, lowerLeg = 1000, upperArm = 1000, lowerArm = 1000, overall = 1000, width = 1000;
    int eyeScale = 1000, eyeOffsetX = 0, eyeOffsetY = 0;
    // How far one can change them at the mirror.
    struct Range {
        int least, most;
    };
    static constexpr Range kLimbs{900, 1100}, kHeight{900, 1100}, kWidth{900, 1500}, kEyes{250, 1750},
        kEyePlace{-800, 800};

    void fields(const auto& field) {
        field(Tag::kDBSkinColor, skinColor, Tag::kDBHairColor, hairColor);
        field(Tag::kDBEyeColor, eyeColor, Tag::kDBEyebrowColor, eyebrowColor);
        field(Tag::kDBScaleUpperLeg, upperLeg, Tag::kDBScaleLowerLeg, lowerLeg);
        field(Tag::kDBScaleUpperArm, upperArm, Tag::kDBScaleLowerArm, lowerArm);
        field(Tag::kDBScaleOverall, overall, Tag::kDBScaleWidth, width, Tag::kDBEyeScale, eyeScale);
        field(Tag::kDBEyeOffsetX, eyeOffsetX, Tag::kDBEyeOffsetY, eyeOffsetY);
    }
    bool operator==(const OutfitLooks&) const = default;
};

// What somebody wears and carries, or tries on ("c" takes it off again).
struct ClothesMessage {
    int userid = 0;
    std::vector<OutfitEntry> items = {};
    std::optional<OutfitLooks> looks = {};

    void fields(const auto& field) {
        field(Tag::kTagUser, userid, Tag::kDBItems, items);
        if (field.kReads) field(Tag::kDBAvatars, looks);  // of some servers
        field(Tag::kDBCharacters, looks);
    }
    bool operator==(const ClothesMessage&) const = default;
};

// The faces that a player may choose from.
RECORD(Features, (int, userid, kTagUser), (std::vector<OutfitEntry>, items, kDBItems, anyTag))

// A whole outfit: one that the server keeps, or what the player wears now.
struct OutfitMessage {
    static constexpr int kClothing = 1, kFurniture = 2;
    static constexpr int kDefaultSlot = 99;  // for when the player has nothing on
    static constexpr int kCurrentSlot = 100;
    struct Items {
        std::vector<OutfitEntry> list;
        void fields(const auto& field) { field(Tag::kDBItems, list); }
        bool operator==(const Items&) const = default;
    };

    int type = kClothing;
    int slot = kDefaultSlot;
    int userid = 0;              // 0: the player himself
    std::optional<Items> items;  // none: the message is broken

    void fields(const auto& field) {
        field(Tag::kTagType, type, Tag::kTagSlot, slot, Tag::kTagUser, userid, Tag::kTagItems, items);
    }
    bool operator==(const OutfitMessage&) const = default;
};

// Tells the server which owned items were put on and taken off, and whether all shall hear of it.
RECORD(ClothesChange, (int, rank, kDBRank), (int, itemid, kDBItemID), (std::string, status, kDBStatus),
       (std::optional<int>, a, kDBPosA), (std::optional<int>, b, kDBPosB), (std::optional<int>, c, kDBPosC))
RECORD(UpdateClothes, (bool, fTellAll, kTagClothes), (int, userid, kTagUser),
       (std::vector<ClothesChange>, items, kDBItems))

// A face and a build that the player has chosen. Features are added ("a") and dropped ("d").
RECORD(FeatureChange, (int, itemid, kDBItemID), (std::string, status, kDBStatus))
struct UpdateFeatures {
    int userid = 0;
    OutfitLooks looks;
    std::vector<FeatureChange> items;

    void fields(const auto& field) {
        field(Tag::kTagUser, userid);
        looks.fields(field);
        field(Tag::kDBItems, items);
    }
};

}  // namespace zantalia
