#include "localworld/World.h"

#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "client/model/Auction.h"
#include "client/model/GoldenKeyValues.h"
#include "client/model/ItemRecord.h"
#include "client/model/Jackpot.h"
#include "client/model/Lottery.h"
#include "client/model/PlayerDetails.h"
#include "client/model/ShopMessages.h"
#include "client/protocol/PlainMessages.h"
#include "client/quests/QuestMessages.h"
#include "client/videopoker/VideoPokerMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Inhabitants.h"
#include "localworld/Market.h"
#include "localworld/Rates.h"
#include "localworld/Shop.h"
#include "localworld/Texts.h"
#include "localworld/Words.h"
#include "localworld/games/VideoPokerRules.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Clock.h"
#include "runtime/Log.h"

namespace localworld {
namespace {

using zantalia::DetailsOf;
using zantalia::LotteryPurchase;
using zantalia::LotteryStatus;
using zantalia::Nothing;
using zantalia::OwnedThings;
using zantalia::PersonInfo;
using zantalia::PurchaseReply;

struct WorldTest : TownTest {
    WorldTest() { begin(); }
    ~WorldTest() override {
        world.reset();
        std::filesystem::remove_all(folder);
    }
    // Anew with what it kept, as after a restart.
    void begin() {
        world.reset();
        std::filesystem::create_directories(folder);
        world = makeTown(folder + "/localworld.db");
    }

    const std::string folder = testing::TempDir() + "localworld" + std::to_string(getpid());
};

std::vector<PersonInfo> peopleSeenBy(const Visitor& visitor) {
    return visitor.last<zantalia::PeopleList>(MsgTag::kTagMessagePeopleStatus).people->list;
}

Ref<Message> purchase(int item) { return messageWith(MsgTag::kTagMessageBuyItems, OwnedThings{{{item}}}, 2); }

constexpr int kHoodie = 3004, kCrown = 3031;

TEST_F(WorldTest, AGuestComesIntoThePlazaAndIsAnswered) {
    Visitor mia(world);
    ASSERT_TRUE(mia.signIn());
    mia.enter();
    EXPECT_EQ(mia.last<TownStatus>(MsgTag::kTagMessageTownStatus).name, "Lantern Square");
    std::vector<std::string> names;
    for (const PersonInfo& person : peopleSeenBy(mia)) {
        names.push_back(person.name);
        EXPECT_NE(person.y, 0) << names.back();
    }
    EXPECT_EQ(std::count(names.begin(), names.end(), "Marlo Quince"), 1);
    EXPECT_EQ(names.size(), 5u);

    const std::size_t before = mia.heard.size();
    mia.chat("Good evening, Marlo! Which lamps are lit?");
    step(2000);
    std::vector<int> speakers;
    for (std::size_t i = before; i < mia.heard.size(); ++i) {
        if (mia.heard[i]->getTag() == MsgTag::kTagMessageChat)
            speakers.push_back(readRecord<AboutUser>(*mia.heard[i]).userid);
    }
    ASSERT_GE(speakers.size(), 2u);
    EXPECT_EQ(speakers[0], mia.id);
    EXPECT_EQ(std::count(speakers.begin(), speakers.end(), 97001), 1);
}

// Anybody may, a page of somebody else, too.
TEST_F(WorldTest, WhoAsksWhereTheWorldIsAgainAndAgainWritesNothing) {
    const auto written = [&] {
        runtime::HttpQuery query;
        query.url = "http://127.0.0.1:8090/";
        EXPECT_EQ(world->answer(query).status, 200);
        return std::filesystem::file_size(folder + "/localworld.db-wal");
    };
    const std::uintmax_t first = written();
    EXPECT_EQ(written(), first);
    step(60000);
    const std::uintmax_t later = std::filesystem::file_size(folder + "/localworld.db-wal");
    EXPECT_GT(written(), later) << "the disk may be full by now";
}

TEST_F(WorldTest, WhoDoesNothingForFiveMinutesIsAway) {
    Visitor mia(world), noah(world, "his device");
    for (Visitor* visitor : {&mia, &noah}) {
        visitor->signIn();
        visitor->enter();
    }
    const auto minutes = [&](int count) {
        for (int i = 0; i < 2 * count; ++i) {
            step(30000);
            for (Visitor* visitor : {&mia, &noah}) {  // their programs answer
                for (const auto& line : {visitor->info, visitor->town}) {
                    visitor->say(line, *messageWith(MsgTag::kTagMessageAlive));
                }
            }
        }
    };
    minutes(4);
    noah.chat("Still here");
    EXPECT_FALSE(mia.last(MsgTag::kTagMessageAFK));
    minutes(2);
    const auto news = [&] { return noah.last<UserStatus>(MsgTag::kTagMessageAFK); };
    EXPECT_EQ(news().userid, mia.id);
    EXPECT_TRUE(news().fStatus);
    mia.chat("Back!");
    EXPECT_FALSE(news().fStatus);
}

TEST_F(WorldTest, WhoArrivesStandsWhereHisProgramSays) {
    Visitor ben(world);
    ASSERT_TRUE(ben.signIn());
    ben.enter();
    const std::size_t before = ben.heard.size();
    world->enter(*world->person(ben.id), world->room("cafe"), "");
    EXPECT_EQ(ben.heard.size(), before);  // a list would tell him another place
    ben.stand({120, 210, 0});
    const PersonInfo me = peopleSeenBy(ben).back();
    EXPECT_EQ(me.userid, ben.id);
    EXPECT_EQ(me.fMoving ? me.toX : me.x, 120);
}

TEST_F(WorldTest, TheSameGuestComesBackAfterARestartWithHisThings) {
    Visitor mia(world);
    ASSERT_TRUE(mia.signIn());
    mia.enter();
    const Ref<Message> answer = mia.ask(*purchase(kHoodie));
    const auto bought = readRecord<PurchaseReply>(*answer);
    EXPECT_TRUE(bought.kserror.fSuccess());
    EXPECT_EQ(answer->getSender(), 2u);
    const std::int64_t coins = bought.ccoinLeft.to64();
    EXPECT_EQ(coins, rates().newcomers.coins - world->catalogue().item(kHoodie)->coins);
    // What is too dear, or not for sale, costs nothing and does not come.
    for (int item : {kHoodie, kCrown, 1001, 0}) {
        const auto refused = readRecord<PurchaseReply>(*mia.ask(*purchase(item)));
        EXPECT_FALSE(refused.kserror.fSuccess()) << item;
        EXPECT_EQ(refused.ccoinLeft.to64(), coins);
    }
    const std::size_t things = world->accounts().owned(mia.id).size();
    const int id = mia.id;
    const std::string session = mia.session;

    begin();
    Visitor again(world), thief(world, "another device");
    EXPECT_TRUE(world->accounts().signedIn(session));
    EXPECT_FALSE(thief.signIn(id));
    ASSERT_TRUE(again.signIn(id));
    EXPECT_EQ(again.id, id);
    EXPECT_FALSE(world->accounts().signedIn(session));
    again.enter("cafe");
    const auto details = *again.answer<DetailsOf>(MsgTag::kTagMessageMyDetails, Nothing{}).details;
    EXPECT_EQ(details.money->to64(), coins);
    EXPECT_EQ(world->accounts().owned(id).size(), things);
}

TEST_F(WorldTest, AQuestionThatWaitsForItsAnswerIsStillOneAfterARestart) {
    int id = 0;
    {
        Visitor mia(world, "hers"), tom(world, "his");
        welcome({&mia, &tom});
        id = mia.id;
        for (int child : {tom.id, world->inhabitants().lamplighter()}) {
            mia.say(mia.info, MsgTag::kTagMessageChildRequest, ChildRequest{child, 1});
        }
        world->inhabitants().wroteTo(
            world->inhabitants().lamplighter(), *world->person(id), {.subject = "The cat", .text = "Whose is it?"});
    }
    begin();
    const auto open = [&] { return world->store().one("SELECT count(*) FROM asked WHERE asker = ?", {id}).number(); };
    EXPECT_EQ(open(), 2);
    Visitor mia(world, "hers");
    ASSERT_TRUE(mia.signIn(id));
    mia.enter();
    step(61000);
    EXPECT_EQ(open(), 1) << "who lives here has thought about it";
    const Cell answers =
        world->store().one("SELECT count(*) FROM letters WHERE receiver = ? AND subject = 'RE: The cat'", {id});
    EXPECT_EQ(answers.number(), 1);
}

// Mia closes her window in the middle of a hand, and hasn't heard that Tom says good night, nor what she asked for.
TEST_F(WorldTest, WhatItOwesHimComesThoughTheWorldEnds) {
    using Cards = zantalia::VideoPokerMessages;
    constexpr int kBet = 100;
    world->accounts().newcomersCoins = 100000;
    int id = 0;
    std::int64_t coins = 0, won = 0;
    {
        Visitor mia(world, "hers"), tom(world, "his");
        welcome({&mia, &tom});
        id = mia.id;
        mia.enter("videopoker");
        const zantalia::VideoPokerWish exchange{.action = Cards::kActionExchange};
        while (!won) {  // until there is a hand that pays as it is
            mia.say(mia.town, Cards::kTagMessageDealCards, exchange);
            coins = account(mia).coins;
            mia.say(mia.town, Cards::kTagMessageDealCards,
                    zantalia::VideoPokerWish{Cards::kActionDeal, kBet, VideoPokerGameType::kDeucesWild.id, kBet});
            won = mia.last<zantalia::VideoPokerCards>(Cards::kTagMessageDealCards).result->chipsWon;
        }
        world->accounts().change(account(mia), [](Account& mias) { mias.facts.set("asksForHelp", "How do I sit?"); });
        mia.loseLines();
        tom.say(tom.info, MsgTag::kTagMessageWhisperChat, zantalia::WhisperChat{.userid = id, .text = "Good night!"});
        world->end();
    }
    begin();
    begin();  // this one ended by force, before she came
    EXPECT_EQ(world->accounts().find(id)->coins, coins - kBet + won);
    Visitor mia(world, "hers");
    ASSERT_TRUE(mia.signIn(id));
    mia.program = 2;
    mia.enter();
    step(20000);
    const auto said = [&](const std::string& words) {
        return std::ranges::count_if(mia.heard, [&](const Ref<Message>& message) {
            return message->getTag() == MsgTag::kTagMessageWhisperChat &&
                   readRecord<zantalia::WhisperChat>(*message).text.find(words) != std::string::npos;
        });
    };
    EXPECT_EQ(said("Good night!"), 1);
    EXPECT_TRUE(mia.last<TextNews>(MsgTag::kTagMessageToast).text.starts_with("The cards that"));
    EXPECT_GE(said(""), 2) << "somebody answers her question";
}

// One of them is back first.
TEST_F(WorldTest, WhoTalkedAsItBeganAnewReadEachOther) {
    int his = 0, hers = 0;
    {
        Visitor tom(world, "his"), mia(world, "hers");
        welcome({&tom, &mia});
        his = tom.id, hers = mia.id;
    }
    for (const int later : {40, 5000}) {
        world->end();
        begin();
        Visitor tom(world, "his"), mia(world, "hers");
        EXPECT_TRUE(tom.signIn(his) && mia.signIn(hers));
        for (Visitor* one : {&tom, &mia}) {
            step(one == &mia ? later : 0);
            one->arrived[0] = one->arrived[1] = 1;
            one->enter();
            one->chat("Still there?");
        }
        const auto reads = [](const Visitor& reader, int speaker) {
            bool fKnown = false;  // programs don't show what a stranger says
            int lines = 0;
            for (const Ref<Message>& news : reader.heard) {
                if (news->getTag() == MsgTag::kTagMessagePeopleStatus) {
                    const auto people = readRecord<zantalia::PeopleList>(*news).people;
                    fKnown = std::ranges::count(people->list, speaker, &zantalia::PersonInfo::userid) > 0;
                }
                const bool fSays = news->getTag() == MsgTag::kTagMessageChat;
                lines += fKnown && fSays && readRecord<AboutUser>(*news).userid == speaker;
            }
            return lines;
        };
        EXPECT_EQ(reads(tom, hers), 1) << later;
        EXPECT_EQ(reads(mia, his), 1) << later;
    }
}

// What his program did without a network, it says again the next day, or the next program does. Both ask first what was
// heard.
TEST_F(WorldTest, TheNextDayItKnowsWhatItHeardLastFromAProgram) {
    for (const int program : {1, 2}) {
        const Ref<Message> deed = messageWith(MsgTag::kTagMessageSetEmailing, zantalia::SetEmailing(true));
        int id = 0;
        {
            Visitor mia(world, "hers");
            welcome({&mia});
            id = mia.id;
            mia.say(mia.info, *deed);
            world->end();
        }
        const auto lastHeard = [&] {
            begin();
            Visitor mia(world, "hers");
            EXPECT_TRUE(mia.signIn(id));
            const Long before = program == 1 ? Long() : Long::fromInt(1);
            mia.say(mia.info = mia.open(), MsgTag::kTagMessageInitializeConnection,
                    zantalia::Handshake{.program = Long::fromInt(program), .session = mia.session, .before = before});
            return mia.last<zantalia::Welcome>(MsgTag::kTagMessageAcceptedConnection).last;
        };
        EXPECT_EQ(lastHeard(), deed->getHeader().getMessageID());
        EXPECT_EQ(lastHeard(), std::nullopt) << "ended by force, it may have heard more since";
    }
}

TEST_F(WorldTest, AFailureInBetweenTakesBackAllOfAChange) {
    Store& store = world->store();
    store.run("CREATE TABLE purse (coins INTEGER CHECK (coins >= 0))");
    store.run("INSERT INTO purse VALUES (10)");
    const auto spend = [&](int coins) { store.run("UPDATE purse SET coins = coins - ?", {coins}); };
    EXPECT_THROW(store.together([&] {
        spend(4);
        store.together([&] { spend(4); });
        spend(4);
    }),
                 std::runtime_error);
    EXPECT_EQ(store.one("SELECT coins FROM purse").number(), 10);
    store.together([&] {
        spend(4);
        EXPECT_THROW(store.together([&] { spend(9); }), std::runtime_error);
    });
    EXPECT_EQ(store.one("SELECT coins FROM purse").number(), 6);
}

// Has no room for the n-th write from now on; with 0, for the end of the whole change.
class FullDisk {
public:
    explicit FullDisk(Store& store) : store_(store) {
        for (const Row& row : store.rows("SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT LIKE "
                                         "'sqlite%'")) {
            tables_.push_back(row[0].text());
        }
        store.run(
            "CREATE TABLE disk (room INTEGER, promise INTEGER REFERENCES players(id) DEFERRABLE INITIALLY DEFERRED)");
        store.run("INSERT INTO disk VALUES (1000000, NULL)");
        for (const std::string& table : tables_) {
            for (const std::string write : {"INSERT", "UPDATE", "DELETE"}) {
                store.run("CREATE TRIGGER " + write + table + " BEFORE " + write + " ON " + table +
                          " BEGIN UPDATE disk SET room = room - 1, promise = CASE WHEN room < 1 THEN -1 END; "
                          "SELECT RAISE(FAIL, 'full') FROM disk WHERE room = 0; END");
            }
        }
    }
    void setRoom(int writes) { store_.run("UPDATE disk SET room = ?", {writes}); }
    int room() { return int(store_.one("SELECT room FROM disk").number()); }
    std::vector<std::string> kept() {
        std::vector<std::string> lines;
        for (const std::string& table : tables_) {
            for (const Row& row : store_.rows("SELECT * FROM " + table)) {
                lines.push_back(table);
                for (const Cell& cell : row) lines.back() += " " + cell.text();
            }
        }
        return lines;
    }

private:
    Store& store_;
    std::vector<std::string> tables_;
};

// The same as when the world is killed in between.
TEST_F(WorldTest, WhicheverWriteFailsNothingIsHalfDoneAndNobodyHearsOfIt) {
    Visitor mia(world), tom(world, "his device"), eve(world, "new here");
    for (Visitor* one : {&mia, &tom}) {
        ASSERT_TRUE(one->signIn());
        one->enter();
        world->accounts().book(world->person(one->id)->account, "test", 1000, 50);
    }
    const int hoodie = world->accounts().give(tom.id, *world->catalogue().item(kHoodie)).rank;
    const auto rename = [&](const char* name) {
        mia.say(mia.info, *messageWith(MsgTag::kTagMessageChangeName, ChangeName{name, zantalia::kGemsForName}, 1));
    };
    const auto offer = [&] {
        const OfferTrade wish{.otherid = tom.id, .coins = 100, .asked = {{tom.id, kHoodie, hoodie}}};
        mia.say(mia.info, *messageWith(MsgTag::kTagMessageOfferTrade, wish, 1));
    };
    const auto accept = [&] {
        tom.say(
            tom.info,
            *messageWith(
                MsgTag::kTagMessageTradeItems,
                TradeItems{.id = Long::from64(world->store().one("SELECT id FROM offers").number()), .fAction = true},
                1));
    };
    const auto save = [&] {
        runtime::HttpQuery query;
        query.url =
            "http://127.0.0.1:8090/ext/saveGuest?" +
            runtime::formEncode(
                {{"sessionID", tom.session},
                 {"avatarName", "Tom Lamps"},
                 {"email", "tom@example.com"},
                 {"password", "lamps"}});
        world->answer(query);
    };
    const auto inMemory = [&] {
        std::vector<std::string> facts;
        for (const Visitor* one : {&mia, &tom}) {
            const Account& account = world->person(one->id)->account;
            facts.push_back(account.name + " " + std::to_string(account.coins) + " " + std::to_string(account.gems) +
                            " " + account.facts.write());
        }
        return facts;
    };
    const struct {
        const char* what;
        std::function<void()> happens;
    } changes[] = {
        {"buys", [&] { mia.say(mia.info, *purchase(kHoodie)); }},
        {"takes a name", [&] { rename("Mia Lamps"); }},
        {"pays for another", [&] { rename("Mia Again"); }},
        {"offers a trade", offer},
        {"accepts it", accept},
        {"saves himself", save},
        {"comes for the first time", [&] { eve.signIn(); }}};
    runtime::setLogSink([](runtime::LogLevel, std::string_view) {});
    FullDisk disk(world->store());
    for (const auto& [what, happens] : changes) {
        int writes = 0;
        for (bool fFailed = true; fFailed; ++writes) {
            ASSERT_LT(writes, 500) << what << ": never again";
            disk.setRoom(writes);
            const auto kept = disk.kept(), remembered = inMemory();
            const std::size_t heard = mia.heard.size() + tom.heard.size();
            happens();
            fFailed = disk.room() == writes;
            if (!fFailed) continue;
            EXPECT_EQ(disk.kept(), kept) << what << ", write " << writes;
            EXPECT_EQ(inMemory(), remembered) << what << ", write " << writes;
            EXPECT_LE(mia.heard.size() + tom.heard.size(), heard + 1) << what << ": only the refusal";
        }
        EXPECT_GT(writes, 2) << what;
    }
    EXPECT_EQ(world->person(mia.id)->account.gems, rates().newcomers.gems + 50 - zantalia::kGemsForName);
    // Who can't come in isn't left waiting.
    disk.setRoom(0);
    eve.enter();
    EXPECT_FALSE(eve.info->isOpen() || eve.town->isOpen() || world->person(eve.id));
    EXPECT_EQ(eve.closes, 2);
    disk.setRoom(1000000);
    eve.enter();
    EXPECT_TRUE(eve.last(MsgTag::kTagMessageTownStatus));
    runtime::setLogSink({});
}

TEST(StoreTest, ADamagedFileStaysAsItIsAndNoWorldBeginsWithoutIt) {
    const std::string file = testing::TempDir() + "store" + std::to_string(getpid()) + ".db";
    const std::string damaged = "This was a player's file, before the disk broke.";
    std::ofstream(file) << damaged;
    try {
        Store store(file);
        ADD_FAILURE() << "players would be strangers";
    } catch (const Store::Error& error) {
        EXPECT_EQ(error.cause, Store::Error::Cause::Damaged);
    }
    EXPECT_EQ(runtime::Files::readAnywhere(file), damaged);
    std::filesystem::remove(file);
    EXPECT_THROW(Store("/no/such/folder/world.db"), Store::Error);
}

TEST(StoreTest, AColumnMoreThanNamesIsNoticed) {
    Store store("");
    EXPECT_EQ(store.rows<std::string>("SELECT 'Marlo'"), std::vector{std::tuple(std::string("Marlo"))});
    EXPECT_THROW(store.rows<std::string>("SELECT 'Marlo', 7"), std::logic_error);
}

// A feature more, for worlds that begin while a test has one.
void (*oneMore)(World&) = nullptr;
const World::Entry kOneMore([](World& world) {
    if (oneMore) oneMore(world);
});

TEST_F(WorldTest, TwoFeaturesThatAnswerTheSameAreNoticedWhenItBegins) {
    static constexpr auto nothing = [](Connection&, const Message&) {};
    const std::pair<void (*)(World&), std::string> doubles[] = {
        {[](World& begun) { begun.on(MsgTag::kTagMessageInbox, nothing); }, "kTagMessageInbox"},
        {[](World& begun) { begun.on("slotmachine", MsgTag::kTagMessagePlaySlotMachine, nothing); },
         "kTagMessagePlaySlotMachine in slotmachine"},
        {[](World& begun) { begun.on("/login", [](const auto&) { return runtime::HttpReply(200, ""); }); }, "/login"},
        {[](World& begun) { begun.on("slotmachine", MsgTag::kTagMessageInbox, nothing); }, "nothing"}};  // its own
    for (const auto& [feature, name] : doubles) {
        std::string refused = "Two features answer nothing";
        oneMore = feature;
        try {
            makeTown();
        } catch (const std::logic_error& error) {
            refused = error.what();
        }
        oneMore = nullptr;
        EXPECT_EQ(refused, "Two features answer " + name);
    }
}

TEST_F(WorldTest, WhoeverSendsNonsenseLosesTheConnectionAndNobodyElseNotices) {
    Visitor mia(world), ben(world, "ben");
    ASSERT_TRUE(mia.signIn() && ben.signIn());
    mia.enter();
    ben.enter();
    step(1000);
    const Ref<Message> forged = messageWith(MsgTag::kTagMessageChat);
    const std::string frames[] = {
        "",
        "<m></m>",
        "<m>!!!!</m>",
        "<m>AAAA</m>",
        "GET / HTTP/1.1",
        frameOf(*forged) + "x",
        frameOf(*forged).substr(0, 12) + "</m>",
        std::string(9 << 20, 'A')};
    for (const std::string& frame : frames) {
        Visitor stranger(world, "stranger");
        ASSERT_TRUE(stranger.signIn());
        stranger.enter();
        stranger.town->received(frame);
        EXPECT_EQ(stranger.closes, 1) << frame.substr(0, 40);
        EXPECT_FALSE(stranger.town->isOpen());
    }
    // Without a sign-in nobody is heard.
    Visitor nobody(world);
    nobody.open()->received(frameOf(*forged));
    EXPECT_EQ(nobody.closes, 1);
    nobody.session = "s" + std::string(32, '0');
    nobody.enter();
    EXPECT_EQ(nobody.closes, 3);
    EXPECT_EQ(mia.closes + ben.closes, 0);
    mia.chat("Still here?");
    EXPECT_EQ(ben.last<TextNews>(MsgTag::kTagMessageChat).text, "Still here?");
}

TEST_F(WorldTest, InhabitantsGoOutAndComeHomeAgainButTheSquareIsNeverEmpty) {
    Visitor mia(world);
    ASSERT_TRUE(mia.signIn());
    mia.enter("tailor");  // there is no party
    const Ref<Room> shop(world->person(mia.id)->room()), square = world->room("arcadia-boardwalk-exterior");
    const double until = runtime::Clock::now() + 60000;
    const std::vector<Ref<Person>> neighbours = square->people();
    constexpr int kEbba = 97003;
    const Spot place = shop->plan().entry("");
    EXPECT_FALSE(world->inhabitants().goOut(kEbba, shop, until + 600000, &place)) << "newcomers look for her";
    std::vector<Ref<Person>> out;
    for (const Ref<Person>& one : neighbours) {
        if (world->inhabitants().goOut(one->id(), shop, until)) out.push_back(one);
    }
    ASSERT_EQ(out.size(), neighbours.size() - 2);
    EXPECT_EQ(out[0]->room(), shop.get());
    EXPECT_FALSE(world->inhabitants().goOut(out[0]->id(), shop, until));
    step(61000);
    EXPECT_EQ(square->people().size(), neighbours.size());
    EXPECT_EQ(out[0]->room(), square.get());
}

TEST_F(WorldTest, AKeyOpensOneChestOfItsCellarForResidents) {
    constexpr const char* kCellar = "districts/nevermore/goldenkey_dungeon";
    world->fDeveloper = true;
    Visitor mia(world);
    ASSERT_TRUE(mia.signIn());
    mia.enter(kCellar);
    mia.chat("/key golden");
    int key = mia.last<GoldenKeyAvailableNews>(MsgTag::kTagMessageGoldenKeyAvailable).id;
    ASSERT_TRUE(key);
    const auto grab = [&] { mia.say(mia.town, MsgTag::kTagMessageGrabGoldenKey, GrabGoldenKey{key}); };
    const auto open = [&] {
        return mia.answer<zantalia::ChestOpened>(
            MsgTag::kTagMessageClaimGoldenKeyPrize, ClaimGoldenKeyPrize{Long::fromInt(key)});
    };
    const auto status = [&] { return open().kserror.code(); };

    mia.chat("/resident 1");
    for (int minute = 0; minute < 3; ++minute) {
        step(60000);
        for (const auto& line : {mia.info, mia.town}) mia.say(line, *Message::makeMessage(MsgTag::kTagMessageAlive));
    }
    EXPECT_NE(status(), 0);  // it still lies there
    mia.leave();             // a call
    mia.enter(kCellar);
    grab();
    mia.chat("/resident 0");
    EXPECT_NE(status(), 0);
    mia.chat("/resident 1");
    const zantalia::ChestOpened won = open();
    EXPECT_TRUE(won.kserror.fSuccess());
    ASSERT_TRUE(won.prize);
    EXPECT_NE(won.prize->type, 0);
    EXPECT_NE(status(), 0);  // once

    mia.chat("/key golden");
    grab();  // the old one
    EXPECT_FALSE(mia.last<GrabGoldenKeyReply>(MsgTag::kTagMessageGrabGoldenKey).kserror.fSuccess());

    using Key = zantalia::GoldenKeyValues;
    std::map<int, int> told = {{won.prize->type, won.prize->count}};
    for (int chest = 0; chest < 50; ++chest) {
        mia.chat("/key golden");
        key = mia.last<GoldenKeyAvailableNews>(MsgTag::kTagMessageGoldenKeyAvailable).id;
        grab();
        runtime::Clock::advance(3 * 60000);
        const auto prize = open().prize.value();
        told[prize.type] += prize.count;
        if (prize.type != Key::kTypeItem) continue;
        const auto things = world->accounts().owned(mia.id);
        EXPECT_EQ(std::ranges::count(things, prize.itemid, [](const Owned& one) { return one.item->id; }), 1);
    }
    EXPECT_GT(told[Key::kTypeItem], 0);
    const auto books = world->store().rows(
        "SELECT sum(coinsIn), sum(gemsIn) FROM books WHERE player = ? AND why = 'chests'", {mia.id});
    EXPECT_EQ(books[0][0].number(), told[Key::kTypeCoins]);
    EXPECT_EQ(books[0][1].number(), told[Key::kTypeGems]);
}

TEST_F(WorldTest, AKeyInThePocketStaysThereUntilItOpensNothingAnyMore) {
    world->fDeveloper = true;
    Visitor mia(world);
    const auto later = [&](double hours) {
        runtime::Clock::advance(hours * 3600000);
        mia.signIn(mia.id);
        mia.enter();
        for (int minute = 0; minute < 20; ++minute) {  // the next one would come now
            step(60000);
            for (const auto& line : {mia.info, mia.town})
                mia.say(line, *Message::makeMessage(MsgTag::kTagMessageAlive));
        }
        return mia.answer<zantalia::KeyNews>(MsgTag::kTagMessageGetGoldenKey, Nothing()).key->id.toNumber();
    };
    mia.signIn();
    mia.enter();
    mia.chat("/key golden");
    const int key = mia.last<GoldenKeyAvailableNews>(MsgTag::kTagMessageGoldenKeyAvailable).id;
    mia.say(mia.town, MsgTag::kTagMessageGrabGoldenKey, GrabGoldenKey{key});
    const auto hasHeardOfIt = [&] {
        return std::ranges::any_of(mia.heard, [](const Ref<Message>& heard) {
            return heard->getTag() == MsgTag::kTagMessageToast &&
                   readRecord<TextNews>(*heard).text.find("opens nothing any more") != std::string::npos;
        });
    };
    EXPECT_EQ(later(24), key);  // the next evening
    EXPECT_FALSE(hasHeardOfIt());
    EXPECT_NE(later(12), key);
    EXPECT_TRUE(hasHeardOfIt());
}

// On the runway nobody would see it: it comes when he is back in the street.
TEST_F(WorldTest, AKeyLiesWhereOneFindsIt) {
    Visitor mia(world);
    mia.signIn();
    const auto findsOne = [&](const char* place, int minutes) {
        mia.enter(place);
        for (int i = 0; i < 4 * minutes; ++i) {
            step(15000);
            for (const auto& line : {mia.info, mia.town})
                mia.say(line, *Message::makeMessage(MsgTag::kTagMessageAlive));
        }
        return mia.last(MsgTag::kTagMessageGoldenKeyAvailable) != nullptr;
    };
    EXPECT_FALSE(findsOne("districts/soho/catwalk", 20));
    EXPECT_TRUE(findsOne("arcadia-boardwalk-exterior", 1));
}

TEST_F(WorldTest, TheFountainKeepsWishesUntilTheMorning) {
    Visitor mia(world);
    ASSERT_TRUE(mia.signIn());
    mia.enter();
    const auto status = [&] {
        return mia.answer<LotteryStatus>(MsgTag::kTagMessageLotteryStatus, LotteryStatusWish{1});
    };
    const LotteryStatus before = status();
    const double left = before.getMillisecondsLeft();
    EXPECT_GT(left, 0);
    for (const auto& [coins, taken] : {std::pair{-5, 0}, {0, 0}, {100000, 0}, {40, 40}, {2, 2}}) {
        const BuyLotteryTickets wish{1, coins};
        EXPECT_EQ(mia.answer<LotteryPurchase>(MsgTag::kTagMessageBuyLotteryTickets, wish).coinTotal, taken) << coins;
    }
    world->fWeb = true;
    EXPECT_TRUE(status().fClosed) << "nobody has asked her how old she is";
    EXPECT_EQ(mia.answer<LotteryPurchase>(MsgTag::kTagMessageBuyLotteryTickets, BuyLotteryTickets{1, 2}).kserror,
              Kserror::InsufficientPrivilege);
    world->fWeb = false;
    EXPECT_EQ(status().coinTotal, before.coinTotal + 42);
    EXPECT_EQ(status().coinTotalBought, 42);
    EXPECT_EQ(world->person(mia.id)->account.coins, rates().newcomers.coins - 42);

    const auto waitForMorning = [&](double left) {
        mia.loseLines();  // she goes to bed
        runtime::Clock::advance(left);
        step(120000);
    };
    waitForMorning(left);
    mia.enter();
    EXPECT_EQ(status().coinTotalBought, 0);
    ASSERT_TRUE(status().last);
    EXPECT_EQ(status().last->coins, before.coinTotal + 42);
    EXPECT_FALSE(
        world->store().one("SELECT 1 FROM letters WHERE receiver = ? AND subject LIKE '%fountain%'", {mia.id}).isNull())
        << "whoever has made a wish hears who was drawn";

    constexpr int kFortune = 2'000'000'000;
    world->accounts().book(*world->accounts().find(mia.id), "gift", 3LL * kFortune);
    const BuyLotteryTickets wish{1, kFortune};
    for (int i = 0; i < 2; ++i) mia.answer<LotteryPurchase>(MsgTag::kTagMessageBuyLotteryTickets, wish);
    EXPECT_GT(status().coinTotal, kFortune) << "more than a program hears of";
    waitForMorning(status().getMillisecondsLeft());
    EXPECT_GT(world->accounts().find(mia.id)->coins, 3LL * kFortune) << "she had nearly all tickets";
    const auto things = world->accounts().owned(mia.id);
    EXPECT_EQ(std::ranges::count(things, LotteryStatus::kSecondPrize, [](const Owned& one) { return one.item->id; }), 1)
        << "also that for the second prize";
}

// Whoever wants his egg sooner sets his computer's clock to next month, and back again.
TEST_F(WorldTest, NobodyWaitsForADateThatAClockLeftWhichWasAhead) {
    const std::int64_t today = runtime::Clock::date();
    const std::vector<MsgTag> questions = {
        MsgTag::kTagMessageJackpotStatus, MsgTag::kTagMessageGetAuctions,     MsgTag::kTagMessagePlatinumStoreList,
        MsgTag::kTagMessageLotteryStatus, MsgTag::kTagMessageAvailableQuests, MsgTag::kTagMessageJackpotTry};
    int guest = 0;
    world.reset();
    std::filesystem::remove_all(folder);  // it also begins then
    for (const std::int64_t date : {today + 30 * kDays, today}) {
        runtime::Clock::useTestTime(date);
        begin();
        Visitor mia(world);
        ASSERT_TRUE(mia.signIn(guest));
        guest = mia.id;
        mia.enter();
        for (const MsgTag question : questions) mia.ask(*Message::makeMessage(question));
        const auto jackpots = mia.last<zantalia::Jackpots>(questions[0]);
        const auto auctions = mia.last<zantalia::AuctionList>(questions[1]).all.list;
        const auto offers = mia.last<zantalia::ClubOffers>(questions[2]).all.offers;
        EXPECT_GT(jackpots.tourist->waiting, 0);
        EXPECT_LE(jackpots.last->timeWon, date);
        EXPECT_EQ(std::ranges::count_if(auctions, [&](const auto& one) { return one.end <= date + 2 * kDays; }), 4);
        EXPECT_LE(offers.at(0).start.to64(), date);
        EXPECT_LT(mia.last<LotteryStatus>(questions[3]).getMillisecondsLeft(), 2 * kDays);
        EXPECT_FALSE(mia.last<zantalia::QuestOffers>(questions[4]).all.empty());
        EXPECT_TRUE(mia.last<zantalia::JackpotTried>(questions[5]).fTried);
        EXPECT_TRUE(std::ranges::any_of(
            world->market().listings(), [&](const Listing& one) { return one.until <= date + kDays; }));
        mia.leave();
    }
    EXPECT_GE(world->accounts().find(guest)->day(), 2) << "when she hears of a nest";
    for (const int days : {3, 31}) {
        runtime::Clock::useTestTime(today + days * kDays);
        const int sale = world->shop().saleDay();
        begin();
        EXPECT_EQ(world->shop().saleDay(), sale) << "the same goods are cheaper after " << days << " days";
    }
}

TEST_F(WorldTest, TheVisitedTheatreHasAPlay) {
    Visitor mia(world);
    ASSERT_TRUE(mia.signIn());
    mia.enter();
    const RoomDetails jokes{{Tag::kTagCategory, zantalia::Types::STRING, "Jokes"}};
    mia.say(mia.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "sideshow", .details = jokes});
    const Ref<Room> theatre(world->person(mia.id)->room());
    ASSERT_EQ(theatre->people().size(), 4u);
    EXPECT_EQ(world->nameOf(*theatre), "Jokes") << "who is asked to come along reads what is on";
    step(9000);
    const auto line = mia.last<AboutUser>(MsgTag::kTagMessageChat);
    ASSERT_TRUE(theatre->person(line.userid));
    EXPECT_EQ(theatre->person(line.userid)->at().z, 79);  // on the stage
    Visitor ben(world, "ben");
    ASSERT_TRUE(ben.signIn());
    ben.enter();
    const RoomDetails music{{Tag::kTagCategory, zantalia::Types::STRING, "Music"}};
    ben.say(ben.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "sideshow", .details = music});
    step(9000);
    EXPECT_TRUE(ben.last(MsgTag::kTagMessageChat)) << "the other show has its own actor";
    mia.leave();
    step(9000);
    EXPECT_TRUE(theatre->people().empty());
    ben.enter("sideshow");
    EXPECT_EQ(world->person(ben.id)->room()->people().size(), 4u) << "the door leads to a play, too";
}

TEST_F(WorldTest, PeopleInARoomSeeWhatTheOthersDoAndNobodySpeaksForAnother) {
    Visitor mia(world), ben(world, "ben");
    ASSERT_TRUE(mia.signIn() && ben.signIn());
    mia.enter();
    ben.enter();
    step(300);
    mia.say(mia.town, MsgTag::kTagMessageMoveRequest, zantalia::WalkRequest{{{-500, 200, 0, 6000}}});
    const auto move = ben.last<zantalia::MoveNews>(MsgTag::kTagMessageMove);
    EXPECT_EQ(move.userid, mia.id);
    EXPECT_EQ(move.to.x, -500);
    step(move.duration * 100 + 100);
    EXPECT_EQ(world->person(mia.id)->at(), (Spot{-500, 200, 0}));

    const zantalia::SlotChange seat{.slot = 1, .fTake = true};
    mia.say(mia.town, MsgTag::kTagMessageSlotChange, seat);
    ben.say(ben.town, MsgTag::kTagMessageSlotChange, seat);
    EXPECT_EQ(ben.last<zantalia::SlotChange>(MsgTag::kTagMessageSlotChange).userid, mia.id);

    const zantalia::Echo echo{mia.id, "helper"};
    ben.say(ben.town, MsgTag::kTagMessageEcho, echo);
    EXPECT_FALSE(mia.last(MsgTag::kTagMessageEcho));
    mia.say(mia.town, MsgTag::kTagMessageEcho, echo);
    EXPECT_TRUE(ben.last(MsgTag::kTagMessageEcho));

    mia.say(mia.town, MsgTag::kTagMessagePlayerActivity, UserAction{mia.id, 3});
    EXPECT_EQ(ben.last<UserAction>(MsgTag::kTagMessagePlayerActivity).action, 3) << "she is in a shop";

    mia.leave();
    step(300);
    for (const PersonInfo& person : peopleSeenBy(ben)) EXPECT_NE(person.userid, mia.id);
}

TEST_F(WorldTest, FilesComeFromTheContentFolderOnly) {
    const auto status = [&](const std::string& path) {
        runtime::HttpQuery query;
        query.url = "http://127.0.0.1:8090" + path;
        return world->answer(query).status;
    };
    for (const char* path :
         {"/cdn/config/strings_en.properties.zip?v=1", "/image/i/world/cafe/room.xml", "/i/audio/buttons/standard.mp3",
          "/image/personal/marlo/head.png", "/config/properties.xml", "/cdn/config/strings_en_us.properties.zip",
          "/cdn/games/info/fonts/fonts_xx.zip"}) {
        EXPECT_EQ(status(path), 200) << path;
    }
    for (const char* path : {"/cdn/../data/config.xml", "/image/%2e%2e/README.md", "/cdn//../../README.md", "/missing",
                             "/cdn/config", "/image/personal/players/1/head.png"}) {
        EXPECT_EQ(status(path), 404) << path;
    }
}

TEST_F(WorldTest, WhatItPutsIntoATextStaysAsItIs) {
    EXPECT_EQ(world->texts().text("letter.rank", {"{1} & {2}", "Owl"}), "Your rank in {1} & {2} is Owl now.");
}

TEST_F(WorldTest, MarksWordsThatNobodyWantsToRead) {
    const struct {
        const char *text, *marked, *markedForAll;
    } cases[] = {
        {"Good evening, classy assistant!", "", ""},
        {"You 1d10t! Idiots, all.", "You <bad>1d10t</bad>! <bad>Idiots</bad>, all.",
         "You <bad>1d10t</bad>! <bad>Idiots</bad>, all."},
        {"Żaba dances at 20:30 for 455 coins.", "", ""},
        {"Call +49 30 123456 or me@home.net now", "", "Call <bad>+49 30 123456</bad> or <bad>me@home.net</bad> now"},
        {" \n", "", ""},
    };
    for (const auto& [text, marked, markedForAll] : cases) {
        EXPECT_EQ(world->words().marked(text), marked);
        EXPECT_EQ(world->words().markedForAll(text), markedForAll);
    }
    EXPECT_EQ(Words::rest("Call <bad>+49 30 123456</bad> or <bad>me@home.net</bad> now"), "Call or now");
}

TEST_F(WorldTest, InAnyChatStarsTakeTheirPlace) {
    Visitor mia(world), ben(world, "ben");
    welcome({&mia, &ben});
    const std::string said = "You “1d10t”… Idiot🙂! That's a classy hat.",
                      read = "You “*****”… *****🙂! That's a classy hat.";
    mia.chat(said);
    mia.say(mia.info, MsgTag::kTagMessageWhisperChat, zantalia::WhisperChat{.userid = ben.id, .text = said});
    mia.say(mia.info, MsgTag::kTagMessageSendGroupChat, GameChatNews{ben.id, said});
    EXPECT_EQ(ben.last<zantalia::RoomChat>(MsgTag::kTagMessageChat).text, read);
    EXPECT_EQ(ben.last<zantalia::WhisperChat>(MsgTag::kTagMessageWhisperChat).text, read);
    EXPECT_EQ(mia.last<GameChatNews>(MsgTag::kTagMessageReceivedGroupChat).text, read) << "to nobody yet";
}

}  // namespace
}  // namespace localworld
