#pragma once
#include "client/model/ItemRecord.h"

namespace zantalia {

// Things that change: out of a magic box, back into it, and on to their next form.

// What one owned thing can become, and for how many gems.
RECORD(Evoform, (int, itemid, kDBItemID), (int, gems, kDBGems), (std::string, url, kDBItemURL),
       (std::string, subtype, kDBSubType))
RECORD(Evochoice, (int, itemid, kDBItemID), (int, rank, kDBRank), (std::string, urlParent, kDBItemURL),
       (std::vector<Evoform>, forms, kTagFee))
RECORD(EvochoiceList, (std::vector<Evochoice>, things, kDBItems))

// Which have changed by themselves.
struct EvolvedThings {
    Kserror kserror = Kserror::Success;
    std::vector<int> ranks;
    void fields(const auto& field) {
        field(Tag::kTagStatus, kserror);
        field.each(Tag::kDBItems, Tag::kDBRank, ranks);
    }
};

struct Evolve {
    enum Action { kOpen = 1, kBoxUp };
    int action = kOpen, into = 0;
    OwnedThing thing;
    void fields(const auto& field) {
        field(Tag::kTagAction, action);
        field.ifSet(Tag::kTagItem, into);
        field(Tag::kDBItems, thing);
    }
};
RECORD(EvolveReply, (Kserror, kserror, kTagStatus), (std::optional<ItemRecord>, item, kDBItems),
       (bool, fMore, kTagNext))

}  // namespace zantalia
