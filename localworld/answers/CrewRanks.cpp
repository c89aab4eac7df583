// What the members of a crew may do: by ranks, each with a name and rights.
#include <set>

#include "client/model/CrewRanks.h"
#include "localworld/Crews.h"
#include "localworld/Letters.h"
#include "localworld/Texts.h"
#include "localworld/Words.h"
#include "localworld/answers/Crews.h"
#include "localworld/answers/Friends.h"
#include "localworld/answers/GemLift.h"

namespace localworld {
namespace {

std::string rightsOf(const CrewRanks& ranks, int rank) {
    std::string may;
    for (const auto& right : CrewRanks::kAll) {
        if (ranks.getBooleanProperty(rank, right.name)) may += std::string(may.empty() ? "" : " ") + right.name;
    }
    return may;
}

// Every rank has a name of its own that can be read aloud. Who leads keeps all rights.
bool isGoodTable(World& world, const CrewRanks& table, int count) {
    std::set<std::string> names;
    for (int rank = CrewMember::kLeads; rank <= count; ++rank) {
        const std::string name = table.getName(rank);
        const bool fGood = name.find_first_not_of(' ') != name.npos &&
                           runtime::utf16Length(name) <= zantalia::kLongestRank && !Words::holdHiddenSigns(name);
        if (!fGood || !world.words().markedForAll(name).empty() || !names.insert(name).second) return false;
    }
    return table.getNumRanks() == count;
}

Kserror saveCrewRanks(World& world, int player, const CrewRanks& table) {
    const CrewMember me = crewMember(world, player);
    if (!me.crew || me.crew != table.crewID || me.rank != CrewMember::kLeads) return Kserror::InsufficientPrivilege;
    const Ref<CrewRanks> before = crewRanks(world, me.crew);
    if (!isGoodTable(world, table, before->getNumRanks())) return Kserror::NotPossible;
    world.store().together([&] {
        for (int rank = CrewMember::kLeads; rank <= before->getNumRanks(); ++rank) {
            world.store().run(
                "INSERT OR REPLACE INTO crewRanks VALUES (?, ?, ?, ?)",
                {me.crew, rank, table.getName(rank), rightsOf(rank == CrewMember::kLeads ? *before : table, rank)});
        }
    });
    for (const CrewMember& one : crewMembers(world, me.crew)) tellMember(world, one.player);
    return Kserror::Success;
}

void tellCrewRanks(World& world, Connection& by, const Question<CrewRanksMessage>& asked) {
    enum { kTable = 1, kSave, kOwnRank };
    const int me = by.person()->id();
    const CrewMember member = crewMember(world, me);
    const bool fOwn = asked.action == kOwnRank;
    CrewRanksMessage reply{.source = asked.source, .action = asked.action, .crew = fOwn ? member.crew : asked.crew};
    if (asked.action == kSave) {
        reply.kserror = saveCrewRanks(world, me, *runtime::make<CrewRanks>(asked.crew, asked.ranks));
    } else if (isCrew(world, reply.crew)) {
        reply.ranks = crewRanks(world, reply.crew)->list();
        if (fOwn) std::erase_if(reply.ranks, [&](const auto& one) { return one.rank != member.rank; });
    }
    by.answer(asked, reply);
}

// --- members ---

void listCrewMembers(World& world, Connection& by, const Question<FriendsWish>& asked) {
    const std::vector<CrewMember> members = crewMembers(world, asked.userid);
    const std::vector<CrewMember> shown = asked.fCountOnly ? std::vector<CrewMember>() : members;
    by.answer(asked, CrewMembers{asked.userid, int(members.size()), {recordsOf(world, shown, by.person()->id())}});
}

void tellRank(World& world, int from, const CrewMember& member, int rank) {
    if (!world.accounts().find(member.player)) return;
    sendLetter(
        world,
        {.to = member.player,
         .from = from,
         .subject = world.texts(member.player).text("letter.rank.subject"),
         .text = world.texts(member.player)
                     .text("letter.rank", {crewName(world, member.crew), crewRanks(world, member.crew)->getName(rank)}),
         .kind = Letter::kNotice});
}

// Who has just left can't be given a rank, nor removed.
Kserror refusalFor(const CrewMember& me, const CrewMember& other, bool fMay) {
    if (fMay) return Kserror::Success;
    return me.crew && other.crew != me.crew ? Kserror::Missing : Kserror::InsufficientPrivilege;
}

// A crew has one leader: who makes somebody else it comes second, and has it back when only townspeople mind it.
void changeCrewRank(World& world, Connection& by, const Question<CrewChangeRank>& asked) {
    const CrewMember me = crewMember(world, by.person()->id()), other = crewMember(world, asked.userid);
    const int rank = asked.rank;
    const bool fOurs = me.crew && other.crew == me.crew && other.player != me.player;
    const std::vector<int> possible =
        fOurs ? crewRanks(world, me.crew)->getPromotableRanks(me.rank, other.rank) : std::vector<int>();
    const bool fMay = std::ranges::count(possible, rank) > 0;
    if (fMay) {
        constexpr std::string_view kSetRank = "UPDATE crewMembers SET rank = ? WHERE player = ?";
        world.store().run(kSetRank, {rank, other.player});
        if (rank == CrewMember::kLeads) {
            world.store().run(kSetRank, {CrewMember::kSecond, me.player});
            world.store().run("UPDATE crews SET founder = ? WHERE id = ?", {me.player, me.crew});
        }
    }
    by.answer(asked, StatusReply{refusalFor(me, other, fMay)});
    if (!fMay) return;
    tellRank(world, me.player, other, rank);
    tellMember(world, other.player);
}

// Anybody but the leader, who would leave a crew that nobody can hand on.
void bootCrewMember(World& world, Connection& by, const Question<AboutUser>& asked) {
    const int me = by.person()->id(), player = asked.userid;
    const CrewMember other = crewMember(world, player);
    const bool fMay = other.crew && player != me && other.rank != CrewMember::kLeads &&
                      mayInCrew(world, me, other.crew, CrewRanks::BOOT_MEMBERS);
    if (fMay) {
        world.store().run("DELETE FROM crewMembers WHERE player = ?", {player});
        sendLetter(
            world,
            {.to = player,
             .from = me,
             .subject = world.texts(player).text("profile.generated_email.crew_boot.subject"),
             .text =
                 world.texts(player).text("profile.generated_email.crew_boot.message", {crewName(world, other.crew)}),
             .meta = "<meta><boot/></meta>",
             .kind = Letter::kNotice});
    }
    by.answer(asked, BootedMember{player, refusalFor(crewMember(world, me), other, fMay)});
    if (!fMay) return;
    tellMember(world, player);
    askBack(world, player);
}

}  // namespace

std::vector<FriendRecord> recordsOf(World& world, const std::vector<CrewMember>& members, int reader) {
    std::vector<FriendRecord> records;
    for (const CrewMember& member : members) {
        const Account* account = world.account(member.player);
        if (!account) continue;
        FriendRecord& record = records.emplace_back(friendRecord(world, *account, reader));
        record.gemsThisMonth = gemsOfMonth(world, *account);
        record.rank = member.rank;
        record.crew = member.crew;
    }
    return records;
}

static const World::Entry kCrewRanksAnswers([](World& world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS crewRanks (crew INTEGER, rank INTEGER, name TEXT, may TEXT, PRIMARY KEY (crew, "
        "rank))");
    world.on(MsgTag::kTagMessageCrewRanks, &tellCrewRanks);
    world.on(MsgTag::kTagMessageCrewMembers, &listCrewMembers);
    world.on(MsgTag::kTagMessageCrewChangeRank, &changeCrewRank);
    world.on(MsgTag::kTagMessageBootCrewMember, &bootCrewMember);
});

}  // namespace localworld
