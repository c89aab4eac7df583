#include "localworld/Person.h"

#include <utility>

#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace localworld {

using runtime::Clock;

double walkTime(double distance, int speed) { return speed == zantalia::kInstantSpeed ? 0 : 10000 * distance / speed; }

Person::Person(Account& account, bool fPlayer) : account(account), fPlayer(fPlayer), stirred_(Clock::now()) {}

Spot Person::at() const {
    const double now = Clock::now();
    if (now >= arrival_) return to_;
    const double t = (now - start_) / (arrival_ - start_);
    return {from_.x + (to_.x - from_.x) * t, from_.y + (to_.y - from_.y) * t, from_.z + (to_.z - from_.z) * t};
}

bool Person::isMoving() const { return Clock::now() < arrival_; }

void Person::put(const Spot& spot) {
    from_ = to_ = spot;
    start_ = arrival_ = 0;
}

void Person::walk(const Spot& to, int speed) {
    from_ = at();
    to_ = to;
    start_ = Clock::now();
    const double duration = walkTime(from_.distance(to), speed);
    arrival_ = start_ + duration;
    if (!room_) return;
    const auto whole = [](double place) { return std::int16_t(std::lround(place)); };
    room_->tell(*messageWith(
        MsgTag::kTagMessageMove,
        zantalia::MoveNews{
            .userid = id(),
            .x = whole(from_.x),
            .y = whole(from_.y),
            .z = whole(from_.z),
            .to = {whole(to_.x), whole(to_.y), whole(to_.z), std::int16_t(speed)},
            .duration = int(std::lround(duration / 100))}));
}

void Person::setAway(bool fAway) {
    if (std::exchange(fAway_, fAway) != fAway) tellAway();
}

void Person::tellAway() const {
    if (room_) room_->tell(*messageWith(MsgTag::kTagMessageAFK, UserStatus{id(), fAway_}));
}

void Person::stir() {
    stirred_ = Clock::now();
    fStirred_ = true;
    setAway(false);
}

bool Person::hasBeenStill(double milliseconds) const { return Clock::now() - stirred_ >= milliseconds; }

bool Person::hasLeftDevice() const { return !fStirred_ || hasBeenStill(kLeftAfter); }

zantalia::PersonInfo Person::asSeen() const {
    const Spot now = at();
    zantalia::PersonInfo info;
    info.userid = id();
    info.fPlayer = !fOnDuty;
    info.x = int(now.x), info.y = int(now.y), info.z = int(now.z);
    info.fMoving = isMoving();
    if (info.fMoving) info.toX = int(to_.x), info.toY = int(to_.y), info.toZ = int(to_.z);
    info.name = account.name;
    info.fMale = account.fMale;
    info.bodyType = account.bodyType();
    info.url = account.picture;
    info.imageVersion = account.pictureVersion;
    // The program takes these for the person's own, whoever he is.
    info.money = Long::from64(account.coins);
    info.level = account.level;
    info.expToNextLevel = std::uint32_t(account.experienceToNextLevel());
    info.totalExpToLevel = std::uint32_t(account.experienceOfLevel());
    info.chatLevel = account.right(Setting::kPermissionChatLevel);
    info.fMember = account.isResident();
    info.fPlatinum = account.isInClub();
    info.nameIconId = std::uint32_t(account.nameIcon());
    info.crewID = crew;
    info.activity = activity;
    info.fAway = fAway_;
    return info;
}

void Person::chat(const std::string& text, const std::string& format) const {
    if (!room_) return;
    const Ref<Message> words = messageWith(MsgTag::kTagMessageChat, zantalia::RoomChat{id(), text, format});
    room_->relay(*words);
    room_->heardSomebody(text);
    if (fPlayer) room_->keep(*words);
}

void Person::animate(const std::string& animation) const {
    if (room_) room_->tell(*messageWith(MsgTag::kTagMessageStartAnimation, zantalia::StartAnimation{id(), animation}));
}

// Each program that hears it dresses him anew. The others see the first change at once, and all of the next moment
// together.
void Person::tellLooks(const Message& looks, std::size_t things) {
    constexpr std::size_t kMostWorn = 100;
    constexpr double kMoment = 200;
    Looks& last = looks_[looks.getTag().getValue()];
    if (things > kMostWorn || std::exchange(last.next, Ref<const Message>(&looks))) return;
    const auto show = [this, &last] {
        last.shown = Clock::now();
        const Ref<const Message> next = std::exchange(last.next, nullptr);
        if (room_) room_->relay(*next);
    };
    if (Clock::now() - last.shown >= kMoment) return show();
    runtime::Loop::get().callAt(last.shown + kMoment, {this, show});
}

}  // namespace localworld
