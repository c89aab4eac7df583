#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/protocol/Long.h"

namespace runtime {
struct HttpQuery;
struct HttpReply;
}  // namespace runtime
namespace zantalia {
inline namespace messages {
struct FriendRecord;
}
class Kserror;
class Message;
class MessageBody;
struct Belongings;
struct EarnItem;
struct FurniturePlace;
struct Invcap;
struct PlayerDetails;
struct OutfitEntry;
}  // namespace zantalia

namespace localworld {

template <class Record>
struct Question;
struct Account;
struct Item;
struct Listing;
struct Owned;
struct Piece;
struct Wish;
class Connection;
class Person;
class Room;
class World;

// What features ask each other.
//
// The floor of the hotel in Dazmora where somebody lives.
void addFloor(zantalia::PlayerDetails& details, const Account& account, const World& world);
// The newcomer has been received: now the town turns to him.
void endReception(World& world, Person& person);

// Above moderators, translators and volunteers, whom the town itself appoints.
bool isAdministrator(const Account& account);
// Guests who have not saved their character are no adults, and don't play for coins.
bool mayGamble(const Account& account);
// Of what badges and achievements are given for, by its name there. Each new one is the deed "counted(NAME)".
int timesDone(World& world, int player, const std::string& what);
// What may come about while he is away: he has done it then (World::did) once he is back.
void didPerhapsAway(World& world, int player, const std::string& deed);
// How far he is with them.
void tellAchievements(World& world, Connection& by, const zantalia::Message& asked);
bool areFriends(World& world, int a, int b);
// Whether a thing is part of one of the outfits that people collect.
bool isCollected(const World& world, int item);
// After a few talks he would like to be a friend; one such letter a day.
void talkedWith(World& world, int inhabitant, const Person& player);
void befriend(World& world, int a, int b);  // both are told
std::vector<int> friendsOf(World& world, int user);
// As any list of people tells that reader of him.
zantalia::FriendRecord friendRecord(World& world, const Account& account, int reader);
// Whoever hides from his friends comes unnoticed.
void tellFriends(World& world, const Person& person, bool fHere);
// How many scratch cards he has had today, and how many wait.
void addScratchCardsTo(zantalia::PlayerDetails& details, const Account& account);
// Seconds until he may try for the jackpot again.
int secondsToJackpot(const Account& account);
// He has changed: to all who are there, and to friends elsewhere.
void tellOthers(World& world, const Person& person, bool fNewLevel = false);
bool isBlocked(World& world, int user, int by);
// One of them helps the other one.
bool isHelping(World& world, int a, int b);
// He is here, and his friends may know it.
bool isSeenOnline(World& world, const Account& account);
bool isSeenOnline(World& world, const Account& account, int viewer);  // who may be blocked, or stand before him
// Where somebody goes who has been voted out of that room a short while ago. Empty: he may come in.
std::string insteadOf(World& world, int user, const Room& room);

// A player's crew, and a crew itself, if there is one of that id.
void addCrewTo(zantalia::PlayerDetails& details, const Account& account, World& world);
std::optional<zantalia::PlayerDetails> crewDetails(World& world, int crew, int viewer);
// What somebody has got since the month began.
int gemsOfMonth(World& world, const Account& account);

// How many percent faster his meter of prize tokens fills.
int boostOf(const Person& person);
void tellBoost(const World& world, const Person& person);

// The letter with a new password goes once that has been used.
void forgetPasswordLetter(World& world, Account& account);
// On the day on which he has got an address.
bool fAskForSecret(const Account& account);

// Presents and trades need it.
bool isDeviceConfirmed(const Account& account);
// How many clothes, how much furniture ("clothing", "furniture") or how many photos ("album") somebody may have.
int capacity(const Account& account, const std::string& kind);
// How much of his room for things is used.
zantalia::Invcap roomForThings(World& world, const Account& account);
// At a player's home, or a crew's.
bool isWelcome(World& world, const Person& guest, int owner);
// Whether a party runs in somebody's home, and he may come. Whoever was long away comes back without its number.
bool isInvited(World& world, const Person& person, int owner);
// At a party in somebody's home, guests come to the room in which the host is. None: to the party's own.
Room* roomOfParty(World& world, const Person& guest, Long party);
// The house gives everybody his first charm party: who has had it is not welcome at another one's.
bool hasHadParty(const Account& account, const std::string& place);
// Charms that somebody wears, and one of them that brings him luck.
bool wearsCharm(const Account& account, int rank);
// What they make of a win: a third of a hundredth more for each of their stars. With more than that, whoever wears the
// best ones would win more at the machines than he puts in.
int luckOf(World& world, const Account& account);
constexpr std::int64_t withLuck(std::int64_t won, int luck) { return won + won * luck / 300; }
const Owned* luckyCharmOf(const Account& account, const std::vector<Owned>& things);
inline constexpr const char* kSecondCharm = "secondCharm";
// After a jackpot the next charm that he buys brings a second one.
void giveSecondCharm(World& world, Account& account, std::vector<Owned>& bought);
// Whether he is old enough for these things, they fit, and he has room once others have left.
zantalia::Kserror mayHave(World& world, const Account& receiver, const std::vector<Wish>& things,
                          const std::vector<Wish>& leaving = {});
// By a trade, in a shop, as a present: nobody wears a jacket twice, nor means to pay for it twice.
bool hasGotSince(World& world, int player, const Item& item, std::int64_t when);
// Things of his that can take their next form, as far as he hasn't seen that.
int countReadyToChange(World& world, int player);
// What makes people popular, and how much.
enum class Kindness { Comment = 2, Friendship = 3, Present = 5, Heart = 10 };
void noteKindness(World& world, int from, int to, Kindness kindness);
std::int64_t popularity(World& world, int player);
// The receiver has the thing already: he learns from whom.
void noteGift(World& world, const Person& giver, int receiver, const Owned& thing);
// No e-mail leaves this world: a file beside its memory is all that comes of one, for the eyes only of who runs it.
void sendOutside(const World& world, const std::string& name, const std::string& text);
// False: it is no season's treat that was asked for.
bool earnTreat(World& world, Connection& by, const Question<zantalia::EarnItem>& asked);
// What somebody bought goes to somebody else, with a letter.
void deliver(World& world, const Person& giver, int receiver, const std::vector<Owned>& things);
// What he sells on the marketplace is among his things all the same.
void addListings(World& world, zantalia::Belongings& things, int seller, bool fFurniture);
// Of all these things.
void addMarketPrices(World& world, zantalia::Belongings& things);
// An inhabitant would like to have what somebody sells for trade.
void offerForTrade(World& world, const Listing& listing, int inhabitant);
void inhabitantsAnswer(World& world);  // offers: they accept what is worth as much as their own
// Offers for his things that he has not seen.
int countNewOffers(World& world, int player);
// Which rooms a player's home has.
void addHomeTo(zantalia::PlayerDetails& details, const Account& account);
// What stands in a home, and where: to be kept, and put back.
std::string arrangementOf(World& world, int owner);
std::vector<zantalia::OutfitEntry> arrangementFrom(const World& world, const std::string& kept);
// In the garden the owner's program only reports what he does: what grows has its state from here. Gives what a critter
// was sold for.
int tendCritter(World& world, Person& person, Piece critter, const zantalia::FurniturePlace& change);
void tendPlace(World& world, int owner, const std::vector<Piece>& garden, const Piece& known, Piece& changed);
// Somebody comes: no egg has left unseen, those that are ripe begin to wait now.
void keepEggs(World& world, int owner);
// Whoever is there may hatch this owner's eggs.
bool mayHatch(World& world, const Person& person, int owner);
int gardenLevel(const World& world, std::int64_t experience);
// How many duels he still has to win today.
int winsToLeaderboard(World& world, int player);
// What becomes of a critter that is kept: only its owner gets it.
void buyPet(World& world, Connection& by, const zantalia::Message& asked, const Item* pet);
// Furniture that somebody moves, to all who are there.
void relayFurniture(World& world, const Person& by, const zantalia::Message& echo);
void tellHomeChanged(World& world, const Person& by, int home = 0);  // none: his own

// What a program tells all in the room.
void relayEcho(World& world, Connection& by, const zantalia::Message& asked);

// What somebody who lives here has taken, files below content/. In the sister world it is the same by night.
struct Photograph {
    std::string file, caption;
};
std::vector<Photograph> photographsBy(const World& world, const std::string& who);
// A small file can hold a picture that fills the memory of all who look at it.
bool isSmallPicture(const std::string& file);

// A file to whoever asks; who has it already only hears that it is still the same.
runtime::HttpReply unlessKept(const runtime::HttpQuery& query, runtime::HttpReply reply);

// When packs of gems stop holding more; 0 while they don't.
std::int64_t gemCampaignEnds();

// With which requests to the phone company are signed.
const std::string& phoneSecret();

// Unasked: what he has or may has changed.
void tellOwnDetails(World& world, const Person& person);

}  // namespace localworld
