#include "client/avatar/Pet.h"

#include <cmath>

#include "client/assets/ArtFile.h"
#include "client/avatar/Person.h"
#include "client/rooms/RoomPlaces.h"
#include "client/world/WorldCamera.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace zantalia {

using namespace runtime;

static constexpr double kBeside = 200;      // room units from its owner
static constexpr double kTrot = 700 / 1e3;  // room units a millisecond

Pet::Pet(std::string name, const std::string& url) : file_(ArtFile::get(url)) {
    setName(std::move(name));
    setMouseEnabled(false);
    setMouseChildren(false);
    file_->listen("complete", this, &Pet::show);
    if (file_->isReady()) show();
}

Pet::~Pet() = default;

void Pet::show() {
    body_ = file_->create();
    if (!body_) return;
    body_->setScale(kRoomUnit);
    addChild(body_);
    placeShadow();
}

void Pet::setOwner(const Ref<Person>& owner) {
    owner_ = owner;
    lastTick_ = Clock::now();
    setTicking(bool(owner));
}

void Pet::setShadow(const Ref<DisplayObject>& shadow) {
    shadow_ = shadow;
    addChildAt(shadow, 0);
    placeShadow();
}

void Pet::placeShadow() {
    if (!body_ || !shadow_) return;
    shadow_->setScale(body_->width() / shadow_->localBounds().width);
    const Point middle = shadow_->localBounds().center();
    shadow_->setPosition(-middle.x * shadow_->scaleX(), -middle.y * shadow_->scaleY());
}

void Pet::setPosition(const Position& position) {
    position_ = position;
    const WorldCamera& camera = *WorldCamera::getCam();
    const Point at = camera.getScreenCoords(position);
    DisplayObject::setPosition(at.x, at.y);
    const double size = camera.getDistanceRatio(position.b);
    setScale(scaleX() < 0 ? -size : size, size);
}

void Pet::tick() {
    const Position before = position_;
    follow();
    if (position_ != before) Loop::get().glide({this, &Pet::follow});
}

void Pet::follow() {
    const double now = Clock::now(), step = kTrot * (now - std::exchange(lastTick_, now));
    const Position& owner = owner_->getBasePosition();
    const double a = owner.a - position_.a, b = owner.b - position_.b, away = std::hypot(a, b);
    if (away <= kBeside * 1.1) return;
    const double part = std::min(step / away, 1 - kBeside / away);
    setPosition(Position(position_.a + a * part, position_.b + b * part, owner.c));
    setScale(std::copysign(scaleY(), a), scaleY());
}

}  // namespace zantalia
