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
#include "client/core/localization/Klocalefont.h"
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

bool WorldPerson::canShowChat() const { return fShowChatOverride_ || (visible() && image_->isPersonImageLoaded()); }
bool WorldPerson::isHeadInCostume() const { return person_->isHeadOnly() && isWearingAllItem(); }

void WorldPerson::showBubble(const std::string& text, int kind, const std::string& format) {
    afkBubble_->setAFK(false);
    if (!room_) return;
    if (fReal_ && kind == ChatBubble::kChatTypeNormal && !image_->isPersonImageLoaded() && !fShowChatOverride_) {
        saidUnseen_.emplace_back(text, format);
        return;
    }
    if (chatBubble_->show(text, kind, &room_->getChatBubbleContainer(), format)) {
        raise(WorldEvent(WorldEvent::CHAT, userid_, getChatBubble()));
    }
    if (kind == ChatBubble::kChatTypeWhisper && isAnswerHidden("reply")) chatBubble_->leaveWhispers();
}

void WorldPerson::hideBubble() { chatBubble_->hide(); }

ChatBubble* WorldPerson::getChatBubble() const { return chatBubble_->getBubble(); }

void WorldPerson::setChatBubble(int kind, int offsetX, int offsetY) {
    chatBubble_->setChatBubble(kind, offsetX, offsetY);
    afkBubble_->setOffset(0, kind >= WorldChatBubble::KchatbubbleAbsolute ? 0 : offsetY);
    afkBubble_->updatePosition();
}

void WorldPerson::addChildUnderChatBubble(const Ref<DisplayObject>& object) {
    const int bubble = childIndex(getChatBubble());
    addChildAt(object, bubble < 0 ? numChildren() : bubble);
}

void WorldPerson::showGroupInvite(const Ref<GroupInvite>& invite) {
    if (!room_ || !invite) return;
    if (fMe_) return Output::error("grooup invite from self?");
    invite->senderName = getName();
    chatBubble_->showGroupInvite(
        invite, &room_->getChatBubbleContainer(),
        {this, [this](const Ref<GroupInvite>& answered, bool fAccepted) {
             const bool fGone = handler() && handler()->replyToInvite(*answered, fAccepted);
             if (!fGone) showGroupInvite(answered);  // to answer it later
         }});
    raise(WorldEvent(WorldEvent::GROUP_INVITE, invite->userid, getChatBubble()));
    askInSight();
}

void WorldPerson::askInSight() {
    if (isAnswerHidden("yes")) chatBubble_->askFromElsewhere();
}

// He is still being dressed, out of view, or behind a panel of the room. Windows don't count: they are closed again.
bool WorldPerson::isAnswerHidden(const char* button) const {
    const DisplayObject* found = getChatBubble()->childByName(button);
    if (!found || !found->stage()) return true;
    const Rect answer = found->bounds(stage2d());  // nearly as wide as the words above it
    const auto isHidden = [&](Point at) {
        const DisplayObject* hit = stageGlobal()->objectAt(stage2d()->localToGlobal(at));
        return !SpriteStage2d::window().contains(at) || (world_.contains(hit) && !getChatBubble()->contains(hit));
    };
    const double left = answer.x + 1, right = answer.right() - 1, middle = answer.center().y;
    if (isHidden({left, middle}) || isHidden({right, middle})) return true;
    if (found->name() == "reply") return false;  // words of a whisper let taps through
    const double words = (getChatBubble()->bounds(stage2d()).y + answer.y) / 2;
    return isHidden({left, words}) || isHidden({right, words});
}

// --- what he does ---

void WorldPerson::setAFK(bool fAway) { afkBubble_->setAFK(fAway); }
void WorldPerson::setActivity(std::optional<PlayerActivity> activity) { afkBubble_->setPlayerActivity(activity); }
std::optional<PlayerActivity> WorldPerson::getActivity() const { return afkBubble_->getPlayerActivity(); }

void WorldPerson::setGame(const std::string& game) {
    if (std::exchange(game_, game) == game) return;
    clothing_->enableItemAnimation(game.empty());
    afkBubble_->setGame(game);
}
void WorldPerson::setGamePlaying(const std::string& game) { afkBubble_->setGame(game); }
void WorldPerson::changeGame() { world_.onShowGame(true, game_); }

void WorldPerson::setHelperStatus(bool fHelper) {
    fHelper_ = fHelper;
    label_->showHelperIcon(fHelper);
}
void WorldPerson::broadcastHelperStatus() {
    if (fMe_ && handler()) handler()->sendHelperStatus(fHelper_);
}
bool WorldPerson::isInhabitant() const { return !fReal_ || NpcProperties::isInhabitant(userid_); }

void WorldPerson::setBetAccuracyVisible(bool fVisible) { label_->showBetAccuracy(fVisible); }

void WorldPerson::setEmoticon(const std::string& url, int itemID) { afkBubble_->setEmoticon(url, itemID); }
void WorldPerson::broadcastEmote() {
    if (handler() && !afkBubble_->getEmoticonURL().empty()) {
        handler()->sendEmote(afkBubble_->getEmoticonURL(), afkBubble_->getEmoticonID());
    }
}
void WorldPerson::boughtItem(const Item::List& items) { afkBubble_->showItemBought(items); }

void WorldPerson::updateNPCMarker() {
    if (fReal_) return;
    const auto& markers = person_->isMale() ? ClothingHelper::MaleNPCMarkerURLs : ClothingHelper::FemaleNPCMarkerURLs;
    NpcTalks* talks = NpcTalks::current;
    const char* marker =
        !talks                            ? nullptr
        : talks->canStartQuestOf(userid_) ? "quest"
        : talks->isHelperNPC(userid_)
            ? "help"
            : nullptr;
    if (marker) {
        clothing_->enableNPCMarkers(true, Interface::imagePathOffset() + markers.at(marker));
    } else {
        clothing_->enableNPCMarkers(false);
    }
}

void WorldPerson::showIntroCharmPartyChat() {
    constexpr double kTail = 58;
    const int text = Chance::below(20) == 0 ? 6 : 1 + Chance::below(5);
    auto bubble = addChild(make<SpriteTextBubble>(
        120, 54, LS("totem_party.received_charm" + std::to_string(text)),
        TextFormat{.font = Klocalefont::BOLD, .size = 14, .color = 0}, kTail));
    const Rect head = getHeadBounds(this).value_or(Rect{0, -image_->height()});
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
    if (fShift || fMiniProfileDisabled_) return;
    if (NpcTalks::current) NpcTalks::current->updateMiniQuests(*this, "click(person)");
    if (fReal_) return showMiniProfile();
    startNPCDialog();
    if (handler()) handler()->sendQuestEvent("npc(" + std::to_string(userid_) + ",talk)");
}

void WorldPerson::startNPCDialog() {
    constexpr double kTop = 40, kRight = 980;
    NpcTalks* talks = NpcTalks::current;
    if (!talks || !room_) return;
    if (talks->isDisplayingDialog()) return talks->hideDialog();
    QuestHint::registerNpc(userid_, room_->name());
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
    DisplayObject* dialog = talks->startDialogForNPC(userid_, *dialogs);
    placeUIContainer();
    if (!dialog) return showMiniProfile();  // with nothing to say he is somebody like others
    world_.getShellInterface().hideMiniProfile();
    const Rect bounds = dialog->bounds(stage2d());
    if (bounds.y < kTop) dialogs->setY(dialogs->y() + kTop - bounds.y);
    if (bounds.right() > kRight) {
        talks->turnDialog(true);
        dialogs->setX(head.x + inside - dialog->bounds(dialogs.get()).right());
    }
}

// --- his card ---

RoomObject& WorldPerson::uiContainer() {
    if (!uiContainer_) {
        uiContainer_ = make<RoomObject>();
        setMeant(*uiContainer_, Meant::Covered);  // it lies over machines and tables, too
    }
    if (room_ && !uiContainer_->parent()) room_->addItemXY(uiContainer_, 0, 0, 0, kCardLayer);
    return *uiContainer_;
}

// His card and what he says go along with him as far as they can be seen, and closed.
void WorldPerson::placeUIContainer() {
    if (!uiContainer_ || !uiContainer_->parent() || uiContainer_->numChildren() == 0) return;
    Point at = getStagePosition();
    std::optional<Rect> card = getCardBounds();
    const auto* talk = dynamic_cast<const Container*>(uiContainer_->childByName("questdialog"));
    if (!card && talk && talk->numChildren()) card = talk->bounds(stage2d());
    if (card) {
        const Rect window = SpriteStage2d::window();
        const Point corner = Point{card->x, card->y} - SpriteStage2d::mapCoordToGlobal(uiContainer_.get(), {});
        at.x = std::clamp(at.x, window.x - corner.x, window.right() - card->width - corner.x);
        at.y = std::clamp(at.y, kCardTop - corner.y, room_->getBottomInSight() - card->height - corner.y);
    }
    at = SpriteStage2d::mapCoordToLocal(uiContainer_->parent(), at);
    uiContainer_->DisplayObject::setPosition(at.x, at.y);
}

void WorldPerson::showMiniProfile() {
    if (getCardBounds()) return;
    world_.getShellInterface().showMiniProfile(
        *this, {this, [this](MiniProfile* card) { attachMiniprofile(Ref<DisplayObject>(card)); }});
}

// In the units of the design stage: beside the head, with a line that leads to it. Not behind the chat window, if there
// is room on his other side.
void WorldPerson::attachMiniprofile(const Ref<DisplayObject>& card) {
    constexpr double kGame = 670, kBeside = 15, kFarthest = 240;
    const auto head = getHeadBounds(stage2d());
    if (!card || !room_ || !parent() || !head) return;
    removeMiniProfile();
    const double width = card->width(), height = card->height();
    double x = head->center().x - width / 2, y = head->y - height;
    auto frame = make<Sprite>();
    auto line = frame->addChild(make<Sprite>());
    frame->addChild(card);
    line->graphics().lineStyle(2, Colors::White, 0.8);
    if (!person_->isHeadOnly()) {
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
                    if (hit != stageGlobal() && !room_->contains(hit)) ++hidden;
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
        // Neither side has room, as beside a shop's goods on a phone: the card lies rather over him than behind them.
        const bool fRight = x <= edge || hiddenInAll(std::min(x, edge)) < hiddenInAll(left);
        if (fRight && !fLeft) {
            x = std::min(x + farther, edge);
            line->graphics().moveTo(2, height - 3);
            line->graphics().lineTo(head->right() - x, height + 12);
        } else {
            x = left;
            const double held = !game_.empty() && x < kGame ? kGame - x : 0;
            x += held;
            line->graphics().moveTo(width - 2 - held, height - 3);
            line->graphics().lineTo(width + 15 - held, height + 12);
        }
    }
    const Point mine = getStagePosition();
    miniProfileOffset_ = {x - mine.x, y - mine.y};
    RoomObject& holder = uiContainer();
    // A card that closes takes the line along.
    card->listen("removed", this, [this, frame = frame.get()](Event& event) {
        if (event.target() != event.currentTarget()) return;
        frame->setVisible(false);
        raise(WorldEvent(WorldEvent::CARD, userid_));
    });
    miniProfile_ = holder.addChild(frame);
    onChangeScale();
    placeUIContainer();
    raise(WorldEvent(WorldEvent::CARD, userid_, card));
}

std::optional<Rect> WorldPerson::getCardBounds() const {
    if (!miniProfile_ || !miniProfile_->stage() || !miniProfile_->visible()) return std::nullopt;
    return miniProfile_->bounds(stage2d());
}

// Words, name and card keep their size, however near the room is.
void WorldPerson::onChangeScale() {
    if (!room_) return;
    const Matrix toStage = room_->matrixTo(stage2d());
    const double scale = toStage.a > 0 ? toStage.a : 1;
    chatBubble_->setScale(1 / scale, 1 / scale);
    label_->refresh(player_, localName_);
    if (!miniProfile_) return;
    miniProfile_->setScale(1 / scale);
    miniProfile_->setPosition(miniProfileOffset_.x / scale, miniProfileOffset_.y / scale);
}

void WorldPerson::removeMiniProfile() {
    if (miniProfile_) miniProfile_->removeFromParent();
    miniProfile_ = nullptr;
}

void WorldPerson::disableMiniProfile(bool fDisable) {
    fMiniProfileDisabled_ = fDisable;
    image_->setButtonMode(!fDisable);
    image_->setTouchable(!fDisable);
    removeMiniProfile();
}

// --- throwing and digging ---

void WorldPerson::throwItem(const std::string& url, Point stage, int count, const std::string& chat,
                            const Callback<void()>& onComplete) {
    if (!room_ || !world_.getThrowManager()) return;
    const WorldMessageHandler::Throw thrown{.user = userid_, .url = url, .stage = stage, .count = count, .chat = chat};
    if (fMe_ && handler() && !handler()->sendThrow(thrown)) return;
    world_.getThrowManager()->throwItem(*this, url, stage, count, onComplete);
}

int WorldPerson::startDig(const std::string& name) {
    if (dig_ || !room_ || !room_->isDiggingAllowed()) return 0;
    if (person_->isHeadOnly() || !visible() || !isLoaded() || eraseMask_) return 0;
    const ClothingItem* shovel = clothing_->getClothingItemWornAtLocation("holl", true, false);
    if (!shovel || shovel->url_.find("shovel") == std::string::npos) return 0;
    dig_ = make<DigPrize>();
    dig_->listen("complete", this, &WorldPerson::onDigComplete);
    animations_->enable(false);
    dig_->startDigAnimation(*this, name);
    return shovel->id_;
}

void WorldPerson::onDigComplete() {
    dig_ = nullptr;
    rotateTo(0.6108652381980153);
    animations_->enable(true);
    animations_->startIdle();
}

void WorldPerson::setDigPrize(const DigPrizeNews& prize) {
    if (dig_) dig_->setPrize(prize);
}

// --- pets ---

void WorldPerson::addPet(const Ref<Pet>& pet) {
    pets_.push_back(pet);
    pet->setOwner(person_);
    pet->setShadow(ArtLibrary::create("kAvatar_shadow"));
    if (parent()) parent()->addChild(pet);
}
void WorldPerson::removePet(const Ref<Pet>& pet) {
    std::erase(pets_, pet);
    pet->removeFromParent();
}
void WorldPerson::removePets() {
    while (!pets_.empty()) removePet(Ref<Pet>(pets_.back()));
}
Pet* WorldPerson::getPet(const std::string& name) const {
    for (const auto& pet : pets_) {
        if (pet->name() == name) return pet.get();
    }
    return nullptr;
}

// --- pictures ---

Ref<DisplayObject> WorldPerson::getCharacterSnapshot(int mode) const {
    auto copy = make<PersonSnapshot>(*person_);
    double scale = 1, down = 0;
    if (mode == 1 && isWearingAllItem()) {  // a costume has no head of its own: all of it, small
        const Rect bounds = person_->localBounds();
        scale = std::clamp(std::min(100 / bounds.width, 100 / bounds.height), 0.4, 1.0);
        down = std::trunc(300 * (1 - scale) - (bounds.height + bounds.y) * scale);
        mode = 0;
    }
    copy->setDisplayMode(unsigned(mode));
    copy->showAt(room_ ? SpriteStage2d::mapCoordToLocal(room_.get(), {}) : Point(), down, scale);
    return copy;
}

Ref<DisplayObject> WorldPerson::getCharacterBitmap(int mode) const {
    auto copy = make<PersonSnapshot>(*person_);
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

void WorldPerson::saveImageToServer(const Callback<void()>& onDone) { person_->saveImageToServer(onDone); }

}  // namespace zantalia
