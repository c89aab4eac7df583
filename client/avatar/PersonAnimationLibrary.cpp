#include "client/avatar/PersonAnimationLibrary.h"

#include <algorithm>

#include "client/avatar/Person.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Clock;

PersonAnimationLibrary::PersonAnimationLibrary(Person& person) : person_(&person) {
    for (const char* name : {"static", "idle_breathe", "walk_001", "sit"}) addAnimation(name, name, true);
}

PersonAnimationLibrary::~PersonAnimationLibrary() = default;

void PersonAnimationLibrary::copyFrom(const PersonAnimationLibrary& other) {
    animations_ = other.animations_;
    sequences_ = other.sequences_;
    defaultName_ = other.defaultName_;
    fDefaultLoops_ = other.fDefaultLoops_;
    active_ = other.active_;
    fLoops_ = other.fLoops_;
    start_ = other.start_;
    rate_ = other.rate_;
    pose_ = other.pose_;
    scales_ = other.scales_;
    partScales_ = other.partScales_;
    fScalesKnown_ = other.fScalesKnown_;
    fFresh_ = true;
}

void PersonAnimationLibrary::destroy() {
    active_ = nullptr;
    animations_.clear();
    sequences_.clear();
    queue_.clear();
    ended_ = nullptr;
}

// --- what it has ---

static std::string lastWord(const std::string& url) {
    const std::string word = url.substr(url.rfind('/') + 1);
    return word.substr(0, word.find('.'));
}

Animation3D* PersonAnimationLibrary::addAnimation(const std::string& url, std::string name, bool fLoadNow) {
    if (name.empty()) name = url;
    Ref<Animation3D>& animation = animations_[name];
    if (!animation || animation->url_ != url) animation = runtime::make<Animation3D>(url, name);
    if (fLoadNow) animation->load();
    return animation.get();
}

void PersonAnimationLibrary::addAnimationSequence(const std::string& url, std::string name) {
    if (name.empty()) name = lastWord(url);
    auto sequence = runtime::make<Animation3DSequence>(url, name);
    sequence->steps_.push_back(runtime::make<Animation3D>(url, name));
    sequence->steps_[0]->load();
    sequences_[name] = sequence;
}

Animation3D* PersonAnimationLibrary::getAnimation(const std::string& name) const {
    auto found = animations_.find(name);
    return found == animations_.end() ? nullptr : found->second.get();
}

Animation3D* PersonAnimationLibrary::getAnimationByURL(const std::string& url) const {
    for (const auto& [name, animation] : animations_) {
        if (animation->url_ == url) return animation.get();
    }
    return nullptr;
}

Animation3DSequence* PersonAnimationLibrary::getAnimationSequence(const std::string& name) const {
    auto found = sequences_.find(name);
    return found == sequences_.end() ? nullptr : found->second.get();
}

// --- playing ---

bool PersonAnimationLibrary::start(const std::string& name, bool fLoop, double blend, double rate) {
    Ref<Animation3D> next = getAnimation(name);
    if (Animation3DSequence* sequence = getAnimationSequence(name); !next && sequence) {
        next = sequence->steps_.front();
        for (std::size_t i = sequence->steps_.size(); i-- > 1;) {
            queue_.push_front({sequence->steps_[i]->name_, false});
        }
    }
    if (!next) return false;
    next->load();
    if (active_) active_->isAnimating_ = false;
    const double now = Clock::now();
    if (next == active_ && fLoops_ && fLoop) {  // it only goes on
        setRate(rate);
    } else {
        from_ = pose_;
        blendStart_ = now;
        blendLength_ = fFresh_ ? 0 : blend;
        start_ = now;
        rate_ = rate;
    }
    active_ = next;
    fWasLoaded_ = next->isLoaded();
    fLoops_ = fLoop;
    fEnding_ = false;
    active_->isAnimating_ = true;
    person_->forceRedraw();
    return true;
}

void PersonAnimationLibrary::setRate(double rate) {
    if (rate <= 0 || rate == rate_) return;
    const double now = Clock::now();
    start_ = now - (now - start_) * rate_ / rate;
    rate_ = rate;
}

bool PersonAnimationLibrary::stop(const std::string& name, bool fInterrupt) {
    if (!active_ || (!name.empty() && active_->name_ != name)) return false;
    if (fInterrupt || !active_->isAnimating_) {
        end();
    } else {
        fEnding_ = true;
    }
    return true;
}

void PersonAnimationLibrary::startDefault(double blend) {
    if (!start(defaultName_, fDefaultLoops_, blend)) start("static", true, blend);
}

void PersonAnimationLibrary::setDefault(const std::string& name, bool fLoop, bool fReturnToDefault) {
    defaultName_ = name;
    fDefaultLoops_ = fLoop || name == "static";
    if (fReturnToDefault) startDefault();
}

bool PersonAnimationLibrary::queueAnimation(const std::string& name, bool fLoop) {
    if (!getAnimation(name) && !getAnimationSequence(name)) return false;
    queue_.push_back({name, fLoop});
    return true;
}

void PersonAnimationLibrary::removeFromQueue(const std::string& name) {
    std::erase_if(queue_, [&](const Queued& queued) { return queued.name == name; });
}

void PersonAnimationLibrary::end() {
    const std::string name = active_->name_;
    active_->isAnimating_ = false;
    startNext();
    const Ended ended = ended_;
    ended(name);
}

void PersonAnimationLibrary::startNext() {
    if (queue_.empty()) return startDefault();
    const Queued next = queue_.front();
    queue_.pop_front();
    if (!start(next.name, next.fLoop, 300)) startNext();
}

bool PersonAnimationLibrary::updateCurrentAnimation(double time, bool fForce) {
    if (!active_) return false;
    if (!active_->isLoaded()) return fForce;
    if (!std::exchange(fWasLoaded_, true)) {
        start_ = blendStart_ = time;
        fForce = true;
    }
    const double length = active_->length(), played = (time - start_) * rate_;
    const bool fOver = !fLoops_ && played >= active_->runLength();
    // A loop that is to end does so where it began.
    const bool fRound = fEnding_ && int(played / length) > int((time_ - start_) * rate_ / length);
    time_ = time;
    if (fOver || fRound) end();
    if (!active_ || !active_->isLoaded()) return fForce;
    const bool fFresh = std::exchange(fFresh_, false);
    return pose(time) || fFresh || fForce;
}

bool PersonAnimationLibrary::pose(double time) {
    if (!active_ || !active_->isLoaded() || !fWasLoaded_) return false;
    const Pose before = pose_;
    pose_ = active_->poseAt(std::max((time - start_) * rate_, 0.0));
    const double f = blendLength_ > 0 ? (time - blendStart_) / blendLength_ : 1;
    if (f < 1) pose_ = Pose::between(from_, pose_, f * f * (3 - 2 * f));
    return pose_.move != before.move || pose_.turns != before.turns || pose_.face != before.face;
}

bool PersonAnimationLibrary::isCalm() const {
    return !active_ || (active_->isCalm() && time_ >= blendStart_ + blendLength_);
}

// --- proportions ---

void PersonAnimationLibrary::updateScale(double overall, double widthRatio,
                                         const std::map<std::string, double>& parts) {
    setOverallScale(overall);
    setWidthScale(widthRatio);
    setPartsScale(parts);
}

void PersonAnimationLibrary::setPartsScale(const std::map<std::string, double>& parts) {
    partScales_ = parts;
    fScalesKnown_ = false;
}

const FigureScales& PersonAnimationLibrary::scales() {
    const Skeleton* skeleton = Skeleton::get();
    if (!fScalesKnown_ && skeleton) {
        fScalesKnown_ = true;
        scales_.parts.fill(1);
        for (const auto& [marker, scale] : partScales_) {
            const int index = skeleton->find(marker);
            if (index >= 0 && scale > 0) scales_.parts[std::size_t(index)] = scale;
        }
    }
    return scales_;
}

void PersonAnimationLibrary::clip(const std::optional<runtime::Rect>& rect) { person_->setClipRect(rect); }

}  // namespace zantalia
