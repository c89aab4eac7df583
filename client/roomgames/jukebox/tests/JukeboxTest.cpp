/*
 * Plays through the jukebox of a room with several visitors, and checks the order of songs in a
 * bare library. Taps act for the client's own player, while ben and clara speak to the server
 * directly and keep what they heard. The event with id 2 tells the current song and the one with
 * id 1 the names that wait, so the tests can compare what visitors were told with the sounds that
 * the room plays.
 */
#include "client/model/TimedEvents.h"
#include "client/roomgames/jobs/tests/JobFixture.h"
#include "client/roomgames/jukebox/JukeboxMessageHandler.h"
#include "client/roomgames/jukebox/Library.h"
#include "client/world/WorldSounds.h"

namespace zantalia {
namespace {

struct JukeboxTest : JobFixture {
    // The last that somebody was told of the song, or of those that wait.
    static std::optional<TimedNews> news(const localworld::Visitor& who, int id) {
        // Goes from the newest message back, so the latest news wins. Events that are off are
        // passed over, and an older one that is on may then be the answer.
        for (auto one = who.heard.rbegin(); one != who.heard.rend(); ++one) {
            if ((*one)->getTag() != MsgTag::kTagMessageTimedEvent) continue;
            for (const TimedNews& event : readRecord<TimedList>(**one).events) {
                if (event.id == id && event.isOn()) return event;
            }
        }
        return std::nullopt;
    }
    // "none" means that no such event was heard, while an empty text is news of its own: with id
    // 1, that nothing waits.
    static std::string song(const localworld::Visitor& who, int id = 2) {
        const auto event = news(who, id);
        return event ? event->details->text : "none";
    }
    void announce(localworld::Visitor& who, const std::string& text, int duration) {
        who.say(who.town, *messageWith(MsgTag::kTagMessageStartTimed, StartTimed{2, true, duration, {text}}));
        step(500);
    }
    // Joins the names of all radio sounds that play, so two at once give something like
    // "cafefront" and can't equal a single song. Silence gives an empty text.
    std::string playing() const {
        std::string all;
        for (const char* name : {"cafe", "front", "plaza", "dance"}) {
            if (world->getRoom()->isSoundPlaying(std::string("room.radio.") + name)) all += name;
        }
        return all;
    }
};

TEST_F(JukeboxTest, EverybodyHearsTheSameSong) {
    meetIn("cafe");
    ben.say(ben.town, *Message::makeMessage(MsgTag::kTagMessageTimedEvent));
    EXPECT_EQ(song(ben), "room.radio." + playing());
    world->getRoom()->startAction("piano");
    // The wish must differ from the current song, or the change to it couldn't be told from no
    // change.
    const std::string wish = playing() == "dance" ? "room.radio.front" : "room.radio.dance";
    tap(wish);
    EXPECT_EQ(song(ben, 1), wish);
    tap("room.radio.plaza");  // one wish at a time
    EXPECT_TRUE(isShown("popup"));
    EXPECT_EQ(song(ben, 1), wish);
    step(101000);  // the first one is over
    EXPECT_EQ(song(ben), wish);
    EXPECT_EQ("room.radio." + playing(), wish);
    // A song leaves the queue when its turn comes.
    EXPECT_EQ(song(ben, 1), "");

    WorldSounds::setEnabled(false);
    EXPECT_EQ(playing(), "");
    WorldSounds::setEnabled(true);
    EXPECT_EQ("room.radio." + playing(), wish);
    announce(ben, "stop", 10000);
    EXPECT_EQ(playing(), "");
    // Switching the sound off and on brought the song back above, but it mustn't revive one that
    // was stopped.
    for (bool fOn : {false, true}) WorldSounds::setEnabled(fOn);
    EXPECT_EQ(playing(), "");
    step(20000);
    localworld::Visitor clara(server, "clara");
    // She comes when the 10000 of the stop have run out, and still has to learn that nothing
    // plays, with a time of 0.
    ASSERT_TRUE(clara.signIn());
    clara.enter("cafe");
    clara.say(clara.town, *Message::makeMessage(MsgTag::kTagMessageTimedEvent));
    EXPECT_EQ(song(clara), "stop");
    EXPECT_EQ(news(clara, 2)->time, 0);
    // Whatever part of a program starts the song.
    world->getMessageHandler()->startTimedEvent(JukeboxMessageHandler::kIDSong, true, 91430, "room.radio.front");
    step(500);
    EXPECT_EQ(playing(), "front");
    step(30000);
    clara.say(clara.town, *Message::makeMessage(MsgTag::kTagMessageTimedEvent));
    // The steps of 500 and 30000 since the start make 30500; the tolerance leaves room for the
    // time that messages take.
    EXPECT_NEAR(news(clara, 2)->time, 30500, 200);
}

TEST_F(JukeboxTest, WhoeverLosesHisSongToAnotherQueueChoosesAgain) {
    meetIn("cafe");
    world->getRoom()->startAction("piano");
    const std::string wish = playing() == "dance" ? "room.radio.front" : "room.radio.dance";
    // Sends ben's choice straight to the server as event 1, without a tap, so it can meet the
    // player's own.
    const auto benChooses = [&] {
        ben.say(
            ben.town, *messageWith(MsgTag::kTagMessageStartTimed, StartTimed{1, true, 100000, {"room.radio.plaza"}}));
        step(500);
    };
    tap(wish);
    benChooses();
    EXPECT_EQ(song(ben, 1), "room.radio.plaza," + wish) << "at the same moment: both are played";
    // This time the queue holds ben's song alone. The player's wish is gone, so his next tap must
    // be taken without the popup that a second wish brings.
    benChooses();
    ASSERT_EQ(song(ben, 1), "room.radio.plaza");
    tap("room.radio.cafe");
    EXPECT_FALSE(isShown("popup"));
    EXPECT_EQ(song(ben, 1), "room.radio.plaza,room.radio.cafe");
}

TEST_F(JukeboxTest, MusicGoesOnAfterALostConnection) {
    visit("cafe");
    step(3000);
    world->reconnect();
    // Looks five times over 250000, longer than the 180000 of a song without a given length, so
    // one look soon after the reconnection isn't enough to pass.
    for (int i = 0; i < 5; ++i) {
        step(50000);
        EXPECT_NE(playing(), "");
    }
}

TEST(Songs, FollowEachOther) {
    Library library;
    // An empty library gives null both times, whatever song is asked about.
    EXPECT_FALSE(library.getNextSong(nullptr) || library.getRandomSong());
    const auto a = runtime::make<Song>("a", "A", "a.ogg"), b = runtime::make<Song>("b", "B", "b.ogg", 5);
    for (const Ref<Song>& song : {a, b}) library.addSong(song);
    EXPECT_EQ(library.getNextSong(a.get()), b);
    EXPECT_EQ(library.getNextSong(b.get()), a);
    EXPECT_EQ(a->getDuration(), 180000u);
    PlayList waiting;
    // The same song waits twice, and removing b must leave both of its entries.
    for (const Ref<Song>& song : {a, b, a}) waiting.add(song);
    waiting.remove(b.get());
    EXPECT_EQ(waiting.toString(), "a,a");
}

}  // namespace
}  // namespace zantalia
