/*
 * Plays a whole machine against a local server and a host that writes down what it is asked. The
 * fixture loads the sample drawing over HTTP, gives the player chips and sets up lines and coins;
 * the tests then press, answer with texts from told() and compare the host's log, in which the
 * order of the entries matters.
 */
#include "client/slots/multislot/MultislotMachine.h"
#include "client/slots/tests/SlotTest.h"
#include "client/ui/SpriteHelper.h"
#include "runtime/Files.h"
#include "runtime/Network.h"

namespace zantalia {
namespace {

// The sample game, with the test as its server.
struct MultislotTest : SlotTest {
    MultislotTest() {
        const std::string content = "http://localhost:8312/";
        NamedValues paths;
        paths.set("image", content);
        Interface::init(paths);
        game = runtime::make<MultislotMachine>();
        machine = game;
        game->setParentFrame(host);
        stage2d()->addChild(game);
        game->loadSlotMachine(content + "i/world/slotmachine/multislot/orchard.svg",
                              {.gameID = 901, .gameCode = "orchard"}, {.loaded = {game, [this] { fLoaded = true; }}});
        // Ends as soon as the machine has loaded, and gives up after 500 steps; a test that needs
        // it has to check fLoaded.
        for (int i = 0; i < 500 && !fLoaded; ++i) step(10);
        game->setChipCount(1000);
        game->updateSlotMachineFromMessage({.details = "lines=9&coins=1,10&symbols=ABCW"}, 1);
        step(200);
    }
    static DataSpinResult told(const std::string& text) {
        DataSpinResult result;
        result.multislot = "iserr=0&reels=|AAA|ABC|BBB|CCC|WWW|&" + text;
        return result;
    }

    // The content server's files.
    static void serve(const runtime::HttpQuery& query, const runtime::HttpAnswer& reply) {
        const auto file = runtime::Files::readAnywhere(runtime::Files::shippedFolder() + "/../content" + query.path());
        reply(file ? runtime::HttpReply(200, *file, "image/svg+xml") : runtime::HttpReply(404, "Not here"));
    }

    // Initialised before the constructor's body runs, so it is there when the body loads the
    // drawing.
    Ref<runtime::Server> server = runtime::Server::http(runtime::Reach::Here, "localhost", 8312, &serve);
    Ref<MultislotMachine> game;
    bool fLoaded = false;
};

TEST_F(MultislotTest, OnePaidSpinBringsItsFreeOnesAndTheBonusRound) {
    ASSERT_TRUE(fLoaded);
    game->setChipCount(-9);  // what he can afford, the host knows
    SpriteHelper::getByName(game.get(), "btn_Less")->dispatchEvent(runtime::Event("click"));
    game->onPressSpin();
    game->onPressSpin();  // too soon
    // One answer for the paid spin and two for the free ones, whose number left goes 2, 1, 0.
    answer({told("cow=50&frees=2&bonus=1"), told("cow=0&frees=1"), told("cow=20&frees=0")});
    step(6000);
    EXPECT_EQ(host.log, "play 1 ask 3 ");  // without a drawing of its own, the bonus is only kept
    game->onPowerUp({.action = 3, .details = "win=300&more=0"});
    step(10000);
    // All is paid in one sum, and only after the bonus: 50 + 0 + 20 + 300 = 370.
    EXPECT_EQ(host.log, "play 1 ask 3 paid 370 over ");
    EXPECT_FALSE(game->isSpinning());
}

TEST_F(MultislotTest, BetsAreWholeCoinsAndNamesOfFilesArePlain) {
    for (const char* data : {"lb=9&lc=2&cv=0.05", "lb=3&lc=3&cv=0.3", "lb=1&lc=1&cv=0.29"}) {
        game->GameAction("orchard", "Spin", data);
        // Each round is closed before the next spin, which is why every play in the log is
        // followed by its own paid and over.
        game->stopReels();
        game->PlaceYourBets();
    }
    // The numbers are lc times cv in hundredths, cut to a whole: 2 x 0.05 gives 10, while 3 x 0.3
    // and 0.29 fall just short of 90 and 29 in binary and give 89 and 28.
    EXPECT_EQ(host.log, "play 10 paid 0 over play 89 paid 0 over play 28 paid 0 over ");
    game->GameAction("orchard", "GetLangXml", "Lang=..&Game=%2Fetc%2Fpasswd");
    game->GameAction("orchard", "Lobby", "");
    for (const char* act : {"act=keep", "act=double", "act=pick", ""}) game->GameAction("orchard", "BonusRound", act);
    host.fLine = false;
    game->GameAction("orchard", "BonusRound", "act=double");  // it would be decided later, unseen
    // keep asks 3, double asks 4, pick and an empty text both ask 1. The last double, with fLine
    // off, must add nothing.
    EXPECT_TRUE(host.log.ends_with("ask 3 ask 4 ask 1 ask 1 ")) << host.log;
    bool fGone = false;
    game->prepareForUnload({game, [&] { fGone = true; }});
    // No step lies between, so the callback has to come before prepareForUnload() returns.
    EXPECT_TRUE(fGone);
}

}  // namespace
}  // namespace zantalia
