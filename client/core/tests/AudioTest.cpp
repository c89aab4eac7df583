#include <unistd.h>

#include <filesystem>

#include "client/boot/Interface.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/core/audio/Musicman.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/tests/TickTest.h"
#include "client/core/tests/wavFile.h"
#include "runtime/Files.h"
#include "runtime/Network.h"
#include "runtime/StoredValues.h"

namespace zantalia {
namespace {

using runtime::make;

struct Audio : TickTest {
    Audio() : before(runtime::Files::folder()) {
        runtime::Files::setFolder(testing::TempDir() + "zantalia_audio" + std::to_string(getpid()));
        std::filesystem::remove_all(runtime::Files::folder());
        runtime::StoredValues::forgetAll();
        Interface::init({{"image", "http://content/"}});
        server = runtime::Server::http(runtime::Reach::Here, "content", 80, [this](auto& query, auto& reply) {
            ++fetched;
            runtime::HttpReply answer =
                query.path() == "/missing.wav"
                    ? runtime::HttpReply(404, "")
                    : runtime::HttpReply(200, wavFile(), "audio/wav");
            answer.delay = 50;
            reply(answer);
        });
    }
    ~Audio() override {
        Musicman::reset();
        Interface::reset();
        runtime::StoredValues::forgetAll();
        runtime::Files::setFolder(before);
    }
    Vesksound::Function note(std::string text) {
        return {owner, [this, text](Vesksound&) { said += text; }};
    }
    std::string before, said;
    int fetched = 0;
    runtime::Ref<runtime::Server> server;
    struct Owner : runtime::Shared {};
    Ref<Owner> owner = make<Owner>();
};

TEST_F(Audio, TapsWhileASoundLoadsAreOneSound) {
    auto click = Ksound::mk("click.wav");
    auto first = click->play(owner.get(), note("1")), second = click->play(owner.get(), note("2"));
    auto stopped = click->play(owner.get(), note("never"));
    stopped->stop();
    first->setFMuted(true);
    step(80);
    EXPECT_TRUE(first->fHasSoundChannel());
    EXPECT_FALSE(second->fHasSoundChannel() || stopped->fHasSoundChannel());
    EXPECT_EQ(said, "2");
    EXPECT_TRUE(click->play(owner.get(), note("never"))->fBlocked());
    step(1100);
    EXPECT_EQ(said, "21");
    EXPECT_EQ(fetched, 1);
}

TEST_F(Audio, FailuresCompleteAndARepeatedSoundGoesWithItsOwner) {
    auto missing = Ksound::mk("missing.wav");
    missing->play(owner.get(), note("a"));
    step(100);
    missing->play(owner.get(), note("b"));
    Ksound::Nil()->play(owner.get(), note("c"));
    step(20);
    EXPECT_EQ(said, "abc");
    EXPECT_EQ(fetched, 1);

    auto music = Ksound::mk("music.wav");
    auto other = make<Owner>();
    auto play = music->playWithLoop(other.get(), 65535);
    step(3000);
    EXPECT_TRUE(play->fHasSoundChannel());
    other = nullptr;
    step(2100);
    play = nullptr;
    said.clear();
}

TEST_F(Audio, TheTopOfTheMusicStackPlays) {
    struct Player : runtime::Shared {
        Player(std::string n, std::string& l) : name(std::move(n)), log(l) {}
        Ref<runtime::SoundChannel> start(const Ref<runtime::Sound>&, int) {
            log += name + "+ ";
            return nullptr;
        }
        void mute(const Ref<runtime::SoundChannel>&, bool fMute) { log += name + (fMute ? "m " : "u "); }
        void stop(const Ref<runtime::SoundChannel>&) { log += name + "- "; }
        std::string name;
        std::string& log;
    };
    std::vector<Ref<Player>> players;
    auto push = [&](const char* name) {
        players.push_back(make<Player>(name, said));
        auto p = players.back();
        Musicman::pushAndPlayMusic(name, nullptr, 1, {p, &Player::start}, {p, &Player::mute}, {p, &Player::stop});
    };
    Musicman::setMuteRegister("shell7");
    push("A");
    push("B");
    Musicman::removeMusic("B");
    EXPECT_EQ(said, "A+ Am B+ B- Au ");
    said.clear();
    Musicman::setFIsMuted(true);
    push("C");
    Musicman::setFIsMuted(false);
    EXPECT_EQ(said, "Am Am C+ Cu ");
    EXPECT_FALSE(SharedObjectHelper::readBoolean("isMusicDisabled", "shell7"));
    said.clear();
    Musicman::setFInRoomTransition(true);
    push("D");
    EXPECT_EQ(said, "Cm ");
    Musicman::setFInRoomTransition(false);
    EXPECT_EQ(said, "Cm D+ Du ");
}

}  // namespace
}  // namespace zantalia
