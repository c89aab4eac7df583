// Contests: which there are, who takes part, who is better, who has won.
#include "localworld/Contests.h"

#include <algorithm>
#include <set>

#include "client/protocol/ListQuery.h"
#include "localworld/Catalogue.h"
#include "localworld/Dice.h"
#include "localworld/World.h"
#include "localworld/answers/Runway.h"
#include "localworld/answers/answers.h"

namespace localworld {
namespace {

using zantalia::ContestRecord;
using zantalia::ContestVote;
using zantalia::EntrantPair;

constexpr std::size_t kMostPairs = 5;
constexpr int kMostRanked = 90;
constexpr std::string_view kAddresses[] = {"/image/contests/entries/", "/image/personal/entries/"};

// What its runway's visitors and the player's own screens ask for.
class ContestDesk : public runtime::Shared {
public:
    ContestDesk(World& world, Ref<Contests> contests)
        : world_(world), contests_(std::move(contests)), known_(contests_->newest()) {}

    void list(Connection& by, const Message& asked) {
        contests_->goOn();
        auto reply = by.reply(asked);
        reply->addLong(Tag::kTagTime, Long::from64(contests_->now()));
        MessageBody &open = reply->createChild(Tag::kTagOpen), &closed = reply->createChild(Tag::kTagClosed);
        for (int i = 0; i < 2 + Contests::kShown; ++i) {
            MessageBody& group = i < 2 ? open : closed;
            writeRecord(group.createChild(Tag::kDBContests), contests_->record(contests_->newest() - i));
        }
        by.send(*reply);
    }

    void enter(Connection& by, const Message& asked) {
        const bool fIn = contests_->enter(by.person()->account, asked);
        auto reply = by.reply(asked);
        reply->addBoolean(Tag::kDBStatus, fIn);
        by.send(*reply);
        if (fIn) world_.did(*by.person(), "contest(enter)");
    }

    // Nobody judges himself.
    void offerPairs(Connection& by, const Message& asked) {
        const int contest = asked.getInteger(Tag::kDBContestID);
        std::vector<Contests::Entry> all = contests_->alive(contest);
        std::erase_if(all, [&](const Contests::Entry& one) { return one.player == by.person()->id(); });
        for (std::size_t i = all.size(); i > 1; --i) {
            std::swap(all[i - 1], all[std::size_t(dice_.between(0, double(i)))]);
        }
        const std::size_t wanted = std::size_t(std::max(0, asked.getInteger(Tag::kTagSize)));
        const std::size_t count = std::min({wanted, kMostPairs, all.size() / 2});
        auto reply = by.reply(asked);
        reply->addInteger(Tag::kDBContestID, contest);
        reply->addInteger(Tag::kTagSize, count);
        for (std::size_t i = 0; i < count; ++i) {
            EntrantPair{contests_->entrant(all[2 * i]), contests_->entrant(all[2 * i + 1])}.addTo(*reply);
        }
        by.send(*reply);
    }

    // After an entry: each pair counts once.
    void vote(Connection& by, const Message& asked) {
        const MessageBody* body = asked.getBody().getChildByTag(Tag::kTagVote);
        const ContestVote vote = body ? readRecord<ContestVote>(*body) : ContestVote();
        if (!vote.plus || !vote.minus) return;
        const std::int64_t plus = vote.plus->id.to64(), minus = vote.minus->id.to64();
        const Cell own = world_.store().one("SELECT 1 FROM contestEntries WHERE player = ? AND id IN (?, ?)",
                                            {by.person()->id(), plus, minus});
        if (!own.isNull()) return;
        if (!voted_.insert({by.person()->id(), std::min(plus, minus), std::max(plus, minus)}).second) return;
        contests_->vote(plus, minus);
        world_.did(*by.person(), "contest(vote)");
    }

    void rank(Connection& by, const Message& asked) {
        const auto query = readRecord<zantalia::ListQuery>(asked.getBody());
        const int contest = query.valueOf(Tag::kDBContestID).value_or(0);
        const std::vector<Contests::Entry> all =
            contest < contests_->voting() ? contests_->ranking(contest) : std::vector<Contests::Entry>();
        auto reply = by.reply(asked);
        reply->addInteger(Tag::kTagStart, query.start);
        reply->addInteger(Tag::kTagSize, query.size);
        MessageBody& result = reply->createChild(Tag::kTagResult);
        result.addInteger(Tag::kTagTotal, all.size());
        MessageBody &own = result.createChild(Tag::kTagUser), &page = result.createChild(Tag::kTagResult);
        const int first = std::clamp(query.start, 0, int(all.size()));
        const int last = std::min(int(all.size()), first + std::clamp(query.size, 0, kMostRanked));
        for (int i = 0; i < int(all.size()); ++i) {
            const Contests::Entry& entry = all[std::size_t(i)];
            if (entry.player == by.person()->id())
                own.createChild(Tag::kDBContestEntries).addInteger(Tag::kDBPosition, i + 1);
            if (i >= first && i < last) {
                writeRecord(page.createChild(Tag::kDBContestEntries), contests_->ranked(entry));
            }
        }
        writeRecord(reply->createChild(Tag::kTagFilter), query.filter);
        by.send(*reply);
    }

    // Only what a store has can be bought.
    void showClothes(Connection& by, const Message& asked) {
        const int contest = asked.getInteger(Tag::kDBContestID);
        const Long id = asked.getLong(Tag::kDBEntryID);
        auto reply = by.reply(asked);
        reply->addInteger(Tag::kDBContestID, contest);
        reply->addLong(Tag::kDBEntryID, id);
        for (const Contests::Entry& entry : contests_->ranking(contest)) {
            if (entry.id != id.to64()) continue;
            for (int thing : entry.things) {
                const Item* item = world_.catalogue().item(thing);
                if (item && item->fForSale()) reply->createChild(Tag::kDBItems).addInteger(Tag::kDBItemID, thing);
            }
        }
        by.send(*reply);
    }

    // Everybody hears of what has just changed, and of nothing else.
    void tellNews() {
        contests_->goOn();
        const int newest = contests_->newest();
        if (std::exchange(known_, newest) == newest) return;
        voted_.clear();
        auto news = Message::makeMessage(MsgTag::kTagMessageVotingContestStatus);
        news->addLong(Tag::kTagTime, Long::from64(contests_->now()));
        for (int i : {0, 1, 2}) writeRecord(news->createChild(Tag::kDBContests), contests_->record(newest - i));
        for (const auto& [id, person] : world_.people()) {
            if (person->info) person->info->send(*news);
        }
    }

private:
    World& world_;
    Ref<Contests> contests_;
    Dice dice_;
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

void addContests(World& world) {
    const auto contests = runtime::make<Contests>(world);
    const auto desk = runtime::make<ContestDesk>(world, contests);
    const auto runways = runtime::make<Runways>(world, contests);
    const auto on = [&](MsgTag kind, void (ContestDesk::*answer)(Connection&, const Message&)) {
        world.on(kind, [desk, answer](Connection& by, const Message& asked) { (*desk.*answer)(by, asked); });
    };
    on(MsgTag::kTagMessageGetContests, &ContestDesk::list);
    on(MsgTag::kTagMessageEnterContest, &ContestDesk::enter);
    on(MsgTag::kTagMessageGetCandidates, &ContestDesk::offerPairs);
    on(MsgTag::kTagMessageGetHotPlayers, &ContestDesk::rank);
    on(MsgTag::kTagMessageContestClothes, &ContestDesk::showClothes);
    world.on(MsgTag::kTagMessageVoteInContest, [desk, runways](Connection& by, const Message& asked) {
        if (!by.isTown()) return desk->vote(by, asked);
        runways->vote(*by.person(), asked);
    });
    for (std::string_view address : kAddresses) {
        world.on(std::string(address), [contests, address](const runtime::HttpQuery& query) {
            return showEntry(*contests, query.path().substr(address.size()));
        });
    }
    world.onHeartbeat([desk] { desk->tellNews(); });
    world.onCommand("hour", [contests, desk, runways](Person&, const std::string&) {
        contests->skipHour();
        desk->tellNews();
        runways->tellStatus();
    });
}

}  // namespace localworld
