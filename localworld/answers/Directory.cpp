// The directory: homes, crews and players, by what one looks for.
#include "localworld/answers/Directory.h"

#include <algorithm>

#include "client/condo/HomeMessages.h"
#include "client/directory/DirectoryEntry.h"
#include "client/protocol/ListQuery.h"
#include "localworld/Catalogue.h"
#include "localworld/Crews.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Homes.h"
#include "localworld/Relations.h"
#include "localworld/World.h"
#include "localworld/answers/Crews.h"

namespace localworld {
namespace {

using runtime::Json;
using zantalia::DirectoryEntry;
using zantalia::DirectoryPart;
using zantalia::DirectoryReply;
using zantalia::DirectorySort;
using zantalia::ListQuery;

constexpr int kGemInCoins = 20, kMostEntries = 100;

struct Listed {
    DirectoryEntry entry;
    std::int64_t order = 0;  // the greatest first
};

// The same each time, for each of them.
int chanceOf(int who, std::int64_t what, int most) {
    std::uint64_t mixed = std::uint64_t(who) * 0x9E3779B97F4A7C15ull + std::uint64_t(what) * 0xC2B2AE3D27D4EB4Full;
    mixed ^= mixed >> 29;
    mixed *= 0xBF58476D1CE4E5B9ull;
    return int((mixed >> 33) % std::uint64_t(most));
}

void send(Connection& by, const Question<ListQuery>& asked, std::vector<Listed> all, int viewer) {
    std::ranges::stable_sort(all, std::greater(), &Listed::order);
    const auto own = std::ranges::find(all, viewer, [](const Listed& one) { return one.entry.userID; });
    DirectoryPart result{.total = int(all.size()), .own = own == all.end() ? -1 : int(own - all.begin())};
    const int start = std::clamp(asked.start, 0, result.total);
    const int end = std::min(result.total, start + std::clamp(asked.size, 0, kMostEntries));
    for (int i = start; i < end; ++i) result.entries.push_back(std::move(all[std::size_t(i)].entry));
    by.answer(asked, DirectoryReply{asked.start, result});
}

DirectoryEntry entryOf(World& world, const Account& account, int viewer) {
    DirectoryEntry entry;
    entry.userID = account.id;
    entry.name = account.name;
    if (maySeeProfile(world, viewer, account.id) && !isBlocked(world, account.id, viewer)) {
        entry.description = account.property(Tag::kDBDescription).text();
    }
    entry.picture = account.picture;
    entry.version = account.pictureVersion;
    entry.online = isSeenOnline(world, account, viewer);
    return entry;
}

// --- homes ---

// Friends have a home, too, before it is furnished and photographed.
std::vector<const Account*> owners(World& world, const ListQuery& query, int viewer) {
    std::vector<const Account*> all;
    const auto add = [&](int who) {
        if (const Account* owner = world.account(who)) all.push_back(owner);
    };
    if (query.valueOf(Tag::kDBFriends)) {
        for (int who : friendsOf(world, viewer)) add(who);
        return all;
    }
    for (const auto& [id, person] : world.people()) {
        if (!person->fPlayer) add(id);
    }
    for (const auto& [owner] : world.store().rows<int>("SELECT player FROM pictures WHERE name = 'condo.jpg'")) {
        add(owner);
    }
    return all;
}

void listHomes(World& world, Connection& by, const Question<ListQuery>& query) {
    const int viewer = by.person()->id(), level = query.valueOf(Tag::kDBCanEnterCondo).value_or(0);
    const int gemInCoins = int(coinsHere(world, kGemInCoins));
    std::vector<Listed> all;
    for (const Account* owner : owners(world, query, viewer)) {
        const bool fTownsperson = world.person(owner->id) && !world.person(owner->id)->fPlayer;
        if (isBlocked(world, viewer, owner->id)) continue;
        if (!fTownsperson && owner->right(Setting::kPermissionEnterCondo) < level) continue;
        Listed home{entryOf(world, *owner, viewer)};
        if (!fTownsperson) home.entry.picture = "players/" + std::to_string(owner->id);  // there his home is, too
        home.entry.size = 1;
        home.entry.serverID = 1;
        const auto [votes, given] = world.store().rows<int, std::int64_t>(
            "SELECT count(*), sum(rating) FROM ratings WHERE target = ? AND owner = ?",
            {zantalia::HomeRating::kHomes, owner->id})[0];
        // What people said before the player came.
        const int before = fTownsperson ? 8 + chanceOf(owner->id, 1, 60) : 0, stars = 280 + chanceOf(owner->id, 2, 220);
        home.entry.count = before + votes;
        home.entry.rating = home.entry.count ? int((before * stars + given) / home.entry.count) : 0;
        std::int64_t changed = fTownsperson ? dayBegan() - chanceOf(owner->id, dayNow(), 14) * kDays : 0;
        for (const Piece& piece : world.homes().piecesOf(owner->id)) {
            if (!piece.item) continue;
            home.entry.value += piece.item->coins + piece.item->gems * gemInCoins;
            if (!fTownsperson) changed = std::max(changed, piece.since);
        }
        home.order =
            query.sort == DirectorySort::kValue    ? home.entry.value
            : query.sort == DirectorySort::kActive ? home.entry.count
            : query.sort == DirectorySort::kModified
                ? changed
                : home.entry.rating;
        all.push_back(std::move(home));
    }
    send(by, query, std::move(all), viewer);
}

// --- crews ---

// `about` is what the town tells of those who were there before the first player.
Listed listedCrew(World& world, int crew, const std::string& name, const Json& about, const std::optional<int>& sort) {
    constexpr int kGemsOfFloor = 10;
    const CrewPage page = crewPage(world, crew);
    const bool fSeen =
        !world.store().one("SELECT 1 FROM pictures WHERE player = ? AND name = 'condo.jpg'", {crew}).isNull();
    Listed listed;
    DirectoryEntry& entry = listed.entry;
    entry.userID = crew;
    entry.name = name;
    entry.description = page.words;
    entry.picture = fSeen ? "players/" + std::to_string(crew) : about["home"].text();
    entry.approved = page.picture;
    if (entry.picture.empty()) entry.picture = "none";
    entry.size = 1;
    entry.serverID = 1;
    entry.users = int(crewMembers(world, crew).size());
    listed.order =
        sort == DirectorySort::kCrewBig ? entry.users
        : sort == DirectorySort::kCrewFresh
            ? about["founded"].integer(crew)
            : about["floor"].integer(gemsOfCrew(world, crew) / kGemsOfFloor);
    return listed;
}

void listCrews(World& world, Connection& by, const Question<ListQuery>& query) {
    const Json& known = world.plan("directory")["crews"];
    std::vector<Listed> all;
    for (const auto& [id, name] : world.store().rows<int, std::string>(
             "SELECT id, name FROM crews WHERE id IN (SELECT crew FROM crewMembers)")) {
        const auto about = std::ranges::find(known, id, [](const Json& one) { return one["id"].integer(); });
        all.push_back(listedCrew(world, id, name, about == known.end() ? Json() : *about, query.sort));
    }
    send(by, query, std::move(all), crewMember(world, by.person()->id()).crew);
}

// --- dancers ---

// Who has won how many duels.
std::map<int, int> winners(World& world, int days) {
    constexpr int kMostADay = 10;
    const std::int64_t today = dayNow();
    std::map<int, int> won;
    for (const auto& [id, person] : world.people()) {
        for (int i = 0; i < days && !person->fPlayer; ++i) won[id] += chanceOf(id, today - i, kMostADay);
    }
    for (const auto& [player, duels] : world.store().rows<int, int>(
             "SELECT player, sum(won) FROM duels WHERE day > ? GROUP BY player", {today - days})) {
        won[player] += duels;
    }
    return won;
}

void listDancers(World& world, Connection& by, const Question<ListQuery>& query) {
    const int viewer = by.person()->id();
    const bool fFriends = query.valueOf(Tag::kDBFriends).has_value();
    std::vector<Listed> all;
    for (const auto& [id, number] : winners(world, query.sort == DirectorySort::kDuelsToday ? 1 : 7)) {
        const Account* who = number ? world.account(id) : nullptr;
        if (!who || (fFriends && !areFriends(world, viewer, id))) continue;
        Listed dancer{entryOf(world, *who, viewer), number};
        dancer.entry.number = number;
        all.push_back(std::move(dancer));
    }
    send(by, query, std::move(all), viewer);
}

}  // namespace

int winsToLeaderboard(World& world, int player) {
    constexpr std::size_t kLeaders = 10;
    std::map<int, int> won = winners(world, 1);
    const int mine = won[player];
    won.erase(player);
    std::vector<int> others;
    for (const auto& [id, number] : won) others.push_back(number);
    if (others.size() < kLeaders) return 0;
    std::ranges::nth_element(others, others.begin() + kLeaders - 1, std::greater());
    return std::max(0, others[kLeaders - 1] + 1 - mine);
}

static const World::Entry kDirectoryAnswers([](World& world) {
    world.on(MsgTag::kTagMessageGetCondos, &listHomes);
    world.on(MsgTag::kTagMessageGetCrews, &listCrews);
    world.on(MsgTag::kTagMessageGetTopPlayers, &listDancers);
});

}  // namespace localworld
