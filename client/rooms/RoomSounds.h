#pragma once
#include <functional>
#include <string>
#include <vector>

#include "client/rooms/Position.h"
#include "runtime/EventDispatcher.h"
#include "runtime/Xml.h"

namespace runtime {
class Sound;
class SoundChannel;
}  // namespace runtime

namespace zantalia {

using runtime::Ref;

class RoomSound;
class RoomWorld;

struct RadioStation {
    std::string name, url;  // a key of the texts, and what it plays
};

// Lets the player choose what plays in a room; a module of its own.
class IRadioSelector {
public:
    using Choice = runtime::Callback<void(int station)>;  // -1: off
    virtual ~IRadioSelector() = default;
    virtual void setStations(const std::vector<RadioStation>& stations, const Choice& onChoice) = 0;
    virtual void playStation(int index) = 0;
    virtual void showUI() = 0;
};

// All sounds of a room, by name or address: what its description lists and what its add-ons bring.
class RoomSounds : public runtime::Shared {
public:
    // A file as the description names it, to its address.
    using AddressOf = std::function<std::string(const std::string& file)>;

    explicit RoomSounds(RoomWorld& world) : world_(&world) {}
    ~RoomSounds() override;

    // Starts what goes on all the time. Songs wait for the jukebox.
    void readFromXML(const runtime::Xml& room, const AddressOf& addressOf);
    const std::vector<RadioStation>& getStations() const { return stations_; }
    int getDefaultStation() const { return defaultStation_; }

    void update(const Position& listener);
    void enable(bool fOn);
    bool isEnabled() const { return fEnabled_; }
    // Whether all that plays for long is on the device.
    bool areKept() const;

    Ref<RoomSound> addSound(const std::string& name, const std::string& url, int duration, bool fLoadNow = false);
    Ref<RoomSound> find(const std::string& nameOrURL) const;  // none
    bool isSoundPlaying(const std::string& nameOrURL) const;
    // A volume up to 1 is a fraction, a larger one percent, -1 the sound's own.
    Ref<RoomSound> playSound(const std::string& nameOrURL, double start = 0, int loops = 0, double volume = -1);
    // The sound's own file for women or men, where there is one.
    Ref<RoomSound> playGenderBasedSound(const std::string& nameOrURL, bool fHasFemale, bool fHasMale);
    // Empty: all. Nobody hears of it: "soundStop" comes only when a sound has ended by itself.
    void stopSound(const std::string& nameOrURL);
    void switchMusic(const std::string& file);  // beside the present one
    void playStation(int index);                // -1: silence
    Ref<RoomSound> playJukeboxMusic(const std::string& name, double volume);
    void destroy();

private:
    void readSound(const runtime::Xml& element, const AddressOf& addressOf);
    void startMusic(const Ref<RoomSound>& sound, int loops);
    void forgetSong(const Ref<RoomSound>& sound);
    Ref<runtime::SoundChannel> playMusic(const Ref<runtime::Sound>& sound, int loops);
    void muteMusic(const Ref<runtime::SoundChannel>& channel, bool fMute);
    void onStart(runtime::Event& event);
    void onComplete(runtime::Event& event);

    RoomWorld* world_;
    std::vector<Ref<RoomSound>> sounds_;
    std::vector<Ref<RoomSound>> ambient_;  // go on as long as the room is there
    Ref<RoomSound> music_;
    int musicLoops_ = 2147483647;  // a song of the jukebox ends
    std::vector<RadioStation> stations_;
    int defaultStation_ = 0;
    Position listener_;
    bool fEnabled_ = false;
};

}  // namespace zantalia
