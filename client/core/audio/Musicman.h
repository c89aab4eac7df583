#pragma once
#include <string>

#include "client/core/audio/Keysound.h"
#include "client/core/audio/Ksound.h"

namespace zantalia {

// The music stack: the top entry plays, those below are muted and come back when it goes. Keys are objects or texts.
class Musicman {
public:
    static void pushAndPlayMusic(const Value& key, const Ref<runtime::Sound>& sound, int loops,
                                 Keysound::Start onStart = nullptr, Keysound::Mute onMute = nullptr,
                                 Keysound::Stop onStop = nullptr);
    // The handle is the key. Ksound::Nil() silences what lies below.
    static void pushAndPlayKsound(const Ref<Ksound>& ksound, int loops);
    static bool hasMusic(const Value& key);
    static void removeMusic(const Value& key);
    static void removeAll();

    // The player's music switch, kept in the register.
    static bool fIsMuted();
    static void setFIsMuted(bool fMuted);
    static void setMuteRegister(std::string name);
    static void readUserMuteSetting();
    // Nothing starts while the room changes.
    static void setFInRoomTransition(bool fInTransition);

    static void reset();

private:
    static void push(const Ref<Keysound>& entry);
    static void wakeTop();
};

}  // namespace zantalia
