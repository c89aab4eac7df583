/*
 * Plays, stops and searches clips in several ways. play() either lets a clip run with a script on
 * its end frame or moves it by a step on each "enterFrame", playAndNotify() watches a clip that
 * runs by itself, and playRealtime() works out the frame from the clock. The last two and the
 * stepped play have a table each with at most one playback for a clip, so a new start replaces the
 * earlier one of its kind. The kinds do not end one another, and stop() ends only a stepped play.
 */
#include "client/ui/ClipHelper.h"

#include <stdexcept>

#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/diag/Output.h"
#include "runtime/Clock.h"
#include "runtime/Utf.h"
#include "runtime/WeakMap.h"

namespace zantalia {

using namespace runtime;

namespace {

// A label wins over a number. An unknown label gives 0, which callers treat as no frame given.
int frameOf(const Clip* clip, const FrameRef& frame) {
    return frame.label.empty() ? frame.number : clip->labelFrame(frame.label);
}

// A playback that the clip's "enterFrame" drives. The clip is not kept alive by it.
class ClipPlayback : public Shared {
public:
    explicit ClipPlayback(Clip* clip) : clip_(clip) { clip->listen("enterFrame", this, &ClipPlayback::tick); }
    void end() {
        if (clip_) clip_->removeEventListener("enterFrame", {this, &ClipPlayback::tick});
    }
    virtual void tick() = 0;

protected:
    Weak<Clip> clip_;
};

WeakMap<Ref<ClipPlayback>>& steppedPlays() {
    static WeakMap<Ref<ClipPlayback>> plays;
    return plays;
}

WeakMap<Ref<ClipPlayback>>& notifyingPlays() {
    static WeakMap<Ref<ClipPlayback>> plays;
    return plays;
}

// Does nothing when the clip has no playback in this table. The listener goes before the entry, so
// no later "enterFrame" reaches a playback that has been dropped. The playback's function is not
// called.
void endPlay(WeakMap<Ref<ClipPlayback>>& plays, const Clip* clip) {
    Ref<ClipPlayback>* play = plays.find(clip);
    if (!play) return;
    Ref<ClipPlayback> keep = *play;
    keep->end();
    plays.erase(clip);
}

// Keeps a fractional position and shows its whole part. From 1 to 3 with a step of 0.5 the ticks
// show 1, 1, 2, 2, 3.
class SteppedPlay : public ClipPlayback {
public:
    SteppedPlay(Clip* clip, double start, int end, double step, ClipHelper::Function function, bool fChildren)
        : ClipPlayback(clip),
          at_(start),
          step_(step),
          end_(end),
          fChildren_(fChildren),
          function_(std::move(function)) {}

    void tick() override {
        Ref<Clip> clip = clip_.lock();
        clip->gotoAndStop(int(at_));
        if (fDone_) {
            // The entry is removed before the function is called, since the function may start a
            // new stepped play on this clip, which would otherwise be ended at once.
            endPlay(steppedPlays(), clip.get());
            fChildren_ ? ClipHelper::stopRecursive(clip.get()) : clip->stop();
            function_();
            return;
        }
        at_ += step_;
        // A step that passes the end is set back to it, and the next tick shows it and finishes:
        // from 1 to 6 by 2 gives 1, 3, 5, 6. With an end of 0 the play never finishes but wraps:
        // on ten frames, a step of 2 goes from 9 to 1, and a step of -1 from 1 to 10.
        if (end_ && (step_ > 0 ? at_ >= end_ : step_ < 0 && at_ <= end_)) {
            at_ = end_;
            fDone_ = true;
        } else if (at_ < 1) {
            at_ += clip->totalFrames();
        } else if (at_ > clip->totalFrames()) {
            at_ -= clip->totalFrames();
        }
    }

private:
    double at_, step_;
    int end_;
    bool fChildren_, fDone_ = false;
    ClipHelper::Function function_;
};

// Only watches where the clip is. It is done when the clip reaches the end, falls back below the
// highest frame seen, as when it loops, or stands still too long. Without the last two, a clip
// that never arrives would never call the function.
class NotifyingPlay : public ClipPlayback {
public:
    NotifyingPlay(Clip* clip, int start, int end, bool fStopAtEnd, ClipHelper::Function function)
        : ClipPlayback(clip),
          end_(end),
          highest_(start),
          last_(start),
          fStopAtEnd_(fStopAtEnd),
          function_(std::move(function)) {}

    void tick() override {
        constexpr int patience = 10;  // ticks on the same frame
        Ref<Clip> clip = clip_.lock();
        // Acts one tick after the end was noticed, so the last frame has its time on the display.
        if (fDone_) {
            endPlay(notifyingPlays(), clip.get());
            // The frame number is passed down, so inner clips are sent to end_ as well.
            if (fStopAtEnd_) ClipHelper::stopRecursive(clip.get(), end_);
            function_();
            return;
        }
        int frame = clip->currentFrame();
        fDone_ = frame >= end_ || frame < highest_;
        highest_ = std::max(highest_, frame);
        // The eleventh tick in a row without movement makes this exceed the patience, and the tick
        // after it calls the function.
        stalled_ = frame == last_ ? stalled_ + 1 : 0;
        fDone_ = fDone_ || stalled_ > patience;
        last_ = frame;
    }

private:
    int end_, highest_, last_, stalled_ = 0;
    bool fStopAtEnd_, fDone_ = false;
    ClipHelper::Function function_;
};

}  // namespace

// --- play and stop ---

void ClipHelper::play(Clip* clip, const Frame& startRef, const Frame& endRef, double step, Function function,
                      bool fChildren) {
    // A stepped play that is still running would go on moving the clip, so it ends first,
    // whichever way of playing follows.
    endPlay(steppedPlays(), clip);
    int start = frameOf(clip, startRef), end = frameOf(clip, endRef);
    if (step != 1) {
        steppedPlays().set(
            clip,
            make<SteppedPlay>(clip, start ? start : clip->currentFrame(), end, step, std::move(function), fChildren));
    } else {
        if (end) {
            // The script removes itself when it runs, so a later pass over the end frame does not
            // stop the clip again.
            clip->setFrameScript(end, {clip, [clip, end, function, fChildren] {
                                           fChildren ? stopRecursive(clip) : clip->stop();
                                           clip->setFrameScript(end, nullptr);
                                           function();
                                       }});
        }
        start ? clip->gotoAndPlay(start) : clip->play();
    }
    if (fChildren) playChildren(clip);
}

void ClipHelper::stop(Clip* clip, const Frame& frame, bool fChildren) {
    if (!clip) return;
    // A label counts as a frame given even if the clip does not have it.
    bool fFrame = frame.number || !frame.label.empty();
    if (fFrame) clip->gotoAndStop(frame);
    if (fChildren) {
        stopRecursive(clip);
    } else if (!fFrame) {
        clip->stop();
    }
    // The function of a play that is stopped this way is not called.
    endPlay(steppedPlays(), clip);
}

// Accepts null. The same frame goes to every clip below: with -1, a clip of 10 frames and an inner
// one of 4 stop on 10 and 4, each on its own last.
void ClipHelper::stopRecursive(DisplayObject* object, int frame) {
    if (auto* clip = dynamic_cast<Clip*>(object)) {
        frame == 0 ? clip->stop() : clip->gotoAndStop(frame == -1 ? clip->totalFrames() : frame);
    }
    auto* container = dynamic_cast<Container*>(object);
    for (int i = container ? container->numChildren() - 1 : -1; i >= 0; --i)
        stopRecursive(container->childAt(i), frame);
}

void ClipHelper::playRecursive(DisplayObject* object) {
    if (auto* clip = dynamic_cast<Clip*>(object)) clip->play();
    if (auto* container = dynamic_cast<Container*>(object)) playChildren(container);
}

void ClipHelper::playChildren(Container* container) {
    for (int i = container->numChildren() - 1; i >= 0; --i) playRecursive(container->childAt(i));
}

void ClipHelper::playAndNotify(Clip* clip, const Frame& startRef, const Frame& endRef, bool fStopAtEnd,
                               Function function) {
    int start = frameOf(clip, startRef), end = frameOf(clip, endRef);
    // An unknown end label is frame 0, so with a start of 5 the function is called at once and
    // nothing plays. An earlier playback is left as it is.
    if (end < start) return function();
    endPlay(notifyingPlays(), clip);
    clip->gotoAndStop(start);
    playRecursive(clip);
    notifyingPlays().set(clip, make<NotifyingPlay>(clip, start, end, fStopAtEnd, std::move(function)));
}

// --- by the clock ---

namespace {

struct Mcrealtime {
    Weak<Clip> clip;
    Ref<Clip> held;  // but for loops
    int frameCur = 1, frameStart, frameEnd;
    double tickStart;
    int fps;
    ClipHelper::FrameFunctions functions;
    ClipHelper::Function onFinished;
    // fDone is set by the tick that shows the last frame and acted on by the next one.
    bool fDone = false, fLoop;
    int loopToFrame;

    // The small addition keeps rounding from costing a frame: 100 ms at 30 fps are 3 frames, but a
    // result just below 3 would be cut to 2.
    int framesSinceStart() const { return int((Clock::now() - tickStart) * fps / 1000 + 1e-6); }
};

struct RealtimePlays : Shared {
    std::vector<std::shared_ptr<Mcrealtime>> all;

    void tick() {
        // Plays whose clip is gone are dropped without a call to onFinished.
        std::erase_if(all, [](const auto& play) { return !play->clip; });
        // Functions called from step() may start or stop plays, so this goes over a copy. Those
        // stopped meanwhile are skipped, and new ones wait for the next tick.
        for (const auto& play : std::vector(all)) {
            if (std::find(all.begin(), all.end(), play) != all.end()) step(*play);
        }
    }

    void step(Mcrealtime& play) {
        Ref<Clip> clip = play.clip.lock();
        // Runs before the frame moves on, so the functions see the frame that the last tick
        // showed. A function whose frame was jumped over is still called, as any frame up to
        // frameCur is due.
        for (std::size_t i = 0; i < play.functions.size();) {
            if (play.functions[i].first > play.frameCur) {
                ++i;
                continue;
            }
            // Copied, because the erase destroys the entry. It is erased before the call so that
            // it runs once, and i stays because the next entry moves into its place.
            auto function = play.functions[i].second;
            play.functions.erase(play.functions.begin() + i);
            function(*clip);
        }
        if (play.fDone) return ClipHelper::stopRealtime(clip.get());
        int passed = play.framesSinceStart();
        int span = std::max(play.frameEnd - play.loopToFrame, 1);  // a loop of one frame stays on it
        // Without a loop the frame stops at frameEnd. With loopToFrame 5 and frameEnd 10 the span
        // is 5: after 4 frames it is on 9 and after 5 on 5 again, so a loop does not show
        // frameEnd.
        play.frameCur =
            play.fLoop ? play.loopToFrame + passed % span : std::min(play.frameEnd, play.frameStart + passed);
        clip->gotoAndStop(play.frameCur);
        stepInner(*clip, passed);
        play.fDone = play.frameCur >= play.frameEnd && !play.fLoop;
    }

    static void stepInner(Container& container, int passed) {
        for (int i = 0; i < container.numChildren(); ++i) {
            auto* inner = dynamic_cast<Container*>(container.childAt(i));
            if (!inner) continue;
            auto* clip = dynamic_cast<Clip*>(inner);
            // Inner clips loop by the same clock over all but their last frame: one of 5 frames
            // shows 1 to 4. Clips of one frame are left out, which also avoids a remainder by
            // zero.
            if (clip && clip->totalFrames() > 1) clip->gotoAndStop(1 + passed % (clip->totalFrames() - 1));
            stepInner(*inner, passed);
        }
    }
};

RealtimePlays& realtimePlays() {
    static const Ref<RealtimePlays> plays = make<RealtimePlays>();
    return *plays;
}

}  // namespace

void ClipHelper::playRealtime(Clip* clip, const Frame& startRef, const Frame& endRef, int fps, FrameFunctions functions,
                              Function onFinished, bool fLoop, int loopToFrame) {
    // stopRealtime() may release the last other reference to the clip, which an earlier play held.
    Ref<Clip> keep(clip);
    RealtimePlays& plays = realtimePlays();
    EnterFrameHelper::addListener({&plays, &RealtimePlays::tick}, false);
    stopRealtime(clip);
    int start = frameOf(clip, startRef), end = frameOf(clip, endRef);
    // By now an earlier play has been stopped, even if this throws. An unknown end label counts as
    // 0 and so throws for any start above it.
    if (end < start) throw std::invalid_argument("Frame end cannot be before frame start");
    auto play = std::make_shared<Mcrealtime>();
    play->clip = Weak<Clip>(clip);
    if (!fLoop) play->held = keep;
    play->frameStart = start;
    play->frameEnd = end;
    play->tickStart = Clock::now();
    play->fps = fps == -1 ? int(SpriteStage2d::frameRate()) : fps;
    play->functions = std::move(functions);
    play->onFinished = std::move(onFinished);
    play->fLoop = fLoop;
    // Without a frame to loop to, the loop goes back to the start.
    play->loopToFrame = loopToFrame > 0 ? loopToFrame : start;
    plays.all.push_back(play);
    clip->gotoAndStop(start);
}

void ClipHelper::stopRealtime(Clip* clip) {
    auto& all = realtimePlays().all;
    auto found = std::find_if(all.begin(), all.end(), [&](const auto& play) { return play->clip == clip; });
    if (found == all.end()) return;
    // Keeps the play alive after the erase, since its onFinished is still needed.
    auto play = *found;
    all.erase(found);
    // A play that is broken off before its end drops its onFinished, but a loop has no end of its
    // own, so stopping it counts as finishing. The call waits for the next frame and so does not
    // run inside the caller.
    if (play->onFinished && (play->fLoop || play->fDone)) Delayer::nextFrame(play->onFinished);
}

// --- labels and names ---

static std::string urlNote(const Clip* clip) {
    std::string url = ClipHelper::getUrl(clip, false);
    return url.empty() ? "" : " url: " + url;
}

bool ClipHelper::gotoLabel(Clip* clip, const std::string& label, bool fGiveWarning) {
    std::string wanted = capitals(label);
    // The first label that matches wins. A null clip gives an empty list and so ends in false.
    for (const FrameLabel& frame : clip ? clip->labels() : std::vector<FrameLabel>()) {
        if (capitals(frame.name) != wanted) continue;
        clip->gotoAndStop(frame.frame);
        return true;
    }
    if (fGiveWarning) {
        std::string name = clip ? clip->name() : "null";
        Output::warn(
            "Clip " + name + " could not goto label \"" + label + "\"" + (clip ? urlNote(clip) : ""), true, true);
    }
    return false;
}

void ClipHelper::recursiveGotoLabel(Container* container, const std::string& label, const std::string& labelDefault) {
    if (auto* clip = dynamic_cast<Clip*>(container)) {
        if (!gotoLabel(clip, label, false) && !labelDefault.empty()) gotoLabel(clip, labelDefault, false);
    }
    // Goes down after the clip itself has moved, because its new frame may hold other children.
    // Each clip picks between label and default by itself.
    for (int i = 0; i < container->numChildren(); ++i) {
        if (auto* inner = dynamic_cast<Container*>(container->childAt(i)))
            recursiveGotoLabel(inner, label, labelDefault);
    }
}

std::string ClipHelper::getUrl(const Clip* clip, bool fGiveWarning) {
    if (!clip) {
        if (fGiveWarning) Output::warn("getUrl() received a null Clip");
        return {};
    }
    if (clip->url().empty() && fGiveWarning) Output::warn("Could not determine url of Clip " + clip->name());
    return clip->url();
}

DisplayObject* ClipHelper::getAsset(const Container* clip, const std::string& name, bool fGiveWarning) {
    if (!clip) {
        if (fGiveWarning) Output::warn("getAsset() received a null Clip");
        return nullptr;
    }
    DisplayObject* asset = clip->childByName(name);
    if (!asset && fGiveWarning) {
        // A container that is not a clip has no url to add to the warning.
        auto* own = dynamic_cast<const Clip*>(clip);
        Output::warn(
            "Could not find asset \"" + name + "\" on Clip \"" + clip->name() + "\"" + (own ? urlNote(own) : ""), true,
            true);
    }
    return asset;
}

}  // namespace zantalia
