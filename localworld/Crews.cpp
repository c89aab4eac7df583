// Who belongs to which crew, and what he may do there. How crews come about and change stands in answers/Crews.cpp.
#include "localworld/Crews.h"

#include <iterator>
#include <set>
#include <sstream>

#include "localworld/World.h"

namespace localworld {

bool isCrew(World& world, int id) { return !world.store().one("SELECT 1 FROM crews WHERE id = ?", {id}).isNull(); }

std::string crewName(World& world, int crew) {
    return world.store().one("SELECT name FROM crews WHERE id = ?", {crew}).text();
}

CrewMember crewMember(World& world, int player) {
    const auto rows = world.store().rows<int, int>("SELECT crew, rank FROM crewMembers WHERE player = ?", {player});
    if (rows.empty()) return {player};
    const auto& [crew, rank] = rows[0];
    return {player, crew, rank};
}

std::vector<CrewMember> crewMembers(World& world, int crew) {
    std::vector<CrewMember> members;
    for (const auto& [player, rank] : world.store().rows<int, int>(
             "SELECT player, rank FROM crewMembers WHERE crew = ? ORDER BY rank, rowid", {crew})) {
        members.push_back({player, crew, rank});
    }
    return members;
}

static void setCrewRank(CrewRanks& ranks, int rank, const std::string& name, const std::string& may) {
    std::istringstream words(may);
    const std::set<std::string> rights{std::istream_iterator<std::string>(words), {}};
    ranks.setName(rank, name);
    for (const auto& right : CrewRanks::kAll) ranks.setBooleanProperty(rank, right.name, rights.contains(right.name));
}

Ref<CrewRanks> crewRanks(World& world, int crew) {
    auto ranks = runtime::make<CrewRanks>();
    ranks->crewID = crew;
    const runtime::Json& usual = world.plan("crews")["ranks"];
    runtime::Json names;
    for (const runtime::Json& one : world.plan("crews")["crews"]) {
        if (one["id"].integer() == crew) names = one["ranks"];
    }
    for (std::size_t i = 0; i < usual.size(); ++i) {
        const std::string name = (i < names.size() ? names[i] : usual[i]["name"]).text();
        setCrewRank(*ranks, int(i) + 1, name, usual[i]["may"].text());
    }
    for (const auto& [rank, name, may] : world.store().rows<int, std::string, std::string>(
             "SELECT rank, name, may FROM crewRanks WHERE crew = ?", {crew})) {
        setCrewRank(*ranks, rank, name, may);
    }
    ranks->numRanks = int(usual.size());
    return ranks;
}

bool mayInCrew(World& world, int player, int crew, const char* right) {
    const CrewMember member = crewMember(world, player);
    return crew && member.crew == crew && crewRanks(world, crew)->getBooleanProperty(member.rank, right);
}

}  // namespace localworld
