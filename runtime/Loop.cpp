#include "runtime/Loop.h"

#include <atomic>
#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <thread>

#include "runtime/Clock.h"
#include "runtime/Log.h"
#include "runtime/painter/Workers.h"

namespace runtime {

struct Job {
    std::uint64_t number;
    std::function<void()> work, done;
};

struct Loop::State {
    struct Timed {
        std::uint64_t id;
        Callback<void()> function;
    };

    std::mutex mutex;
    std::condition_variable arrived;  // something was posted
    std::condition_variable jobCame;
    std::deque<std::function<void()>> posted;
    std::deque<Job> jobs;
    std::map<std::uint64_t, std::function<void()>> finished;  // what is still to be done of them, by their numbers
    std::uint64_t lastJob = 0;
    bool fStepping = false;  // step() hands them over
    std::vector<std::thread> workers;
    int running = 0;  // jobs not yet finished, `done` included
    bool fStopping = false;

    std::multimap<double, Timed> timed;
    std::uint64_t lastId = 0;
    double frameLength = 1000.0 / 24;
    double nextFrame = 0;
    Display display;
    std::function<void()> tick;
    double lastTick = 0;
    std::vector<Callback<void()>> gliding;
    bool fGlides = false;  // some of it is worth pictures
    bool fQuit = false;
    int status = 0;

    bool hasPosted() {
        std::lock_guard lock(mutex);
        return !posted.empty();
    }
    void setStepping(bool fOn) {
        std::lock_guard lock(mutex);
        fStepping = fOn;
    }
    void worker() {
        std::unique_lock lock(mutex);
        while (true) {
            jobCame.wait(lock, [&] { return fStopping || !jobs.empty(); });
            if (fStopping) return;
            Job job = std::move(jobs.front());
            jobs.pop_front();
            lock.unlock();
            finish(std::move(job));
            lock.lock();
        }
    }
    void finish(Job job) {
        guarded("Worker", job.work);
        job.work = nullptr;
        std::unique_lock lock(mutex);
        finished.emplace(job.number, std::move(job.done));
        if (fStepping) return arrived.notify_one();
        lock.unlock();
        Loop::get().post([this] {
            if (!fStepping) deliver();
        });
    }
    // All of them, and then in their order: however fast the workers are, each run is the same.
    void awaitJobs() {
        std::unique_lock lock(mutex);
        const auto fAll = [this] { return int(finished.size()) == running; };
        arrived.wait(lock, [&] { return fAll() || !posted.empty(); });
        if (!fAll()) return;
        lock.unlock();
        deliver();
    }
    void deliver() {
        std::unique_lock lock(mutex);
        const auto ready = std::exchange(finished, {});
        lock.unlock();
        for (const auto& [number, done] : ready) {
            --running;
            if (done) guarded("Finished job", done);
        }
    }
};

Loop::Loop() : state_(std::make_unique<State>()) {}

Loop::~Loop() {
    {
        std::lock_guard lock(state_->mutex);
        state_->fStopping = true;
    }
    state_->jobCame.notify_all();
    for (std::thread& w : state_->workers) w.join();
}

Loop& Loop::get() {
    static Loop loop;
    return loop;
}

void Loop::post(std::function<void()> function) {
    std::function<void()> wake;
    {
        std::lock_guard lock(state_->mutex);
        state_->posted.push_back(std::move(function));
        wake = state_->display.wake;
    }
    state_->arrived.notify_one();
    if (wake) wake();
}

void Loop::work(std::function<void()> job, std::function<void()> done) {
    State& s = *state_;
    ++s.running;
    const std::uint64_t number = ++s.lastJob;
    if (Workers::isAlone()) {
        s.finish({number, std::move(job), std::move(done)});
        return;
    }
    {
        std::lock_guard lock(s.mutex);
        s.jobs.push_back({number, std::move(job), std::move(done)});
        if (s.workers.empty()) {
            unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 8u) - 1;
            for (unsigned i = 0; i < count; ++i) s.workers.emplace_back([&s] { s.worker(); });
        }
    }
    s.jobCame.notify_one();
}

std::uint64_t Loop::callAt(double time, Callback<void()> function) {
    std::uint64_t id = ++state_->lastId;
    state_->timed.emplace(time, State::Timed{id, std::move(function)});
    return id;
}

void Loop::cancel(std::uint64_t call) {
    std::erase_if(state_->timed, [&](const auto& entry) { return entry.second.id == call; });
}

double Loop::frameRate() const { return 1000 / state_->frameLength; }

void Loop::setFrameRate(double framesPerSecond) {
    state_->frameLength = 1000 / std::clamp(framesPerSecond, 0.01, 1000.0);
    state_->nextFrame = std::min(state_->nextFrame, Clock::now() + state_->frameLength);
}

void Loop::setDisplay(Display display) {
    std::lock_guard lock(state_->mutex);
    state_->display = std::move(display);
}

void Loop::setTick(std::function<void()> tick) { state_->tick = std::move(tick); }

void Loop::glide(Callback<void()> function, bool fWorthPictures) {
    state_->gliding.push_back(std::move(function));
    state_->fGlides |= fWorthPictures;
}

bool Loop::isGliding() const { return state_->fGlides; }

void Loop::moveGliding() {
    constexpr double kJustMoved = 2;  // by the tick itself
    if (Clock::now() - state_->lastTick < kJustMoved) return;
    auto gliding = std::exchange(state_->gliding, {});
    for (const auto& function : gliding) guarded("Gliding", [&] { function(); });
    state_->gliding = std::move(gliding);
}

double Loop::nextDue() const {
    const State& s = *state_;
    double due = s.display.frame || s.tick ? s.nextFrame : Clock::now() + 1000;
    if (const auto drawing = s.display.due ? s.display.due() : std::nullopt) {
        due = std::min(due, Clock::now() + *drawing);
    }
    return s.timed.empty() ? due : std::min(due, s.timed.begin()->first);
}

void Loop::turn(double untilTime) {
    State& s = *state_;
    if (s.display.input) guarded("Input", s.display.input);

    std::deque<std::function<void()>> posted;
    {
        std::lock_guard lock(s.mutex);
        posted.swap(s.posted);
    }
    for (auto& function : posted) guarded("Posted call", function);

    // Calls that a call asks for wait for a later turn, even when they are due already.
    double now = std::min(Clock::now(), untilTime);
    std::uint64_t last = s.lastId;
    for (auto i = s.timed.begin(); i != s.timed.end() && i->first <= now;) {
        if (i->second.id > last) {
            ++i;
            continue;
        }
        Callback<void()> function = std::move(i->second.function);
        s.timed.erase(i);
        guarded("Timer", [&] { function(); });
        i = s.timed.begin();
    }

    s.nextFrame = std::min(s.nextFrame, now + s.frameLength);  // a test may have turned the clock back
    if ((s.display.frame || s.tick) && s.nextFrame <= now) {
        // After a long pause the ticks go on from now; they are not made up for.
        s.nextFrame = std::max(s.nextFrame + s.frameLength, now + s.frameLength / 4);
        s.gliding.clear();
        s.fGlides = false;
        s.lastTick = now;
        if (s.display.frame) guarded("Frame", s.display.frame);
        if (s.tick) guarded("Tick", s.tick);
    }
    if (s.display.draw) guarded("Drawing", s.display.draw);
}

int Loop::run() {
    State& s = *state_;
    s.fQuit = false;
    while (!s.fQuit) {
        turn(Clock::now());
        if (s.fQuit) break;
        double wait = nextDue() - Clock::now();
        std::unique_lock lock(s.mutex);
        if (wait <= 0 || !s.posted.empty()) continue;
        if (s.display.wait) {
            lock.unlock();
            s.display.wait(wait);
        } else {
            s.arrived.wait_for(lock, std::chrono::duration<double, std::milli>(wait));
        }
    }
    return s.status;
}

std::optional<double> Loop::runDue() {
    turn(Clock::now());
    if (state_->fQuit) return std::nullopt;
    return state_->hasPosted() ? 0 : std::max(nextDue() - Clock::now(), 0.0);
}

int Loop::status() const { return state_->status; }

void Loop::quit(int status) {
    state_->status = status;
    state_->fQuit = true;
}

void Loop::step(double milliseconds) {
    State& s = *state_;
    double end = Clock::now() + milliseconds;
    s.setStepping(true);
    while (true) {
        turn(Clock::now());
        if (s.hasPosted()) continue;
        const double due = nextDue();
        if (s.running > 0 && due > Clock::now()) {
            s.awaitJobs();
            continue;
        }
        if (due > end || s.fQuit) break;
        Clock::advance(due - Clock::now());
    }
    s.setStepping(false);
    Clock::advance(end - Clock::now());
}

bool Loop::runUntil(const std::function<bool()>& condition, double seconds) {
    using std::chrono::steady_clock;
    auto end = steady_clock::now() + std::chrono::duration<double>(seconds);
    while (!condition()) {
        if (steady_clock::now() > end) return false;
        turn(Clock::now());
        std::unique_lock lock(state_->mutex);
        if (state_->posted.empty() && !condition()) state_->arrived.wait_for(lock, std::chrono::milliseconds(2));
    }
    return true;
}

void Loop::reset() {
    State& s = *state_;
    while (true) {
        std::unique_lock lock(s.mutex);
        if (s.running > 0) s.arrived.wait(lock, [&] { return !s.posted.empty(); });
        auto posted = std::exchange(s.posted, {});
        lock.unlock();
        for (auto& function : posted) guarded("Posted call", function);
        if (posted.empty() && s.running == 0) break;
    }
    s.timed.clear();
    s.gliding.clear();
    s.fGlides = false;
    s.nextFrame = Clock::now();
    s.fQuit = false;
}

}  // namespace runtime
