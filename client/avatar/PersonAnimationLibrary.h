#pragma once
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "client/avatar/Animation3D.h"
#include "runtime/Geometry.h"

namespace zantalia {

class Person;

// The movements of one figure: which it has, which one plays, which come next. One glides into the other.
class PersonAnimationLibrary : public runtime::Shared {
public:
    using Animations = std::map<std::string, Ref<Animation3D>>;
    // A movement that plays once has ended, or the figure was told to stop it.
    using Ended = runtime::Callback<void(const std::string& name)>;

    explicit PersonAnimationLibrary(Person& person);
    ~PersonAnimationLibrary() override;
    void copyFrom(const PersonAnimationLibrary& other);
    void destroy();
    void setEndedCallback(Ended ended) { ended_ = std::move(ended); }

    Animation3D* addAnimation(const std::string& url, std::string name, bool fLoadNow);
    void addAnimationSequence(const std::string& url, std::string name);
    Animation3D* getAnimation(const std::string& name) const;
    Animation3D* getAnimationByURL(const std::string& url) const;
    Animation3DSequence* getAnimationSequence(const std::string& name) const;
    const Animations& animations() const { return animations_; }

    // Gliding in for that long. Slower or faster than drawn by the rate.
    bool start(const std::string& name, bool fLoop, double blend, double rate = 1);
    void setRate(double rate);
    // Without a name: whatever plays. Not at once: when it has come to its end.
    bool stop(const std::string& name, bool fInterrupt);
    void startDefault(double blend = 300);
    void setDefault(const std::string& name, bool fLoop, bool fReturnToDefault);
    const std::string& defaultName() const { return defaultName_; }
    void setDefaultName(const std::string& name) { defaultName_ = name; }
    bool queueAnimation(const std::string& name, bool fLoop);
    void removeFromQueue(const std::string& name);
    void clearQueue() { queue_.clear(); }

    Animation3D* active() const { return active_.get(); }
    Animation3D* current() const { return active_.get(); }
    // Whether there is something new to draw.
    bool updateCurrentAnimation(double time, bool fForce);
    // Only takes the pose of that time: no movement ends or begins. Whether it is another one.
    bool pose(double time);
    const Pose& pose() const { return pose_; }
    bool isCalm() const;  // see Animation3D

    void updateScale(double overall, double widthRatio, const std::map<std::string, double>& parts);
    void setOverallScale(double scale) { scales_.overall = scale; }
    void setWidthScale(double ratio) { scales_.width = ratio; }
    void setPartsScale(const std::map<std::string, double>& parts);
    const FigureScales& scales();

    void clip(const std::optional<runtime::Rect>& rect);
    // Every movement is drawn as it comes: there are no finished pictures to forget.
    void removeBitmapAnimations() {}

private:
    struct Queued {
        std::string name;
        bool fLoop;
    };

    void startNext();
    void end();

    Person* person_;
    Animations animations_;
    std::map<std::string, Ref<Animation3DSequence>> sequences_;
    std::string defaultName_ = "static";
    bool fDefaultLoops_ = true;
    std::deque<Queued> queue_;
    Ended ended_;

    Ref<Animation3D> active_;
    bool fLoops_ = true;
    bool fEnding_ = false;  // stops when it has come to its end
    double start_ = 0;
    double rate_ = 1;
    double time_ = 0;
    Pose pose_, from_;
    double blendStart_ = 0, blendLength_ = 0;
    bool fFresh_ = true;  // nothing was drawn yet
    bool fWasLoaded_ = false;

    FigureScales scales_;
    std::map<std::string, double> partScales_;
    bool fScalesKnown_ = false;  // by marker
};

}  // namespace zantalia
