#include "client/world/RoomSound.h"

#include "client/core/tests/TickTest.h"
#include "client/core/tests/wavFile.h"
#include "client/world/WorldSounds.h"
#include "runtime/Network.h"
#include "runtime/SoundEngine.h"

namespace zantalia {
namespace {

struct RoomSoundTest : TickTest {
    RoomSoundTest() {
        server = runtime::Server::http(runtime::Reach::Here, "content", 80, [this](auto&, auto& reply) {
            std::string file = wavFile(2000);
            std::fill(file.end() - 16000, file.end(), '\xC0');  // not quite silent
            reply(runtime::HttpReply(fAway ? 503 : 200, file, "audio/wav"));
        });
        sound->listen(RoomSound::SOUND_START, owner, [this](runtime::Event&) { ++started; });
        sound->listen(RoomSound::SOUND_COMPLETE, owner, [this](runtime::Event&) { ++completed; });
    }
    ~RoomSoundTest() override {
        sound->destroy();
        WorldSounds::setEnabled(true);
    }
    double volumeAt(double a) {
        sound->update({a, 0, 0}, false);
        return sound->getVolume();
    }
    void load() {
        sound->play(0, 1);
        step(100);
        sound->stop();
        started = 0;
    }

    struct Owner : runtime::Shared {};
    Ref<Owner> owner = runtime::make<Owner>();
    Ref<runtime::Server> server;
    Ref<RoomSound> sound = runtime::make<RoomSound>("http://content/i/fountain.wav");
    int started = 0, completed = 0;
    bool fAway = false;
};

TEST_F(RoomSoundTest, VolumeFollowsTheListener) {
    sound->addTransformPoint(1000, 100, 100);
    EXPECT_EQ(volumeAt(0), 1);
    sound->addTransformPoint(0, 0, 0);
    EXPECT_DOUBLE_EQ(volumeAt(500), 0.5);
    EXPECT_DOUBLE_EQ(volumeAt(-500), 0);
    EXPECT_DOUBLE_EQ(volumeAt(1500), 0);  // beyond the last point: as at the first
    sound->addTransformPoint(1000, 60, 0);
    EXPECT_DOUBLE_EQ(volumeAt(1000), 1);
}

TEST_F(RoomSoundTest, PlaysItsTimeWhetherHeardOrNot) {
    load();
    EXPECT_EQ(sound->getName(), "fountain.wav");
    EXPECT_TRUE(sound->play(0, 3));
    step(5900);
    EXPECT_TRUE(sound->isPlaying());
    step(200);
    EXPECT_FALSE(sound->isPlaying());
    EXPECT_EQ(completed, 1);

    EXPECT_TRUE(sound->play(500, 2));
    step(3400);
    EXPECT_TRUE(sound->isPlaying());
    step(200);
    EXPECT_EQ(completed, 2);

    WorldSounds::setEnabled(false);
    EXPECT_FALSE(sound->play(0, 1));
    EXPECT_TRUE(sound->isPlaying());
    step(2100);
    EXPECT_FALSE(sound->isPlaying());
    EXPECT_EQ(started, 3);
    EXPECT_EQ(completed, 3);
}

TEST_F(RoomSoundTest, WhatDidNotComeIsHeardTheNextTime) {
    fAway = true;
    load();
    EXPECT_FALSE(sound->isLoaded());
    fAway = false;
    EXPECT_TRUE(sound->play(0, 1));
    step(100);
    EXPECT_TRUE(sound->isLoaded());
}

TEST_F(RoomSoundTest, WhatPlaysOnComesOnceItCanBeHad) {
    fAway = true;
    sound->play(0, RoomSound::kEndless);
    step(3000);
    EXPECT_EQ(sound->getPosition(), 0);
    fAway = false;
    step(2500);
    EXPECT_GT(sound->getPosition(), 0);
    EXPECT_TRUE(sound->isEndless());
    EXPECT_EQ(started, 1);
    EXPECT_EQ(completed, 0);
}

TEST_F(RoomSoundTest, SwitchingTheSoundOnLetsOtherMusicPlayAlone) {
    load();
    const auto heard = [] {
        std::vector<float> moments(2 * 4096);
        for (int i = 0; i < 2; ++i) runtime::SoundEngine::get().mix(moments.data(), 4096);  // it sinks in the first
        return std::ranges::any_of(moments, [](float one) { return one != 0; });
    };
    WorldSounds::setEnabled(false);
    sound->play(0, RoomSound::kEndless);
    sound->mute(true);
    WorldSounds::setEnabled(true);
    sound->resume();
    EXPECT_FALSE(heard());
    sound->mute(false);
    EXPECT_TRUE(heard());
}

TEST_F(RoomSoundTest, PausesForAsLongAsItPays) {
    load();
    sound->play(0, 3);
    step(1000);
    sound->pause();
    sound->update({}, true);  // nobody wakes it but resume
    EXPECT_EQ(sound->getPosition(), 0);
    step(1000);
    sound->resume();
    EXPECT_EQ(started, 2);
    step(2500);
    sound->pause();
    sound->resume();  // 1.5 s would be left
    EXPECT_EQ(started, 2);
    step(1600);
    EXPECT_EQ(completed, 1);
}

}  // namespace
}  // namespace zantalia
