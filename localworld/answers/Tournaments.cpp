// The sister world's tournaments: which there are, who plays, who has won. Tourneys.h has the fee and the prizes.
#include "client/catalog/TourneyRequests.h"
#include "localworld/World.h"
#include "localworld/answers/Players.h"
#include "localworld/games/Tourneys.h"

namespace localworld {
namespace {

constexpr int kHourly = 1;

void listTournaments(World& world, Connection& by, const Question<GetTournaments>& asked) {
    zantalia::TourneyList list;
    if (world.isDazmora() && !asked.fDone) {
        const std::int64_t id = Tourneys::now(), end = Tourneys::endOf(id);
        zantalia::TourneyNews tourney{
            .id = Long::from64(id),
            .gameID = Tourneys::kCasinoGame,
            .bet = Long::from64(Tourneys::kFee),
            .type = kHourly,
            .players = int(Tourneys(world).places(id).size()),
            .winners = int(std::size(Tourneys::kPrizes)),
            .credits = Tourneys::kCredits,
            .start = Tourneys::startOf(id),
            .end = end,
            .done = end};
        int total = 0;
        for (int prize : Tourneys::kPrizes) {
            tourney.prizes.push_back({int(tourney.prizes.size()), Long::fromInt(prize)});
            total += prize;
        }
        tourney.total = Long::fromInt(total);
        list.rows.push_back(tourney);
    }
    by.answer(asked, list);
}

void enterTournament(World& world, Connection& by, const Question<EnterTournament>& asked) {
    const std::int64_t id = asked.contestID.to64();
    Account& account = by.person()->account;
    Tourneys tourneys(world);
    const auto held = tourneys.entry(account.id, id);
    const bool fOver = held ? id != Tourneys::now() || held->status != Tourneys::kEntered : !Tourneys::isOpen(id);
    const Kserror status =
        !world.isDazmora() || (!held && !mayGamble(world, account)) ? Kserror::InsufficientPrivilege
        : fOver                                                     ? Kserror::TooLate
        : held || tourneys.enter(account.id, id)
            ? Kserror::Success
            : Kserror::InsufficientMoney;
    by.answer(asked, zantalia::TourneyEntered{status, Long::from64(account.coins)});
}

void listMine(World& world, Connection& by, const Question<MyTournaments>& asked) {
    Tourneys tourneys(world);
    tourneys.settle();
    zantalia::MyTourneys mine;
    for (const Tourneys::Entry& entry : tourneys.entries(by.person()->id(), asked.count)) {
        const std::vector<Tourneys::Place> places = tourneys.places(entry.tourney);
        const auto me = std::ranges::find(places, by.person()->id(), &Tourneys::Place::user);
        zantalia::MyTourneys::Row row;
        row.id = Long::from64(entry.tourney);
        row.gameid = Tourneys::kCasinoGame;
        row.type = kHourly;
        row.status = entry.tourney == Tourneys::now() ? int(Tourneys::kEntered) : entry.status;
        row.created = entry.created;
        row.end = Tourneys::endOf(entry.tourney);
        if (entry.done) row.done = entry.done;
        row.position = int(me - places.begin()) + 1;
        row.count = int(places.size());
        row.prize = Long::from64(entry.prize);
        mine.rows.push_back(row);
    }
    by.answer(asked, mine);
}

void listScores(World& world, Connection& by, const Question<CurrentTournamentScores>& asked) {
    zantalia::TourneyScores scores;
    for (const Tourneys::Place& place : Tourneys(world).places(asked.contestID.to64())) {
        zantalia::TourneyScores::Row row;
        row.userid = place.user;
        row.itourneyscore = int(scores.rows.size());
        scores.rows.push_back(row);
    }
    by.answer(asked, scores);
}

}  // namespace

static const World::Entry kTournamentsAnswers([](World& world) {
    world.on(MsgTag::kTagMessageGetTournaments, &listTournaments);
    world.on(MsgTag::kTagMessageEnterTournament, &enterTournament);
    world.on(MsgTag::kTagMessageMyTournaments, &listMine);
    world.on(MsgTag::kTagMessageCurrentTournamentScores, &listScores);
    world.onHeartbeat([&world] { Tourneys(world).settle(); });
});

}  // namespace localworld
