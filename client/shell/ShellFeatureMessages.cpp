// Places, items, events, live help and all else that features ask and hear.
#include "client/diag/Output.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/GoldenKey.h"
#include "client/model/Item.h"
#include "client/model/OpenQuestions.h"
#include "client/model/Pcache.h"
#include "client/model/Purse.h"
#include "client/protocol/MsgSource.h"
#include "client/shell/DialogABTests.h"
#include "client/shell/Places.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellScreen.h"
#include "client/shell/ShellSettings.h"
#include "client/shell/ShellWorld.h"
#include "client/shell/SretvalRoomFull.h"
#include "client/shell/Toast.h"
#include "client/shell/partner/PartnerPage.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/shellui/ShellMessageBox.h"
#include "client/ui/MoneyMeUI.h"
#include "client/ui/Unfinished.h"
#include "client/world/PlayerActivity.h"
#include "runtime/Clock.h"

namespace zantalia {

// --- where the player is ---

void ShellMessageHandler::receivedTownStatus(const TownStatus& news) {
    const auto isThere = [&](const std::string& room, int owner) { return room == news.room && owner == news.owner; };
    const ShellWorld& world = shell_.getWorld();
    const bool fComesBack =
        isThere(town_.room, town_.owner) && town_.details == news.details &&
        isThere(world.getCurrentRoom(), world.getCurrentRoomOwner()) && world.getCurrentRoomDetails() == news.details;
    town_ = news;
    fComesBack_ = fComesBack;
    if (!shell_.isGameWrapper() && !fComesBack) {
        shell_.setCurrentPlace("", news.room, news.owner, news.details, news.name);
    }
    requestGroup();
    sendPlayerActivity(activity_);  // others may not have heard that he closed a page on a dead line
}

void ShellMessageHandler::receivedMultiplayerGames(const ServerList& news) {
    server_ = news.server;
    for (const auto& [id, server] : news.places) {
        if (Place* place = Places::getPlaceByID(id)) place->setServer(server);
    }
}

void ShellMessageHandler::sendPlayerActivity(const PlayerActivity& activity) {
    activity_ = activity;
    report(MsgTag::kTagMessagePlayerActivity, UserAction{userID_, activity.value()});
}

void ShellMessageHandler::requestRoomFull(Long eventID, int placeID, int ownerID, IShell::RoomFullFunction callback) {
    const PartyRoom room{eventID, placeID, ownerID};
    roomFull_.push_back({room, std::move(callback)});
    InfoMessageHandler::ask(MsgTag::kTagMessageRoomFull, RoomFullWish{room});
}

void ShellMessageHandler::receivedRoomFull(const SretvalRoomFull& reply) {
    // An answer that names no room is a refusal, and the oldest question's.
    const auto question =
        reply.room ? std::ranges::find(roomFull_, reply.room, &RoomFullQuestion::room) : roomFull_.begin();
    if (question == roomFull_.end()) return;
    IShell::RoomFullFunction callback = question->callback;
    roomFull_.erase(question);
    callback(reply.room ? reply : SretvalRoomFull{Kserror::UnexpectedError});
}

// --- contests that are voted on: each is a runway of its own ---

static constexpr int kContestsPlace = 137;

static void addRunway(Place& contests, int id, const ContestRecord& contest) {
    if (Places::getPlaceByID(id)) return;
    auto runway = runtime::make<Place>(
        std::uint32_t(id), Place::kPlaceCatwalk, LS(contest.dbTitle), LS(contest.dbDescription), 10);
    runway->setDetails({{Tag::kDBContestID, Types::INTEGER, contest.dbContestID}});
    contests.addPlace(runway);
}

static void removeRunway(Place& contests, int id) {
    Place* runway = Places::getPlaceByID(id);
    if (runway) contests.removePlace(*runway);
    if (contests.getPlacesInside().empty()) contests.setExcludeFromMenu(true);
}

void ShellMessageHandler::showRunways(const std::vector<ContestRecord>& all) {
    Place* contests = Places::getPlaceByID(kContestsPlace);
    if (!contests || ShellPlayers::getMe()->shard != 0) return;
    for (const ContestRecord& one : all) {
        const int id = kContestsPlace * 100 + one.dbContestID % 100;
        if (one.dbStatus == ContestRecord::kVoting) addRunway(*contests, id, one);
        if (one.dbStatus == ContestRecord::kFinished) removeRunway(*contests, id);
    }
}

// --- places that open ---

void ShellMessageHandler::requestHasUnlocked() { ask(MsgTag::kTagMessageHasUnlocked); }

void ShellMessageHandler::receivedHasUnlocked(const UnlockedGroups& news) {
    for (const AboutID& group : news.groups) Places::unlockPlaceByUnlockID(group.id);
    shell_.onReceivedUnlockedPlaces();
}

void ShellMessageHandler::receivedUnlockedPlaces(const UnlockedPlaces& news) {
    for (const auto& [id, state] : news.places) {
        Place* place = Places::getPlaceByID(id);
        if (!place || state == 0) continue;
        place->lock(false);
        if (state > 1) place->setHasVisited(true);
    }
    shell_.onReceivedUnlockedPlaces();
}

void ShellMessageHandler::getUnlockItemsInInventory() {
    ask(MsgTag::kTagMessagePartialInventory, InventoryPart{"x"}, MsgSource::kSourceShell);
}

void ShellMessageHandler::receivedPartialInventory(const MessageBody& body) {
    if (readRecord<SentFrom>(body).source != MsgSource::kSourceShell) return;
    shell_.onReceivedUnlockItemsOwned(Item::readItemsFromMessage(body));
}

bool ShellMessageHandler::useItem(const Item& item) {
    return send(MsgTag::kTagMessageUseItem, UseThings{0, userID_, {{item.getItemID(), item.getRank()}}});
}

// --- items, money, level ---

void ShellMessageHandler::requestStackables() { ask(MsgTag::kTagMessageGetStackables); }

void ShellMessageHandler::receivedEarnItem(const WardrobeNews& news) {
    if (news.fMore) shell_.updateInventory();
}

// Whatever was bought, each answer says what is left.
void ShellMessageHandler::receivedPurchase(const MessageBody& body) {
    Player& me = *ShellPlayers::getMe();
    const double before = me.money.toNumber();
    Purse::setMoney(me, body);
    MoneyMeUI::coin().addBeside(me.money.toNumber() - before);
}

void ShellMessageHandler::receivedSpin(const Spin& spin) {
    if (!spin.fRefused) shell_.onReceivedTokens(spin.userid, spin.tokens);
}

// Some news waited for the player, and comes before there is a screen.
void ShellMessageHandler::receivedToast(const TextNews& news) {
    shell_.showToasterMessage({.text = FS(news.text), .priority = 2});
}

void ShellMessageHandler::receivedLevelUp(const LevelUp& news) {
    if (news.level == 0) return;  // only says what the next one will bring
    shell_.updateLockedFeatures(news.lockedFeatures);
    ShellPlayers::getMe()->maxChildren = news.maxChildren;
    PartnerPage::call("onPixelEvent", runtime::Json::list({"LevelUp", runtime::Json::list({news.level})}));
    // Who comes to the prize centre later is told again there: no more coins come with it.
    if (std::exchange(ShellPlayers::getMyState().levelHeard, news.level) >= news.level) return;
    const auto isNews = [level = news.level] { return ShellPlayers::getMyState().levelTold < level; };
    constexpr int kHighest = ShellSettings::kMaxLevelCap;
    shell_.showToasterMessage(
        {.text = news.level > kHighest ? LS("prizewheel.levelbonus", kHighest) : LS("prizewheel.levelup", news.level),
         .icon = "Emote_Star",
         .priority = 1,
         .coinReward = std::to_string(news.coins),
         .isTrue = isNews});
}

void ShellMessageHandler::receivedGoldenKey(const MessageBody& body) {
    GoldenKey::getInstance().setNews(readRecord<KeyNews>(body));
}

void ShellMessageHandler::receivedGoldenKeyPrize(const MessageBody& body) {
    const auto opened = readRecord<ChestOpened>(body);
    if (!opened.kserror.fSuccess()) return;
    GoldenKey::getInstance().updateStatus(GoldenKey::kStatusPrizeClaimed);
    if (opened.prize && opened.prize->type == GoldenKey::kTypeItem) shell_.updateInventory();
}

// --- quests ---

void ShellMessageHandler::sendQuestEvent(const std::string& action, const std::string& details) {
    shell_.getWorld().town().keep(MsgTag::kTagMessageQuestEvent, QuestDeed{action, details});
}

void ShellMessageHandler::receivedQuestEvent(const QuestNews& news) {
    if (news.gameID) return;  // an achievement: nobody is sent anywhere for it
    if (news.action == QuestAction::kLegStarted) shell_.showQuestHint(news.hint);
    if (news.action == QuestAction::kCompleted) shell_.showQuestHint("");
}

void ShellMessageHandler::requestDanceOff(int userid) {
    static constexpr int invite = 1;
    (void)shell_.getWorld().town().insist(MsgTag::kTagMessageDanceOffStatus, UserAction{userid, invite});
}

// --- players who are not wanted in a room ---

bool ShellMessageHandler::sendBootFlagRequest(int userid) {
    return !ShellPlayers::getMe()->isGuest &&
           shell_.getWorld().town().insist(MsgTag::kTagMessageBootFlag, AboutUser{userid});
}

void ShellMessageHandler::receivedBootFlag(const BootFlagReply& news) {
    int flagger = news.fromPlayer;
    if (!news.fStatus) {
        if (flagger == userID_) shell_.showPopup(LS("shell.block.flaglimit"), LS("shell.block10"));
        return;
    }
    int owner = shell_.getWorld().getCurrentRoomOwner();
    bool fBoots = news.fAction || (owner != 0 && owner == flagger);
    if (!fBoots || news.userid != userID_) return;
    if (owner == userID_) return Output::trace("ignoring boot because in my condo");
    Ref<Player> me = ShellPlayers::getMe();
    if (me->isModeratorAdmin() || me->canForceDisconnect()) {
        return Output::trace("ignoring boot because moderator or admin");
    }
    bootMe(news.total);
}

void ShellMessageHandler::bootMe(int total) {
    if (ShellPlayers::isGrouped()) {
        leaveGroup();
        ShellPlayers::getMyState().boost->resetGroupBoost();
    }
    if (int owner = shell_.getWorld().getCurrentRoomOwner()) {
        ShellPlayers::setPlayerBlockingMe(owner, true);
        shell_.gotoPlace({.room = ShellSettings::defaultRoom()});
    } else {
        disconnect(true);
    }
    // Leaving the room would have closed it.
    shell_.showPopup(LS("shell.boot.title"), LS(total >= 3 ? "shell.boot.text1" : "shell.boot.text2"));
}

void ShellMessageHandler::receivedReportMe(const ReportMeNews& news) {
    shell_.reportUser(userID_, "phishing suspect", news.category);
}

// --- live help ---

bool ShellMessageHandler::requestLiveHelp(const std::string& question) {
    return insist(MsgTag::kTagMessageHelpMe, HelpQuestion{question});
}

void ShellMessageHandler::becomeVolunteer() { keep(MsgTag::kTagMessageBecomeVolunteer); }

void ShellMessageHandler::receivedHelpMe(const HelpMeReply& news) {
    Kserror status = news.kserror;
    OpenQuestions::over(OpenQuestions::Answer);
    if (status.fSuccess() && news.helper > 0) {
        // The form for asking is still there: until now he could ask again.
        const std::string dialog = "getHelp";
        if (const Ref<runtime::DisplayObject> asked = ShellDialogContainer::getInstance()->childByName(dialog)) {
            asked->removeFromParent();
        }
        Unfinished::take(dialog);
        ShellMessageBox& boxes = shell_.getDialogMessageBoxContainer();
        DialogMessageBox* box = shell_.showPopup(LS("shell.livehelp.sent"), LS("shell.livehelp.status6"));
        if (box) boxes.belongsTo(OpenQuestions::Answer, news.helper, *box);
    } else if (status.fSuccess()) {
        shell_.showPopup(LS("shell.livehelp.notavail"), LS("shell.livehelp.status1"));
    } else {
        bool fRecent = status == Kserror::RecentHelp;
        shell_.showPopup(
            LS("shell.livehelp.status"), LS(fRecent ? "shell.livehelp.status10" : "shell.livehelp.status3"));
    }
}

void ShellMessageHandler::receivedICanHelp(const ICanHelpReply& news) {
    int userid = news.userid;
    const char* refusal =
        userid == userID_ ? "shell.livehelp.status4"
        : userid == 0     ? "shell.livehelp.status5"
        : !news.fOnline   ? "shell.livehelp.status9"
                          : nullptr;
    if (refusal) {
        shell_.showPopup(LS("shell.livehelp.status"), LS(refusal));
        return;
    }
    ShellPlayers::setUseridIAmHelping(userid);
    auto player = runtime::make<Player>(userid, news.person);
    player->url = news.thumbnailURL;
    ShellPlayers::addPlayer(player);
    shell_.getUI().showLiveHelpQuestion(userid, news.help);
}

// --- country, language, clock ---

void ShellMessageHandler::receivedCountry(const AdProvidersReply& news) {
    if (ShellSettings::getInstance()) ShellSettings::getInstance()->setCountry(news.country);
}

void ShellMessageHandler::setLocale(const std::string& locale) {
    keep(MsgTag::kTagMessageSetProperty, SetProperty{.locale = locale});
}

void ShellMessageHandler::receivedSystemInfo(const GetSystemInfoReply& news) {
    serverTimeOffset_ = news.time.toNumber() - runtime::Clock::now();
    shell_.doStartAction();
}

std::optional<Date> ShellMessageHandler::getServerTime() const {
    if (!serverTimeOffset_) return std::nullopt;
    return Date(runtime::Clock::now() + *serverTimeOffset_);
}

void ShellMessageHandler::getABTests() { ask(MsgTag::kTagMessageGetActiveABTests); }

void ShellMessageHandler::receivedABTests(const TextNews& news) {
    runtime::make<DialogABTests>(news.text)->showModal();
}

// --- events of today ---

void ShellMessageHandler::getNumEvents(int most) {
    ask(MsgTag::kTagMessageUserEventList, UserEventList{most}, MsgSource::kSourceShell);
}

// What the shell reads of parties.
RECORD(TodaysEvent, (int, host, kDBUserId), (std::string, title, kDBTitle), (Date, start, kDBStart),
       (Date, end, kDBEnd))
RECORD(TodaysEvents, (int, source, kTagSource), (Date, now, kTagTime),
       (std::vector<TodaysEvent>, events, kDBUserEvents, anyTag))

void ShellMessageHandler::receivedEvents(const MessageBody& body) {
    static constexpr int mostToasts = 4;
    const auto news = readRecord<TodaysEvents>(body);
    if (news.source != MsgSource::kSourceShell) return;
    int today = 0, toasts = 0;
    for (const auto& [host, title, start, end] : news.events) {
        if (Time::compareDays(start, news.now) > 0 || end <= news.now) continue;
        ++today;
        if (start >= news.now || host <= 0 || toasts++ >= mostToasts) continue;
        const auto isTrue = [end = end] { return CacheSystemInfo::now() < end; };
        Pcache::ensurePlayer(
            {host}, {this, [this, isTrue, host = host, title = title](ParamsGetPlayerInfo* params) {
                         Player* player = params ? params->getPlayer(host) : nullptr;
                         if (!player) return;
                         const bool fMine = host == Pcache::useridMe();
                         const char* words = fMine ? "toaster.event.start.mine" : "toaster.event.start";
                         shell_.showToasterMessage(
                             {.text = LS(words, player->getName(), title),
                              .icon = "events_icon",
                              .link = "menu/events",
                              .isTrue = isTrue});
                     }});
    }
    shell_.onReceivedEvents(today);
}

}  // namespace zantalia
