// What the server tells of the player himself and of other people, and what they say.
#include "client/boot/Interface.h"
#include "client/core/helpers/Utf.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/diag/Output.h"
#include "client/model/GroupInvite.h"
#include "client/model/Pcache.h"
#include "client/model/VeskBoost.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ShellPlayers.h"
#include "client/shellui/ShellMessageBox.h"
#include "client/ui/SpriteHeadshot.h"

namespace zantalia {

// The one record of a player, made when nobody has one.
static Ref<Player> recordOf(int userID, const std::string& name = {}) {
    if (Ref<Player> player = ShellPlayers::getPlayer(userID)) return player;
    Ref<Player> player = runtime::make<Player>(userID, name);
    player->isGuest = lowerCase(name).starts_with("guest");
    return player;
}

void ShellMessageHandler::receivedMyDetails(const MessageBody& body) {
    if (body.getInteger(Tag::kTagUser) != m_userID) throw std::runtime_error("User ID in MyDetails does not match");
    Ref<Player> me = recordOf(m_userID);
    std::string locale;
    if (const MessageBody* details = body.getChild(0)) {
        me->readFromMessage(*details);
        locale = details->getString(Tag::kDBLocale);
    }
    me->isOnline = true;
    Pcache::hold(me);
    ShellPlayers::addPlayer(me);
    if (!std::exchange(m_gotMyDetails, true)) firstMyDetails(locale);
    m_reconnectCount = kMaxReconnectTries;
    m_shell.onReceivedCharacterDetail(*me);
}

void ShellMessageHandler::firstMyDetails(const std::string& locale) {
    ask(MsgTag::kTagMessageGetContests, {{Tag::kTagType, 1}});
    ask(MsgTag::kTagMessageMultiplayerGames);
    ask(MsgTag::kTagMessagePopularityStats, {{Tag::kTagType, 1}, {Tag::kTagSort, 9}});
    ask(MsgTag::kTagMessageGetGoldenKey);
    ask(MsgTag::kTagMessageAdProviders);
    m_inboxTimer->start();
    if (!locale.empty() && locale != GlobalStringResources::getLocale()) m_shell.changeLocale(locale);
}

void ShellMessageHandler::receivedCharacterDetail(const MessageBody& body) {
    const MessageBody* details = body.getChild(0);
    int userID = body.getInteger(Tag::kTagUser);
    if (userID == m_userID || !details) return;
    Ref<Player> player = recordOf(userID);
    player->readFromMessage(*details);
    ShellPlayers::addPlayer(player);
    m_shell.onReceivedCharacterDetail(*player);
}

void ShellMessageHandler::requestFriends(int userID, bool fAll) {
    ask(MsgTag::kTagMessageFriends, {{Tag::kTagUser, userID}, {Tag::kTagFields, std::string(fAll ? "all" : "small")}});
}

void ShellMessageHandler::receivedFriends(const MessageBody& body) {
    if (body.getInteger(Tag::kTagUser) != m_userID) return;
    int total = body.getInteger(Tag::kTagTotal);
    if (!body.hasChildren() && total > 0) return;  // only the count was asked for
    if (body.getNumberChildren() != total) Output::trace("Error? Friends children != total");
    Friend::List friends;
    for (const MessageBody* child : body.children()) {
        if (child->getInteger(Tag::kDBFriendID) == m_userID) continue;
        friends.push_back(runtime::make<Friend>());
        friends.back()->readFromMessage(*child);
    }
    m_shell.onReceivedFriends(friends);
}

// --- talk ---

void ShellMessageHandler::sendChat(int userID, const std::string& text, const std::string& format) {
    sendToTown(MsgTag::kTagMessageChat, {{Tag::kTagUser, userID}, {Tag::kTagText, text}, {Tag::kTagFormat, format}});
}

void ShellMessageHandler::receivedChat(const MessageBody& body) {
    if (body.getBoolean(Tag::kTagSpecial)) return;
    m_shell.onReceivedChat({.from = body.getInteger(Tag::kTagUser),
                            .text = body.getString(Tag::kTagText),
                            .category = body.getInteger(Tag::kTagCategory),
                            .format = body.getString(Tag::kTagFormat)});
}

void ShellMessageHandler::receivedGameChat(const GameChatNews& news) {
    m_shell.getUI().logChat({.from = news.userid, .text = news.text, .kind = ChatLine::kGame});
}

// The room shows no bubble of what the shell has taken care of.
static void hideFromWorld(MessageBody& body) {
    body.addInteger(Tag::kTagUser, 0);
    body.addInteger(Tag::kTagAction, 1);
}

void ShellMessageHandler::receivedWhisperChat(Message& message) {
    ChatLine line = {.from = message.getInteger(Tag::kTagUser),
                     .to = message.getInteger(Tag::kTagToPlayer),
                     .text = message.getString(Tag::kTagText),
                     .kind = ChatLine::kWhisper,
                     .category = message.getInteger(Tag::kTagCategory)};
    if (m_shell.onReceivedWhisperChat(line, message.getBoolean(Tag::kTagHelp))) hideFromWorld(message.getBody());
}

void ShellMessageHandler::receivedInvite(Message& message) {
    auto invite = runtime::make<GroupInvite>();
    invite->readFromMessage(message.getBody());
    if (m_shell.onReceivedGroupInvite(invite)) hideFromWorld(message.getBody());
}

// --- who is in the room ---

static bool isMobile(const MessageBody& person) {
    return person.containsTag(Tag::kTagX) && person.getInteger(Tag::kTagX) == 0 && person.getInteger(Tag::kTagY) == 0 &&
           person.getInteger(Tag::kTagZ) == -1;
}

void ShellMessageHandler::receivedPeople(const MessageBody& body) {
    ShellPlayers::Users players, npcs, mobile;
    const MessageBody* people = body.getChildByTag(Tag::kTagPeople);
    if (!people) return;
    for (const MessageBody* person : people->children()) {
        receivedPlayerInfo(*person);
        int userID = person->getInteger(Tag::kTagUser);
        bool fPlayer = !person->containsTag(Tag::kTagPlayer) || person->getBoolean(Tag::kTagPlayer);
        (fPlayer ? players : npcs).push_back(userID);
        if (isMobile(*person)) mobile.push_back(userID);
    }
    // Whoever asked to be friends may have left meanwhile. His question is named after him.
    DialogMessageBox* box = m_shell.getDialogMessageBoxContainer().box();
    int asker = box ? std::atoi(box->name().c_str()) : 0;
    if (asker != 0 && !std::ranges::count(players, asker)) {
        m_shell.getDialogMessageBoxContainer().close();
        m_shell.showPopup(LS("shell.friend.instant"), LS("shell.friend.left2", ShellPlayers::getPlayerName(asker)));
    }
    ShellPlayers::setPlayersInRoom(std::move(players), std::move(npcs), std::move(mobile));
    m_shell.getUI().updatePlayersInRoom();
}

// What a finished level left over, and what of the next is earned, count for the whole life.
static void updateExperience(Player& player, const MessageBody& body) {
    auto toNext = std::uint32_t(body.getInteger(Tag::kTagExpToNextLevel));
    auto whole = std::uint32_t(body.getInteger(Tag::kTagTotalExpToLevel));
    bool fLevelUp = body.getBoolean(Tag::kTagUp);
    if (fLevelUp) player.setExpToNextLevel(0);
    player.totalExpToLevel = whole;
    if (fLevelUp) player.setExpToNextLevel(whole);
    player.setExpToNextLevel(toNext);
}

static void updateWhenPresent(Player& player, const MessageBody& body) {
    if (body.containsTag(Tag::kTagCash)) player.setGems(std::uint32_t(body.getInteger(Tag::kTagCash)));
    if (body.containsTag(Tag::kDBThumbnailURL)) player.url = body.getString(Tag::kDBThumbnailURL);
    if (body.containsTag(Tag::kDBCrew)) player.crewID = body.getInteger(Tag::kDBCrew);
    if (body.containsTag(Tag::kDBImageVersion)) player.imageVersion = body.getInteger(Tag::kDBImageVersion);
    if (body.containsTag(Tag::kDBMemberIsCurrent)) player.isMember = body.getBoolean(Tag::kDBMemberIsCurrent);
}

void ShellMessageHandler::receivedPlayerInfo(const MessageBody& body) {
    int userID = body.getInteger(Tag::kTagUser);
    if (userID <= 0) return Output::error("invalid user ID");
    std::string name = body.getString(Tag::kTagName);
    Ref<Player> player = recordOf(userID, name.empty() ? ShellPlayers::getPlayerName(userID) : name);
    updateExperience(*player, body);
    player->level = std::uint32_t(body.getInteger(Tag::kTagLevel));
    player->money = body.getLong(Tag::kTagMoney);
    player->chatLevel = body.getInteger(Tag::kDBChatLevel);
    player->isOnline = true;
    if (userID != m_userID && !name.empty() && !player->isGuest) m_shell.checkForNameChange(userID, name);
    const int version = player->imageVersion;
    updateWhenPresent(*player, body);
    if (player->imageVersion != version) SpriteHeadshot::updateAllHeadshots();
    if (!player->getName().empty()) ShellPlayers::addPlayer(player);
    player->shard = ShellPlayers::getMe()->shard;
    m_shell.onReceivedPlayerInfo(*player);
    if (!body.containsTag(Tag::kTagToken)) return;
    if (userID == m_userID) receivedBoosts(body);
    m_shell.onReceivedTokens(userID, body.getInteger(Tag::kTagToken), body.getBoolean(Tag::kTagUp),
                             body.getInteger(Tag::kTagLevel));
}

static Ref<VeskBoost> boostIn(const MessageBody& body, Tag tag) {
    const MessageBody* child = body.getChildByTag(tag);
    if (!child) return nullptr;
    auto boost = runtime::make<VeskBoost>();
    boost->readFromMessage(*child);
    return boost;
}

void ShellMessageHandler::receivedBoosts(const MessageBody& body) {
    if (auto boost = boostIn(body, Tag::kTagVeskBoost)) m_shell.onReceivedVeskBoost(boost);
    if (auto boost = boostIn(body, Tag::kDBExperience)) m_shell.onReceivedXPBoost(boost);
    if (auto boost = boostIn(body, Tag::kDBCoins)) m_shell.onReceivedCoinBoost(boost);
}

void ShellMessageHandler::receivedBoardState(const BoardStateReply& news) {
    m_shell.onReceivedBoardState(news.userid, news.powerBar);
}

void ShellMessageHandler::receivedToken(const MessageBody& body) {
    m_shell.onReceivedTokens(body.getInteger(Tag::kTagUser), body.getInteger(Tag::kTagToken));
}

}  // namespace zantalia
