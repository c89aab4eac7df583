#pragma once
#include "client/model/CrewRanks.h"
#include "client/model/FriendMessages.h"
#include "localworld/World.h"

namespace zantalia {
struct PlayerDetails;
}

namespace localworld {

using zantalia::CrewRanks;
using zantalia::CrewRanksMessage;

// Somebody's place in a crew. Rank 1 leads; only one has it.
struct CrewMember {
    static constexpr int kLeads = 1, kSecond = 2;
    int player = 0, crew = 0, rank = 0;  // no crew: 0
};
CrewMember crewMember(World& world, int player);
std::vector<CrewMember> crewMembers(World& world, int crew);
// After a change: he hears how things stand, and who sees him shows his crew's picture on what he wears.
void tellMember(World& world, int player);
bool isCrew(World& world, int id);
std::string crewName(World& world, int crew);
Ref<CrewRanks> crewRanks(World& world, int crew);
// What it shows of itself.
struct CrewPage {
    std::string words, secret, picture;
    std::optional<int> color;
};
CrewPage crewPage(World& world, int crew);
int gemsOfCrew(World& world, int crew);  // that its members bring this month
// By his rank there, as in CrewRanks::INVITE.
bool mayInCrew(World& world, int player, int crew, const char* right);

// A crew itself, if there is one of that id.
std::optional<zantalia::PlayerDetails> crewDetails(World& world, int crew, int viewer);
// As the list of members tells of them, for friends as well.
std::vector<FriendRecord> recordsOf(World& world, const std::vector<CrewMember>& members, int reader);
// A letter from its leader to all, for coins. False when it can't be sent.
bool writeToCrew(World& world, Person& from, int crew, const std::string& subject, const std::string& text);
// A townsperson to whom he has left a crew only minds it for him: once he has no other, it is his again if he likes.
void askBack(World& world, int player);
// Invites somebody with a pass that a member has been given for this.
void useCrewPass(World& world, const std::string& pass, int inviter, int player);
// Texts and colour of its profile.
void updateCrew(World& world, Connection& by, const Question<UpdateDetails>& asked);
// The crews that live here take in whoever asks for it.
void askToJoinCrew(World& world, const Person& person, const std::string& text);

}  // namespace localworld
