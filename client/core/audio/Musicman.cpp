#include "client/core/audio/Musicman.h"

#include "client/boot/SharedObjectHelper.h"
#include "client/diag/Output.h"

namespace zantalia {

using runtime::make;
using runtime::SoundChannel;

namespace {

const char kMusicDisabled[] = "isMusicDisabled";

struct MusicState {
    std::vector<Ref<Keysound>> stack;  // the last one plays
    bool fMuted = false;
    bool fInTransition = false;
    std::string muteRegister;
};

MusicState& musicState() {
    static MusicState state;
    return state;
}

bool isMusicAllowed() { return !musicState().fMuted && !musicState().fInTransition; }

// A handle played as music: the entry owns the sound and speaks to the one play that it started.
struct KsoundMusic : Shared {
    KsoundMusic(Ref<Ksound> k) : ksound(std::move(k)) {}
    ~KsoundMusic() override {
        if (play) play->stop();
    }
    Ref<SoundChannel> start(const Ref<runtime::Sound>&, int loops) {
        play = ksound->playWithLoop(this, loops);
        play->setFMuted(fMuted);
        return nullptr;
    }
    void mute(const Ref<SoundChannel>&, bool f) {
        fMuted = f;
        if (play) play->setFMuted(f);
    }
    void stop(const Ref<SoundChannel>&) { ksound->stopAll(); }

    Ref<Ksound> ksound;
    Ref<Vesksound> play;
    bool fMuted = false;
};

// Keeps what its functions speak to.
struct KsoundEntry : Keysound {
    KsoundEntry(const Ref<Ksound>& ksound, int loops, const Ref<KsoundMusic>& m)
        : Keysound(ksound, nullptr, loops, {m, &KsoundMusic::start}, {m, &KsoundMusic::mute}, {m, &KsoundMusic::stop}),
          music(m) {}
    Ref<KsoundMusic> music;
};

}  // namespace

void Musicman::pushAndPlayMusic(const Value& key, const Ref<runtime::Sound>& sound, int loops, Keysound::Start onStart,
                                Keysound::Mute onMute, Keysound::Stop onStop) {
    push(make<Keysound>(key, sound, loops, std::move(onStart), std::move(onMute), std::move(onStop)));
}

void Musicman::pushAndPlayKsound(const Ref<Ksound>& ksound, int loops) {
    push(make<KsoundEntry>(ksound, loops, make<KsoundMusic>(ksound)));
}

void Musicman::push(const Ref<Keysound>& entry) {
    MusicState& s = musicState();
    auto old = std::find_if(s.stack.begin(), s.stack.end(), [&](auto& e) { return e->key() == entry->key(); });
    if (old != s.stack.end()) {
        Ref<Keysound> same = *old;
        s.stack.erase(old);
        same->stop();
    }
    if (!s.stack.empty()) s.stack.back()->mute(true);
    s.stack.push_back(entry);
    if (isMusicAllowed()) entry->start();
}

void Musicman::wakeTop() {
    MusicState& s = musicState();
    if (s.stack.empty() || !isMusicAllowed()) return;
    Ref<Keysound> top = s.stack.back();
    if (!top->fStarted()) top->start();
    top->mute(false);
}

bool Musicman::hasMusic(const Value& key) {
    auto& stack = musicState().stack;
    return std::any_of(stack.begin(), stack.end(), [&](auto& entry) { return entry->key() == key; });
}

void Musicman::removeMusic(const Value& key) {
    auto& stack = musicState().stack;
    auto found = std::find_if(stack.begin(), stack.end(), [&](auto& entry) { return entry->key() == key; });
    if (found == stack.end()) return;
    bool fTop = found + 1 == stack.end();
    Ref<Keysound> entry = *found;
    stack.erase(found);
    entry->stop();
    if (fTop) wakeTop();
}

void Musicman::removeAll() {
    auto& stack = musicState().stack;
    while (!stack.empty()) {
        Ref<Keysound> top = stack.back();
        stack.pop_back();
        top->stop();
    }
}

bool Musicman::fIsMuted() { return musicState().fMuted; }

static void switchMusic(bool fMuted) {
    MusicState& s = musicState();
    if (std::exchange(s.fMuted, fMuted) == fMuted) return;
}

void Musicman::setFIsMuted(bool fMuted) {
    MusicState& s = musicState();
    bool fChanged = s.fMuted != fMuted;
    switchMusic(fMuted);
    if (!fChanged) return;
    if (fMuted && !s.stack.empty()) s.stack.back()->mute(true);
    wakeTop();
    if (s.muteRegister.empty()) {
        Output::error("Musicman has no register for the music switch");
    } else {
        SharedObjectHelper::write(kMusicDisabled, fMuted, true, s.muteRegister);
    }
}

void Musicman::setMuteRegister(std::string name) { musicState().muteRegister = std::move(name); }

void Musicman::readUserMuteSetting() {
    MusicState& s = musicState();
    if (s.muteRegister.empty()) return Output::error("Musicman has no register for the music switch");
    switchMusic(SharedObjectHelper::readBoolean(kMusicDisabled, s.muteRegister));
    if (s.fMuted && !s.stack.empty()) s.stack.back()->mute(true);
    wakeTop();
}

void Musicman::setFInRoomTransition(bool fInTransition) {
    musicState().fInTransition = fInTransition;
    wakeTop();
}

void Musicman::reset() {
    removeAll();
    musicState() = MusicState();
}

}  // namespace zantalia
