#include "client/avatar/SpriteAvatar.h"

#include <algorithm>

#include "client/avatar/AnimationManager.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/PersonBuilder.h"
#include "client/avatar/PersonPartView.h"
#include "client/avatar/PersonView.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/model/Pcache.h"
#include "client/protocol/ClientSocket.h"
#include "runtime/InputEvents.h"
#include "runtime/TextField.h"

namespace zantalia {

using namespace runtime;

static constexpr double kFocalX = 92, kFocalY = 435, kCameraDepth = -8500;
static constexpr int kBarTop = 210, kBarWidth = 100, kBarHeight = 24;
static constexpr char kStands[] = "static";
static constexpr double kUsualHeight = 560;  // of a figure that has no head yet

// --- its clothes ---

SpriteAvatarHandler::SpriteAvatarHandler(SpriteAvatar& avatar) : avatar_(avatar) { joinLine(); }

void SpriteAvatarHandler::requestClothes() {
    clothesUpdated_ = knows_ = false;
    waits_ = true;
    ++asked_;
    ask(*messageWith(MsgTag::kTagMessageClothes, UserFields(avatar_.userid, "location")));
    requestDefaultOutfit();  // it comes with them: a ghost may change below his sheet as soon as he is seen
}

void SpriteAvatarHandler::requestDefaultOutfit() {
    if (avatar_.userid != Interface::userID()) return;
    ask(*createMessage(MsgTag::kTagMessageGetDefaultOutfit));
}

bool SpriteAvatarHandler::receivedMessage(Message& message) {
    if (message.getTag() == MsgTag::kTagMessageClothes) {
        if (readRecord<AboutUser>(message).userid != avatar_.userid) return true;
        asked_ = std::max(0, asked_ - 1);
        if (!waits_ || asked_ > 0) return true;  // the last answer knows what he has saved meanwhile
        knows_ = true;
        avatar_.receivedClothes(message.getBody());
    } else if (message.getTag() == MsgTag::kTagMessageGetDefaultOutfit) {
        if (avatar_.userid != Interface::userID()) return true;  // it is only told of oneself
        avatar_.clothingmanager()->readOutfitFromMessage(message.getBody(), Interface::imagePathOffset());
    } else if (message.getTag() == MsgTag::kTagMessageUpdateClothes) {
        if (message.getBody().getKserror().fSuccess() && avatar_.userid == Interface::userID()) clothesUpdated_ = true;
        // Nobody tries anything on where no figure is shown. Its pictures may be taken as soon as it is.
        if (clothesUpdated_ && !avatar_.stage()) requestClothes();
    } else {
        return false;
    }
    return true;
}

// --- the figure ---

SpriteAvatar::SpriteAvatar(Container& parent, double x, double y, int userid, double focalLength)
    : userid(userid),
      spriteProgressBar(make<ProgressBar>(kBarWidth, kBarHeight)),
      builder_(make<PersonBuilder>(*Pcache::getPlayer(userid))),
      camera_(make<Camera3D>(Ref<DisplayObject>(this))) {
    setPosition(x, y);
    camera_->setFocalPoint(kFocalX, kFocalY);
    camera_->setFocalLength(focalLength);
    camera_->setPosition(0, kCameraDepth, 0);
    builder_->listen("progress", this, &SpriteAvatar::onProgress);
    builder_->listen("complete", this, &SpriteAvatar::onBuilt);
    clothingmanager()->listen(ClothingManager::CLOTHING_CHANGE_COMPLETE, this, &SpriteAvatar::pose);
    spritePerson = builder_->getPerson();
    spritePerson->setVisible(false);
    addChild(spritePerson);
    spritePerson->setCamera(camera_);
    spritePerson->setScreenPosition(0, 0);
    animationmanager = make<AnimationManager>(*spritePerson);
    spriteProgressBar->setName("progressbar");
    spriteProgressBar->setPosition(-kBarWidth / 2, kBarTop);
    addChild(spriteProgressBar);
    listen("addedToStage", this, &SpriteAvatar::onAdded);
    enableRotation(true);
    parent.addChild(this);
    handler_ = make<SpriteAvatarHandler>(*this);
    handler_->requestClothes();
}

SpriteAvatar::~SpriteAvatar() = default;

void SpriteAvatar::destroy() {
    if (!handler_) return;
    if (handler_->getSocket()) handler_->getSocket()->quit();
    handler_.reset();
    builder_->unload();
    animationmanager.reset();
    removeEventListener("addedToStage", {this, &SpriteAvatar::onAdded});
    enableRotation(false);
}

ClothingManager* SpriteAvatar::clothingmanager() const { return builder_->getClothingManager(); }

void SpriteAvatar::askForClothes() {
    if (handler_) handler_->requestClothes();
}

void SpriteAvatar::askForCovered() {
    if (handler_ && clothingmanager()->isWearingAllItem()) handler_->requestDefaultOutfit();
}

void SpriteAvatar::keepLooks() {
    if (handler_) handler_->ignoreAnswer();
}

bool SpriteAvatar::knowsClothes() const { return handler_ && handler_->knowsClothes(); }

void SpriteAvatar::receivedClothes(const MessageBody& clothes) { builder_->load(clothes); }

void SpriteAvatar::onProgress() {
    if (spriteProgressBar) spriteProgressBar->set(int(builder_->getProgress()));
}

void SpriteAvatar::onBuilt() {
    const bool fFirst = !std::exchange(loaded_, true);
    if (fFirst) animationmanager->addStaticAnimation();
    pose();
    spritePerson->setVisible(true);
    if (spriteProgressBar) spriteProgressBar->removeFromParent();
    spriteProgressBar.reset();
    if (fFirst) dispatchEvent(Event(PERSON_LOADED));
    // Where the head ends is known once the figure has been drawn.
    if (headPoint_) {
        spritePerson->setVisible(false);
        Delayer::nextFrame({this, &SpriteAvatar::placeByHead});
    }
    clothingmanager()->cacheUnderwear();
}

// Who rides on something sits or stands there as in a room, also on the pictures that are taken of him here. Where one
// looks at his face, he stands, and it is out of sight.
void SpriteAvatar::pose() {
    constexpr double kUpperBody = -4000;  // from where one sees no more of him
    if (!animationmanager) return;        // it has gone
    const bool fNear = spritePerson->getBasePosition().b <= kUpperBody;
    const std::string pose = fNear ? kStands : animationmanager->poseInClothes();
    if (loaded_ && headPoint_) Delayer::nextFrame({this, &SpriteAvatar::placeByHead});  // other shapes have another
    if (pose == spritePerson->getDefaultPose() && spritePerson->isAnimating()) return;
    spritePerson->setDefaultPose(pose, true);
    spritePerson->startAnimation(pose, false, true, true);
}

void SpriteAvatar::placeByHead() {
    if (headPoint_) setXY(headPoint_->x, headPoint_->y, true);
    spritePerson->setVisible(true);
}

// --- where it stands ---

double SpriteAvatar::headToFeet() const {
    const std::optional<Rect> head = spritePerson->getHeadBounds(spritePerson.get());
    const double height = head && head->height > 0 ? -head->y : kUsualHeight;
    return spritePerson->getDefaultPose() == kStands ? height : std::max(height, kUsualHeight);  // a car stays below
}

void SpriteAvatar::setXY(double x, double y, bool fTopOfHead) {
    headPoint_.reset();
    if (fTopOfHead) headPoint_ = {x, y};
    Point feet = SpriteStage2d::mapCoordToLocal(this, {x, y});
    if (fTopOfHead) feet.y += headToFeet() * spritePerson->scaleY();
    spritePerson->setScreenPosition(feet.x, feet.y, spritePerson->getBasePosition().b);
    if (spriteProgressBar) spriteProgressBar->setX(feet.x - kBarWidth / 2);
    spritePerson->forceRedraw();
}

void SpriteAvatar::setDepth(double depth) {
    const Point feet = SpriteStage2d::mapCoordToGlobal(this, spritePerson->getScreenPosition());
    spritePerson->setScreenPosition(0, 0, depth);
    setXY(feet.x, feet.y, false);
    if (loaded_) pose();
}

void SpriteAvatar::reset() {
    headPoint_.reset();
    spritePerson->setScreenPosition(0, 0);
    spritePerson->forceRedraw();
}

void SpriteAvatar::onAdded() {
    spritePerson->forceRedraw();
    if (handler_ && handler_->fClothesUpdated()) handler_->requestClothes();
    enableRotation(true);
}

// --- turning ---

void SpriteAvatar::enableRotation(bool fEnabled) {
    if (!stage2d()) return;
    const Listener onKey(this, &SpriteAvatar::onKey);
    stage2d()->removeEventListener("keyDown", onKey);
    if (fEnabled) stage2d()->addEventListener("keyDown", onKey);
}

void SpriteAvatar::onKey(KeyboardEvent& event) {
    const int step = event.keyCode() == key::Left ? -1 : event.keyCode() == key::Right ? 1 : 0;
    if (!step || !stage() || dynamic_cast<TextField*>(event.target())) return;
    constexpr int kViews = PersonPartView::kNumViews;
    if (!spritePerson->isRotating()) turningTo_ = spritePerson->getView().view();
    turningTo_ = (turningTo_ - 1 + step + kViews) % kViews + 1;
    spritePerson->rotateTo(PersonPartView::getAngleForView(turningTo_));
    event.stopPropagation();
}

}  // namespace zantalia
