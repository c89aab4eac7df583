#include <ctime>

#include "client/party/LazyimgDobParty.h"
#include "client/party/PartySystemMessageHandler.h"
#include "client/party/Partyinfo.h"
#include "client/party/wizard/SpritePanelPersonalize.h"
#include "client/party/wizard/SpritePanelScheduleTime.h"
#include "client/shell/SretvalRoomFull.h"
#include "client/shell/tests/ShellFixture.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/SpriteHelper.h"
#include "localworld/messages.h"

namespace zantalia {
namespace {

constexpr int kMinute = 60000, kDay = 24 * 60;

struct ScheduleTest : ShellTest {
    ScheduleTest() {
        setenv("TZ", "UTC", 1);
        tzset();
    }
    // Minutes from today's midnight.
    static int startOf(SpritePanelScheduleTime& panel) {
        PartyWish wish;
        panel.updateEventMessage(wish);
        return int((wish.dateStart - Clock::date() / (kDay * kMinute) * (kDay * kMinute)) / kMinute);
    }
    static SpriteCombobox& choice(SpritePanelScheduleTime& panel, const char* name) {
        return dynamic_cast<SpriteCombobox&>(*SpriteHelper::getByName(&panel, name));
    }
};

TEST_F(ScheduleTest, AnHourIsOfferedWhenItIsMoreThanHalfAnHourAway) {
    const struct {
        int now, firstHour;  // minutes of the day
        int choices;
    } cases[] = {
        {19 * 60 + 29, 20 * 60, 6}, {19 * 60 + 30, 21 * 60, 5}, {22 * 60 + 29, 23 * 60, 3}, {22 * 60 + 30, 0, 2}};
    for (const auto& one : cases) {
        const auto minuteOfDay = [] { return int(Clock::date() / kMinute % kDay); };
        Clock::advance((one.now - minuteOfDay()) * kMinute - int(Clock::date() % kMinute));
        auto panel = make<SpritePanelScheduleTime>(Kparty::GeneralEvent, 600, 300);
        SpriteCombobox& time = choice(*panel, "partyTime");
        EXPECT_EQ(time.itemCount(), one.choices) << one.now;
        EXPECT_EQ(startOf(*panel), one.now + 15);
        if (one.firstHour) {
            time.selectItem(2);
            EXPECT_EQ(startOf(*panel), one.firstHour) << one.now;
        }
        choice(*panel, "partyDay").selectItem(1);
        EXPECT_EQ(time.itemCount(), 24);
        EXPECT_EQ(startOf(*panel), kDay) << "tomorrow begins at midnight";
    }
}

TEST_F(ScheduleTest, TomorrowIsAnotherDayAfterMidnight) {
    constexpr int kTenToTwelve = 23 * 60 + 50, kEight = 8;
    Clock::advance((kTenToTwelve - int(Clock::date() / kMinute % kDay)) * kMinute);
    const auto panel = stage2d()->addChild(make<SpritePanelScheduleTime>(Kparty::GeneralEvent, 600, 300));
    choice(*panel, "partyDay").selectItem(1);
    choice(*panel, "partyTime").selectItem(kEight);
    EXPECT_EQ(startOf(*panel), kDay + kEight * 60);
    bool fClosed = false;
    choice(*panel, "partyDay").childAt(0)->dispatchEvent(MouseEvent("click"));
    choice(*panel, "partyDay").listen(SpriteCombobox::COMBOBOX_HIDDEN, panel, [&] { fClosed = true; });
    Clock::advance(20 * kMinute);
    step(100);
    EXPECT_TRUE(fClosed) << "a list with yesterday's days";
    EXPECT_EQ(startOf(*panel), kEight * 60) << "what he has chosen stays";
    choice(*panel, "partyDay").selectItem(1);
    EXPECT_EQ(startOf(*panel), kDay);
}

TEST_F(ScheduleTest, WhoComesBackFromTheNextPageFindsHisHour) {
    constexpr int kNow = 19 * 60 + 25, kEight = 20;
    Clock::advance((kNow - int(Clock::date() / kMinute % kDay)) * kMinute);
    const auto panel = stage2d()->addChild(make<SpritePanelScheduleTime>(Kparty::GeneralEvent, 600, 300));
    choice(*panel, "partyTime").selectItemByValue(kEight);
    panel->removeFromParent();
    Clock::advance(10 * kMinute);
    stage2d()->addChild(panel);
    EXPECT_EQ(startOf(*panel), kEight * 60);
}

// He looks something up in another program, and the phone ends this one.
TEST_F(ScheduleTest, WhatAPartyIsAboutOutlivesAProgramThatAPhoneEnds) {
    const auto begin = [] { return make<SpritePanelPersonalize>(600, 300, Kparty::Chat); };
    const auto wordsOf = [](SpritePanelPersonalize& panel) {
        PartyWish wish;
        panel.updateEventMessage(wish);
        return wish.title + "/" + wish.description + (wish.rgstAnswer.empty() ? "" : "/" + wish.rgstAnswer[0].text);
    };
    const auto begun = begin();
    const std::pair<const char*, const char*> words[] = {
        {"partyName", "Bread"}, {"partyDescription", "Who bakes the best?"}, {"answer1", "Odo"}};
    for (const auto& [box, text] : words) {
        dynamic_cast<SpritePartyTextbox&>(*SpriteHelper::getByName(begun.get(), box)).setStValue(text);
    }
    begun->keepWords();
    const auto again = begin();
    EXPECT_EQ(wordsOf(*again), "Bread/Who bakes the best?/Odo");
    again->keepWords();
    again->forgetWords();
    EXPECT_EQ(wordsOf(*begin()), "/");
}

// A crew's party is in its clubhouse, and not at home with whoever gives it.
TEST_F(ScheduleTest, AGuestComesWhereThePartyIs) {
    constexpr int kMarlo = 97001, kCrew = 5000000;
    world->on(
        MsgTag::kTagMessageRoomFull, [](localworld::Connection& by, const localworld::Question<RoomFullWish>& asked) {
            by.answer(asked, SretvalRoomFull{Kserror::Success, 0, 30, false, asked.room});
        });
    PartyEntry party;
    party.useridHost = kMarlo;
    party.useridPlaceOwner = kCrew;
    party.placeid = Places::getPlace(Place::getCondoRoom())->getID();
    const auto row = make<LazyimgDobParty>(make<Partyinfo>(party), make<PartySystemMessageHandler>(nullptr, nullptr));
    stage2d()->addChild(row->ensureDob());
    notes();
    press("goToParty");
    EXPECT_NE(notes().find(" of 5000000"), std::string::npos);
}

TEST_F(ScheduleTest, WhoPlansAPartyHearsOfItWhenTheScreenWasMadeAnewMeanwhile) {
    const auto planned = make<PartySystemMessageHandler>(nullptr, nullptr);
    step(1000);
    const auto anew = make<PartySystemMessageHandler>(nullptr, nullptr);
    step(1000);
    bool fHeard = false;
    planned->listen(EventManageParty::ADD_PARTY, planned, [&fHeard] { fHeard = true; });
    EXPECT_TRUE(planned->createEvent(PartyWish()));
    step(1000);
    EXPECT_TRUE(fHeard);
}

}  // namespace
}  // namespace zantalia
