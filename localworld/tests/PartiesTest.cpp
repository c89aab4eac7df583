#include <gtest/gtest.h>

#include "client/party/Kparty.h"
#include "client/party/PartyRecord.h"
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

}  // namespace
}  // namespace localworld
