#include "client/shell/ConnectionNotice.h"

#include <algorithm>

#include "client/core/PlayerReset.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/core/time/Delayer.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/protocol/Deeds.h"
#include "client/protocol/ServerLine.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

namespace {

constexpr double kTop = 2, kMargin = 18, kHeight = 36;  // on the top bar, where it hides no heading
constexpr double kRefusalShows = 4000;
constexpr double kNudge = 12, kNudgeTime = 250;

struct Notice {
    Ref<Sprite> shown;
    bool fLost = false;
    Ref<Cancellable> refusal;  // until its words go
};

Notice& notice() {
    static auto& notice = *new Notice;
    return notice;
}

void remove() {
    if (const Ref<Sprite> shown = std::exchange(notice().shown, nullptr)) shown->removeFromParent();
    if (const Ref<Cancellable> refusal = std::exchange(notice().refusal, nullptr)) refusal->cancel();
}

// In sight, also while a phone's keyboard moves everything up.
double top() { return kTop + std::max(0.0, stage2d()->globalToLocal({}).y); }

void say(const char* key) {
    remove();
    if (!stage2d()) return;
    auto sign = make<Sprite>();
    sign->setName("connectionLost");
    sign->setTouchable(false);
    auto words = TextHelper::buildDialogText(LS(key), TextHelper::setFormat(16, Klocalefont::BOLD, Colors::Ink));
    const double width = words->width() + 2 * kMargin;
    DrawUtils::fillRoundRect(sign->graphics(), 0, 0, width, kHeight, Colors::Gold, 18);
    words->setPosition(kMargin, (kHeight - words->height()) / 2);
    sign->addChild(words);
    sign->setPosition((stage2d()->width() - width) / 2, top());
    stage2d()->addChild(sign);
    for (const char* change : {"softKeyboardActivate", "softKeyboardDeactivate"}) {
        stageGlobal()->listen(change, sign, [sign = sign.get()] { sign->setY(top()); });
    }
    notice().shown = sign;
}

void endRefusal() {
    remove();
    if (notice().fLost) say("shell.connection.lost");
}

void sayForAMoment(const char* key) {
    say(key);
    if (!notice().shown) return;
    make<TweenHelper>(notice().shown, "y", top() + kNudge, top(), kNudgeTime)->start();
    notice().refusal = Delayer::queueAt(kRefusalShows, &endRefusal);
}

const PlayerReset::Entry kNoNotice(&ConnectionNotice::hide);
const bool kTells = (ServerLine::tellRefused = &ConnectionNotice::refuse,
                     ServerLine::tellUnheard = &ConnectionNotice::tellUnheard, true);

}  // namespace

void ConnectionNotice::show() {
    if (std::exchange(notice().fLost, true)) return;
    say("shell.connection.lost");
}

void ConnectionNotice::refuse() { sayForAMoment("shell.connection.refused"); }

void ConnectionNotice::tellUnheard(bool fCertain) {
    if (fCertain) WaitBox::tellUnheard();
    sayForAMoment("shell.connection.unheard");
    // Once he has tried again, the answer holds. Beside "It is yours!" this notice would have him pay once more.
    if (notice().shown) Deeds::answered().registerObserver({notice().shown.get(), [] { endRefusal(); }});
}

void ConnectionNotice::hide() {
    notice().fLost = false;
    remove();
}

}  // namespace zantalia
