#include <gtest/gtest.h>

#include "client/party/Kparty.h"
#include "client/party/PartyRecord.h"
#include "client/party/PartyRequests.h"
#include "client/party/meetings/MeetingRecord.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/World.h"
#include "localworld/tests/Visitor.h"
#include "runtime/Clock.h"
#include "runtime/Files.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

using zantalia::Kparty;
using zantalia::PartyEntry;
using zantalia::PartyWish;

struct PartiesTest : testing::Test {
    PartiesTest() {
        runtime::Clock::useTestTime();
        world = runtime::make<World>(runtime::Files::shippedFolder() + "/../content");
    }
    ~PartiesTest() override {
        world.reset();
        runtime::Loop::get().reset();
        runtime::Clock::useRealTime();
    }
    // At home, tomorrow, for friends.
    PartyWish wish(const Visitor& host) const {
        PartyWish party;
        party.kind = Kparty::GeneralEvent.dbvalue();
        party.stTitle = "Chairs and cake";
        party.stDescription = "All of them";
        party.placeid = 1001;
        party.useridPlaceOwner = host.id;
        party.dateStart = runtime::Clock::date() + kDays;
        party.fInviteFriends = true;
        party.itemid = PartyWish::kPaidInGems;
        return party;
    }
    static Ref<Message> manage(int action, const PartyWish& party, Long id = {}) {
        auto message = Message::makeMessage(MsgTag::kTagMessageUserEventManage, 1);
        writeRecord(message->getBody(), party);
        message->addInteger(Tag::kTagAction, action);
        message->addLong(Tag::kDBEventID, id);
        return message;
    }
    static int ask(Visitor& who, const Ref<Message>& question) {
        who.say(who.info, *question);
        return who.last(MsgTag::kTagMessageUserEventManage)->getInteger(Tag::kTagStatus);
    }
    static bool isListed(Visitor& who, const std::string& title) {
        who.say(who.info, *Message::makeMessage(MsgTag::kTagMessageUserEventList, 1));
        const Ref<Message> list = who.last(MsgTag::kTagMessageUserEventList);
        return std::ranges::any_of(list->children(), [&](const MessageBody* child) {
            return readRecord<PartyEntry>(*child).stTitle == title;
        });
    }

    Ref<World> world;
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
        EXPECT_EQ(ask(mia, manage(1, party)), row.status.code()) << row.what;
    }
    EXPECT_EQ(world->account(mia.id)->gems, gems);

    EXPECT_EQ(ask(mia, manage(1, wish(mia))), 0);
    EXPECT_EQ(world->account(mia.id)->gems, gems - 3);
    const Long id = mia.last(MsgTag::kTagMessageUserEventManage)->getLong(Tag::kDBEventID);
    EXPECT_EQ(ask(mia, manage(1, wish(mia))), Kserror::TooSoon.code());
    EXPECT_TRUE(isListed(mia, "Chairs and cake"));
    EXPECT_FALSE(isListed(noah, "Chairs and cake"));
    EXPECT_EQ(ask(noah, manage(4, {}, id)), Kserror::Missing.code());
    EXPECT_EQ(ask(noah, manage(3, {}, id)), Kserror::InsufficientPrivilege.code());
    EXPECT_EQ(ask(mia, manage(3, {}, id)), 0);
    EXPECT_FALSE(isListed(mia, "Chairs and cake"));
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
        world->store().run("INSERT INTO crewMembers VALUES (?, ?, 1)", {member->id, kCrew});
    }
    world->accounts().change(*world->accounts().find(mia.id), [](Account& account) {
        account.facts.set(Account::kResidentUntil, runtime::Clock::date() + kWeeks);
    });
    PartyWish party = wish(mia);
    party.useridPlaceOwner = kCrew;
    party.fInviteFriends = false;
    party.fInviteCrew = true;
    EXPECT_EQ(ask(mia, manage(1, party)), 0);
    EXPECT_TRUE(isListed(noah, party.stTitle));
    EXPECT_FALSE(isListed(ada, party.stTitle)) << "she is in no crew";
}

// Guests pay at the door, for charms that they get after a minute; the host gets as many.
TEST_F(PartiesTest, CharmPartiesTakeAFeeAndHandOutCharms) {
    using zantalia::SreqHostParty;
    using zantalia::SreqPartyBouncer;
    constexpr int kToffee = 12000358;
    world = runtime::make<World>(runtime::Files::shippedFolder() + "/../content", "", World::Town::Dazmora);
    Visitor host(world), guest(world, "his device");
    for (Visitor* who : {&host, &guest}) ASSERT_TRUE(who->signIn());
    host.enter();
    PartyWish party = wish(host);
    party.kind = Kparty::Totem.dbvalue();
    party.itemidEntranceFee = kToffee;
    party.countEntranceFee = 2;
    ASSERT_EQ(ask(host, manage(1, party)), 0);
    const auto start = [&] {
        auto message = Message::makeMessage(MsgTag::kTagMessageHostParty, 1);
        message->addInteger(Tag::kTagAction, int(SreqHostParty::KactionStartHosting));
        return Kserror::fromCode(host.ask(*message)->getInteger(Tag::kTagStatus));
    };
    const auto bounce = [&](int action, int gems = 0) {
        auto message = Message::makeMessage(MsgTag::kTagMessagePartyBouncer, 1);
        message->addInteger(Tag::kTagAction, action);
        message->addInteger(Tag::kDBGems, gems);
        guest.say(guest.info, *message);
        return guest.last(MsgTag::kTagMessagePartyBouncer);
    };
    const auto charms = [&](const Visitor& who) {
        return std::ranges::count_if(world->accounts().owned(who.id),
                                     [](const Owned& thing) { return thing.item->id == kToffee; });
    };
    for (Visitor* who : {&host, &guest}) who->enter("condos/condo1", host.id);
    EXPECT_EQ(start(), Kserror::TooSoon);
    runtime::Clock::advance(double(kDays));
    for (Visitor* who : {&host, &guest}) who->chat("I am still here");
    EXPECT_FALSE(bounce(SreqPartyBouncer::KactionWantsToEnter)->getInteger(Tag::kDBGems)) << "nobody has opened";
    EXPECT_EQ(start(), Kserror::Success);
    const int fee = bounce(SreqPartyBouncer::KactionWantsToEnter)->getInteger(Tag::kDBGems);
    EXPECT_GT(fee, 0);
    EXPECT_EQ(bounce(SreqPartyBouncer::KactionAgreesToFee, fee - 1)->getInteger(Tag::kTagStatus),
              Kserror::InvalidPrice.code());
    EXPECT_EQ(bounce(SreqPartyBouncer::KactionAgreesToFee, fee)->getInteger(Tag::kTagStatus), 0);
    const int gems = world->account(guest.id)->gems;
    EXPECT_EQ(charms(guest), 0);
    runtime::Loop::get().step(95000);
    EXPECT_EQ(charms(guest), 2);
    EXPECT_EQ(charms(host), 2);
    EXPECT_EQ(world->account(guest.id)->gems, gems - fee);
}

TEST_F(PartiesTest, WhoIsAskedOutDecidesAndOnlyThenThePresentIsPaid) {
    using zantalia::MeetingInvite;
    using zantalia::MeetingReply;
    constexpr int kChocolates = 12001488;
    world = runtime::make<World>(runtime::Files::shippedFolder() + "/../content", "", World::Town::Dazmora);
    Visitor mia(world), noah(world, "his device"), eve(world, "hers");
    for (Visitor* who : {&mia, &noah, &eve}) {
        ASSERT_TRUE(who->signIn());
        who->enter();
    }
    const auto send = [](Visitor& who, MsgTag kind, const auto& record) {
        auto message = Message::makeMessage(kind);
        writeRecord(message->getBody(), record);
        who.say(who.info, *message);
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
        EXPECT_TRUE(readRecord<MeetingReply>(who->last(MsgTag::kTagMessageMeetingReply)->getBody()).fAccepted);
    }
    EXPECT_EQ(world->account(mia.id)->gems, gems - 3);
    EXPECT_EQ(world->accounts().owned(noah.id).back().item->id, kChocolates);
}

}  // namespace
}  // namespace localworld
