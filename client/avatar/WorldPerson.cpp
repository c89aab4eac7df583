#include "client/avatar/WorldPerson.h"

#include <cmath>

#include "client/assets/ImageLoadHelper.h"
#include "client/core/helpers/EnterFrameHelper.h"
#include "client/rooms/Room.h"
#include "client/ui/SpriteStage2d.h"
#include "client/ui/SpriteTextBubble.h"
#include "client/world/WorldCamera.h"
#include "client/world/WorldCharacter.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldEvent.h"
#include "client/world/WorldInterface.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Clock;

static constexpr double kPictureScale = 0.44;  // of the pictures, to room units
static constexpr double kHeight = 560;
static constexpr unsigned kUsualSpeed = 6000;
static constexpr double kBubbleTime = 6000;
static constexpr double kTextScale = 2.6;  // letters keep their size in the middle of the room

WorldPerson::WorldPerson(WorldClient& world, Ref<Player> player, bool fReal, bool)
    : world_(world), player_(std::move(player)), fReal_(fReal), shadow_(runtime::make<runtime::Sprite>()) {
    m_loadPriority = fReal ? 65535 : -1;
    setName(getName());
    setMouseEnabled(false);
    shadow_->graphics().beginFill(0x1C1338, 0.3);
    shadow_->graphics().drawEllipse(-130, -38, 260, 76);
    EnterFrameHelper::addListener({this, &WorldPerson::onFrame});
    if (isMe()) WorldCharacter::of(*this);
}

WorldPerson::~WorldPerson() = default;

// --- who he is ---

int WorldPerson::getUserID() const {
    return player_->getUserID();
}
std::string WorldPerson::getName() const {
    return player_->getName();
}
bool WorldPerson::isMe() const {
    return getUserID() == world_.getUserID();
}
bool WorldPerson::isReal() const {
    return fReal_;
}
bool WorldPerson::isFemale() const {
    return !player_->isMale();
}
Player* WorldPerson::getPlayer() const {
    return player_.get();
}
void WorldPerson::setPlayer(const Ref<Player>& player) {
    if (player) player_ = player;
}
void WorldPerson::updatePlayerFromMessage(const MessageBody& body) {
    if (body.fHasField(Tag::kTagLevel)) player_->level = body.getInteger(Tag::kTagLevel);
}

// --- in the room ---

void WorldPerson::addToRoom(Room& room) {
    room_ = &room;
    room.addPerson(*this, shadow_);
    place();
}

void WorldPerson::removeFromRoom() {
    stop();
    if (Ref<Room> room = std::exchange(room_, nullptr)) room->removePerson(*this, shadow_);
    load_ = Load::Untried;
}

Room* WorldPerson::getRoom() const {
    return room_.get();
}

void WorldPerson::fadeOut() {
    destroy();
}

void WorldPerson::destroy() {
    EnterFrameHelper::removeListener({this, &WorldPerson::onFrame}, false);
    removeFromRoom();
    removeFromParent();
}

void WorldPerson::setVisibility(bool fVisible, bool) {
    setVisible(fVisible);
}

// --- his picture ---

void WorldPerson::requestClothes() {
    load_ = Load::Loading;
    loadStart_ = Clock::now();
    if (picture_) return showPicture();
    picture_ = runtime::make<ImageLoadHelper>(std::vector<std::string>{player_->getBodyUrl()}, nullptr,
                                              ImageLoadHelper::Complete(this, &WorldPerson::showPicture));
    picture_->load();
}

void WorldPerson::showPicture() {
    Ref<runtime::DisplayObject> body = picture_->getContent(0);
    load_ = body ? Load::Loaded : Load::Failed;
    loadTime_ = Clock::now() - loadStart_;
    if (!body) return;
    removeChildren();
    addChild(body);
    body->setScale(1 / kPictureScale);
    body->setPosition(-body->width() / 2, -body->height());
    auto name = runtime::make<LocaleTextField>();
    name->setDefaultTextFormat({.font = "FFF_LT65Bold", .size = 12, .color = fReal_ ? 0xFFFFFF : 0xFFC547});
    name->setText(FString(getName()));
    name->setAutoSize(runtime::TextField::AutoSize::Left);
    label_ = addChild(runtime::make<runtime::Sprite>());
    label_->graphics().beginFill(0x1C1338, 0.65);
    label_->graphics().drawRoundRect(-8, -2, name->width() + 16, name->height() + 4, 14, 14);
    label_->addChild(name);
    label_->setScale(kTextScale);
    label_->setPosition(-name->width() / 2 * kTextScale, 12);
    world_.onPersonLoaded(*this);
}

bool WorldPerson::hasTriedToLoad() const {
    return load_ != Load::Untried;
}
bool WorldPerson::isLoading() const {
    return load_ == Load::Loading;
}
bool WorldPerson::isLoaded() const {
    return load_ == Load::Loaded;
}
bool WorldPerson::failedToLoad() const {
    return load_ == Load::Failed;
}
void WorldPerson::resetLoadState() {
    load_ = Load::Untried;
    picture_ = nullptr;
}
int WorldPerson::getLoadTime() const {
    return int(loadTime_);
}

// --- where he is ---

void WorldPerson::place() {
    WorldCamera& camera = *WorldCamera::getCam();
    const runtime::Point at = camera.getScreenCoords(position_);
    for (runtime::Sprite* part : {static_cast<runtime::Sprite*>(this), shadow_.get()}) {
        part->DisplayObject::setPosition(at.x, at.y);
        part->setScale(camera.getDistanceRatio(position_.m_b));
    }
}

Position WorldPerson::getPosition() const {
    return position_;
}
void WorldPerson::setPosition(const Position& position) {
    position_ = position;
    place();
}
runtime::Point WorldPerson::getStagePosition() const {
    return SpriteStage2d::mapCoordToGlobal(this, {});
}
runtime::Rect WorldPerson::getPersonImageBounds(const DisplayObject* space) {
    return bounds(space);
}
std::optional<runtime::Rect> WorldPerson::getHeadBounds(const DisplayObject*) {
    return std::nullopt;
}
std::optional<runtime::Rect> WorldPerson::getPartBounds(const DisplayObject*, const std::string&) const {
    return std::nullopt;
}
double WorldPerson::getPersonScale() const {
    return 1;
}

unsigned WorldPerson::getWalkSpeed() const {
    return kUsualSpeed;
}

bool WorldPerson::walkTo(const Position& position, unsigned speed, bool fQueue, const WalkDone& onDone) {
    if (!fQueue && !stop()) return false;
    steps_.push_back({position, speed ? speed : kUsualSpeed, onDone});
    if (steps_.size() == 1) beginStep();
    return true;
}

bool WorldPerson::walkMeTo(const Position& position, unsigned speed, const WalkDone& onDone) {
    return room_ && room_->movePerson(*this, position, speed, onDone);
}

void WorldPerson::requestMove(const Position& position, unsigned speed) {
    walkTo(position, speed);
}

void WorldPerson::readMotionFromMessage(const MessageBody& body) {
    if (isMe()) return;
    walkTo({double(body.getInteger(Tag::kTagDestX)), double(body.getInteger(Tag::kTagDestY)),
            double(body.getInteger(Tag::kTagDestZ))},
           unsigned(body.getInteger(Tag::kTagSpeed)));
}

// Who is on his way for somebody else goes on.
bool WorldPerson::stop() {
    for (const Step& step : steps_) {
        if (step.onDone) return false;
    }
    steps_.clear();
    return true;
}

void WorldPerson::beginStep() {
    const Step& step = steps_.front();
    const Position& to = step.to;
    stepStart_ = position_;
    stepBegin_ = Clock::now();
    double distance = std::hypot(to.m_a - position_.m_a, to.m_b - position_.m_b, to.m_c - position_.m_c);
    stepEnd_ = stepBegin_ + (step.speed == kInstantSpeed ? 0 : 10000 * distance / step.speed);
    if (isMe()) {
        world_.getMessageHandler()->sendMoveRequest(to.m_a, to.m_b, to.m_c, step.speed);
        if (room_) room_->scroll(to);
    }
    if (step.speed == kInstantSpeed) endStep();
}

void WorldPerson::endStep() {
    Ref<WorldPerson> keep(this);
    Step step = steps_.front();
    steps_.erase(steps_.begin());
    setPosition(step.to);
    if (!steps_.empty()) {
        beginStep();
    } else if (isMe() && room_) {
        room_->updateSounds(position_);
        room_->startCharacterDestinationAction(position_);
    }
    step.onDone(getUserID());
}

void WorldPerson::onFrame() {
    double now = Clock::now();
    if (bubble_ && now > bubbleUntil_) std::exchange(bubble_, nullptr)->removeFromParent();
    if (steps_.empty()) return;
    if (now >= stepEnd_) return endStep();
    const Position& to = steps_.front().to;
    double part = (now - stepBegin_) / (stepEnd_ - stepBegin_);
    setPosition(Position(stepStart_.m_a + (to.m_a - stepStart_.m_a) * part,
                         stepStart_.m_b + (to.m_b - stepStart_.m_b) * part,
                         stepStart_.m_c + (to.m_c - stepStart_.m_c) * part));
}

// --- what he says ---

void WorldPerson::showBubble(const std::string& text, int, const std::string&) {
    std::string shown = text;
    std::erase(shown, '\x1B');  // marks names
    if (bubble_) bubble_->removeFromParent();
    bubble_ = addChild(
        runtime::make<SpriteTextBubble>(160, 34, FString(shown), runtime::TextFormat{.size = 13, .color = 0x1C1338}));
    bubble_->setScale(kTextScale);
    bubble_->setPosition(-80 * kTextScale, -kHeight - 40 - bubble_->height());
    bubbleUntil_ = Clock::now() + kBubbleTime;
    if (world_.getInterface()) world_.getInterface()->dispatchEvent(WorldEvent(WorldEvent::CHAT, getUserID(), bubble_));
}

void WorldPerson::setActivity(std::optional<PlayerActivity> activity) {
    activity_ = activity;
}
std::optional<PlayerActivity> WorldPerson::getActivity() const {
    return activity_;
}

// --- what a picture cannot do: turn, dress, dance, throw ---

void WorldPerson::pause(bool) {}
void WorldPerson::setDisplayMode(int) {}
void WorldPerson::setMask(const Ref<DisplayObject>&) {}
void WorldPerson::setEraseMask(const Ref<DisplayObject>&) {}
Ref<runtime::DisplayObject> WorldPerson::getCharacterSnapshot(int) const {
    return nullptr;
}
void WorldPerson::saveImageToServer(const Callback<void()>&) {}
void WorldPerson::addEventListenerToPersonImage(runtime::EventType type, const runtime::Listener& listener,
                                                bool fCapture, int priority) {
    addEventListener(type, listener, fCapture, priority);
}
void WorldPerson::setOffset(double, int) {}
void WorldPerson::setWalkSpeed(unsigned) {}
double WorldPerson::getAngle() const {
    return 0;
}
bool WorldPerson::canRotate() const {
    return false;
}
void WorldPerson::rotateTo(double, bool, double) {}
void WorldPerson::faceTowards(double, double) {}
void WorldPerson::onReceivedClothes(MessageBody&) {}
void WorldPerson::onReceivedTryClothes(MessageBody&) {}
void WorldPerson::onReceivedChangedClothes(MessageBody&) {}
void WorldPerson::onReceivedDefaultOutfit(MessageBody&) {}
void WorldPerson::addItem(const std::string&, const std::string&, bool, int, int, bool) {}
void WorldPerson::addSpecialItem(const std::string&, const std::string&, int) {}
void WorldPerson::announceSpecialItems(double) {}
void WorldPerson::removeItem(const std::string&, bool) {}
bool WorldPerson::isWearingItem(const std::string&) const {
    return false;
}
bool WorldPerson::isWearingAllItem() const {
    return false;
}
void WorldPerson::wearOutfit(const Item::List&, bool) {}
ClothingManager* WorldPerson::getClothingManager() const {
    return nullptr;
}
bool WorldPerson::shouldBroadcastOutfit() const {
    return false;
}
void WorldPerson::broadcastOutfit(bool) {}
void WorldPerson::addAnimation(const std::string&, bool, const std::string&, int, bool) {}
bool WorldPerson::startAnimation(const std::string&, bool, std::optional<double>, bool, bool) {
    return false;
}
void WorldPerson::startIdleAnimation(std::optional<double>, bool) {}
void WorldPerson::setIdleAnimation(const std::string&, std::optional<double>, int, bool, std::optional<double>) {}
void WorldPerson::setWalkAnimation(const std::string&) {}
void WorldPerson::enableAnimation(bool) {}
bool WorldPerson::isAnimationEnabled() const {
    return true;
}
std::string WorldPerson::getActiveAnimation() const {
    return "";
}
int WorldPerson::getAnimationLength(const std::string&) const {
    return -1;
}
void WorldPerson::broadcastIdleAnimation() {}
bool WorldPerson::requestStartAnimation(const WorldMessageHandler::Animation& animation) {
    return world_.getMessageHandler()->requestStartAnimation(animation);
}
void WorldPerson::showGroupInvite(const Ref<GroupInvite>&) {}
ChatBubble* WorldPerson::getChatBubble() const {
    return nullptr;
}
void WorldPerson::setChatBubble(int, int, int) {}
void WorldPerson::setAFK(bool) {}
void WorldPerson::setGamePlaying(const std::string&) {}
void WorldPerson::setHelperStatus(bool) {}
void WorldPerson::broadcastHelperStatus() {}
void WorldPerson::setEmoticon(const std::string&, int) {}
void WorldPerson::broadcastEmote() {}
void WorldPerson::boughtItem(const Item::List&) {}
void WorldPerson::disableMiniProfile(bool) {}
void WorldPerson::onPersonClick() {}
void WorldPerson::throwItem(const std::string&, runtime::Point) {}
int WorldPerson::startDig(const std::string&) {
    return 0;
}
void WorldPerson::readDigPrizeFromMessage(const MessageBody&) {}
void WorldPerson::addDigPrizeToMessage(MessageBody&) const {}

}  // namespace zantalia
