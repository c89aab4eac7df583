#include "localworld/Contests.h"

#include <algorithm>
#include <cmath>
#include <random>
#include <sstream>

#include "client/core/text/StringUtils.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Letters.h"
#include "localworld/Relations.h"
#include "localworld/Texts.h"
#include "localworld/Words.h"
#include "localworld/World.h"
#include "localworld/answers/Albums.h"
#include "localworld/answers/Clothes.h"
#include "localworld/answers/Tally.h"
#include "runtime/Files.h"

namespace localworld {

using runtime::Files;
using runtime::Json;
using zantalia::ContestRecord;

namespace {

constexpr int kEntriesEach = 1000;  // an entry's number begins with that of its contest
constexpr int kLeast = 20, kMost = 90, kFits = 3, kMostFitting = 5, kVote = 3;

std::string joined(const std::vector<int>& numbers) {
    std::string text;
    for (int number : numbers) text += (text.empty() ? "" : ",") + std::to_string(number);
    return text;
}

std::vector<int> numbersOf(const std::string& text) {
    std::vector<int> numbers;
    std::istringstream in(text);
    for (std::string one; std::getline(in, one, ',');) numbers.push_back(std::atoi(one.c_str()));
    return numbers;
}

}  // namespace

Contests::Contests(World& world) : world_(world), plan_(world.plan("contests")) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS contestEntries (id INTEGER PRIMARY KEY, contest INTEGER, player INTEGER,"
        " charm INTEGER, out INTEGER DEFAULT 0, caption TEXT, file TEXT, things TEXT, picture BLOB,"
        " waits INTEGER DEFAULT 0, UNIQUE (contest, player))");
}

// --- contests ---

std::int64_t Contests::now() const { return runtime::Clock::date() + skipped_; }

int Contests::newest() const { return int(now() / kEvery); }

void Contests::skipOne() { skipped_ += kEvery; }

int Contests::roundOf(int contest) const {
    constexpr int kRounds = ContestRecord::kVotingRounds;
    const std::int64_t voted = now() - (contest + 1) * kEvery;
    return int(std::clamp<std::int64_t>(voted * kRounds / kEvery + 1, 1, kRounds));
}

const Json& Contests::theme(int contest) const {
    const Json& themes = plan_[contest % 2 ? "photos" : "fashion"];
    return themes[std::size_t(contest / 2) % themes.size()];
}

ContestRecord Contests::record(int contest) {
    fill(contest);
    ContestRecord record;
    record.dbContestID = contest;
    record.dbKind = contest % 2 ? ContestRecord::PHOTOTYPE : ContestRecord::FASHIONTYPE;
    record.dbStatus =
        contest == newest()   ? ContestRecord::kOpen
        : contest == voting() ? ContestRecord::kVoting
                              : ContestRecord::kFinished;
    record.dbEntryStart = contest * kEvery;
    record.dbEntryEnd = record.dbVotingStart = record.dbEntryStart + kEvery;
    record.dbVotingEnd = record.dbVotingStart + kEvery;
    record.dbRounds = ContestRecord::kVotingRounds;
    record.dbRound = roundOf(contest);
    record.dbTitle = theme(contest)["title"].text();
    record.dbDescription = record.dbTitle + ".about";
    record.dbCoins = int(coinsHere(world_, plan_["coins"].integer()));
    const auto count = [&](const char* which) {
        const std::string question = "SELECT count(*) FROM contestEntries WHERE contest = ?";
        return int(world_.store().one(question + which, {contest}).number());
    };
    record.dbEntrants = count("");
    record.dbAlive = count(" AND out = 0");
    return record;
}

// --- entries ---

int Contests::charmOf(int contest, const std::vector<int>& things, int chance) const {
    int fitting = 0;
    for (int thing : things) {
        const Item* item = world_.catalogue().item(thing);
        const Json& words = theme(contest)["words"];
        fitting += item && std::any_of(words.begin(), words.end(), [&](const Json& word) {
                       return item->url.find(word.text()) != std::string::npos;
                   });
    }
    return chance + kFits * std::min(fitting, kMostFitting);
}

// The townspeople are in every contest: the same entries, whenever somebody looks.
void Contests::fill(int contest) {
    if (!exists(contest)) return;
    Store& store = world_.store();
    if (!store.one("SELECT 1 FROM contestEntries WHERE contest = ? AND file != ''", {contest}).isNull()) return;
    std::minstd_rand dice{std::uint32_t(contest)};
    store.together([&] {
        int number = 0;
        for (const auto& [id, person] : world_.people()) {
            if (person->fPlayer) continue;
            const std::string& name = person->account.picture;
            const int chance = kLeast + int(dice() % (kMost - kLeast + 1));
            Entry entry{.id = std::int64_t(contest) * kEntriesEach + number++, .contest = contest, .player = id};
            if (contest % 2) {
                const std::vector<Photograph> photos = photographsBy(world_, name);
                if (photos.empty()) continue;
                const Photograph& photo = photos[std::size_t(contest / 2) % photos.size()];
                entry.file = photo.file;
                entry.caption = photo.caption;
            } else {
                const Figure* best = world_.catalogue().figure(name + "_runway");
                for (const Item* item : best ? best->items : person->outfit) {
                    if (item->category == "c" && item->location != "unde") entry.things.push_back(item->id);
                }
                entry.file = "personal/" + name + (best ? "_runway" : "") + "/body.png";
            }
            store.run(
                "INSERT OR IGNORE INTO contestEntries (id, contest, player, charm, caption, file, things)"
                " VALUES (?, ?, ?, ?, ?, ?, ?)",
                {entry.id, contest, id, charmOf(contest, entry.things, chance), entry.caption, entry.file,
                 joined(entry.things)});
        }
    });
    endRounds(contest);
}

std::vector<Contests::Entry> Contests::entries(int contest, const std::string& order) {
    fill(contest);
    std::vector<Entry> all;
    for (const auto& [id, player, charm, out, caption, file, things] :
         world_.store().rows<std::int64_t, int, int, int, std::string, std::string, std::string>(
             "SELECT id, player, charm, out, caption, file, things FROM contestEntries WHERE contest = ? " + order,
             {contest})) {
        all.push_back({id, contest, player, charm, out, caption, file, numbersOf(things)});
    }
    return all;
}

std::vector<Contests::Entry> Contests::ranking(int contest) {
    return entries(contest, "ORDER BY out = 0 DESC, out DESC, charm DESC, id");
}

std::vector<Contests::Entry> Contests::alive(int contest) { return entries(contest, "AND out = 0 ORDER BY id"); }

// His picture as it is now: he may look different later, and throw the photo away.
std::string Contests::copyOf(const Account& player, const zantalia::EnterContest& wish, int kind) {
    Store& store = world_.store();
    if (kind == ContestRecord::PHOTOTYPE) {
        return store
            .one(
                "SELECT bytes FROM photos WHERE id = ? AND player = ?", {wish.photo.value_or(Long()).to64(), player.id})
            .text();
    }
    const Cell own = store.one("SELECT bytes FROM pictures WHERE player = ? AND name = 'body.png'", {player.id});
    if (!own.isNull()) return own.text();
    return Files::readAnywhere(world_.content() + "/personal/" + player.picture + "/body.png").value_or("");
}

bool Contests::hasEntered(int contest, int player) {
    const char* question = "SELECT 1 FROM contestEntries WHERE contest = ? AND player = ?";
    return !world_.store().one(question, {contest, player}).isNull();
}

bool Contests::enter(Account& player, const zantalia::EnterContest& wish) {
    const int contest = wish.contest;
    const bool fGuest = player.isGuest();
    if (contest != newest() || fGuest) return false;
    const ContestRecord about = record(contest);
    const std::string picture = copyOf(player, wish, about.dbKind);
    std::string caption = upTo(ContestRecord::kLongestTitle, wish.caption);
    if (picture.empty() || !world_.words().markedForAll(caption).empty()) return false;
    Store& store = world_.store();
    if (hasEntered(contest, player.id)) return false;
    std::vector<int> things;
    for (const Owned& worn : wornBy(world_, player)) {
        if (about.dbKind == ContestRecord::FASHIONTYPE && worn.item->category == "c") things.push_back(worn.item->id);
    }
    std::minstd_rand dice{std::uint32_t(contest + player.id)};
    const int charm = charmOf(contest, things, kLeast + int(dice() % (kMost - kLeast + 1)));
    bool fPaid = false;
    store.together([&] {
        fPaid = changePurse(world_, player, -about.dbCoins, 0, "contests");
        if (!fPaid) return;
        const std::int64_t last = store.one("SELECT max(id) FROM contestEntries WHERE contest = ?", {contest}).number();
        newestEntry_ = std::max(newestEntry_, last) + 1;
        store.run(
            "INSERT INTO contestEntries (id, contest, player, charm, caption, file, things, picture, waits)"
            " VALUES (?, ?, ?, ?, ?, '', ?, ?, 1)",
            {newestEntry_, contest, player.id, charm, caption, joined(things), picture});
    });
    return fPaid;
}

void Contests::vote(std::int64_t plus, std::int64_t minus) {
    if (plus == minus || plus / kEntriesEach != minus / kEntriesEach || plus / kEntriesEach < voting()) return;
    world_.store().run(
        "UPDATE contestEntries SET charm = charm + CASE id WHEN ?1 THEN ?3 ELSE -?3 END"
        " WHERE id IN (?1, ?2) AND out = 0",
        {plus, minus, kVote});
}

std::string Contests::captionFor(const Entry& entry, int reader) {
    return isBlocked(world_, entry.player, reader) ? "" : entry.caption;
}

zantalia::Entrant Contests::entrant(const Entry& entry, int reader) {
    const Account* who = world_.account(entry.player);
    return {entry.player, Long::from64(entry.id), who ? who->name : "", captionFor(entry, reader),
            "entries/" + std::to_string(entry.id)};
}

zantalia::RankedEntry Contests::ranked(const Entry& entry, int reader) {
    const Account* who = world_.account(entry.player);
    return {.contestantName = who ? who->name : "?",
            .entryURL = "entries/" + std::to_string(entry.id),
            .picture = who ? who->picture : "",
            .description = captionFor(entry, reader),
            .entryID = Long::from64(entry.id),
            .userID = entry.player};
}

std::string Contests::picture(std::int64_t entry, const std::string& file) {
    const auto rows = world_.store().rows<int, std::string, std::string>(
        "SELECT contest, file, picture FROM contestEntries WHERE id = ?", {entry});
    if (rows.empty()) return "";
    const auto& [contest, own, taken] = rows[0];
    if (file != (contest % 2 ? "photo.jpg" : "body.png")) return "";
    return own.empty() ? taken : Files::readAnywhere(world_.content() + "/" + own).value_or("");
}

// --- rounds and prizes ---

// Each round leaves fewer, until two are left for the last one.
void Contests::endRounds(int contest) {
    if (contest == newest()) return;
    Store& store = world_.store();
    const int entrants = int(store.one("SELECT count(*) FROM contestEntries WHERE contest = ?", {contest}).number());
    const int round = roundOf(contest);
    const double part = double(round - 1) / (ContestRecord::kVotingRounds - 1);
    const int left = std::max(2, int(std::lround(entrants * std::pow(2.0 / std::max(entrants, 2), part))));
    store.run(
        "UPDATE contestEntries SET out = ?2 WHERE contest = ?1 AND out = 0 AND id NOT IN"
        " (SELECT id FROM contestEntries WHERE contest = ?1 AND out = 0 ORDER BY charm DESC, id LIMIT ?3)",
        {contest, round, left});
}

void Contests::goOn() {
    Store& store = world_.store();
    store.together([&] {
        for (const auto& [contest] : store.rows<int>("SELECT DISTINCT contest FROM contestEntries")) {
            if (contest == newest()) continue;
            endRounds(contest);
            if (contest < voting()) givePrizes(contest);
        }
        // Somebody may look back at one all evening.
        store.run("DELETE FROM contestEntries WHERE contest < ?", {voting() - 2 * kShown});
    });
}

void Contests::givePrizes(int contest) {
    const auto waiting =
        world_.store().rows<int>("SELECT player FROM contestEntries WHERE contest = ? AND waits", {contest});
    if (waiting.empty()) return;
    world_.store().run("UPDATE contestEntries SET waits = 0 WHERE contest = ?", {contest});
    const std::vector<Entry> all = entries(contest, "ORDER BY out = 0 DESC, out DESC, charm DESC, id");
    for (const auto& [id] : waiting) {
        Account* player = world_.accounts().find(id);
        const auto at = std::ranges::find(all, id, &Entry::player);
        if (!player || at == all.end()) continue;
        const std::size_t place = std::size_t(at - all.begin());
        const std::int64_t coins =
            coinsHere(world_, place < plan_["prizes"].size() ? plan_["prizes"][place].integer() : 0);
        if (coins) changePurse(world_, *player, coins, 0, "contests");
        const Texts& texts = world_.texts(player->id);
        const std::string title = texts.text(theme(contest)["title"].text());
        const std::vector<std::string> words = {
            title, std::to_string(place + 1), std::to_string(all.size()),
            zantalia::StringUtils::formatInteger(coins, ",")};
        Letter letter;
        letter.to = player->id;
        letter.from = int(plan_["host"].integer());
        letter.subject = title;
        letter.text = texts.text(coins ? "contest.letter.prize" : "contest.letter.place", words);
        letter.meta = "<meta><result/></meta>";
        letter.kind = Letter::kNotice;
        sendLetter(world_, letter);
        if (coins) didPerhapsAway(world_, player->id, "contest(win)");
    }
}

}  // namespace localworld
