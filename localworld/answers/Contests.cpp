// Contests: which there are, who takes part, who is better, who has won.
#include <algorithm>
#include <set>

#include "client/protocol/ListQuery.h"
#include "localworld/Catalogue.h"
#include "localworld/Contests.h"
#include "localworld/Letters.h"
#include "localworld/Relations.h"
#include "localworld/World.h"
#include "localworld/answers/Runway.h"
#include "localworld/answers/Start.h"
#include "runtime/Chance.h"

namespace localworld {

using runtime::Chance;

namespace {

using zantalia::ContestRecord;
using zantalia::ContestVote;
using zantalia::ContestVotes;

constexpr int kMostRanked = 90;
constexpr std::string_view kAddresses[] = {"/image/contests/entries/", "/image/personal/entries/"};

// What its runway's visitors and the player's own screens ask for.
class ContestDesk : public runtime::Shared {
public:
    ContestDesk(World& world, Ref<Contests> contests)
        : world_(world), contests_(std::move(contests)), known_(contests_->newest()) {}

    void list(Connection& by, const Message& asked) {
        contests_->goOn();
        zantalia::ContestList list{.now = contests_->now()};
        for (int i = 0; i < 2 + Contests::kShown; ++i) {
            ContestRecord record = contests_->record(contests_->newest() - i);
            record.fEntered = contests_->hasEntered(record.dbContestID, by.person()->id());
            (i < 2 ? list.open : list.closed).contests.push_back(record);
        }
        by.answer(asked, list);
    }

    void enter(Connection& by, const Question<zantalia::EnterContest>& asked) {
        const bool fIn = contests_->enter(by.person()->account, asked);
        by.answer(asked, zantalia::ContestEntered{fIn});
        if (fIn) world_.did(*by.person(), "contest(enter)");
    }

    // Nobody judges himself, nor whom he has blocked.
    void offerPairs(Connection& by, const Question<GetCandidates>& asked) {
        const int me = by.person()->id();
        std::vector<Contests::Entry> all = contests_->alive(asked.contestID);
        std::erase_if(
            all, [&](const Contests::Entry& one) { return one.player == me || isBlocked(world_, one.player, me); });
        Chance::shuffle(all, Chance::series());
        const std::size_t wanted = std::size_t(std::clamp(asked.count, 0, zantalia::Candidates::kMostPairs));
        const std::size_t count = std::min(wanted, all.size() / 2);
        zantalia::Candidates reply{asked.contestID, int(count)};
        for (std::size_t i = 0; i < count; ++i) {
            reply.pairs.push_back({{contests_->entrant(all[2 * i], me), contests_->entrant(all[2 * i + 1], me)}});
        }
        by.answer(asked, reply);
    }

    // People vote after their entry, and each pair counts once.
    void vote(Connection& by, const Question<ContestVotes>& asked) {
        const ContestVote vote = asked.votes.empty() ? ContestVote() : asked.votes[0];
        if (!vote.plus || !vote.minus) return;
        const std::int64_t plus = vote.plus->id.to64(), minus = vote.minus->id.to64();
        const Cell own = world_.store().one(
            "SELECT 1 FROM contestEntries WHERE player = ? AND id IN (?, ?)", {by.person()->id(), plus, minus});
        if (!own.isNull()) return;
        if (!voted_.insert({by.person()->id(), std::min(plus, minus), std::max(plus, minus)}).second) return;
        contests_->vote(plus, minus);
        world_.did(*by.person(), "contest(vote)");
    }

    void rank(Connection& by, const Question<zantalia::ListQuery>& asked) {
        const int me = by.person()->id(), contest = asked.valueOf(Tag::kDBContestID).value_or(0);
        const std::vector<Contests::Entry> all =
            contest < contests_->voting() ? contests_->ranking(contest) : std::vector<Contests::Entry>();
        zantalia::Ranking reply{.start = asked.start, .size = asked.size, .filter = asked.filter};
        auto& [total, own, page] = reply.result;
        total = int(all.size());
        const int first = std::clamp(asked.start, 0, total);
        const int last = std::min(total, first + std::clamp(asked.size, 0, kMostRanked));
        for (int i = 0; i < total; ++i) {
            const Contests::Entry& entry = all[std::size_t(i)];
            if (entry.player == me) own.places.push_back({i + 1});
            if (i >= first && i < last) page.entries.push_back(contests_->ranked(entry, me));
        }
        by.answer(asked, reply);
    }

    // Shows what no store has, too: the list says so.
    void showClothes(Connection& by, const Question<ContestClothes>& asked) {
        zantalia::EntrantClothes reply{asked.contestID, asked.entryID};
        for (const Contests::Entry& entry : contests_->ranking(asked.contestID)) {
            if (entry.id != asked.entryID.to64()) continue;
            for (int thing : entry.things) {
                if (world_.catalogue().item(thing)) reply.items.push_back(thing);
            }
        }
        by.answer(asked, reply);
    }

    // Everybody hears of what has just changed, and of nothing else.
    void tellNews() {
        contests_->goOn();
        const int newest = contests_->newest();
        if (std::exchange(known_, newest) == newest) return;
        voted_.clear();
        zantalia::ContestNews changed{.now = contests_->now()};
        for (int i : {0, 1, 2}) changed.contests.push_back(contests_->record(newest - i));
        const Ref<Message> news = messageWith(MsgTag::kTagMessageVotingContestStatus, changed);
        for (const auto& [id, person] : world_.people()) {
            if (person->info) person->info->send(*news);
        }
    }

private:
    World& world_;
    Ref<Contests> contests_;
    int known_;
    std::set<std::tuple<int, std::int64_t, std::int64_t>> voted_;
};

runtime::HttpReply showEntry(Contests& contests, const std::string& path) {
    const std::size_t slash = path.find('/');
    if (slash == path.npos) return {404, ""};
    const std::string file = path.substr(slash + 1);
    const std::string picture = contests.picture(std::atoll(path.c_str()), file);
    if (picture.empty()) return {404, ""};
    return {200, picture, file.ends_with(".jpg") ? "image/jpeg" : "image/png"};
}

}  // namespace

static const World::Entry kContestsAnswers([](World& world) {
    const auto contests = runtime::make<Contests>(world);
    const auto desk = runtime::make<ContestDesk>(world, contests);
    const auto runways = runtime::make<Runways>(world, contests);
    world.on(MsgTag::kTagMessageGetContests, desk, &ContestDesk::list);
    world.on(MsgTag::kTagMessageEnterContest, desk, &ContestDesk::enter);
    world.on(MsgTag::kTagMessageGetCandidates, desk, &ContestDesk::offerPairs);
    world.on(MsgTag::kTagMessageGetHotPlayers, desk, &ContestDesk::rank);
    world.on(MsgTag::kTagMessageContestClothes, desk, &ContestDesk::showClothes);
    world.on(MsgTag::kTagMessageVoteInContest, [desk, runways](Connection& by, const Question<ContestVotes>& asked) {
        if (!by.isTown()) return desk->vote(by, asked);
        runways->vote(*by.person(), asked);
    });
    for (std::string_view address : kAddresses) {
        world.on(std::string(address), [contests, address](const runtime::HttpQuery& query) {
            return unlessKept(query, showEntry(*contests, query.path().substr(address.size())));
        });
    }
    world.onHeartbeat([desk] { desk->tellNews(); });
    world.onCommand("hour", [contests, desk, runways](Person&, const std::string&) {
        contests->skipOne();
        desk->tellNews();
        runways->tellStatus();
    });
});

}  // namespace localworld
