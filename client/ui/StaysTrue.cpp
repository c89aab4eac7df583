#include "client/ui/StaysTrue.h"

#include "client/core/helpers/stageGlobal.h"
#include "client/core/time/Delayer.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/Deeds.h"
#include "client/ui/SocketMonitor.h"
#include "runtime/Log.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static constexpr double kEvery = 10000, kOnceFree = 1000;  // milliseconds

static bool isInView(const DisplayObject& screen) {
    for (const DisplayObject* one = &screen; one; one = one->parent()) {
        if (!one->visible()) return false;
    }
    return screen.stage() && !screen.stage()->isInBackground();
}

StaysTrue::StaysTrue(DisplayObject& screen, Load load)
    : screen_(screen),
      load_(std::move(load)),
      timer_(make<Timer>(kEvery, 0, Listener(&screen, [this] {
                             // Soon again, or who comes just after another part of the page is never let through.
                             const bool fBusy = SocketMonitor::instance().isBusy();
                             timer_->setDelay(fBusy ? kOnceFree : kEvery);
                             if (!fBusy) look();
                         }))) {
    timer_->start();
    stageGlobal()->listen("foreground", &screen, [this] { look(); });
    Deeds::answered().registerObserver({&screen, [this] { lookSoon(); }});
}

// Several deeds may be answered within one frame.
void StaysTrue::lookSoon() {
    if (std::exchange(fSoon_, true)) return;
    Delayer::nextFrame({&screen_, [this] {
                            fSoon_ = false;
                            look();
                        }});
}

void StaysTrue::look() {
    if (!isInView(screen_) || ClientSocket::isAway(ClientSocket::kTypeInfo)) return;
    SocketMonitor::fNobodyWaits = true;
    guarded("An open screen", load_);
    SocketMonitor::fNobodyWaits = false;
}

}  // namespace zantalia
