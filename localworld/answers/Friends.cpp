// Friends, blocks and where people are.
#include "localworld/answers/Friends.h"

#include "client/mail/Letter.h"
#include "client/model/FriendMessages.h"
#include "client/model/Game.h"
#include "localworld/Asked.h"
#include "localworld/Dates.h"
#include "localworld/Inhabitants.h"
#include "localworld/Letters.h"
#include "localworld/Relations.h"
#include "localworld/Texts.h"
#include "localworld/Words.h"
#include "localworld/World.h"
#include "localworld/answers/Charms.h"
#include "localworld/answers/Parties.h"
#include "localworld/answers/Popularity.h"
#include "localworld/answers/Social.h"
#include "localworld/answers/Talk.h"
#include "localworld/answers/Tally.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

std::vector<int> idsIn(World& world, std::string_view statement, int user) {
    std::vector<int> ids;
    for (const auto& [id] : world.store().rows<int>(statement, {user})) ids.push_back(id);
    return ids;
}

bool isFull(World& world, int user) {
    const Account* account = world.account(user);
    return std::ssize(friendsOf(world, user)) >= mostFriends(account && account->isResident());
}
// Whoever has no room for one more hears it.
bool hasRoom(World& world, int user) {
    if (isFull(world, user)) tellUnheard(world, user, "profile.friend_max.title");
    return !isFull(world, user);
}

// False: one of them has no room, and both are told, who is away by letter.
bool makeFriends(World& world, int a, int b) {
    for (const auto& [one, other] : {std::pair(a, b), std::pair(b, a)}) {
        if (areFriends(world, a, b) || !isFull(world, one)) continue;
        tellNews(world, one, "talk.full", {world.account(other)->name});
        tellNews(world, other, "talk.no_room", {world.account(one)->name});
        return false;
    }
    world.store().run("INSERT OR IGNORE INTO friends VALUES (?1, ?2), (?2, ?1)", {a, b});
    const bool fNew = world.store().changedRows() > 0;
    for (const auto matter : {Asked::Friendship, Asked::FriendshipByLetter}) world.asked().done(matter, a, b);
    if (!fNew) return true;
    noteKindness(world, a, b, Kindness::Friendship);
    noteKindness(world, b, a, Kindness::Friendship);
    for (int id : {a, b}) didPerhapsAway(world, id, "friend()");
    return true;
}

FriendList friendList(World& world, int user, int reader) {
    FriendList list{.userid = user};
    for (int id : friendsOf(world, user)) {
        const Account* account = world.account(id);
        ++list.total;
        if (!account) continue;
        FriendRecord& entry = list.friends.emplace_back(friendRecord(world, *account, reader));
        entry.flags = Long::from64(account->property(Tag::kDBFlags).integer());
        addSocialFields(world, entry, *account, reader);
    }
    return list;
}

// --- by letter ---

void tellFriendLists(World& world, int a, int b) {
    for (int user : {a, b}) {
        world.tell(user, *messageWith(MsgTag::kTagMessageFriends, friendList(world, user, user)));
    }
}

bool hasAskedForFriendship(World& world, int a, int b) {
    return !world.asked().open(Asked::FriendshipByLetter, a, b).empty();
}

void writeForFriendship(World& world, Letter letter) {
    if (!world.asked().ask({Asked::FriendshipByLetter, letter.from, letter.to}).fSuccess()) return;
    letter.meta = "<meta><friend/></meta>";
    letter.kind = Letter::kRequest;
    sendLetter(world, std::move(letter));
}

// Inhabitants like everybody, but nobody says yes without a thought.
void thinkOfLetter(World& world, int from, int to) {
    constexpr double kThinking = kMinutes;
    const Person* here = world.person(to);
    if (!here || here->fPlayer) return;
    const auto agree = [&world, from, to] {
        if (!hasAskedForFriendship(world, from, to)) return;
        befriend(world, from, to);
        world.asked().end({Asked::FriendshipByLetter, from, to}, Asked::End::TakenBack);  // one of them had no room
    };
    runtime::Loop::get().callAt(runtime::Clock::now() + kThinking, {&world, agree});
}

void askByLetter(World& world, Connection& by, const Question<FriendRequest>& asked) {
    const int me = by.person()->id(), to = asked.friendid;
    if (!world.account(to) || to == me || areFriends(world, me, to)) return;
    if (const Kserror refused = mayReach(world, me, to, Way::Meet); !refused.fSuccess()) {
        return tellRefused(world, me, to, refused);
    }
    if (world.asked().isRefused(Asked::FriendshipByLetter, me, to)) {
        return tellUnheard(world, me, "talk.no.friend", world.nameOf(*world.account(to)));
    }
    if (hasAskedForFriendship(world, me, to) || !hasRoom(world, me)) return;
    if (!world.words().marked(asked.subject + " " + asked.text).empty()) return;  // programs ask before
    writeForFriendship(
        world, {.to = to,
                .from = me,
                .subject = upTo(zantalia::kLongestSubject, asked.subject),
                .text = upTo(zantalia::kLongestLetter, asked.text)});
    world.did(*by.person(), "letter()");
    thinkOfLetter(world, me, to);
}

// The letter that asked is taken back. Who is here learns of a yes by his new list of friends, who is away by letter.
void letterAnswered(World& world, const Asked::Question& question, Asked::End how) {
    takeRequestBack(world, question.to, question.from, "<friend/>");
    const Account* asked = world.account(question.to);
    const bool fYes = how == Asked::End::Done && !world.person(question.from);
    if ((how != Asked::End::No && !fYes) || !asked || !world.accounts().find(question.from)) return;
    const std::string answer = fYes ? "letter.friend.yes" : "letter.friend.no";
    sendLetter(world, {.to = question.from,
                       .from = question.to,
                       .subject = world.texts(question.from).text(answer + ".subject"),
                       .text = world.texts(question.from).text(answer, {asked->name}),
                       .meta = fYes ? "<meta><befriended/></meta>" : ""});
}

// Only who still asks gets an answer. Who has thought himself a friend sees that he is none.
void answerFriendship(World& world, int me, int asker, bool fYes) {
    const bool fAsked = hasAskedForFriendship(world, asker, me);
    if (!fYes) return world.asked().end({Asked::FriendshipByLetter, asker, me}, Asked::End::No);
    if (fAsked) {
        befriend(world, me, asker);
        return world.asked().end({Asked::FriendshipByLetter, asker, me}, Asked::End::TakenBack);  // without room
    }
    world.tell(me, *messageWith(MsgTag::kTagMessageFriends, friendList(world, me, me)));
    if (!areFriends(world, me, asker)) tellAsksNoMore(world, me, asker);
}

// --- face to face ---

void sendFriendship(Connection* to, int user, bool fAccepted, Kserror status) {
    if (!to) return;
    to->send(*messageWith(MsgTag::kTagMessageInstantFriendResponse,
                          InstantFriendResponseReply{.userid = user, .fFriends = fAccepted, .kserror = status}));
}

// Inhabitants like everybody, but nobody says yes without a thought.
void thinkOfFriendship(World& world, int me, int inhabitant) {
    constexpr double kThinking = 2000;
    runtime::Loop::get().callAt(
        runtime::Clock::now() + kThinking,
        {&world, [&world, me, inhabitant] {
             Person* asker = world.person(me);
             if (!asker || isBlocked(world, inhabitant, me) || areFriends(world, me, inhabitant)) return;
             const bool fJoined = makeFriends(world, me, inhabitant);
             sendFriendship(asker->town, inhabitant, fJoined, Kserror::Success);
             if (fJoined) world.inhabitants().rejoice(*asker, "new friend", inhabitant);
         }});
}

void askFaceToFace(const World& world, const Asked::Question& question) {
    const Person* to = world.person(question.to);
    if (to && to->town)
        to->town->send(
            *messageWith(MsgTag::kTagMessageInstantFriendAsk, InstantFriendAskReply{.userid = question.from}));
}

void askForFriendship(World& world, Connection& by, const Question<InstantFriendAskReply>& asked) {
    const Person& from = *by.person();
    const int user = asked.userid;
    const Person* to = from.room() ? from.room()->person(user) : nullptr;
    if (!to || to == &from) return sendFriendship(&by, user, false, Kserror::TooLate);
    // He may not have heard the yes yet.
    if (areFriends(world, from.id(), user)) return sendFriendship(&by, user, true, Kserror::Success);
    if (const Kserror refused = mayReach(world, from.id(), user, Way::Befriend); !refused.fSuccess()) {
        return sendFriendship(&by, user, false, refused);
    }
    if (!hasRoom(world, from.id())) return sendFriendship(&by, user, false, Kserror::Success);
    if (!to->fPlayer) return thinkOfFriendship(world, from.id(), user);
    if (!to->town) return sendFriendship(&by, user, false, Kserror::TooLate);
    const Asked::Question question{Asked::Friendship, from.id(), user};
    world.asked().ask(question);
    askFaceToFace(world, question);
}

void answerToFace(World& world, int me, const InstantFriendResponseReply& answer) {
    const int asker = answer.userid;
    if (!answer.fFriends) return world.asked().end({Asked::Friendship, asker, me}, Asked::End::No);
    const bool fAsked = !world.asked().open(Asked::Friendship, asker, me).empty();
    if (fAsked ? makeFriends(world, me, asker) : areFriends(world, me, asker)) return;
    // The player's program has taken them for friends.
    world.tell(me, *messageWith(MsgTag::kTagMessageFriends, friendList(world, me, me)));
    if (!fAsked) return tellAsksNoMore(world, me, asker);
    world.asked().end({Asked::Friendship, asker, me}, Asked::End::TakenBack);
    if (const Person* person = world.person(asker)) sendFriendship(person->town, me, false, Kserror::Success);
}

void faceAnswered(World& world, const Asked::Question& question, Asked::End how) {
    const auto tell = [&](int user, int about, bool fFriends, Kserror status) {
        if (const Person* person = world.person(user)) sendFriendship(person->town, about, fFriends, status);
    };
    const Account* asked = world.account(question.to);
    switch (how) {
        case Asked::End::No:
            tell(question.from, question.to, false, Kserror::Success);
            return tellUnheard(world, question.from, "talk.no.friend", asked ? world.nameOf(*asked) : "");
        case Asked::End::Gone:
            return tell(question.from, question.to, false, Kserror::TooLate);
        case Asked::End::Done:
            tell(question.from, question.to, true, Kserror::Success);
            return tell(question.to, question.from, true, Kserror::Success);
        case Asked::End::TakenBack:  // whoever was asked sees him go, or hears that he is blocked
        case Asked::End::Anew:
            return;
    }
}

void unfriend(World& world, int a, int b) {
    world.store().run("DELETE FROM friends WHERE (a = ?1 AND b = ?2) OR (a = ?2 AND b = ?1)", {a, b});
    tellFriendLists(world, a, b);
}

void block(World& world, Connection& by, const Question<UserStatus>& asked) {
    const int me = by.person()->id(), other = asked.userid;
    if (other == me) return;  // his own door would stay shut
    world.store().run(
        asked.fStatus ? "INSERT OR IGNORE INTO blocks VALUES (?, ?)" : "DELETE FROM blocks WHERE a = ? AND b = ?",
        {me, other});
    world.tell(other, *messageWith(MsgTag::kTagMessageBlocked, UserStatus{me, asked.fStatus}));
    if (!asked.fStatus) return;
    world.did(*by.person(), "block(" + std::to_string(other) + ")");
    if (areFriends(world, me, other)) unfriend(world, me, other);  // who has said yes in that moment
}

void locate(World& world, Connection& by, const Question<AboutUser>& asked) {
    const Person* person = world.person(asked.userid);
    const Person& me = *by.person();
    const bool fSeen = person && isSeenOnline(world, person->account, me.id());
    const Room* room = fSeen ? person->room() : nullptr;
    Whereabouts where = room ? world.whereabouts(*room) : Whereabouts();
    where.userid = asked.userid;
    const bool fClosed = room && (hasHadParty(me.account, room->path()) || hostOfClosedTalk(world, me, *room));
    if (fClosed) where.fJoin = false;
    if (const auto* machine = room ? zantalia::Game::getGameByID(person->machine) : nullptr) {
        where.room = machine->getName();
    }
    by.send(*messageWith(MsgTag::kTagMessageGetLocationReply, where, asked.message.getSender()));
}

}  // namespace

FriendRecord friendRecord(World& world, const Account& account, int reader) {
    return {
        .userid = account.id,
        .imageVersion = account.pictureVersion,
        .level = account.level,
        .name = account.name,
        .url = account.picture,
        .fOnline = isSeenOnline(world, account) && !isBlocked(world, reader, account.id),
        .fMember = account.isResident(),
        .fPlatinum = account.isInClub(),
        .nameIcon = std::uint32_t(account.nameIcon()),
        .popularity = Long::from64(popularity(world, account.id))};
}
void tellFriends(World& world, const Person& person, bool fHere) {
    if (fHere && !isSeenOnline(world, person.account)) return;
    const Ref<Message> news = messageWith(MsgTag::kTagMessageOnOffline, OnOffline{person.id(), fHere, true});
    for (int id : friendsOf(world, person.id())) world.tell(id, *news);
}
void talkedWith(World& world, int inhabitant, const Person& player) {
    constexpr int kOften = 3;
    constexpr char kAsked[] = "asked by a friend to be";
    if (!player.fPlayer || areFriends(world, player.id(), inhabitant)) return;
    world.store().run(
        "INSERT INTO talks VALUES (?, ?, 1) ON CONFLICT (player, inhabitant) DO UPDATE SET times = times + 1",
        {player.id(), inhabitant});
    const std::int64_t times =
        world.store()
            .one("SELECT times FROM talks WHERE player = ? AND inhabitant = ?", {player.id(), inhabitant})
            .number();
    const std::int64_t today = dayNow();
    if (times < kOften || player.account.facts[kAsked].integer() == today) return;
    world.store().run("UPDATE talks SET times = -1000 WHERE player = ? AND inhabitant = ?", {player.id(), inhabitant});
    world.accounts().change(
        world.person(player.id())->account, [&](Account& account) { account.facts.set(kAsked, today); });
    writeForFriendship(
        world, {.to = player.id(),
                .from = inhabitant,
                .subject = world.texts(player.id()).text("profile.friend_request.subject"),
                .text = world.inhabitants().lineFor("friendship", player.account)});
}
void befriend(World& world, int a, int b) {
    const bool fJoined = makeFriends(world, a, b);
    tellFriendLists(world, a, b);
    if (!fJoined) return;
    for (int user : {a, b}) {
        world.tell(user, *messageWith(MsgTag::kTagMessageAddressBook, AddressBookReply{.friendid = 1}));
    }
}
// Who writes a comment is a friend.
static void writeComments(World& world, const runtime::Json& people, const runtime::Json& owner) {
    constexpr std::int64_t kBetween = 31 * kHours;
    const int to = int(owner["user"].integer());
    if (!world.store().one("SELECT 1 FROM letters WHERE receiver = ? AND NOT private", {to}).isNull()) return;
    std::int64_t written = runtime::Clock::date() - kBetween * std::int64_t(owner["comments"].size());
    for (const runtime::Json& comment : owner["comments"]) {
        for (const runtime::Json& writer : people) {
            if (writer["id"].text() != comment["from"].text()) continue;
            const int from = int(writer["user"].integer());
            befriend(world, from, to);
            sendLetter(
                world, {.to = to, .from = from, .text = comment["text"].text(), .written = written, .fPrivate = false});
        }
        written += kBetween;
    }
}
void makeOldFriends(World& world) {
    const runtime::Json& people = world.plan("inhabitants")["people"];
    world.store().together([&] {
        for (const runtime::Json& one : people) writeComments(world, people, one);
    });
}

static const World::Entry kFriendsAnswers([](World& world) {
    constexpr std::int64_t kNoCountsFor = kWeeks;  // by letter
    world.store().run("CREATE TABLE IF NOT EXISTS friends (a INTEGER, b INTEGER, PRIMARY KEY (a, b))");
    world.store().run("CREATE TABLE IF NOT EXISTS blocks (a INTEGER, b INTEGER, PRIMARY KEY (a, b))");
    world.store().run(
        "CREATE TABLE IF NOT EXISTS talks (player INTEGER, inhabitant INTEGER, times INTEGER,"
        " PRIMARY KEY (player, inhabitant))");
    world.onPresence([&world](Person& person, bool fHere) {
        tellFriends(world, person, fHere);
        if (!fHere) return;
        for (const Asked::Question& one : world.asked().open(Asked::FriendshipByLetter, person.id(), 0)) {
            thinkOfLetter(world, one.from, one.to);  // the world may have stood still meanwhile
        }
    });
    world.asked().enter(
        Asked::Friendship,
        {Asked::Lasts::InHisRoom, Asked::Takes::OneOfEach,
         [&world](const Asked::Question& q, Asked::End how) { faceAnswered(world, q, how); },
         [&world](const Asked::Question& q) { askFaceToFace(world, q); }});
    world.asked().enter(
        Asked::FriendshipByLetter,
        {Asked::Lasts::Always,
         Asked::Takes::OneOfEach,
         [&world](const Asked::Question& q, Asked::End how) { letterAnswered(world, q, how); },
         {},
         kNoCountsFor});
    world.on(MsgTag::kTagMessageFriends, [&world](Connection& by, const Question<FriendsWish>& asked) {
        const int me = by.person()->id();
        FriendList list =
            maySeeProfile(world, me, asked.userid)
                ? friendList(world, asked.userid, me)
                : FriendList{.userid = asked.userid};
        if (asked.fCountOnly) list.friends.clear();
        by.answer(asked, list);
    });
    world.on(MsgTag::kTagMessageFriendRequest, &askByLetter);
    for (MsgTag kind : {MsgTag::kTagMessageFriendRequestAccept, MsgTag::kTagMessageFriendRequestDeny}) {
        world.on(kind, [&world, kind](Connection& by, const Question<DropFriend>& asked) {
            answerFriendship(world, by.person()->id(), asked.friendid, kind == MsgTag::kTagMessageFriendRequestAccept);
        });
    }
    world.on(MsgTag::kTagMessageDropFriend, [&world](Connection& by, const Question<DropFriend>& asked) {
        unfriend(world, by.person()->id(), asked.friendid);
    });
    world.on(MsgTag::kTagMessageRelationship, [&world](Connection& by, const Question<Relationship>& asked) {
        const int a = asked.userid, b = asked.friendid;
        RelationshipReply reply;
        if (areFriends(world, a, b)) {
            reply.friends.push_back({a, b});
        } else if (hasAskedForFriendship(world, a, b)) {
            reply.requests.push_back({a, b});
        } else if (world.asked().isRefused(Asked::FriendshipByLetter, a, b)) {
            reply.requests.push_back({a, b, zantalia::kRefusedFriend});
        }
        by.answer(asked, reply);
    });
    world.on(MsgTag::kTagMessageInstantFriendAsk, &askForFriendship);
    world.on(MsgTag::kTagMessageInstantFriendResponse,
             [&world](Connection& by, const Question<InstantFriendResponseReply>& asked) {
                 answerToFace(world, by.person()->id(), asked);
             });
    world.on(MsgTag::kTagMessageGetBlocks, [&world](Connection& by, const Message& asked) {
        const int me = by.person()->id();
        BlocksReply reply;
        for (int id : idsIn(world, "SELECT b FROM blocks WHERE a = ? ORDER BY b", me))
            reply.mine.list.push_back({me, id});
        for (int id : idsIn(world, "SELECT a FROM blocks WHERE b = ? ORDER BY a", me))
            reply.others.list.push_back({id, me});
        by.answer(asked, reply);
    });
    world.on(MsgTag::kTagMessageBlockRequest, &block);
    world.on(MsgTag::kTagMessageGetLocation, &locate);
    world.on(MsgTag::kTagMessageGoToServer, [](Connection& by, const Question<GoToServer>& asked) {
        constexpr int kOnlyServer = 1;
        by.answer(asked, GoToServer{.server = asked.server ? asked.server : kOnlyServer, .fOnline = true});
    });
});

}  // namespace localworld
