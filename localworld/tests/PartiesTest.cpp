#include "client/model/PlayerDetails.h"
#include "client/party/Kparty.h"
#include "client/party/PartyRecord.h"
#include "client/party/PartyRequests.h"
#include "client/party/meetings/MeetingRecord.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Inhabitants.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Friends.h"
#include "localworld/answers/Tally.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

using namespace zantalia;

struct PartiesTest : TownTest {
    // At home, tomorrow, for friends.
    PartyWish wish(const Visitor& host) const {
        PartyWish party;
        party.kind = Kparty::GeneralEvent.dbvalue();
        party.title = "Chairs and cake";
        party.description = "All of them";
        party.placeid = 1001;
        party.useridPlaceOwner = host.id;
        party.dateStart = runtime::Clock::date() + kDays;
        party.fInviteFriends = true;
        party.itemid = PartyWish::kPaidInGems;
        return party;
    }
    static Kserror give(Visitor& who, const PartyWish& party) { return answerTo(who, party).kserror; }
    static Kserror ask(Visitor& who, SreqUserEventManage::Action action, Long id) {
        return answerTo(who, UserEventManage(id, action)).kserror;
    }
    static UserEventReply answerTo(Visitor& who, const auto& wish) {
        who.say(who.info, *messageWith(MsgTag::kTagMessageUserEventManage, wish));
        return readRecord<UserEventReply>(*who.last(MsgTag::kTagMessageUserEventManage));
    }
    static bool isListed(Visitor& who, const std::string& title) {
        const auto list = who.answer<PartyList>(MsgTag::kTagMessageUserEventList, UserEventList());
        return std::ranges::count(list.parties, title, &PartyEntry::title) > 0;
    }
};

TEST_F(PartiesTest, APartyIsPaidOnceSeenByWhoIsInvitedAndCalledOffByItsHostOnly) {
    Visitor mia(world), noah(world, "his device");
    for (Visitor* who : {&mia, &noah}) {
        ASSERT_TRUE(who->signIn());
        who->enter();
    }
    const int gems = world->account(mia.id)->gems;
    const struct {
        const char* what;
        Kserror status;
        void (*change)(PartyWish&);
    } refused[] = {
        {"in the past", Kserror::NotPossible, [](PartyWish& p) { p.dateStart -= 2 * kDays; }},
        {"too far ahead", Kserror::NotPossible, [](PartyWish& p) { p.dateStart += kWeeks; }},
        {"a closed place", Kserror::NotPossible, [](PartyWish& p) { p.placeid = 201; }},
        {"somebody else's home", Kserror::NotPossible, [](PartyWish& p) { p.useridPlaceOwner += 1; }},
        {"for everybody", Kserror::InsufficientPrivilege, [](PartyWish& p) { p.fInviteEveryone = true; }},
        {"too dear", Kserror::InsufficientMoney, [](PartyWish& p) { p.itemid = PartyWish::kPaidInCoins; }},
    };
    for (const auto& row : refused) {
        PartyWish party = wish(mia);
        row.change(party);
        EXPECT_EQ(give(mia, party), row.status) << row.what;
    }
    EXPECT_EQ(world->account(mia.id)->gems, gems);

    const UserEventReply given = answerTo(mia, wish(mia));
    EXPECT_EQ(given.kserror, Kserror::Success);
    EXPECT_EQ(world->account(mia.id)->gems, gems - 3);
    EXPECT_EQ(give(mia, wish(mia)), Kserror::TooSoon);
    EXPECT_TRUE(isListed(mia, "Chairs and cake"));
    EXPECT_FALSE(isListed(noah, "Chairs and cake"));
    EXPECT_EQ(ask(noah, SreqUserEventManage::kDetails, given.eventid), Kserror::Missing);
    EXPECT_EQ(ask(noah, SreqUserEventManage::kDelete, given.eventid), Kserror::InsufficientPrivilege);
    EXPECT_EQ(ask(mia, SreqUserEventManage::kDelete, given.eventid), Kserror::Success);
    EXPECT_FALSE(isListed(mia, "Chairs and cake"));
    EXPECT_EQ(world->account(mia.id)->gems, gems);
    EXPECT_EQ(world->account(mia.id)->gemsIn(monthNow()), 0) << "what comes back is no income";
}

TEST_F(PartiesTest, WhoMissesHisOwnGetsBackWhatHePaid) {
    Visitor mia(world), noah(world, "his device");
    welcome({&mia, &noah});
    const int gems = account(mia).gems;
    world->accounts().book(account(mia), "test", PartyWish::kCoins);
    const std::int64_t coins = account(mia).coins;
    for (Visitor* host : {&mia, &noah}) {
        PartyWish party = wish(*host);
        if (host == &mia) party.itemid = PartyWish::kPaidInCoins;
        party.dateStart = runtime::Clock::date() + kMinutes;
        ASSERT_EQ(give(*host, party), Kserror::Success);
    }
    mia.leave();
    runtime::Clock::advance(double(2 * kMinutes));
    noah.enter("condos/condo1", noah.id);
    runtime::Clock::advance(double(PartyWish::kLasts));
    for (int minute = 0; minute < 3; ++minute) {
        noah.chat("That was fun");
        step(double(kMinutes));
    }
    EXPECT_EQ(account(noah).gems, gems - PartyWish::kGems);
    EXPECT_EQ(account(mia).coins, coins);
    const Cell letters = world->store().one(
        "SELECT count(*) FROM letters WHERE receiver = ? AND text LIKE 'Chairs and cake:%'", {mia.id});
    EXPECT_EQ(letters.number(), 1);
}

TEST_F(PartiesTest, ACrewHasPartiesInItsClubhouse) {
    constexpr int kCrew = 5000001;
    Visitor mia(world), noah(world, "his device"), ada(world, "her device");
    for (Visitor* who : {&mia, &noah, &ada}) {
        ASSERT_TRUE(who->signIn());
        who->enter();
    }
    world->store().run("INSERT INTO crews VALUES (?, 'Night Owls', ?)", {kCrew, mia.id});
    for (const Visitor* member : {&mia, &noah}) {
        world->store().run("INSERT INTO crewMembers VALUES (?, ?, ?)", {member->id, kCrew, member == &mia ? 2 : 1});
    }
    world->accounts().change(*world->accounts().find(mia.id), [](Account& account) {
        account.setMember(Membership::Resident, runtime::Clock::date() + kWeeks);
    });
    PartyWish party = wish(mia);
    party.useridPlaceOwner = kCrew;
    party.fInviteFriends = false;
    party.fInviteCrew = true;
    EXPECT_EQ(give(mia, party), Kserror::Success);
    EXPECT_TRUE(isListed(noah, party.title));
    EXPECT_FALSE(isListed(ada, party.title)) << "she is in no crew";
    world->store().run("INSERT INTO blocks VALUES (?, ?)", {mia.id, noah.id});
    EXPECT_FALSE(isListed(noah, party.title)) << "its host has blocked him";
    for (Visitor* leaves : {&mia, &noah}) {
        leaves->answer<StatusReply>(MsgTag::kTagMessageLeaveCrew, zantalia::Nothing());
        const auto list = mia.answer<PartyList>(MsgTag::kTagMessageUserEventList, UserEventList());
        const auto hers = std::ranges::find(list.parties, party.title, &PartyEntry::title);
        ASSERT_NE(hers, list.parties.end());
        EXPECT_EQ(hers->useridPlaceOwner, mia.id)
            << (leaves == &mia ? "it isn't her clubhouse any more" : "it is gone");
    }
}

// Who was long away comes back to a room, not to a party: his program no longer names one.
TEST_F(PartiesTest, TheirGuestsComeBackAlsoWhereTheHomeIsClosed) {
    constexpr int kNobody = 1, kSquare = 103;
    constexpr double kSoon = 60000;
    Visitor host(world), guest(world, "his device"), stranger(world, "her device");
    for (Visitor* who : {&host, &guest, &stranger}) ASSERT_TRUE(who->signIn());
    host.enter();
    guest.enter();
    befriend(*world, host.id, guest.id);
    const auto invites = [&](Visitor& who, int place) {
        world->accounts().change(*world->accounts().find(who.id), [](Account& closed) {
            closed.setRight(Setting::kPermissionEnterCondo, kNobody);
        });
        PartyWish party = wish(who);
        party.placeid = place;
        party.dateStart = runtime::Clock::date() + std::int64_t(kSoon);
        return give(who, party);
    };
    const auto isLetIn = [&](Visitor& who, const Visitor& owner) {
        who.enter("condos/condo1", owner.id);
        const bool fThere = world->person(who.id)->room()->owner() == owner.id;
        who.leave();
        return fThere;
    };
    ASSERT_EQ(invites(host, wish(host).placeid), Kserror::Success);
    ASSERT_EQ(invites(guest, kSquare), Kserror::Success);
    EXPECT_FALSE(isLetIn(guest, host)) << "it hasn't begun";
    step(kSoon + 1);
    EXPECT_TRUE(isLetIn(guest, host));
    EXPECT_FALSE(isLetIn(stranger, host));
    EXPECT_FALSE(isLetIn(host, guest)) << "his party is in town";
    // Programs look at this before they go from room to room there.
    host.enter("condos/condo1", host.id);
    for (const auto& [who, open] : {std::pair(&guest, true), std::pair(&stranger, false)}) {
        who->enter();
        const auto told = who->answer<DetailsOf>(MsgTag::kTagMessageCharacterDetail, CharacterDetail{host.id});
        EXPECT_EQ(told.details->whoCanEnterCondo_ == int(Account::kEverybody), open);
    }
}

TEST_F(PartiesTest, NobodyComesUninvitedToATalk) {
    Visitor host(world), guest(world, "his device"), stranger(world, "her device");
    welcome({&host, &guest, &stranger});
    befriend(*world, host.id, guest.id);
    befriend(*world, guest.id, stranger.id);
    PartyWish party = wish(host);
    party.kind = Kparty::Chat.dbvalue();
    party.placeid = Kparty::idChatRoom;
    party.dateStart = runtime::Clock::date() + kMinutes;
    const Long talk = answerTo(host, party).eventid;
    step(kMinutes + 1);
    const auto comes = [&](Visitor& who, Long which) {
        RoomDetails details;
        details.add({Tag::kDBEventID, Types::LONG, which});
        who.say(who.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "chat", .details = details});
        return world->person(who.id)->room()->path() == "chat";
    };
    EXPECT_TRUE(comes(guest, talk));
    const auto where = stranger.answer<Whereabouts>(MsgTag::kTagMessageGetLocation, AboutUser{guest.id});
    EXPECT_FALSE(where.fJoin) << "her friend is there";
    EXPECT_FALSE(comes(stranger, talk));
    EXPECT_TRUE(comes(stranger, Long()));
    EXPECT_FALSE(comes(stranger, talk)) << "her program would take the one for the other";
    EXPECT_TRUE(comes(host, talk));
}

// Guests pay at the door, for charms that they get after a minute; the host gets as many.
TEST_F(PartiesTest, CharmPartiesTakeAFeeAndHandOutCharms) {
    constexpr int kToffee = 12000358;
    world = makeTown({}, World::Town::Dazmora);
    Visitor host(world), guest(world, "his device");
    for (Visitor* who : {&host, &guest}) ASSERT_TRUE(who->signIn());
    host.enter();
    PartyWish party = wish(host);
    party.kind = Kparty::Totem.dbvalue();
    party.itemidEntranceFee = kToffee;
    party.countEntranceFee = 2;
    ASSERT_EQ(give(host, party), Kserror::Success);
    const auto start = [&] {
        const HostPartyWish begin{SreqHostParty::KactionStartHosting};
        return host.answer<StatusReply>(MsgTag::kTagMessageHostParty, begin).kserror;
    };
    const auto bounce = [&](int action, int gems = 0) {
        guest.say(guest.info, *messageWith(MsgTag::kTagMessagePartyBouncer, BouncerWish{action, gems}));
        return readRecord<BouncerReply>(*guest.last(MsgTag::kTagMessagePartyBouncer));
    };
    const auto charms = [&](const Visitor& who) {
        return std::ranges::count_if(
            world->accounts().owned(who.id), [](const Owned& thing) { return thing.item->id == kToffee; });
    };
    for (Visitor* who : {&host, &guest}) who->enter("condos/condo1", host.id);
    EXPECT_EQ(start(), Kserror::TooSoon);
    runtime::Clock::advance(double(kDays));
    for (Visitor* who : {&host, &guest}) who->chat("I am still here");
    EXPECT_EQ(bounce(SreqPartyBouncer::KactionWantsToEnter).gems, 0) << "nobody has opened";
    EXPECT_EQ(start(), Kserror::Success);
    const int fee = bounce(SreqPartyBouncer::KactionWantsToEnter).gems;
    EXPECT_GT(fee, 0);
    EXPECT_EQ(bounce(SreqPartyBouncer::KactionAgreesToFee, fee - 1).kserror, Kserror::InvalidPrice);
    EXPECT_EQ(bounce(SreqPartyBouncer::KactionAgreesToFee, fee).kserror, Kserror::Success);
    const int gems = world->account(guest.id)->gems;
    EXPECT_EQ(charms(guest), 0);
    host.leave();
    runtime::Loop::get().step(95000);
    EXPECT_EQ(charms(guest), 2);
    EXPECT_EQ(charms(host), 0) << "they last for an hour, and he is away";
    host.enter();
    EXPECT_EQ(charms(host), 2);
    EXPECT_EQ(world->account(guest.id)->gems, gems - fee);

    // Who comes when it is all but over need not pay: he would get nothing for it.
    Visitor late(world, "hers");
    late.signIn();
    late.enter("condos/condo1", host.id);
    const auto asks = [&] {
        late.say(late.info,
                 *messageWith(MsgTag::kTagMessagePartyBouncer, BouncerWish{SreqPartyBouncer::KactionWantsToEnter, 0}));
        return readRecord<BouncerReply>(*late.last(MsgTag::kTagMessagePartyBouncer)).gems;
    };
    EXPECT_EQ(asks(), fee);
    runtime::Clock::advance(double(PartyWish::kLasts - 4 * kMinutes));
    EXPECT_EQ(asks(), 0);

    // A charm lasts for an hour. What somebody is given while he is away waits for him.
    host.leave();
    world->accounts().give(host.id, *world->catalogue().item(kToffee));
    runtime::Clock::advance(double(2 * kHours));
    host.enter();
    EXPECT_EQ(charms(host), 1);
}

// Friends may be players, and somewhere else. Nobody has paid to sit alone, and two guests bring a host his charms.
TEST_F(PartiesTest, WhoseFriendsAreAwayHasGuestsAllTheSame) {
    Visitor mia(world), noah(world, "his device");
    welcome({&mia, &noah});
    befriend(*world, mia.id, noah.id);
    PartyWish party = wish(mia);
    party.dateStart = runtime::Clock::date();
    const Long id = answerTo(mia, party).eventid;
    mia.enter("condos/garden1", mia.id);  // at home she is there, too
    for (int minute = 0; minute < 6; ++minute) {
        step(60000);
        mia.chat("Is anybody coming?");
    }
    EXPECT_EQ(world->person(mia.id)->room()->people().size(), 3u);
    EXPECT_EQ(timesDone(*world, mia.id, "parties"), 1) << "a small one is one, too";
    noah.enter();
    noah.say(noah.town, MsgTag::kTagMessageChangeRoom,
             RoomWish{.type = "town", .room = "condos/condo1", .owner = mia.id, .party = id});
    EXPECT_EQ(world->person(noah.id)->room(), world->person(mia.id)->room()) << "who comes late finds her";
}

TEST_F(PartiesTest, GuestsComeToWhereTheHostIs) {
    Visitor mia(world);
    welcome({&mia});
    PartyWish party = wish(mia);
    party.dateStart = runtime::Clock::date();
    ASSERT_EQ(give(mia, party), Kserror::Success);
    const auto guestsIn = [&](const char* room) {
        mia.say(mia.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = room, .owner = mia.id});
        return world->person(mia.id)->room()->people().size() - 1;
    };
    EXPECT_EQ(guestsIn("condos/garden1"), 1u);
    step(2.0 * kMinutes);
    for (const char* room : {"condos/condo1", "condos/garden1"}) EXPECT_GE(guestsIn(room), 2u) << room;
}

// Others are sent to them.
TEST_F(PartiesTest, WhoGivesTasksIsNoGuestEvenForTheLastMinutes) {
    constexpr std::int64_t kHour = PartyWish::kLasts, kEnds = 20 * kMinutes, kLeft = 4 * kMinutes;
    const runtime::Json& parties = world->plan("parties")["parties"];
    Visitor mia(world);
    mia.signIn();
    for (std::size_t i = 0; i < parties.size(); ++i) {
        runtime::Clock::advance(double(kHour + kEnds - kLeft - runtime::Clock::date() % kHour));
        const std::size_t now = std::size_t((runtime::Clock::date() - kEnds) / kHour) % parties.size();
        const std::string place = world->texts().placePath(int(parties[now]["place"].integer()));
        mia.enter(place);
        step(kMinutes);
        for (const Ref<Person>& guest : world->person(mia.id)->room()->people()) {
            const bool fHost = guest->id() == parties[now]["host"].integer();
            if (!guest->fOnDuty || fHost) continue;
            EXPECT_EQ(world->inhabitants().homeOf(guest->id()), place) << guest->account.name;
        }
    }
}

TEST_F(PartiesTest, WhoIsAskedOutDecidesAndOnlyThenThePresentIsPaid) {
    constexpr int kChocolates = 12001488;
    world = makeTown({}, World::Town::Dazmora);
    Visitor mia(world), noah(world, "his device"), eve(world, "hers");
    for (Visitor* who : {&mia, &noah, &eve}) {
        ASSERT_TRUE(who->signIn());
        who->enter();
    }
    const auto send = [](Visitor& who, MsgTag kind, const auto& record) {
        who.say(who.info, *messageWith(kind, record));
    };
    const int gems = world->account(mia.id)->gems;
    MeetingInvite invite{{kChocolates, 3, noah.id, mia.id}};
    send(eve, MsgTag::kTagMessageMeetingInvite, invite);
    EXPECT_FALSE(noah.last(MsgTag::kTagMessageMeetingInvite)) << "in somebody else's name";
    send(mia, MsgTag::kTagMessageMeetingInvite, invite);
    ASSERT_TRUE(noah.last(MsgTag::kTagMessageMeetingInvite));
    MeetingReply yes{invite};
    yes.fAccepted = true;
    send(eve, MsgTag::kTagMessageMeetingReply, yes);
    EXPECT_FALSE(mia.last(MsgTag::kTagMessageMeetingReply)) << "nobody answers for him";
    send(noah, MsgTag::kTagMessageMeetingReply, yes);
    send(noah, MsgTag::kTagMessageMeetingReply, yes);
    for (Visitor* who : {&mia, &noah}) {
        ASSERT_TRUE(who->last(MsgTag::kTagMessageMeetingReply));
        EXPECT_TRUE(readRecord<MeetingReply>(*who->last(MsgTag::kTagMessageMeetingReply)).fAccepted);
    }
    EXPECT_EQ(world->account(mia.id)->gems, gems - 3);
    EXPECT_EQ(world->accounts().owned(noah.id).back().item->id, kChocolates);

    // Whose program hears late that it was taken back says no to it when he is asked the same again already.
    send(mia, MsgTag::kTagMessageMeetingInvite, invite);
    send(mia, MsgTag::kTagMessageMeetingInvite, MeetingInvite{invite, MeetingInvite::LOVE_HOTEL_CANCEL});
    send(mia, MsgTag::kTagMessageMeetingInvite, invite);
    const MeetingReply no{invite};
    for (const MeetingReply& reply : {no, yes}) send(noah, MsgTag::kTagMessageMeetingReply, reply);
    EXPECT_TRUE(mia.last<MeetingReply>(MsgTag::kTagMessageMeetingReply).fAccepted);
    send(mia, MsgTag::kTagMessageMeetingInvite, invite);
    send(noah, MsgTag::kTagMessageMeetingReply, no);
    EXPECT_FALSE(mia.last<MeetingReply>(MsgTag::kTagMessageMeetingReply).fAccepted);

    // The next question takes the place of one that has no answer. Who takes it back hears at once that it is over.
    send(mia, MsgTag::kTagMessageMeetingInvite, invite);
    invite.to = eve.id;
    send(mia, MsgTag::kTagMessageMeetingInvite, invite);
    EXPECT_EQ(noah.last<MeetingInvite>(MsgTag::kTagMessageMeetingInvite).action, MeetingInvite::LOVE_HOTEL_CANCEL);
    invite.action = MeetingInvite::LOVE_HOTEL_CANCEL;
    send(mia, MsgTag::kTagMessageMeetingInvite, invite);
    EXPECT_EQ(eve.last<MeetingInvite>(MsgTag::kTagMessageMeetingInvite).action, MeetingInvite::LOVE_HOTEL_CANCEL);
    EXPECT_FALSE(mia.last<MeetingReply>(MsgTag::kTagMessageMeetingReply).fAccepted);

    // Their table is for the two of them.
    for (Visitor* who : {&eve, &mia, &noah})
        who->say(who->town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "love_hotel"});
    EXPECT_EQ(world->person(mia.id)->room(), world->person(noah.id)->room());
    EXPECT_EQ(world->person(eve.id)->room()->people().size(), 1);
    noah.say(noah.info, MsgTag::kTagMessageBlockRequest, UserStatus{mia.id, true});
    for (const char* room : {"cafe", "love_hotel"})
        noah.say(noah.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = room});
    EXPECT_NE(world->person(mia.id)->room(), world->person(noah.id)->room());
}

constexpr int kRing = 12000738, kGems = 10;

// Also who was a guest of the place that closes behind them.
TEST_F(PartiesTest, WhoeverHasAgreedSitsAtTheTableAndStays) {
    world = makeTown({}, World::Town::Dazmora);
    Visitor mia(world);
    welcome({&mia});
    mia.say(mia.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "cafe"});
    for (int second = 0; second < 30; ++second) step(1000);
    const std::vector<Ref<Person>> guests = world->person(mia.id)->room()->people();
    ASSERT_GT(guests.size(), 3u);
    for (const Ref<Person>& guest : guests) {
        if (guest->fPlayer || guest->fOnDuty) continue;
        changePurse(*world, account(mia), 0, kGems, "test");
        mia.say(mia.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "cafe"});
        for (int second = 0; second < 10; ++second) step(1000);
        if (guest->room() != world->person(mia.id)->room()) continue;
        mia.say(mia.info, MsgTag::kTagMessageMeetingInvite, MeetingInvite{{kRing, kGems, guest->id(), mia.id}});
        step(5000);
        mia.say(mia.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "love_hotel"});
        for (int second = 0; second < 5; ++second) step(1000);
        EXPECT_EQ(guest->room(), world->person(mia.id)->room()) << guest->account.name;
    }
}

// Each present was paid for an evening, not for a moment.
TEST_F(PartiesTest, WhoHasADateIsNotCalledAway) {
    world = makeTown({}, World::Town::Dazmora);
    Visitor mia(world), noah(world, "his device");
    welcome({&mia, &noah});
    for (Visitor* who : {&mia, &noah}) who->say(who->town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "cafe"});
    const auto& people = world->person(mia.id)->room()->people();
    const auto guest = std::ranges::find_if(people, [](const auto& one) { return !one->fPlayer && !one->fOnDuty; });
    ASSERT_NE(guest, people.end());
    const Ref<Person> partner = *guest;
    const auto asksOut = [&](Visitor& who) {
        changePurse(*world, account(who), 0, kGems, "test");
        who.say(who.info, MsgTag::kTagMessageMeetingInvite, MeetingInvite{{kRing, kGems, partner->id(), who.id}});
        step(5000);
        return who.last<MeetingReply>(MsgTag::kTagMessageMeetingReply).fAccepted;
    };
    const auto meets = [&](Visitor& who) {
        who.say(who.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "love_hotel"});
        step(5000);
        return partner->room() == world->person(who.id)->room();
    };
    const auto asksAlong = [&](Visitor& who) {
        who.say(who.info, MsgTag::kTagMessageInvite, AskIntoGroup{partner->id(), 1});
        step(5000);
        return world->person(who.id)->fellows > 0;
    };

    // He waits for who has asked first, but not for ever.
    EXPECT_TRUE(asksOut(mia));
    EXPECT_FALSE(asksOut(noah));
    step(60000);
    ASSERT_EQ(partner->room(), world->person(noah.id)->room());
    EXPECT_TRUE(asksOut(noah));
    EXPECT_TRUE(meets(noah));
    EXPECT_FALSE(meets(mia));
    EXPECT_FALSE(asksAlong(mia));
    EXPECT_TRUE(asksAlong(noah));
    EXPECT_EQ(partner->room(), world->person(noah.id)->room());

    mia.say(mia.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "cafe"});
    mia.say(mia.info, MsgTag::kTagMessageInvite, AskIntoGroup{noah.id, 1});
    const zantalia::GroupInvite asked(noah.last<zantalia::GroupNews>(MsgTag::kTagMessageInvite));
    EXPECT_FALSE(asked.fElsewhere) << "a yes doesn't lead away from his date";
}

// Whose program ends on the way finds his partner. Who has been elsewhere since has other plans.
TEST_F(PartiesTest, OnlyWhoSetsOutForHisDateBeginsThere) {
    constexpr int kNeighbour = 97001;
    world = makeTown({}, World::Town::Dazmora);
    Visitor mia(world);
    welcome({&mia});
    for (const bool fElsewhere : {false, true}) {
        world->accounts().change(account(mia), [](Account& changed) {
            changed.facts.set("date", kNeighbour);
            changed.facts.set("setsOut", true);
        });
        if (fElsewhere) mia.say(mia.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "cafe"});
        mia.beginAnew();
        step(70000);
        mia.enter();
        EXPECT_EQ(world->person(mia.id)->room()->path() == "love_hotel", !fElsewhere);
    }
}

TEST_F(PartiesTest, WhoIsBlockedSinceComesToNoDate) {
    constexpr int kNeighbour = 97001;
    world = makeTown({}, World::Town::Dazmora);
    Visitor mia(world);
    welcome({&mia});
    for (const bool fBlocked : {true, false}) {
        world->accounts().change(account(mia), [](Account& changed) { changed.facts.set("date", kNeighbour); });
        mia.say(mia.info, MsgTag::kTagMessageBlockRequest, UserStatus{kNeighbour, fBlocked});
        for (const char* room : {"cafe", "love_hotel"})
            mia.say(mia.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = room});
        step(5000);
        EXPECT_EQ(world->person(mia.id)->room()->people().size(), fBlocked ? 1u : 2u);
    }
}

}  // namespace
}  // namespace localworld
