#include "client/avatar/WorldPerson.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "client/assets/ArtLibrary.h"
#include "client/avatar/AfkBubble.h"
#include "client/avatar/AnimationManager.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/DigPrize.h"
#include "client/avatar/LevelUpAnimation2.h"
#include "client/avatar/Person.h"
#include "client/avatar/PersonBuilder.h"
#include "client/avatar/Pet.h"
#include "client/avatar/SpecialItemTimer.h"
#include "client/avatar/WorldPersonImage.h"
#include "client/avatar/WorldPersonLabel.h"
#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/LString.h"
#include "client/core/text/Utf.h"
#include "client/core/time/Delayer.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/core/tweening/ValueTween.h"
#include "client/diag/Output.h"
#include "client/model/Purse.h"
#include "client/model/RoomMessages.h"
#include "client/model/UIFlag.h"
#include "client/quests/NpcTalks.h"
#include "client/rooms/Room.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldCamera.h"
#include "client/world/WorldCharacter.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldEvent.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

static constexpr double kLabelY = 4, kNear = 250;
static constexpr double kShadowScale = 1.75, kShadowWidth = 90, kShadowFlat = 0.72;
static constexpr double kFadeTime = 350;

WorldPerson::WorldPerson(WorldClient& world, Ref<Player> player, bool fReal, bool fMobile)
    : loadPriority_(fReal ? 65535 : -1),
      world_(world),
      player_(std::move(player)),
      userid_(player_->getUserID()),
      fMe_(userid_ == world.getUserID()),
      fReal_(fReal),
      fMobile_(fMobile),
      builder_(make<PersonBuilder>(*player_)),
      person_(builder_->getPerson()),
      clothing_(builder_->getClothingManager()),
      animations_(make<AnimationManager>(*person_)) {
    setMouseEnabled(false);
    setName(player_->getName());
    person_->setName(player_->getName());
    person_->setCamera(WorldCamera::getCam());
    const Room* room = world.getRoom();
    const bool fHeadOnly = room && room->isCharacterHeadOnly(), fHidden = room && !room->showPeople();
    if (fHeadOnly) person_->setDisplayMode(Person::kModeHeadOnly);

    image_ = addChild(make<WorldPersonImage>(*person_));
    image_->setButtonMode(true);
    image_->setMouseChildren(false);
    image_->setVisible(false);
    DisplayObject::setVisible(false);
    label_ = make<WorldPersonLabel>(player_, fMe_, !fReal);
    label_->setVisible(false);
    if (!fMe_) image_->widenTouchArea(*label_, Plat::current().fSupportsTouchInput() ? 12 : 4);
    shadow_ = ArtLibrary::create("kAvatar_shadow");
    chatBubble_ = make<WorldChatBubble>(*this);
    afkBubble_ = addChild(make<AfkBubble>(*this));
    if (!fReal) localizeName();
    clothing_->enableNPCMarkers(false);

    EnterFrameHelper::addListener({this, &WorldPerson::onFrame});
    WorldCamera::getCam()->listen("onCameraChange", this, &WorldPerson::onCameraChange);
    image_->listen("click", this, &WorldPerson::onImageClick);
    // A tap on somebody is no tap on the floor.
    image_->listen("mouseDown", this, [](Event& event) { event.stopPropagation(); });
    image_->listen("complete", this, &WorldPerson::showCharacter);
    stopTick_ = make<Timer>(10, 1, Listener(this, &WorldPerson::onStopTick));
    turnDelay_ = make<Timer>(10, 1, Listener(this, &WorldPerson::onDelayedStart));
    person_->listen(PersonEvent::ITEM_REMOVED, this, &WorldPerson::onItemRemoved);

    const bool fComplex = Plat::current().fSupportsComplexAnimations();
    if (fMe_) {
        facingTimer_ = make<Timer>(2000, 0, Listener(this, &WorldPerson::onFacingTimer));
        specialItemTimer_ = make<SpecialItemTimer>(*person_);
        clothing_->specialItemTimer_ = specialItemTimer_;
        specialItemTimer_->listen("activated", this, &WorldPerson::onTimerActivated);
        WorldCharacter::myPerson = this;
        requestClothes();
    } else if (!fReal && fComplex) {
        player_->imageTypes = 23;
        requestClothes();
    } else if (!fHeadOnly && !fHidden && !player_->url.empty()) {
        image_->load(fReal ? player_->getBodyUrl() : Interface::imagePathOffset() + player_->url + "/body.png");
    }
}

WorldPerson::~WorldPerson() = default;

WorldMessageHandler* WorldPerson::handler() const { return world_.getMessageHandler(); }

void WorldPerson::raise(Event&& event) {
    if (const Ref<WorldClientInterface> addOns = world_.getInterface()) addOns->dispatchEvent(event);
}

// --- who he is ---

std::string WorldPerson::getName() const { return localName_.empty() ? player_->getName() : localName_; }

bool WorldPerson::isFemale() const {
    return person_->getBodyType() == Person::kUnknown ? !player_->isMale() : person_->isFemale();
}

// Inhabitants have names in every language, under their own name without its first blank.
void WorldPerson::localizeName() {
    std::string key = player_->getName();
    if (const std::size_t blank = key.find_first_of(" \t\n\r"); blank != std::string::npos) key.erase(blank, 1);
    const std::string text = LS("reserved." + key).toString();
    localName_ = text.starts_with("reserved.") ? player_->getName() : text;
    label_->refresh(player_, localName_);
}

void WorldPerson::setPlayer(const Ref<Player>& player) {
    if (!player) return;
    player_ = player;
    if (fMe_ && NpcTalks::current) {
        if (player->level == 1 && !UIFlag::ZorIntro.fEnabledForPlayer(*player)) NpcTalks::current->showIntroduction();
        NpcTalks::current->showQuestHeads(!UIFlag::HideQuestHeads.fEnabledForPlayer(*player));
    }
    fReal_ ? label_->refresh(player) : localizeName();
}

void WorldPerson::updatePlayerFromMessage(const PersonInfo& info) {
    Player& player = *player_;
    if (fReal_ && !info.name.empty()) {
        player.setName(info.name);
        player.isGuest = player.isGuest && lowerCase(info.name).starts_with("guest");  // until he has saved himself
    }
    if (info.level) setLevel(*info.level, info.fLevelUp);
    Purse::setMoney(player, {info.money, info.gems});
    if (info.game) setGame(*info.game);
    if (info.fLevelUp && fMe_ && handler()) handler()->requestAvailableQuests();
    player.crewID = info.crewID.value_or(player.crewID);
    player.imageTypes = info.imageTypes.value_or(player.imageTypes);
    player.isMember = info.fMember.value_or(player.isMember);
    player.isPlatinum = info.fPlatinum.value_or(player.isPlatinum);
    player.nameIconId = info.nameIconId.value_or(player.nameIconId);
    if (info.activity) {
        auto activity = PlayerActivity::fromValue(*info.activity);
        if (fMobile_ && activity == PlayerActivity::kNone) activity = PlayerActivity::kMobile;
        setActivity(activity);
    }
    if (info.fAway) setAFK(*info.fAway);
    label_->refresh(player_, localName_);
}

void WorldPerson::setLevel(int level, bool fUp) {
    player_->level = level;
    if (!fUp || unsigned(level) > player_->getLevelCap()) return;
    if (handler()) handler()->requestAnimations(userid_);
    if (loadState_ != kCharacterLoadComplete || (!fMe_ && !game_.empty())) return;
    levelUp_ = make<LevelUpAnimation2>(level);
    levelUp_->listen("complete", this, [this] { levelUp_ = nullptr; });
    addChild(levelUp_);
    const char* body = isFemale() ? "female" : "male";
    startAnimation(Interface::imagePathOffset() + "i/avatars/animation/" + body + "/cheer");
}

// --- entering and leaving a room ---

void WorldPerson::addToRoom(Room& room) {
    room_ = &room;
    room.listen(Room::CHANGE_SCALE, this, &WorldPerson::onChangeScale);
    person_->setDisplayMode(room.isCharacterHeadOnly() ? Person::kModeHeadOnly : Person::kModeNormal);
    resetForRoom();
    room.addPerson(*this, shadow_);
    Container& names = room.getNames();
    names.addChildAt(label_, fMe_ ? names.numChildren() : 0);  // the own one above all
    if (room.hasSeats() && !fMe_) {
        takeSeat();
    } else {
        person_->setCameraAngle(0);
    }
    if (fMe_) {
        const Point clock = room.getEffectsClockLocation();
        specialItemTimer_->setPosition(clock.x, clock.y);
        broadcastHelperStatus();
        if (handler()) handler()->requestAvailableQuests();
    }
    if (!fReal_) {
        const Xml npc = room.getXML().child("NPCs").childWith("NPC", "userid", std::to_string(userid_));
        if (npc["useHandCursor"] == "false") {
            image_->setButtonMode(false);
            image_->setTouchable(false);
        }
    }
    if (room.showPeople() && image_->isPersonImageLoaded()) showCharacter();
}

void WorldPerson::resetForRoom() {
    dropMotions();
    animations_->reset();
    fMoving_ = fStopping_ = fFrozen_ = false;
    fCanWalk_ = true;
    walkDone_ = nullptr;
    miniProfileOffset_ = {};
    fInvisible_ = fTimerHidden_ = false;
    label_->setVisible(false);
    shadow_->setVisible(false);
    walkSpeed_ = room_->getCharacterSettings().walkSpeed;
    disableMiniProfile(false);
    chatBubble_->setScale(1, 1);
    onChangeScale();
}

void WorldPerson::takeSeat() {
    const RoomSeat* seat = room_->getSeat(userid_);
    if (!seat) {
        setPosition(RoomEntryLocation::INVALID);
        return setVisible(false);
    }
    setPosition(seat->position);
    person_->setCameraAngle(seat->angle);
    animations_->setLastRequestedAngle(seat->angle);
    chatBubble_->setOffset(seat->chatOffsetX, 0);
}

void WorldPerson::removeFromRoom() {
    removeMiniProfile();
    dropMotions();
    fMoving_ = fStopping_ = false;
    animations_->stopWalk();
    setVisible(false);
    if (const Ref<Room> room = std::exchange(room_, nullptr)) {
        room->removeEventListener(Room::CHANGE_SCALE, {this, &WorldPerson::onChangeScale});
        room->removePerson(*this, shadow_);
        label_->removeFromParent();
    }
    builder_->stop();
    if (isLoading()) loadState_ = kCharacterNotLoaded;
    chatBubble_->reset();
    saidUnseen_.clear();
    animations_->enable(true);
    durationOverride_ = 0;
    setMask(nullptr);
    setEraseMask(nullptr);
    if (specialItemTimer_) specialItemTimer_->removeFromParent();
    image_->removeTemporaryEffects();
    for (const auto& pet : pets_) pet->removeFromParent();
    if (dig_) std::exchange(dig_, nullptr)->cleanup();
}

void WorldPerson::fadeOut() {
    setTouchable(false);
    chatBubble_->leaveWhispers();
    const auto fade = [this](double alpha) {
        setAlpha(alpha);
        shadow_->setAlpha(alpha);
        label_->setAlpha(alpha);
    };
    fade_ = make<ValueTween>(ValueTween::Function(this, fade), nullptr, 1, 0, kFadeTime);
    fade_->setEasing(Easing::linear);
    // Nobody else holds him until he has faded.
    Delayer::queueAt(kFadeTime, [self = Ref<WorldPerson>(this)] { self->destroy(); });
}

void WorldPerson::destroy() {
    if (userid_ == 0) return;
    const Ref<WorldPerson> keep(this);
    chatBubble_->leaveWhispers();
    removeFromRoom();
    for (const auto& timer : {facingTimer_, stopTick_, turnDelay_}) {
        if (timer) timer->stop();
    }
    EnterFrameHelper::removeListener({this, &WorldPerson::onFrame}, false);
    EnterFrameHelper::removeListener({this, &WorldPerson::onLoadStep}, false);
    WorldCamera::getCam()->removeEventListener("onCameraChange", {this, &WorldPerson::onCameraChange});
    chatBubble_->destroy();
    afkBubble_->destroy();
    animations_->destroy();
    builder_->unload();
    image_->destroy();
    waitingTryClothes_ = nullptr;
    if (uiContainer_) uiContainer_->removeFromParent();
    removeChildren();
    removeFromParent();
    userid_ = 0;
}

// --- showing ---

void WorldPerson::showCharacter() {
    if (!room_ || !room_->showPeople()) return;
    if (!image_->isPersonImageLoaded() || getPosition() == RoomEntryLocation::INVALID) return;
    const bool fWasHidden = !image_->visible();
    image_->setVisible(true);
    setVisible(true);
    updateShadow();
    chatBubble_->updatePosition();
    afkBubble_->updatePosition();
    for (const auto& pet : pets_) {
        if (parent()) parent()->addChild(pet);
        const Position at = getPosition();
        pet->setPosition(Position(at.a + 200, at.b, at.c));
    }
    if (fWasHidden) dispatchVisibleEvent();
    for (const auto& [text, format] : std::exchange(saidUnseen_, {})) showBubble(text, 0, format);
}

void WorldPerson::dispatchVisibleEvent() {
    raise(WorldEvent(WorldEvent::CHARACTER_VISIBLE, userid_));
    if (!fReal_ && NpcTalks::current) NpcTalks::current->onNpcVisible(*this);
}

void WorldPerson::setVisible(bool fVisible) {
    DisplayObject::setVisible(fVisible && !fInvisible_ && getPosition() != RoomEntryLocation::INVALID);
    updateShadow();
    updateLabel();
}

void WorldPerson::setVisibility(bool fVisible, bool fBroadcast) {
    fInvisible_ = !fVisible;
    setVisible(fVisible);
    if (!fVisible) {
        chatBubble_->hide(false);
        removeMiniProfile();
        startAnimation("static");
    }
    if (fBroadcast) {
        requestStartAnimation({.user = userid_, .animation = fVisible ? "visible-on" : "visible-off"});
    }
}

void WorldPerson::setDisplayMode(int mode) {
    person_->setDisplayMode(unsigned(mode));
    if (person_->isHeadOnly()) {
        animations_->setIdle({.name = "static", .angle = animations_->getIdle().angle, .keep = 2}, false);
        person_->setDefaultPose("static");
    } else {
        person_->setDefaultPose("idle_breathe", true, true);
    }
    updateShadow();
    updateLabel();
    chatBubble_->hide(false);
    removeMiniProfile();
}

void WorldPerson::setMask(const Ref<DisplayObject>& mask) {
    if (DisplayObject* before = image_->mask()) before->removeFromParent();
    if (mask && !mask->parent()) addChild(mask);
    image_->setMask(mask, MaskKind::Alpha);
    updateMaskedParts();
}

DisplayObject* WorldPerson::getMask() const { return image_->mask(); }

void WorldPerson::setEraseMask(const Ref<DisplayObject>& mask) {
    if (eraseMask_) eraseMask_->removeFromParent();
    eraseMask_ = mask;
    if (mask) {
        mask->setBlendMode(BlendMode::Erase);
        addChild(mask);
    }
    setBlendMode(mask ? BlendMode::Layer : BlendMode::Normal);
    updateMaskedParts();
}

// Only the figure itself shows through a mask.
void WorldPerson::updateMaskedParts() {
    shadow_->setAlpha(!(getMask() || eraseMask_));
    updateShadow();
    updateLabel();
}

void WorldPerson::updateLabel() {
    label_->setVisible(visible() && parent() && room_ && !getMask() && !eraseMask_ && !person_->isHeadOnly() &&
                       room_->getCharacterSettings().fNames && image_->isPersonImageLoaded());
}

void WorldPerson::setClipRect(const std::optional<Rect>& rect) { person_->clipAnimations(rect); }

void WorldPerson::setHairColor(std::uint32_t color) { person_->setHairColor(color); }

void WorldPerson::setBrightness(double factor) { image_->setColorTransform({factor, factor, factor, 1, 0, 0, 0, 0}); }

void WorldPerson::updateShadow() {
    const bool fShown = visible() && !person_->isHeadOnly() && image_->isPersonImageLoaded() && !getMask();
    shadow_->setVisible(fShown);
    if (!fShown) return;
    const double scale = person_->scaleX() * kShadowScale * std::max(0.5, person_->getOverallScale(false));
    shadow_->setWidth(isWearingAllItem() ? image_->bounds(this).width : kShadowWidth * scale);
    shadow_->setScaleY(shadow_->scaleX() * kShadowFlat);
    const Point at = image_->getScreenPosition();
    const Rect bounds = shadow_->localBounds();
    shadow_->setPosition(at.x - bounds.center().x * shadow_->scaleX(), at.y - bounds.center().y * shadow_->scaleY());
}

// --- where he is ---

Position WorldPerson::getPosition() const { return person_->getBasePosition(); }

void WorldPerson::setPosition(const Position& position) {
    const Position before = getPosition();
    image_->setPosition(position);
    placeContainer();
    if (fMe_) placeMe(before, position);
}

void WorldPerson::standAt(const Position& position) {
    stop();
    setPosition(position);
}

void WorldPerson::placeContainer() {
    const Point at = image_->getScreenPosition();
    DisplayObject::setPosition(at.x, at.y);
    placeLabel();
    updateShadow();
    placeUIContainer();
}

void WorldPerson::lookAfterLabel() {
    constexpr int kLook = 6;  // four times a second are enough
    constexpr double kStep = 0.2;
    if (!room_ || !label_->visible() || fade_) return;
    const double alpha = label_->alpha();
    if (alpha != labelAlpha_) label_->setAlpha(std::clamp(labelAlpha_, alpha - kStep, alpha + kStep));
    if (++frames_ % kLook != 0) return;
    fadeLabel();
    lowerLabel();
}

// His name fades where it would lie on the face of somebody who stands before him, and goes where one lies on it.
void WorldPerson::fadeLabel() {
    constexpr double kFaded = 0.2, kAroundFace = 6;
    const Rect name = label_->bounds(room_.get());
    labelAlpha_ = 1;
    for (const Ref<WorldPerson>& other : world_.getPeople()) {
        const Point way{other->x() - x(), other->y() - y()};
        if (other == this || way.length() > kNear || !other->visible()) continue;
        const bool fNamed = other->label_->visible() && other->labelAlpha_ > 0;
        const bool fNames = fNamed && other->label_->bounds(room_.get()).intersects(name);
        const std::optional<Rect> face = way.y > 0 ? other->getHeadBounds(room_.get()) : std::nullopt;
        if (fNames && !fMe_ && (other->fMe_ || way.y > 0)) labelAlpha_ = 0;  // the own one lies above all
        if (face && face->grown(-kAroundFace).intersects(name)) labelAlpha_ = std::min(labelAlpha_, kFaded);
    }
    setMeant(*label_, Meant::Pale, labelAlpha_ < 1);
}

// The shortest way to one side by which a name meets none of these. None: they leave no room near it.
static std::optional<double> wayBeside(const std::vector<Rect>& others, const Rect& name) {
    constexpr double kApart = 2;  // names that touch hide each other
    std::vector<double> ways{0};
    for (const Rect& other : others) {
        ways.push_back(other.right() + kApart - name.x);
        ways.push_back(other.x - kApart - name.right());
    }
    std::ranges::stable_sort(ways, {}, [](double way) { return std::abs(way); });
    const auto isFree = [&](double way) {
        const Rect there{name.x + way, name.y + 1, name.width, name.height - 2};  // right below another is free, too
        const auto meets = [&](const Rect& other) { return other.intersects(there); };
        return std::abs(way) <= name.width && std::ranges::none_of(others, meets);
    };
    const auto found = std::ranges::find_if(ways, isFree);
    return found == ways.end() ? std::nullopt : std::optional(*found);
}

// Of names that would touch, the nearer person's goes below the others, or beside them where the bar is in the way.
void WorldPerson::lowerLabel() {
    constexpr double kMostLines = 2;
    const auto placeOf = [this](const WorldPerson& whose) { return whose.label_->bounds(room_.get()); };
    Rect name = placeOf(*this);
    name.x -= std::exchange(labelAside_, 0);
    name.y += labelDown(0) - labelDown(std::exchange(labelDrop_, 0));
    if (fMoving_) return;
    std::vector<Rect> behind, readable;
    for (const Ref<WorldPerson>& other : world_.getPeople()) {
        const Point way{other->x() - x(), std::round(other->y()) - std::round(y())};  // the same on his screen
        const bool fBehind = way.y < 0 || (way.y == 0 && other->getUserID() < getUserID());
        if (!fBehind || way.length() >= kNear || other->fMoving_ || !other->label_->visible()) continue;
        behind.push_back(placeOf(*other));
        if (other->labelAlpha_ > 0) readable.push_back(behind.back());
    }
    std::ranges::stable_sort(behind, {}, &Rect::y);
    Rect below = name;
    for (const Rect& other : behind) {
        if (other.intersects(below)) below.y = other.bottom();
    }
    labelDrop_ = std::min(below.y - name.y, kMostLines * name.height);
    name.y += labelDown(labelDrop_) - labelDown(0);
    labelAside_ = wayBeside(behind, name).value_or(wayBeside(readable, name).value_or(0));
    placeLabel();
}

// Under his feet, but not under the bar along the bottom of the stage.
double WorldPerson::labelDown(double drop) const {
    constexpr double kHighest = -20;
    const double down = kLabelY + drop;
    if (!stage2d() || !stage() || !room_) return down;
    const double foot = kLabelY + WorldPersonLabel::kBottom * label_->scaleY();
    const double bottom = stage2d()->globalToLocal(localToGlobal({0, foot})).y;
    return std::clamp(kLabelY + room_->getBottomInSight() - bottom, kHighest, down);
}

// Below him, but not beyond the room's ends: the window may end there, too.
double WorldPerson::labelX() const {
    constexpr double kWidest = 200, kMargin = 4;
    const double end = room_ ? room_->width() / 2 - kMargin : std::numeric_limits<double>::infinity();
    if (std::abs(x()) < end - kWidest) return x();
    const Rect name = label_->localBounds();
    const double least = -end - name.x * label_->scaleX(), most = end - name.right() * label_->scaleX();
    return least < most ? std::clamp(x(), least, most) : x();
}

void WorldPerson::placeLabel() { label_->setPosition(labelX() + labelAside_, y() + labelDown(labelDrop_)); }

void WorldPerson::placeMe(const Position& before, const Position& position) {
    const bool fValid = position != RoomEntryLocation::INVALID;
    Room* room = world_.getRoom();
    if (!room_ && fValid && room && room->getEntryPosition() == RoomEntryLocation::INVALID) {
        room_ = room;  // the server gave him one of its places
        world_.setLandingPosition(position);
    }
    if (!room_) return;
    if (before == RoomEntryLocation::INVALID && fValid) {
        room_->setCameraViewport(position);
        if (isLoaded()) setVisible(true);
    }
    room_->updateSounds(position);
    lastSoundPosition_ = position;
    fSoundPosition_ = true;
}

void WorldPerson::setCamera(const Ref<Camera3D>& camera) {
    image_->setCamera(camera);
    setPosition(getPosition());
}

Point WorldPerson::getScreenPosition() const { return image_->getScreenPosition(); }
Point WorldPerson::getStagePosition() const { return SpriteStage2d::mapCoordToGlobal(this, {}); }
Rect WorldPerson::getPersonImageBounds(const DisplayObject* space) { return image_->bounds(space); }
std::optional<Rect> WorldPerson::getHeadBounds(const DisplayObject* space) { return image_->getHeadBounds(space); }
std::optional<Rect> WorldPerson::getPartBounds(const DisplayObject* space, const std::string& part) {
    if (!space) space = stage2d();
    if (part.empty()) return getPersonImageBounds(space);
    if (part == "head") return getHeadBounds(space);
    const Rect bounds = person_->getPartBounds(space, part);
    return bounds.isEmpty() ? std::nullopt : std::optional(bounds);
}
double WorldPerson::getPersonScale() const { return person_->getOverallScale(false); }
void WorldPerson::setOffset(double height, int duration) { image_->setOffset(height, duration); }
void WorldPerson::addEventListenerToPersonImage(EventType type, const Listener& listener, bool fCapture, int priority) {
    image_->addEventListener(type, listener, fCapture, priority);
}

}  // namespace zantalia
