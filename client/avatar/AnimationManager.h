#pragma once
#include <numbers>
#include <optional>
#include <string>

#include "client/avatar/Person.h"
#include "runtime/Xml.h"

namespace zantalia {

// Decides which movement a figure plays: one that was started by name, else its walk, else its idle one, so that it
// always does something and glides from one into the next.
class AnimationManager : public runtime::Shared {
public:
    struct Idle {
        std::string name;  // empty: it breathes
        std::optional<double> angle = {};
        int keep = 0;  // 0: until the next walk, 1: it comes back after one, 2: for good
        bool fLoop = true;
        std::optional<double> offset = {};  // height above the floor
    };

    static constexpr char kBreathe[] = "idle_breathe";  // what people do who do nothing else

    explicit AnimationManager(Person& person);
    ~AnimationManager() override;
    // Movements of inhabitants and of clothes, from the world's settings.
    static void init(const runtime::Xml& animations);
    static std::string getIdleForNPC(int userid);  // address; empty: none

    void addStaticAnimation();
    void loadDefaultAnimations();
    // What somebody wears may bring a walk and an idle movement of its own.
    void updateClothesAnimations();
    std::string poseInClothes();  // how he keeps still in them: "static", unless he rides on something
    void reset();
    void destroy();

    bool start(const std::string& name, bool fMayQueue, std::optional<double> angle, bool fLoop, bool fCommand);
    void startIdleAfterwards(std::optional<double> angle);
    std::string getActiveName() const;  // of one that was started by name

    // Room units in ten seconds.
    void startWalk(unsigned speed);
    void stopWalk();
    bool isWalking() const { return fWalking_; }
    bool walksSideways() const { return fWalksSideways_; }  // only to the left or right
    void setWalkAnimation(const std::string& nameOrURL) { walk_ = known(nameOrURL); }
    void setSitAnimation(const std::string& nameOrURL) { sit_ = known(nameOrURL); }
    void setFrameRate(double framesPerSecond) { frameRate_ = framesPerSecond; }

    void setIdle(Idle idle, bool fStartNow);
    void clearIdle(const std::string& name);
    const Idle& getIdle() const { return idle_; }
    void startIdle();
    bool isSitting() const { return idle_.name == "sit"; }

    // Off: nothing is played but walks and what is told by name.
    void enable(bool fEnabled);
    bool isEnabled() const { return fEnabled_; }
    void pause(bool fPause);

    bool canRotate() const;
    void rotateTo(double angle, bool fLock, double rate = 2 * std::numbers::pi);
    void faceTowards(runtime::Point stage);
    std::optional<double> getHoldAngle() const { return holdAngle_ ? holdAngle_ : lockedAngle_; }
    void clearHoldAngle() {
        holdAngle_.reset();
        lockedAngle_.reset();
    }
    void setLastRequestedAngle(std::optional<double> angle) { lastRequestedAngle_ = angle; }

private:
    std::string known(const std::string& nameOrURL);
    void onEnded(const std::string& name);
    void resume();
    void dropIdle();
    void play(const std::string& name, bool fLoop, double rate = 1);

    Ref<Person> person_;
    std::string walk_, sit_ = "sit";
    std::string clothesWalk_, clothesIdle_, clothesSit_;  // of what the figure wears
    std::string active_;                                  // started by name
    Idle idle_;
    bool fWalking_ = false;
    bool fWalksSideways_ = false;
    bool fEnabled_ = true;
    bool fPaused_ = false;
    double walkRate_ = 1;
    double frameRate_ = 24;
    std::optional<double> holdAngle_;    // until the movement ends that was started by name
    std::optional<double> lockedAngle_;  // until the next walk or turn
    std::optional<double> lastRequestedAngle_;
};

}  // namespace zantalia
