#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/protocol/Message.h"

namespace zantalia {

// The five messages through which outfits travel. Item addresses are relative: without the path of images.

// Where furniture stands.
struct OutfitPlace {
    std::int32_t a = 0, b = 0, c = 0;
    std::int32_t facing = 0, state = 0, room = 0;
    bool operator==(const OutfitPlace&) const = default;
};

// One item in any of them. Each message writes the fields it has.
struct OutfitEntry {
    std::string url;
    std::string location;
    std::int32_t id = 0;
    std::int32_t rank = 0;
    std::string category = {};  // "c" clothes, "s" skin
    std::string status = {};    // "w" worn, "c" carried; empty counts as worn
    std::int32_t duration = 0;  // seconds; 0: for good
    std::int64_t worn = 0;      // seconds that a timed item has been worn so far
    std::optional<OutfitPlace> place = {};

    bool isWorn() const { return status.empty() || status == "w"; }
    bool operator==(const OutfitEntry&) const = default;
};

// A figure without its clothes.
struct OutfitLooks {
    std::int32_t skinColor = 0, eyeColor = 0, hairColor = 0, eyebrowColor = 0;  // 0xRRGGBB
    double upperLeg = 1, lowerLeg = 1, upperArm = 1, lowerArm = 1, overall = 1, width = 1;
    double eyeScale = 1, eyeOffsetX = 0, eyeOffsetY = 0;

    void read(const MessageBody& body);
    void write(MessageBody& body) const;
    bool operator==(const OutfitLooks&) const = default;
};

// What somebody wears and carries: the answer to a question, or news of a change.
struct ClothesMessage {
    std::int32_t userid = 0;
    std::vector<OutfitEntry> items;
    std::optional<OutfitLooks> looks;

    static ClothesMessage read(const MessageBody& body);
    void write(MessageBody& body) const;
    Ref<Message> toMessage(bool fChanged = false) const;
    bool operator==(const ClothesMessage&) const = default;
};

// What somebody tries on in a store, for all in the room to see.
struct TryClothesMessage {
    std::int32_t userid = 0;
    std::vector<OutfitEntry> items;  // "c" takes it off again

    static TryClothesMessage read(const MessageBody& body);
    void write(MessageBody& body) const;
    Ref<Message> toMessage() const;
    bool operator==(const TryClothesMessage&) const = default;
};

// A whole outfit: the one the server keeps for when the player has nothing on, or what he wears now.
struct OutfitMessage {
    static constexpr std::int32_t kClothing = 1;
    static constexpr std::int32_t kDefaultSlot = 99;
    static constexpr std::int32_t kCurrentSlot = 100;

    std::int32_t type = kClothing;
    std::int32_t slot = kDefaultSlot;
    std::int32_t userid = 0;                        // 0: the player himself
    std::optional<std::vector<OutfitEntry>> items;  // none: the message is broken

    static OutfitMessage read(const MessageBody& body);
    void write(MessageBody& body) const;
    Ref<Message> toMessage() const;
    static std::vector<OutfitEntry> readItems(const MessageBody& items);
    bool operator==(const OutfitMessage&) const = default;
};

// Tells the server which owned items were put on and taken off.
struct UpdateClothesMessage {
    std::int32_t userid = 0;
    std::vector<OutfitEntry> items;  // rank, id and status

    static UpdateClothesMessage read(const MessageBody& body);
    void write(MessageBody& body) const;  // added to what a typed request holds already
    Ref<Message> toMessage() const;
    bool operator==(const UpdateClothesMessage&) const = default;
};

}  // namespace zantalia
