// Letters, and the comments on profiles.
#include "localworld/answers/Mail.h"

#include "client/model/Player.h"
#include "client/profile/ProfileEvents.h"
#include "localworld/Asked.h"
#include "localworld/Crews.h"
#include "localworld/Inhabitants.h"
#include "localworld/Letters.h"
#include "localworld/Relations.h"
#include "localworld/Texts.h"
#include "localworld/Words.h"
#include "localworld/World.h"
#include "localworld/answers/Crews.h"

namespace localworld {
namespace {

// Those for which that is true.
std::vector<Letter> lettersWhere(World& world, const std::string& condition, const std::vector<Cell>& values) {
    const std::string which =
        "SELECT id, receiver, sender, subject, text, written, replied, read, saved, system, html, meta FROM letters "
        "WHERE " +
        condition;
    std::vector<Letter> letters;
    for (const auto& row :
         world.store()
             .rows<std::int64_t, int, int, std::string, std::string, std::int64_t, bool, bool, bool, int, bool,
                   std::string>(which, values)) {
        Letter& letter = letters.emplace_back();
        std::int64_t id = 0;
        std::tie(id, letter.to, letter.from, letter.subject, letter.text, letter.written, letter.fReplied, letter.fRead,
                 letter.fSaved, letter.system, letter.fHtml, letter.meta) = row;
        letter.id = Long::from64(id);
        if (const Account* from = world.account(letter.from)) {
            letter.fromName = from->name;
            letter.picture = from->picture;
        }
    }
    return letters;
}

// --- the box ---

void openBox(World& world, Connection& by, const Question<InboxWish>& asked) {
    const int player = by.person()->id();
    zantalia::Inbox box{countLetters(world, player)};
    box.letters = lettersWhere(
        world, "receiver = ?1 AND private AND (?2 < 0 OR kind = ?2) ORDER BY id DESC LIMIT ?3 OFFSET ?4",
        {player, asked.kind.value_or(-1), std::clamp(asked.count, 0, zantalia::kMostLettersAtOnce),
         std::max(0, asked.start)});
    by.answer(asked, box);
}

using AskedChange = Question<zantalia::LettersChange>;

void mark(World& world, Connection& by, const AskedChange& asked, const std::string& change) {
    for (Long id : asked.letters) {
        world.store().run(
            "UPDATE letters SET " + change + " WHERE id = ? AND receiver = ?", {id.to64(), by.person()->id()});
    }
    tellCounts(world, by.person()->id());
    by.answer(asked, StatusReply{});
}

constexpr std::pair<const char*, Asked::Matter> kRequests[] = {
    {"<friend/>", Asked::FriendshipByLetter}, {"<childrequest/>", Asked::Family}};

// Who throws a question away says no.
void refuse(World& world, int player, std::int64_t letter) {
    for (const auto& [mark, matter] : kRequests) {
        const Cell sender = world.store().one(
            "SELECT sender FROM letters WHERE id = ? AND receiver = ? AND instr(meta, ?)", {letter, player, mark});
        if (sender.isNull()) continue;
        for (const Asked::Question& question : world.asked().open(matter, int(sender.number()), player)) {
            world.asked().end(question, Asked::End::No);
        }
    }
}

// Above moderators, translators and volunteers, whom the town itself appoints.
bool isAdministrator(const Account& account) {
    return account.moderator() >= zantalia::Player::kModeratorAdministrator;
}

// One's own. Comments also go by the hand of who may in his crew, and of administrators.
void remove(World& world, Connection& by, const AskedChange& asked) {
    const Person& person = *by.person();
    const int owner = asked.owner.value_or(0);
    const bool fOwn = owner == person.id();
    const bool fMay =
        fOwn || isAdministrator(person.account) || mayInCrew(world, person.id(), owner, CrewRanks::EDIT_ABOUT);
    if (fMay) {
        for (Long id : asked.letters) {
            if (fOwn) refuse(world, owner, id.to64());
            world.store().run(
                "DELETE FROM letters WHERE id = ? AND receiver = ? AND (? OR NOT private)", {id.to64(), owner, fOwn});
        }
        tellCounts(world, owner);
    }
    by.answer(asked, StatusReply{fMay ? Kserror::Success : Kserror::NotPossible});
}

void removeOwnComments(World& world, Connection& by, const AskedChange& asked) {
    for (Long id : asked.letters) {
        constexpr std::string_view kIt = " FROM letters WHERE id = ? AND sender = ? AND NOT private";
        const std::vector<Cell> comment = {id.to64(), by.person()->id()};
        const int reader = int(world.store().one("SELECT receiver" + std::string(kIt), comment).number());
        world.store().run("DELETE" + std::string(kIt), comment);
        tellNewComments(world, reader);
    }
    by.answer(asked, StatusReply{});
}

// --- writing ---

void write(World& world, Connection& by, const Question<zantalia::WrittenLetter>& asked) {
    const int to = asked.to;
    const auto tellSent = [&](bool fRefused, const std::string& subject, const std::string& text) {
        by.answer(asked, SendInboxMessageReply(to, asked.fPrivate, fRefused, subject, text));
    };
    Letter letter{
        .to = to,
        .from = by.person()->id(),
        .subject = upTo(asked.replyTo ? 2 * zantalia::kLongestSubject : zantalia::kLongestSubject, asked.subject),
        .text = upTo(asked.fPrivate ? zantalia::kLongestLetter : zantalia::kLongestComment, asked.text),
        .fPrivate = asked.fPrivate};
    const auto marked = [&](const std::string& text) {
        return letter.fPrivate ? world.words().marked(text) : world.words().markedForAll(text);
    };
    const std::string subject = marked(letter.subject), text = marked(letter.text);
    const bool fRefused = !subject.empty() || !text.empty();
    if (fRefused) {
        return tellSent(true, subject.empty() ? letter.subject : subject, text.empty() ? letter.text : text);
    }
    const bool fCrew = isCrew(world, to);
    if (letter.fPrivate && fCrew) {
        const bool fSent = writeToCrew(world, *by.person(), to, letter.subject, letter.text);
        if (fSent) world.did(*by.person(), "letter()");
        return tellSent(!fSent, letter.subject, letter.text);
    }
    const Way way = letter.fPrivate ? Way::Talk : Way::Meet;
    const bool fMay = fCrew || (world.account(to) && mayReach(world, letter.from, to, way).fSuccess() &&
                                (letter.fPrivate || maySeeProfile(world, letter.from, to)));
    if (!fMay || hasWrittenEnough(world, letter.from, to)) return tellSent(true, letter.subject, letter.text);
    sendLetter(world, letter);
    if (asked.replyTo) {
        world.store().run(
            "UPDATE letters SET replied = 1 WHERE id = ? AND receiver = ?", {asked.replyTo->to64(), by.person()->id()});
    }
    tellSent(false, letter.subject, letter.text);
    world.did(*by.person(), letter.fPrivate ? "letter()" : "comment()");
    world.inhabitants().wroteTo(to, *by.person(), letter);
}

// --- comments ---

void listComments(World& world, Connection& by, const Question<CommentsWish>& asked) {
    const int me = by.person()->id(), player = asked.userid;
    if (!maySeeProfile(world, me, player)) return by.answer(asked, zantalia::CommentsReply());
    // Whom he has blocked he reads only where he may delete it.
    const std::string shown =
        "receiver = ?1 AND NOT private AND (?2 OR sender NOT IN (SELECT b FROM blocks WHERE a = ?3))";
    const bool fTends = player == me || mayInCrew(world, me, player, CrewRanks::EDIT_ABOUT);
    const std::int64_t total =
        world.store().one("SELECT count(*) FROM letters WHERE " + shown, {player, fTends, me}).number();
    zantalia::CommentsReply reply{.total = int(total)};
    reply.comments = lettersWhere(
        world, shown + " ORDER BY id DESC LIMIT ?4 OFFSET ?5",
        {player, fTends, me, std::clamp(asked.count, 0, zantalia::kMostLettersAtOnce), std::max(0, asked.start)});
    by.answer(asked, reply);
    if (player == me) {
        world.store().run("UPDATE letters SET read = 1 WHERE receiver = ? AND NOT private", {player});
    }
}

// The town says how things are, and the postman that he is there.
void greet(World& world, const Person& player) {
    constexpr const char* kGreeted = "greeted by mail";
    if (player.account.facts[kGreeted].integer() || player.account.isExpected()) return;
    world.store().together([&] {
        sendLetter(world, {.to = player.id(),
                           .from = postman(world),
                           .subject = world.texts(player.id()).text("letter.first.subject"),
                           .text = world.inhabitants().lineFor("first letter", player.account)});
        sendLetter(
            world,
            {.to = player.id(),
             .subject = world.texts(player.id()).text("profile.welcome_text.title"),
             .text = world.texts(player.id())
                         .text(world.isDazmora() ? "dazmora.letter.welcome" : "profile.welcome_text.section1.text"),
             .system = 1,
             .meta = "<meta><welcome/></meta>",
             .kind = Letter::kNotice});
        world.accounts().change(
            world.person(player.id())->account, [&](Account& account) { account.facts.set(kGreeted, 1); });
    });
}

}  // namespace

void tellAddress(World& world, const Account& player) {
    const std::string address = mailAddress(player);
    sendLetter(world, {.to = player.id,
                       .from = postman(world),
                       .subject = world.texts(player.id).text("letter.address.subject"),
                       .text = world.inhabitants().lineFor("address", address)});
}

static const World::Entry kMailAnswers([](World& world) {
    for (const auto& [mark, matter] : kRequests) {  // of older worlds
        world.store().run(
            "INSERT OR IGNORE INTO asked SELECT ?1, sender, receiver, 0 FROM letters WHERE instr(meta, ?2) AND NOT "
            "EXISTS (SELECT 1 FROM asked WHERE matter = ?1 AND asker = sender AND asked = receiver)",
            {int(matter), mark});
    }
    world.onArrival([&world](Person& player) { greet(world, player); });
    world.onDeed("received", [&world](Person& player, const std::string&) { greet(world, player); });
    world.on(MsgTag::kTagMessageInbox, &openBox);
    world.on(MsgTag::kTagMessageSendInboxMessage, &write);
    world.on(MsgTag::kTagMessageMessagesDeleted, &remove);
    world.on(MsgTag::kTagMessageMyCommentsDeleted, &removeOwnComments);
    world.on(MsgTag::kTagMessageComments, &listComments);
    world.on(MsgTag::kTagMessageMessagesRead,
             [&world](Connection& by, const AskedChange& asked) { mark(world, by, asked, "read = 1"); });
    world.on(MsgTag::kTagMessageMessagesSave, [&world](Connection& by, const AskedChange& asked) {
        mark(world, by, asked, asked.fKeep.value_or(false) ? "saved = 1" : "saved = 0");
    });
    world.on(MsgTag::kTagMessageGetNumberUnreadComments, [&world](Connection& by, const Message& asked) {
        by.answer(asked, countNewComments(world, by.person()->id()));
    });
    world.on(MsgTag::kTagMessageMarkCommentsRead, [&world](Connection& by, const Message&) {
        world.store().run("UPDATE letters SET read = 1 WHERE receiver = ? AND NOT private", {by.person()->id()});
    });
});

}  // namespace localworld
