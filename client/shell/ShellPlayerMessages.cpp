// What the server tells of the player himself and of other people, and what they say.
#include "client/boot/Interface.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/core/text/Utf.h"
#include "client/diag/Output.h"
#include "client/model/GroupInvite.h"
#include "client/model/OpenQuestions.h"
#include "client/model/Pcache.h"
#include "client/model/PlayerDetails.h"
#include "client/model/Purse.h"
#include "client/model/RoomMessages.h"
#include "client/model/VeskBoost.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/ShellMessageBox.h"
#include "client/signin/HelperLoginData.h"
#include "client/ui/SpriteHeadshot.h"

namespace zantalia {

// The one record of a player, made when nobody has one.
static Ref<Player> recordOf(int userid, const std::string& name = {}) {
    if (Ref<Player> player = ShellPlayers::getPlayer(userid)) return player;
    return runtime::make<Player>(userid, name);
}

void ShellMessageHandler::receivedMyDetails(const MessageBody& body) {
    if (readRecord<AboutUser>(body).userid != userID_) throw std::runtime_error("User ID in MyDetails does not match");
    Ref<Player> me = recordOf(userID_);
    std::string locale;
    if (const MessageBody* details = body.getChild(0)) {
        const std::string address = me->getEmailVerified();
        Purse::change(*me, [&] { me->readFromMessage(*details); });
        HelperLoginData::followAddress(address, me->getEmailVerified());
        HelperLoginData::followName(userID_, me->getLongName());
        locale = readRecord<PlayerMore>(*details).locale;
    }
    me->isOnline = true;
    Pcache::hold(me);
    ShellPlayers::addPlayer(me);
    if (!std::exchange(gotMyDetails_, true)) firstMyDetails(locale);
    reconnectCount_ = kMaxReconnectTries;
    shell_.onReceivedCharacterDetail(*me);
}

void ShellMessageHandler::firstMyDetails(const std::string& locale) {
    ShellPlayers::getMyState().levelHeard = int(ShellPlayers::getMe()->level);
    ask(MsgTag::kTagMessageGetContests, GetContests{1});
    ask(MsgTag::kTagMessageMultiplayerGames);
    ask(MsgTag::kTagMessagePopularityStats, PopularityWish{1, 9});
    ask(MsgTag::kTagMessageGetGoldenKey);
    ask(MsgTag::kTagMessageAdProviders);
    inboxTimer_->start();
    if (!locale.empty() && locale != GlobalStringResources::getLocale()) shell_.changeLocale(locale);
}

void ShellMessageHandler::receivedCharacterDetail(const MessageBody& body) {
    const MessageBody* details = body.getChild(0);
    int userid = readRecord<AboutUser>(body).userid;
    if (userid == userID_ || !details) return;
    Ref<Player> player = recordOf(userid);
    player->readFromMessage(*details);
    ShellPlayers::addPlayer(player);
    shell_.onReceivedCharacterDetail(*player);
}

void ShellMessageHandler::requestFriends(int userid, bool fAll) {
    ask(MsgTag::kTagMessageFriends, UserFields{userid, fAll ? "all" : "small"});
}

void ShellMessageHandler::receivedFriends(const FriendList& news) {
    if (news.userid != userID_) return;
    if (news.friends.empty() && news.total > 0) return;  // only the count was asked for
    if (int(news.friends.size()) != news.total) Output::trace("Error? Friends children != total");
    Friend::List friends = Friend::listOf(news.friends);
    std::erase_if(friends, [&](const Ref<Friend>& one) { return one->getUserID() == userID_; });
    shell_.onReceivedFriends(friends);
}

// --- talk ---

void ShellMessageHandler::sendChat(int userid, const std::string& text, const std::string& format) {
    shell_.getWorld().town().keep(MsgTag::kTagMessageChat, RoomChat{userid, text, format});
}

void ShellMessageHandler::receivedChat(const RoomChat& chat) {
    if (chat.fHandled) return;
    shell_.onReceivedChat({.from = chat.userid, .text = chat.text, .category = chat.category, .format = chat.format});
}

void ShellMessageHandler::receivedGameChat(const GameChatNews& news) {
    shell_.getUI().logChat({.from = news.userid, .text = news.text, .kind = ChatLine::kGame});
}

// The room shows no bubble of what the shell has taken care of.
static void hideFromWorld(MessageBody& body) { writeRecord(body, UserAction{0, 1}); }

void ShellMessageHandler::receivedWhisperChat(Message& message) {
    const auto chat = readRecord<WhisperChat>(message);
    ChatLine line = {
        .from = chat.userid, .to = chat.to, .text = chat.text, .kind = ChatLine::kWhisper, .category = chat.category};
    if (shell_.onReceivedWhisperChat(line, chat.fHelp)) hideFromWorld(message.getBody());
}

void ShellMessageHandler::receivedInvite(Message& message) {
    auto invite = runtime::make<GroupInvite>(readRecord<GroupNews>(message));
    if (shell_.onReceivedGroupInvite(invite)) hideFromWorld(message.getBody());
}

// --- who is in the room ---

static bool isMobile(const PersonInfo& person) { return person.x == 0 && person.y == 0 && person.z == -1; }

void ShellMessageHandler::receivedPeople(const PeopleList& people) {
    ShellPlayers::Users players, npcs, mobile;
    if (!people.people) return;
    for (const PersonInfo& person : people.people->list) {
        updatePlayer(person);
        (person.fPlayer ? players : npcs).push_back(person.userid);
        if (isMobile(person)) mobile.push_back(person.userid);
    }
    // Whoever asked to be friends may have left meanwhile. His question is named after him.
    const DialogMessageBox* box = shell_.getDialogMessageBoxContainer().box();
    const int asker = box ? std::atoi(box->name().c_str()) : 0;
    for (const int before : ShellPlayers::getPlayersInRoom()) {
        if (!std::ranges::count(players, before)) OpenQuestions::over(OpenQuestions::Friend, before);
    }
    if (asker != 0 && !std::ranges::count(players, asker)) {
        OpenQuestions::over(OpenQuestions::Friend, asker);
        shell_.showPopup(LS("shell.friend.instant"), LS("shell.friend.left2", ShellPlayers::getPlayerName(asker)));
    }
    ShellPlayers::setPlayersInRoom(std::move(players), std::move(npcs), std::move(mobile));
    shell_.getUI().updatePlayersInRoom();
}

// What a finished level left over, and what of the next is earned, count for the whole life.
static void updateExperience(Player& player, const PersonInfo& info) {
    if (info.fLevelUp) player.setExpToNextLevel(0);
    player.totalExpToLevel = info.totalExpToLevel;
    if (info.fLevelUp) player.setExpToNextLevel(info.totalExpToLevel);
    player.setExpToNextLevel(info.expToNextLevel);
}

static void updateWhenPresent(Player& player, const PersonInfo& info) {
    player.url = info.url.value_or(player.url);
    player.crewID = info.crewID.value_or(player.crewID);
    player.imageVersion = info.imageVersion.value_or(player.imageVersion);
    player.isMember = info.fMember.value_or(player.isMember);
}

void ShellMessageHandler::updatePlayer(const PersonInfo& info) {
    if (info.userid <= 0) return Output::error("invalid user ID");
    Ref<Player> player =
        recordOf(info.userid, info.name.empty() ? ShellPlayers::getPlayerName(info.userid) : info.name);
    updateExperience(*player, info);
    player->level = std::uint32_t(info.level.value_or(0));
    player->chatLevel = info.chatLevel;
    player->isOnline = true;
    if (info.userid != userID_ && !info.name.empty() && !player->isGuest) {
        shell_.checkForNameChange(info.userid, info.name);
    }
    const int version = player->imageVersion;
    updateWhenPresent(*player, info);
    Purse::setMoney(*player, {info.money, info.gems});
    if (player->imageVersion != version) SpriteHeadshot::updateAllHeadshots();
    if (!player->getName().empty()) ShellPlayers::addPlayer(player);
    player->shard = ShellPlayers::getMe()->shard;
    shell_.onReceivedPlayerInfo(*player);
}

void ShellMessageHandler::receivedPlayerInfo(const MessageBody& body) {
    const auto info = readRecord<PersonInfo>(body);
    updatePlayer(info);
    if (info.userid <= 0 || !info.tokens) return;
    if (info.userid == userID_) receivedBoost(readRecord<BoostNews>(body));
    shell_.onReceivedTokens(info.userid, *info.tokens, info.fLevelUp, info.level.value_or(0));
}

void ShellMessageHandler::receivedBoost(const BoostNews& news) {
    if (news.tokens) shell_.onReceivedVeskBoost(runtime::make<VeskBoost>(*news.tokens));
    if (news.experience) shell_.onReceivedXPBoost(runtime::make<VeskBoost>(*news.experience));
    if (news.coins) shell_.onReceivedCoinBoost(runtime::make<VeskBoost>(*news.coins));
}

void ShellMessageHandler::receivedBoardState(const BoardStateReply& news) {
    shell_.onReceivedBoardState(news.userid, news.powerBar);
}

void ShellMessageHandler::receivedToken(const TokenNews& news) { shell_.onReceivedTokens(news.userid, news.tokens); }

}  // namespace zantalia
