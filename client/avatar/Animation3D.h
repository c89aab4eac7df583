#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/avatar/Skeleton.h"
#include "client/rooms/Position.h"

namespace zantalia {

class LoadHelper;
using runtime::Ref;

// A movement of figures: poses at times, between which everything glides.
class Animation3D : public runtime::Shared {
public:
    static constexpr double kFrameRate = 24;  // by which others count its frames

    Animation3D(std::string url, std::string name) : name_(std::move(name)), url_(std::move(url)) {}
    ~Animation3D() override;

    // Its name in the skeleton's file is the last word of its address; else the address has a file of its own.
    void load();
    bool isLoaded() const { return bool(movement_); }
    bool hasPositionalData() const { return isLoaded(); }

    Pose poseAt(double milliseconds) const;
    double length() const;     // milliseconds
    double runLength() const;  // of one run: short circles, as of a dance, go round a few times
    bool isLooping() const { return animationType_ == 1; }
    bool isInterruptible() const { return isInterruptible_; }
    bool isAnimating() const { return isAnimating_; }
    bool isCalm() const;  // nobody sees a difference between two frame ticks
    int getFirstFrame() const { return 0; }
    double getFrameRate() const { return kFrameRate; }
    // Room units from where the figure stands, as it faces the viewer.
    std::optional<Position> getRotationPoint(const std::string& marker, int frame, bool fMale = false) const;

    std::string name_;
    std::string url_;
    int level_ = 0;
    int animationType_ = 1;  // 1 goes on for ever, 0 plays once
    bool isInterruptible_ = true;
    bool isAnimating_ = false;

private:
    struct Movement;  // shared by all figures that have it

    void setMovement(std::shared_ptr<const Movement> movement);

    std::shared_ptr<const Movement> movement_;
    Ref<LoadHelper> loader_;
};

// Movements played one after the other.
class Animation3DSequence : public runtime::Shared {
public:
    Animation3DSequence(std::string url, std::string name) : name_(std::move(name)), url_(std::move(url)) {}

    std::string name_;
    std::string url_;
    std::vector<Ref<Animation3D>> steps_;
};

}  // namespace zantalia
