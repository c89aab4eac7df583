// Parties: the town gives one after the other, and players give their own.
#include "localworld/answers/Parties.h"

#include <algorithm>
#include <set>
#include <sstream>

#include "client/party/Kparty.h"
#include "client/party/PartyRecord.h"
#include "client/party/PartyRequests.h"
#include "client/shell/SretvalRoomFull.h"
#include "localworld/Asked.h"
#include "localworld/Catalogue.h"
#include "localworld/Crews.h"
#include "localworld/Dates.h"
#include "localworld/Details.h"
#include "localworld/Economy.h"
#include "localworld/Inhabitants.h"
#include "localworld/Letters.h"
#include "localworld/Relations.h"
#include "localworld/Texts.h"
#include "localworld/Words.h"
#include "localworld/World.h"
#include "localworld/answers/Tally.h"
#include "runtime/Clock.h"

namespace localworld {
namespace {

using runtime::Clock;
using runtime::Json;
using zantalia::Kparty;
using zantalia::PartyEntry;
using zantalia::PartyWish;
using zantalia::SreqUserEventManage;
using zantalia::UserEvent;

constexpr std::int64_t kTownStarts = 20 * kMinutes;  // past the hour
constexpr std::int64_t kTownParties = 1000000000;    // their numbers begin here
constexpr int kWomenOnly = 1, kMenOnly = 2;

struct Party : PartyEntry {
    int itemid = 0;  // what a player has paid with
    bool fInviteCrew = false;
    const Json* plan = nullptr;  // of a party of the town: what its people say

    bool isRunning() const { return dateStart <= Clock::date() && Clock::date() < dateEnd; }
    bool isTalk() const { return Kparty::fromValue(kind).fChat(); }
    bool isAt(const Room& room) const {
        if (room.owner() && room.owner() != useridPlaceOwner) return false;
        return !isTalk() || room.details().getLong(Tag::kDBEventID) == partyid;
    }
};

// How a party goes on: who has come, and what they think.
struct Evening {
    std::set<int> invited;
    std::map<int, double> since;  // when each player came
    std::map<int, int> answers;
    std::set<std::pair<int, std::int64_t>> told;  // players whose deed it was, and on which day
    // Of a charm party: whether it has begun, who waits for charms and since when, and who has them.
    bool fBegun = false;
    std::map<int, double> agreed;
    std::set<int> served;
};

// --- who may come ---

bool suits(const Party& party, const Account& guest) {
    return party.gender == 0 || party.gender == (guest.fMale ? kMenOnly : kWomenOnly);
}

bool maySee(World& world, const Party& party, const Account& guest) {
    if (party.useridHost == guest.id) return true;
    if (!mayReach(world, guest.id, party.useridHost, Way::Meet).fSuccess()) return false;
    if (!suits(party, guest) || guest.level < party.levelMin || guest.level > party.levelMax) return false;
    if (party.fInviteResidentsOnly && !guest.isResident()) return false;
    return party.fInviteEveryone || (party.fInviteFriends && areFriends(world, party.useridHost, guest.id)) ||
           (party.fInviteCrew && party.useridCrew && crewMember(world, guest.id).crew == party.useridCrew);
}

// --- what players give ---

// `condition` has a ? for the moment.
std::vector<Party> partiesWhere(World& world, const std::string& condition) {
    std::vector<Party> parties;
    for (const auto& [id, host, crew, ends, written] :
         world.store().rows<std::int64_t, int, int, std::int64_t, std::string>(
             "SELECT id, host, crew, ends, party FROM parties WHERE " + condition, {Clock::date()})) {
        const Ref<Message> kept = messageOf(written);
        const PartyWish wish = kept ? readRecord<PartyWish>(*kept) : PartyWish();
        Party& party = parties.emplace_back();
        static_cast<zantalia::PartyDetails&>(party) = wish;
        party.itemid = wish.itemid;
        party.partyid = Long::from64(id);
        party.useridHost = host;
        party.useridCrew = wish.fInviteCrew ? crew : 0;
        party.fInviteCrew = wish.fInviteCrew;
        party.dateEnd = ends;
    }
    return parties;
}

bool isInHome(const World& world, const Party& party) {
    return world.texts().placePath(party.placeid).starts_with("condos/");
}

// Who waits for his guests in the garden is at home, too. Charms are handed out in the living room.
Room* roomOfHost(const World& world, const Party& party) {
    const Person* host = world.person(party.useridHost);
    if (!host || !host->fPlayer || !host->room() || party.countEntranceFee || !isInHome(world, party)) return nullptr;
    return host->room()->owner() == party.useridPlaceOwner ? host->room() : nullptr;
}

std::vector<Party> playersParties(World& world) {
    std::vector<Party> parties = partiesWhere(world, "ends > ? ORDER BY ends");
    for (Party& party : parties) {
        // Else the crew has ended, or he has left it.
        const bool fInClubhouse = crewMember(world, party.useridHost).crew == party.useridPlaceOwner;
        if (!fInClubhouse) party.useridPlaceOwner = party.useridHost;
        const Account* host = world.account(party.useridHost);
        if (host && isInHome(world, party) && party.useridPlaceOwner == party.useridHost)
            party.partyset = host->partyTheme();
    }
    return parties;
}

constexpr int kCharmHall = 204;  // of everybody's first charm party

bool isPlaceFree(World& world, const Account& host, const PartyWish& wish) {
    constexpr int kTableForTwo = 201;
    if (wish.placeid == kTableForTwo || wish.placeid == kCharmHall) return false;
    const std::string path = world.texts().placePath(wish.placeid);
    const bool fTalk = Kparty::fromValue(wish.kind).fChat();
    if (path.empty() || fTalk != (wish.placeid == Kparty::idChatRoom)) return false;
    if (wish.useridPlaceOwner == host.id) return true;
    return path.starts_with("condos/") && wish.useridPlaceOwner &&
           wish.useridPlaceOwner == crewMember(world, host.id).crew;
}

bool isWellWritten(const PartyWish& wish) {
    const bool fPoll = wish.kind == Kparty::ChatWithPoll.dbvalue();
    const std::size_t answers = wish.rgstAnswer.size();
    const auto fits = [](const std::string& text, int most) { return runtime::utf16Length(text) <= most; };
    const auto isLong = [&](const UserEvent::Answer& answer) { return !fits(answer.text, PartyWish::kLongestAnswer); };
    return std::ranges::none_of(wish.rgstAnswer, isLong) && !wish.title.empty() &&
           fits(wish.title, PartyWish::kLongestTitle) && fits(wish.description, PartyWish::kLongestText) &&
           (fPoll ? answers >= 2 && answers <= PartyWish::kMostAnswers : answers == 0);
}

bool isFriendly(const World& world, const PartyWish& wish) {
    std::string names = wish.title, about = wish.description;
    for (const UserEvent::Answer& answer : wish.rgstAnswer) names += " " + answer.text;
    if (!world.words().markedForAll(names + "\n" + about).empty()) return false;
    std::erase_if(about, [](char c) { return c == '\n' || c == '\r'; });  // only there
    return !Words::holdHiddenSigns(names + about);
}

Kserror whyNot(World& world, const Account& host, const PartyWish& wish) {
    const std::int64_t now = Clock::date();
    const Kparty& kind = Kparty::fromValue(wish.kind);
    const Item* charm = world.catalogue().item(wish.itemidEntranceFee);
    const bool fCharms = world.isDazmora() && kind == Kparty::Totem && charm && charm->fCharm() &&
                         std::ranges::count(PartyWish::RG_CHARMS_PER_PLAYER, wish.countEntranceFee) > 0;
    const bool fFree = kind == Kparty::GeneralEvent || kind.fChat() || (world.isDazmora() && kind == Kparty::MatchUp);
    const bool fKnown = fCharms || (fFree && !wish.countEntranceFee);
    if (!fKnown || !isPlaceFree(world, host, wish) || !isWellWritten(wish)) return Kserror::NotPossible;
    if (wish.dateStart < now || wish.dateStart > now + PartyWish::kDaysAhead * kDays) return Kserror::NotPossible;
    const bool fForMany = wish.fInviteEveryone || wish.fInviteCrew || wish.gender;
    if (fForMany && !host.isResident()) return Kserror::InsufficientPrivilege;
    for (const Party& party : playersParties(world)) {
        if (party.useridHost == host.id) return Kserror::TooSoon;
    }
    return isFriendly(world, wish) ? Kserror::Success : Kserror::BadWords;
}

bool payFor(World& world, Account& host, int item) {
    if (item == PartyWish::kPaidInGems) return changePurse(world, host, 0, -PartyWish::kGems, "parties");
    return item == PartyWish::kPaidInCoins && changePurse(world, host, -PartyWish::kCoins, 0, "parties");
}

void payBack(World& world, Account& host, int item) {
    if (item == PartyWish::kPaidInGems) changePurse(world, host, 0, PartyWish::kGems, Accounts::kGivenBack);
    if (item == PartyWish::kPaidInCoins) changePurse(world, host, PartyWish::kCoins, 0, Accounts::kGivenBack);
}

// --- all of them ---

class Parties : public runtime::Shared {
public:
    explicit Parties(World& world) : world_(world), plans_(world.plan("parties")) {
        world.store().run(
            "CREATE TABLE IF NOT EXISTS parties (id INTEGER PRIMARY KEY AUTOINCREMENT, host INTEGER, crew INTEGER, "
            "ends INTEGER, party TEXT)");
        if (world.store().addColumn("parties", "had")) {
            world.store().run("UPDATE parties SET had = 1 WHERE ends <= ?", {Clock::date()});
        }
    }

    void list(Connection& by, const Message& asked) {
        zantalia::PartyList list{Clock::date()};
        for (const Party& party : all()) {
            if (maySee(world_, party, by.person()->account)) list.parties.push_back(party);
        }
        by.answer(asked, list);
    }

    void manage(Connection& by, const Question<PartyWish>& asked) {
        Account& account = by.person()->account;
        zantalia::UserEventReply reply{asked.action, Kserror::NotPossible, asked.partyid.value_or(Long())};
        if (asked.action == SreqUserEventManage::kAdd) {
            reply.kserror = add(account, asked, reply.eventid);
        } else if (asked.action == SreqUserEventManage::kDelete) {
            reply.kserror = callOff(account, reply.eventid);
        } else if (asked.action == SreqUserEventManage::kDetails) {
            reply.event = describe(account, reply.eventid);
            reply.kserror = reply.event ? Kserror::Success : Kserror::Missing;
        }
        by.answer(asked, reply);
    }

    void countPeople(Connection& by, const Question<zantalia::RoomFullWish>& asked) {
        constexpr int kMostPeople = 30;
        const std::optional<Party> party = asked.room ? find(asked.room->eventID) : std::nullopt;
        zantalia::SretvalRoomFull reply{party ? Kserror::Success : Kserror::Missing, 0, kMostPeople, false, asked.room};
        for (const auto& [id, person] : world_.people()) {
            if (!party || !person->room() || !isAt(*party, *person->room())) continue;
            ++reply.cplayerCurrent;
            reply.fhostPresent = reply.fhostPresent || id == party->useridHost;
        }
        by.answer(asked, reply);
    }

    // --- charm parties: guests pay at the door, and get charms for it ---

    void host(Connection& by, const Question<zantalia::HostPartyWish>& asked) {
        const std::optional<Party> party = charmPartyAt(*by.person());
        const bool fStart = asked.action == zantalia::SreqHostParty::KactionStartHosting;
        Kserror status =
            !party                             ? Kserror::WrongPlace
            : Clock::date() < party->dateStart ? Kserror::TooSoon
            : !fStart                          ? Kserror::TooFew  // it goes by the clock here
            : evenings_[party->partyid.to64()].fBegun
                ? Kserror::AlreadyHas
                : Kserror::Success;
        if (status.fSuccess()) {
            evenings_[party->partyid.to64()].fBegun = true;
            const zantalia::PartyStartingNews news{by.person()->id()};
            by.person()->room()->tell(*messageWith(MsgTag::kTagMessagePartyStarting, news), by.person());
        }
        by.answer(asked, StatusReply{status});
    }

    void bounce(Connection& by, const Question<zantalia::BouncerWish>& asked) {
        const std::optional<Party> party = charmPartyAt(*by.person());
        zantalia::BouncerReply reply{.action = asked.action};
        if (party && evenings_[party->partyid.to64()].fBegun) {
            reply.type = zantalia::SretvalPartyBouncer::kMainRoom;
            askForFee(*party, *by.person(), asked, reply);
        } else {
            reply.type = zantalia::SretvalPartyBouncer::kOtherRoom;
            reply.room = (party ? zantalia::Kpartyroom::NoHostYet : zantalia::Kpartyroom::NoPartyScheduled).value();
        }
        by.answer(asked, reply);
    }

    void arrived(Person& player) {
        if (player.room()->path() == world_.texts().placePath(kCharmHall)) fillHall(Ref<Room>(player.room()));
        for (const Party& party : all()) {
            if (!party.isRunning() || !isAt(party, *player.room())) continue;
            Evening& evening = evenings_[party.partyid.to64()];
            evening.agreed.erase(player.id());  // on an earlier visit: he is asked anew
            if (player.answer > 0 && player.answer <= int(party.rgstAnswer.size())) {
                evening.answers[player.id()] = player.answer;
            }
            goOn(party, evening, player.room());
            tellAnswers(evening, *player.room());
        }
    }

    // Twice a minute, for parties that somebody is at.
    void goOn() {
        payBackMissed();
        std::vector<Room*> rooms;  // in the order of people: guests go to one after the other
        for (const auto& [id, person] : world_.people()) {
            Room* room = person->fPlayer ? person->room() : nullptr;
            if (room && !std::ranges::count(rooms, room)) rooms.push_back(room);
        }
        if (rooms.empty()) return;
        const std::vector<Party> parties = all();
        for (Room* room : rooms) {
            for (const Party& party : parties) {
                if (party.isRunning() && isAt(party, *room)) goOn(party, evenings_[party.partyid.to64()], room);
            }
        }
        std::erase_if(evenings_, [&](const auto& evening) {
            return std::ranges::none_of(parties, [&](const Party& p) { return p.partyid.to64() == evening.first; });
        });
    }

private:
    std::optional<Party> charmPartyAt(const Person& person) const {
        if (!person.room() || !person.room()->owner()) return std::nullopt;
        for (const Party& party : all()) {
            if (party.countEntranceFee && isAt(party, *person.room())) return party;
        }
        return std::nullopt;
    }

    // Not of the host, nor of those who have agreed. Nor shortly before the end: charms take a while.
    void askForFee(const Party& party, const Person& guest, const zantalia::BouncerWish& asked,
                   zantalia::BouncerReply& reply) {
        constexpr std::int64_t kLastCall = 3 * kMinutes;
        Evening& evening = evenings_[party.partyid.to64()];
        const Item& charm = *world_.catalogue().item(party.itemidEntranceFee);
        const bool fAgrees = asked.action == zantalia::SreqPartyBouncer::KactionAgreesToFee;
        if (!fAgrees && party.dateEnd - Clock::date() < kLastCall) return;
        if (guest.id() == party.useridHost || evening.agreed.contains(guest.id()) ||
            evening.served.contains(guest.id())) {
            return;
        }
        reply.gems = charm.gems * party.countEntranceFee;
        reply.fee = {charm.id, party.countEntranceFee, charm.name, charm.url};
        if (!fAgrees) return;
        reply.kserror =
            asked.gems != reply.gems ? Kserror::InvalidPrice
            : guest.account.gems < reply.gems
                ? Kserror::InsufficientMoney
                : Kserror::Success;
        if (reply.kserror.fSuccess()) evening.agreed[guest.id()] = Clock::now();
    }

    // Whoever has waited for a minute and can still pay gets his charms; the host, too, with the first of them, or
    // when some of the town have come.
    void handOut(const Party& party, Evening& evening, const Room& room) {
        constexpr double kWait = kMinutes;
        constexpr int kSome = 2;
        const Item& charm = *world_.catalogue().item(party.itemidEntranceFee);
        const std::vector<Wish> wishes(std::size_t(party.countEntranceFee), Wish{&charm, 1, 0});
        for (const auto& [user, since] : std::map(evening.agreed)) {
            Person* guest = room.person(user);
            if (guest && Clock::now() - since < kWait) continue;
            std::vector<Owned> charms;
            const bool fPaid = guest && world_.accounts().buy(guest->account, wishes, &charms) == Purchase::Done;
            if (guest && !fPaid) continue;  // he reads that he has too few gems, and may get some
            evening.agreed.erase(user);
            if (!fPaid) continue;
            evening.served.insert(user);
            tellOwnDetails(world_, *guest);
            world_.tell(user, *Message::makeMessage(MsgTag::kTagMessagePartyGiftReceived));
        }
        const bool fGoesWell = !evening.served.empty() || (evening.fBegun && std::ssize(evening.invited) >= kSome);
        if (!fGoesWell || !world_.accounts().find(party.useridHost)) return;
        if (!evening.served.insert(party.useridHost).second) return;
        noteHad(party);
        // The charms' hour begins when he gets them.
        didPerhapsAway(world_, party.useridHost,
                       "hosted(" + std::to_string(charm.id) + " " + std::to_string(party.countEntranceFee) + ")");
    }

    // In the sister world every third one is a charm party at somebody's home, and every third one is for pairs.
    void makeCharmParty(Party& party, std::int64_t number) const {
        constexpr int kPlumSoda = 12001432;
        constexpr const auto& kFirst = zantalia::FirstCharms::kCharms;  // which everybody has got
        constexpr int kCharms[] = {kFirst[0].itemid, kFirst[1].itemid, kFirst[2].itemid, kPlumSoda};
        party.kind = Kparty::Totem.dbvalue();
        party.placeid = world_.texts().placeId("condos/condo1");
        party.plan = &(*party.plan)["at home"];
        party.itemidEntranceFee = kCharms[number / 3 % std::ssize(kCharms)];
        party.countEntranceFee = 2;
    }

    Party townsParty(std::int64_t number) const {
        const Json& plan = plans_["parties"][std::size_t(number) % plans_["parties"].size()];
        Party party;
        party.plan = &plan;
        party.partyid = Long::from64(kTownParties + number);
        party.useridHost = party.useridPlaceOwner = int(plan["host"].integer());
        party.placeid = int(plan["place"].integer());
        for (const Json& answer : plan["answers"]) party.rgstAnswer.push_back({answer["text"].text()});
        party.kind =
            (!party.rgstAnswer.empty() ? Kparty::ChatWithPoll
             : party.placeid == Kparty::idChatRoom
                 ? Kparty::Chat
                 : Kparty::GeneralEvent)
                .dbvalue();
        party.dateStart = number * PartyWish::kLasts + kTownStarts;
        party.dateEnd = party.dateStart + PartyWish::kLasts;
        party.fInviteEveryone = true;
        if (world_.isDazmora() && !party.isTalk()) {
            if (number % 3 == 0) makeCharmParty(party, number);
            if (number % 3 == 2) party.kind = Kparty::MatchUp.dbvalue();
        }
        party.title = (*party.plan)["title"].text();
        party.description = (*party.plan)["about"].text();
        return party;
    }

    // The one that runs, seven more of the town, and those of players.
    std::vector<Party> all() const {
        constexpr int kTownsShown = 8;
        std::vector<Party> parties = playersParties(world_);
        const std::int64_t running = (Clock::date() - kTownStarts) / PartyWish::kLasts;
        for (int i = 0; plans_["parties"].size() && i < kTownsShown; ++i) parties.push_back(townsParty(running + i));
        return parties;
    }

    std::optional<Party> find(Long id) const {
        for (const Party& party : all()) {
            if (party.partyid == id) return party;
        }
        return std::nullopt;
    }

    bool isAt(const Party& party, const Room& room) const {
        if (!party.isAt(room)) return false;
        return room.path() == world_.texts().placePath(party.placeid) || &room == roomOfHost(world_, party);
    }

    Kserror add(Account& host, const PartyWish& wish, Long& id) {
        const Kserror refusal = whyNot(world_, host, wish);
        if (!refusal.fSuccess()) return refusal;
        bool fPaid = false;
        world_.store().together([&] {
            fPaid = payFor(world_, host, wish.itemid);
            if (!fPaid) return;
            world_.store().run("INSERT INTO parties (host, crew, ends, party) VALUES (?, ?, ?, ?)",
                               {host.id, crewMember(world_, host.id).crew, wish.dateStart + PartyWish::kLasts,
                                frameOf(*messageWith(MsgTag::kTagMessageUserEventManage, wish))});
            id = Long::from64(world_.store().lastId());
        });
        return fPaid ? Kserror::Success : Kserror::InsufficientMoney;
    }

    Kserror callOff(Account& by, Long id) const {
        const std::optional<Party> party = find(id);
        if (!party) return Kserror::Missing;
        if (party->useridHost != by.id) return Kserror::InsufficientPrivilege;
        if (party->dateStart - Clock::date() <= PartyWish::kFixedBefore) return Kserror::TooLate;
        world_.store().run("DELETE FROM parties WHERE id = ?", {id.to64()});
        payBack(world_, by, party->itemid);
        return Kserror::Success;
    }

    // The party's host was there with his guests, or has got charms for it.
    void noteHad(const Party& party) const {
        world_.store().run("UPDATE parties SET had = 1 WHERE id = ?", {party.partyid.to64()});
    }

    // A host may miss his party, as when his program was closed, and the world with it: he gets back what it cost.
    void payBackMissed() const {
        for (const Party& party : partiesWhere(world_, "ends <= ? AND NOT had")) {
            world_.store().together([&] {
                noteHad(party);
                Account* host = world_.accounts().find(party.useridHost);
                if (!host) return;
                payBack(world_, *host, party.itemid);
                tellNews(world_, host->id, "shell.events.missed", {party.title});
            });
        }
    }

    std::optional<UserEvent> describe(const Account& by, Long id) const {
        const std::optional<Party> party = find(id);
        if (!party || !maySee(world_, *party, by)) return std::nullopt;
        UserEvent event;
        event.fInviteCrew = party->fInviteCrew;
        event.fInviteFriends = party->fInviteFriends;
        event.fResidentOnly = party->fInviteResidentsOnly;
        event.placeid = party->placeid;
        event.useridOwner = party->useridPlaceOwner;
        event.levelMin = party->levelMin;
        event.levelMax = party->levelMax;
        event.eventtype = party->kind;
        event.dateStart = party->dateStart;
        event.title = party->title;
        event.description = party->description;
        event.rgstAnswer = party->rgstAnswer;
        return event;
    }

    // --- guests ---

    // Nobody likes to be the first.
    void fillHall(const Ref<Room>& hall) const {
        constexpr std::size_t kGuests = 4;
        constexpr double kVisit = 3 * kMinutes;
        Inhabitants::Party mood;
        for (const Json& line : plans_["at players'"]["lines"]) mood.lines.push_back(line.text());
        for (const Json& who : plans_["guests"]) {
            if (hall->people().size() > kGuests) return;
            const int guest = int(who.integer());
            if (world_.inhabitants().goOut(guest, hall, Clock::now() + kVisit)) {
                world_.inhabitants().celebrate(guest, mood);
            }
        }
    }

    void goOn(const Party& party, Evening& evening, Room* room) {
        const Ref<Room> here(room);
        const Room* host = roomOfHost(world_, party);
        if (host == room) callIn(evening, *room);
        if (!host || host == room) invite(party, evening, here);
        if (party.countEntranceFee) handOut(party, evening, *here);
        constexpr double kGoodVisit = 1.5 * kMinutes;  // who stays for two has been seen so long
        for (const Ref<Person>& person : std::vector(here->people())) {
            if (!person->fPlayer) continue;
            const double since = evening.since.try_emplace(person->id(), Clock::now()).first->second;
            const bool fHost = person->id() == party.useridHost;
            // A host has had his party with the first guest.
            const bool fDone = fHost ? here->people().size() > 1 : Clock::now() - since >= kGoodVisit;
            if (fDone && evening.told.emplace(person->id(), dayBegan()).second) {
                world_.did(*person, fHost ? "party(host)" : "party(guest)");
                if (fHost) noteHad(party);
            }
        }
    }

    // The host has gone on to this room of his home: who waits for him in another one is invited anew, unless he is
    // there with somebody's group.
    void callIn(Evening& evening, const Room& room) const {
        std::erase_if(evening.invited, [&](int who) {
            const Person* guest = world_.person(who);
            const Room* other = guest && !guest->fellows ? guest->room() : nullptr;
            if (!other || other == &room || other->owner() != room.owner()) return false;
            world_.inhabitants().comeHome(who);
            return true;
        });
    }

    void invite(const Party& party, Evening& evening, const Ref<Room>& room) {
        constexpr int kTownsGuests = 4, kTalkers = 6, kMostOfPlayer = 3, kPassersBy = 2;
        if (party.plan) {
            const bool fHere = evening.invited.contains(party.useridHost);
            if (!fHere && bring(party, evening, party.useridHost, room)) evening.invited.insert(party.useridHost);
            return fill(party, evening, room, townspeople(party), 1 + (party.isTalk() ? kTalkers : kTownsGuests));
        }
        // One after the other. Friends may be away, or players: if none of them comes, others do.
        constexpr int kWaitsForFriends = 2;  // minutes
        const int minutes = int((Clock::date() - party.dateStart) / kMinutes);
        const std::vector<int> friends = friendsOf(world_, party.useridHost);
        fill(party, evening, room, friends, std::min(kMostOfPlayer, 1 + minutes));
        const int players = int(std::ranges::count_if(
            room->people(), [&](const Ref<Person>& one) { return one->fPlayer && one->id() != party.useridHost; }));
        const int others = party.fInviteEveryone ? kMostOfPlayer : kPassersBy - players;
        const int patience = party.fInviteEveryone || friends.empty() ? 0 : kWaitsForFriends;
        fill(party, evening, room, townspeople(party), std::min(others, 1 + minutes - patience));
    }

    // Each party has other people.
    std::vector<int> townspeople(const Party& party) const {
        std::vector<int> people;
        for (const Json& who : plans_["guests"]) people.push_back(int(who.integer()));
        if (!people.empty())
            std::ranges::rotate(people, people.begin() + party.partyid.to64() * 5 % int(people.size()));
        return people;
    }

    void fill(const Party& party, Evening& evening, const Ref<Room>& room, const std::vector<int>& people, int most) {
        for (const int who : people) {
            if (int(evening.invited.size()) >= most) return;
            const Person* person = world_.person(who);
            if (!person || person->fPlayer || person->fOnDuty) continue;  // others look for who is on duty
            if (!suits(party, person->account) || evening.invited.contains(who)) continue;
            if (!mayReach(world_, who, party.useridHost, Way::Meet).fSuccess()) continue;
            if (bring(party, evening, who, room)) evening.invited.insert(who);
        }
    }

    bool bring(const Party& party, Evening& evening, int who, const Ref<Room>& room) {
        const double until = Clock::now() + double(party.dateEnd - Clock::date());
        const bool fHost = who == party.useridHost;
        if (!world_.inhabitants().goOut(who, room, until, nullptr, fHost)) return false;
        const Json& plan = party.plan ? *party.plan : plans_["at players'"];
        Inhabitants::Party mood{.fDances = !party.isTalk()};
        const Json* lines = &plan["lines"];
        if (fHost) {
            mood.greeting = plan["greeting"].text();
        } else if (!party.rgstAnswer.empty()) {
            const int answer = int(evening.invited.size()) % int(party.rgstAnswer.size());
            evening.answers[who] = answer + 1;
            if (party.plan) lines = &plan["answers"][answer]["lines"];
        }
        if (!fHost) {  // it is often about him
            for (const Json& line : *lines) mood.lines.push_back(line.text());
        }
        world_.inhabitants().celebrate(who, std::move(mood));
        return true;
    }

    // What everybody here thinks: their names take the answers' colours.
    static void tellAnswers(const Evening& evening, const Room& room) {
        if (evening.answers.empty()) return;
        GuestAnswers news;
        for (const auto& [user, answer] : evening.answers) news.guests.push_back({user, answer});
        room.tell(*messageWith(MsgTag::kTagMessageCustomGame30, news));
    }

    World& world_;
    const Json plans_;
    std::map<std::int64_t, Evening> evenings_;
};

void thankHost(World& world, Person& host, const std::string& charms) {
    int item = 0, count = 0;
    std::istringstream(charms) >> item >> count;
    const Item* charm = world.catalogue().item(item);
    if (!charm) return;
    for (int i = 0; i < count; ++i) world.accounts().give(host.id(), *charm);
    world.tell(host.id(), *Message::makeMessage(MsgTag::kTagMessagePartyGiftReceived));
    const bool fAtHome = host.room() && host.room()->owner() == host.id();
    if (!fAtHome) tellNews(world, host.id(), "toaster.partycharms.host", {});
}

// At a player's home, or a crew's. Programs look before they ask, but need not.
bool isWelcome(World& world, const Person& guest, int owner) {
    const Kserror refused = mayReach(world, guest.id(), owner, Way::Visit);
    if (refused == Kserror::Blocked) return false;
    if (isInvited(world, guest, owner)) return true;
    if (world.account(owner)) return refused.fSuccess();
    return !isCrew(world, owner) || crewMember(world, guest.id()).crew == owner ||
           std::ranges::count(world.asked().open(Asked::Crew, 0, guest.id()), owner, &Asked::Question::about) > 0;
}

void toastFriends(World& world, Connection& by, const Question<zantalia::FriendToast>& asked) {
    constexpr int kLongest = 512;
    const Person& sender = *by.person();
    const int host = sender.room() ? sender.room()->owner() : 0;  // his guests call, too
    const Account* account = world.account(host);
    const std::string invitation =
        world.texts(sender.id()).text("totem_party.host.alert_friends.toast", {account ? world.nameOf(*account) : ""});
    std::string text = upTo(kLongest, asked.text);
    if (!account || text != invitation) text = sender.account.name + ": " + text;  // or it would be the town's own word
    const bool fFriendly = world.words().markedForAll(text).empty() && !Words::holdHiddenSigns(text);
    const auto news = messageWith(MsgTag::kTagMessageFriendToastNotification, TextNews{text});
    for (const int friendly : friendsOf(world, sender.id())) {
        const Person* guest = world.person(friendly);
        const bool fMayCome = guest && friendly != host && (!host || isWelcome(world, *guest, host));
        if (fFriendly && fMayCome) world.tell(friendly, *news);
    }
    by.answer(asked, StatusReply{fFriendly ? Kserror::Success : Kserror::BadWords});
}

}  // namespace

bool isInvited(World& world, const Person& person, int owner) {
    return std::ranges::any_of(playersParties(world), [&](const Party& party) {
        return party.isRunning() && isInHome(world, party) && party.useridPlaceOwner == owner &&
               maySee(world, party, person.account);
    });
}

int hostOfClosedTalk(World& world, const Person& person, const Room& room) {
    if (!room.details().has(Tag::kDBEventID)) return 0;
    for (const Party& party : playersParties(world)) {
        if (party.isTalk() && party.isAt(room) && !maySee(world, party, person.account)) return party.useridHost;
    }
    return 0;
}

// At a party in somebody's home, guests come to the room in which the host is. None: to the party's own.
static Room* roomOfParty(World& world, const Person& guest, Long party) {
    for (const Party& one : playersParties(world)) {
        if (one.partyid == party && one.useridHost != guest.id()) return roomOfHost(world, one);
    }
    return nullptr;
}

static int whoShutsOut(World& world, const Person& guest, const Room& room) {
    const int owner = room.owner();
    if (!owner) return hostOfClosedTalk(world, guest, room);
    return isWelcome(world, guest, owner) ? 0 : owner;
}

static const World::Entry kPartiesAnswers([](World& world) {
    const auto parties = runtime::make<Parties>(world);
    world.onRoom("chat", &World::asWished);
    world.onWish([&world](const Person& guest, const RoomWish& wish) {
        return Ref<Room>(wish.party ? roomOfParty(world, guest, *wish.party) : nullptr);
    });
    world.onDoor([&world](const Person& guest, const Room& room) { return whoShutsOut(world, guest, room); });
    world.on(MsgTag::kTagMessageUserEventList, parties, &Parties::list);
    world.on(MsgTag::kTagMessageUserEventManage, parties, &Parties::manage);
    world.on(MsgTag::kTagMessageRoomFull, parties, &Parties::countPeople);
    world.on(MsgTag::kTagMessageHostParty, parties, &Parties::host);
    world.on(MsgTag::kTagMessagePartyBouncer, parties, &Parties::bounce);
    world.on(MsgTag::kTagMessageFriendToast, &toastFriends);
    world.onDeed("hosted", [&world](Person& host, const std::string& charms) { thankHost(world, host, charms); });
    world.onArrival([parties](Person& player) { parties->arrived(player); });
    world.onHeartbeat([parties] { parties->goOn(); });
    // Nobody in this town marries people.
    world.on(MsgTag::kTagMessageMarriage,
             [](Connection& by, const Message& asked) { by.answer(asked, zantalia::Marriage()); });
});

}  // namespace localworld
