#pragma once
#include <map>
#include <string>

#include "client/protocol/Fields.h"

namespace zantalia {

// A home, a crew or a player in a list of the directory.
struct DirectoryEntry {
    int userID = 0;  // or the crew
    std::string name, description;
    std::string picture;   // the folder of its pictures, below the personal address
    std::string approved;  // of a crew's badge, below the crews' address
    int version = 0;
    bool online = false;
    int rating = 0, count = 0;  // hundredths of a star, and how many people say so
    int size = 0, serverID = 0, users = 0, state = 0;
    std::int64_t value = 0, number = 0;

    // --- what the directory adds ---
    int dpIndex = 0;   // its place in the list
    std::string type;  // "condo", "crew" or "players"
    std::string imageUrl, headImageUrl;

    void fields(const auto& field) {
        field(Tag::kDBUserId, userID, Tag::kDBName, name, Tag::kDBDescription, description);
        field(Tag::kDBThumbnailURL, picture, Tag::kDBApproved, approved, Tag::kDBImageVersion, version);
        field(Tag::kDBOnline, online, Tag::kDBRating, rating, Tag::kDBCount, count, Tag::kTagSize, size);
        field(Tag::kDBCondoServerID, serverID, Tag::kDBUsers, users, Tag::kDBState, state, Tag::kDBValue, value);
        field(Tag::kDBNumber, number);
    }
};

// A part of a list, and where in it the reader's own entry stands.
RECORD(DirectoryPart, (int, total, kTagTotal), (int, own, kTagUser),
       (std::vector<DirectoryEntry>, entries, kDBUsers, anyTag))
RECORD(DirectoryReply, (int, start, kTagStart), (std::optional<DirectoryPart>, result, kTagResult))

// By what lists are sorted.
struct DirectorySort {
    enum : int {
        kRating = 1,
        kValue,
        kActive,
        kModified,
        kCrewElevated,
        kCrewBig,
        kCrewFresh,
        kDuelsToday,
        kDuelsOfWeek
    };
};

}  // namespace zantalia
