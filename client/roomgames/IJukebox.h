#pragma once
#include <string>

#include "client/boot/Component.h"
#include "runtime/Xml.h"

namespace zantalia {

// The jukebox of a room: all who are there hear the same song. Raises "play", "stop" and "volume".
class IJukebox : public IWorldClientInit {
public:
    static constexpr char PLAY[] = "play", STOP[] = "stop", VOLUME[] = "volume";

    virtual void init() = 0;  // after worldClientInit
    virtual void readFromXML(const runtime::Xml& description) = 0;
    virtual void addSongsFromXML(const runtime::Xml& description) = 0;
    virtual void removeSongsFromXML(const runtime::Xml& description) = 0;
    virtual void setCanChangeMusic(bool fCan) = 0;
    virtual std::string getMode() const = 0;  // PLAY or STOP
    virtual double getVolume() const = 0;     // 0 to 1
    virtual void setVolume(double volume) = 0;
    virtual void pause() = 0;
    virtual void resume() = 0;
    virtual void showUI() = 0;
    virtual void hideUI() = 0;
};

}  // namespace zantalia
