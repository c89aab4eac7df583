#pragma once
#include <memory>
#include <string>

#include "client/ui/SpriteButton.h"

namespace zantalia {

class WorldClientInterface;

// A picture of a machine that has paid a lot: for the game's album, and to show it to others.
class JackpotPhoto : public runtime::Shared {
public:
    JackpotPhoto(WorldClientInterface& world, const std::string& machine, double winnings);

    // `area` is the machine's place on the cabinet.
    void take(const runtime::DisplayObject& cabinet, const runtime::Rect& area);
    void saveSnapshot();  // into the album
    void keepForLater();  // with the camera's: guests have none yet, and others' may be full
    void offerToShare();

private:
    std::string words() const;
    void shareJackpot();

    WorldClientInterface& world_;
    std::string machine_;
    double winnings_;
    std::shared_ptr<runtime::Pixels> photo_;
};

}  // namespace zantalia
