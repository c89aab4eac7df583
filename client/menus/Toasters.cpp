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

Toasters::Toasters(Ref<Sprite> container) : m_container(std::move(container)) {
    for (Ref<ToasterMessage>& toast : m_toasts) toast = make<ToasterMessage>();
    if (Plat::current().fSupportsTouchInput()) m_container->setScale(kToastsForFingers);
}

void Toasters::setPosition(double x, double y) {
    m_container->setX(x);
    if (std::exchange(m_top, y / m_container->scaleY()) != m_top) moveToastsDown();
}

// What had to go needs its room again, or it would come and go all the time.
Point Toasters::size() const {
    const Ref<ToasterMessage>& newest = m_toasts[slot(0)];
    const double height =
        newest->parent()    ? newest->height()
        : m_waiting.empty() ? ToasterMessage::kHeight
                            : std::max<double>(ToasterMessage::kHeight, newest->height());
    return Point{ToasterMessage::kWidth, height} * m_container->scaleX();
}

void Toasters::giveWay(const Callback<bool(const DisplayObject&)>& isFree) {
    for (int back = 0; back <= kMaxToasts; ++back) {
        ToasterMessage& toast = *m_toasts[slot(back)];
        if (toast.parent()) toast.setTouchable(back == 0 || isFree(toast));
    }
}

// Two sentences take longer than two words.
bool Toasters::Told::isRead() const {
    constexpr double kAtLeast = 2000, kALetter = 40;
    const double reading = std::max(kAtLeast, std::min(duration, kALetter * toast.text.length()));
    return Clock::now() - since >= reading;
}

bool Toasters::isEmpty() const { return m_container->numChildren() == 0 && m_waiting.empty(); }

void Toasters::wait(bool fWait) {
    const bool fWaited = std::exchange(m_fWaits, fWait);
    if (!fWait) {
        if (m_waiting.empty() || (isSeen() && !m_told[slot(0)].isRead())) return;
        const Told next = m_waiting.front();
        if (next.toast.priority < m_minPriority) return;
        m_waiting.erase(m_waiting.begin());
        showToast(next.toast, next.duration);
        return;
    }
    if (!fWaited) putBack();
}

void Toasters::stay(bool fStay) {
    m_fStays = fStay;
    if (!isUnseen()) return;
    Told& newest = m_told[slot(0)];
    ToasterMessage& message = *m_toasts[slot(0)];
    if (newest.toast.isTrue && !newest.toast.isTrue()) return message.hide();
    message.beginAnew();
    newest.since = Clock::now();
}

bool Toasters::isUnseen() const {
    return m_fStays && m_told[slot(0)].toast.priority > 0 && m_toasts[slot(0)]->isStanding();
}

// What he hasn't read comes again.
void Toasters::putBack() {
    for (int back = kMaxToasts; back >= 0; --back) {
        const Ref<ToasterMessage>& toast = m_toasts[slot(back)];
        if (!toast->parent()) continue;
        const Told& told = m_told[slot(back)];
        if (!toast->isDone() && !told.isRead()) tellLater(told);
        watch(*toast, false);
        toast->removeFromParent();
    }
}

// What matters more comes first, then the newest: it may answer what he has just done. Of too many small ones the
// oldest goes.
void Toasters::tellLater(const Told& told) {
    const auto rank = [](const Told& one) { return -one.toast.priority; };
    m_waiting.insert(std::ranges::lower_bound(m_waiting, rank(told), {}, rank), told);
    if (m_waiting.end() - std::ranges::find(m_waiting, 0, rank) > kMaxToasts) m_waiting.pop_back();
}

bool Toasters::showToast(const Toast& toast, double duration) {
    const bool fNow = toast.priority >= std::max(m_minPriority, int(isUnseen()));
    if (Kenv::current().fBlockAllKpopnotify() || (!fNow && toast.priority == 0)) return false;
    if (toast.isTrue && !toast.isTrue()) return false;
    if (isEmpty()) functionPlace();
    if (fNow && isUnseen()) putBack();
    // Of five letters from the same friend he reads once.
    const std::string link = ToasterMessage::linkOf(toast);
    std::erase_if(m_waiting, [&](const Told& one) {
        return !link.empty() && ToasterMessage::linkOf(one.toast) == link && one.toast.text == toast.text;
    });
    // Each makes those before it fade. So what comes at once, as after a lost connection, is told one after the other.
    const bool fTogether = isSeen() && Clock::now() - m_told[slot(0)].since < kTogether;
    if (m_fWaits || !fNow || fTogether) {
        tellLater({toast, duration});
        return true;
    }
    if (!toast.sound.empty()) ShellResources::playSound(toast.sound);
    m_told[m_next] = {toast, duration, Clock::now()};
    m_told[m_next].toast.sound.clear();  // it may show once more
    const Ref<ToasterMessage>& message = m_toasts[m_next];
    message->setPosition(-message->width(), m_top - 2 * message->height());
    message->show(toast, duration);
    m_container->addChild(message);
    watch(*message, true);
    m_next = (m_next + 1) % (kMaxToasts + 1);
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
    double y = m_top;
    for (int back = 0; back <= kMaxToasts; ++back) {
        const Ref<ToasterMessage>& toast = m_toasts[slot(back)];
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
    std::erase_if(m_delayed, [](const auto& timer) { return !timer->isRunning(); });
    auto timer = make<Timer>(std::max(100.0, delay), repeatCount, Listener(this, [this, toast] { showToast(toast); }));
    timer->start();
    m_delayed.push_back(timer);
}

// Whoever has read the newest has read those below it.
void Toasters::onGone(Event& event) {
    auto gone = std::ranges::find(m_toasts, event.currentTarget(), &Ref<ToasterMessage>::get);
    if (gone == m_toasts.end()) return;
    const Ref<ToasterMessage> hold = *gone;
    watch(*hold, false);
    const int index = int(gone - m_toasts.begin());
    const Ref<ToasterMessage>& older = m_toasts[std::size_t((index + kMaxToasts) % (kMaxToasts + 1))];
    if (older->parent() && older->y() > hold->y()) older->hide();
}

void Toasters::watch(ToasterMessage& toast, bool fWatch) {
    const Listener gone(this, &Toasters::onGone);
    toast.removeEventListener("removedFromStage", gone);
    if (fWatch) toast.addEventListener("removedFromStage", gone);
}

void Toasters::forget(std::string_view link) {
    std::erase_if(m_waiting, [&](const Told& told) { return ToasterMessage::linkOf(told.toast) == link; });
    for (std::size_t i = 0; i < m_toasts.size(); ++i) {
        if (!m_toasts[i]->parent() || ToasterMessage::linkOf(m_told[i].toast) != link) continue;
        watch(*m_toasts[i], false);
        m_toasts[i]->removeFromParent();
    }
}

void Toasters::hide() {
    for (const Ref<ToasterMessage>& toast : m_toasts) {
        watch(*toast, false);
        toast->hide();
    }
}

}  // namespace zantalia
