#include "client/model/CrewRanks.h"

#include "client/boot/Interface.h"
#include "client/core/PlayerReset.h"
#include "client/model/MessageHandlerCaches.h"
#include "client/model/Pcache.h"
#include "client/protocol/Message.h"

namespace zantalia {

namespace {

constexpr int kWholeTable = 5;  // every crew has five ranks

struct RankStatus : Params {
    RankStatus(Kserror status, int userid) : kserror(status), userid(userid) {}
    Kserror kserror;
    int userid;
};
// Its own class for each kind of question: replies of different kinds never mix.
struct TableRequest : ServerRequestFor<ParamsCrewRanks> {
    using ServerRequestFor::ServerRequestFor;
};
struct OwnRankRequest : ServerRequestFor<ParamsCrewRanks> {
    using ServerRequestFor::ServerRequestFor;
};
template <int kind>
struct RankChange : ServerRequest {
    using Function = std::function<void(RankStatus*)>;
    explicit RankChange(Function callback) : function(std::move(callback)) {}
    void call(Params* params) override { function(dynamic_cast<RankStatus*>(params)); }
    Function function;
};
using TableChange = RankChange<0>;
using MemberChange = RankChange<1>;
using BootRequest = RankChange<2>;

struct CrewRanksCache {
    std::map<int, Ref<CrewRanks>> tables;
    Ref<ServerRequestQueue> requests = makeCacheQueue();
};

CrewRanksCache& crewRanksCache() {
    static auto& cache = *new CrewRanksCache;
    return cache;
}

template <class Change>
void completeChange(Kserror status, int userid = 0) {
    if (auto request = crewRanksCache().requests->take<Change>()) {
        request->doCallback(runtime::make<RankStatus>(status, userid).get());
    }
}

const PlayerReset::Entry kForgetCrewRanks(&CacheCrewRanks::reset);

}  // namespace

CrewRanks::CrewRanks(int crew, std::vector<CrewRank> given) : crewID(crew), numRanks(int(given.size())) {
    if (numRanks == 1) singleRank = given[0].rank;
    for (CrewRank& one : given) ranks[one.rank] = std::move(one);
}

std::vector<CrewRank> CrewRanks::list() const {
    std::vector<CrewRank> all;
    for (const auto& [rank, one] : ranks) {
        all.push_back(one);
        all.back().rank = rank;
    }
    return all;
}

void CrewRanks::mergeRanks(const CrewRanks& cr) {
    if (cr.crewID == crewID && cr.ranks.size() == 1) ranks[cr.ranks.begin()->first] = cr.ranks.begin()->second;
}

bool CrewRanks::getBooleanProperty(int rank, const std::string& property) const {
    const auto found = ranks.find(rank);
    if (found == ranks.end()) return false;
    const auto may = found->second.may.find(property);
    return may != found->second.may.end() && may->second;
}

std::string CrewRanks::getName(int rank) const {
    const auto found = ranks.find(rank);
    return (found == ranks.end() ? CrewRank() : found->second).name;
}

std::vector<int> CrewRanks::getPromotableRanks(int userRank, int targetRank) const {
    std::vector<int> possible;
    if (targetRank == 1 || targetRank < userRank) return possible;
    for (int rank = std::max(1, userRank); rank <= numRanks; ++rank) {
        if (rank > targetRank && !getBooleanProperty(userRank, DEMOTE)) continue;
        if (rank < targetRank && !getBooleanProperty(userRank, PROMOTE)) continue;
        possible.push_back(rank);
    }
    return possible;
}

void CrewRanks::getMyBooleanProperty(std::string property, Callback<void(bool)> callback) {
    CacheCrewRanks::ensureUserRankAndCrew(
        {callback, [property = std::move(property), callback](ParamsCrewRanks* params) {
             callback(params && params->crewRanks && params->crewRanks->getBooleanProperty(params->userRank, property));
         }});
}

void CacheCrewRanks::ensureUserRankAndCrew(Function callback) {
    if (!Pcache::playerMe()) {
        return Pcache::ensurePlayer(
            {Interface::userID()},
            {callback,
             [callback](ParamsGetPlayerInfo* params) {
                 if (!params) return callback(nullptr);
                 ensureUserRankAndCrew(callback);
             }},
            true);
    }
    constexpr int kOwnRank = 3;
    crewRanksCache().requests->ask(
        runtime::make<OwnRankRequest>(std::move(callback)),
        [crew = Pcache::playerMe()->crewID] { return MessageHandlerCaches::instance().requestRanks(crew, kOwnRank); },
        Repeat::AfterReconnect);
}

void CacheCrewRanks::ensureMyRanks(int crewID, Function callback, bool forceClear) {
    auto& tables = crewRanksCache().tables;
    if (forceClear) tables.erase(crewID);
    const auto held = tables.find(crewID);
    if (held != tables.end() && held->second->getNumRanks() == kWholeTable) {
        return callback(runtime::make<ParamsCrewRanks>(held->second).get());
    }
    constexpr int kAllRanks = 1;
    crewRanksCache().requests->ask(
        runtime::make<TableRequest>(std::move(callback)),
        [=] { return MessageHandlerCaches::instance().requestRanks(crewID, kAllRanks); }, Repeat::AfterReconnect);
}

void CacheCrewRanks::setRank(Ref<CrewRanks> cr, Callback<void(bool)> callback) {
    crewRanksCache().requests->ask(
        runtime::make<TableChange>([callback](RankStatus* status) { callback(status && status->kserror.fSuccess()); }),
        [cr] { return MessageHandlerCaches::instance().setRank(*cr); }, Repeat::AfterReconnect);
}

void CacheCrewRanks::setRankForUser(int rank, int userid, Callback<void(Kserror)> callback) {
    crewRanksCache().requests->ask(
        runtime::make<MemberChange>([callback](RankStatus* status) {
            callback(status ? status->kserror : Kserror::BadConnection);
        }),
        [=] { return MessageHandlerCaches::instance().requestChangeCrewRank(rank, userid); }, Repeat::Never);
}

void CacheCrewRanks::bootFromCrew(int userid, Callback<void(Kserror, int)> callback) {
    crewRanksCache().requests->ask(
        runtime::make<BootRequest>([callback, userid](RankStatus* status) {
            callback(status ? status->kserror : Kserror::BadConnection, status ? status->userid : userid);
        }),
        [userid] { return MessageHandlerCaches::instance().boot(userid); }, Repeat::Never);
}

void CacheCrewRanks::receivedCrewRanks(Ref<CrewRanks> cr) {
    crewRanksCache().tables[cr->crewID] = cr;
    if (auto request = crewRanksCache().requests->take<TableRequest>()) {
        request->doCallback(runtime::make<ParamsCrewRanks>(cr).get());
    }
}

void CacheCrewRanks::receivedUserRankAndCrew(Ref<CrewRanks> cr, int userRank, int userCrewID) {
    auto& tables = crewRanksCache().tables;
    if (userCrewID != 0) {
        const auto [held, fNew] = tables.try_emplace(userCrewID, cr);
        if (!fNew) held->second->mergeRanks(*cr);
    }
    auto request = crewRanksCache().requests->take<OwnRankRequest>();
    if (!request) return;
    const auto held = tables.find(userCrewID);
    request->doCallback(runtime::make<ParamsCrewRanks>(held == tables.end() ? nullptr : held->second, userRank).get());
}

void CacheCrewRanks::onSetRank(bool b) { completeChange<TableChange>(b ? Kserror::Success : Kserror::UnexpectedError); }

void CacheCrewRanks::handleRankSet(const StatusReply& news) { completeChange<MemberChange>(news.kserror); }

void CacheCrewRanks::onBoot(const BootedMember& news) { completeChange<BootRequest>(news.kserror, news.userid); }

void CacheCrewRanks::reset() {
    crewRanksCache().requests->failAll();
    crewRanksCache().tables.clear();
}

}  // namespace zantalia
