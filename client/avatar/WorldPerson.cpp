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
#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/EnterFrameHelper.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/Utf.h"
#include "client/core/localization/LString.h"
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
    : m_loadPriority(fReal ? 65535 : -1),
      m_world(world),
      m_player(std::move(player)),
      m_userid(m_player->getUserID()),
      m_fMe(m_userid == world.getUserID()),
      m_fReal(fReal),
      m_fMobile(fMobile),
      m_builder(make<PersonBuilder>(*m_player)),
      m_person(m_builder->getPerson()),
      m_clothing(m_builder->getClothingManager()),
      m_animations(make<AnimationManager>(*m_person)) {
    setMouseEnabled(false);
    setName(m_player->getName());
    m_person->setName(m_player->getName());
    m_person->setCamera(WorldCamera::getCam());
    const Room* room = world.getRoom();
    const bool fHeadOnly = room && room->isCharacterHeadOnly(), fHidden = room && !room->showPeople();
    if (fHeadOnly) m_person->setDisplayMode(Person::kModeHeadOnly);

    m_image = addChild(make<WorldPersonImage>(*m_person));
    m_image->setButtonMode(true);
    m_image->setMouseChildren(false);
    m_image->setVisible(false);
    DisplayObject::setVisible(false);
    m_label = make<WorldPersonLabel>(m_player, m_fMe, !fReal);
    m_label->setVisible(false);
    if (!m_fMe) m_image->widenTouchArea(*m_label, Plat::current().fSupportsTouchInput() ? 12 : 4);
    m_shadow = ArtLibrary::create("kAvatar_shadow");
    m_chatBubble = make<WorldChatBubble>(*this);
    m_afkBubble = addChild(make<AfkBubble>(*this));
    if (!fReal) localizeName();
    m_clothing->enableNPCMarkers(false);

    EnterFrameHelper::addListener({this, &WorldPerson::onFrame});
    WorldCamera::getCam()->listen("onCameraChange", this, &WorldPerson::onCameraChange);
    m_image->listen("click", this, &WorldPerson::onImageClick);
    // A tap on somebody is no tap on the floor.
    m_image->listen("mouseDown", this, [](Event& event) { event.stopPropagation(); });
    m_image->listen("complete", this, &WorldPerson::showCharacter);
    m_stopTick = make<Timer>(10, 1, Listener(this, &WorldPerson::onStopTick));
    m_turnDelay = make<Timer>(10, 1, Listener(this, &WorldPerson::onDelayedStart));
    m_person->listen(PersonEvent::ITEM_REMOVED, this, &WorldPerson::onItemRemoved);

    const bool fComplex = Plat::current().fSupportsComplexAnimations();
    if (m_fMe) {
        m_facingTimer = make<Timer>(2000, 0, Listener(this, &WorldPerson::onFacingTimer));
        m_specialItemTimer = make<SpecialItemTimer>(*m_person);
        m_clothing->m_specialItemTimer = m_specialItemTimer;
        m_specialItemTimer->listen("activated", this, &WorldPerson::onTimerActivated);
        WorldCharacter::myPerson = this;
        requestClothes();
    } else if (!fReal && fComplex) {
        m_player->imageTypes = 23;
        requestClothes();
    } else if (!fHeadOnly && !fHidden && !m_player->url.empty()) {
        m_image->load(fReal ? m_player->getBodyUrl() : Interface::imagePathOffset() + m_player->url + "/body.png");
    }
}

WorldPerson::~WorldPerson() = default;

WorldMessageHandler* WorldPerson::handler() const { return m_world.getMessageHandler(); }

void WorldPerson::raise(Event&& event) {
    if (const Ref<WorldClientInterface> addOns = m_world.getInterface()) addOns->dispatchEvent(event);
}

// --- who he is ---

std::string WorldPerson::getName() const { return m_localName.empty() ? m_player->getName() : m_localName; }

bool WorldPerson::isFemale() const {
    return m_person->getBodyType() == Person::kUnknown ? !m_player->isMale() : m_person->isFemale();
}

// Inhabitants have names in every language, under their own name without its first blank.
void WorldPerson::localizeName() {
    std::string key = m_player->getName();
    if (const std::size_t blank = key.find_first_of(" \t\n\r"); blank != std::string::npos) key.erase(blank, 1);
    const std::string text = LS("reserved." + key).toString();
    m_localName = text.starts_with("reserved.") ? m_player->getName() : text;
    m_label->refresh(m_player, m_localName);
}

void WorldPerson::setPlayer(const Ref<Player>& player) {
    if (!player) return;
    m_player = player;
    if (m_fMe && NpcTalks::current) {
        if (player->level == 1 && !UIFlag::ZorIntro.fEnabledForPlayer(*player)) NpcTalks::current->showIntroduction();
        NpcTalks::current->showQuestHeads(!UIFlag::HideQuestHeads.fEnabledForPlayer(*player));
    }
    m_fReal ? m_label->refresh(player) : localizeName();
}

void WorldPerson::updatePlayerFromMessage(const PersonInfo& info) {
    Player& player = *m_player;
    if (m_fReal && !info.name.empty()) {
        player.setName(info.name);
        player.isGuest = player.isGuest && lowerCase(info.name).starts_with("guest");  // until he has saved himself
    }
    if (info.level) setLevel(*info.level, info.fLevelUp);
    Purse::setMoney(player, {info.money, info.gems});
    if (info.game) setGame(*info.game);
    if (info.fLevelUp && m_fMe && handler()) handler()->requestAvailableQuests();
    player.crewID = info.crewID.value_or(player.crewID);
    player.imageTypes = info.imageTypes.value_or(player.imageTypes);
    player.isMember = info.fMember.value_or(player.isMember);
    player.isPlatinum = info.fPlatinum.value_or(player.isPlatinum);
    player.nameIconId = info.nameIconId.value_or(player.nameIconId);
    if (info.activity) {
        auto activity = PlayerActivity::fromValue(*info.activity);
        if (m_fMobile && activity == PlayerActivity::kNone) activity = PlayerActivity::kMobile;
        setActivity(activity);
    }
    if (info.fAway) setAFK(*info.fAway);
    m_label->refresh(m_player, m_localName);
}

void WorldPerson::setLevel(int level, bool fUp) {
    m_player->level = level;
    if (!fUp || unsigned(level) > m_player->getLevelCap()) return;
    if (handler()) handler()->requestAnimations(m_userid);
    if (m_loadState != kCharacterLoadComplete || (!m_fMe && !m_game.empty())) return;
    m_levelUp = make<LevelUpAnimation2>(level);
    m_levelUp->listen("complete", this, [this] { m_levelUp = nullptr; });
    addChild(m_levelUp);
    const char* body = isFemale() ? "female" : "male";
    startAnimation(Interface::imagePathOffset() + "i/avatars/animation/" + body + "/cheer");
}

// --- entering and leaving a room ---

void WorldPerson::addToRoom(Room& room) {
    m_room = &room;
    room.listen(Room::CHANGE_SCALE, this, &WorldPerson::onChangeScale);
    m_person->setDisplayMode(room.isCharacterHeadOnly() ? Person::kModeHeadOnly : Person::kModeNormal);
    resetForRoom();
    room.addPerson(*this, m_shadow);
    Container& names = room.getNames();
    names.addChildAt(m_label, m_fMe ? names.numChildren() : 0);  // the own one above all
    if (room.hasSeats() && !m_fMe) {
        takeSeat();
    } else {
        m_person->setCameraAngle(0);
    }
    if (m_fMe) {
        const Point clock = room.getEffectsClockLocation();
        m_specialItemTimer->setPosition(clock.x, clock.y);
        broadcastHelperStatus();
        if (handler()) handler()->requestAvailableQuests();
    }
    if (!m_fReal) {
        const Xml npc = room.getXML().child("NPCs").childWith("NPC", "userid", std::to_string(m_userid));
        if (npc["useHandCursor"] == "false") {
            m_image->setButtonMode(false);
            m_image->setTouchable(false);
        }
    }
    if (room.showPeople() && m_image->isPersonImageLoaded()) showCharacter();
}

void WorldPerson::resetForRoom() {
    dropMotions();
    m_animations->reset();
    m_fMoving = m_fStopping = m_fFrozen = false;
    m_fCanWalk = true;
    m_walkDone = nullptr;
    m_miniProfileOffset = {};
    m_fInvisible = m_fTimerHidden = false;
    m_label->setVisible(false);
    m_shadow->setVisible(false);
    m_walkSpeed = m_room->getCharacterSettings().walkSpeed;
    disableMiniProfile(false);
    m_chatBubble->setScale(1, 1);
    onChangeScale();
}

void WorldPerson::takeSeat() {
    const RoomSeat* seat = m_room->getSeat(m_userid);
    if (!seat) {
        setPosition(RoomEntryLocation::INVALID);
        return setVisible(false);
    }
    setPosition(seat->m_position);
    m_person->setCameraAngle(seat->m_angle);
    m_animations->setLastRequestedAngle(seat->m_angle);
    m_chatBubble->setOffset(seat->m_chatOffsetX, 0);
}

void WorldPerson::removeFromRoom() {
    removeMiniProfile();
    dropMotions();
    m_fMoving = m_fStopping = false;
    m_animations->stopWalk();
    setVisible(false);
    if (const Ref<Room> room = std::exchange(m_room, nullptr)) {
        room->removeEventListener(Room::CHANGE_SCALE, {this, &WorldPerson::onChangeScale});
        room->removePerson(*this, m_shadow);
        m_label->removeFromParent();
    }
    m_builder->stop();
    if (isLoading()) m_loadState = kCharacterNotLoaded;
    m_chatBubble->reset();
    m_saidUnseen.clear();
    m_animations->enable(true);
    m_durationOverride = 0;
    setMask(nullptr);
    setEraseMask(nullptr);
    if (m_specialItemTimer) m_specialItemTimer->removeFromParent();
    m_image->removeTemporaryEffects();
    for (const auto& pet : m_pets) pet->removeFromParent();
    if (m_dig) std::exchange(m_dig, nullptr)->cleanup();
}

void WorldPerson::fadeOut() {
    setTouchable(false);
    m_chatBubble->leaveWhispers();
    const auto fade = [this](double alpha) {
        setAlpha(alpha);
        m_shadow->setAlpha(alpha);
        m_label->setAlpha(alpha);
    };
    m_fade = make<ValueTween>(ValueTween::Function(this, fade), nullptr, 1, 0, kFadeTime);
    m_fade->setEasing(Easing::linear);
    // Until then nobody else holds him.
    Delayer::queueAt(kFadeTime, [self = Ref<WorldPerson>(this)] { self->destroy(); });
}

void WorldPerson::destroy() {
    if (m_userid == 0) return;
    const Ref<WorldPerson> keep(this);
    m_chatBubble->leaveWhispers();
    removeFromRoom();
    for (const auto& timer : {m_facingTimer, m_stopTick, m_turnDelay}) {
        if (timer) timer->stop();
    }
    EnterFrameHelper::removeListener({this, &WorldPerson::onFrame}, false);
    EnterFrameHelper::removeListener({this, &WorldPerson::onLoadStep}, false);
    WorldCamera::getCam()->removeEventListener("onCameraChange", {this, &WorldPerson::onCameraChange});
    m_chatBubble->destroy();
    m_afkBubble->destroy();
    m_animations->destroy();
    m_builder->unload();
    m_image->destroy();
    m_waitingTryClothes = nullptr;
    if (m_uiContainer) m_uiContainer->removeFromParent();
    removeChildren();
    removeFromParent();
    m_userid = 0;
}

// --- showing ---

void WorldPerson::showCharacter() {
    if (!m_room || !m_room->showPeople()) return;
    if (!m_image->isPersonImageLoaded() || getPosition() == RoomEntryLocation::INVALID) return;
    const bool fWasHidden = !m_image->visible();
    m_image->setVisible(true);
    setVisible(true);
    updateShadow();
    m_chatBubble->updatePosition();
    m_afkBubble->updatePosition();
    for (const auto& pet : m_pets) {
        if (parent()) parent()->addChild(pet);
        const Position at = getPosition();
        pet->setPosition(Position(at.m_a + 200, at.m_b, at.m_c));
    }
    if (fWasHidden) dispatchVisibleEvent();
    for (const auto& [text, format] : std::exchange(m_saidUnseen, {})) showBubble(text, 0, format);
}

void WorldPerson::dispatchVisibleEvent() {
    raise(WorldEvent(WorldEvent::CHARACTER_VISIBLE, m_userid));
    if (!m_fReal && NpcTalks::current) NpcTalks::current->onNpcVisible(*this);
}

void WorldPerson::setVisible(bool fVisible) {
    DisplayObject::setVisible(fVisible && !m_fInvisible && getPosition() != RoomEntryLocation::INVALID);
    updateShadow();
    updateLabel();
}

void WorldPerson::setVisibility(bool fVisible, bool fBroadcast) {
    m_fInvisible = !fVisible;
    setVisible(fVisible);
    if (!fVisible) {
        m_chatBubble->hide(false);
        removeMiniProfile();
        startAnimation("static");
    }
    if (fBroadcast) {
        requestStartAnimation({.user = m_userid, .animation = fVisible ? "visible-on" : "visible-off"});
    }
}

void WorldPerson::setDisplayMode(int mode) {
    m_person->setDisplayMode(unsigned(mode));
    if (m_person->isHeadOnly()) {
        m_animations->setIdle({.name = "static", .angle = m_animations->getIdle().angle, .keep = 2}, false);
        m_person->setDefaultPose("static");
    } else {
        m_person->setDefaultPose("idle_breathe", true, true);
    }
    updateShadow();
    updateLabel();
    m_chatBubble->hide(false);
    removeMiniProfile();
}

void WorldPerson::setMask(const Ref<DisplayObject>& mask) {
    if (DisplayObject* before = m_image->mask()) before->removeFromParent();
    if (mask && !mask->parent()) addChild(mask);
    m_image->setMask(mask, MaskKind::Alpha);
    updateMaskedParts();
}

DisplayObject* WorldPerson::getMask() const { return m_image->mask(); }

void WorldPerson::setEraseMask(const Ref<DisplayObject>& mask) {
    if (m_eraseMask) m_eraseMask->removeFromParent();
    m_eraseMask = mask;
    if (mask) {
        mask->setBlendMode(BlendMode::Erase);
        addChild(mask);
    }
    setBlendMode(mask ? BlendMode::Layer : BlendMode::Normal);
    updateMaskedParts();
}

// Only the figure itself shows through a mask.
void WorldPerson::updateMaskedParts() {
    m_shadow->setAlpha(!(getMask() || m_eraseMask));
    updateShadow();
    updateLabel();
}

void WorldPerson::updateLabel() {
    m_label->setVisible(visible() && parent() && m_room && !getMask() && !m_eraseMask && !m_person->isHeadOnly() &&
                        m_room->getCharacterSettings().fNames && m_image->isPersonImageLoaded());
}

void WorldPerson::setClipRect(const std::optional<Rect>& rect) { m_person->clipAnimations(rect); }

void WorldPerson::setHairColor(std::uint32_t color) { m_person->setHairColor(color); }

void WorldPerson::setBrightness(double factor) { m_image->setColorTransform({factor, factor, factor, 1, 0, 0, 0, 0}); }

void WorldPerson::updateShadow() {
    const bool fShown = visible() && !m_person->isHeadOnly() && m_image->isPersonImageLoaded() && !getMask();
    m_shadow->setVisible(fShown);
    if (!fShown) return;
    const double scale = m_person->scaleX() * kShadowScale * std::max(0.5, m_person->getOverallScale(false));
    m_shadow->setWidth(isWearingAllItem() ? m_image->bounds(this).width : kShadowWidth * scale);
    m_shadow->setScaleY(m_shadow->scaleX() * kShadowFlat);
    const Point at = m_image->getScreenPosition();
    const Rect bounds = m_shadow->localBounds();
    m_shadow->setPosition(at.x - bounds.center().x * m_shadow->scaleX(), at.y - bounds.center().y * m_shadow->scaleY());
}

// --- where he is ---

Position WorldPerson::getPosition() const { return m_person->getBasePosition(); }

void WorldPerson::setPosition(const Position& position) {
    const Position before = getPosition();
    m_image->setPosition(position);
    placeContainer();
    if (m_fMe) placeMe(before, position);
}

void WorldPerson::standAt(const Position& position) {
    stop();
    setPosition(position);
}

void WorldPerson::placeContainer() {
    const Point at = m_image->getScreenPosition();
    DisplayObject::setPosition(at.x, at.y);
    placeLabel();
    updateShadow();
    placeUIContainer();
}

void WorldPerson::lookAfterLabel() {
    constexpr int kLook = 6;  // four times a second are enough
    constexpr double kStep = 0.2;
    if (!m_room || !m_label->visible() || m_fade) return;
    const double alpha = m_label->alpha();
    if (alpha != m_labelAlpha) m_label->setAlpha(std::clamp(m_labelAlpha, alpha - kStep, alpha + kStep));
    if (++m_frames % kLook != 0) return;
    fadeLabel();
    lowerLabel();
}

// His name fades where it would lie on the face of somebody who stands before him, and goes where one lies on it.
void WorldPerson::fadeLabel() {
    constexpr double kFaded = 0.2, kAroundFace = 6;
    const Rect name = m_label->bounds(m_room.get());
    m_labelAlpha = 1;
    for (const Ref<WorldPerson>& other : m_world.getPeople()) {
        const Point way{other->x() - x(), other->y() - y()};
        if (other == this || way.length() > kNear || !other->visible()) continue;
        const bool fNamed = other->m_label->visible() && other->m_labelAlpha > 0;
        const bool fNames = fNamed && other->m_label->bounds(m_room.get()).intersects(name);
        const std::optional<Rect> face = way.y > 0 ? other->getHeadBounds(m_room.get()) : std::nullopt;
        if (fNames && !m_fMe && (other->m_fMe || way.y > 0)) m_labelAlpha = 0;  // the own one lies above all
        if (face && face->grown(-kAroundFace).intersects(name)) m_labelAlpha = std::min(m_labelAlpha, kFaded);
    }
    setMeant(*m_label, Meant::Pale, m_labelAlpha < 1);
}

// The shortest way to one side by which a name meets none of these. None: they leave no room near it.
static std::optional<double> wayBeside(const std::vector<Rect>& others, const Rect& name) {
    constexpr double kApart = 2;  // names that touch hide each other
    std::vector<double> ways{0};
    for (const Rect& other : others) {
        ways.push_back(other.right() + kApart - name.x);
        ways.push_back(other.x - kApart - name.right());
    }
    std::ranges::sort(ways, {}, [](double way) { return std::abs(way); });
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
    const auto placeOf = [this](const WorldPerson& whose) { return whose.m_label->bounds(m_room.get()); };
    Rect name = placeOf(*this);
    name.x -= std::exchange(m_labelAside, 0);
    name.y += labelDown(0) - labelDown(std::exchange(m_labelDrop, 0));
    if (m_fMoving) return;
    std::vector<Rect> behind, readable;
    for (const Ref<WorldPerson>& other : m_world.getPeople()) {
        const Point way{other->x() - x(), std::round(other->y()) - std::round(y())};  // the same on his screen
        const bool fBehind = way.y < 0 || (way.y == 0 && other->getUserID() < getUserID());
        if (!fBehind || way.length() >= kNear || other->m_fMoving || !other->m_label->visible()) continue;
        behind.push_back(placeOf(*other));
        if (other->m_labelAlpha > 0) readable.push_back(behind.back());
    }
    std::ranges::sort(behind, {}, &Rect::y);
    Rect below = name;
    for (const Rect& other : behind) {
        if (other.intersects(below)) below.y = other.bottom();
    }
    m_labelDrop = std::min(below.y - name.y, kMostLines * name.height);
    name.y += labelDown(m_labelDrop) - labelDown(0);
    m_labelAside = wayBeside(behind, name).value_or(wayBeside(readable, name).value_or(0));
    placeLabel();
}

// Under his feet, but not under the bar along the bottom of the stage.
double WorldPerson::labelDown(double drop) const {
    constexpr double kHighest = -20;
    const double down = kLabelY + drop;
    if (!stage2d() || !stage() || !m_room) return down;
    const double foot = kLabelY + WorldPersonLabel::kBottom * m_label->scaleY();
    const double bottom = stage2d()->globalToLocal(localToGlobal({0, foot})).y;
    return std::clamp(kLabelY + m_room->getBottomInSight() - bottom, kHighest, down);
}

// Below him, but not beyond the room's ends: the window may end there, too.
double WorldPerson::labelX() const {
    constexpr double kWidest = 200, kMargin = 4;
    const double end = m_room ? m_room->width() / 2 - kMargin : std::numeric_limits<double>::infinity();
    if (std::abs(x()) < end - kWidest) return x();
    const Rect name = m_label->localBounds();
    const double least = -end - name.x * m_label->scaleX(), most = end - name.right() * m_label->scaleX();
    return least < most ? std::clamp(x(), least, most) : x();
}

void WorldPerson::placeLabel() { m_label->setPosition(labelX() + m_labelAside, y() + labelDown(m_labelDrop)); }

void WorldPerson::placeMe(const Position& before, const Position& position) {
    const bool fValid = position != RoomEntryLocation::INVALID;
    Room* room = m_world.getRoom();
    if (!m_room && fValid && room && room->getEntryPosition() == RoomEntryLocation::INVALID) {
        m_room = room;  // the server gave him one of its places
        m_world.setLandingPosition(position);
    }
    if (!m_room) return;
    if (before == RoomEntryLocation::INVALID && fValid) {
        m_room->setCameraViewport(position);
        if (isLoaded()) setVisible(true);
    }
    m_room->updateSounds(position);
    m_lastSoundPosition = position;
    m_fSoundPosition = true;
}

void WorldPerson::setCamera(const Ref<Camera3D>& camera) {
    m_image->setCamera(camera);
    setPosition(getPosition());
}

Point WorldPerson::getScreenPosition() const { return m_image->getScreenPosition(); }
Point WorldPerson::getStagePosition() const { return SpriteStage2d::mapCoordToGlobal(this, {}); }
Rect WorldPerson::getPersonImageBounds(const DisplayObject* space) { return m_image->bounds(space); }
std::optional<Rect> WorldPerson::getHeadBounds(const DisplayObject* space) { return m_image->getHeadBounds(space); }
std::optional<Rect> WorldPerson::getPartBounds(const DisplayObject* space, const std::string& part) {
    if (!space) space = stage2d();
    if (part.empty()) return getPersonImageBounds(space);
    if (part == "head") return getHeadBounds(space);
    const Rect bounds = m_person->getPartBounds(space, part);
    return bounds.isEmpty() ? std::nullopt : std::optional(bounds);
}
double WorldPerson::getPersonScale() const { return m_person->getOverallScale(false); }
void WorldPerson::setOffset(double height, int duration) { m_image->setOffset(height, duration); }
void WorldPerson::addEventListenerToPersonImage(EventType type, const Listener& listener, bool fCapture, int priority) {
    m_image->addEventListener(type, listener, fCapture, priority);
}

}  // namespace zantalia
