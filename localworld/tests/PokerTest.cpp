#include <deque>
#include <sstream>

#include "client/poker/PokerNews.h"
#include "client/poker/PokerRoomData.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Inhabitants.h"
#include "localworld/Relations.h"
#include "localworld/games/PokerRound.h"
#include "localworld/games/Wagers.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Clock.h"
#include "runtime/Log.h"
#include "runtime/Loop.h"
#include "runtime/Xml.h"

namespace localworld {
namespace {

using runtime::Clock;
using runtime::Xml;
using zantalia::PokerText;

// "As 10h 2c"
std::vector<PlayingCard> cardsOf(const std::string& text) {
    std::vector<PlayingCard> cards;
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        const int suit = int(std::string("cdhs").find(word.back()));
        word.pop_back();
        for (int rank = 0; rank < 13; ++rank) {
            if (PlayingCard::of(rank, suit).rankText() == word) cards.push_back(PlayingCard::of(rank, suit));
        }
    }
    return cards;
}

TEST(PokerHandTest, TheBetterHandWins) {
    struct {
        const char* table;
        const char* better;
        PokerHand::Kind kind;
        const char* worse;
        bool fTie = false;
    } const cases[] = {
        {"Ks 9h 7d 4c 2s", "Ah 3d", PokerHand::HighCard, "Qh Jd"},
        {"Ks 9h 7d 4c 2s", "Kh Qd", PokerHand::Pair, "Kd Jc"},
        {"As Kh Kd Qc Qs", "2h 3d", PokerHand::TwoPair, "Jh 4c", true},  // the ace lies on the table
        {"As Kh Kd Qc Qs", "Qh 2d", PokerHand::FullHouse, "Ad 3c"},
        {"As 2h 3d 9c Ks", "4h 5d", PokerHand::Straight, "Ah Ad"},
        {"2s 3h 4d 5c Ks", "6h 9d", PokerHand::Straight, "Ah Qd"},  // the ace counts as one
        {"As 9s 7s 4c 2s", "Ks 3d", PokerHand::Flush, "Qs Js"},
        {"9h 9d 9c 4c 4s", "9s 2d", PokerHand::FourOfAKind, "4h 4d"},
        {"9h 8h 7h 6h 2s", "10h 2d", PokerHand::StraightFlush, "5h Ah"},
        {"10h Jh Qh Kh 9h", "Ah 2d", PokerHand::RoyalFlush, "8h 7h"},
        {"10h Jh Qh Kh Ah", "2s 2d", PokerHand::RoyalFlush, "As Ad", true},
    };
    for (const auto& [table, better, kind, worse, fTie] : cases) {
        const auto handOf = [&](const char* own) { return PokerHand::best(cardsOf(std::string(own) + " " + table)); };
        EXPECT_EQ(handOf(better).kind, kind) << better << " + " << table;
        EXPECT_EQ(handOf(better) > handOf(worse), !fTie) << better << " + " << table;
        EXPECT_EQ(handOf(better) == handOf(worse), fTie) << better << " + " << table;
    }
}

TEST(PokerRoundTest, EachCompetesForWhatHePaid) {
    Clock::useTestTime();
    Deck deck;
    for (int hands = 0; hands < 300; ++hands) {
        // Four stacks of different height, all in.
        const PokerRound::Chips chips{55, 0, 300, 120, 0, 300};
        PokerRound round(chips, 0, 10, deck);
        while (!round.isOver()) {
            if (round.turn()) {
                round.stay(1000);
            } else {
                round.nextStreet();
            }
        }
        const PokerRound::Chips won = round.winnings();
        int sum = 0;
        for (int seat = 0; seat < PokerRound::kSeats; ++seat) sum += won[std::size_t(seat)] + round.player(seat).chips;
        ASSERT_EQ(sum, 775);
        EXPECT_LE(won[0], 4 * 55);
        EXPECT_LE(won[3], 4 * 55 + 3 * 65);
        if (round.handOf(0) > round.handOf(2) && round.handOf(0) > round.handOf(3) && round.handOf(0) > round.handOf(5))
            EXPECT_EQ(won[0], 220);
        if (round.handOf(2) == round.handOf(5)) EXPECT_LE(won[2] - won[5], 1);  // one chip can not be parted
    }
    Clock::useRealTime();
}

TEST(PokerRoundTest, TurnsAndLimits) {
    Clock::useTestTime();
    Deck deck;
    PokerRound round({1000, 1000, 300}, 0, 10, deck);
    EXPECT_EQ(round.turn(), 0);  // after the blinds of 1 and 2
    EXPECT_EQ(round.limits().call, 20);
    EXPECT_EQ(round.limits().maxRaise, 980);  // the other 1000 can match it
    round.stay(60);
    EXPECT_EQ(round.limits().minRaise, 60);
    round.stay();
    EXPECT_EQ(round.limits().call, 60);
    round.stay(1000);  // all in with 300: as much as a raise
    EXPECT_EQ(round.turn(), 0);
    EXPECT_EQ(round.limits().call, 220);
    round.stay();
    round.fold(1);
    EXPECT_FALSE(round.turn());  // nobody is left to bet against
    EXPECT_FALSE(round.isOver());

    PokerRound two({500, 0, 0, 8}, 0, 10, deck);  // the big blind is all in with less than the small one
    EXPECT_FALSE(two.turn());
    Clock::useRealTime();
}

// A player at a card table, who hears what happens there.
struct CardPlayer {
    CardPlayer(const Ref<World>& world, const char* device) : world(world), visitor(world, device) {
        visitor.signIn();
        visitor.enter("card_game");
        say("table", {});
    }
    void goTo(int stakes) {
        auto table = Message::makeMessage(MsgTag::kTagMessageChangeRoom);
        table->addString(Tag::kTagPlaceName, "card_game");
        table->createChild(Tag::kTagDetails).addInteger(Tag::kTagCustomGame2, stakes);
        visitor.say(visitor.town, *table);
        say("table", {});
    }
    void say(const std::string& kind, const std::vector<std::pair<const char*, int>>& values) {
        Xml batch = Xml::make("messages"), message = batch.add("message");
        message.set("type", kind);
        for (const auto& [name, value] : values) message.add(name, std::to_string(value));
        visitor.say(visitor.town, MsgTag::kTagMessageCustomGame1, PokerText{batch.write()});
    }
    // His own, as the table tells a program that has just arrived.
    std::size_t cards() {
        say("table", {});
        const Xml told = Xml::parse(visitor.last<PokerText>(MsgTag::kTagMessageCustomGame1).text);
        return told.childWith("message", "type", "yourCards").children("card").size();
    }
    // Beside those for what he has achieved, such as to win with all he had.
    std::int64_t coins() {
        const auto achieved = world->store().one(
            "SELECT coalesce(sum(coinsIn), 0) FROM books WHERE player = ? AND why = 'achievements'", {visitor.id});
        return world->accounts().find(visitor.id)->coins - achieved.number();
    }

    // What came since the last call; answers when it is his turn.
    void play(int hands) {
        for (; read < visitor.heard.size(); ++read) {
            if (visitor.heard[read]->getTag() == MsgTag::kTagMessageCheckAlive)
                visitor.say(visitor.town, *Message::makeMessage(MsgTag::kTagMessageAlive));
            if (visitor.heard[read]->getTag() != MsgTag::kTagMessageCustomGame1) continue;
            const Xml batch = Xml::parse(readRecord<PokerText>(*visitor.heard[read]).text);
            int sum = 0;
            fTurn = fTurn && batch.childWith("message", "type", "turn") == Xml();
            for (const Xml& message : batch.children("message")) {
                if (message["type"] == "validTurns") fTurn = true;
                if (message["type"] == "outOfChips") say("rebuyin", {{"chipCount", 200}});
                if (message["type"] == "playerAction" && message["senderID"] == std::to_string(visitor.id))
                    fAllIn = message.child("allin").integer() == 1;
                if (message["type"] != "result") continue;
                const int take = message.child("take").integer();
                sum += take;
                takes[message.child("userID").integer()] += take;
                fAllIn = false;
                if (message.child("userID").integer() == visitor.id) {
                    won += take;
                    ++played;
                }
            }
            if (!fCharms) EXPECT_EQ(sum, 0) << "chips come from nowhere";
            broughtByLuck += sum;
        }
        if (!std::exchange(fTurn, false)) return;
        const int choice = (played * 7 + hands) % 5;
        say("playerAction", {{"raise", choice == 0 ? 5000 : choice == 1 ? 40 : 0}, {"fold", choice == 2}});
    }

    Ref<World> world;
    Visitor visitor;
    std::size_t read = 0;
    bool fTurn = false, fAllIn = false, fCharms = false;
    int won = 0, played = 0, broughtByLuck = 0;
    std::map<int, int> takes;  // of everybody
};

struct PokerTableTest : TownTest {};

TEST_F(PokerTableTest, AnEveningWithTownspeopleAndASecondPlayer) {
    world->accounts().newcomersCoins = 20000;
    CardPlayer mia(world, "one"), ben(world, "two");
    mia.say("buyin", {{"chipCount", 30000}});  // more than the table takes
    EXPECT_EQ(mia.coins(), 20000);
    for (CardPlayer* player : {&mia, &ben}) player->say("buyin", {{"chipCount", 1000}});
    EXPECT_EQ(mia.coins(), 19000);

    const auto playFor = [&](double minutes) {
        for (int second = 0; second < minutes * 60; ++second) {
            runtime::Loop::get().step(1000);
            mia.play(second);
            ben.play(second + 3);
        }
    };
    playFor(40);
    EXPECT_GT(mia.played, 20);
    EXPECT_GT(ben.played, 20);

    // Between two hands, or there would be something left in the pot.
    const auto playOut = [&](const CardPlayer& player) {
        constexpr int kNobodyPlays = 300;  // seconds
        const int hands = player.played;
        for (int second = 0; second < kNobodyPlays && player.played == hands; ++second) playFor(1.0 / 60);
    };
    // Ben signs out, Mia goes to the square: all that they haven't lost is in their purses.
    playOut(ben);
    const Cell lying = world->store().one("SELECT coins FROM wagers WHERE player = ?", {ben.visitor.id});
    EXPECT_EQ(ben.coins() + lying.number(), 20000 + ben.won) << "he has that if the world ends now";
    ben.visitor.leave();
    playFor(0.1);
    EXPECT_EQ(ben.coins(), 20000 + ben.won);
    playOut(mia);
    mia.visitor.enter();
    runtime::Loop::get().step(60000);
    EXPECT_EQ(mia.coins(), 20000 + mia.won);
    EXPECT_EQ(world->store().one("SELECT COUNT(*) FROM wagers").number(), 0);
}

TEST_F(PokerTableTest, WhoComesAfterSixPlaysAtTheNextTable) {
    std::deque<CardPlayer> friends;
    for (const char* name : {"a", "b", "c", "d", "e", "f", "g", "h"}) friends.emplace_back(world, name);
    const auto tableOf = [&](int one) { return world->person(friends[std::size_t(one)].visitor.id)->room(); };
    for (CardPlayer& one : friends) {
        const auto before = one.coins();
        one.say("buyin", {{"chipCount", 200}});
        EXPECT_EQ(one.coins(), before - 200);
    }
    EXPECT_EQ(tableOf(0), tableOf(5));
    EXPECT_NE(tableOf(0), tableOf(6));
    EXPECT_EQ(tableOf(6), tableOf(7));
    // A place is free at the first one. Who comes back after his line broke sits where he sat.
    friends[0].visitor.enter();
    friends[6].visitor.loseLines();
    friends[6].visitor.enter("card_game");
    EXPECT_EQ(tableOf(6), tableOf(7));
    friends[0].visitor.enter("card_game");
    EXPECT_EQ(tableOf(0), tableOf(5));
}

TEST_F(PokerTableTest, NobodyBuysMoreChipsThanTheTableTakes) {
    constexpr int kMost = zantalia::PokerRoomData::ZT_WHALE_STAKES_MAX_BUYIN,
                  kFreeTable = zantalia::PokerRoomData::ZT_WHALE_STAKES_ID + zantalia::PokerRoomData::FREE_CHIPS;
    CardPlayer eve(world, "one");
    eve.goTo(kFreeTable);
    const auto chips = [&] {
        const Xml batch = Xml::parse(eve.visitor.last<PokerText>(MsgTag::kTagMessageCustomGame1).text);
        for (const Xml& message : batch.children("message")) {
            if (message.child("userID").integer() == eve.visitor.id)
                return message.child("currency").child("stake").integer();
        }
        return -1;
    };
    eve.say("buyin", {{"chipCount", 1000}});
    EXPECT_EQ(chips(), 1000);
    eve.say("rebuyin", {{"chipCount", -500}});
    EXPECT_EQ(chips(), 1000);
    eve.say("rebuyin", {{"chipCount", INT_MAX}});
    EXPECT_EQ(chips(), kMost) << "as many as still fit";

    // The table knows her by the name that she has now.
    eve.visitor.say(eve.visitor.info, MsgTag::kTagMessageChangeName, zantalia::ChangeName{"Eve Larch"});
    const std::string told = eve.visitor.last<PokerText>(MsgTag::kTagMessageCustomGame1).text;
    EXPECT_NE(told.find("Eve Larch"), told.npos);
}

// Else he was told to leave the table, in the middle of a hand.
TEST_F(PokerTableTest, WhoHasSpentHisCoinsMeanwhileGetsAsManyChipsAsHeCanPay) {
    world->accounts().newcomersCoins = 1000;
    CardPlayer mia(world, "one");
    mia.say("buyin", {{"chipCount", 200}});
    for (const int wanted : {3000, 100}) mia.say("rebuyin", {{"chipCount", wanted}});
    EXPECT_EQ(mia.coins(), 0);
    EXPECT_EQ(mia.visitor.last<PokerText>(MsgTag::kTagMessageCustomGame1).text.find("enough coins"), std::string::npos);
    mia.visitor.enter();
    EXPECT_EQ(mia.coins(), 1000);
}

TEST_F(PokerTableTest, WhoSaysMeanwhileThatHeIsAChildBuysNoMoreChips) {
    CardPlayer mia(world, "one");
    mia.say("buyin", {{"chipCount", 200}});
    const std::int64_t coins = mia.coins();
    world->accounts().change(*world->accounts().find(mia.visitor.id), [](Account& mia) { mia.setSaved(2018); });
    mia.say("rebuyin", {{"chipCount", 100}});
    EXPECT_EQ(mia.coins(), coins);
}

TEST_F(PokerTableTest, TheDoorLeadsToTheSmallestTableOfTheMenu) {
    Visitor mia(world, "one"), ben(world, "two");
    welcome({&mia, &ben});
    mia.enter("card_game");
    const auto goTo = [&](int stakes) {
        auto table = Message::makeMessage(MsgTag::kTagMessageChangeRoom);
        table->addString(Tag::kTagPlaceName, "card_game");
        table->createChild(Tag::kTagDetails).addInteger(Tag::kTagCustomGame2, stakes);
        ben.say(ben.town, *table);
        return world->person(ben.id)->room() == world->person(mia.id)->room();
    };
    EXPECT_TRUE(goTo(zantalia::PokerRoomData::ZT_TUNA_STAKES_ID)) << "friends meet there";
    EXPECT_FALSE(goTo(zantalia::PokerRoomData::ZT_SHARK_STAKES_ID));
}

// As she leaves, the others at the table go home, and their rooms are made for them.
TEST_F(PokerTableTest, WhoGoesHomeFromTheTableIsFoundThere) {
    Visitor mia(world, "one"), ben(world, "two");
    welcome({&mia, &ben});
    mia.enter("card_game");
    mia.enter("condos/condo1", mia.id);
    ben.enter("condos/condo1", mia.id);
    EXPECT_EQ(world->person(ben.id)->room()->owner(), mia.id);
    EXPECT_EQ(world->person(ben.id)->room(), world->person(mia.id)->room());
}

TEST_F(PokerTableTest, TownspeopleGoWhileWhoHasWonEnoughFromThemSitsThere) {
    CardPlayer ben(world, "two");
    ben.say("buyin", {{"chipCount", 200}});
    const auto townspeople = [&] {
        return std::ranges::count(world->person(ben.visitor.id)->room()->people(), false, &Person::fPlayer);
    };
    EXPECT_GT(townspeople(), 0);
    Visitor mia(world, "one");
    mia.signIn();
    world->accounts().change(account(mia), [](Account& changed) { addToday(changed, "cards", 3000); });
    mia.enter("card_game");
    EXPECT_TRUE(mia.last(MsgTag::kTagMessageToast)) << "she would wait for them";
    EXPECT_GT(townspeople(), 0) << "Ben plays, and she only looks on";
    Xml batch = Xml::make("messages"), message = batch.add("message");
    message.set("type", "buyin");
    message.add("chipCount", "200");
    mia.say(mia.town, MsgTag::kTagMessageCustomGame1, PokerText{batch.write()});
    EXPECT_EQ(townspeople(), 0);
    EXPECT_TRUE(ben.visitor.last(MsgTag::kTagMessageToast)) << "he reads why they go";
    mia.enter();
    EXPECT_GT(townspeople(), 0) << "or he would sit there alone";
}

// She puts all in, goes at once, and comes back to others.
TEST_F(PokerTableTest, TheTownLosesSoMuchADayAndNoMore) {
    constexpr int kPurse = 100000, kMostLost = 5000, kVisits = 30;
    world->accounts().newcomersCoins = kPurse;
    CardPlayer mia(world, "one");
    for (int visit = 0; visit < kVisits; ++visit) {
        mia.goTo(zantalia::PokerRoomData::ZT_WHALE_STAKES_ID);
        mia.say("buyin", {{"chipCount", zantalia::PokerRoomData::ZT_WHALE_STAKES_MIN_BUYIN}});
        for (int second = 0; second < 120 && !std::exchange(mia.fAllIn, false); ++second) {
            step(1000);
            mia.play(-7 * mia.played);
        }
        mia.visitor.enter();
        step(60000);
    }
    EXPECT_EQ(mia.coins(), kPurse + kMostLost);
}

// Else the town would have enough of her before she has won that much.
TEST_F(PokerTableTest, WhatSheLeavesInThePotTheTownMayLoseAgain) {
    constexpr int kPurse = 100000;
    world->accounts().newcomersCoins = kPurse;
    CardPlayer mia(world, "one"), ben(world, "two");
    ben.visitor.enter();
    world->accounts().change(account(ben.visitor), [](Account& changed) { addToday(changed, "cards", 3000); });
    for (const int seconds : {9, 14, 19, 24, 29, 34}) {
        // Later he looks on, who has won enough: when she goes, all of the town do.
        if (seconds > 20) ben.visitor.enter("card_game");
        mia.visitor.enter("card_game");
        mia.say("table", {});
        mia.say("buyin", {{"chipCount", 200}});
        for (int second = 0; second < seconds; ++second) {
            step(1000);
            mia.play(1 - 7 * mia.played);  // she raises
        }
        mia.visitor.enter();
        step(60000);
        EXPECT_EQ(today(account(mia.visitor), "cards"), mia.coins() - kPurse) << "gone after " << seconds;
    }
    EXPECT_NE(mia.coins(), kPurse);
}

TEST_F(PokerTableTest, AFullDiskNeitherTakesChipsNorDoublesThem) {
    constexpr int kPurse = 20000, kVisits = 8;
    world->accounts().newcomersCoins = kPurse;
    CardPlayer mia(world, "one"), ben(world, "two");
    const auto playFor = [&](int seconds) {
        for (int second = 0; second < seconds; ++second) {
            step(1000);
            mia.play(second);
            ben.play(second + 3);
        }
    };
    const auto setFull = [&](bool fFull) {
        world->store().run(fFull ? "PRAGMA query_only = ON" : "PRAGMA query_only = OFF");
    };
    ben.fCharms = mia.fCharms = true;  // what somebody leaves in the pot is in nobody's result
    runtime::setLogSink([](runtime::LogLevel, std::string_view) {});
    for (int visit = 0; visit < kVisits; ++visit) {
        for (CardPlayer* player : {&mia, &ben}) player->say("buyin", {{"chipCount", 400}});
        playFor(20 + 7 * visit);
        setFull(true);
        playFor(30 * (visit % 3));
        mia.visitor.loseLines();
        playFor(60);
        setFull(false);
        mia.visitor.enter("card_game");
        mia.say("table", {});
    }
    runtime::setLogSink({});
    playFor(60);
    for (CardPlayer* player : {&mia, &ben}) player->visitor.enter();
    step(60000);
    const std::int64_t lying = world->store().one("SELECT coalesce(sum(coins), 0) FROM wagers").number();
    const auto town = [](const CardPlayer& of) { return today(*of.world->accounts().find(of.visitor.id), "cards"); };
    EXPECT_EQ(mia.coins() + ben.coins() + lying, 2 * kPurse + town(mia) + town(ben));
}

TEST_F(PokerTableTest, TownspeopleComeOnceTheyAreFree) {
    const Ref<Room> cafe = world->room("cafe");
    const runtime::Json plan = world->plan("poker");
    for (const runtime::Json& one : plan["people"]) {
        world->inhabitants().goOut(int(one["user"].integer()), cafe, Clock::now() + 5 * kMinutes);
    }
    CardPlayer ben(world, "two");
    const auto company = [&] { return world->person(ben.visitor.id)->room()->people().size() - 1; };
    EXPECT_EQ(company(), 0u);
    for (int second = 0; second < 600; ++second) {
        step(1000);
        ben.play(2);
    }
    EXPECT_GT(company(), 0u) << "or he waits for ever";
}

TEST_F(PokerTableTest, WhoIsAskedAlongFromTheTableStaysWhereHeIs) {
    CardPlayer ben(world, "two");
    ben.say("buyin", {{"chipCount", 200}});
    Visitor mia{world, "hers"};
    mia.signIn();
    mia.enter("cafe");
    const Ref<Room> cards(world->person(ben.visitor.id)->room());
    const auto asked = std::ranges::find(cards->people(), false, &Person::fPlayer);
    ASSERT_NE(asked, cards->people().end());
    const Ref<Person> friendly = *asked;
    world->inhabitants().follow(friendly->id(), *world->person(mia.id));
    for (int second = 0; second < 120; ++second) {
        step(1000);
        ben.play(2);  // he folds
    }
    EXPECT_EQ(std::ranges::count(cards->people(), false, &Person::fPlayer), 3) << "another one plays in his place";
    ben.visitor.enter();
    EXPECT_EQ(friendly->room(), world->room("cafe").get());
}

TEST_F(PokerTableTest, WhoSitsDownDuringAHandSeesItButNoCards) {
    CardPlayer mia(world, "one");
    mia.say("buyin", {{"chipCount", 200}});
    runtime::Loop::get().step(5000);
    CardPlayer ben(world, "two");
    ben.say("buyin", {{"chipCount", 200}});
    const Xml batch = Xml::parse(ben.visitor.last(MsgTag::kTagMessageCustomGame1)->getString(Tag::kTagCustomGame1));
    EXPECT_NE(batch.childWith("message", "type", "turn"), Xml());
    EXPECT_TRUE(batch.childWith("message", "type", "yourCards").children("card").empty());
}

TEST_F(PokerTableTest, WhoseLineBreaksForAMomentSitsThereStill) {
    world->accounts().newcomersCoins = 20000;
    CardPlayer mia(world, "one");
    mia.say("buyin", {{"chipCount", 400}});
    step(5000);
    for (const bool fNoticed : {true, false}) {  // else the world takes the old line for whole
        SCOPED_TRACE(fNoticed);
        if (fNoticed) mia.visitor.loseLines();
        step(2000);
        mia.visitor.enter("card_game");
        mia.say("table", {});
        const Xml told = Xml::parse(mia.visitor.last<PokerText>(MsgTag::kTagMessageCustomGame1).text);
        EXPECT_EQ(told.childWith("message", "type", "login").child("userID").integer(), mia.visitor.id);
        EXPECT_EQ(told.childWith("message", "type", "yourCards").children("card").size(), 2u);
        EXPECT_EQ(mia.coins(), 19600);
    }
    mia.visitor.loseLines();
    step(60000);
    EXPECT_GE(mia.coins(), 19900) << "her chips are in her purse, but for a blind or two";
}

TEST_F(PokerTableTest, WhoseProgramBeginsAnewIsLedToHisCards) {
    world->accounts().newcomersCoins = 20000;
    CardPlayer mia(world, "one");
    mia.say("buyin", {{"chipCount", 400}});
    step(5000);
    Visitor& her = mia.visitor;
    const auto beginAnew = [&] {
        her.beginAnew();
        step(10000);
    };
    beginAnew();
    her.enter();
    EXPECT_EQ(mia.cards(), 2u);
    EXPECT_EQ(mia.coins(), 19600);

    // The next one ends before it shows a room.
    beginAnew();
    her.info = her.open();
    her.say(her.info, MsgTag::kTagMessageInitializeConnection,
            zantalia::Handshake{.program = Long::fromInt(her.program), .session = her.session});
    step(10000);
    EXPECT_EQ(mia.coins(), 19600);
    her.info->closed();
    step(60000);
    EXPECT_GE(mia.coins(), 19900) << "her chips are in her purse, but for a blind or two";
    EXPECT_EQ(world->store().one("SELECT COUNT(*) FROM wagers").number(), 0);
}

TEST_F(PokerTableTest, WhatSheIsAskedThereHerNextProgramAsksOnce) {
    CardPlayer mia(world, "one"), ben(world, "two");
    Visitor &her = mia.visitor, &his = ben.visitor;
    mia.say("buyin", {{"chipCount", 200}});
    his.say(his.town, MsgTag::kTagMessageInstantFriendAsk, InstantFriendAskReply{her.id});
    her.heard.clear();
    her.beginAnew();
    her.enter();
    EXPECT_EQ(std::ranges::count(her.heard, MsgTag::kTagMessageInstantFriendAsk, &Message::getTag), 1);
    EXPECT_FALSE(his.last(MsgTag::kTagMessageInstantFriendResponse)) << "he would read that she has gone";
    her.say(her.town, MsgTag::kTagMessageInstantFriendResponse, InstantFriendResponseReply{his.id, true});
    EXPECT_TRUE(areFriends(*world, her.id, his.id));
}

// While her next program loads the room, six others come; and its line breaks before it says where she stands.
TEST_F(PokerTableTest, HerSeatWaitsUntilHerNextProgramIsThere) {
    world->accounts().newcomersCoins = 20000;
    CardPlayer mia(world, "one");
    mia.say("buyin", {{"chipCount", 400}});
    step(5000);
    Visitor& her = mia.visitor;
    const Ref<Room> table(world->person(her.id)->room());
    her.beginAnew();
    std::deque<CardPlayer> others;
    her.beforeRoom = [&] {
        for (const char* name : {"a", "b", "c", "d", "e", "f"}) others.emplace_back(world, name);
    };
    her.enter();
    her.beforeRoom = nullptr;
    EXPECT_EQ(world->person(her.id)->room(), table.get());
    world->person(her.id)->fLanding = true;
    her.loseLines();
    her.enter("card_game");
    EXPECT_EQ(mia.cards(), 2u);
    EXPECT_EQ(mia.coins(), 19600);
}

struct DazmoraTableTest : TownTest {
    DazmoraTableTest() : TownTest(World::Town::Dazmora) {}
};

TEST_F(DazmoraTableTest, CharmsAddToWhatTheTownLosesButNotAmongFriends) {
    constexpr int kGoldenCharm = 12001357, kBuyin = zantalia::PokerRoomData::QV_SMALL_STAKES_MAX_BUYIN;
    world->accounts().newcomersCoins = 10 * kBuyin;
    for (const bool fTown : {false, true}) {
        CardPlayer mia(world, fTown ? "one" : "two"), ben(world, fTown ? "three" : "four");
        for (CardPlayer* player : {&mia, &ben}) {
            player->fCharms = true;
            zantalia::OwnedThings charms;
            for (int i = 0; i < 4; ++i) {
                const Owned charm = world->accounts().give(player->visitor.id, *world->catalogue().item(kGoldenCharm));
                charms.items.push_back({kGoldenCharm, charm.rank});
            }
            player->visitor.say(player->visitor.info, MsgTag::kTagMessageSetActiveTotems, charms);
            world->accounts().change(account(player->visitor), [fTown](Account& changed) {
                addToday(changed, "cards", fTown ? 0 : 10 * kBuyin);
            });
            player->say("buyin", {{"chipCount", kBuyin}});
        }
        for (int second = 0; second < 1200; ++second) {
            step(1000);
            mia.play(second);
            ben.play(second + 3);
        }
        EXPECT_GT(mia.played, 10);
        EXPECT_EQ(mia.broughtByLuck > 0, fTown) << mia.broughtByLuck;
    }
}

// Whoever has nothing more to decide may go, and even be back before the end: his cards are played, his coins counted.
TEST_F(PokerTableTest, AllInAndGoneForAMoment) {
    world->accounts().newcomersCoins = 20000;
    CardPlayer mia(world, "one"), ben(world, "two");
    for (CardPlayer* player : {&mia, &ben}) player->say("buyin", {{"chipCount", 400}});
    constexpr int kAbsences = 12, kLongest = 4 * 3600;
    int absences = 0;
    for (int second = 0; second < kLongest && absences < kAbsences; ++second) {
        runtime::Loop::get().step(1000);
        ben.play(0);
        mia.play(-7 * mia.played);  // all she has, each time
        if (!mia.fAllIn) continue;
        mia.fAllIn = false;
        ++absences;
        mia.visitor.enter();
        constexpr int kSeconds[] = {0, 1, 60};  // the last until after the end
        for (int gone = 0; gone < kSeconds[absences % 3]; ++gone) {
            runtime::Loop::get().step(1000);
            ben.play(0);
        }
        mia.visitor.enter("card_game");
        mia.say("table", {});
        mia.say("buyin", {{"chipCount", 400}});
    }
    EXPECT_EQ(absences, kAbsences);
    for (const int hands = mia.played; mia.played == hands;) {
        runtime::Loop::get().step(1000);
        ben.play(0);
        mia.play(1);
    }
    mia.visitor.enter();
    EXPECT_EQ(mia.coins(), 20000 + ben.takes[mia.visitor.id]);
}

}  // namespace
}  // namespace localworld
