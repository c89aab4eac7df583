#pragma once
#include "client/catalog/Tourney.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

RECORD(TourneyList, (std::vector<TourneyNews>, rows, kDBTournaments))

class SretvalTournaments : public Sretval {
public:
    SretvalTournaments(Sreq& sreq, const MessageBody& body) : Sretval(sreq) {
        for (const TourneyNews& row : readRecord<TourneyList>(body).rows)
            rgtourney.push_back(Tourney::fromMessage(row));
    }
    TourneyMan::List rgtourney;
};

class SreqGetTournaments : public SreqFor<SretvalTournaments> {
public:
    explicit SreqGetTournaments(bool fFinished = false)
        : SreqFor(MsgTag::kTagMessageGetTournaments, Ksocket::Info, Repeat::AfterReconnect) {
        write(GetTournaments(fFinished));
    }
};

struct TourneyEntered {
    Kserror kserror = Kserror::Success;
    Long money;
    void fields(const auto& field) { field(Tag::kTagStatus, kserror, Tag::kTagMoney, money); }
};

class SreqEnterTournament : public SreqFor<SretvalOf<TourneyEntered>> {
public:
    explicit SreqEnterTournament(const IdTourney& id) : SreqFor(MsgTag::kTagMessageEnterTournament, Ksocket::Info) {
        write(EnterTournament(id.v()));
    }
};

// What the player has played, the latest first.
struct MyTourneys {
    struct Row {
        Long id;
        int gameid = 0, type = 0, status = 0;
        std::int64_t created = 0, end = 0;
        std::optional<std::int64_t> done = {};  // when he has played all
        int position = 0, count = 0;
        Long prize;
        void fields(const auto& field) {
            field(Tag::kDBContestID, id, Tag::kDBGameID, gameid, Tag::kDBType, type, Tag::kDBStatus, status);
            field(Tag::kDBCreated, created, Tag::kDBDone, done, Tag::kDBEnd, end, Tag::kDBPosition, position);
            field(Tag::kDBCount, count, Tag::kDBPrize, prize);
        }
    };
    std::vector<Row> rows;
    void fields(const auto& field) { field(Tag::kDBTournaments, rows); }
};

class SreqMyTournaments : public SreqFor<SretvalOf<MyTourneys>> {
public:
    explicit SreqMyTournaments(int count)
        : SreqFor(MsgTag::kTagMessageMyTournaments, Ksocket::Info, Repeat::AfterReconnect) {
        write(MyTournaments(count));
    }
};

struct TourneyScores {
    struct Row : Tourneyscore {
        void fields(const auto& field) { field(Tag::kDBID, userid, Tag::kDBPosition, itourneyscore); }
    };
    std::vector<Row> rows;
    void fields(const auto& field) { field(Tag::kDBUsers, rows); }
};

}  // namespace zantalia
