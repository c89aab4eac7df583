/*
 * Handles what goes on in the room between the people in it: chat, slots, throws, special items,
 * dance-offs, and also earned items, golden keys and crews. News about a person is applied to the
 * avatar with that user number and dropped if nobody here has it. Several player actions travel as
 * echoes whose text names their kind, so the sending methods and receivedEcho must agree on the
 * words. Callbacks, the golden key's number and the knowledge of the slots are kept between
 * messages, because answers come later and the room or the avatar may not be there yet.
 */
#include <algorithm>

#include "client/avatar/OutfitMessages.h"
#include "client/avatar/WorldPerson.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/core/web/URLHelper.h"
#include "client/model/CacheFriends.h"
#include "client/model/CrewRanks.h"
#include "client/model/GoldenKey.h"
#include "client/model/GroupInvite.h"
#include "client/model/Item.h"
#include "client/model/Pcache.h"
#include "client/model/RoomMessages.h"
#include "client/model/TimedEvents.h"
#include "client/protocol/MsgSource.h"
#include "client/protocol/PlainMessages.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomActions.h"
#include "client/rooms/ThrowManager.h"
#include "client/world/DanceOff.h"
#include "client/world/PlayerActivity.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldMessageHandler.h"
#include "client/world/WorldShellInterface.h"
#include "client/world/seasons/Seasons.h"

namespace zantalia {

static constexpr char kNameMark = 27;  // around names of people who are here
// The load priority of somebody who has given up a slot; a holder gets the slot's own number
// instead.
static constexpr int kNoSlotPriority = 65535;

// The numbers go to showBubble as they are, and 1 is not used here.
enum BubbleKind { kBubbleSpeech = 0, kBubbleWhisper = 2, kBubbleNpc = 3 };

// --- chat ---

// Only the first place is looked at, and it must stand alone.
static void markName(std::string& text, const std::string& name) {
    // An empty name would be found at the start of any text, so it is ruled out first. In "hi Bob
    // there" the name is marked; in "hi Bob!" it is not, as the exclamation mark isn't a space.
    // "Bobby and Bob" stays unmarked too, since the first place found is inside "Bobby".
    std::size_t begin = name.empty() ? text.npos : text.find(name);
    if (begin == text.npos) return;
    auto isSpace = [](char c) { return c == ' ' || (c >= 9 && c <= 11) || c == 13; };
    std::size_t end = begin + name.size();
    if ((begin > 0 && !isSpace(text[begin - 1])) || (end < text.size() && !isSpace(text[end]))) return;
    // The end goes first, because a mark put in at the beginning would move the end by one. A
    // marked name has no space next to it any more, so a second person of the same name doesn't
    // mark it twice.
    text.insert(end, 1, kNameMark);
    text.insert(begin, 1, kNameMark);
}

// As long as somebody can type it; what came may be longer.
static std::string lineOf(const std::string& text) { return std::string(utf16Prefix(text, kLongestLine)); }

void WorldMessageHandler::receivedChat(const RoomChat& chat) {
    Ref<WorldPerson> speaker = world_.getPerson(chat.userid);
    std::string text = chat.text;
    // Nothing is shown for somebody who isn't here or is blocked, nor while the player is between
    // two rooms.
    if (!speaker || text.empty() || CacheFriends::fMeBlocking(speaker->getUserID()) || isBetweenRooms()) return;
    // The player's own words are tried as a cheat in full, before they are cut.
    if (speaker->isMe()) world_.doCheat(text);
    // Cut before the names are marked, so the marks don't count towards the length and no pair of
    // them is torn apart. What an NPC says is not cut.
    if (speaker->isReal()) text = lineOf(text);
    for (const Ref<WorldPerson>& present : world_.getPeople()) markName(text, present->getName());
    if (speaker->isReal()) {
        speaker->showBubble(text, kBubbleSpeech, chat.format);
    } else {
        speaker->showBubble(text, kBubbleNpc);
    }
}

void WorldMessageHandler::receivedWhisperChat(const WhisperChat& chat) {
    WorldPerson* speaker = world_.getPerson(chat.userid);
    const std::string text = lineOf(chat.text);
    if (speaker && !text.empty()) speaker->showBubble(text, kBubbleWhisper, chat.format);
}

void WorldMessageHandler::sendChat(int userid, const std::string& text, const std::string& format) {
    keep(MsgTag::kTagMessageChat, RoomChat{userid, text, format});
}

void WorldMessageHandler::logChat(int userid, const std::string& text) {
    world_.getShellInterface().sendToShell(*messageWith(MsgTag::kTagMessageChat, RoomChat{userid, text}));
}

void WorldMessageHandler::receivedInvite(const GroupNews& news) {
    if (WorldPerson* sender = world_.getPerson(news.userid)) sender->showGroupInvite(runtime::make<GroupInvite>(news));
}

bool WorldMessageHandler::replyToInvite(const GroupInvite& invite, bool fAccept) {
    return answer(MsgTag::kTagMessageJoinGroup, invite.answer(fAccept), fAccept);
}

// --- activity points ---

void WorldMessageHandler::receivedRoomActivity(const BoardStateReply& news) {
    if (isMe(news.userid)) activityPoints_ = news.score;
}

void WorldMessageHandler::sendRoomActivity(int pointsToAdd) {
    // The message carries the new total, not what was added: 40 points and 5 more are sent as 45.
    // A later score from the server replaces the total kept here.
    activityPoints_ += pointsToAdd;
    keep(MsgTag::kTagMessageRoomActivity, RoomActivity{userID_, activityPoints_});
}

// --- slots ---

void WorldMessageHandler::receivedSlots(const SlotList& list) {
    Room* room = world_.getRoom();
    for (int slot = 0; slot < int(list.slots.size()); ++slot) {
        // A slot's number is its place in the list, so the third entry is slot 2. A free slot has
        // no holder to look up, whatever user stands in it.
        const auto& [user, fTaken] = list.slots[std::size_t(slot)];
        if (WorldPerson* holder = fTaken ? world_.getPerson(user) : nullptr) holder->setLoadPriority(slot);
        if (room) room->setSlotStatus(slot, user, fTaken);
    }
    world_.prioritizeLoadingOrder();
    // Set before the next call, which does nothing as long as the slots are unknown.
    fSlotsKnown_ = true;
    takePositionSlot();
}

// Once the player's avatar is here and the room's slots are known, whichever comes last.
void WorldMessageHandler::takePositionSlot() {
    // May be called too early: until the avatar, the room and the slots are all there, nothing
    // happens.
    WorldPerson* me = world_.getMe();
    if (fSlotsKnown_ && me && world_.getRoom()) world_.getRoom()->getPositionSlot(*me);
}

void WorldMessageHandler::receivedSlotChange(const SlotChange& change) {
    // A change that doesn't say whether the slot is taken counts as a release.
    const bool fTaken = change.fTaken.value_or(false);
    if (WorldPerson* who = world_.getPerson(change.userid))
        who->setLoadPriority(fTaken ? change.slot : kNoSlotPriority);
    world_.prioritizeLoadingOrder();
    Room* room = world_.getRoom();
    if (!room) return;
    // If the room doesn't accept the change, the slot is given back in the player's own name,
    // whoever the news was about.
    if (!room->setSlotStatus(change.slot, change.userid, fTaken)) releaseSlot(change.slot);
    // A slot has become free, so the player's avatar gets another chance at one.
    if (!fTaken) takePositionSlot();
}
bool WorldMessageHandler::requestSlot(int slot) {
    return insist(MsgTag::kTagMessageSlotChange, SlotChange{slot, userID_, true});
}
void WorldMessageHandler::releaseSlot(int slot) {
    keep(MsgTag::kTagMessageSlotChange, SlotChange{slot, userID_, false});
}

// --- what people tell the room ---

Ref<Message> WorldMessageHandler::echo(int userid, const std::string& kind) {
    return messageWith(MsgTag::kTagMessageEcho, Echo{userid, kind});
}

void WorldMessageHandler::echoMessage(Message& inner) {
    // The inner message travels as a child of the echo. On the other side receivedEcho looks at
    // the first child only, and lets through just the outfit its sender is wearing.
    Ref<Message> message = echo(userID_, "message");
    message->addChild(inner.getBody().share());
    keep(*message);
}

void WorldMessageHandler::wearSpecialItem(int userid, const std::string& url, const std::string& location) {
    // The receiver splits the text at commas, so neither the url nor the location may contain one.
    keep(*echo(userid, "wearSpecial:" + url + "," + location));
}
void WorldMessageHandler::removeSpecialItem(int userid, const std::string& url) {
    keep(*echo(userid, "removeSpecial:" + url));
}

void WorldMessageHandler::sendEmote(const std::string& url, int itemid) {
    keep(MsgTag::kTagMessageEcho, Echo{.userid = userID_, .text = "emote", .itemid = itemid, .url = url});
}

void WorldMessageHandler::sendHelperStatus(bool fHelper) {
    keep(MsgTag::kTagMessageEcho, Echo{.userid = userID_, .text = "helper", .fOn = fHelper});
}

bool WorldMessageHandler::sendThrow(const Throw& thrown) {
    // The stage point is turned into room coordinates, since the room may lie elsewhere on another
    // player's stage. receivedThrow turns it back there.
    const runtime::Point inRoom = SpriteStage2d::mapCoordToLocal(world_.getRoom(), thrown.stage);
    return send(
        MsgTag::kTagMessageEcho,
        Echo{.userid = thrown.user,
             .text = thrown.fToAll          ? "throwAll"
                     : thrown.fForceDisplay ? "throw_force"
                                            : "throw",
             .url = thrown.url,
             .x = int(inRoom.x),
             .y = int(inRoom.y),
             .count = thrown.count,
             .chat = thrown.chat});
}

// Other players choose these addresses. What lies elsewhere than the rooms' own pictures would tell a stranger who is
// here, and show what he likes.
static bool isBelowImages(std::string address) {
    // The image path is cut off before decoding, and the tests look at the decoded rest, so an
    // escaped ".." is found like a plain one. A relative "hats/red.png" passes and so does an
    // empty address; "/hats/red.png" or anything with a colon passes only behind the image path.
    const std::string images = Interface::imagePathOffset();
    const bool fWhole = !images.empty() && address.starts_with(images);
    address = URLHelper::decode(fWhole ? address.substr(images.size()) : address);
    return address.find("..") == address.npos && address.find('\\') == address.npos &&
           (fWhole || (address.find(':') == address.npos && !address.starts_with('/')));
}

// Goes down through the children as well, because an address may be nested at any depth. One that
// leads elsewhere is enough.
static bool leadElsewhere(const MessageBody& body) {
    for (Tag tag : {Tag::kTagURL, Tag::kTagAnimation, Tag::kDBItemURL, Tag::kDBURL}) {
        if (!isBelowImages(std::string(body.viewString(tag)))) return true;
    }
    return std::ranges::any_of(body.children(), [](const MessageBody* child) { return leadElsewhere(*child); });
}

bool WorldMessageHandler::isTrusted(const Message& message) {
    // Only these kinds are searched for addresses; any other tag returns true unread. A further
    // message that passes on what players choose has to be added here.
    constexpr MsgTag kByPlayers[] = {
        MsgTag::kTagMessageEcho, MsgTag::kTagMessageStartAnimation, MsgTag::kTagMessageTryClothes};
    return std::ranges::find(kByPlayers, message.getTag()) == std::end(kByPlayers) || !leadElsewhere(message.getBody());
}

void WorldMessageHandler::receivedEcho(const MessageBody& body) {
    const auto echo = readRecord<Echo>(body);
    const std::string& kind = echo.text;
    if (kind == "message") {
        // Any player could put any message in here. Clients send only what they wear themselves.
        MessageBody* inner = body.getChild(0);
        // Without a child, or with another kind of message inside, the echo is dropped.
        if (!inner || MsgTag::makeTag(inner->getTagValue()) != MsgTag::kTagMessageGetDefaultOutfit) return;
        const auto outfit = readRecord<OutfitMessage>(*inner);
        // The outfit must be the current one and belong to the person the echo names, so an echo
        // can't dress somebody else.
        if (outfit.slot != OutfitMessage::kCurrentSlot || outfit.userid != echo.userid) return;
        handleMessage(*Message::makeMessageFromBody(inner->share()));
        return;
    }
    Ref<WorldPerson> who = world_.getPerson(echo.userid);
    if (!who) return;
    const bool fThrows = kind.starts_with("throw");
    // Blocking covers what is thrown and said. The other kinds, such as a changed game or helper
    // status, still come through.
    if ((fThrows || kind.starts_with("chat")) && CacheFriends::fMeBlocking(echo.userid)) return;
    if (fThrows) return receivedThrow(*who, echo);
    if (kind == "game-activity") {
        if (echo.fOn.value_or(false)) {
            who->setGamePlaying(echo.game);
            who->setActivity(PlayerActivity::kPlayingGame);
        } else if (who->getActivity() == PlayerActivity::kPlayingGame) {
            // Only the playing state is ended, so an activity that has replaced it meanwhile
            // stays.
            who->setActivity(PlayerActivity::kNone);
        }
        return;
    }
    if (kind == "helper") return who->setHelperStatus(echo.fOn.value_or(false));

    // The order counts: throws, game activity and helper status above also apply to the player's
    // own avatar, while the kinds below were already shown when he did them.
    if (who->isMe()) return;  // he did it himself
    if (kind == "emote") return who->setEmoticon(echo.url, echo.itemid.value_or(0));
    if (kind.starts_with("wearSpecial") || kind.starts_with("removeSpecial")) return receivedSpecialItem(*who, kind);
    // Five characters are skipped, the word and its separator: "chat:hello" shows "hello", and
    // "chat:" alone shows nothing.
    if (kind.size() > 5 && kind.starts_with("chat")) {
        return who->showBubble(lineOf(kind.substr(5)), who->isReal() ? kBubbleSpeech : kBubbleNpc);
    }
    if (kind == "digPrize" && echo.prize) who->setDigPrize(*echo.prize);
}

void WorldMessageHandler::receivedThrow(WorldPerson& thrower, const Echo& echo) {
    constexpr int kFarthest = 32767;  // as where people stand
    // Missing coordinates become 0, and 40000 becomes 32767, before the point is mapped to the
    // stage.
    const runtime::Point room(
        std::clamp(echo.x.value_or(0), -kFarthest, kFarthest), std::clamp(echo.y.value_or(0), -kFarthest, kFarthest));
    if (echo.text == "throwAll") {
        if (!thrower.isMe() && world_.getInterface()) {
            world_.getInterface()->throwFood(thrower.getUserID(), echo.itemid.value_or(0), echo.url);
        }
    } else if (!thrower.isMe() || echo.text == "throw_force") {
        // Every kind but "throwAll" ends here, one's own only if it was forced. A missing count
        // gives 1 and a count of 50 gives 10, so one echo can't fill the room.
        world_.getThrowManager()->throwItem(thrower, echo.url, SpriteStage2d::mapCoordToGlobal(world_.getRoom(), room),
                                            std::clamp(echo.count.value_or(0), 1, 10));
    }
    // The words are shown for the player's own throw too, even when the throw itself is not.
    const std::string chat = lineOf(echo.chat);
    if (!chat.empty()) thrower.showBubble(chat, kBubbleSpeech);
}

// "wearSpecial:URL,LOCATION" with a duration perhaps, "removeSpecial:URL".
void WorldMessageHandler::receivedSpecialItem(WorldPerson& person, const std::string& kind) {
    // The lengths of "wearSpecial:" and "removeSpecial:" with their colons. They must change along
    // with the words that wearSpecialItem and removeSpecialItem send.
    static constexpr std::size_t wear = 12, remove = 14;
    if (kind.starts_with("removeSpecial")) {
        return person.removeItem(kind.size() > remove ? kind.substr(remove) : "");
    }
    std::vector<std::string> pieces = HelperString::split(kind.size() > wear ? kind.substr(wear) : "", ',');
    // Makes sure of three pieces, whatever the split gave. "wearSpecial:hats/a.png,head" leaves
    // the third one empty, which atoi reads as a duration of 0.
    pieces.resize(3);
    std::string url = HelperString::trim(pieces[0]);
    // The address is inside the echo's text, where the search through the address tags doesn't
    // look, so it is tested here.
    if (!url.empty() && isBelowImages(url)) {
        person.addSpecialItem(url, HelperString::trim(pieces[1]), std::atoi(pieces[2].c_str()));
    }
}

void WorldMessageHandler::receivedAFK(const UserStatus& news) {
    if (WorldPerson* who = world_.getPerson(news.userid)) who->setAFK(news.fStatus);
}
void WorldMessageHandler::receivedPlayerActivity(const UserAction& news) {
    if (WorldPerson* who = world_.getPerson(news.userid)) who->setActivity(PlayerActivity::fromValue(news.action));
}

// --- the room and the player ---

void WorldMessageHandler::receivedGetCandidates() { world_.getThrowManager()->removeThrownItems(); }

void WorldMessageHandler::receivedLevelUp(const LevelUp& news) {
    WorldPerson* me = world_.getMe();
    // Only the locked features are taken over, and a level of 0 or less is ignored.
    if (me && me->getPlayer() && news.level > 0) me->getPlayer()->lockedFeatures = news.lockedFeatures;
}

void WorldMessageHandler::receivedEvent(const ShopNews& news) {
    WorldPerson* who = world_.getPerson(news.userid);
    if (!who || news.type != ShopNews::kBought || news.items.empty()) return;
    Item::List items;
    for (const ItemRecord& record : news.items) items.push_back(runtime::make<Item>(record));
    who->boughtItem(items);
}

void WorldMessageHandler::requestSystemInfo() {
    report(MsgTag::kTagMessageGetSystemInfo);  // asked with each new connection
}

void WorldMessageHandler::receivedSystemInfo(const GetSystemInfoReply& news) {
    double time = news.time.toNumber();
    // Without a room that has its actions, the time is left with RoomActions itself, so it isn't
    // lost if it comes before the room. The seasons get it either way.
    if (world_.getRoom() && world_.getRoom()->roomActions()) {
        world_.getRoom()->updateServerTime(time);
    } else {
        RoomActions::setServerTime(time);
    }
    Seasons::onServerTime(world_, time);
}

void WorldMessageHandler::removeExpiredItems() { keep(MsgTag::kTagMessageRemoveExpired); }

void WorldMessageHandler::startTimedEvent(int id, bool fReplace, int duration, const std::string& details) {
    keep(MsgTag::kTagMessageStartTimed, StartTimed{id, fReplace, duration, {details}});
}

void WorldMessageHandler::stopTimedEvent(int id) { keep(MsgTag::kTagMessageStopTimed, StopTimed{id}); }

void WorldMessageHandler::requestTimedEvents() { ask(MsgTag::kTagMessageTimedEvent); }

void WorldMessageHandler::sendChangeGame(const std::string& game) {
    report(MsgTag::kTagMessageChangeGame, ChangeGame(game));
}

void WorldMessageHandler::sendBoardState(int score, int level, const std::string& stats) {
    keep(MsgTag::kTagMessageBoardState, BoardState{score, level, stats});
}

// --- earned items and crews ---

void WorldMessageHandler::earnItem(int item, int kearnitem, ItemEarned onEarned) {
    // Stored before the request goes out, so the answer finds it. A second callback for the same
    // item replaces the first. The map is made only with the first callback, and receivedEarnItem
    // acts differently as long as there is none.
    if (onEarned) {
        if (!earnCallbacks_) earnCallbacks_.emplace();
        (*earnCallbacks_)[item] = std::move(onEarned);
    }
    keep(MsgTag::kTagMessageEarnItem, EarnItem{item, kearnitem}, MsgSource::kSourceWorldClient);
}

void WorldMessageHandler::receivedEarnItem(const EarnedItem& news) {
    if (!earnCallbacks_) {
        if (news.status == 0) requestAnimations(userID_);  // it may have been one
        return;
    }
    // Taken out of the map before it is called, so it runs once and may itself earn the same item
    // again.
    auto waiting = earnCallbacks_->extract(news.itemid);
    if (waiting) waiting.mapped()(news.status, news.next);
}

bool WorldMessageHandler::sendDanceOffStatus(int userid, int status) {
    return insist(MsgTag::kTagMessageDanceOffStatus, UserAction{userid, status});
}
void WorldMessageHandler::tellDanceOffStatus(int userid, int status) {
    keep(MsgTag::kTagMessageDanceOffStatus, UserAction{userid, status});
}
bool WorldMessageHandler::sendDanceOffMove(const std::string& animation, int item) {
    return insist(MsgTag::kTagMessageDanceOffMove, DanceOffMove(animation, item));
}
void WorldMessageHandler::sendRequestPlayerRecord(int sort) {
    ask(MsgTag::kTagMessageGetTopPlayerRecord, GetTopPlayerRecord(sort));
}

void WorldMessageHandler::receivedPlayerRecord(const DanceRecord& record) {
    world_.getDanceOff().receivedRecord(record);
}
void WorldMessageHandler::receivedDanceOffStatus(const UserAction& news) { world_.getDanceOff().receivedStatus(news); }
void WorldMessageHandler::receivedDanceOffResult(const DanceResult& result) {
    world_.getDanceOff().receivedResult(result);
}

// --- golden keys ---

void WorldMessageHandler::receivedGoldenKeyAvailable(const GoldenKeyAvailableNews& news) {
    // Kept first, as showGoldenKey does nothing without it and grabGoldenKey sends it later.
    goldenKeyGrabID_ = news.id;
    if (GoldenKey::getInstance().isAvailable()) return showGoldenKey();
    askForGoldenKey();
}

// Also after a lost connection: one may have been laid here, or picked up, unheard.
void WorldMessageHandler::askForGoldenKey() { keep(MsgTag::kTagMessageGetGoldenKey); }

// The shell has read what key it is.
void WorldMessageHandler::showGoldenKey() {
    const GoldenKey& key = GoldenKey::getInstance();
    // May be called at any time: until the number, the key's item and the room are there, nothing
    // is changed.
    if (!goldenKeyGrabID_ || !key.getItem() || !world_.getRoom()) return;
    if (!key.isAvailable()) return world_.getRoom()->removeGoldenKey();
    world_.getRoom()->addGoldenKey(key.getItem()->getInventoryImageURL());
}

void WorldMessageHandler::grabGoldenKey() {
    (void)insist(MsgTag::kTagMessageGrabGoldenKey, GrabGoldenKey(goldenKeyGrabID_));
}

void WorldMessageHandler::receivedGrabGoldenKey(const GrabGoldenKeyReply& news) {
    // The key leaves the room whoever took it, and also when the grab failed. Only the player's
    // own success goes on to change the key's status, on the server and then here.
    if (world_.getRoom()) world_.getRoom()->removeGoldenKey();
    GoldenKey& key = GoldenKey::getInstance();
    if (news.kserror.code() != 0 || !isMe(news.userid) || !key.getKeyID()) return;
    world_.getShellInterface().sendToServerFromShell(*messageWith(
        MsgTag::kTagMessageUpdateGoldenKey, UpdateGoldenKey(int(GoldenKey::kStatusPickedUp), *key.getKeyID())));
    key.updateStatus(GoldenKey::kStatusPickedUp);
}

// --- crews ---

void WorldMessageHandler::createCrew(const std::string& name, CrewCreated onCreated) {
    // The same number that receivedCrewAdmin looks for in the action of the answer.
    static constexpr int found = 1;
    // There is room for one callback, so a second request replaces the one still waiting.
    crewCallback_ = std::move(onCreated);
    world_.getShellInterface().sendToServerFromShell(
        *messageWith(MsgTag::kTagMessageCrewAdmin, CrewAdmin(found, name, kGemsForCrew)));
}

void WorldMessageHandler::receivedCrewAdmin(const CrewAdminReply& news) {
    int status = news.kserror.code();
    // The crew's number comes in the field called userid. It is given to the player before the
    // callback runs, and only on success, so after a failure he keeps the crew he had.
    int crew = news.userid;
    Player* me = Pcache::playerMe();
    if (status == 0 && me) me->crewID = crew;
    // What goes wrong in the world is answered without a word on what had been asked.
    if (news.action == 1 || status != 0) std::exchange(crewCallback_, nullptr)(status, crew);
}

void WorldMessageHandler::sendIsAvatarNameOK(const std::string& name) {
    ask(MsgTag::kTagMessageIsAvatarNameOK, IsAvatarNameOK(name));
}

}  // namespace zantalia
