#pragma once
#include <string>
#include <vector>

#include "client/core/time/Time.h"
#include "client/quests/IQuestHintDisplay.h"
#include "client/ui/ClockTimer.h"
#include "client/ui/ToolTip.h"

namespace zantalia {

class RoomObject;
class WorldClientInterface;

// Addresses of clothes, and where they are worn.
using Uniform = std::vector<std::pair<std::string, std::string>>;

// One job of a room, as the server gives it: who has it, and for the player himself the clock of his shift. A quest's
// pointer finds its sign while it is free.
class Job : public runtime::EventDispatcher, public IQuestHintDisplay {
public:
    static constexpr char JOB_TIMER[] = "jobTimer";  // the shift is over; he still has the job
    static constexpr double kShift = 15 * kMinutes, kPenalty = kMinutes;

    Job(int slot, int placeID, runtime::DisplayObject* jobButton = nullptr);
    ~Job() override;

    // Without a time there is no clock.
    void takeJob(int userid, double duration = 0);
    void leaveJob();
    void showJobClock(WorldClientInterface& world);
    void makeWayFor(const runtime::DisplayObject* card) const;  // of somebody, which shows his name there
    void applyPenalty(double time = kPenalty);
    void destroy();

    bool isJobTaken() const { return userid_ != 0; }
    int getOccupant() const { return userid_; }
    int getSlotIndex() const { return slotIndex_; }
    double getTimeLeft() const;

    // He keeps his hair, his eyes and what else is no clothing; or all, where he only puts something on besides.
    void wearUniform(WorldClientInterface& world, const Uniform& uniform, bool fBesides = false);
    bool hasLostUniform(const WorldClientInterface& world) const;  // he has changed clothes since

    void sendJobStartMessage(WorldClientInterface& world) const;
    void sendJobLeaveMessage(WorldClientInterface& world) const;

    bool placeHint(const Ref<runtime::DisplayObject>& hint, const std::string& text) override;

private:
    void startJobClock(double duration);
    void stopJobClock();
    void onClock();
    FString timeLeft() const;
    void showTimeLeft();

    int userid_ = 0;
    Uniform uniform_;  // which he has put on here
    double endTime_ = 0;
    const int placeID_, slotIndex_;
    runtime::Weak<runtime::DisplayObject> jobButton_;
    Ref<ClockTimer> jobClock_;
    Ref<ToolTip> tooltip_;
};

}  // namespace zantalia
