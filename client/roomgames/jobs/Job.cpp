#include "client/roomgames/jobs/Job.h"

#include <cmath>

#include "client/boot/Interface.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/web/SystemLink.h"
#include "client/quests/QuestHint.h"
#include "client/roomgames/jobs/JobMessages.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldCharacter.h"
#include "client/world/WorldClientInterface.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::make;

static const std::vector<std::string> KeepClothes = {
    "brow", "mout", "hair", "head", "eyes", "neck", "nose", "cans", "cane", "canh", "potg", "goat",
    "bear", "mous", "ta01", "ta02", "ta03", "ta04", "ta05", "ta06", "ta07", "ta08", "ta09"};

Job::Job(int slot, int placeID, runtime::DisplayObject* jobButton)
    : placeID_(placeID), slotIndex_(slot), jobButton_(jobButton) {
    if (jobButton) QuestHint::register_(QuestHint::kHintJob, this);
}

Job::~Job() { destroy(); }

void Job::destroy() {
    stopJobClock();
    QuestHint::unregister(HintPattern(QuestHint::kHintJob), this);
}

void Job::takeJob(int userid, double duration) {
    stopJobClock();
    uniform_.clear();
    userid_ = userid;
    endTime_ = runtime::Clock::now() + duration;
    if (userid != Interface::userID()) return;
    if (duration > 0) startJobClock(duration);
    SystemLink::questEvent("do(" + std::to_string(placeID_) + ", job)");
}

void Job::leaveJob() {
    stopJobClock();
    uniform_.clear();
    userid_ = 0;
    endTime_ = 0;
}

// --- the clock ---

void Job::startJobClock(double duration) {
    jobClock_ = make<ClockTimer>(ClockTimer::kJobClock);
    jobClock_->setName("jobClock");
    jobClock_->listen("timer", this, &Job::onClock);
    jobClock_->listen("rollOver", this, &Job::showTimeLeft);
    jobClock_->listen("update", this, [this] {
        if (tooltip_) tooltip_->setContent(timeLeft());
    });
    jobClock_->start(duration);
    SystemLink::navigateTo("setsleep?enabled=false");  // who waits for guests, or lets a tune play, touches nothing
}

void Job::stopJobClock() {
    const Ref<ClockTimer> clock = std::exchange(jobClock_, nullptr);
    if (!clock) return;
    SystemLink::navigateTo("setsleep?enabled=true");
    clock->stop();
    if (clock->parent()) clock->parent()->removeFromParent();
}

void Job::onClock() {
    const Ref<Job> keep(this);
    dispatchEvent(runtime::Event(JOB_TIMER));
    leaveJob();
}

void Job::showJobClock(WorldClientInterface& world) {
    constexpr double kScale = 0.6, kX = 770, kY = 35;
    if (!jobClock_ || jobClock_->parent()) return;
    jobClock_->setScale(kScale);
    const Ref<RoomObject> holder = world.addItemToRoomXY(jobClock_, 0, 0, 100, WorldClientInterface::UI_LAYER);
    if (holder) holder->setPosition(kX, kY);
}

void Job::makeWayFor(const runtime::DisplayObject* card) const {
    if (!jobClock_ || !jobClock_->stage()) return;
    const auto* stage = stage2d();
    jobClock_->setVisible(!card || card->bounds(stage).intersected(jobClock_->bounds(stage)).isEmpty());
}

void Job::applyPenalty(double time) {
    if (jobClock_) jobClock_->decrement(time);
}

double Job::getTimeLeft() const { return jobClock_ ? jobClock_->getTimeLeft() : 0; }

FString Job::timeLeft() const {
    const int seconds = int(getTimeLeft() / 1000);
    const std::string rest = std::to_string(seconds % 60);
    return LS("character.timeleft", "Job", std::to_string(seconds / 60) + (rest.size() < 2 ? ":0" : ":") + rest);
}

// To the left of the clock: elsewhere it would cover coins and gems.
void Job::showTimeLeft() {
    if (!tooltip_) tooltip_ = make<ToolTip>(stage2d(), 200);
    const runtime::Point at =
        SpriteStage2d::mapCoordToGlobal(jobClock_.get(), {0, jobClock_->height() / jobClock_->scaleY() / 3});
    tooltip_->show(jobClock_.get(), at.x, at.y, timeLeft(), ToolTip::kAlignRight);
    tooltip_->keepSide();
}

// --- clothes ---

void Job::wearUniform(WorldClientInterface& world, const Uniform& uniform, bool fBesides) {
    const Ref<WorldCharacter> worker = userid_ > 0 ? world.getCharacter(userid_) : nullptr;
    if (!worker) return;
    uniform_ = uniform;
    if (!fBesides) return worker->wearUniform(uniform, KeepClothes);
    for (const auto& [url, location] : uniform) worker->wearItem(url, location);
}

bool Job::hasLostUniform(const WorldClientInterface& world) const {
    return std::ranges::any_of(uniform_, [&](const auto& piece) { return world.hasLostItem(userid_, piece.first); });
}

// --- messages ---

void Job::sendJobStartMessage(WorldClientInterface& world) const {
    const StartWork wish{.duration = int(endTime_ - runtime::Clock::now()), .start = 0, .least = -1, .most = -1};
    world.keep(MsgTag::kTagMessageStart, wish);
}

void Job::sendJobLeaveMessage(WorldClientInterface& world) const {
    world.keep(MsgTag::kTagMessageEnd, EndWork{.start = -1, .gameID = 0});
}

// --- the pointer of quests ---

bool Job::placeHint(const Ref<runtime::DisplayObject>& hint, const std::string& text) {
    const std::vector<std::string> args = QuestHint::getArgs(text);
    const int place = args.empty() ? 0 : std::atoi(args[0].c_str());
    if ((place && place != placeID_) || isJobTaken() || !jobButton_ || !jobButton_->stage()) return false;
    hint->setPosition(jobButton_->x(), jobButton_->y() + jobButton_->height() / 2);
    jobButton_->parent()->addChild(hint);
    return true;
}

}  // namespace zantalia
