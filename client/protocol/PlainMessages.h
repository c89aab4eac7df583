#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {
inline namespace messages {

// What programs ask and tell the servers in a few fields, one row a kind of message.

RECORD(AboutFriend, (int, friendid, kTagFriend))
RECORD(Alive, (int, milliseconds, kTagTime))  // since it was connected
RECORD(AuctionBid, (int, currentBid, kDBCurrentBid), (Long, auctionID, kDBAuctionID), (int, currency, kDBCurrency))
RECORD(BuyCharm, (int, method, kTagMethod), (int, itemid, kDBItemID), (int, gems, kDBGems), (int, source, kTagSource))
RECORD(BuyCondoRoom, (int, itemid, kDBItemID))
RECORD(BuyLotteryTickets, (int, type, kDBType), (int, coins, kDBCoins))
RECORD(BuyMarketItem, (int, userid, kTagUser), (int, itemid, kTagItem), (int, rank, kTagRank), (int, price, kTagPrice),
       (int, type, kTagType), (int, source, kTagSource))
RECORD(CancelSaleMarketItem, (int, itemid, kTagItem), (int, rank, kTagRank))
RECORD(ChangeGame, (std::string, gameName, kTagGameName))
// A player's name, and what a new one costs, or another sign beside it.
constexpr int kShortestPlayerName = 2, kLongestPlayerName = 16, kGemsForName = 20;
constexpr int kShortestPassword = 6, kLongestPassword = 16;
constexpr int kLastGenderLevel = 5;  // at which one can still have the other body
RECORD(ChangeIcon, (int, icon, kDBIcon), (int, gems, kDBGems))
RECORD(ChangeMark, (int, player, kTagPlayer), (int, userid, kTagUser), (int, mark, kTagMark),
       (bool, fStatus, kTagStatus))
RECORD(ChangeName, (std::string, name, kTagNew), (int, gems, kDBGems))
RECORD(ChangeProperty, (int, id, kTagID), (int, type, kTagType), (int, value, kTagValue))
RECORD(CharacterDetail, (int, userid, kTagUser), (bool, fForceDatabaseRead, kTagForceDatabaseRead))
// A picture of a player or of his home. `fNext`: others look for a new version.
RECORD(CharacterThumbnail, (std::optional<int>, userid, kTagUser), (std::string, name, kTagURL),
       (std::string, picture, kTagImage, bytes), (int, format, kTagFormat), (bool, fNext, kTagNext),
       (bool, fMaster, kTagMaster))
// There is room for one child, and for one more at each of these levels.
constexpr int kLevelsForChildren[] = {100, 110, 120, 150};
RECORD(ChildRequest, (int, userid, kDBUserId), (int, action, kTagAction))
RECORD(ClaimGoldenKeyPrize, (Long, keyID, kDBKeyID))
RECORD(CleanTextWish, (int, source, kTagSource), (std::string, text, kTagText))
RECORD(CommentsWish, (int, userid, kTagUser), (int, start, kTagStart), (int, count, kTagSize),
       (int, source, kTagSource))
RECORD(ConnectedStatus, (int, partner, kTagPartner), (bool, fStatus, kTagStatus))
RECORD(ContestClothes, (int, contestID, kDBContestID), (Long, entryID, kDBEntryID))
RECORD(Coupon, (std::string, text, kTagText), (int, special, kTagSpecial))
RECORD(CrashReport, (std::string, text, kDBText))
RECORD(CrewAdmin, (int, action, kTagAction), (std::string, name, kTagName), (int, gems, kTagCash))
RECORD(CrewInviteAnswer, (int, inviter, kTagUser), (int, crew, kDBCrew), (bool, fYes, kTagStatus))
RECORD(CrewChangeRank, (int, userid, kTagUser), (int, rank, kTagRank))
RECORD(CrewRanksWish, (int, action, kTagAction), (int, userid, kTagUser), (int, source, kTagSource))
RECORD(CurrentTournamentScores, (Long, contestID, kDBContestID))
RECORD(DanceOffMove, (std::string, animation, kTagAnimation), (int, itemid, kTagItem))
RECORD(DeleteOutfit, (int, slot, kTagSlot), (int, type, kTagType), (int, userid, kTagUser))
RECORD(Dig, (int, itemid, kDBItemID))
RECORD(DropFriend, (int, friendid, kTagFriend))
RECORD(EnableAccount, (bool, fStatus, kTagStatus))
RECORD(EnterTournament, (Long, contestID, kDBContestID))
RECORD(EvolveNotifications, (int, action, kTagAction))
RECORD(FindFriend, (std::string, name, kTagName))
RECORD(FinishHelping, (int, helper, kTagHelper), (int, userid, kTagUser), (bool, fHelp, kTagHelp))
RECORD(FriendRequest, (int, userid, kTagUser), (int, friendid, kTagFriend), (int, command, kTagCommand),
       (std::string, subject, kDBSubject), (std::string, text, kDBMessage))
RECORD(GameChat, (std::string, text, kTagText))
RECORD(GetAchievements, (int, type, kTagType))
RECORD(GetCandidates, (int, contestID, kDBContestID), (int, count, kTagSize))
RECORD(GetCollection, (int, userid, kTagUser), (Long, collectionID, kDBCollectionID))
RECORD(GetContests, (int, type, kTagType))
RECORD(GetFamily, (int, userid, kDBUserId))
RECORD(GetItemList, (int, action, kTagAction))
RECORD(GetMarks, (int, userid, kTagUser), (bool, fDirection, kTagDirection), (int, mark, kTagMark))
RECORD(GetOutfitNames, (int, type, kTagType), (int, userid, kTagUser))
RECORD(GetOutfits, (int, type, kTagType), (int, slot, kTagSlot), (int, userid, kTagUser))
RECORD(GetTopPlayerRecord, (int, sort, kTagSort))
RECORD(GetTournaments, (bool, fDone, kDBDone))
RECORD(GrabGoldenKey, (int, id, kTagID))
constexpr int kGardenGame = -1004;  // whose scores are how far a garden has come
// All numbers of one player in a game; with a size, those of one kind, of these players or of one's friends.
RECORD(Listed, (int, userid, kDBUserId))
RECORD(ListedPlayers, (std::vector<Listed>, players, kDBUsers))
RECORD(HighScoresWish, (int, gameID, kTagGameID), (int, type, kTagType), (int, most, kTagMax),
       (bool, fFriends, kTagFriend), (std::optional<int>, size, kTagSize), (std::optional<ListedPlayers>, of, kTagUser))
RECORD(InboxWish, (std::optional<int>, source, kTagSource), (std::optional<int>, userid, kTagUser),
       (int, start, kTagStart), (int, count, kTagSize), (std::optional<int>, kind, kDBMessageClass))
RECORD(InventoryPart, (std::string, category, kDBCategory))
RECORD(InvitedFriends, (int, userid, kTagUser), (bool, fTotal, kTagTotal))
RECORD(IsAvatarNameOK, (std::string, name, kTagName))
RECORD(LevelUpWish, (int, level, kTagLevel))
// A line for the server's log, with a measured time if there is one.
RECORD(LogLine, (std::string, text, kTagText), (std::string, measured, kTagType, ifSet), (int, value, kTagValue))
RECORD(LotteryStatusWish, (int, type, kDBType))
RECORD(ManageRoomLayout, (int, action, kTagAction), (std::string, id, kTagID))
// Which server each place is on, and the player himself.
RECORD(PlaceServer, (int, place, kTagID), (int, server, kTagServer))
RECORD(ServerList, (int, server, kTagServer), (std::vector<PlaceServer>, places, kTagPlace, anyTag))
RECORD(MyTournaments, (int, count, kDBCount))
RECORD(NotifyPreferences, (int, notify, kDBNotify), (bool, fState, kDBState))
RECORD(NotifyServer, (bool, fBoost, kTagVeskBoost), (bool, fGems, kDBGems), (bool, fMember, kDBMemberIsCurrent))
// What one asks somebody for, and what one gives for it besides coins.
RECORD(TradedThing, (int, owner, kTagUser), (int, itemid, kDBItemID), (int, rank, kDBRank))
RECORD(OfferTrade, (bool, fOnline, kDBOnline), (int, userid, kTagUser), (int, otherid, kDBOtherID),
       (int, coins, kDBCoins), (std::vector<TradedThing>, asked, kDBSell), (std::vector<TradedThing>, given, kDBBuy))
RECORD(OpenPrizeBubble, (int, position, kTagPosition), (int, vesk, kTagVesk), (int, id, kTagID))
RECORD(PartnerWish, (int, partner, kTagPartner), (int, action, kDBAction), (std::string, id, kTagID, ifSet))
RECORD(PayFee, (int, itemid, kDBItemID), (int, coins, kDBCoins), (int, gems, kDBGems))
RECORD(PlatinumStoreBuy, (int, source, kTagSource), (Long, rowID, kDBRowID), (int, itemid, kDBItemID),
       (int, gems, kDBGems))
RECORD(PlayerOfferingHelp, (bool, fOpen, kTagOpen))
RECORD(PopulatePrizeBubbler, (bool, fCoins, kDBCoins))
// Of an inhabitant, by a developer.
RECORD(Portrait, (std::string, picture, kTagImage, bytes), (std::string, format, kTagFormat), (int, userid, kTagUser),
       (std::string, name, kTagURL), (bool, fBody, kTagMaster))
RECORD(PopularityWish, (int, type, kTagType), (int, sort, kTagSort))
RECORD(PostHighScore, (int, gameID, kTagGameID), (int, type, kTagType), (int, score, kTagScore), (int, most, kTagMax),
       (int, userid, kTagUser))
RECORD(QuestDetails, (int, id, kTagID))
RECORD(Relationship, (int, userid, kTagUser), (int, friendid, kTagFriend))
RECORD(ReportPlayer, (int, type, kTagType), (int, userid, kTagUser), (std::string, text, kTagText),
       (std::optional<int>, category, kTagCategory))
RECORD(ReportThis, (int, type, kTagType), (int, userid, kDBUserId), (Long, target, kTagTarget),
       (int, category, kTagCategory))
RECORD(RequestCrewInvitation, (int, count, kDBCount))
RECORD(SetEmailing, (bool, fEmailing, kTagStatus))
RECORD(TradeItems, (Long, id, kTagID), (int, userid, kTagUser), (bool, fAction, kTagAction), (bool, fOnline, kDBOnline),
       (int, coins, kDBCoins), (std::vector<TradedThing>, asked, kDBSell), (std::vector<TradedThing>, given, kDBBuy))
RECORD(TutorialWish, (int, tutorial, kDBTutorial))
// What somebody shows of himself, or his crew. What isn't there stays.
constexpr int kLongestDescription = 1000;
RECORD(UpdateDetails, (int, userid, kTagUser), (std::optional<std::string>, description, kTagDescription),
       (std::optional<std::string>, privateDescription, kDBPrivateDescription),
       (std::optional<int>, profileColor, kDBProfileColor), (std::optional<int>, country, kDBCountry),
       (std::optional<int>, avatarZoom, kDBAvatarZoom), (std::optional<int>, profileBackground, kDBProfileBackground))
RECORD(UnlockedGroups, (std::vector<AboutID>, groups, kTagID, anyTag))
RECORD(UnlockedPlace, (int, place, kDBPlaceID), (int, state, kDBState))  // 1 open, 2 visited
RECORD(UnlockedPlaces, (std::vector<UnlockedPlace>, places, kDBPlaceID, anyTag))
RECORD(UpdateGoldenKey, (int, status, kDBStatus), (Long, keyID, kDBKeyID))
RECORD(UpdateOutfitImage, (int, type, kTagType), (int, slot, kTagSlot))
// Two steps of an upload: the first brings its number, the last pays. Both are answered.
constexpr int kLargestCrewPicture = 300000, kGemsForCrewPicture = 10;
RECORD(UploadWish, (int, leg, kTagLeg), (int, format, kTagFormat), (int, type, kTagType), (int, owner, kDBOwnerID),
       (int, gems, kTagCash), (Long, id, kTagID, ifSet))
RECORD(UploadStep, (int, leg, kTagLeg), (Long, id, kTagID), (Kserror, kserror, kTagStatus))
RECORD(Upsell, (int, id, kTagID), (int, status, kTagStatus))
RECORD(UserEventList, (int, most, kTagMax))
RECORD(UserEventManage, (Long, eventID, kDBEventID), (int, action, kTagAction))
RECORD(VerifyOffer, (int, userid, kTagUser), (Long, offerID, kDBOfferID))

RECORD(SentFrom, (int, source, kTagSource))  // the part of the program that asked
RECORD(ItemInfoWish, (int, source, kTagSource), (int, which, kTagFields), (std::vector<AboutID>, items, kTagItem))
RECORD(ItemsWish, (int, source, kTagSource), (int, which, kTagFields), (std::vector<AboutID>, items, kTagItems))
RECORD(CountedItem, (int, itemid, kDBItemID), (int, count, kDBCount))
RECORD(PlayMove, (int, userid, kTagUser), (std::string, animation, kTagAnimation, ifSet), (bool, fEarn, kTagCommand),
       (std::string, type, kTagType, ifSet))
RECORD(SetProperty, (std::optional<std::uint32_t>, flags, kDBFlags),
       (std::optional<std::uint32_t>, uiVisible, kDBUIVisible), (std::optional<std::string>, locale, kDBLocale),
       (std::optional<std::string>, translationLocale, kDBTranslationLocale))

// What they answer and tell.

RECORD(AcceptCrewReply, (int, userid, kTagUser), (int, crewid, kDBCrew), (Kserror, kserror, kTagStatus))
RECORD(AdProvidersReply, (std::string, country, kDBCountry))
RECORD(AddressBookReply, (int, friendid, kTagFriend))
RECORD(BoardStateReply, (int, userid, kTagUser), (int, powerBar, kTagPowerBar), (int, score, kTagScore))
RECORD(BootFlagReply, (bool, fStatus, kTagStatus), (int, userid, kTagUser), (int, fromPlayer, kTagFromPlayer),
       (int, total, kTagTotal), (bool, fAction, kTagAction))
RECORD(BuyCondoRoomReply, (int, itemid, kDBItemID), (Kserror, kserror, kTagStatus))
// What is typed, with refused words marked: those that nobody shall read, and those for some only.
RECORD(CleanTextReply, (std::string, marked, kDBMessage, ifSet), (std::string, markedForAll, kDBDescription, ifSet))
RECORD(CrewAdminReply, (int, action, kTagAction), (Kserror, kserror, kTagStatus), (int, userid, kTagUser))
RECORD(FinishHelpingReply, (int, helper, kTagHelper), (int, userid, kTagUser))
RECORD(GuestAnswer, (int, userid, kDBUserId), (int, answer, kDBAnswer))  // to a poll, from 1 on
RECORD(GuestAnswers, (std::vector<GuestAnswer>, guests, kTagPlayer))
RECORD(GameChatNews, (int, userid, kTagUser), (std::string, text, kTagText))
RECORD(CountReply, (int, count, kDBCount))
// The server's clock, and the store's days. Minutes below 0: it has begun.
RECORD(MinutesToDays, (int, sale, kDBOnSale), (int, mystery, kDBSpecial))
RECORD(GetSystemInfoReply, (Long, time, kTagTime), (int, storeRotation, kDBStoreRotation), (int, saleDay, kDBOnSale),
       (std::optional<MinutesToDays>, next, kTagNext))
RECORD(FlagsNews, (int, userid, kTagUser), (std::optional<std::uint32_t>, flags, kDBFlags))
// Which server a place or a player is on, and whether one can go there.
RECORD(GoToServer, (int, place, kDBPlaceID, ifSet), (int, server, kTagServer, ifSet), (bool, fOnline, kDBOnline, ifSet))
RECORD(GoldenKeyAvailableNews, (int, id, kTagID))
RECORD(GrabGoldenKeyReply, (Kserror, kserror, kTagStatus), (int, userid, kTagUser))
// Live help: who may answer, by level, and how much one can ask.
constexpr int kVolunteerFrom = 40, kLongestQuestion = 200;
RECORD(HelpQuestion, (std::string, text, kTagHelp))
RECORD(HelpMeReply, (Kserror, kserror, kTagStatus), (int, helper, kTagHelper))
RECORD(HighScore, (int, userid, kDBUserId), (int, type, kDBType), (int, score, kDBScore), (std::string, name, kDBName),
       (std::string, picture, kDBThumbnailURL))
RECORD(HighScores, (int, gameID, kTagGameID), (int, type, kTagType),
       (std::vector<HighScore>, scores, kDBHighScores, anyTag))
RECORD(ICanHelpReply, (int, userid, kTagUser), (bool, fOnline, kDBOnline), (std::string, person, kTagPerson),
       (std::string, thumbnailURL, kDBThumbnailURL), (std::string, help, kTagHelp))
RECORD(AvatarNameReply, (Kserror, kserror, kTagStatus), (std::string, other, kTagName, ifSet),
       (std::string, text, kTagText, ifSet))
// How many letters somebody has, in all and of each kind.
RECORD(LetterBox, (int, kind, kDBMessageClass), (int, total, kTagTotal), (int, unread, kTagUnread))
RECORD(InboxReply, (int, userid, kTagUser), (int, total, kTagTotal), (int, unread, kTagUnread),
       (std::vector<LetterBox>, boxes, kTagType))
RECORD(IncentiveNotificationNews, (int, type, kDBType), (int, coins, kDBCoins))
RECORD(InstantFriendAskReply, (int, userid, kDBUserId))
RECORD(InstantFriendResponseReply, (int, userid, kDBUserId), (bool, fFriends, kDBFriends),
       (Kserror, kserror, kTagStatus, ifSet))
RECORD(JoinCrewReply, (int, userid, kTagUser), (int, crewid, kDBCrew), (std::string, crewName, kDBCrewName))
// What a level of the sister world brings.
RECORD(AboutGame, (int, gameID, kDBGameID))
RECORD(CoinsOfLevel, (Long, coins, kDBLongCoins), (std::vector<AboutGame>, games, kDBGames))
RECORD(PartnerReply, (int, partner, kTagPartner), (int, action, kTagAction), (Kserror, kserror, kTagStatus),
       (std::string, id, kTagID, ifSet))
RECORD(PingReply, (int, source, kTagSource))
RECORD(ReportMeNews, (int, category, kTagCategory))
RECORD(RequestCrewInvitationReply, (Kserror, kserror, kTagStatus), (int, action, kTagAction, ifSet),
       (std::string, id, kTagID, ifSet), (int, crewid, kDBCrew, ifSet))
RECORD(SendInboxMessageReply, (int, toPlayer, kTagToPlayer), (bool, fEmail, kTagEmail), (bool, fInvalid, kTagInvalid),
       (std::string, subject, kDBSubject), (std::string, message, kDBMessage))
RECORD(SoldMarketItemNews, (std::string, name, kTagName), (int, price, kTagPrice), (int, type, kTagType))
// Offers that somebody has been made.
RECORD(OfferedThing, (bool, fAsked, kDBSeller), (int, itemid, kDBItemID), (int, rank, kDBRank))
RECORD(OpenOffer, (Long, id, kDBOfferID), (int, buyer, kDBBuyerID), (std::string, name, kDBName),
       (int, coins, kDBCoins), (std::vector<OfferedThing>, things, kDBItems))
RECORD(OpenOffers, (std::vector<OpenOffer>, offers, kDBOffer))
RECORD(OfferVerified, (int, useridSelling, kTagUser), (Long, offerid, kDBOfferID), (bool, fApproved, kDBApproved))
RECORD(UpdateDetailsReply, (Kserror, kserror, kTagStatus), (std::string, description, kTagDescription),
       (std::string, privateDescription, kDBPrivateDescription))

}  // namespace messages
}  // namespace zantalia
