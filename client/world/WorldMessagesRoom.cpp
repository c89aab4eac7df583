#include <algorithm>

#include "client/avatar/WorldPerson.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/HelperString.h"
#include "client/core/helpers/URLHelper.h"
#include "client/core/helpers/Utf.h"
#include "client/model/CacheFriends.h"
#include "client/model/GoldenKey.h"
#include "client/model/GroupInvite.h"
#include "client/model/Item.h"
#include "client/model/Pcache.h"
#include "client/protocol/MsgSource.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomActions.h"
#include "client/rooms/ThrowManager.h"
#include "client/ui/SpriteStage2d.h"
#include "client/world/DanceOff.h"
#include "client/world/PlayerActivity.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldMessageHandler.h"
#include "client/world/WorldShellInterface.h"
#include "client/world/seasons/Seasons.h"

namespace zantalia {

static constexpr char kNameMark = 27;  // around names of people who are here
static constexpr int kNoSlotPriority = 65535;
static constexpr int kWornOutfit = 100;

enum BubbleKind { kBubbleSpeech = 0, kBubbleWhisper = 2, kBubbleNpc = 3 };

// --- chat ---

// Only the first place is looked at, and it must stand alone.
static void markName(std::string& text, const std::string& name) {
    std::size_t begin = name.empty() ? text.npos : text.find(name);
    if (begin == text.npos) return;
    auto isSpace = [](char c) { return c == ' ' || (c >= 9 && c <= 11) || c == 13; };
    std::size_t end = begin + name.size();
    if ((begin > 0 && !isSpace(text[begin - 1])) || (end < text.size() && !isSpace(text[end]))) return;
    text.insert(end, 1, kNameMark);
    text.insert(begin, 1, kNameMark);
}

// As long as somebody can type it; what came may be longer.
static std::string lineOf(const std::string& text) {
    constexpr int kLongest = 128;
    return std::string(utf16Prefix(text, kLongest));
}

void WorldMessageHandler::receivedChat(const MessageBody& body) {
    Ref<WorldPerson> speaker = person(body);
    std::string text = body.getString(Tag::kTagText);
    if (!speaker || text.empty() || CacheFriends::fMeBlocking(speaker->getUserID()) || fSwitchingRooms_) return;
    if (speaker->isMe()) world_.doCheat(text);
    if (speaker->isReal()) text = lineOf(text);
    for (const Ref<WorldPerson>& present : world_.getPeople()) markName(text, present->getName());
    if (speaker->isReal()) {
        speaker->showBubble(text, kBubbleSpeech, body.getString(Tag::kTagFormat));
    } else {
        speaker->showBubble(text, kBubbleNpc);
    }
}

void WorldMessageHandler::receivedWhisperChat(const MessageBody& body) {
    WorldPerson* speaker = person(body);
    const std::string text = lineOf(body.getString(Tag::kTagText));
    if (speaker && !text.empty()) speaker->showBubble(text, kBubbleWhisper, body.getString(Tag::kTagFormat));
}

void WorldMessageHandler::sendChat(std::int32_t user, const std::string& text, const std::string& format) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageChat);
    message->addInteger(Tag::kTagUser, user);
    message->addString(Tag::kTagText, text);
    message->addString(Tag::kTagFormat, format);
    sendMessage(*message);
}

void WorldMessageHandler::logChat(std::int32_t user, const std::string& text) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageChat);
    message->addInteger(Tag::kTagUser, user);
    message->addString(Tag::kTagText, text);
    world_.getShellInterface().sendToShell(*message);
}

void WorldMessageHandler::receivedInvite(Message& message) {
    Ref<GroupInvite> invite = runtime::make<GroupInvite>();
    invite->readFromMessage(message.getBody());
    if (WorldPerson* sender = world_.getPerson(invite->getSender())) sender->showGroupInvite(invite);
}

void WorldMessageHandler::replyToInvite(const GroupInvite& invite, bool fAccept) {
    sendMessage(*invite.createReplyMessage(fAccept));
}

void WorldMessageHandler::receivedErrorMessage(const MessageBody& body) {
    setLastError(body.getString(Tag::kTagText));
}

// --- activity points ---

void WorldMessageHandler::receivedRoomActivity(const MessageBody& body) {
    if (isMe(body.getInteger(Tag::kTagUser))) activityPoints_ = body.getInteger(Tag::kTagScore);
}

void WorldMessageHandler::sendRoomActivity(int pointsToAdd) {
    activityPoints_ += pointsToAdd;
    Ref<Message> message = createMessage(MsgTag::kTagMessageRoomActivity);
    message->addInteger(Tag::kTagUser, userID_);
    message->addInteger(Tag::kTagScore, activityPoints_);
    sendMessage(*message);
}

// --- slots ---

void WorldMessageHandler::receivedSlots(const MessageBody& body) {
    Room* room = world_.getRoom();
    for (int slot = 0; slot < body.getNumberChildren(); ++slot) {
        const MessageBody& child = *body.getChild(slot);
        if (child.getTag() != Tag::kTagSlot) continue;
        bool fTaken = child.getBoolean(Tag::kTagStatus);
        if (WorldPerson* holder = fTaken ? person(child) : nullptr) holder->setLoadPriority(slot);
        if (room) room->setSlotStatus(slot, child.getInteger(Tag::kTagUser), fTaken);
    }
    world_.prioritizeLoadingOrder();
    fSlotsKnown_ = true;
    takePositionSlot();
}

// Once the player's avatar is here and the room's slots are known, whichever comes last.
void WorldMessageHandler::takePositionSlot() {
    WorldPerson* me = world_.getMe();
    if (fSlotsKnown_ && me && world_.getRoom()) world_.getRoom()->getPositionSlot(*me);
}

void WorldMessageHandler::receivedSlotChange(const MessageBody& body) {
    int slot = body.getInteger(Tag::kTagSlot);
    bool fTaken = body.getBoolean(Tag::kTagStatus);
    if (WorldPerson* who = person(body)) who->setLoadPriority(fTaken ? slot : kNoSlotPriority);
    world_.prioritizeLoadingOrder();
    Room* room = world_.getRoom();
    if (!room) return;
    if (!room->setSlotStatus(slot, body.getInteger(Tag::kTagUser), fTaken)) releaseSlot(slot);
    if (!fTaken) takePositionSlot();
}

static Ref<Message> slotChange(int slot, std::int32_t user, bool fTake) {
    Ref<Message> message = Message::makeMessage(MsgTag::kTagMessageSlotChange);
    message->addInteger(Tag::kTagSlot, slot);
    message->addInteger(Tag::kTagUser, user);
    message->addBoolean(Tag::kTagTake, fTake);
    return message;
}
void WorldMessageHandler::requestSlot(int slot) {
    sendMessage(*slotChange(slot, userID_, true));
}
void WorldMessageHandler::releaseSlot(int slot) {
    sendMessage(*slotChange(slot, userID_, false));
}

// --- what people tell the room ---

Ref<Message> WorldMessageHandler::echo(std::int32_t user, const std::string& kind) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageEcho);
    message->addInteger(Tag::kTagUser, user);
    message->addString(Tag::kTagText, kind);
    return message;
}

void WorldMessageHandler::echoMessage(Message& inner) {
    Ref<Message> message = echo(userID_, "message");
    message->addChild(inner.getBody().share());
    sendMessage(*message);
}

void WorldMessageHandler::wearSpecialItem(std::int32_t user, const std::string& url, const std::string& location) {
    sendMessage(*echo(user, "wearSpecial:" + url + "," + location));
}
void WorldMessageHandler::removeSpecialItem(std::int32_t user, const std::string& url) {
    sendMessage(*echo(user, "removeSpecial:" + url));
}

void WorldMessageHandler::sendEmote(const std::string& url, std::int32_t itemid) {
    Ref<Message> message = echo(userID_, "emote");
    message->addInteger(Tag::kTagID, itemid);
    message->addString(Tag::kTagURL, url);
    sendMessage(*message);
}

void WorldMessageHandler::sendHelperStatus(bool fHelper) {
    Ref<Message> message = echo(userID_, "helper");
    message->addBoolean(Tag::kTagStatus, fHelper);
    sendMessage(*message);
}

void WorldMessageHandler::sendThrow(const Throw& thrown) {
    Ref<Message> message = echo(thrown.user, thrown.fToAll          ? "throwAll"
                                             : thrown.fForceDisplay ? "throw_force"
                                                                    : "throw");
    message->addString(Tag::kTagURL, thrown.url);
    const runtime::Point inRoom = SpriteStage2d::mapCoordToLocal(world_.getRoom(), thrown.stage);
    message->addInteger(Tag::kTagDestX, int(inRoom.x));
    message->addInteger(Tag::kTagDestY, int(inRoom.y));
    message->addInteger(Tag::kTagTotal, thrown.count);
    if (!thrown.chat.empty()) message->addString(Tag::kTagChat, thrown.chat);
    sendMessage(*message);
}

// Other players choose these addresses. What lies elsewhere than the rooms' own pictures would tell a stranger who is
// here, and show what he likes.
static bool isBelowImages(std::string address) {
    const std::string images = Interface::imagePathOffset();
    const bool fWhole = !images.empty() && address.starts_with(images);
    address = URLHelper::decode(fWhole ? address.substr(images.size()) : address);
    return address.find("..") == address.npos && address.find('\\') == address.npos &&
           (fWhole || (address.find(':') == address.npos && !address.starts_with('/')));
}

static bool leadElsewhere(const MessageBody& body) {
    for (Tag tag : {Tag::kTagURL, Tag::kTagAnimation, Tag::kDBItemURL, Tag::kDBURL}) {
        if (!isBelowImages(std::string(body.viewString(tag)))) return true;
    }
    return std::ranges::any_of(body.children(), [](const MessageBody* child) { return leadElsewhere(*child); });
}

bool WorldMessageHandler::isTrusted(const Message& message) {
    constexpr MsgTag kByPlayers[] = {MsgTag::kTagMessageEcho, MsgTag::kTagMessageStartAnimation,
                                     MsgTag::kTagMessageTryClothes};
    return std::ranges::find(kByPlayers, message.getTag()) == std::end(kByPlayers) || !leadElsewhere(message.getBody());
}

void WorldMessageHandler::receivedEcho(Message& message) {
    const MessageBody& body = message.getBody();
    std::string kind = body.getString(Tag::kTagText);
    std::int32_t userid = body.getInteger(Tag::kTagUser);
    if (kind == "message") {
        // Any player could put any message in here. Clients send only what they wear themselves.
        MessageBody* inner = body.getChild(0);
        if (inner && MsgTag::makeTag(inner->getTagValue()) == MsgTag::kTagMessageGetDefaultOutfit &&
            inner->getInteger(Tag::kTagSlot) == kWornOutfit && inner->getInteger(Tag::kTagUser) == userid) {
            handleMessage(*Message::makeMessageFromBody(inner->share()));
        }
        return;
    }
    Ref<WorldPerson> who = world_.getPerson(userid);
    if (!who) return;
    if (kind.starts_with("throw")) return receivedThrow(*who, kind, body);
    if (kind == "game-activity") {
        if (body.getBoolean(Tag::kTagStatus)) {
            who->setGamePlaying(body.getString(Tag::kTagGameName));
            who->setActivity(PlayerActivity::kPlayingGame);
        } else if (who->getActivity() == PlayerActivity::kPlayingGame) {
            who->setActivity(PlayerActivity::kNone);
        }
        return;
    }
    if (kind == "helper") return who->setHelperStatus(body.getBoolean(Tag::kTagStatus));

    if (who->isMe()) return;  // he did it himself
    if (kind == "emote") return who->setEmoticon(body.getString(Tag::kTagURL), body.getInteger(Tag::kTagID));
    if (kind.starts_with("wearSpecial") || kind.starts_with("removeSpecial")) return receivedSpecialItem(*who, kind);
    if (kind.size() > 5 && kind.starts_with("chat")) {
        return who->showBubble(lineOf(kind.substr(5)), who->isReal() ? kBubbleSpeech : kBubbleNpc);
    }
    MessageBody* prize = kind == "digPrize" ? body.getChildByTag(Tag::kTagPrize) : nullptr;
    if (prize) who->readDigPrizeFromMessage(*prize);
}

void WorldMessageHandler::receivedThrow(WorldPerson& thrower, const std::string& kind, const MessageBody& body) {
    std::string url = body.getString(Tag::kTagURL);
    runtime::Point room(body.getInteger(Tag::kTagDestX), body.getInteger(Tag::kTagDestY));
    if (kind == "throwAll") {
        if (!thrower.isMe() && world_.getInterface()) {
            world_.getInterface()->throwFood(thrower.getUserID(), body.getInteger(Tag::kTagID), url);
        }
    } else if (!thrower.isMe() || kind == "throw_force") {
        world_.getThrowManager()->throwItem(thrower, url, SpriteStage2d::mapCoordToGlobal(world_.getRoom(), room),
                                            std::clamp(body.getInteger(Tag::kTagTotal), 1, 10));
    }
    const std::string chat = lineOf(body.getString(Tag::kTagChat));
    if (!chat.empty()) thrower.showBubble(chat, kBubbleSpeech);
}

// "wearSpecial:URL,LOCATION" with a duration perhaps, "removeSpecial:URL".
void WorldMessageHandler::receivedSpecialItem(WorldPerson& person, const std::string& kind) {
    static constexpr std::size_t wear = 12, remove = 14;
    if (kind.starts_with("removeSpecial")) {
        return person.removeItem(kind.size() > remove ? kind.substr(remove) : "");
    }
    std::vector<std::string> pieces = HelperString::split(kind.size() > wear ? kind.substr(wear) : "", ',');
    pieces.resize(3);
    std::string url = HelperString::trim(pieces[0]);
    if (!url.empty() && isBelowImages(url)) {
        person.addSpecialItem(url, HelperString::trim(pieces[1]), std::atoi(pieces[2].c_str()));
    }
}

void WorldMessageHandler::receivedAFK(const MessageBody& body) {
    if (WorldPerson* who = person(body)) who->setAFK(body.getBoolean(Tag::kTagStatus));
}
void WorldMessageHandler::receivedPlayerActivity(const MessageBody& body) {
    if (WorldPerson* who = person(body)) who->setActivity(PlayerActivity::fromValue(body.getInteger(Tag::kTagAction)));
}

// --- the room and the player ---

void WorldMessageHandler::receivedGetCandidates() {
    world_.getThrowManager()->removeThrownItems();
}

void WorldMessageHandler::receivedLevelUp(const MessageBody& body) {
    WorldPerson* me = world_.getMe();
    if (me && me->getPlayer()) me->getPlayer()->lockedFeatures = body.getLong(Tag::kDBLockedFeatures);
}

void WorldMessageHandler::receivedEvent(const MessageBody& body) {
    static constexpr int bought = 2;
    WorldPerson* who = person(body);
    if (!who || body.getInteger(Tag::kTagType) != bought || !body.hasChildren()) return;
    Item::List items;
    for (MessageBody* child : body.children()) {
        Ref<Item> item = runtime::make<Item>();
        item->readFromMessage(*child);
        items.push_back(item);
    }
    who->boughtItem(items);
}

void WorldMessageHandler::requestSystemInfo() {
    sendMessage(*createMessage(MsgTag::kTagMessageGetSystemInfo));
}

void WorldMessageHandler::receivedSystemInfo(const MessageBody& body) {
    double time = body.getLong(Tag::kTagTime).toNumber();
    if (world_.getRoom() && world_.getRoom()->roomActions()) {
        world_.getRoom()->updateServerTime(time);
    } else {
        RoomActions::setServerTime(time);
    }
    Seasons::onServerTime(world_, time);
}

void WorldMessageHandler::removeExpiredItems() {
    sendMessage(*createMessage(MsgTag::kTagMessageRemoveExpired));
}

void WorldMessageHandler::startTimedEvent(int id, bool fReplace, int duration, const std::string& details) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageStartTimed);
    message->addInteger(Tag::kTagID, id);
    message->addBoolean(Tag::kTagReplace, fReplace);
    message->addInteger(Tag::kTagDuration, duration);
    message->addString(Tag::kTagDetails, details);
    sendMessage(*message);
}
void WorldMessageHandler::stopTimedEvent(int id) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageStopTimed);
    message->addInteger(Tag::kTagID, id);
    sendMessage(*message);
}
void WorldMessageHandler::requestTimedEvents() {
    sendMessage(*createMessage(MsgTag::kTagMessageTimedEvent));
}

void WorldMessageHandler::sendChangeGame(const std::string& game) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageChangeGame);
    message->addString(Tag::kTagGameName, game);
    sendMessage(*message);
}
void WorldMessageHandler::sendBoardState(int score, int level, const std::string& stats) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageBoardState);
    message->addInteger(Tag::kTagScore, score);
    message->addInteger(Tag::kTagLevel, level);
    if (!stats.empty()) message->addString(Tag::kTagStats, stats);
    sendMessage(*message);
}

// --- earned items and crews ---

void WorldMessageHandler::earnItem(std::int32_t item, int kearnitem, ItemEarned onEarned) {
    if (onEarned) {
        if (!earnCallbacks_) earnCallbacks_.emplace();
        (*earnCallbacks_)[item] = std::move(onEarned);
    }
    Ref<Message> message = createMessage(MsgTag::kTagMessageEarnItem, MsgSource::kSourceWorldClient);
    message->addInteger(Tag::kTagItem, item);
    message->addInteger(Tag::kTagEvent, kearnitem);
    message->addInteger(Tag::kTagDetails, 0);
    sendMessage(*message);
}

void WorldMessageHandler::receivedEarnItem(const MessageBody& body) {
    int status = body.getInteger(Tag::kTagStatus);
    if (!earnCallbacks_) {
        if (status == 0) requestAnimations(userID_);  // it may have been one
        return;
    }
    auto waiting = earnCallbacks_->extract(body.getInteger(Tag::kTagItem));
    if (waiting) waiting.mapped()(status, body.getLong(Tag::kTagNext));
}

void WorldMessageHandler::sendDanceOffStatus(std::int32_t user, int status) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageDanceOffStatus);
    message->addInteger(Tag::kTagUser, user);
    message->addInteger(Tag::kTagAction, status);
    sendMessage(*message);
}
void WorldMessageHandler::sendDanceOffMove(const std::string& animation, std::int32_t item) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageDanceOffMove);
    message->addString(Tag::kTagAnimation, animation);
    message->addInteger(Tag::kTagItem, item);
    sendMessage(*message);
}
void WorldMessageHandler::sendRequestPlayerRecord(int sort) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageGetTopPlayerRecord);
    message->addInteger(Tag::kTagSort, sort);
    ask(*message);
}

void WorldMessageHandler::receivedPlayerRecord(const MessageBody& body) {
    world_.getDanceOff().readRecordFromMessage(body);
}
void WorldMessageHandler::receivedDanceOffStatus(const MessageBody& body) {
    world_.getDanceOff().readStatusFromMessage(body);
}
void WorldMessageHandler::receivedDanceOffResult(const MessageBody& body) {
    world_.getDanceOff().readResultFromMessage(body);
}

// --- golden keys ---

void WorldMessageHandler::receivedGoldenKeyAvailable(const MessageBody& body) {
    goldenKeyGrabID_ = body.getInteger(Tag::kTagID);
    if (GoldenKey::getInstance().getKeyID()) return showGoldenKey();
    sendMessage(*createMessage(MsgTag::kTagMessageGetGoldenKey));
}

// The shell has read what key it is.
void WorldMessageHandler::showGoldenKey() {
    const GoldenKey& key = GoldenKey::getInstance();
    if (!goldenKeyGrabID_ || !key.getKeyID() || !key.getItem() || !world_.getRoom()) return;
    world_.getRoom()->addGoldenKey(key.getItem()->getInventoryImageURL());
}

void WorldMessageHandler::grabGoldenKey() {
    Ref<Message> message = createMessage(MsgTag::kTagMessageGrabGoldenKey);
    message->addInteger(Tag::kTagID, goldenKeyGrabID_);
    sendMessage(*message);
}

void WorldMessageHandler::receivedGrabGoldenKey(const MessageBody& body) {
    if (world_.getRoom()) world_.getRoom()->removeGoldenKey();
    GoldenKey& key = GoldenKey::getInstance();
    if (body.getInteger(Tag::kTagStatus) != 0 || !isMe(body.getInteger(Tag::kTagUser)) || !key.getKeyID()) return;
    Ref<Message> message = createMessage(MsgTag::kTagMessageUpdateGoldenKey);
    message->addInteger(Tag::kDBStatus, int(GoldenKey::kStatusPickedUp));
    message->addLong(Tag::kDBKeyID, *key.getKeyID());
    world_.getShellInterface().sendToServerFromShell(*message);
    key.updateStatus(GoldenKey::kStatusPickedUp);
}

// --- crews ---

void WorldMessageHandler::createCrew(const std::string& name, CrewCreated onCreated) {
    static constexpr int found = 1, price = 50;
    crewCallback_ = std::move(onCreated);
    Ref<Message> message = createMessage(MsgTag::kTagMessageCrewAdmin);
    message->addInteger(Tag::kTagAction, found);
    message->addString(Tag::kTagName, name);
    message->addInteger(Tag::kTagCash, price);
    world_.getShellInterface().sendToServerFromShell(*message);
}

void WorldMessageHandler::receivedCrewAdmin(const MessageBody& body) {
    int status = body.getInteger(Tag::kTagStatus);
    std::int32_t crew = body.getInteger(Tag::kTagUser);
    Player* me = Pcache::playerMe();
    if (status == 0 && me) me->crewID = crew;
    if (body.getInteger(Tag::kTagAction) == 1) std::exchange(crewCallback_, nullptr)(status, crew);
}

void WorldMessageHandler::sendIsAvatarNameOK(const std::string& name) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageIsAvatarNameOK);
    message->addString(Tag::kTagName, name);
    ask(*message);
}

}  // namespace zantalia
