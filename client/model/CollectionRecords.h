#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {

constexpr double kCollectionDiscount = 0.2;  // on what is missing of a collection

enum class Klock { Unlocked = 1, UnlockedNext, Completed };

// An outfit that belongs together. Whole, it earns coins every day.
struct Coll {
    Long idColl, idGroup;  // of itself and of its stage
    int citemOwned = 0, citemTotal = 0;
    Klock klock = Klock::Unlocked;
    int ccoinPerDay = 0;
    std::string url, name;

    bool fComplete() const { return klock == Klock::Completed; }
    void fields(const auto& field) {
        field(Tag::kDBCollectionID, idColl, Tag::kDBGroupID, idGroup, Tag::kDBCount, citemOwned);
        field(Tag::kDBTotal, citemTotal, Tag::kDBStatus, klock, Tag::kDBCoinsPerDay, ccoinPerDay, Tag::kDBURL, url);
        field(Tag::kDBName, name);
    }
};

// Some outfits, and the prize for all of them.
struct Stg {
    Long idGroup;
    int level = 0;
    Klock klock = Klock::Unlocked;
    int itemidAward = 0;
    std::string urlAward, nameAward;  // a key of the texts
    bool fPlayerHasAward = false;
    std::vector<Coll> rgcoll;

    void fields(const auto& field) {
        field(Tag::kDBGroupID, idGroup, Tag::kDBLevel, level, Tag::kDBStatus, klock, Tag::kDBItemID, itemidAward);
        field(Tag::kDBItemURL, urlAward, Tag::kDBName, nameAward, Tag::kDBReward, fPlayerHasAward);
    }
};
RECORD(CollectionList, (int, userid, kTagUser), (std::vector<Stg>, stages, kDBGroups),
       (std::vector<Coll>, outfits, kDBCollections))

// What belongs to one outfit, and how many the player has of it. A thing in several colours is one object.
RECORD(CollectionThing, (int, itemid, kDBItemID), (int, owned, kDBID), (int, object, kDBObjectID))
RECORD(CollectionThings, (int, userid, kTagUser), (std::vector<CollectionThing>, things, kDBItems, anyTag))

// The player has got something of some outfits; the award is given for the whole stage, 0 for none.
RECORD(CollectionChange, (Long, idColl, kDBCollectionID), (int, citemOwned, kDBCount), (bool, fCompleted, kTagEnd),
       (int, itemidAward, kDBItemID))
RECORD(CollectionChanges, (std::vector<CollectionChange>, changes, kDBCollections, anyTag),
       (std::optional<int>, ccoinPerDay, kDBCoinsPerDay))

}  // namespace zantalia
