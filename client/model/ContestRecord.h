#pragma once
#include <string>
#include <vector>

#include "client/protocol/ListQuery.h"

namespace zantalia {

// A contest as the server tells of it. Times are milliseconds since 1970, on the server's clock.
struct ContestRecord {
    enum Status { kOpen = 2, kVoting = 4, kFinished = 5 };  // any other is shown to nobody
    enum Kind { FASHIONTYPE = 1, PHOTOTYPE = 2 };
    static constexpr int kVotingRounds = 12;
    static constexpr int kLongestTitle = 50;  // of a photo in it

    int dbContestID = 0, dbStatus = 0, dbKind = 0;
    int dbEntrants = 0, dbAlive = 0, dbRound = 0, dbRounds = 0;
    std::int64_t dbEntryStart = 0, dbEntryEnd = 0, dbVotingStart = 0, dbVotingEnd = 0;
    std::string dbTitle, dbDescription;  // keys of the texts, or words as they stand
    int dbCoins = 0;                     // to take part
    bool fEntered = false;               // by whoever asks for the list

    // In the folder of each entry.
    const char* pictureFile() const { return dbKind == PHOTOTYPE ? "photo.jpg" : "body.png"; }

    void fields(const auto& field) {
        field(Tag::kDBContestID, dbContestID, Tag::kDBStatus, dbStatus, Tag::kDBEntrants, dbEntrants);
        field(Tag::kDBAlive, dbAlive, Tag::kDBRound, dbRound, Tag::kDBRounds, dbRounds);
        field(Tag::kDBEntryStart, dbEntryStart, Tag::kDBEntryEnd, dbEntryEnd, Tag::kDBVotingStart, dbVotingStart);
        field(Tag::kDBVotingEnd, dbVotingEnd, Tag::kDBKind, dbKind, Tag::kDBTitle, dbTitle, Tag::kDBCoins, dbCoins);
        field(Tag::kDBDescription, dbDescription);
        field.ifSet(Tag::kTagPlayer, fEntered);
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

constexpr int kRunwayPopcorn = 24599;  // the town gives some to all who watch

// Two entries to choose from.
RECORD(EntrantPair, (std::vector<Entrant>, entrants, kDBContestEntries, anyTag))
struct Candidates {
    static constexpr int kTimeBetweenCandidatesInSeconds = 20;  // on the runway, to vote on a pair
    static constexpr int kMostPairs = 3;                        // at once: so many does a new entrant judge

    int contest = 0, count = 0;
    std::vector<EntrantPair> pairs;
    std::optional<int> secondsLeft;  // for who comes to the runway while a pair stands there

    // What lacks an entrant is left out.
    std::vector<EntrantPair> wholePairs() const {
        std::vector<EntrantPair> whole = pairs;
        std::erase_if(whole, [](const EntrantPair& pair) { return pair.entrants.size() < 2; });
        return whole;
    }
    void fields(const auto& field) {
        field(Tag::kDBContestID, contest, Tag::kTagSize, count, Tag::kTagTime, secondsLeft);
        field.anyTag(Tag::kDBContestEntries, pairs);
    }
};

// Who voted, and for which of the two; the votes for neither have no entries.
RECORD(VotedEntry, (Long, id, kDBEntryID))
RECORD(ContestVote, (int, userid, kTagUser), (std::optional<VotedEntry>, plus, kTagPlus),
       (std::optional<VotedEntry>, minus, kTagMinus))
// On the runway it also says whether there is one for whom he voted.
RECORD(ContestVotes, (int, contest, kDBContestID), (std::optional<bool>, fForOne, kTagStatus),
       (std::vector<ContestVote>, votes, kTagVote, anyTag))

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
struct Ranking {
    RECORD(Place, (int, position, kDBPosition))
    RECORD(Own, (std::vector<Place>, places, kDBContestEntries, anyTag))  // none for who has not entered
    RECORD(Page, (std::vector<RankedEntry>, entries, kDBContestEntries, anyTag))
    RECORD(Result, (int, total, kTagTotal), (Own, own, kTagUser, first), (Page, page, kTagResult, second))

    int start = 0, size = 0;
    Result result;
    ListQuery::Filter filter;  // as it was asked for

    void fields(const auto& field) {
        field(Tag::kTagStart, start, Tag::kTagSize, size, Tag::kTagResult, result, Tag::kTagFilter, filter);
    }
};

// --- all contests ---

// Those that have changed.
RECORD(ContestNews, (std::int64_t, now, kTagTime), (std::vector<ContestRecord>, contests, kDBContests))
RECORD(ContestGroup, (std::vector<ContestRecord>, contests, kDBContests))
RECORD(ContestList, (std::int64_t, now, kTagTime), (ContestGroup, open, kTagOpen), (ContestGroup, closed, kTagClosed))

RECORD(EnterContest, (int, contest, kDBContestID), (int, kind, kDBKind), (std::string, caption, kDBDescription, ifSet),
       (std::optional<Long>, photo, kDBPhotoID))
RECORD(ContestEntered, (bool, fIn, kDBStatus))

RECORD(ReportEntry, (int, type, kTagType), (int, userid, kDBUserId), (int, contest, kDBContestID),
       (Long, entry, kTagTarget), (int, category, kTagCategory))

// What an entrant wears.
struct EntrantClothes {
    int contest = 0;
    Long entry;
    std::vector<int> items = {};

    void fields(const auto& field) {
        field(Tag::kDBContestID, contest, Tag::kDBEntryID, entry);
        field.eachAnyTag(Tag::kDBItems, Tag::kDBItemID, items);
    }
};

}  // namespace zantalia
