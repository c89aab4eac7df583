// Hearts, families and presents: what people are to each other.
#include <cstdlib>

#include "client/core/text/Utf.h"
#include "client/model/FriendMessages.h"
#include "client/profile/ProfileEvents.h"
#include "localworld/Asked.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Letters.h"
#include "localworld/Relations.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Friends.h"
#include "localworld/answers/Popularity.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"
#include "runtime/Xml.h"

namespace localworld {
namespace {

constexpr int kHeart = 1;
constexpr std::size_t kMostFound = 10;
constexpr double kThinking = kMinutes;
constexpr std::int64_t kAskAgainAfter = kDays;  // without an answer, or after a no

// --- marks ---

void setMark(World& world, int from, int to, int mark, bool fSet) {
    world.store().together([&] {
        world.store().run("DELETE FROM marks WHERE a = ? AND mark = ?", {from, mark});  // everybody has one heart
        if (fSet) world.store().run("INSERT INTO marks VALUES (?, ?, ?)", {from, to, mark});
    });
    // Nobody reads later of a heart that is somebody else's by then.
    for (const auto& [receiver, id] : world.store().rows<int, std::int64_t>(
             "SELECT receiver, id FROM letters WHERE sender = ? AND NOT read AND instr(meta, '<heart')", {from})) {
        takeLetterBack(world, receiver, id);
    }
    if (fSet && mark == kHeart) noteKindness(world, from, to, Kindness::Heart);
}

void tellOfHeart(World& world, int from, int to) {
    const Account* giver = world.account(from);
    if (!world.accounts().find(to) || !giver) return;
    runtime::Xml meta = runtime::Xml::make("meta");
    meta.add("heart").set("from", double(from)).set("name", giver->name);
    sendLetter(world, {.to = to,
                       .from = from,
                       .system = 1,
                       .meta = meta.write(runtime::Xml::Layout::OneLine),
                       .kind = Letter::kNotice});
}

void changeMark(World& world, Connection& by, const Question<ChangeMark>& asked) {
    const int me = by.person()->id(), to = asked.userid, mark = asked.mark;
    const bool fSet = asked.fStatus;
    const bool fBlocked = !mayReach(world, me, to, Way::Meet).fSuccess();
    const Kserror status =
        !world.account(to) || to == me || mark != kHeart ? Kserror::NotPossible
        : fSet && fBlocked                               ? Kserror::Blocked
                                                         : Kserror::Success;
    if (status.fSuccess()) {
        setMark(world, me, to, mark, fSet);
        const Person* other = world.person(to);
        if (fSet && other && !other->fPlayer) {
            setMark(world, to, me, mark, true);
            tellOfHeart(world, to, me);
        } else if (fSet) {
            tellOfHeart(world, me, to);
        }
    }
    by.answer(asked, StatusReply{status});
}

void listMarks(World& world, Connection& by, const Question<GetMarks>& asked) {
    zantalia::MarksReply reply{asked.userid, asked.fDirection, asked.mark};
    if (!maySeeProfile(world, by.person()->id(), asked.userid)) return by.answer(asked, reply);
    for (const auto& [other] : world.store().rows<int>(
             asked.fDirection ? "SELECT b FROM marks WHERE a = ? AND mark = ?"
                              : "SELECT a FROM marks WHERE b = ? AND mark = ?",
             {asked.userid, asked.mark})) {
        reply.others.push_back({other});
    }
    by.answer(asked, reply);
}

// --- family ---

int parentOf(World& world, int child) {
    return int(world.store().one("SELECT parent FROM families WHERE child = ?", {child}).number());
}
// Whether the elder is an ancestor of the child, however many generations lie between them.
bool standsAbove(World& world, int elder, int child) {
    constexpr std::string_view kAbove =
        "WITH RECURSIVE above (id) AS (SELECT parent FROM families WHERE child = ? UNION "
        "SELECT parent FROM families JOIN above ON child = id) SELECT 1 FROM above WHERE id = ?";
    return !world.store().one(kAbove, {child, elder}).isNull();
}
int childrenOf(World& world, int parent) {
    return int(world.store().one("SELECT count(*) FROM families WHERE parent = ?", {parent}).number());
}

int roomFor(int level) {
    int room = 1;
    for (int next : zantalia::kLevelsForChildren) room += level >= next;
    return room;
}

std::vector<FriendRecord> childrenIn(World& world, int parent, int reader) {
    std::vector<FriendRecord> children;
    for (const auto& [child] : world.store().rows<int>("SELECT child FROM families WHERE parent = ?", {parent})) {
        const Account* account = world.account(child);
        if (account) children.push_back(friendRecord(world, *account, reader));
    }
    return children;
}

void tellFamily(World& world, Connection& by, const Question<GetFamily>& asked) {
    const int me = by.person()->id();
    if (!maySeeProfile(world, me, asked.userid)) return by.answer(asked, Family{asked.userid});
    Family family{asked.userid, childrenIn(world, asked.userid, me)};
    if (const int parent = parentOf(world, asked.userid)) family.parent = {parent, childrenIn(world, parent, me)};
    by.answer(asked, family);
}

Kserror join(World& world, int parent, int child) {
    const Account* account = world.account(parent);
    if (parentOf(world, child)) return Kserror::AlreadyHas;
    if (standsAbove(world, child, parent)) return Kserror::WrongUser;
    if (!account || childrenOf(world, parent) >= roomFor(account->level)) return Kserror::Full;
    world.store().run("INSERT INTO families VALUES (?, ?)", {child, parent});
    world.asked().done(Asked::Family, child);
    return Kserror::Success;
}

// Inhabitants say yes to their friends.
void inhabitantAnswers(World& world, int asker, int asked) {
    const auto open = world.asked().open(Asked::Family, asker, asked);
    if (open.empty() || !world.asked().accepted(open[0])) return;
    const bool fYes = areFriends(world, asker, asked) && join(world, asker, asked).fSuccess();
    sendLetter(
        world,
        {.to = asker,
         .from = asked,
         .subject = world.texts(asker).text(fYes ? "letter.family.yes.subject" : "letter.friend.no.subject"),
         .text = world.texts(asker).text(fYes ? "letter.family.townsperson.yes" : "letter.family.townsperson.no")});
}

// False: somebody who answers himself.
bool thinkOfFamily(World& world, int asker, int asked) {
    const Person* here = world.person(asked);
    if (!here || here->fPlayer) return false;
    runtime::Loop::get().callAt(runtime::Clock::now() + kThinking,
                                {&world, [&world, asker, asked] { inhabitantAnswers(world, asker, asked); }});
    return true;
}

Kserror askToBeChild(World& world, const Person& from, int to) {
    const Account* other = world.account(to);
    if (!other || to == from.id()) return Kserror::NotPossible;
    if (!mayReach(world, from.id(), to, Way::Meet).fSuccess()) return Kserror::Blocked;
    if (standsAbove(world, to, from.id())) return Kserror::WrongUser;
    if (parentOf(world, to)) return Kserror::AlreadyHas;
    if (childrenOf(world, from.id()) >= roomFor(from.account.level)) return Kserror::Full;
    if (world.asked().isRefused(Asked::Family, from.id(), to)) return Kserror::TooSoon;
    const std::int64_t now = runtime::Clock::date();
    for (const Asked::Question& last : world.asked().open(Asked::Family, from.id(), to)) {
        if (std::abs(now - last.about) < kAskAgainAfter) return Kserror::TooSoon;
    }
    world.asked().ask({Asked::Family, from.id(), to, now});
    if (!thinkOfFamily(world, from.id(), to)) {
        sendLetter(
            world,
            {.to = to,
             .from = from.id(),
             .subject = world.texts(to).text("letter.family.subject"),
             .text = world.texts(to).text("letter.family", {world.nameOf(from.account)}),
             .meta = "<meta><childrequest/></meta>",
             .kind = Letter::kRequest});
    }
    return Kserror::Success;
}

void writeToParent(World& world, int parent, int child, const std::string& answer) {
    sendLetter(world, {.to = parent,
                       .from = child,
                       .subject = world.texts(parent).text(answer + ".subject"),
                       .text = world.texts(parent).text(answer, {world.nameOf(*world.account(child))})});
}

// The letter goes with the question.
void requestOver(World& world, const Asked::Question& question, Asked::End how) {
    takeRequestBack(world, question.to, question.from, "<childrequest/>");
    if (how == Asked::End::No) writeToParent(world, question.from, question.to, "letter.family.no");
    if (how == Asked::End::Done) {
        const bool fOurs = parentOf(world, question.to) == question.from;
        writeToParent(world, question.from, question.to, fOurs ? "letter.family.yes" : "letter.family.taken");
    }
}

// While the family is full, the question stays open.
Kserror answerParent(World& world, const Account& from, int asker, bool fYes) {
    const auto asked = world.asked().open(Asked::Family, asker, from.id);
    if (asked.empty()) return Kserror::NotPossible;
    if (!fYes) return world.asked().end(asked[0], Asked::End::No), Kserror::Success;
    const Kserror status = join(world, asker, from.id);
    if (status == Kserror::AlreadyHas) world.asked().end(asked[0], Asked::End::Done);
    if (status == Kserror::WrongUser) world.asked().end(asked[0], Asked::End::TakenBack);
    if (status == Kserror::Full) {
        constexpr char kFull[] = "letter.family.full";
        const Cell told = world.store().one(
            "SELECT 1 FROM letters WHERE receiver = ? AND sender = ? AND subject = ? AND NOT read",
            {asker, from.id, world.texts(asker).text(std::string(kFull) + ".subject")});
        if (told.isNull()) writeToParent(world, asker, from.id, kFull);
    }
    return status;
}

// Whoever has blocked the other one reads it from the world: he doesn't hear from him any more.
void tellParted(World& world, int to, const Account& from, bool fByWorld = false) {
    if (!world.accounts().find(to)) return;
    sendLetter(
        world,
        {.to = to,
         .from = from.id,
         .subject = world.texts(to).text("letter.family.left.subject"),
         .text = world.texts(to).text("letter.family.left", {world.nameOf(from)}),
         .system = fByWorld,
         .kind = Letter::kNotice});
}

// False: they were no parent and child.
bool part(World& world, const Account& from, int child, int parent) {
    world.store().run("DELETE FROM families WHERE child = ? AND parent = ?", {child, parent});
    if (world.store().changedRows() == 0) return false;
    tellParted(world, child == from.id ? parent : child, from);
    return true;
}

void changeFamily(World& world, Connection& by, const Question<ChildRequest>& asked) {
    enum { kAsk = 1, kYes, kNo, kDropChild, kDropParent };
    const int me = by.person()->id(), other = asked.userid;
    Kserror status = Kserror::Success;
    switch (const int action = asked.action) {
        case kAsk:
            status = askToBeChild(world, *by.person(), other);
            break;
        case kYes:
        case kNo:
            status = answerParent(world, by.person()->account, other, action == kYes);
            break;
        case kDropChild:
            part(world, by.person()->account, other, me);
            break;
        case kDropParent:
            part(world, by.person()->account, me, other);
            break;
        default:
            status = Kserror::NotPossible;
    }
    by.answer(asked, StatusReply{status});
}

// --- presents, and people by name ---

void listGifts(World& world, Connection& by, const Question<AboutUser>& asked) {
    const int user = asked.userid;
    zantalia::GiftsReply reply{user};
    if (!maySeeProfile(world, by.person()->id(), user)) return by.answer(asked, reply);
    for (const auto& [from, id, rank, given] : world.store().rows<int, int, int, std::int64_t>(
             "SELECT giver, item, rank, given FROM gifts WHERE receiver = ?"
             " ORDER BY given DESC LIMIT 40",
             {user})) {
        const Item* item = world.catalogue().item(id);
        const Account* giver = world.account(from);
        if (!item || !giver) continue;
        reply.gifts.push_back({from, giver->name, id, item->name, rank, double(given), item->url});
    }
    by.answer(asked, reply);
}

// By a part of the name, in any case of letters. Who is called just so comes first.
void findPeople(World& world, Connection& by, const Question<FindFriend>& asked) {
    const std::string name = asked.name;
    std::vector<std::pair<int, std::string>> found;
    for (const auto& [id, its] : world.store().rows<int, std::string>(
             "SELECT id, name FROM players WHERE instr(lower(name), lower(?)) UNION "
             "SELECT id, name FROM crews WHERE instr(lower(name), lower(?))",
             {name, name})) {
        found.emplace_back(id, its);
    }
    const std::string wanted = zantalia::lowerCase(name);
    for (const auto& [id, person] : world.people()) {
        const bool fLike = zantalia::lowerCase(person->account.name).find(wanted) != std::string::npos;
        if (!person->fPlayer && fLike) found.emplace_back(id, person->account.name);
    }
    const auto fExact = [&](const auto& entry) { return zantalia::lowerCase(entry.second) == wanted; };
    std::stable_partition(found.begin(), found.end(), fExact);
    if (name.empty()) found.clear();
    if (found.size() > kMostFound) found.resize(kMostFound);
    const bool fClear = found.size() == 1 || (!found.empty() && fExact(found[0]));
    zantalia::FoundPeople reply{name, fClear ? found[0].first : 0};
    for (const auto& [id, friendName] : found) reply.people.push_back({friendName, id});
    by.answer(asked, reply);
}

}  // namespace

static const World::Entry kProfilesAnswers([](World& world) {
    world.store().run("CREATE TABLE IF NOT EXISTS marks (a INTEGER, b INTEGER, mark INTEGER, PRIMARY KEY (a, mark))");
    world.store().run("CREATE TABLE IF NOT EXISTS families (child INTEGER PRIMARY KEY, parent INTEGER)");
    world.asked().enter(
        Asked::Family,
        {Asked::Lasts::Always,
         Asked::Takes::OneOfEach,
         [&world](const Asked::Question& q, Asked::End how) { requestOver(world, q, how); },
         {},
         kAskAgainAfter});
    world.store().run(
        "CREATE TABLE IF NOT EXISTS gifts (receiver INTEGER, giver INTEGER, item INTEGER, rank INTEGER, given "
        "INTEGER)");
    world.store().run("CREATE INDEX IF NOT EXISTS giftsByRank ON gifts (rank)");
    world.on(MsgTag::kTagMessageChangeMark, &changeMark);
    world.on(MsgTag::kTagMessageGetMarks, &listMarks);
    world.on(MsgTag::kTagMessageGetFamily, &tellFamily);
    world.on(MsgTag::kTagMessageChildRequest, &changeFamily);
    world.on(MsgTag::kTagMessageGifts, &listGifts);
    world.on(MsgTag::kTagMessageFindFriend, &findPeople);
    world.on(MsgTag::kTagMessageCountryLookup,
             [](Connection& by, const Message& asked) { by.answer(asked, AdProvidersReply{.country = "us"}); });
    // How far the player's newest things have been looked at for his brag bag. What he begins with is not new.
    const auto recordRank = [&world](Account& account) {
        int newest = 0;
        for (const Owned& owned : world.accounts().owned(account.id)) newest = std::max(newest, owned.rank);
        world.accounts().change(account, [&](Account& changed) { changed.facts.set("lastItemRank", newest); });
    };
    // Nobody else could ever adopt whoever has blocked his parent.
    world.onDeed("block", [&world](const Person& by, int other) {
        const int me = by.id();
        const bool fParted = part(world, by.account, me, other) || part(world, by.account, other, me);
        const Account* them = world.account(other);
        if (fParted && them) tellParted(world, me, *them, true);
    });
    world.onPresence([&world](Person& person, bool fHere) {
        if (!fHere) return;
        for (const Asked::Question& one : world.asked().open(Asked::Family, person.id(), 0)) {
            thinkOfFamily(world, one.from, one.to);  // the world may have stood still meanwhile
        }
    });
    world.onPresence([recordRank](Person& person, bool fHere) {
        if (fHere && person.fPlayer && person.account.facts["lastItemRank"].isNull()) recordRank(person.account);
    });
    world.on(MsgTag::kTagMessageGetLastItemRank, [](Connection& by, const Message& asked) {
        by.answer(asked, CountReply{.count = int(by.person()->account.facts["lastItemRank"].integer())});
    });
    world.on(MsgTag::kTagMessageRecordLastItemRank,
             [recordRank](Connection& by, const Message&) { recordRank(by.person()->account); });
});

}  // namespace localworld
