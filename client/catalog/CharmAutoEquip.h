#pragma once
#include <vector>

#include "client/protocol/Fields.h"

namespace zantalia {

constexpr int kCharmsWorn = 4;  // at once, at most

// What the player has settled on charms that are worn by themselves.
struct CharmAutoEquip {
    enum Action { kRead = 1, kWrite = 2 };
    int action = kRead;
    int groupSize = 0, largestGroup = 0;  // how many of a kind at once
    bool fFood = false;
    struct Excluded {
        int itemid = 0;
        void fields(const auto& field) { field(Tag::kDBItemID, itemid); }
    };
    std::vector<Excluded> never;

    void fields(const auto& field) {
        field(Tag::kTagAction, action, Tag::kDBCount, groupSize, Tag::kDBAutomatic, fFood, Tag::kDBItems, never);
        field(Tag::kDBTotal, largestGroup);
    }
};

}  // namespace zantalia
