#include "localworld/answers/answers.h"

namespace localworld {

void addAnswers(World& world) {
    addStart(world);
    addPlayers(world);
    addPopularity(world);
    addRooms(world);
    addTheatre(world);
    addPool(world);
    addTimedEvents(world);
    addJobs(world);
    addKeys(world);
    addLottery(world);
    addTalk(world);
    addClothes(world);
    addDigging(world);
    addOutfits(world);
    addLooks(world);
    addSettings(world);
    addAccount(world);
    addAlbums(world);
    addDanceOffs(world);
    addItems(world);
    addStores(world);
    addMarketplace(world);
    addTrades(world);
    addAuctions(world);
    addHomes(world);
    addHomeVisits(world);
    addGarden(world);
    addScores(world);
    addFriends(world);
    addGroups(world);
    addFlags(world);
    addGames(world);
    addLiveHelp(world);
    addTranslations(world);
    addCrews(world);
    addCarts(world);
    addPictures(world);
    addQuests(world);
    addTally(world);
    addAchievements(world);
    addBadges(world);
    addCollections(world);
    addTokens(world);
    addBoosts(world);
    addPrizes(world);
    addScratchCards(world);
    addJackpots(world);
    addSlots(world);
    addTournaments(world);
    addOffers(world);
    addIncentives(world);
    addJoys(world);
    addEmptyAnswers(world);
    addBelongings(world);
    addEvolving(world);
    addMail(world);
    addContacts(world);
    addSocial(world);
    addProfiles(world);
    addContests(world);
    addCharms(world);
    addPoker(world);
    addVideoPoker(world);
    addRaces(world);
    addParties(world);
    addPayments(world);
    addMeetings(world);
    addDirectory(world);
}

}  // namespace localworld
