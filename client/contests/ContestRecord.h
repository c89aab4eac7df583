#pragma once
#include <string>
#include <vector>

#include "client/protocol/Fields.h"
#include "client/protocol/Message.h"

namespace zantalia {

// A contest as the server tells of it. Times are milliseconds since 1970, on the server's clock.
struct ContestRecord {
    enum Status { kOpen = 2, kVoting = 4, kFinished = 5 };  // any other is shown to nobody
    enum Kind { kFashion = 1, kPhoto = 2 };
    static constexpr int kVotingRounds = 12;

    int id = 0, status = 0, kind = 0;
    int entrants = 0, alive = 0, round = 0, rounds = 0;
    std::int64_t entryStart = 0, entryEnd = 0, votingStart = 0, votingEnd = 0;
    std::string title, description;  // keys of the texts, or words as they stand
    int coins = 0;                   // to take part

    // In the folder of each entry.
    const char* pictureFile() const { return kind == kPhoto ? "photo.jpg" : "body.png"; }

    void fields(const auto& field) {
        field(Tag::kDBContestID, id);
        field(Tag::kDBStatus, status);
        field(Tag::kDBEntrants, entrants);
        field(Tag::kDBAlive, alive);
        field(Tag::kDBRound, round);
        field(Tag::kDBRounds, rounds);
        field(Tag::kDBEntryStart, entryStart);
        field(Tag::kDBEntryEnd, entryEnd);
        field(Tag::kDBVotingStart, votingStart);
        field(Tag::kDBVotingEnd, votingEnd);
        field(Tag::kDBKind, kind);
        field(Tag::kDBTitle, title);
        field(Tag::kDBCoins, coins);
        field(Tag::kDBDescription, description);
    }
};

struct Entrant {
    int userid = 0;
    Long entry;
    std::string name, caption, folder;  // the folder lies below the contests' address

    void fields(const auto& field) {
        field(Tag::kDBUserId, userid);
        field(Tag::kDBEntryID, entry);
        field(Tag::kDBName, name);
        field(Tag::kDBWhitelist, caption);
        field(Tag::kDBEntryURL, folder);
    }
};

// Two entries to choose from.
struct EntrantPair {
    Entrant one, two;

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
        writeRecord(pair.createChild(Tag::kDBContestEntries), one);
        writeRecord(pair.createChild(Tag::kDBContestEntries), two);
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

    void fields(const auto& field) {
        field(Tag::kTagUser, userid);
        field(Tag::kTagPlus, plus);
        field(Tag::kTagMinus, minus);
    }
};

// A place in a ranking.
struct RankedEntry {
    std::string name, folder, picture, caption;  // both folders lie below the personal address
    Long entry;
    int userid = 0;

    void fields(const auto& field) {
        field(Tag::kDBName, name);
        field(Tag::kDBEntryID, entry);
        field(Tag::kDBEntryURL, folder);
        field(Tag::kDBUserId, userid);
        field(Tag::kDBThumbnailURL, picture);
        field(Tag::kDBDescription, caption);
    }
};

}  // namespace zantalia
