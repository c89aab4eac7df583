// Crews: founded for gems, joined by invitation, led by one. The program knows a crew as a player of another kind.
#include "localworld/answers/Crews.h"

#include "client/core/text/HelperString.h"
#include "client/model/CondoRoomInfo.h"
#include "client/model/PlayerDetails.h"
#include "localworld/Asked.h"
#include "localworld/Crews.h"
#include "localworld/Details.h"
#include "localworld/Economy.h"
#include "localworld/Inhabitants.h"
#include "localworld/Letters.h"
#include "localworld/Rates.h"
#include "localworld/Relations.h"
#include "localworld/SmallTalk.h"
#include "localworld/Texts.h"
#include "localworld/Words.h"
#include "localworld/answers/Settings.h"
#include "runtime/Clock.h"
#include "runtime/Codec.h"
#include "runtime/Loop.h"
#include "runtime/Utf.h"

namespace localworld {

using zantalia::CondoRoomInfo;
using zantalia::HelperString;
using zantalia::PlayerDetails;

namespace {

constexpr int kFoundCrew = 1, kFirstCrew = 5000000, kMostMembers = 100;
constexpr int kCrewSigns = 6;  // drawn for crews that have none of their own yet
constexpr double kMakingUpHisMind = 4000;

bool isCrewName(World& world, const std::string& name) {
    return !name.empty() && !Words::holdHiddenSigns(name) && runtime::validUtf8(name) == name &&
           runtime::utf16Length(name) <= zantalia::kLongestCrewName && world.words().markedForAll(name).empty() &&
           isNameFree(world, name);
}

// Of several words the first ones stay, or the last ones if that is more: "The Lamplighters" are "Lamplighters 2".
std::string withNumber(const std::string& name, int number) {
    const std::string end = " " + std::to_string(number);
    const int room = zantalia::kLongestCrewName - int(end.size());
    std::string start = upTo(room, name);
    const bool fInWord = start.size() < name.size() && name[start.size()] != ' ';
    if (const std::size_t blank = start.rfind(' '); fInWord && blank != start.npos) start.resize(blank);
    std::string last = name;
    while (runtime::utf16Length(last) > room && last.find(' ') != last.npos) last.erase(0, last.find(' ') + 1);
    if (runtime::utf16Length(last) <= room && last.size() > start.size()) start = last;
    return HelperString::trim(start) + end;
}

void checkName(World& world, Connection& by, const Question<IsAvatarNameOK>& asked) {
    const std::string name = HelperString::trim(asked.name);
    if (isCrewName(world, name)) return by.answer(asked, StatusReply{});
    const bool fFriendly = world.words().markedForAll(name).empty();  // else it isn't taken, whatever is cut off
    AvatarNameReply reply{fFriendly ? Kserror::AlreadyHas : Kserror::BadWords};
    for (int number = 2; fFriendly && !name.empty() && reply.other.empty() && number < 10; ++number) {
        const std::string other = withNumber(name, number);
        if (isCrewName(world, other)) reply.other = other;
    }
    by.answer(asked, reply);
}

void joinCrew(World& world, const CrewMember& member) {
    world.store().together([&] {
        world.store().run("INSERT INTO crewMembers VALUES (?, ?, ?)", {member.player, member.crew, member.rank});
        world.asked().done(Asked::Crew, member.player);
    });
    tellMember(world, member.player);
}

// --- founding and leaving ---

Kserror foundCrew(World& world, Account& account, const std::string& name) {
    if (crewMember(world, account.id).crew) return Kserror::AlreadyHas;
    if (!isCrewName(world, name)) return Kserror::NotPossible;
    if (account.gems < zantalia::kGemsForCrew) return Kserror::InsufficientMoney;
    world.store().together([&] {
        const int last = int(world.store().one("SELECT max(id) FROM crews").number());
        const int crew = std::max(kFirstCrew, last + 1);
        world.store().run("INSERT INTO crews VALUES (?, ?, ?)", {crew, name, account.id});
        changePurse(world, account, 0, -zantalia::kGemsForCrew, "crews");
        joinCrew(world, {account.id, crew, CrewMember::kLeads});
    });
    return Kserror::Success;
}

void administer(World& world, Connection& by, const Question<CrewAdmin>& asked) {
    Account& account = by.person()->account;
    const int action = asked.action;
    const std::string name = HelperString::trim(asked.name);
    const Kserror status = action == kFoundCrew ? foundCrew(world, account, name) : Kserror(Kserror::NotPossible);
    by.answer(asked, CrewAdminReply{.action = action, .kserror = status, .userid = crewMember(world, account.id).crew});
}

// Nobody is in it any more: its name is free, and nobody comes by its invitations. Its number stays taken.
void endCrew(World& world, int crew) {
    world.store().run("UPDATE crews SET name = '' WHERE id = ?", {crew});
    for (const Asked::Question& question : world.asked().open(Asked::Crew, 0, 0)) {
        if (question.about == crew) world.asked().end(question, Asked::End::TakenBack);
    }
}

// Townspeople to whom somebody has left crews that he led.
std::vector<CrewMember> whoMindCrewsOf(World& world, int player) {
    std::vector<CrewMember> minders;
    for (const auto& [leader, crew] : world.store().rows<int, int>(
             "SELECT player, crew FROM crewMembers JOIN crews ON crews.id = crew WHERE founder = ? AND rank = ?",
             {player, CrewMember::kLeads})) {
        if (!world.accounts().find(leader)) minders.push_back({leader, crew, CrewMember::kLeads});
    }
    return minders;
}

// Who leads hands it on before he goes, unless he is the last.
void leaveCrew(World& world, Connection& by, const Message& asked) {
    const CrewMember me = crewMember(world, by.person()->id());
    const bool fMay = me.crew && (me.rank != CrewMember::kLeads || crewMembers(world, me.crew).size() == 1);
    if (fMay) world.store().run("DELETE FROM crewMembers WHERE player = ?", {me.player});
    if (fMay && crewMembers(world, me.crew).empty()) endCrew(world, me.crew);
    by.answer(asked, StatusReply{fMay || !me.crew ? Kserror::Success : Kserror::NotPossible});
    if (!fMay) return;
    tellMember(world, me.player);
    askBack(world, me.player);
}

// --- invitations ---

void tellJoining(World& world, int to, int invited, int crew, Kserror status) {
    const Account* joined = world.account(invited);
    if (status.fSuccess() && !world.person(to) && joined) {
        sendLetter(world, {.to = to,
                           .from = invited,
                           .subject = world.texts(to).text("letter.crew.yes.subject"),
                           .text = world.texts(to).text("toaster.joinedcrew", {joined->name})});
    }
    world.tell(to, *messageWith(MsgTag::kTagMessageAcceptCrew,
                                AcceptCrewReply{.userid = invited, .crewid = crew, .kserror = status}));
}

void tellInvitation(World& world, int player, int inviter, int crew) {
    world.tell(
        player, *messageWith(MsgTag::kTagMessageJoinCrew,
                             JoinCrewReply{.userid = inviter, .crewid = crew, .crewName = crewName(world, crew)}));
}

void keepInvitation(World& world, int player, int inviter, int crew) {
    const Kserror status = world.asked().ask({Asked::Crew, inviter, player, crew});
    if (status.fSuccess()) tellInvitation(world, player, inviter, crew);
}

Kserror mayJoin(World& world, int player, int inviter, int crew) {
    if (!mayInCrew(world, inviter, crew, CrewRanks::INVITE)) return Kserror::InsufficientPrivilege;
    if (crewMember(world, player).crew) return Kserror::AlreadyHas;
    if (!world.account(player) || !mayReach(world, inviter, player, Way::Meet).fSuccess()) return Kserror::NoJoining;
    return crewMembers(world, crew).size() >= kMostMembers ? Kserror::Full : Kserror::Success;
}

int rankOfNewcomers(World& world, int crew) {
    for (const runtime::Json& one : world.plan("crews")["crews"]) {
        if (one["id"].integer() == crew) return int(one["newcomers"].integer());
    }
    return crewRanks(world, crew)->getNumRanks();
}

// A crew of his own, which somebody has minded for him, he leads again.
void takeIn(World& world, int player, int crew) {
    const std::vector<CrewMember> minders = whoMindCrewsOf(world, player);
    const auto minder = std::ranges::find(minders, crew, &CrewMember::crew);
    if (minder == minders.end()) return joinCrew(world, {player, crew, rankOfNewcomers(world, crew)});
    world.store().run("UPDATE crewMembers SET rank = ? WHERE player = ?", {CrewMember::kSecond, minder->player});
    joinCrew(world, {player, crew, CrewMember::kLeads});
}

// Whoever has invited him hears it, now or by letter.
void crewAnswered(World& world, const Asked::Question& question, Asked::End how) {
    const int inviter = question.from, player = question.to, crew = int(question.about);
    const Account* invited = world.account(player);
    if (how == Asked::End::Done) {
        const bool fOurs = crewMember(world, player).crew == crew;
        return tellJoining(world, inviter, player, crew, fOurs ? Kserror::Success : Kserror::AlreadyHas);
    }
    if (how != Asked::End::No || !invited) return;
    tellJoining(world, inviter, player, crew, Kserror::PlayerSaysNo);
    const std::string& name = invited->name;
    if (world.person(inviter)) return tellUnheard(world, inviter, "talk.no.crew", name);
    sendLetter(world, {.to = inviter,
                       .from = player,
                       .subject = world.texts(inviter).text("letter.crew.no.subject"),
                       .text = world.texts(inviter).text("talk.no.crew", {name})});
}

// Both hear how it went. A refused invitation is used up, but for that to a full crew: it may have room another time.
void acceptInvitation(World& world, int player, int inviter, int crew) {
    const Kserror status = mayJoin(world, player, inviter, crew);
    if (status != Kserror::Full) world.asked().accepted({Asked::Crew, inviter, player, crew});
    tellJoining(world, inviter, player, crew, status);
    if (status.fSuccess()) return takeIn(world, player, crew);
    tellJoining(world, player, player, crew, status);
}

// Inhabitants say yes, after a moment, and once, however often and by whomever they are invited meanwhile.
void invite(World& world, int player, int inviter, int crew) {
    keepInvitation(world, player, inviter, crew);
    const Person* invited = world.person(player);
    if (!invited || invited->fPlayer) return;
    const auto accept = [&world, player, inviter, crew] {
        if (world.asked().open(Asked::Crew, inviter, player).empty()) return;
        acceptInvitation(world, player, inviter, crew);
        const Person* host = world.person(inviter);
        if (!host || crewMember(world, player).crew != crew) return;
        world.inhabitants().whisper(player, *host, world.inhabitants().lineFor("crew", host->account));
    };
    runtime::Loop::get().callAt(runtime::Clock::now() + kMakingUpHisMind, {&world, accept});
}

void inviteToCrew(World& world, Connection& by, const Question<JoinCrewReply>& asked) {
    const int me = by.person()->id(), player = asked.userid, crew = crewMember(world, me).crew;
    const Kserror status = mayJoin(world, player, me, crew);
    status.fSuccess() ? invite(world, player, me, crew) : tellJoining(world, me, player, crew, status);
}

// Only who was invited can say yes, and only to the one who did it.
void answerInvitation(World& world, Connection& by, const Question<CrewInviteAnswer>& asked) {
    const int me = by.person()->id(), crew = asked.crew, inviter = asked.inviter;
    const Asked::Question question{Asked::Crew, inviter, me, crew};
    const auto open = world.asked().open(Asked::Crew, inviter, me);
    if (!asked.fYes) {
        world.asked().end(question, Asked::End::No);
    } else if (std::ranges::count(open, question)) {
        acceptInvitation(world, me, inviter, crew);
    } else if (!crewMember(world, me).crew) {
        tellJoining(world, me, me, crew, Kserror::NoJoining);
    }
    // The inviter's question has shown a friend as if he were here.
    const Account* other = areFriends(world, me, inviter) ? world.account(inviter) : nullptr;
    if (!other || isSeenOnline(world, *other, me)) return;
    world.tell(me, *messageWith(MsgTag::kTagMessageOnOffline, OnOffline{inviter, false}));
}

// What came while he was away.
void tellInvitations(World& world, int player) {
    for (const Asked::Question& question : world.asked().open(Asked::Crew, 0, player)) {
        tellInvitation(world, player, question.from, int(question.about));
    }
}

// A pass lets in as many as were asked for, whoever they are, as long as its giver may invite.
void giveCrewPass(World& world, Connection& by, const Question<RequestCrewInvitation>& asked) {
    enum { kError = 1, kNoRight };
    constexpr int kMostGuests = 100;  // whoever writes letters may ask more than kMostCrewGuests
    const int me = by.person()->id(), crew = crewMember(world, me).crew;
    const int guests = std::clamp(asked.count, 1, kMostGuests);
    if (!mayInCrew(world, me, crew, CrewRanks::INVITE)) {
        return by.answer(
            asked, RequestCrewInvitationReply{Kserror::InsufficientPrivilege, int(crew ? kNoRight : kError)});
    }
    const std::string pass = runtime::hex(runtime::randomBytes(8));
    world.store().run("INSERT INTO crewPasses VALUES (?, ?, ?, ?)", {pass, crew, me, guests});
    by.answer(asked, RequestCrewInvitationReply{.kserror = Kserror::Success, .id = pass, .crewid = crew});
}

// --- crews that are there from the start ---

// Older worlds know some of them by name only, and players have changed others since.
void settleCrews(World& world) {
    for (const runtime::Json& one : world.plan("crews")["crews"]) {
        const int id = int(one["id"].integer());
        world.store().run("INSERT OR IGNORE INTO crews VALUES (?, ?, 0)", {id, one["name"].text()});
        world.store().run(
            "INSERT OR IGNORE INTO crewPages VALUES (?, ?, ?, ?, ?)",
            {id, one["words"].text(), one["secret"].text(), one["color"].integer(), one["picture"].text()});
        for (const runtime::Json& member : one["members"]) {
            world.store().run("INSERT OR IGNORE INTO crewMembers VALUES (?, ?, ?)",
                              {member["user"].integer(), id, member["rank"].integer()});
        }
    }
}

}  // namespace

void tellMember(World& world, int player) {
    Person* person = world.person(player);
    if (!person) return;
    if (person->fPlayer) tellOwnDetails(world, *person);
    const int crew = crewMember(world, player).crew;
    if (std::exchange(person->crew, crew) != crew) tellOthers(world, *person);
}

void askBack(World& world, int player) {
    for (const CrewMember& minder : whoMindCrewsOf(world, player)) {
        keepInvitation(world, player, minder.player, minder.crew);
    }
}

void useCrewPass(World& world, const std::string& pass, int inviter, int player) {
    const int crew =
        int(world.store()
                .one("SELECT crew FROM crewPasses WHERE pass = ? AND inviter = ? AND guests > 0", {pass, inviter})
                .number());
    if (!crew) return;
    const Kserror status = mayJoin(world, player, inviter, crew);
    if (!status.fSuccess()) {
        // The answer says who he is: of others one knows the address only.
        if (areFriends(world, inviter, player)) tellJoining(world, inviter, player, crew, status);
        return;
    }
    world.store().run("UPDATE crewPasses SET guests = guests - 1 WHERE pass = ?", {pass});
    invite(world, player, inviter, crew);
}

void askToJoinCrew(World& world, const Person& person, const std::string& text) {
    const Room* room = person.room();
    if (!person.fPlayer || !room || crewMember(world, person.id()).crew) return;
    for (const runtime::Json& one : world.plan("crews")["crews"]) {
        const auto fSaid = [&](const runtime::Json& word) { return says(text, word.text()); };
        if (std::ranges::none_of(one["asked"], fSaid)) continue;
        for (const CrewMember& member : crewMembers(world, int(one["id"].integer()))) {
            const Person* host = room->person(member.player);
            if (!host || host->fPlayer) continue;
            const auto invite = [&world, player = person.id(), member] {
                const Kserror status = mayJoin(world, player, member.player, member.crew);
                if (status.fSuccess()) keepInvitation(world, player, member.player, member.crew);
            };
            runtime::Loop::get().callAt(runtime::Clock::now() + kMakingUpHisMind, {&world, invite});
            return;
        }
    }
}

// --- its page ---

CrewPage crewPage(World& world, int crew) {
    CrewPage page;
    for (const Row& row :
         world.store().rows("SELECT words, secret, picture, color FROM crewPages WHERE crew = ?", {crew})) {
        page = {row[0].text(), row[1].text(), row[2].text()};
        if (!row[3].isNull()) page.color = int(row[3].number());
    }
    if (page.picture.empty()) page.picture = "new_" + std::to_string(1 + crew % kCrewSigns);
    return page;
}

std::optional<PlayerDetails> crewDetails(World& world, int crew, int viewer) {
    constexpr int kEverybody = 5, kHighestLevel = 500;
    PlayerDetails details;
    details.name_ = crewName(world, crew);
    if (details.name_->empty()) return std::nullopt;
    details.playerType_ = 1;
    details.level = kHighestLevel;  // whatever there is can be given to it
    details.condoType = CondoRoomInfo::kMondoLivingRoom.bit;
    details.chatLevel = details.whoCanViewProfile_ = kEverybody;
    details.whoCanViewComments_ = details.whoCanEnterCondo_ = kEverybody;
    const CrewPage page = crewPage(world, crew);
    details.description = page.words;
    if (crewMember(world, viewer).crew == crew) details.descriptionPrivate = page.secret;
    details.profileColor = page.color.value_or(0);
    details.approvedURL_ = page.picture;
    return details;
}

void updateCrew(World& world, Connection& by, const Question<UpdateDetails>& asked) {
    const int crew = asked.userid;
    const std::string words = asked.description.value_or(""), secret = asked.privateDescription.value_or("");
    const std::string markedWords = world.words().markedForAll(words), markedSecret = world.words().marked(secret);
    const bool fMay = mayInCrew(world, by.person()->id(), crew, CrewRanks::EDIT_ABOUT),
               fGood = fMay && markedWords.empty() && markedSecret.empty();
    if (fGood) {
        world.store().run("INSERT OR IGNORE INTO crewPages (crew) VALUES (?)", {crew});
        world.store().run("UPDATE crewPages SET color = ? WHERE crew = ?", {int(asked.profileColor.value_or(0)), crew});
        if (asked.description) {
            world.store().run("UPDATE crewPages SET words = ?, secret = ? WHERE crew = ?",
                              {upTo(kLongestDescription, words), upTo(kLongestDescription, secret), crew});
        }
    }
    by.answer(asked, UpdateDetailsReply{
                         fGood  ? Kserror::Success
                         : fMay ? Kserror::BadWords
                                : Kserror::InsufficientPrivilege,
                         markedWords.empty() ? words : markedWords, markedSecret.empty() ? secret : markedSecret});
}

bool writeToCrew(World& world, Person& from, int crew, const std::string& subject, const std::string& text) {
    const CrewMember me = crewMember(world, from.id());
    if (!crew || me.crew != crew || me.rank != CrewMember::kLeads) return false;
    std::vector<CrewMember> readers = crewMembers(world, crew);
    std::erase_if(readers, [&](const CrewMember& one) {
        return one.player == me.player || !mayReach(world, me.player, one.player, Way::Meet).fSuccess() ||
               hasWrittenEnough(world, me.player, one.player);
    });
    if (readers.empty() || !changePurse(world, from.account, -rates().crewLetter, 0, "crews")) return false;
    for (const CrewMember& one : readers) {
        sendLetter(world, {.to = one.player, .from = me.player, .subject = subject, .text = text});
    }
    return true;
}

static const World::Entry kCrewsAnswers([](World& world) {
    Store& store = world.store();
    // Whoever hands it on counts as its founder.
    store.run("CREATE TABLE IF NOT EXISTS crews (id INTEGER PRIMARY KEY, name TEXT, founder INTEGER)");
    store.run(
        "CREATE TABLE IF NOT EXISTS crewPages (crew INTEGER PRIMARY KEY, words TEXT, secret TEXT, color INTEGER, "
        "picture TEXT)");
    // Older worlds know only who founded a crew.
    store.run(
        "CREATE TABLE IF NOT EXISTS crewMembers AS "
        "SELECT founder AS player, max(id) AS crew, 1 AS rank FROM crews GROUP BY founder");
    store.run("CREATE UNIQUE INDEX IF NOT EXISTS crewOf ON crewMembers (player)");
    store.run("CREATE INDEX IF NOT EXISTS membersOf ON crewMembers (crew)");
    if (!store.one("SELECT 1 FROM sqlite_master WHERE name = 'crewInvitations'").isNull()) {
        store.run(
            "INSERT OR IGNORE INTO asked SELECT ?, inviter, player, crew FROM crewInvitations", {int(Asked::Crew)});
        store.run("DROP TABLE crewInvitations");
    }
    world.asked().enter(
        Asked::Crew, {Asked::Lasts::Always, Asked::Takes::OneOfEach,
                      [&world](const Asked::Question& q, Asked::End how) { crewAnswered(world, q, how); }});
    store.run(
        "CREATE TABLE IF NOT EXISTS crewPasses (pass TEXT PRIMARY KEY, crew INTEGER, inviter INTEGER, guests INTEGER)");
    settleCrews(world);
    world.onDetails([&world](PlayerDetails& details, const Account& account, bool) {
        const int crew = crewMember(world, account.id).crew;
        if (!crew) return;
        details.crewID = crew;
        details.crewName_ = crewName(world, crew);
    });
    world.on(MsgTag::kTagMessageRequestCrewInvitation, &giveCrewPass);
    world.on(MsgTag::kTagMessageIsAvatarNameOK, &checkName);
    world.on(MsgTag::kTagMessageCrewAdmin, &administer);
    world.on(MsgTag::kTagMessageJoinCrew, &inviteToCrew);
    world.on(MsgTag::kTagMessageAcceptCrew, &answerInvitation);
    world.on(MsgTag::kTagMessageLeaveCrew, &leaveCrew);
    world.onDeed("say", [&world](Person& person, const std::string& said) { askToJoinCrew(world, person, said); });
    world.onPresence([&world](Person& person, bool fHere) {
        if (!fHere || !person.fPlayer) return;
        person.crew = crewMember(world, person.id()).crew;
        runtime::Loop::get().callAt(runtime::Clock::now() + kMakingUpHisMind,
                                    {&world, [&world, player = person.id()] { tellInvitations(world, player); }});
    });
});

}  // namespace localworld
