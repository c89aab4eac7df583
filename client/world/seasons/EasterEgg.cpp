#include "client/world/seasons/EasterEgg.h"

#include "client/assets/ImageLoadHelper.h"
#include "client/avatar/WorldPerson.h"
#include "client/boot/Interface.h"
#include "client/chat/ChatBubble.h"
#include "client/core/PlayerReset.h"
#include "client/core/localization/LString.h"
#include "client/core/time/Delayer.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/diag/Output.h"
#include "client/model/Kearnitem.h"
#include "client/protocol/Kserror.h"
#include "client/rooms/Room.h"
#include "client/ui/ClipHelper.h"
#include "client/world/RoomObject3D.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldMessageHandler.h"
#include "client/world/seasons/SeasonPlaces.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Chance;
using runtime::make;

static constexpr char kFolder[] = "i/avatars/events/easter/";
static constexpr double kEggX = -57, kEggY = -315;  // what the clip leaves free around its egg
static constexpr int kLooks = 10;                   // of eggs, and of costumes

namespace {
struct Eggs {
    std::vector<const EggLocation*> spots;
    std::vector<Ref<EasterEgg>> placed;
    Ref<ChatBubble> bubble;
};
}  // namespace

static Eggs& eggs() {
    static auto& eggs = *new Eggs;
    return eggs;
}
static const PlayerReset::Entry kForgetEggs([] { eggs() = {}; });

static std::string costume(bool fFemale, int look) {
    const int kinds = kLooks / 2;
    return Interface::imagePathOffset() + kFolder + "2009/" + (look < kinds ? "bunny/" : "chick/") +
           (fFemale ? "fall" : "mall") + std::to_string(look % kinds + 1);
}

// --- where they hide ---

void EasterEgg::populateWorldWithEggs() { eggs().spots = EggLocation::chooseRandomLocations(); }

void EasterEgg::addEggsToRoom(WorldClient& world, Room& room) {
    clear();
    for (const EggLocation* spot : eggs().spots) {
        if (room.name() == spot->room) placeEgg(world, room, nearestFloor(room, spot->position))->spot_ = spot;
    }
}

Ref<EasterEgg> EasterEgg::placeEgg(WorldClient& world, Room& room, const Position& position) {
    eggs().placed.push_back(make<EasterEgg>(world, room, position));
    return eggs().placed.back();
}

void EasterEgg::clear() { eggs().placed.clear(); }

EasterEgg::EasterEgg(WorldClient& world, Room& room, const Position& position) : world_(&world), room_(&room) {
    constexpr double kScale = 1.5;
    const int look = 1 + int(Chance::part() * kLooks);
    egg_ = make<RoomObject3D>(position, kScale);
    egg_->setName("easter_egg");
    egg_->listen("complete", this, &EasterEgg::onLoaded);
    egg_->loadAssets({Interface::imagePathOffset() + kFolder + "2009/eggs/egg_" + (look < 10 ? "0" : "") +
                      std::to_string(look) + ".svg"},
                     1);
    room.addItem(egg_, position);
}

EasterEgg::~EasterEgg() {
    EnterFrameHelper::removeListener({this, &EasterEgg::hop}, false);
    egg_->removeFromParent();  // others may hide in this room now
}

void EasterEgg::onLoaded() {
    if (egg_->children().empty()) return;
    egg_->children().front()->setPosition(kEggX, kEggY);
    egg_->setButtonMode(true);
    egg_->setMouseEnabled(true);
    egg_->listen("click", this, &EasterEgg::onClickEgg);
}

// --- who opens them ---

bool EasterEgg::qualifies() const {
    const WorldPerson& me = *world_->getMe();
    const auto wears = [&me](const std::string& url) { return me.isWearingItem(url); };
    for (const char* basket : {"2016/outfit_013/mhold1/left", "2016/outfit_013/fhold1/left"}) {
        if (wears(Interface::imagePathOffset() + kFolder + basket)) return true;
    }
    for (int look = 0; look < kLooks; ++look) {
        if (wears(costume(me.isFemale(), look))) return true;
    }
    return false;
}

void EasterEgg::onClickEgg(runtime::Event& event) {
    event.stopPropagation();  // no walk to it
    if (candy_) return;       // its picture still takes taps
    if (!world_ || !world_->getMe() || !world_->getMessageHandler() || !world_->getMessageHandler()->isConnected()) {
        return;
    }
    if (!qualifies()) {
        Ref<ChatBubble>& bubble = eggs().bubble;
        if (!bubble) bubble = make<ChatBubble>();
        bubble->show(LS("world.nobasket4").toString(), true);
        const double scale = 1 / egg_->scaleX();
        constexpr double kTop = -130;
        egg_->addChild(bubble)->DisplayObject::setScale(scale);
        bubble->setPosition(-bubble->getBubbleWidth() / 2 * scale,
                            kTop - (bubble->getBubbleHeight() + bubble->getTailHeight()) * scale);
        return;
    }
    egg_->setMouseEnabled(false);
    candy_ = make<SeasonPrize>(Chance::oneOf(commonSweets()), SeasonPrize::Ready(this, &EasterEgg::claim));
    tapped_ = runtime::Clock::now();
    EnterFrameHelper::addListener({this, &EasterEgg::hop});
}

void EasterEgg::claim() {
    if (!world_ || !world_->getMessageHandler()) return;
    world_->getMessageHandler()->earnItem(
        candy_->itemid(), Kearnitem::EasterEggs, {this, [this](int status, Long) { onReply(status); }});
}

void EasterEgg::hop() {
    constexpr double kHop = 600, kHeight = 10, kLands = 100;
    // He may have left the room since.
    if (egg_->children().empty()) return EnterFrameHelper::removeListener({this, &EasterEgg::hop});
    const Ref<runtime::DisplayObject> clip = egg_->children().front();
    if (egg_->stage() && !fOpened_) {
        const double t = runtime::Clock::now() - tapped_;
        return clip->setY(kEggY - kHeight * std::abs(std::sin(std::numbers::pi * t / kHop)) / egg_->scaleY());
    }
    EnterFrameHelper::removeListener({this, &EasterEgg::hop});
    make<TweenHelper>(clip, "y", clip->y(), kEggY, kLands)->start();
}

// --- what is inside ---

void EasterEgg::onReply(int status) {
    constexpr double kRises = 600;
    if (!world_ || !room_) return;
    open();
    if (status != Kserror::Success.code()) {
        Output::info("EarnItem " + std::to_string(candy_->itemid()) + " error: " + std::to_string(status));
        return wearCostume();
    }
    Delayer::call(kRises, {this, [this] {
                               const Position at = egg_->getPosition();
                               if (room_) candy_->riseFrom(*room_, {at.a + 40, at.b, at.c + 200});
                           }});
}

void EasterEgg::open() {
    constexpr double kNewEggs = 5000, kSmokes = 1200;
    fOpened_ = true;
    egg_->playAnimation();
    if (spot_ && std::erase(eggs().spots, spot_) && eggs().spots.empty()) {
        Delayer::queueAt(kNewEggs, &EasterEgg::populateWorldWithEggs);
    }
    smoke_ = make<ImageLoadHelper>(
        std::vector<std::string>{Interface::imagePathOffset() + kFolder + "2009/smoke/smoke.svg"});
    smoke_->load();
    Delayer::call(kSmokes, {this, &EasterEgg::smoke});
}

void EasterEgg::smoke() {
    const auto content = runtime::as<runtime::Container>(smoke_->getContent(0));
    const auto clip =
        content && content->numChildren() ? runtime::as<runtime::Clip>(content->children().front()) : nullptr;
    if (!clip) return;
    egg_->addChild(clip)->setPosition(-50, 50);
    clip->setScale(3);
    ClipHelper::playAndNotify(
        clip.get(), 1, clip->totalFrames(), true, {clip.get(), [clip = clip.get()] { clip->removeFromParent(); }});
}

void EasterEgg::wearCostume() {
    WorldPerson* me = world_->getMe();
    if (me) me->addSpecialItem(costume(me->isFemale(), int(Chance::part() * kLooks)), "all", kCostumeTime);
}

}  // namespace zantalia
