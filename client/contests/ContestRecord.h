#pragma once
#include <string>
#include <vector>

#include "client/protocol/Fields.h"
#include "client/protocol/Message.h"

namespace zantalia {

// A contest as the server tells of it. Times are milliseconds since 1970, on the server's clock.
struct ContestRecord {
    enum Status { kOpen = 2, kVoting = 4, kFinished = 5 };  // any other is shown to nobody
    enum Kind { FASHIONTYPE = 1, PHOTOTYPE = 2 };
    static constexpr int kVotingRounds = 12;

    int dbContestID = 0, dbStatus = 0, dbKind = 0;
    int dbEntrants = 0, dbAlive = 0, dbRound = 0, dbRounds = 0;
    std::int64_t dbEntryStart = 0, dbEntryEnd = 0, dbVotingStart = 0, dbVotingEnd = 0;
    std::string dbTitle, dbDescription;  // keys of the texts, or words as they stand
    int dbCoins = 0;                     // to take part

    // In the folder of each entry.
    const char* pictureFile() const { return dbKind == PHOTOTYPE ? "photo.jpg" : "body.png"; }

    void fields(const auto& field) {
        field(Tag::kDBContestID, dbContestID, Tag::kDBStatus, dbStatus, Tag::kDBEntrants, dbEntrants);
        field(Tag::kDBAlive, dbAlive, Tag::kDBRound, dbRound, Tag::kDBRounds, dbRounds);
        field(Tag::kDBEntryStart, dbEntryStart, Tag::kDBEntryEnd, dbEntryEnd, Tag::kDBVotingStart, dbVotingStart);
        field(Tag::kDBVotingEnd, dbVotingEnd, Tag::kDBKind, dbKind, Tag::kDBTitle, dbTitle, Tag::kDBCoins, dbCoins);
        field(Tag::kDBDescription, dbDescription);
    }
};

struct Entrant {
    int userid = 0;
    Long entryID;
    std::string entryName, caption, entryURL;  // the folder of its pictures, below the contests' address

    void fields(const auto& field) {
        field(Tag::kDBUserId, userid, Tag::kDBEntryID, entryID, Tag::kDBName, entryName, Tag::kDBWhitelist, caption);
        field(Tag::kDBEntryURL, entryURL);
    }
};

// Two entries to choose from.
struct EntrantPair {
    Entrant entrantOne, entrantTwo;

    // Of a reply to GetCandidates; what lacks an entrant is left out. Tags of the children don't count.
    static std::vector<EntrantPair> readAll(const Message& message) {
        std::vector<EntrantPair> pairs;
        for (const MessageBody* pair : message.children()) {
            if (pair->getNumberChildren() < 2) continue;
            pairs.push_back({readRecord<Entrant>(*pair->getChild(0)), readRecord<Entrant>(*pair->getChild(1))});
        }
        return pairs;
    }
    void addTo(Message& message) const {
        MessageBody& pair = message.createChild(Tag::kDBContestEntries);
        writeRecord(pair.createChild(Tag::kDBContestEntries), entrantOne);
        writeRecord(pair.createChild(Tag::kDBContestEntries), entrantTwo);
    }
};

// Who voted, and for which of the two; the votes for neither have no entries.
struct ContestVote {
    struct Entry {
        Long id;
        void fields(const auto& field) { field(Tag::kDBEntryID, id); }
    };
    int userid = 0;
    std::optional<Entry> plus, minus;

    void fields(const auto& field) { field(Tag::kTagUser, userid, Tag::kTagPlus, plus, Tag::kTagMinus, minus); }
};

// A place in a ranking.
struct RankedEntry {
    std::string contestantName, entryURL, picture, description;  // both folders lie below the personal address
    Long entryID;
    int userID = 0;

    void fields(const auto& field) {
        field(Tag::kDBName, contestantName, Tag::kDBEntryID, entryID, Tag::kDBEntryURL, entryURL);
        field(Tag::kDBUserId, userID, Tag::kDBThumbnailURL, picture, Tag::kDBDescription, description);
    }
};

}  // namespace zantalia
