#include "client/roomgames/jobs/Job.h"

#include <cmath>

#include "client/boot/Interface.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/SystemLink.h"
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
    : m_placeID(placeID), m_slotIndex(slot), m_jobButton(jobButton) {
    if (jobButton) QuestHint::register_(QuestHint::kHintJob, this);
}

Job::~Job() { destroy(); }

void Job::destroy() {
    stopJobClock();
    QuestHint::unregister(HintPattern(QuestHint::kHintJob), this);
}

void Job::takeJob(int userID, double duration) {
    stopJobClock();
    m_uniform.clear();
    m_userid = userID;
    m_endTime = runtime::Clock::now() + duration;
    if (userID != Interface::userID()) return;
    if (duration > 0) startJobClock(duration);
    SystemLink::questEvent("do(" + std::to_string(m_placeID) + ", job)");
}

void Job::leaveJob() {
    stopJobClock();
    m_uniform.clear();
    m_userid = 0;
    m_endTime = 0;
}

// --- the clock ---

void Job::startJobClock(double duration) {
    m_jobClock = make<ClockTimer>(ClockTimer::kJobClock);
    m_jobClock->setName("jobClock");
    m_jobClock->listen("timer", this, &Job::onClock);
    m_jobClock->listen("rollOver", this, &Job::showTimeLeft);
    m_jobClock->listen("update", this, [this] {
        if (m_tooltip) m_tooltip->setContent(timeLeft());
    });
    m_jobClock->start(duration);
    SystemLink::navigateTo("setsleep?enabled=false");  // who waits for guests, or lets a tune play, touches nothing
}

void Job::stopJobClock() {
    const Ref<ClockTimer> clock = std::exchange(m_jobClock, nullptr);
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
    if (!m_jobClock || m_jobClock->parent()) return;
    m_jobClock->setScale(kScale);
    const Ref<RoomObject> holder = world.addItemToRoomXY(m_jobClock, 0, 0, 100, WorldClientInterface::UI_LAYER);
    if (holder) holder->setPosition(kX, kY);
}

void Job::makeWayFor(const runtime::DisplayObject* card) const {
    if (!m_jobClock || !m_jobClock->stage()) return;
    const auto* stage = stage2d();
    m_jobClock->setVisible(!card || card->bounds(stage).intersected(m_jobClock->bounds(stage)).isEmpty());
}

void Job::applyPenalty(double time) {
    if (m_jobClock) m_jobClock->decrement(time);
}

double Job::getTimeLeft() const { return m_jobClock ? m_jobClock->getTimeLeft() : 0; }

FString Job::timeLeft() const {
    const int seconds = int(getTimeLeft() / 1000);
    const std::string rest = std::to_string(seconds % 60);
    return LS("character.timeleft", "Job", std::to_string(seconds / 60) + (rest.size() < 2 ? ":0" : ":") + rest);
}

// To the left of the clock: elsewhere it would cover coins and gems.
void Job::showTimeLeft() {
    if (!m_tooltip) m_tooltip = make<ToolTip>(stage2d(), 200);
    const runtime::Point at =
        SpriteStage2d::mapCoordToGlobal(m_jobClock.get(), {0, m_jobClock->height() / m_jobClock->scaleY() / 3});
    m_tooltip->show(m_jobClock.get(), at.x, at.y, timeLeft(), ToolTip::kAlignRight);
    m_tooltip->keepSide();
}

// --- clothes ---

void Job::wearUniform(WorldClientInterface& world, const Uniform& uniform, bool fBesides) {
    const Ref<WorldCharacter> worker = m_userid > 0 ? world.getCharacter(m_userid) : nullptr;
    if (!worker) return;
    m_uniform = uniform;
    if (!fBesides) return worker->wearUniform(uniform, KeepClothes);
    for (const auto& [url, location] : uniform) worker->wearItem(url, location);
}

bool Job::hasLostUniform(const WorldClientInterface& world) const {
    return std::ranges::any_of(m_uniform, [&](const auto& piece) { return world.hasLostItem(m_userid, piece.first); });
}

// --- messages ---

void Job::sendJobStartMessage(WorldClientInterface& world) const {
    const StartWork wish{.duration = int(m_endTime - runtime::Clock::now()), .start = 0, .least = -1, .most = -1};
    world.keep(MsgTag::kTagMessageStart, wish);
}

void Job::sendJobLeaveMessage(WorldClientInterface& world) const {
    world.keep(MsgTag::kTagMessageEnd, EndWork{.start = -1, .gameID = 0});
}

// --- the pointer of quests ---

bool Job::placeHint(const Ref<runtime::DisplayObject>& hint, const std::string& text) {
    const std::vector<std::string> args = QuestHint::getArgs(text);
    const int place = args.empty() ? 0 : std::atoi(args[0].c_str());
    if ((place && place != m_placeID) || isJobTaken() || !m_jobButton || !m_jobButton->stage()) return false;
    hint->setPosition(m_jobButton->x(), m_jobButton->y() + m_jobButton->height() / 2);
    m_jobButton->parent()->addChild(hint);
    return true;
}

}  // namespace zantalia
