#pragma once
#include <string>
#include <vector>

#include "client/model/CrewRanks.h"

namespace localworld {

class World;

using runtime::Ref;
using zantalia::CrewRanks;
using zantalia::CrewRanksMessage;

// Somebody's place in a crew. Rank 1 leads; only one has it.
struct CrewMember {
    static constexpr int kLeads = 1, kSecond = 2;
    int player = 0, crew = 0, rank = 0;  // no crew: 0
};
CrewMember crewMember(World& world, int player);
std::vector<CrewMember> crewMembers(World& world, int crew);
bool isCrew(World& world, int id);
std::string crewName(World& world, int crew);
Ref<CrewRanks> crewRanks(World& world, int crew);
// By his rank there, as in CrewRanks::INVITE.
bool mayInCrew(World& world, int player, int crew, const char* right);

}  // namespace localworld
