// What is above and beside somebody: his words, his mood, his name, his card. And what he does with his hands.
#include <algorithm>
#include <array>
#include <limits>

#include "client/assets/ArtLibrary.h"
#include "client/avatar/AfkBubble.h"
#include "client/avatar/AnimationManager.h"
#include "client/avatar/ClothingHelper.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/DigPrize.h"
#include "client/avatar/Person.h"
#include "client/avatar/PersonSnapshot.h"
#include "client/avatar/Pet.h"
#include "client/avatar/WorldPerson.h"
#include "client/avatar/WorldPersonImage.h"
#include "client/avatar/WorldPersonLabel.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/LString.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/diag/Output.h"
#include "client/model/GroupInvite.h"
#include "client/quests/NpcProperties.h"
#include "client/quests/NpcTalks.h"
#include "client/quests/QuestHint.h"
#include "client/rooms/Room.h"
#include "client/rooms/ThrowManager.h"
#include "client/shellui/MiniProfile.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteTextBubble.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldEvent.h"
#include "client/world/WorldShellInterface.h"
#include "runtime/Bitmap.h"
#include "runtime/Chance.h"
#include "runtime/InputEvents.h"
#include "runtime/Meant.h"
#include "runtime/PixelTools.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static constexpr double kCardTop = 32;

// --- words ---

bool WorldPerson::canShowChat() const { return m_fShowChatOverride || (visible() && m_image->isPersonImageLoaded()); }
bool WorldPerson::isHeadInCostume() const { return m_person->isHeadOnly() && isWearingAllItem(); }

void WorldPerson::showBubble(const std::string& text, int kind, const std::string& format) {
    m_afkBubble->setAFK(false);
    if (!m_room) return;
    if (m_fReal && kind == ChatBubble::kChatTypeNormal && !m_image->isPersonImageLoaded() && !m_fShowChatOverride) {
        m_saidUnseen.emplace_back(text, format);
        return;
    }
    if (m_chatBubble->show(text, kind, &m_room->getChatBubbleContainer(), format)) {
        raise(WorldEvent(WorldEvent::CHAT, m_userid, getChatBubble()));
    }
    if (kind == ChatBubble::kChatTypeWhisper && isAnswerHidden("reply")) m_chatBubble->leaveWhispers();
}

void WorldPerson::hideBubble() { m_chatBubble->hide(); }

ChatBubble* WorldPerson::getChatBubble() const { return m_chatBubble->getBubble(); }

void WorldPerson::setChatBubble(int kind, int offsetX, int offsetY) {
    m_chatBubble->setChatBubble(kind, offsetX, offsetY);
    m_afkBubble->setOffset(0, kind >= WorldChatBubble::KchatbubbleAbsolute ? 0 : offsetY);
    m_afkBubble->updatePosition();
}

void WorldPerson::addChildUnderChatBubble(const Ref<DisplayObject>& object) {
    const int bubble = childIndex(getChatBubble());
    addChildAt(object, bubble < 0 ? numChildren() : bubble);
}

void WorldPerson::showGroupInvite(const Ref<GroupInvite>& invite) {
    if (!m_room || !invite) return;
    if (m_fMe) return Output::error("grooup invite from self?");
    invite->senderName = getName();
    m_chatBubble->showGroupInvite(
        invite, &m_room->getChatBubbleContainer(),
        {this, [this](const Ref<GroupInvite>& answered, bool fAccepted) {
             const bool fGone = handler() && handler()->replyToInvite(*answered, fAccepted);
             if (!fGone) showGroupInvite(answered);  // to answer it later
         }});
    raise(WorldEvent(WorldEvent::GROUP_INVITE, invite->userid, getChatBubble()));
    if (isAnswerHidden("yes")) m_chatBubble->askFromElsewhere();
}

// He is still being dressed, out of view, or behind a panel of the room. Windows don't count: they are closed again.
bool WorldPerson::isAnswerHidden(const char* button) const {
    const DisplayObject* found = getChatBubble()->childByName(button);
    if (!found || !found->stage()) return true;
    const Rect answer = found->bounds(stage2d());  // nearly as wide as the words above it
    const auto isHidden = [&](Point at) {
        const DisplayObject* hit = stageGlobal()->objectAt(stage2d()->localToGlobal(at));
        return !SpriteStage2d::window().contains(at) || (m_world.contains(hit) && !getChatBubble()->contains(hit));
    };
    const double left = answer.x + 1, right = answer.right() - 1, middle = answer.center().y;
    if (isHidden({left, middle}) || isHidden({right, middle})) return true;
    if (found->name() == "reply") return false;  // words of a whisper let taps through
    const double words = (getChatBubble()->bounds(stage2d()).y + answer.y) / 2;
    return isHidden({left, words}) || isHidden({right, words});
}

// --- what he does ---

void WorldPerson::setAFK(bool fAway) { m_afkBubble->setAFK(fAway); }
void WorldPerson::setActivity(std::optional<PlayerActivity> activity) { m_afkBubble->setPlayerActivity(activity); }
std::optional<PlayerActivity> WorldPerson::getActivity() const { return m_afkBubble->getPlayerActivity(); }

void WorldPerson::setGame(const std::string& game) {
    if (std::exchange(m_game, game) == game) return;
    m_clothing->enableItemAnimation(game.empty());
    m_afkBubble->setGame(game);
}
void WorldPerson::setGamePlaying(const std::string& game) { m_afkBubble->setGame(game); }
void WorldPerson::changeGame() { m_world.onShowGame(true, m_game); }

void WorldPerson::setHelperStatus(bool fHelper) {
    m_fHelper = fHelper;
    m_label->showHelperIcon(fHelper);
}
void WorldPerson::broadcastHelperStatus() {
    if (m_fMe && handler()) handler()->sendHelperStatus(m_fHelper);
}
bool WorldPerson::isInhabitant() const { return !m_fReal || NpcProperties::isInhabitant(m_userid); }

void WorldPerson::setBetAccuracyVisible(bool fVisible) { m_label->showBetAccuracy(fVisible); }

void WorldPerson::setEmoticon(const std::string& url, int itemID) { m_afkBubble->setEmoticon(url, itemID); }
void WorldPerson::broadcastEmote() {
    if (handler() && !m_afkBubble->getEmoticonURL().empty()) {
        handler()->sendEmote(m_afkBubble->getEmoticonURL(), m_afkBubble->getEmoticonID());
    }
}
void WorldPerson::boughtItem(const Item::List& items) { m_afkBubble->showItemBought(items); }

void WorldPerson::updateNPCMarker() {
    if (m_fReal) return;
    const auto& markers = m_person->isMale() ? ClothingHelper::MaleNPCMarkerURLs : ClothingHelper::FemaleNPCMarkerURLs;
    NpcTalks* talks = NpcTalks::current;
    const char* marker =
        !talks                             ? nullptr
        : talks->canStartQuestOf(m_userid) ? "quest"
        : talks->isHelperNPC(m_userid)
            ? "help"
            : nullptr;
    if (marker) {
        m_clothing->enableNPCMarkers(true, Interface::imagePathOffset() + markers.at(marker));
    } else {
        m_clothing->enableNPCMarkers(false);
    }
}

void WorldPerson::showIntroCharmPartyChat() {
    constexpr double kTail = 58;
    const int text = Chance::below(20) == 0 ? 6 : 1 + Chance::below(5);
    auto bubble = addChild(make<SpriteTextBubble>(120, 54, LS("totem_party.received_charm" + std::to_string(text)),
                                                  TextFormat{.font = "FFF_LT65Bold", .size = 14, .color = 0}, kTail));
    const Rect head = getHeadBounds(this).value_or(Rect{0, -m_image->height()});
    bubble->setPosition(head.center().x - kTail, head.y - bubble->height());
    make<TweenHelper>(bubble, "alpha", 1, 0, 1500)->start(2000, true);
}

// --- taps ---

void WorldPerson::onImageClick(MouseEvent& event) {
    if (event.shiftKey()) return;
    event.stopPropagation();  // the floor has no part in it
    onPersonClick();
}

void WorldPerson::onPersonClick(bool fShift) {
    if (fShift || m_fMiniProfileDisabled) return;
    if (NpcTalks::current) NpcTalks::current->updateMiniQuests(*this, "click(person)");
    if (m_fReal) return showMiniProfile();
    startNPCDialog();
    if (handler()) handler()->sendQuestEvent("npc(" + std::to_string(m_userid) + ",talk)");
}

void WorldPerson::startNPCDialog() {
    constexpr double kTop = 40, kRight = 980;
    NpcTalks* talks = NpcTalks::current;
    if (!talks || !m_room) return;
    if (talks->isDisplayingDialog()) return talks->hideDialog();
    QuestHint::registerNpc(m_userid, m_room->name());
    RoomObject& holder = uiContainer();
    Ref<Container> dialogs = as<Container>(Ref<DisplayObject>(holder.childByName("questdialog")));
    if (!dialogs) {
        dialogs = holder.addChild(make<Sprite>());
        dialogs->setName("questdialog");
    }
    const Rect head = getHeadBounds(this).value_or(Rect());
    // The tail ends beside the head; a costume that covers all of him has it somewhere inside.
    const double inside = isWearingAllItem() ? head.width / 4 : 0;
    dialogs->setPosition(head.right() - inside, head.y + (inside ? head.height / 8 : 3 * head.height / 4));
    DisplayObject* dialog = talks->startDialogForNPC(m_userid, *dialogs);
    placeUIContainer();
    if (!dialog) return showMiniProfile();  // with nothing to say he is somebody like others
    m_world.getShellInterface().hideMiniProfile();
    const Rect bounds = dialog->bounds(stage2d());
    if (bounds.y < kTop) dialogs->setY(dialogs->y() + kTop - bounds.y);
    if (bounds.right() > kRight) {
        talks->turnDialog(true);
        dialogs->setX(head.x + inside - dialog->bounds(dialogs.get()).right());
    }
}

// --- his card ---

RoomObject& WorldPerson::uiContainer() {
    if (!m_uiContainer) {
        m_uiContainer = make<RoomObject>();
        setMeant(*m_uiContainer, Meant::Covered);  // it lies over machines and tables, too
    }
    if (m_room && !m_uiContainer->parent()) m_room->addItemXY(m_uiContainer, 0, 0, 0, kCardLayer);
    return *m_uiContainer;
}

// His card goes along as far as it can be seen, and closed.
void WorldPerson::placeUIContainer() {
    if (!m_uiContainer || !m_uiContainer->parent() || m_uiContainer->numChildren() == 0) return;
    Point at = getStagePosition();
    if (const auto card = getCardBounds()) {
        const Rect window = SpriteStage2d::window();
        const Point corner = Point{card->x, card->y} - SpriteStage2d::mapCoordToGlobal(m_uiContainer.get(), {});
        at.x = std::clamp(at.x, window.x - corner.x, window.right() - card->width - corner.x);
        at.y = std::clamp(at.y, kCardTop - corner.y, m_room->getBottomInSight() - card->height - corner.y);
    }
    at = SpriteStage2d::mapCoordToLocal(m_uiContainer->parent(), at);
    m_uiContainer->DisplayObject::setPosition(at.x, at.y);
}

void WorldPerson::showMiniProfile() {
    if (getCardBounds()) return;
    m_world.getShellInterface().showMiniProfile(
        *this, {this, [this](MiniProfile* card) { attachMiniprofile(Ref<DisplayObject>(card)); }});
}

// In the units of the design stage: beside the head, with a line that leads to it. Not behind the chat window, if there
// is room on his other side.
void WorldPerson::attachMiniprofile(const Ref<DisplayObject>& card) {
    constexpr double kGame = 670, kBeside = 15, kFarthest = 240;
    const auto head = getHeadBounds(stage2d());
    if (!card || !m_room || !parent() || !head) return;
    removeMiniProfile();
    const double width = card->width(), height = card->height();
    double x = head->center().x - width / 2, y = head->y - height;
    auto frame = make<Sprite>();
    auto line = frame->addChild(make<Sprite>());
    frame->addChild(card);
    line->graphics().lineStyle(2, Colors::White, 0.8);
    if (!m_person->isHeadOnly()) {
        x = head->right() + kBeside;
        y = std::max(head->y + 25 - height, kCardTop);
        const double left = head->x - kBeside - width;
        // How much of it tools and panels lie before; looks no further once that is enough.
        const auto hiddenAt = [&](double side, int enough) {
            constexpr double kTool = 30;
            int hidden = 0;
            for (double across = 0; across <= width && hidden < enough; across += kTool) {
                for (double down = kTool; down <= height; down += kTool) {
                    const Point place = stage2d()->localToGlobal({side + across, y + down});
                    const DisplayObject* hit = stageGlobal()->objectAt(place);
                    if (hit != stageGlobal() && !m_room->contains(hit)) ++hidden;
                }
            }
            return hidden;
        };
        const auto hiddenInAll = [&](double side) { return hiddenAt(side, std::numeric_limits<int>::max()); };
        int hidden = hiddenInAll(x);
        const bool fLeft = hidden && left >= SpriteStage2d::window().x && !hiddenAt(left, 1);
        const double edge = SpriteStage2d::window().right() - width;
        double farther = 0;  // off a panel at the edge
        for (double step = kBeside; hidden && !fLeft && step < kFarthest && x + step <= edge; step += kBeside) {
            const int less = hiddenAt(x + step, hidden);
            if (less >= hidden) continue;
            hidden = less;
            farther = step;
        }
        // Neither side has room, as beside a shop's goods on a phone: rather over him than behind them.
        const bool fRight = x <= edge || hiddenInAll(std::min(x, edge)) < hiddenInAll(left);
        if (fRight && !fLeft) {
            x = std::min(x + farther, edge);
            line->graphics().moveTo(2, height - 3);
            line->graphics().lineTo(head->right() - x, height + 12);
        } else {
            x = left;
            const double held = !m_game.empty() && x < kGame ? kGame - x : 0;
            x += held;
            line->graphics().moveTo(width - 2 - held, height - 3);
            line->graphics().lineTo(width + 15 - held, height + 12);
        }
    }
    const Point mine = getStagePosition();
    m_miniProfileOffset = {x - mine.x, y - mine.y};
    RoomObject& holder = uiContainer();
    // A card that closes takes the line along.
    card->listen("removed", this, [this, frame = frame.get()](Event& event) {
        if (event.target() != event.currentTarget()) return;
        frame->setVisible(false);
        raise(WorldEvent(WorldEvent::CARD, m_userid));
    });
    m_miniProfile = holder.addChild(frame);
    onChangeScale();
    placeUIContainer();
    raise(WorldEvent(WorldEvent::CARD, m_userid, card));
}

std::optional<Rect> WorldPerson::getCardBounds() const {
    if (!m_miniProfile || !m_miniProfile->stage() || !m_miniProfile->visible()) return std::nullopt;
    return m_miniProfile->bounds(stage2d());
}

// It keeps its size, however near the room is.
void WorldPerson::onChangeScale() {
    if (!m_room) return;
    const Matrix toStage = m_room->matrixTo(stage2d());
    const double scale = toStage.a > 0 ? toStage.a : 1;
    m_chatBubble->setScale(1 / scale, 1 / scale);
    if (!m_miniProfile) return;
    m_miniProfile->setScale(1 / scale);
    m_miniProfile->setPosition(m_miniProfileOffset.x / scale, m_miniProfileOffset.y / scale);
}

void WorldPerson::removeMiniProfile() {
    if (m_miniProfile) m_miniProfile->removeFromParent();
    m_miniProfile = nullptr;
}

void WorldPerson::disableMiniProfile(bool fDisable) {
    m_fMiniProfileDisabled = fDisable;
    m_image->setButtonMode(!fDisable);
    m_image->setTouchable(!fDisable);
    removeMiniProfile();
}

// --- throwing and digging ---

void WorldPerson::throwItem(const std::string& url, Point stage, int count, const std::string& chat,
                            const Callback<void()>& onComplete) {
    if (!m_room || !m_world.getThrowManager()) return;
    const WorldMessageHandler::Throw thrown{.user = m_userid, .url = url, .stage = stage, .count = count, .chat = chat};
    if (m_fMe && handler() && !handler()->sendThrow(thrown)) return;
    m_world.getThrowManager()->throwItem(*this, url, stage, count, onComplete);
}

int WorldPerson::startDig(const std::string& name) {
    if (m_dig || !m_room || !m_room->isDiggingAllowed()) return 0;
    if (m_person->isHeadOnly() || !visible() || !isLoaded() || m_eraseMask) return 0;
    const ClothingItem* shovel = m_clothing->getClothingItemWornAtLocation("holl", true, false);
    if (!shovel || shovel->m_url.find("shovel") == std::string::npos) return 0;
    m_dig = make<DigPrize>();
    m_dig->listen("complete", this, &WorldPerson::onDigComplete);
    m_animations->enable(false);
    m_dig->startDigAnimation(*this, name);
    return shovel->m_id;
}

void WorldPerson::onDigComplete() {
    m_dig = nullptr;
    rotateTo(0.6108652381980153);
    m_animations->enable(true);
    m_animations->startIdle();
}

void WorldPerson::setDigPrize(const DigPrizeNews& prize) {
    if (m_dig) m_dig->setPrize(prize);
}

// --- pets ---

void WorldPerson::addPet(const Ref<Pet>& pet) {
    m_pets.push_back(pet);
    pet->setOwner(m_person);
    pet->setShadow(ArtLibrary::create("kAvatar_shadow"));
    if (parent()) parent()->addChild(pet);
}
void WorldPerson::removePet(const Ref<Pet>& pet) {
    std::erase(m_pets, pet);
    pet->removeFromParent();
}
void WorldPerson::removePets() {
    while (!m_pets.empty()) removePet(Ref<Pet>(m_pets.back()));
}
Pet* WorldPerson::getPet(const std::string& name) const {
    for (const auto& pet : m_pets) {
        if (pet->name() == name) return pet.get();
    }
    return nullptr;
}

// --- pictures ---

Ref<DisplayObject> WorldPerson::getCharacterSnapshot(int mode) const {
    auto copy = make<PersonSnapshot>(*m_person);
    double scale = 1, down = 0;
    if (mode == 1 && isWearingAllItem()) {  // a costume has no head of its own: all of it, small
        const Rect bounds = m_person->localBounds();
        scale = std::clamp(std::min(100 / bounds.width, 100 / bounds.height), 0.4, 1.0);
        down = std::trunc(300 * (1 - scale) - (bounds.height + bounds.y) * scale);
        mode = 0;
    }
    copy->setDisplayMode(unsigned(mode));
    copy->showAt(m_room ? SpriteStage2d::mapCoordToLocal(m_room.get(), {}) : Point(), down, scale);
    return copy;
}

Ref<DisplayObject> WorldPerson::getCharacterBitmap(int mode) const {
    auto copy = make<PersonSnapshot>(*m_person);
    copy->setDisplayMode(unsigned(mode));
    copy->setCameraAngle(0);
    copy->forceEyesOpen(true);
    copy->update();
    const Rect bounds = copy->localBounds();
    const double half = std::max(-bounds.x, bounds.right());
    auto pixels = std::make_shared<Pixels>(
        std::max(int(std::ceil(2 * half)), 1), std::max(int(std::ceil(bounds.height)), 1), 0xFFFFFFFF);
    PixelTools::draw(*pixels, *copy, Matrix::translation(half, -bounds.y));
    copy->destroy();
    auto picture = make<Bitmap>(pixels);
    picture->setPosition(-half, bounds.y);
    return picture;
}

void WorldPerson::saveImageToServer(const Callback<void()>& onDone) { m_person->saveImageToServer(onDone); }

}  // namespace zantalia
