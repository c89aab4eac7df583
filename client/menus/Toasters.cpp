#include "client/menus/Toasters.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/assets/ImageLoadHelper.h"
#include "client/boot/Kenv.h"
#include "client/boot/Plat.h"
#include "client/shell/ShellResources.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static constexpr double kArrives = 400, kTogether = 300, kToastsForFingers = 1.3;

Toasters::Toasters(Ref<Sprite> container) : container_(std::move(container)) {
    for (Ref<ToasterMessage>& toast : toasts_) toast = make<ToasterMessage>();
    if (Plat::current().fSupportsTouchInput()) container_->setScale(kToastsForFingers);
}

void Toasters::setPosition(double x, double y) {
    container_->setX(x);
    if (std::exchange(top_, y / container_->scaleY()) != top_) moveToastsDown();
}

// What had to go needs its room again, or it would come and go all the time.
Point Toasters::size() const {
    const Ref<ToasterMessage>& newest = toasts_[slot(0)];
    const double height =
        newest->parent()   ? newest->height()
        : waiting_.empty() ? ToasterMessage::kHeight
                           : std::max<double>(ToasterMessage::kHeight, newest->height());
    return Point{ToasterMessage::kWidth, height} * container_->scaleX();
}

void Toasters::giveWay(const Callback<bool(const DisplayObject&)>& isFree) {
    for (int back = 0; back <= kMaxToasts; ++back) {
        ToasterMessage& toast = *toasts_[slot(back)];
        if (toast.parent()) toast.setTouchable(back == 0 || isFree(toast));
    }
}

// Two sentences take longer than two words.
bool Toasters::Told::isRead() const {
    constexpr double kAtLeast = 2000, kALetter = 40;
    const double reading = std::max(kAtLeast, std::min(duration, kALetter * toast.text.length()));
    return Clock::now() - since >= reading;
}

bool Toasters::isEmpty() const { return container_->numChildren() == 0 && waiting_.empty(); }

void Toasters::wait(bool fWait) {
    const bool fWaited = std::exchange(fWaits_, fWait);
    if (!fWait) {
        if (waiting_.empty() || (isSeen() && !told_[slot(0)].isRead())) return;
        const Told next = waiting_.front();
        if (next.toast.priority < minPriority_) return;
        waiting_.erase(waiting_.begin());
        showToast(next.toast, next.duration);
        return;
    }
    if (!fWaited) putBack();
}

void Toasters::stay(bool fStay) {
    fStays_ = fStay;
    if (!isUnseen()) return;
    Told& newest = told_[slot(0)];
    ToasterMessage& message = *toasts_[slot(0)];
    if (newest.toast.isTrue && !newest.toast.isTrue()) return message.hide();
    message.beginAnew();
    newest.since = Clock::now();
}

bool Toasters::isUnseen() const {
    return fStays_ && told_[slot(0)].toast.priority > 0 && toasts_[slot(0)]->isStanding();
}

// What he hasn't read comes again.
void Toasters::putBack() {
    for (int back = kMaxToasts; back >= 0; --back) {
        const Ref<ToasterMessage>& toast = toasts_[slot(back)];
        if (!toast->parent()) continue;
        const Told& told = told_[slot(back)];
        if (!toast->isDone() && !told.isRead()) tellLater(told);
        watch(*toast, false);
        toast->removeFromParent();
    }
}

// What matters more comes first, then the newest: it may answer what he has just done. Of too many small ones the
// oldest goes.
void Toasters::tellLater(const Told& told) {
    const auto rank = [](const Told& one) { return -one.toast.priority; };
    waiting_.insert(std::ranges::lower_bound(waiting_, rank(told), {}, rank), told);
    if (waiting_.end() - std::ranges::find(waiting_, 0, rank) > kMaxToasts) waiting_.pop_back();
}

bool Toasters::showToast(const Toast& toast, double duration) {
    const bool fNow = toast.priority >= std::max(minPriority_, int(isUnseen()));
    if (Kenv::current().fBlockAllKpopnotify() || (!fNow && toast.priority == 0)) return false;
    if (toast.isTrue && !toast.isTrue()) return false;
    if (isEmpty()) place();
    if (fNow && isUnseen()) putBack();
    // Of five letters from the same friend he reads once.
    const std::string link = ToasterMessage::linkOf(toast);
    std::erase_if(waiting_, [&](const Told& one) {
        return !link.empty() && ToasterMessage::linkOf(one.toast) == link && one.toast.text == toast.text;
    });
    // Each makes those before it fade. So what comes at once, as after a lost connection, is told one after the other.
    const bool fTogether = isSeen() && Clock::now() - told_[slot(0)].since < kTogether;
    if (fWaits_ || !fNow || fTogether) {
        tellLater({toast, duration});
        return true;
    }
    if (!toast.sound.empty()) ShellResources::playSound(toast.sound);
    told_[next_] = {toast, duration, Clock::now()};
    told_[next_].toast.sound.clear();  // it may show once more
    const Ref<ToasterMessage>& message = toasts_[next_];
    message->setPosition(-message->width(), top_ - 2 * message->height());
    message->show(toast, duration);
    container_->addChild(message);
    watch(*message, true);
    next_ = (next_ + 1) % (kMaxToasts + 1);
    moveToastsDown();
    // A picture from elsewhere comes later, into the same notice.
    if (toast.icon.empty() || toast.image || ArtLibrary::has(toast.icon)) return true;
    Toast later = toast;
    auto loader = std::make_shared<Ref<ImageLoadHelper>>();
    *loader = ShellResources::getExternalAsset(
        toast.icon,
        {message.get(), [later, duration, loader, message = message.get()](const Ref<DisplayObject>& asset) mutable {
             later.image = asset;
             if (asset && message->parent()) message->show(later, duration);
             Ref<ImageLoadHelper> done = std::exchange(*loader, nullptr);
         }});
    return true;
}

// The newest first. What is older than four goes; the others know that their time is up.
void Toasters::moveToastsDown() {
    double y = top_;
    for (int back = 0; back <= kMaxToasts; ++back) {
        const Ref<ToasterMessage>& toast = toasts_[slot(back)];
        if (!toast->parent()) continue;
        toast->moveTo(y, kArrives, back > 1 ? 50 * (back - 1) : 0);
        y += toast->height() + kSpacing;
        if (back == kMaxToasts) {
            toast->hide(500);
        } else if (back > 0 && toast->alpha() == 1) {
            toast->startFadeOut();
        }
    }
}

void Toasters::showToastDelayed(double delay, const Toast& toast, int repeatCount) {
    std::erase_if(delayed_, [](const auto& timer) { return !timer->isRunning(); });
    auto timer = make<Timer>(std::max(100.0, delay), repeatCount, Listener(this, [this, toast] { showToast(toast); }));
    timer->start();
    delayed_.push_back(timer);
}

// Whoever has read the newest has read those below it.
void Toasters::onGone(Event& event) {
    auto gone = std::ranges::find(toasts_, event.currentTarget(), &Ref<ToasterMessage>::get);
    if (gone == toasts_.end()) return;
    const Ref<ToasterMessage> hold = *gone;
    watch(*hold, false);
    const int index = int(gone - toasts_.begin());
    const Ref<ToasterMessage>& older = toasts_[std::size_t((index + kMaxToasts) % (kMaxToasts + 1))];
    if (older->parent() && older->y() > hold->y()) older->hide();
}

void Toasters::watch(ToasterMessage& toast, bool fWatch) {
    const Listener gone(this, &Toasters::onGone);
    toast.removeEventListener("removedFromStage", gone);
    if (fWatch) toast.addEventListener("removedFromStage", gone);
}

void Toasters::forget(std::string_view link) {
    std::erase_if(waiting_, [&](const Told& told) { return ToasterMessage::linkOf(told.toast) == link; });
    for (std::size_t i = 0; i < toasts_.size(); ++i) {
        if (!toasts_[i]->parent() || ToasterMessage::linkOf(told_[i].toast) != link) continue;
        watch(*toasts_[i], false);
        toasts_[i]->removeFromParent();
    }
}

void Toasters::hide() {
    for (const Ref<ToasterMessage>& toast : toasts_) {
        watch(*toast, false);
        toast->hide();
    }
}

}  // namespace zantalia
