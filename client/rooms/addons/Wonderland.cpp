#include "client/rooms/addons/Wonderland.h"

#include <algorithm>

#include "client/boot/ComponentFactory.h"
#include "client/core/time/Delayer.h"
#include "client/core/time/Time.h"
#include "client/model/shopHours.h"
#include "client/protocol/PlainMessages.h"
#include "client/rooms/addons/AddOnBubble.h"
#include "client/rooms/addons/Lift.h"
#include "client/rooms/addons/MysteryStore.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldCursor.h"
#include "client/world/WorldEvent.h"
#include "runtime/Chance.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Clip;
using runtime::Clock;
using runtime::make;

static constexpr double kFirstLook = 3000;

Wonderland::Wonderland() = default;
Wonderland::~Wonderland() = default;

void Wonderland::onStart() {
    lift_ = addChild(make<Lift>(Ref<WorldClientInterface>(&world())));
    hear(WorldEvent::WALK_STOP, {this, &Wonderland::onWalkStop});
}

void Wonderland::onMyEntry() {
    const std::optional<Position> me = world().getCharacterLocation(myId());
    if (me && !lift_->isRiding(myId())) lift_->rest(me->c != 0);
}

void Wonderland::onExit(int userid) { lift_->stop(userid); }

void Wonderland::onMyExit() {
    lift_->end();
    if (store_) store_->close();
}

// --- the lift ---

void Wonderland::onAction(const std::string& target) { sendEcho(target); }

void Wonderland::onMessage(const Message& message) {
    const MsgTag kind = message.getTag();
    if (kind == MsgTag::kTagMessageEcho) {
        const auto echo = readRecord<Echo>(message);
        onEcho(echo.userid, echo.text);
    } else if (kind == MsgTag::kTagMessageMove) {
        onMove(readRecord<MoveNews>(message));
    } else if (kind == MsgTag::kTagMessageTownStatus) {
        askForHours();
    } else if (kind == MsgTag::kTagMessageGetSystemInfo) {
        const auto next = readRecord<GetSystemInfoReply>(message).next;
        if (next) onHours(next->mystery);
    }
}

void Wonderland::onEcho(int userid, const std::string& text) {
    if (text == "elevator up" || text == "elevator down") lift_->start(userid, text == "elevator up");
    if (text == "elevator stop") lift_->stop(userid);
}

// A way that leads from floor to floor goes through the shaft, too.
void Wonderland::onMove(const MoveNews& move) {
    if (std::erase(strollers_, move.userid)) lift_->stop(move.userid);
    if (move.z == move.to.z || lift_->isRiding(move.userid)) return;
    strollers_.push_back(move.userid);
    lift_->start(move.userid, move.to.z > move.z);
}

void Wonderland::onWalkStop(WorldEvent& event) {
    if (std::erase(strollers_, event.getUserID())) lift_->stop(event.getUserID());
}

// --- the shop's hours ---

void Wonderland::askForHours() { world().ask(*messageWith(MsgTag::kTagMessageGetSystemInfo)); }

void Wonderland::onHours(int minutes) {
    if (minutes > 0) {
        opens_ = Clock::now() + minutes * kMinutes;
        if (!bird_) wakeBird();
    } else if (!store_) {
        store_ = make<MysteryStore>(*this);
    }
}

// --- the bird ---

void Wonderland::wakeBird() {
    bird_ = world().getItemInRoom("shovelbird");
    if (!bird_) return;
    bird_->setMouseEnabled(true);
    bird_->setMouseChildren(true);
    bird_->setCursor(WorldCursor::ST_CURSOR_HAND);
    bird_->listen("rollOver", this, &Wonderland::dig);
    bird_->listen("click", this, &Wonderland::onClickBird);
    bubble_ = make<ChatBubble>(0, &Kbubbletail::Bottom, 15, 10);
    Delayer::call(kFirstLook, {this, &Wonderland::dig});
}

void Wonderland::dig() {
    auto* bird = bird_ && bird_->numChildren() ? dynamic_cast<Clip*>(bird_->childAt(0)) : nullptr;
    if (!bird) return;
    bird->gotoAndStop(2);
    auto* shovel = bird->numChildren() > 1 ? dynamic_cast<Clip*>(bird->childAt(1)) : nullptr;
    if (!shovel) return;
    shovel->setFrameScript(shovel->totalFrames(), {shovel, &Clip::stop});
    shovel->gotoAndPlay(1);
}

void Wonderland::onClickBird(runtime::Event& event) {
    event.stopPropagation();  // nobody walks there
    say(nextLine());
}

FString Wonderland::nextLine() {
    enum Line { kCountdown, kShops, kRandom };
    static constexpr Line kLines[] = {kCountdown, kShops, kCountdown, kRandom, kRandom};
    const Line line = kLines[std::exchange(line_, (line_ + 1) % int(std::size(kLines)))];
    if (line == kShops) return LS("wonderland.bird3");
    if (line == kCountdown) {
        const double minutes = (opens_ - Clock::now()) / kMinutes;
        if (minutes < 0) askForHours();
        return shopHours(LS("wonderland.mart"), minutes, 2);
    }
    static constexpr const char* kWords[] = {
        "wonderland.bird1", "wonderland.bird2", "wonderland.bird4", "wonderland.bird5"};
    const int words = runtime::Chance::below(int(std::size(kWords)));
    if (words == 2) {
        if (RoomObject* dragon = world().getItemInRoom("dragon")) dragon->playAnimation();
    }
    return LS(kWords[words]);
}

void Wonderland::say(const FString& text) {
    bubble_->hide(false);
    bubble_->show(text.toString(), true);
    const runtime::Rect bird = bird_->bounds(this);
    showOver(*this, bubble_, {bird.center().x, bird.y}, ChatBubble::readableScale());
}

static const Components::Entry<Wonderland> kWonderlandModule("wonderland");

}  // namespace zantalia
