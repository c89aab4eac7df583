#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/avatar/Skeleton.h"
#include "client/core/helpers/Position.h"

namespace zantalia {

class LoadHelper;
using runtime::Ref;

// A movement of figures: poses at times, between which everything glides.
class Animation3D : public runtime::Shared {
public:
    static constexpr double kFrameRate = 24;  // by which others count its frames

    Animation3D(std::string url, std::string name) : m_name(std::move(name)), m_url(std::move(url)) {}
    ~Animation3D() override;

    // Its name in the skeleton's file is the last word of its address; else the address has a file of its own.
    void load();
    bool isLoaded() const { return bool(m_movement); }
    bool hasPositionalData() const { return isLoaded(); }

    Pose poseAt(double milliseconds) const;
    double length() const;     // milliseconds
    double runLength() const;  // of one run: short circles, as of a dance, go round a few times
    bool isLooping() const { return m_animationType == 1; }
    bool isInterruptible() const { return m_isInterruptible; }
    bool isAnimating() const { return m_isAnimating; }
    bool isCalm() const;  // nobody sees a difference between two frame ticks
    int getFirstFrame() const { return 0; }
    double getFrameRate() const { return kFrameRate; }
    // Room units from where the figure stands, as it faces the viewer.
    std::optional<Position> getRotationPoint(const std::string& marker, int frame, bool fMale = false) const;

    std::string m_name;
    std::string m_url;
    int m_level = 0;
    int m_animationType = 1;  // 1 goes on for ever, 0 plays once
    bool m_isInterruptible = true;
    bool m_isAnimating = false;

private:
    struct Movement;  // shared by all figures that have it

    void setMovement(std::shared_ptr<const Movement> movement);

    std::shared_ptr<const Movement> m_movement;
    Ref<LoadHelper> m_loader;
};

// Movements played one after the other.
class Animation3DSequence : public runtime::Shared {
public:
    Animation3DSequence(std::string url, std::string name) : m_name(std::move(name)), m_url(std::move(url)) {}

    std::string m_name;
    std::string m_url;
    std::vector<Ref<Animation3D>> m_steps;
};

}  // namespace zantalia
