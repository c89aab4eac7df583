#include "runtime/Sound.h"

#include <gtest/gtest.h>

#include "runtime/Clock.h"
#include "runtime/Files.h"
#include "runtime/LoadEvents.h"
#include "runtime/Loop.h"
#include "runtime/Network.h"
#include "runtime/SoundDecoder.h"
#include "runtime/SoundEngine.h"

namespace runtime {
namespace {

std::string testFile(const std::string& name) {
    return Files::readAnywhere(Files::shippedFolder() + "/../runtime/tests/data/" + name).value_or("");
}

// `value` tells the sample of each moment, from -1 to 1.
std::string wav(int rate, int moments, const std::function<double(int)>& value) {
    std::string data;
    auto put = [&](std::uint32_t number, int width) {
        for (int i = 0; i < width; ++i) data += char(number >> 8 * i);
    };
    data = "RIFF";
    put(std::uint32_t(36 + 2 * moments), 4);
    data += "WAVEfmt ";
    put(16, 4);
    put(1, 2);
    put(1, 2);
    put(std::uint32_t(rate), 4);
    put(std::uint32_t(rate) * 2, 4);
    put(2, 2);
    put(16, 2);
    data += "data";
    put(std::uint32_t(2 * moments), 4);
    for (int i = 0; i < moments; ++i) put(std::uint32_t(std::int32_t(value(i) * 32767)), 2);
    return data;
}

struct SoundTest : testing::Test {
    SoundTest() { Clock::useTestTime(); }
    ~SoundTest() override {
        SoundMixer::stopAll();
        SoundMixer::setVolume(1);
        Loop::get().reset();
        Clock::useRealTime();
    }
    Ref<Sound> load(const std::string& file) {
        auto sound = make<Sound>();
        sound->listen("complete", owner, [this] { log += "loaded "; });
        sound->listen("ioError", owner, [this] { log += "failed "; });
        sound->loadBytes(file);
        return sound;
    }
    void watch(const Ref<SoundChannel>& channel) {
        channel->listen("soundComplete", owner, [this, start = Clock::now()] {
            log += "end" + std::to_string(int(Clock::now() - start + 0.5)) + " ";
        });
    }

    Ref<EventDispatcher> owner = make<EventDispatcher>();
    std::string log;
};

TEST_F(SoundTest, KnowsFilesByTheirContent) {
    struct Case {
        std::string file;
        double length;
    };
    const Case cases[] = {
        {testFile("click.mp3"), 60},
        {testFile("tone.ogg"), 500},
        {wav(8000, 800, [](int i) { return std::cos(i); }), 100}};
    for (const Case& c : cases) {
        log.clear();
        auto sound = load(c.file);
        EXPECT_EQ(log, "");
        Loop::get().step(1);
        EXPECT_EQ(log, "loaded ");
        EXPECT_NEAR(sound->length(), c.length, 10);

        log.clear();
        sound = load(c.file.substr(0, 20));
        Loop::get().step(1);
        EXPECT_EQ(log, "failed ");
        EXPECT_FALSE(sound->play());
    }
    log.clear();
    const auto hasty = load(wav(2'000'000'000, 800, [](int) { return 0; }));  // years would be half an hour
    Loop::get().step(1);
    EXPECT_EQ(log, "failed ");
    log.clear();
    std::string silent = wav(8000, 800, [](int) { return 0; });
    constexpr std::size_t kChannels = 22;
    silent[kChannels] = 0;
    const auto sides = load(silent);
    Loop::get().step(1);
    EXPECT_EQ(log, "failed ");

    load("<html>no sound</html>");
    load("");
    log.clear();
    Loop::get().step(1);
    EXPECT_EQ(log, "");  // nobody held them
}

TEST_F(SoundTest, PlaysByTheClockWithoutADevice) {
    auto sound = load(wav(10000, 20000, [](int) { return 0.5; }));
    Loop::get().step(1);
    log.clear();
    auto once = sound->play();
    auto thrice = sound->play(500, 3);
    auto endless = sound->play(0, Sound::kEndless);
    watch(once);
    watch(thrice);
    watch(endless);
    Loop::get().step(600);
    EXPECT_NEAR(once->position(), 600, 0.1);
    EXPECT_NEAR(thrice->position(), 1100, 0.1);
    sound = nullptr;
    Loop::get().step(9400);
    EXPECT_EQ(log, "end2000 end5500 ");
    EXPECT_FALSE(once->isPlaying());
    EXPECT_NEAR(once->position(), 2000, 0.1);
    Loop::get().step(3600000);  // costs nothing
    EXPECT_NEAR(endless->position(), 0, 0.1);
    endless->stop();
    Loop::get().step(10000);
    EXPECT_EQ(log, "end2000 end5500 ");
}

TEST_F(SoundTest, StartsWhileItLoads) {
    HttpAnswer answer;
    auto server = Server::http(Reach::Here, "cdn.test", 80, [&](const HttpQuery&, const HttpAnswer& a) { answer = a; });
    auto sound = make<Sound>("http://cdn.test/a.mp3");
    auto channel = sound->play(100);
    watch(channel);
    Loop::get().step(5000);
    EXPECT_NEAR(channel->position(), 100, 0.1);  // waits
    answer({200, wav(10000, 20000, [](int) { return 0.5; })});
    Loop::get().step(1000);
    EXPECT_NEAR(channel->position(), 1100, 2);
    Loop::get().step(1000);
    EXPECT_EQ(log, "end6900 ");

    log.clear();
    sound->load("http://cdn.test/b.mp3");
    watch(sound->play());
    Loop::get().step(100);
    answer({404, "none"});
    Loop::get().step(100);
    EXPECT_EQ(log, "end100 ");
}

// What can't be played isn't kept.
TEST_F(SoundTest, ComesOverTheLineOnce) {
    std::map<std::string, std::string> kept;
    std::string asked;
    const std::string file = wav(10000, 20000, [](int) { return 0.5; });
    auto server = Server::http(Reach::Here, "cdn.test", 80, [&](const HttpQuery& query, const HttpAnswer& answer) {
        asked += query.path();
        answer({200, query.path() == "/a.wav" ? file : "Please sign in to this network"});
    });
    const auto fetch = [&](const std::string& url) {
        return kept.contains(url) ? std::optional(kept[url]) : std::nullopt;
    };
    Sound::keepFiles(fetch, [&](const std::string& url, const HttpReply& reply) { kept[url] = reply.body; });
    for (int visit = 0; visit < 2; ++visit) {
        for (const char* name : {"a.wav", "b.wav"}) {
            const auto sound = make<Sound>(std::string("http://cdn.test/") + name);
            Loop::get().step(100);
            EXPECT_EQ(sound->isLoaded(), name[0] == 'a');
        }
    }
    Sound::keepFiles(nullptr, nullptr);
    EXPECT_EQ(asked, "/a.wav/b.wav/b.wav");
    EXPECT_EQ(kept, (std::map<std::string, std::string>{{"http://cdn.test/a.wav", file}}));
}

TEST_F(SoundTest, MixesWithVolumePanAndWithoutASeam) {
    // 50 whole waves: each loop goes on where the last one ended.
    auto tone = [](int i) { return 0.25 * std::sin(i * 2 * M_PI / 100); };
    auto sound = load(wav(22050, 5000, tone));
    Loop::get().step(1);
    auto channel = sound->play(0, 100, {1, 0.5});
    SoundEngine& engine = SoundEngine::get();
    std::vector<float> out(2 * 44100);
    double most = 0;
    for (int at = 0; at < 44100; at += 441) engine.mix(out.data() + 2 * at, 441);
    for (int i = 100; i < 44100; ++i) {
        double expected = 0.25 * std::sin(i * M_PI / 100);
        most = std::max({most, std::abs(out[2 * i + 1] - expected), std::abs(out[2 * i] - expected / 2)});
    }
    EXPECT_LT(most, 0.002);

    SoundMixer::setVolume(0.5);
    channel->setTransform({0.5, -1});
    engine.mix(out.data(), 441);  // gets there without a click
    engine.mix(out.data(), 4410);
    auto loudest = [&](int side) {
        double peak = 0;
        for (int i = 0; i < 4410; ++i) peak = std::max(peak, double(std::abs(out[2 * i + side])));
        return peak;
    };
    EXPECT_NEAR(loudest(0), 0.0625, 0.001);
    EXPECT_NEAR(loudest(1), 0, 0.001);
    SoundMixer::setMuted(true);
    engine.mix(out.data(), 441);
    engine.mix(out.data(), 4410);
    EXPECT_EQ(loudest(0), 0);
    SoundMixer::setMuted(false);
}

// Left from the file, right from a WAV of all its samples, over the seam and on into the second pass.
TEST_F(SoundTest, DecodesLongSoundsWhileTheyPlay) {
    const std::string music = testFile("../../../content/i/audio/music/comet.ogg").substr(0, 25000);
    ASSERT_FALSE(music.empty());
    std::vector<std::int16_t> samples;
    const auto decoder = SoundDecoder::forFile(music);
    decoder->decode(music, true, samples);
    const int rate = decoder->rate(), channels = decoder->channels(), count = int(samples.size()) / channels;
    const auto sample = [&](int i) { return samples[std::size_t(i * channels)] / 32767.0; };
    const auto fromFile = load(music), fromSamples = load(wav(rate, count, sample));
    while (!fromFile->isLoaded() || !fromSamples->isLoaded()) Loop::get().step(1);
    fromFile->play(0, 2, {1, -1});
    fromSamples->play(0, 2, {1, 1});
    std::vector<float> out(2 * 1024);
    float loudest = 0, most = 0;
    for (double played = 0; played < 1.9 * fromFile->length(); played += 1024000.0 / SoundEngine::kRate) {
        SoundEngine::get().mix(out.data(), 1024);
        for (std::size_t i = 0; i < out.size(); i += 2) {
            loudest = std::max(loudest, std::abs(out[i]));
            most = std::max(most, std::abs(out[i] - out[i + 1]));
        }
    }
    EXPECT_GT(loudest, 0.1);
    EXPECT_LT(most, 0.01);
}

// In a process of its own, since the device stays open: SDL's silent one, which keeps time as a real one does.
TEST(SoundDeathTest, PlaysOnADevice) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    auto play = [] {
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        auto sound = make<Sound>();
        auto owner = make<EventDispatcher>();
        sound->loadBytes(testFile("click.mp3"));
        double start = Clock::now(), end = 0;
        auto channel = sound->play(0, 5);
        channel->listen("soundComplete", owner, [&] { end = Clock::now(); });
        auto stopped = sound->play(0, Sound::kEndless);
        Loop::get().runUntil([&] { return end > 0; });
        stopped->stop();
        double length = 5 * sound->length();
        std::fprintf(stderr, "%.0f ms took %.0f, the other got to %.0f", length, end - start, stopped->position());
        bool fGood = end - start > length - 30 && stopped->position() > 0 && !stopped->isPlaying();
        std::exit(fGood ? 0 : 1);
    };
    EXPECT_EXIT(play(), testing::ExitedWithCode(0), "");
}

}  // namespace
}  // namespace runtime
