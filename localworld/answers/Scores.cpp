// How far players have come in games: a number for each player, game and kind.
#include <algorithm>

#include "localworld/Homes.h"
#include "localworld/Letters.h"
#include "localworld/Relations.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Garden.h"

namespace localworld {

using zantalia::kGardenGame;

namespace {

constexpr int kExperience = 4, kEarned = 5;
constexpr int kHatchedBits = 14;  // of an egg's number, below what it has earned
constexpr int kMost = 100;

// The townspeople who have a garden.
std::vector<int> gardeners(World& world) {
    std::vector<int> ids;
    for (const auto& [id, person] : world.people()) {
        if (!person->fPlayer && !world.homes().gardens()[person->account.picture].isNull()) ids.push_back(id);
    }
    return ids;
}

std::vector<HighScore> scoresOf(World& world, int game, int user) {
    std::vector<HighScore> scores;
    const Person* here = world.person(user);
    if (game == kGardenGame && here && !here->fPlayer) {
        const runtime::Json& garden = world.homes().gardens()[here->account.picture];
        if (garden.isNull()) return {};
        scores = {
            {user, kExperience, int(garden["experience"].integer())}, {user, kEarned, int(garden["earned"].integer())}};
        for (std::size_t i = 0; i < garden["rare"].size(); ++i) {
            scores.push_back({user, int(i) + 1, int(garden["rare"][i].integer())});
        }
        for (const runtime::Json& egg : garden["eggs"]) {
            scores.push_back({user, int(egg[0].integer()), int(egg[2].integer() << kHatchedBits | egg[1].integer())});
        }
        return scores;
    }
    for (const auto& [type, value] : world.store().rows<int, int>(
             "SELECT type, value FROM scores WHERE game = ? AND player = ? ORDER BY type", {game, user})) {
        scores.push_back({user, type, value});
    }
    return scores;
}

void listScores(World& world, Connection& by, const Question<HighScoresWish>& asked) {
    const int game = asked.gameID, type = asked.type, me = by.person()->id();
    const bool fOneKind = asked.size.has_value();
    std::vector<int> users;
    for (const Listed& one : asked.of.value_or(ListedPlayers()).players) users.push_back(one.userid);
    if (fOneKind && asked.fFriends) {
        users = friendsOf(world, me);
        if (game == kGardenGame) std::ranges::copy(gardeners(world), std::back_inserter(users));
        users.push_back(me);
    } else if (users.empty()) {
        users = {me};
    }
    std::ranges::sort(users);
    users.erase(std::ranges::unique(users).begin(), users.end());
    HighScores reply{game, type};
    std::vector<HighScore>& scores = reply.scores;
    for (int user : users) {
        const Account* account = world.account(user);
        for (HighScore& score : scoresOf(world, game, user)) {
            if (!account || (fOneKind && score.type != type)) continue;
            score.name = world.nameOf(*account);
            score.picture = account->picture;
            scores.push_back(score);
        }
    }
    if (fOneKind) std::ranges::stable_sort(scores, std::greater(), &HighScore::score);
    scores.resize(std::min(scores.size(), std::size_t(std::clamp(asked.most, 0, kMost))));
    by.answer(asked, reply);
}

// The programs of all who are in a garden count on from what they know of it: without this, the owner's would forget
// what a friend has hatched there.
void tellGarden(World& world, const Person& by, int owner) {
    if (!by.room() || by.room()->owner() != owner) return;
    const HighScores known{.gameID = kGardenGame, .scores = scoresOf(world, kGardenGame, owner)};
    by.room()->tell(*messageWith(MsgTag::kTagMessageHighScores, known), &by);
}

// An owner who is there has heard it.
void writeOfLevel(World& world, const Person& by, int owner, int level) {
    const Person* there = world.person(owner);
    if (there && there->room() == by.room()) return;
    const Texts& texts = world.texts(owner);
    sendLetter(
        world, {.to = owner,
                .subject = texts.text("condo.hatch.letter.level.subject"),
                .text = texts.text("condo.hatch.letter.level", {world.nameOf(by.account), std::to_string(level)}),
                .system = 1,
                .kind = Letter::kNotice});
}

// Whoever hatches a friend's egg tells how far that friend has come: never back.
void keepScore(World& world, Connection& by, const Question<PostHighScore>& asked) {
    const int game = asked.gameID, user = asked.userid;
    const int type = asked.type, value = asked.score;
    const int me = by.person()->id();
    int levelBefore = 0;
    if (user != me) {
        const Cell known = world.store().one(
            "SELECT value FROM scores WHERE game = ? AND player = ? AND type = ?", {game, user, type});
        const bool fThere = by.person()->room() && by.person()->room()->owner() == user;
        if (game != kGardenGame || !fThere || !mayHatch(world, *by.person(), user)) return;
        constexpr std::uint32_t kMostOfAnEgg = 300;
        const std::uint32_t before = std::uint32_t(known.number()), now = std::uint32_t(value);
        if (!world.accounts().find(user) || now < before || now - before > kMostOfAnEgg) return;
        if (type == kExperience) levelBefore = gardenLevel(world, before);
    }
    world.store().run("INSERT OR REPLACE INTO scores VALUES (?, ?, ?, ?)", {game, user, type, value});
    // An egg's own number comes first, and is half of the news.
    if (game == kGardenGame && type <= kEarned) tellGarden(world, *by.person(), user);
    const int level = gardenLevel(world, value);
    if (levelBefore && level > levelBefore) writeOfLevel(world, *by.person(), user, level);
}

}  // namespace

static const World::Entry kScoresAnswers([](World& world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS scores (game INTEGER, player INTEGER, type INTEGER, value INTEGER, "
        "PRIMARY KEY (game, player, type))");
    world.on(MsgTag::kTagMessageHighScores, &listScores);
    world.on(MsgTag::kTagMessagePostHighScore, &keepScore);
});

}  // namespace localworld
