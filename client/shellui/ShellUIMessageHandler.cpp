#include "client/shellui/ShellUIMessageHandler.h"

#include "client/avatar/OutfitMessages.h"
#include "client/chat/Chat.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/Delayer.h"
#include "client/menus/LiveHelp.h"
#include "client/menus/Moves.h"
#include "client/model/ActionItemCache.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/GoldenKey.h"
#include "client/model/Jackpot.h"
#include "client/model/OpenQuestions.h"
#include "client/model/Pcache.h"
#include "client/model/PlayerDetails.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageTable.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellResources.h"
#include "client/shellui/ShellUIBase.h"
#include "client/ui/SpriteHeadshot.h"

namespace zantalia {

using namespace runtime;

static constexpr double kJackpotDelay = 15000;
static constexpr double kNewPicturesAfter = 5000;  // clothes changed: the server draws heads anew

ShellUIMessageHandler::ShellUIMessageHandler(ShellUIBase& ui) : ui_(ui) {
    GoldenKey::getInstance().listen("change", this, &ShellUIMessageHandler::onGoldenKey);
    ClientSocket::addLostListener({this, &ShellUIMessageHandler::onLost});
    joinLine();
}

ShellUIMessageHandler::~ShellUIMessageHandler() = default;

void ShellUIMessageHandler::close() {
    if (getSocket()) getSocket()->close();
}

bool ShellUIMessageHandler::receivedMessage(Message& message) {
    using H = ShellUIMessageHandler;
    static const MessageTable<H> table = {
        {MsgTag::kTagMessageChangedClothes, &H::receivedChangedClothes},
        {MsgTag::kTagMessageClothes, &H::receivedClothes},
        {MsgTag::kTagMessageGetGoldenKey, &H::receivedGoldenKey},
        {MsgTag::kTagMessageClaimGoldenKeyPrize, &H::receivedGoldenKeyPrize},
        {MsgTag::kTagMessageCrewAdmin, &H::receivedCrewChange},
        {MsgTag::kTagMessageLeaveCrew, &H::receivedCrewChange},
        {MsgTag::kTagMessageLevelUp, &H::receivedLevelUp},
        {MsgTag::kTagMessageMyDetails, &H::receivedMyDetails},
        {MsgTag::kTagMessageBecomeVolunteer, &H::receivedBecomeVolunteer},
        {MsgTag::kTagMessagePlayerOfferingHelp, &H::receivedRequestForHelp},
        {MsgTag::kTagMessageFinishHelping, &H::receivedFinishHelping},
        {MsgTag::kTagMessageGetContests, &H::receivedContests},
        {MsgTag::kTagMessageVotingContestStatus, &H::receivedVotingContestStatus},
        {MsgTag::kTagMessageCollections, &H::receivedCollections},
        {MsgTag::kTagMessageCollectionChanged, &H::receivedCollectionChanged},
        {MsgTag::kTagMessageSoldMarketItem, &H::receivedSoldMarketItem},
        {MsgTag::kTagMessageJackpot, &H::receivedJackpot},
        {MsgTag::kTagMessageJackpotStatus, &H::receivedJackpotStatus},
        {MsgTag::kTagMessageAddressBook, &H::receivedAddressBook},
        {MsgTag::kTagMessageTownStatus, &H::receivedTownStatus},
        {MsgTag::kTagMessageCustomGame30, &H::receivedAnswers},
        {MsgTag::kTagMessageIncentiveNotification, &H::receivedIncentive},
        {MsgTag::kTagMessageItemInfo, &H::receivedItemInfo},
        {MsgTag::kTagMessageGetStackables, &H::receivedStackables},
        {MsgTag::kTagMessageAnimations, &H::receivedAnimations},
        {MsgTag::kTagMessageBuyItems, &H::receivedBoughtItems},
        {MsgTag::kTagMessageItemNotification, &H::receivedItemNotification},
        {MsgTag::kTagMessageEarnItem, &H::receivedEarnedItem},
        {MsgTag::kTagMessageQuestEvent, &H::receivedQuestEvent},
    };
    table.hand(*this, message);
    return true;
}

void ShellUIMessageHandler::receivedMyDetails(const MessageBody& body) {
    const auto details = readRecord<DetailsOf>(body).details;
    const bool fMale = details && details->isMale_.value_or(false);
    if (fMale_ == fMale) return;
    const bool fFirst = !std::exchange(fMale_, fMale);
    if (!fFirst) {  // another body has other moves
        ActionItemCache::clearCache();
        fCounted_ = false;
        if (ui_.getMoves()) ui_.getMoves()->reset();
    }
    requestActionItems(fMale);
    if (!fFirst) return;
    requestCollections();
    Delayer::call(kJackpotDelay, {this, &ShellUIMessageHandler::requestJackpotStatus});
}

void ShellUIMessageHandler::receivedRequestForHelp(const MessageBody&) {
    LiveHelp* help = ui_.getMoves() ? ui_.getMoves()->getLiveHelp() : nullptr;
    if (help) help->addHelperAlert();
}

void ShellUIMessageHandler::receivedLevelUp(const MessageBody&) { ui_.updateLockedFeatures(); }

void ShellUIMessageHandler::receivedClothes(const ClothesMessage& news) {
    if (ui_.getMoves() && news.userid == ShellPlayers::useridMe()) {
        ui_.getMoves()->updateClothingSpecificItems(news.items);
    }
}

void ShellUIMessageHandler::receivedCrewChange(const CrewAdminReply& news) {
    if (ui_.getMoves() && news.kserror.fSuccess()) ui_.getMoves()->updateCrewEmoticon();
}

void ShellUIMessageHandler::receivedChangedClothes(const ClothesMessage& news) {
    receivedClothes(news);
    Delayer::call(kNewPicturesAfter, {this, [] { SpriteHeadshot::updateAllHeadshots(); }});
}

void ShellUIMessageHandler::receivedBecomeVolunteer(const StatusReply& news) {
    const bool fDone = news.kserror.code() == 0;
    ui_.showPopup(LS("shell.livehelp.vol_title"),
                  LS(fDone ? "shell.livehelp.vol_text1" : "shell.livehelp.vol_text2", kVolunteerFrom));
}

void ShellUIMessageHandler::receivedFinishHelping(const FinishHelpingReply& news) {
    OpenQuestions::over(OpenQuestions::Help, news.userid);
    ui_.endLiveHelp(news.helper, news.userid);
}

void ShellUIMessageHandler::receivedIncentive(const IncentiveNotificationNews& news) {
    ui_.notifyIncentiveBannerComplete(news.type, news.coins);
}

// --- contests ---

void ShellUIMessageHandler::receivedContests() { ui_.updatePlacesMenu(); }

void ShellUIMessageHandler::receivedVotingContestStatus(const ContestNews& news) {
    for (const ContestRecord& contest : news.contests) {
        const LString title(contest.dbTitle);
        std::optional<FString> text;
        if (contest.dbStatus == ContestRecord::kOpen) text = LS("toaster.contest.open", title);
        if (contest.dbStatus == ContestRecord::kVoting) text = LS("toaster.contest.voting", title);
        if (contest.dbStatus == ContestRecord::kFinished) text = LS("toaster.contest.finished", title);
        const bool fFinished = contest.dbStatus == ContestRecord::kFinished;
        const Date end = contest.dbStatus == ContestRecord::kOpen ? contest.dbEntryEnd : contest.dbVotingEnd;
        const auto isTrue = [fFinished, end] { return fFinished || CacheSystemInfo::now() < end; };
        if (text) ui_.showToast({.text = *text, .icon = "Nav_Contests", .link = "menu/contest", .isTrue = isTrue});
    }
    ui_.updatePlacesMenu();
}

// --- coins and things ---

void ShellUIMessageHandler::receivedCollections(const CollectionList& list) {
    if (list.userid != ShellPlayers::useridMe()) return;
    int income = 0;
    for (const Coll& outfit : list.outfits) income += outfit.fComplete() * outfit.ccoinPerDay;
    ShellPlayers::getMyState().rezuriDailyIncome = income;
    ui_.updatePlayerState();
}

void ShellUIMessageHandler::receivedCollectionChanged(const CollectionChanges& news) {
    if (!news.ccoinPerDay) return;
    ShellPlayers::getMyState().rezuriDailyIncome = *news.ccoinPerDay;
    ui_.updatePlayerState();
}

void ShellUIMessageHandler::receivedSoldMarketItem(const SoldMarketItemNews& news) {
    enum { kForCoins = 1, kForGems = 2 };
    const LString name(news.name);
    const int type = news.type;
    const std::string price = StringUtils::formatInteger(news.price);
    if (type == kForCoins) ui_.showToast({.text = LS("toaster.solditemcoins", name, price), .priority = 1});
    if (type == kForGems) ui_.showToast({.text = LS("toaster.solditemgems", name, price), .priority = 1});
    ui_.getShell().updateInventory();
}

// --- jackpots ---

void ShellUIMessageHandler::receivedJackpot(const JackpotWon& news) {
    const Jackpot& prize = news.prize;
    Jackpots::heard({.last = prize});
    const char* key = prize.fResident ? "toaster.jackpot.residentwin" : "toaster.jackpot.touristwin";
    ui_.showToast({.text = LS(key, prize.winnerName, StringUtils::formatInteger(prize.won)),
                   .icon = prize.getWinnerThumbnailURL(),
                   .sound = "jackpot_fanfare2.mp3"});
}

// Tells the player what his jackpot has grown to.
void ShellUIMessageHandler::receivedJackpotStatus(const Jackpots& news) {
    const bool fMember = ShellPlayers::getMe()->isMember;
    const auto mine = [fMember] {
        const auto& jackpot = fMember ? Jackpots::known().resident : Jackpots::known().tourist;
        return jackpot ? jackpot->waiting : 0;
    };
    const int before = mine();
    Jackpots::heard(news);
    const int now = mine();
    if (now == before) return;
    const char* key = fMember ? "toaster.jackpot.resident" : "toaster.jackpot.tourist";
    ui_.showToast({.text = LS(key, StringUtils::formatInteger(now)),
                   .icon = "JackPot_logo",
                   .link = "prizes",
                   .isTrue = [mine, now] { return mine() == now; }});
}

// --- people ---

void ShellUIMessageHandler::receivedAddressBook(const AddressBookReply& news) {
    const int count = news.friendid;
    if (count <= 0) return;
    ui_.showToast(
        {.text = LS("toaster.newfriends", count), .icon = "Profile_Friends", .link = "profile/friends", .priority = 1});
}

// In each room the answers follow, if there is a talk. Whose line was away for a moment is still in the same.
void ShellUIMessageHandler::receivedTownStatus(const TownStatus& news) {
    const bool fSame = news.room == town_.room && news.owner == town_.owner && news.details == town_.details;
    if (!fSame) ui_.setChatRoomAnswers({});
    town_ = news;
}

void ShellUIMessageHandler::receivedAnswers(const GuestAnswers& news) {
    std::map<int, int> answers;
    for (const auto& [user, answer] : news.guests) answers[user] = answer;
    ui_.setChatRoomAnswers(answers);
}

}  // namespace zantalia
