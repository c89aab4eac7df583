#include "localworld/Letters.h"

#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "localworld/Dates.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Popularity.h"
#include "runtime/Clock.h"

namespace localworld {

constexpr const char* kNotify = "notify";

std::uint32_t wishesForLetters(const Account& account) {
    const runtime::Json& value = account.facts[kNotify];
    return value.isNull() ? 0xFFFFFFFF : std::uint32_t(value.integer());
}

void setWishesForLetters(Account& account, std::uint32_t wishes) { account.facts.set(kNotify, std::int64_t(wishes)); }

int postman(const World& world) { return int(world.plan("inhabitants")["postman"].integer()); }

std::string mailAddress(const Account& account) {
    std::string name = zantalia::lowerCase(account.name);
    std::ranges::replace(name, ' ', '.');
    return name + std::string(kMailsHere);
}

// --- the box ---

static int countWhere(World& world, std::string_view condition, const std::vector<Cell>& values) {
    return int(world.store().one("SELECT count(*) FROM letters WHERE " + std::string(condition), values).number());
}

InboxReply countLetters(World& world, int player) {
    InboxReply counts{player, countWhere(world, "receiver = ? AND private", {player}),
                      countWhere(world, "receiver = ? AND private AND NOT read", {player})};
    for (int kind : {Letter::kGeneral, Letter::kRequest, Letter::kNotice}) {
        counts.boxes.push_back(
            {kind, countWhere(world, "receiver = ? AND private AND kind = ?", {player, kind}),
             countWhere(world, "receiver = ? AND private AND kind = ? AND NOT read", {player, kind})});
    }
    return counts;
}

void tellCounts(World& world, int player) {
    world.tell(player, *messageWith(MsgTag::kTagMessageInbox, countLetters(world, player)));
}

CountReply countNewComments(World& world, int player) {
    return {.count = countWhere(world, "receiver = ? AND sender <> receiver AND NOT private AND NOT read", {player})};
}

void tellNewComments(World& world, int player) {
    world.tell(player, *messageWith(MsgTag::kTagMessageGetNumberUnreadComments, countNewComments(world, player)));
}

// --- sending ---

// What it is about, and the switch for that.
static bool isWanted(World& world, const Letter& letter) {
    constexpr std::pair<const char*, std::uint32_t> kSwitches[] = {
        {"<gift", 1},   {"<befriended", 8}, {"<sold", 16},     {"<nosale", 16},
        {"<heart", 64}, {"<result", 128},   {"<auction", 1024}};
    const Account* to = world.account(letter.to);
    if (!to || !letter.fPrivate) return true;
    const std::uint32_t wishes = wishesForLetters(*to);
    return std::ranges::none_of(kSwitches, [&](const auto& one) {
        return letter.meta.find(one.first) != std::string::npos && !(wishes & one.second);
    });
}

// Programs tell of mail by themselves only as long as nothing else waits there unread.
static void tellWhoWrote(World& world, const Letter& letter) {
    const Account* writer = letter.system ? nullptr : world.accounts().find(letter.from);
    if (!writer || !world.person(letter.to) || countLetters(world, letter.to).unread < 2) return;
    tellNews(world, letter.to, "toaster.mailfrom", {world.nameOf(*writer)});
}

// Offers, hearts and ranks bring letters, too: nobody fills a box with whatever he does. A request is there once.
Long sendLetter(World& world, Letter letter) {
    const bool fCounts = letter.from && letter.kind != Letter::kRequest;
    if (!isWanted(world, letter) || (fCounts && hasWrittenEnough(world, letter.from, letter.to))) return {};
    world.store().run(
        "INSERT INTO letters (receiver, sender, subject, text, written, system, html, meta, kind, private)"
        " VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)",
        {letter.to, letter.from, letter.subject, letter.text, letter.written ? letter.written : runtime::Clock::date(),
         letter.system, letter.fHtml, letter.meta, int(letter.kind), letter.fPrivate});
    letter.id = Long::from64(world.store().lastId());
    if (letter.fPrivate) {
        tellCounts(world, letter.to);
        tellWhoWrote(world, letter);
    } else {
        noteKindness(world, letter.from, letter.to, Kindness::Comment);
        tellNewComments(world, letter.to);
    }
    return letter.id;
}

void tellNews(World& world, int user, const std::string& what, const std::vector<std::string>& values) {
    const Texts& texts = world.texts(user);
    if (world.person(user)) {
        std::vector<std::string> plain;  // notices may hold markup
        for (const std::string& value : values) plain.push_back(zantalia::HelperString::escapeHtml(value));
        return world.tell(user, *messageWith(MsgTag::kTagMessageToast, TextNews{.text = texts.text(what, plain)}));
    }
    sendLetter(world, {.to = user,
                       .from = postman(world),
                       .subject = texts.text(what + ".subject"),
                       .text = texts.text(what, values),
                       .kind = Letter::kNotice});
}

bool hasWrittenEnough(World& world, int from, int to) {
    constexpr int kMostADay = 100;
    return countWhere(world, "receiver = ? AND sender = ? AND written > ?",
                      {to, from, runtime::Clock::date() - kDays}) >= kMostADay;
}

void takeLetterBack(World& world, int receiver, std::int64_t letter) {
    world.store().run("DELETE FROM letters WHERE id = ? AND receiver = ?", {letter, receiver});
    tellCounts(world, receiver);
}

void takeRequestBack(World& world, int receiver, int sender, const std::string& mark) {
    world.store().run(
        "DELETE FROM letters WHERE receiver = ? AND sender = ? AND instr(meta, ?)", {receiver, sender, mark});
    if (world.store().changedRows() > 0) tellCounts(world, receiver);
}

static const World::Entry kLetters([](World& world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS letters (id INTEGER PRIMARY KEY AUTOINCREMENT, receiver INTEGER, sender INTEGER,"
        " subject TEXT, text TEXT, written INTEGER, replied INTEGER DEFAULT 0, read INTEGER DEFAULT 0,"
        " saved INTEGER DEFAULT 0, system INTEGER, html INTEGER, meta TEXT, kind INTEGER, private INTEGER)");
    world.store().run("CREATE INDEX IF NOT EXISTS lettersOf ON letters (receiver, private, id)");
    world.store().run("CREATE INDEX IF NOT EXISTS lettersFrom ON letters (receiver, sender, written)");
    world.store().run(
        "CREATE INDEX IF NOT EXISTS lettersWithPhotos ON letters (id) WHERE meta = '<meta><photos/></meta>'");
});

}  // namespace localworld
