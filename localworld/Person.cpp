#include "localworld/Person.h"

#include "localworld/answers/Settings.h"
#include "runtime/Clock.h"

namespace localworld {

using runtime::Clock;

double walkTime(double distance, int speed) {
    return speed == 32767 ? 0 : 10000 * distance / speed;
}

Person::Person(Account& account, bool fPlayer) : account(account), fPlayer(fPlayer), stirred_(Clock::now()) {}

Spot Person::at() const {
    const double now = Clock::now();
    if (now >= arrival_) return to_;
    const double t = (now - start_) / (arrival_ - start_);
    return {from_.x + (to_.x - from_.x) * t, from_.y + (to_.y - from_.y) * t, from_.z + (to_.z - from_.z) * t};
}

bool Person::isMoving() const {
    return Clock::now() < arrival_;
}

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
    stir();
    if (!room_) return;
    auto move = Message::makeMessage(MsgTag::kTagMessageMove);
    move->addInteger(Tag::kTagUser, id());
    move->addShort(Tag::kTagStartX, int(std::lround(from_.x)));
    move->addShort(Tag::kTagStartY, int(std::lround(from_.y)));
    move->addShort(Tag::kTagStartZ, int(std::lround(from_.z)));
    move->addShort(Tag::kTagDestX, int(std::lround(to_.x)));
    move->addShort(Tag::kTagDestY, int(std::lround(to_.y)));
    move->addShort(Tag::kTagDestZ, int(std::lround(to_.z)));
    move->addShort(Tag::kTagSpeed, speed);
    move->addInteger(Tag::kTagDuration, int(std::lround(duration / 100)));
    move->addInteger(Tag::kTagTime, 0);
    room_->tell(*move);
}

void Person::setAway(bool fAway) {
    if (std::exchange(fAway_, fAway) == fAway || !room_) return;
    auto news = Message::makeMessage(MsgTag::kTagMessageAFK);
    news->addInteger(Tag::kTagUser, id());
    news->addBoolean(Tag::kTagStatus, fAway);
    room_->tell(*news);
}

void Person::stir() {
    stirred_ = Clock::now();
    setAway(false);
}

bool Person::hasBeenStill(double milliseconds) const {
    return Clock::now() - stirred_ >= milliseconds;
}

void Person::addTo(MessageBody& body) const {
    const Spot now = at();
    body.addInteger(Tag::kTagUser, id());
    body.addBoolean(Tag::kTagPlayer, !fOnDuty);
    body.addInteger(Tag::kTagX, now.x);
    body.addInteger(Tag::kTagY, now.y);
    body.addInteger(Tag::kTagZ, now.z);
    if (isMoving()) {
        body.addBoolean(Tag::kTagMoving, true);
        body.addInteger(Tag::kTagDestX, to_.x);
        body.addInteger(Tag::kTagDestY, to_.y);
        body.addInteger(Tag::kTagDestZ, to_.z);
    }
    body.addString(Tag::kTagName, account.name);
    body.addBoolean(Tag::kTagMale, account.fMale);
    body.addInteger(Tag::kDBBodyType, account.bodyType());
    body.addString(Tag::kDBThumbnailURL, account.picture);
    body.addInteger(Tag::kDBImageVersion, account.pictureVersion);
    // The program takes these for the person's own, whoever he is.
    body.addLong(Tag::kTagMoney, Long::from64(account.coins));
    body.addInteger(Tag::kTagLevel, account.level);
    body.addInteger(Tag::kTagExpToNextLevel, account.experienceOfLevel() - account.experience);
    body.addInteger(Tag::kTagTotalExpToLevel, account.experienceOfLevel());
    body.addInteger(Tag::kDBChatLevel, rightOf(account, 1));
    body.addBoolean(Tag::kDBMemberIsCurrent, account.isResident());
    body.addBoolean(Tag::kDBIsPlatinumResident, account.isInClub());
    body.addInteger(Tag::kDBIcon, std::int32_t(account.facts["nameIcon"].integer()));
    if (activity != 1) body.addInteger(Tag::kTagAction, activity);
    if (fAway_) body.addBoolean(Tag::kTagAFK, true);
}

void Person::chat(const std::string& text, const std::string& format) const {
    if (!room_) return;
    auto line = Message::makeMessage(MsgTag::kTagMessageChat);
    line->addInteger(Tag::kTagUser, id());
    line->addString(Tag::kTagText, text);
    line->addString(Tag::kTagFormat, format);
    room_->tell(*line);
    room_->heardSomebody();
}

void Person::animate(const std::string& animation) const {
    if (!room_) return;
    auto message = Message::makeMessage(MsgTag::kTagMessageStartAnimation);
    message->addInteger(Tag::kTagUser, id());
    message->addString(Tag::kTagAnimation, animation);
    message->addBoolean(Tag::kTagEcho, true);
    room_->tell(*message);
}

}  // namespace localworld
