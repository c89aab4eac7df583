#include "client/avatar/WorldPerson.h"

#include <gtest/gtest.h>

#include "client/avatar/AfkBubble.h"
#include "client/avatar/Animation3D.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/OutfitMessages.h"
#include "client/avatar/Person.h"
#include "client/avatar/Skeleton.h"
#include "client/avatar/tests/AvatarTest.h"
#include "client/chat/ChatBubble.h"
#include "client/core/tests/wavFile.h"
#include "client/model/RoomMessages.h"
#include "client/rooms/tests/RoomFixture.h"
#include "client/world/WorldClient.h"
#include "runtime/Clip.h"
#include "runtime/Screen.h"
#include "runtime/SoundEngine.h"

namespace zantalia {

using namespace runtime;

// Somebody else in a room of 2000 units, as the server tells of him.
struct WorldPersonTest : RoomTest {
    WorldPersonTest() : world(make<WorldClient>()) {
        Skeleton::set(AvatarTest::kSkeleton);
        for (const char* item : {"tee", "jeans", "cap", "car", "i/avatars/female/body_001"}) {
            files[std::string("/") + item + "/item.xml"] = AvatarTest::describe("torso_upper_marker", 10);
            files[std::string("/") + item + "/art.svg"] = AvatarTest::kArt;
        }
    }
    ~WorldPersonTest() override {
        if (person) person->destroy();
    }

    void enter(const std::string& content = "") {
        show(content);
        person = make<WorldPerson>(*world, make<Player>(7, "Ada", "ada"), true, false);
        person->setPosition(Position(0, 100));
        person->addToRoom(*room);
    }
    void dress() {
        person->requestClothes();
        hearOfClothes();
    }
    void hearOfClothes() {
        person->onReceivedClothes(
            body({7, {{"tee", "top", 1, 11, "c", "w"}, {"jeans", "bott", 2, 12, "c", "w"}}, OutfitLooks()}));
        step(2000);
    }
    MessageBody& body(const ClothesMessage& clothes) {
        return (held = messageWith(MsgTag::kTagMessageClothes, clothes))->getBody();
    }
    void move(Position from, Position to, int tenths) {
        person->readMotionFromMessage(
            {.x = std::int16_t(from.a),
             .y = std::int16_t(from.b),
             .to = {std::int16_t(to.a), std::int16_t(to.b), 0, 6000},
             .duration = tenths});
    }

    Ref<WorldClient> world;
    Ref<WorldPerson> person;
    Ref<Message> held;
};

TEST_F(WorldPersonTest, IsDressedShownAndThenComplete) {
    enter();
    EXPECT_FALSE(person->hasTriedToLoad());
    // What comes too early waits.
    person->onReceivedTryClothes(body({7, {{"cap", "hats", 0, 0, "", "w"}}}));
    person->showBubble("Good evening!");
    dress();
    EXPECT_TRUE(person->getChatBubble()->visible());
    EXPECT_TRUE(person->isLoaded() && !person->isLoading());
    EXPECT_TRUE(person->visible());
    EXPECT_TRUE(person->isWearingItem("http://localhost/cap"));
    EXPECT_TRUE(person->getClothingManager()->isTryingOnClothes());
    person->removeFromRoom();
    EXPECT_FALSE(person->visible());
    EXPECT_TRUE(person->isLoaded());
}

TEST_F(WorldPersonTest, KeepsOnWhatARoomHasLent) {
    enter();
    dress();
    person->addSpecialItem("http://localhost/cap", "hats", 60000);
    step(2000);
    hearOfClothes();  // the server knows nothing of the cap
    EXPECT_TRUE(person->isWearingItem("http://localhost/cap"));
    step(60000);
    EXPECT_FALSE(person->isWearingItem("http://localhost/cap"));
    person->addSpecialItem("http://localhost/cap", "hats");
    step(2000);
    person->addItem("http://localhost/car", "misc");
    person->removeItem("http://localhost/cap");  // shows until the car has come
    hearOfClothes();
    EXPECT_FALSE(person->isWearingItem("http://localhost/cap"));
}

TEST_F(WorldPersonTest, WhoseClothesComeBetweenTwoRoomsIsDressedInTheNextOne) {
    enter();
    person->removeFromRoom();
    dress();
    EXPECT_FALSE(person->isLoading()) << "else nobody asks for them again";
    person->addToRoom(*room);
    person->requestClothes();
    step(2000);
    EXPECT_TRUE(person->isLoaded() && person->visible());
}

TEST_F(WorldPersonTest, LeavesHisCarOutside) {
    for (const bool fAllowed : {true, false}) {
        enter(fAllowed ? "" : "<Characters vehicles='false'/>");
        person->requestClothes();
        person->onReceivedClothes(body({7, {{"tee", "top", 1, 11, "c", "w"}, {"car", "vehi", 2, 12, "c", "w"}}, {}}));
        step(2000);
        EXPECT_TRUE(person->isWearingItem("http://localhost/tee"));
        EXPECT_EQ(person->isWearingItem("http://localhost/car"), fAllowed);
        person->destroy();
    }
}

TEST_F(WorldPersonTest, JumpsUntilHeIsDressedThenWalksInOneGo) {
    enter();
    move({0, 100}, {50, 100}, 10);
    EXPECT_EQ(person->getPosition(), Position(50, 100));
    dress();
    person->rotateTo(std::numbers::pi / 2, false, 0);
    move({50, 100}, {650, 100}, 10);
    step(500);
    EXPECT_NEAR(person->getPosition().a, 350, 30);
    move({450, 100}, {450, 700}, 10);  // he turned there
    step(100);
    EXPECT_LE(person->getPosition().a, 450);
    EXPECT_TRUE(person->isWalking());
    step(1800);
    EXPECT_EQ(person->getPosition(), Position(450, 700));
    EXPECT_FALSE(person->isWalking());
}

// Where he and the room were on each picture that a player saw.
struct Film : Screen {
    Film(const Ref<Stage>& stage, const WorldPerson& person, const Room& room)
        : Screen(stage), person(person), room(room) {
        connect();
    }
    void present(const Pixels&) override {
        walked.push_back(person.getPosition().a);
        scrolled.push_back(-room.x());
    }
    static void expectSmooth(const std::vector<double>& places, double least, double most) {
        for (std::size_t i = 1; i < places.size(); ++i) {
            EXPECT_GE(places[i] - places[i - 1], least) << i;
            EXPECT_LE(places[i] - places[i - 1], most) << i;
        }
    }
    const WorldPerson& person;
    const Room& room;
    std::vector<double> walked, scrolled;
};

TEST_F(WorldPersonTest, GlidesFromTickToTickAndSoDoesTheRoom) {
    enter();
    dress();
    person->rotateTo(std::numbers::pi / 2, false, 0);
    step(500);
    Loop::get().setFrameRate(24);
    Film film(stage, *person, *room);
    int ticks = 0;
    stage->listen("enterFrame", stage, [&ticks] { ++ticks; });
    person->walkTo(Position(300, 100), 6000);
    person->walkTo(Position(900, 100), 6000, true);
    step(100);
    film.walked.clear();
    film.scrolled.clear();
    room->scroll(Position(900, 100));
    step(1000);
    EXPECT_NEAR(ticks, 26, 1);
    EXPECT_NEAR(double(film.walked.size()), 62, 3);
    Film::expectSmooth(film.walked, 8, 11);
    Film::expectSmooth(film.scrolled, 0, 12);
    EXPECT_GT(film.scrolled.back(), film.scrolled.front() + 250);
    step(2000);
    film.walked.clear();
    step(2000);
    EXPECT_TRUE(film.walked.empty());
}

TEST_F(WorldPersonTest, TurnsBeforeHeGoes) {
    enter();
    dress();
    person->rotateTo(std::numbers::pi, false, 0);
    step(100);
    person->walkTo(Position(0, -500));  // towards the viewer: half a turn
    step(400);
    EXPECT_EQ(person->getPosition(), Position(0, 100));
    step(400);
    EXPECT_LT(person->getPosition().b, 0);
}

TEST_F(WorldPersonTest, AWalkWithAPurposeIsNotGivenUp) {
    enter();
    dress();
    std::vector<int> arrived;
    EXPECT_TRUE(person->walkTo(Position(0, -200), 6000, false, {person, [&](int id) { arrived.push_back(id); }}));
    EXPECT_FALSE(person->walkTo(Position(300, 100)));
    step(300);
    EXPECT_FALSE(person->stop());
    step(2000);
    EXPECT_EQ(arrived, std::vector<int>{7});
    EXPECT_TRUE(person->walkTo(Position(300, 100)));
    EXPECT_TRUE(person->stop());
    step(100);
    person->setWalkSpeed(0);
    EXPECT_FALSE(person->canWalk());
}

// As behind the lounge's desk: on a slow line others see him walk there still.
TEST_F(WorldPersonTest, WhoIsPutSomewhereOnHisWayIsSeenWalkingOffAgain) {
    enter();
    dress();
    move({0, 100}, {600, 100}, 10);
    step(500);
    person->standAt(Position(600, 100));
    move({600, 100}, {0, 100}, 10);
    step(3000);
    EXPECT_EQ(person->getPosition(), Position(0, 100));
}

TEST_F(WorldPersonTest, SitsDownOnHisChair) {
    enter("<Slots><Slot type='seat' x='300' y='100' z='0' angle='90'/></Slots>");
    dress();
    person->walkTo(Position(300, 100));
    room->getSlots().setSlotStatus(0, 7, true);
    step(2500);
    EXPECT_TRUE(person->isSitting());
    EXPECT_FALSE(person->isAnimationEnabled());
    EXPECT_NEAR(person->getAngle(), std::numbers::pi / 2, 0.01);
    person->walkTo(Position(0, 100));
    EXPECT_FALSE(person->isSitting());
    EXPECT_FALSE(room->getSlots().isSlotTaken(0));
    step(2500);
    person->setIdleAnimation("sit", 0, 0, false, 90);
    EXPECT_EQ(person->getPerson()->getOffset(), 90);
    person->walkTo(Position(300, 100));
    step(2500);
    EXPECT_EQ(person->getPerson()->getOffset(), 0) << "he stands on the floor again";
}

TEST_F(WorldPersonTest, LooksWhereHeTurnedAlsoAfterAWindowHasBeenClosed) {
    enter();
    dress();
    person->setIdleAnimation("", 0);
    person->rotateTo(std::numbers::pi / 2);
    step(1000);
    person->pause(true);
    person->pause(false);
    step(1000);
    EXPECT_NEAR(person->getAngle(), std::numbers::pi / 2, 0.01);
}

TEST_F(WorldPersonTest, ABubbleTellsWhatHeFeelsElseWhatHeDoes) {
    enter();
    dress();
    const AfkBubble* bubble = nullptr;
    for (const auto& child : person->children()) {
        if (const auto* found = dynamic_cast<const AfkBubble*>(child.get())) bubble = found;
    }
    ASSERT_TRUE(bubble);
    const auto shown = [&]() -> std::string {
        return bubble->numChildren() ? dynamic_cast<Clip&>(*bubble->childAt(0)).currentLabel() : "";
    };
    EXPECT_EQ(shown(), "");
    person->setActivity(PlayerActivity::kShopping);
    EXPECT_EQ(shown(), "shopping");
    person->setAFK(true);
    EXPECT_EQ(shown(), "away");
    files["/heart.svg"] = AvatarTest::kArt;
    person->setEmoticon("http://localhost/heart.svg", 26000);  // a heart, which sounds, too
    step(1000);
    EXPECT_EQ(shown(), "emoticon");
    EXPECT_NE(bubble->getEmoticonURL(), "");  // newcomers are told
    step(5000);
    EXPECT_EQ(bubble->getEmoticonURL(), "");
    EXPECT_EQ(shown(), "away");
    person->showBubble("Back again");
    EXPECT_EQ(shown(), "shopping");
}

TEST_F(WorldPersonTest, HeartsWithoutEndSoundOnceInAWhile) {
    enter();
    dress();
    files["/heart.svg"] = AvatarTest::kArt;
    files["/i/audio/emotes/heart.mp3"] = wavFile(2000);
    for (int i = 0; i < 50; ++i) {
        person->setEmoticon("http://localhost/heart.svg", 26000);
        step(10);
    }
    int voices = 0;
    for (std::uint64_t voice = 0; voice < 1000; ++voice) voices += SoundEngine::get().isPlaying(voice);
    EXPECT_EQ(voices, 1);
}

// His program speaks for him, and can say anything.
TEST_F(WorldPersonTest, OutfitsWithoutEndDontAddUp) {
    enter();
    dress();
    for (int rank = 1000; rank < 10000;) {
        OutfitMessage outfit{.slot = OutfitMessage::kCurrentSlot, .userid = 7, .items = {{}}};
        for (int i = 0; i < 100; ++i, ++rank) outfit.items->list.push_back({"cap", "hats", rank, rank, "c"});
        person->onReceivedDefaultOutfit(messageWith(MsgTag::kTagMessageGetDefaultOutfit, outfit)->getBody());
    }
    EXPECT_LT(person->getClothingManager()->getClothes().size(), 1500u);
    step(2000);
    EXPECT_TRUE(person->isWearingItem("http://localhost/cap"));
}

TEST_F(WorldPersonTest, IsMeantByTapsOnHisNameAndCloseToHim) {
    enter();
    dress();
    DisplayObject *image = person->childAt(0), *name = person->getRoom()->getNames().childAt(0);
    const Rect body = image->bounds(nullptr), plate = name->bounds(nullptr);
    const auto isMeant = [&](Point at) { return person->stage()->objectAt(at) == image; };
    EXPECT_TRUE(isMeant(plate.center()));
    EXPECT_TRUE(isMeant({body.center().x, body.y - 1}));
    EXPECT_FALSE(isMeant({body.center().x, body.y - 40}));
}

TEST_F(WorldPersonTest, ACircleOfADanceIsTooShortForOneRun) {
    Animation3D circle("static", "static"), jump("jump", "jump");
    circle.load();
    jump.load();
    EXPECT_EQ(circle.runLength(), 4000);
    EXPECT_EQ(jump.runLength(), 400);
}

}  // namespace zantalia
