#pragma once
#include "client/world/RoomObject3D.h"

namespace zantalia {

// Pictures that are the frames of one moving thing.
class RoomObjectSequence : public RoomObject3D {
public:
    RoomObjectSequence(const Position& position, double scale) : RoomObject3D(position, scale, kTypeSequence) {}

    // Once, or again and again; backwards on request.
    void playAnimation(bool fReverse = false, bool fLoop = false, int startFrame = 0) override;
    void stopAnimation(int frame = 0) override;
    int currentFrame() const { return frame_; }  // from 1

protected:
    void onLoadComplete() override;
    void tick() override;

private:
    void show(int frame);

    int frame_ = 1;
    int step_ = 0;
    bool fLoops_ = false;
};

}  // namespace zantalia
