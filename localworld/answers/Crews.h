#pragma once
#include "client/model/FriendMessages.h"
#include "localworld/Crews.h"
#include "localworld/World.h"

namespace zantalia {
struct PlayerDetails;
}

namespace localworld {

// After a change: he hears how things stand, and who sees him shows his crew's picture on what he wears.
void tellMember(World& world, int player);
// What it shows of itself.
struct CrewPage {
    std::string words, secret, picture;
    std::optional<int> color;
};
CrewPage crewPage(World& world, int crew);
int gemsOfCrew(World& world, int crew);  // that its members bring this month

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
